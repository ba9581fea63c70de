/*
 * Turns a merchant's settlement reply into labelled figures for display, taking the amounts as
 * they come without calculating any. One formatter keeps a reply that isn't here yet apart from an
 * amount that is missing in it. `order` feeds both the goods entry and the one settled by use,
 * `check` the amounts under review and `wait` the settled ones.
 */
import type { MerchSettlementOverview } from '@/api/merch-settlement'
import type { Stat } from '@/components/base/StatGrid.vue'

type Figure = string | number | undefined

/** What can be asked for: the sum and what it comes from. */
interface Due {
  type: 'goods' | 'credit' | 'timing'
  label: string
  sum: string | number
  note: string
}

/** The figures of a merchant's settlements. What isn't known yet is "-", what there is none of 0. */
export function readOverview(settings?: MerchSettlementOverview) {
  // `||` rather than `??` makes an empty text count as 0 too, while '0.00' is truthy and stays as
  // it is. Without settings the notes carry the dash as well: the rate reads `抽成比例：-%`.
  const shown = (figure: Figure) => (settings ? figure || 0 : '-')
  const { sharing, order, credit_order, check, wait } = settings ?? {}
  const orders = (count: Figure) => `订单数：${shown(count)}`

  const due: Due[] = [
    {
      type: 'goods',
      label: '商品可结算金额（元）',
      sum: shown(order?.can_withdraw),
      note: orders(order?.order_count),
    },
    {
      type: 'credit',
      label: '积分商城可结算金额',
      sum: shown(credit_order?.can_withdraw),
      note: orders(credit_order?.order_count),
    },
    {
      type: 'timing',
      label: '计次时按次结算金额（元）',
      sum: shown(order?.time_goods_price),
      note: `核销次数：${shown(order?.time_goods_times)}`,
    },
  ]
  const waiting: Stat[] = [
    { label: '审核中金额（元）', value: shown(check?.withdraw_price), note: orders(check?.order_count) },
    { label: '预计打款（元）', value: shown(check?.can_withdraw), note: orders(check?.order_count) },
    { label: '预计抽成 (元)', value: shown(check?.cate_price), note: `抽成比例：${shown(check?.withdraw_rate)}%` },
  ]
  const settled: Stat[] = [
    { label: '已结算金额（元）', value: shown(wait?.withdraw_price), note: orders(wait?.order_count) },
    { label: '审核通过（元）', value: shown(wait?.agree_price), note: orders(wait?.agree_order_count) },
    { label: '已打款 (元)', value: shown(wait?.wait_withdraw_price), note: `抽成：${shown(wait?.cate_price)}` },
    { label: '审核未通过 (元)', value: shown(wait?.not_withdraw_price), note: orders(wait?.not_order_count) },
  ]
  const split = { available: shown(sharing?.available_amount), pending: shown(sharing?.pending_amount) }
  // The time falls back to an empty text, not to the dash of the figures.
  return { time: settings?.calculate_time ?? '', split, due, waiting, settled }
}
