import { reactive, ref, shallowRef, watch } from 'vue'
import { getGoodsDetail, getProductsnList } from '@/api/cashier'
import type { CashierGoodsDetail, ProductSnMatch } from '@/api/cashier'
import { isLost } from '@/api/endpoint'
import type { Reply, Scalar, Success } from '@/api/endpoint'
import { isCovered } from '@/composables/useCover'
import { usePageTimers } from '@/composables/usePageTimers'
import { notice } from '@/platform/feedback'
import { topPage, usePage } from '@/platform/pages'
import { showModal, showToast } from '@/utils/feedback'
import { isOne } from '@/utils/flags'
import { scanText } from '@/utils/methods/scan'
import type { NamedGoods, useAdding } from './added'

/** One unit of the goods that a scanned barcode stands for. */
export const lineOfMatch = (match: ProductSnMatch, productSn: string) =>
  ({
    title: match.title,
    productSn,
    goodsId: match.goods_id,
    optionId: isOne(match.has_option) ? match.option_id : '',
    num: 1,
    isChangeGoods: 0,
  }) satisfies NamedGoods

/** What the sheet of a goods begins with when one more unit of it is added. */
export const fresh = (optionId: Scalar) => ({ optionId, changePrice: '', changeTotal: 1 })

/** Goods that share a scanned code, or one whose add-ons have to be chosen. */
export type Choice = { code: string; matches: ProductSnMatch[] } | { goods: CashierGoodsDetail }

interface Host extends Pick<ReturnType<typeof useAdding>, 'add'> {
  read: () => Promise<unknown>
  /** nothing of the page is about to open */
  isFree: () => boolean
  choose: (choice: Choice) => void
}

/** Goods that are scanned onto the statement. */
export function useScans({ add, read, isFree, choose }: Host) {
  const page = usePage()
  const { after } = usePageTimers()
  /** What was scanned stands on the page while it is taken down, and before that when it takes long to look it up. */
  const arriving = ref<{ line: Pick<ProductSnMatch, 'title'>; text: string }[]>([])

  /** What has to be chosen opens one after the other, once nothing else lies over the page. */
  const waiting = shallowRef<Choice[]>([])
  const isBare = () => topPage.value === page && !isCovered() && isFree()
  watch(
    () => waiting.value.find(isBare),
    next => {
      if (!next) return
      waiting.value = waiting.value.filter(one => one !== next)
      choose(next)
    },
  )

  function arrive(line: Pick<ProductSnMatch, 'title'>, text: string) {
    const row = reactive({ line, text })
    arriving.value.push(row)
    return () => (arriving.value = arriving.value.filter(one => one !== row))
  }

  async function lookUp<T>(code: string, call: Promise<Reply<T>>): Promise<Success<T> | undefined> {
    const reply = await call
    // several may be lost at once, and the customer takes them all along
    if (isLost(reply))
      void showModal({ title: '提示', content: `网络异常，没有查到 ${code}，请重新扫码`, showCancel: false })
    return reply.error === 0 ? reply : undefined
  }

  async function put(match: ProductSnMatch, code: string) {
    const leave = arrive(match, '正在添加')
    const added = await add(lineOfMatch(match, code), async () => {
      // what became of the goods before may just be told
      if (notice.value?.kind !== 'toast') showToast('添加成功')
      await read()
      leave()
    })
    if (added.error !== 0) leave()
  }

  /** Whether what the code stands for is on its way to the statement; else the page says why, or asks. */
  async function find(code: string): Promise<boolean> {
    const found = await lookUp(code, getProductsnList({ productSn: code }))
    if (!found) return false
    const [match, ...others] = found.data.list ?? []
    if (!match) showToast('没有找到该条码的商品')
    else if (others.length) waiting.value = [...waiting.value, { code, matches: [match, ...others] }]
    else if (match.additional_specs?.length) {
      const { goodsId, optionId } = lineOfMatch(match, code)
      const goods = await lookUp(code, getGoodsDetail({ goodsId }))
      if (goods) waiting.value = [...waiting.value, { goods: { ...goods.data, ...fresh(optionId) } }]
    } else {
      void put(match, code)
      return true
    }
    return false
  }

  async function take(code: string) {
    let leave = () => {}
    const stop = after(500, () => (leave = arrive({ title: code }, '正在查询')))
    const isOnItsWay = await find(code)
    stop()
    leave()
    return isOnItsWay
  }

  /** Nobody pays before it is known what was scanned. */
  const taking = new Set<Promise<boolean>>()
  const isTaken = async () => (await Promise.all(taking)).every(Boolean) && !waiting.value.length

  async function scan() {
    const code = await scanText('扫码失败')
    if (!code) return
    const taken = take(code)
    taking.add(taken)
    await taken
    taking.delete(taken)
  }

  return { arriving, waiting, scan, isTaken }
}
