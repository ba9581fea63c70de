/*
 * Counts and sums what merchants have sold, what goods they offer and what money is due to them.
 * Three helpers each take a list of sellers, so merchantFigures passes a list of one and
 * mallFigures passes all merchants, adding counts of applications and merchants by state.
 * Everything is computed anew from the shop's records on each call.
 */
import type { MerchDashboardData, MerchDetailDashboardData } from '../../src/api/merch'
import { tabs } from '../goods/manage'
import type { Order } from '../order/order'
import { kept } from '../order/refund-money'
import { money, sum } from '../random'
import type { Shop } from '../shop'
import { termOf } from './merchants'
import type { Merchant } from './merchants'
import { dueOf, settledSums } from './settlement'

const count = <T>(list: T[], fits: (one: T) => unknown) => list.filter(fits).length

function ordersOf(orders: Order[]) {
  const at = (status: Order['status']) => count(orders, order => order.status === status)
  // An order counts once per state however many of its lines are in it, but one with lines in both
  // states appears in both refund counts.
  const cases = (state: number) => count(orders, order => order.order_goods.some(line => line.refund_status === state))
  return {
    pay_price: sum(orders.map(kept)),
    all_order_count: orders.length,
    pay_order_count: at('0'),
    express_order_count: at('1'),
    receive_order_count: at('2'),
    finish_order_count: at('3'),
    close_order_count: at('-1'),
    refunding_order_count: cases(1),
    refund_finish_order_count: cases(2),
  }
}

function goodsOf(shop: Shop, sellers: Merchant[]) {
  // Goods without a merch have no shop_id to match and drop out here, which is why the lines below
  // may read merch without a check.
  const own = shop.goods.filter(({ merch }) => sellers.some(({ shop_id }) => shop_id === merch?.shop_id))
  // The counts by tab cover only goods that the main shop has passed; goods_count covers waiting
  // and refused ones too.
  const passed = own.filter(({ merch }) => merch!.audit_status === 1)
  const under = (tab: number) => count(passed, tabs[tab]!)
  return {
    goods_check_count: count(own, ({ merch }) => merch!.audit_status === 0),
    refused_check_count: count(own, ({ merch }) => merch!.audit_status === 2),
    goods_count: own.length,
    will_sell_goods_count: under(4),
    sell_goods_count: under(1),
    sold_out_goods_count: under(3),
    // the platform names these two the other way round
    recylebin_goods_count: under(-2),
    warehouse_goods_count: under(-1),
  }
}

/**
 * The shop's own orders carry merch_id 0, which matches no merchant's shop_id.
 */
const sold = (shop: Shop, sellers: Merchant[]) =>
  shop.orders.filter(order => sellers.some(({ shop_id }) => shop_id === order.merch_id))

/** What they may still ask for, have asked for, and have got. */
function payoutsOf(shop: Shop, sellers: Merchant[]) {
  const { waiting, passed, paid } = settledSums(shop, sellers)
  // Adds up every group that dueOf returns for every seller. The sum is in hundredths, so 12345
  // leaves yuan as 123.45.
  const due = sellers.flatMap(one => Object.values(dueOf(shop, one))).reduce((all, one) => all + one.expected, 0)
  const yuan = (amount: number) => money(amount / 100)
  return {
    can_withdraw_price: yuan(due),
    withdraw_price: yuan(waiting.expected),
    withdraw_remit_price: yuan(passed.payout),
    remit_price: yuan(paid.payout),
    withdraw_check_count: waiting.settlements,
    withdraw_agree_count: passed.settlements,
  }
}

/** What one merchant has sold. */
export const merchantFigures = (shop: Shop, merchant: Merchant): MerchDetailDashboardData => ({
  ...ordersOf(sold(shop, [merchant])),
  ...goodsOf(shop, [merchant]),
  ...payoutsOf(shop, [merchant]),
})

/** What all merchants have sold, and what waits for the shop. */
export function mallFigures(shop: Shop): MerchDashboardData {
  const { merchApplications, merchants } = shop
  // Kept in a variable because the refund total at the end adds two of its counts.
  const orders = ordersOf(sold(shop, merchants))
  return {
    ...orders,
    ...goodsOf(shop, merchants),
    ...payoutsOf(shop, merchants),
    merch_check_count: count(merchApplications, one => one.check_status === 0),
    merch_checking_count: count(merchApplications, one => one.check_status === 1),
    merch_count: merchants.length,
    enable_merch_count: count(merchants, one => one.status),
    disable_merch_count: count(merchants, one => !one.status),
    expire_merch_count: count(merchants, one => termOf(one) === 2),
    overdue_merch_count: count(merchants, one => termOf(one) === 3),
    refund_order_count: orders.refunding_order_count + orders.refund_finish_order_count,
  }
}
