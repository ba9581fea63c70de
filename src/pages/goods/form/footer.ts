import type { GoodsPage } from './load'
import { isType } from './model'
import { goodsKind } from '@/api/order-codes'

/** What can be done with the form: save it, judge a merchant's goods, or read why neither goes here. */
export type Footer = { save: string; ask?: string } | { judge: true } | { note: string } | undefined

const elsewhere: Record<number, string> = {
  [goodsKind.booking]: '预约商品',
  [goodsKind.service]: '预约服务',
  [goodsKind.weighed]: '称重商品',
}

export function footerOf(page: GoodsPage, may: { judge: boolean; save: boolean }): Footer {
  const { merchOperator, audit, mode, form } = page
  if (audit && !merchOperator) return may.judge ? { judge: true } : undefined
  if (!may.save) return undefined
  if (audit) return { save: '重新提交审核', ask: '您确定重新提交当前商品的审核申请吗？' }
  const note = elsewhere[Number(form.goods.type)]
  if (note && !(merchOperator && isType(form.goods, goodsKind.weighed)))
    return { note: `${note}暂不支持编辑，请到PC进行操作` }
  return { save: merchOperator && mode !== 'edit' ? '提交审核' : '保存' }
}
