import type { OrderGoodsLine } from '@/api/order'
import type { CarrierNotice, DetailOrder, OrderDetailReply, OrderPackage } from '@/api/order-detail'
import { cityCarrier, dispatchType, goodsKind, orderStatus, orderType } from '@/api/order-codes'
import { is, isOn, isOne, sameId } from '@/utils/flags'

/** What the order holds, with the gifts that go along. */
export function goodsOf({ order, goods_waits = [] }: OrderDetailReply): OrderGoodsLine[] {
  const gifts = (order.gift_data ?? []).flatMap(entry => entry.gift_data?.goods ?? [])
  return [
    ...goods_waits,
    ...gifts.map(gift => ({ ...gift.goods_info, is_gift: 1, goods_count: Number(gift.send_count) })),
  ]
}

/** Line id to the units that a package holds, from either form in which the server sends them. */
export function packageCounts({ order_goods_ids: ids, order_goods }: OrderPackage): Record<string, number> {
  try {
    const counts: unknown = JSON.parse(ids)
    if (counts && typeof counts === 'object' && !Array.isArray(counts)) return counts as Record<string, number>
  } catch {
    // a list of line ids
  }
  const lines = String(ids).split(',')
  return Object.fromEntries(
    order_goods.filter(line => lines.some(id => sameId(id.trim(), line.id))).map(line => [line.id, line.send_total]),
  )
}

/** For an order that is sold on behalf of another shop: who that is, and what is settled between the two. */
export function carrierNotice(reply: OrderDetailReply): CarrierNotice | undefined {
  if (!isOn(reply.is_carrier_order)) return undefined
  return { type: 'carrier', ...reply.supplier_data, ...reply.settlement_data }
}

/** The shop's delivery application carries the order, and has a log of the way. */
export const isMakeOrder = ({ city_distribution_type, status }: DetailOrder) =>
  is(city_distribution_type, cityCarrier.application) && is(status, orderStatus.sent, orderStatus.finished)

export type PackageAction = 'track' | 'change' | 'cancel'

/** What can be done about a package that is under way. */
export function packageActions(
  one: OrderPackage,
  { order, merch, is_carrier_order }: OrderDetailReply,
  maySend: boolean,
): PackageAction[] {
  const city = is(order.dispatch_type, dispatchType.city)
  const own = !isOn(is_carrier_order)
  const tracked = city
    ? !is(one.city_distribution_type, cityCarrier.shop)
    : is(order.dispatch_type, dispatchType.express) && !isOne(one.no_express)
  const actions: [boolean, PackageAction][] = [
    [tracked, 'track'],
    [maySend && isOne(one.edit_able) && !city && own && !merch, 'change'],
    [maySend && isOne(one.cancel_able) && own, 'cancel'],
  ]
  return actions.filter(([can]) => can).map(([, action]) => action)
}

/** A gift package counts once it is paid, bought in a group once the group has formed. */
export function showsGifts({ type, status, order_type, groups }: DetailOrder): boolean {
  const grouped = is(order_type, orderType.group)
  return is(type, goodsKind.giftpackage) && Number(grouped ? groups?.groups_success : status) > 0
}
