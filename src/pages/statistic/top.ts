import type { TopGoods, TopMember } from '@/api/statistic'

/** A row of a ranking. */
export interface TopRow {
  id: number
  label: string
  value: number | string
  image?: string
}

export const goodsRow = (row: TopGoods): TopRow => ({
  id: row.goods_id,
  label: row.title,
  value: row.pay_number_count,
  image: row.thumb,
})

export const memberRow = (row: TopMember): TopRow => ({
  id: row.id,
  label: row.nickname,
  value: row.pay_price,
  image: row.avatar,
})

/** The rows that stand among the other fields of a reply, by their number. */
export function topRows<Row>(reply: Record<string, unknown>, read: (row: Row) => TopRow): TopRow[] {
  return Object.values(reply)
    .filter(field => typeof field === 'object' && field !== null)
    .map(field => read(field as Row))
    .filter(row => row.id)
}
