import type { Scalar } from '@/api/endpoint'
import type { DraftLine, StockDocument, StockDocumentDetail, StockGoods } from '@/api/pennoro'
import type { InfoRow, RowList } from '@/components/base/InfoRows.vue'
import type { PlatformSettings } from '@/store/state'
import { choicesOf } from '@/utils/codes'
import { useRouter } from '@/utils/router'
import { isWeighed } from '@/utils/weighed'
import { purchaseAmount } from './currency'
import type { DocumentKind } from './documents'
import { amountOf, countOf } from './draft'

type Value = Scalar | null | undefined

/** A row that shows "-" for nothing and for none. */
export const row = (label: string, value: Value, more?: Partial<InfoRow>): InfoRow => ({
  label,
  value: value || '',
  empty: '-',
  ...more,
})
export const costRow = (label: string, value: Value) => row(label, value && `¥${value}`)

/** The order behind a line, and the way to it. */
export const orderRow = ({ order_no, order_id }: { order_no?: string; order_id?: Scalar }): InfoRow =>
  row('关联订单号', order_no, {
    onTap: order_id ? () => void useRouter().push({ path: '/pages/order/detail', query: { id: order_id } }) : undefined,
  })

type Facts = Pick<StockGoods, 'goods_price' | 'type_text' | 'cost_price' | 'goods_code' | 'product_sn'>

/** What tells a goods from the others. */
export const goodsRows = (goods: Facts): RowList => [
  costRow('售价：', goods.goods_price),
  row('商品类型：', goods.type_text),
  costRow('成本价：', goods.cost_price),
  row('编码：', goods.goods_code),
  row('条形码：', goods.product_sn),
]

const unitRow = (goods: StockGoods): InfoRow => ({
  label: '商品单位：',
  value: isWeighed(goods) ? '-' : goods.diy_unit,
})

const shelfRows = ({ real_stock, sale_stock }: StockGoods, holder = '当前') => [
  row(`${holder}实际库存：`, real_stock),
  row(`${holder}销售库存：`, sale_stock),
]

/** The same with what its holder has of it. */
export const stockRows = (goods: StockGoods): RowList => [...goodsRows(goods), ...shelfRows(goods)]

/** What there is to choose from. */
export const choiceRows = (goods: StockGoods): RowList => [
  row('商品类型：', goods.type_text),
  unitRow(goods),
  costRow('成本价：', goods.cost_price),
  row('编码：', goods.goods_code),
  row('条形码：', goods.product_sn),
  ...shelfRows(goods),
]

/** What a line of a document that is being written says of its goods. */
export const draftRows = (line: StockGoods, { owned, price }: DocumentKind): RowList => [
  (owned || price) && costRow('售价：', line.goods_price),
  owned && unitRow(line),
  row('商品类型：', line.type_text),
  costRow('成本价：', line.cost_price),
  row('编码：', line.goods_code),
  row('条形码：', line.product_sn),
  ...shelfRows(line, owned ? '当前' : '调出门店'),
]

/** What stands beside the button that posts it. */
export function totalRows(lines: DraftLine[], { draft, word, price, owned }: DocumentKind, settings: PlatformSettings) {
  if (!owned) return []
  const count = countOf(lines)
  if (draft === 'stocktaking')
    return [
      { label: '盘点款数：', value: lines.length },
      { label: '盘点件数：', value: count },
    ]
  const total = price && amountOf(lines, price)
  const { unit, converted } = purchaseAmount(total ?? 0, settings)
  return [
    { label: `${word}总件数：`, value: count },
    ...(price ? [{ label: '总采购金额：', value: total, note: [unit, converted].filter(Boolean).join(' ') }] : []),
  ]
}

/** The kinds that a list can be narrowed down to, in the order of their codes. */
export const typeChoices = (reply?: { type_list?: Record<string, string> }) => choicesOf(reply?.type_list ?? {})

/** What a document has moved, as the lists show it. */
export const documentRows =
  (word: string) =>
  (movement: StockDocument): RowList => [
    row('业务类型：', movement.type_text),
    row(`${word}款数：`, movement.goods_count),
    costRow(`${word}成本金额：`, movement.cost_price),
    row(`${word}商品重量(称重商品)：`, Number(movement.goods_weight) ? movement.goods_weight : ''),
    row(`${word}件数：`, movement.goods_num),
    row('操作人：', movement.name),
    row('操作时间：', movement.create_time),
  ]

export const signed = (sign: '+' | '-', count: Scalar | undefined) => (Number(count) ? `${sign}${count}` : '')

/** The head of a posted document. */
export const infoRows = (info: StockDocumentDetail['info']): RowList => [
  row('商品库：', info.warehouse),
  row('业务类型：', info.type_text),
  row('操作人：', info.name),
  row('操作时间：', info.create_time),
  row('商品款数：', info.goods_count),
  row('商品件数：', info.goods_num),
  costRow('成本金额：', info.cost_price),
]
