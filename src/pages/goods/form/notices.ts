import type { GoodsPage } from './load'

/** What stands above the form of a merchant's goods: whose it is, or how far its audit has come. */
export function noticesOf({ merch, merchOperator, id, audit, auditNotice, auditRecord }: GoodsPage): string[] {
  if (!merchOperator) return merch ? ['当前商品为多商户商品', `商户名称：${merch.name}`] : []
  if (!auditNotice) return []
  if (!id) return ['子商户商品需要主商城审核通过方可上架销售']
  if (audit === 'refused') return [auditRecord?.refuse_reason ?? ''].filter(Boolean)
  if (audit !== 'checking') return []
  return ['商品正在等待主商城审核，审核通过方可上架销售', `提交审核时间：${auditRecord?.audit_time ?? ''}`]
}
