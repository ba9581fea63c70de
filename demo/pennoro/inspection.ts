/*
 * Compares the pieces found in a package with what its order says should be there. Progress is
 * kept on the package itself: beginning clears the counts, each scan adds one to an order line,
 * and finishing demands full counts before it marks the package as checked. After that the package
 * can no longer be opened. Counts go by order line, while a scan names a stock row, so the two
 * have to be matched at each scan.
 */
import { orderStatus } from '../../src/api/order-codes'
import { beginInspector, getInspectorList, inspector, inspectorFinish } from '../../src/api/pennoro'
import type { PackageContent, PackageRecord } from '../../src/api/pennoro'
import { picture } from '../goods/manage'
import { addressOf, allow } from '../order/order'
import type { Package } from '../order/order'
import { answers, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import { contentOf, hasOpenCase, parcelOf, parcelShelves, parcelsOf } from './parcels'
import type { Parcel } from './parcels'
import { describe } from './stock'

declare module '../order/order' {
  interface Package {
    /** units that were found in it, by the order's line */
    found?: Record<number, number>
  }
}

/**
 * The inspection state is 2 once checked, 1 once begun and 0 before. An empty found object already
 * counts as begun.
 */
const record = (call: Call, parcel: Parcel): PackageRecord => {
  const { order, one } = parcel
  return {
    id: one.id,
    order_no: order.order_no,
    express_sn: one.express_sn,
    name: one.express_name,
    buyer_name: order.buyer_name,
    buyer_mobile: order.buyer_mobile,
    address_full: addressOf(call.shop, order),
    order_goods: contentOf(parcel).map(([{ thumb }]) => ({ thumb: picture(thumb, call) })),
    refund_type: hasOpenCase(parcel) ? 1 : 0,
    pennoro_inspector: one.checked ? 2 : one.found ? 1 : 0,
  }
}

/** A package whose content may be checked now. */
function openParcel(call: Call): Parcel {
  // Each step comes through here again, so a refund case opened halfway stops the next scan or the
  // finish.
  const parcel = parcelOf(call, call.query.id)
  if (hasOpenCase(parcel)) refuse('存在售后中的商品，暂时无法验货')
  if (parcel.one.checked) refuse('该包裹已验货完成')
  return parcel
}

const foundIn = (one: Package, line: { id: number }) => one.found?.[line.id] ?? 0

/** Packages are compared with their orders, piece by piece, before they leave. */
export const inspection: Area = {
  routes: [
    answers(getInspectorList, call => {
      // A whole number wins over a part. With neither given, the list is held to orders in the
      // sent status, as an empty part would match all parcels.
      const [part, exact] = [text(call.query.express_sn).trim(), text(call.query.express_sn_exact).trim()]
      const found = parcelsOf(call.orders).filter(({ order, one }) =>
        exact ? one.express_sn === exact : one.express_sn.includes(part) && (part || order.status === orderStatus.sent),
      )
      return { list: found.map(one => record(call, one)), count: found.length }
    }),

    answers(beginInspector, (call): PackageContent => {
      const parcel = openParcel(call)
      const { order, one } = parcel
      // Beginning again discards earlier counts, so an interrupted inspection restarts at 0.
      one.found = {}
      return {
        package: {
          express_sn: one.express_sn,
          express_type_text: one.express_name,
          store_id: order.store_id,
          shop_id: order.merch_id || call.shop.id,
        },
        goods_list: parcelShelves(call.shop, parcel).map(({ goods, option, line, units }) => ({
          ...describe(call, { goods, option }),
          id: line.id,
          total: units,
        })),
      }
    }),

    answers(inspector, call => {
      const parcel = openParcel(call)
      // A scan also works without a beginning; the counts then start empty.
      const found = (parcel.one.found ??= {})
      // the same goods may stand on several lines: the first that still misses some
      const same = parcelShelves(call.shop, parcel).filter(({ row }) => text(row.id) === text(call.query.goods_id))
      // If all lines are full, same[0] is used so that the next check can refuse with a title.
      // With no line at all, the goods are not in this package. For lines of 1 and 2 units, scans
      // go to the first, then twice to the second; a fourth falls back to the first and is
      // refused.
      const { line, units } =
        same.find(one => foundIn(parcel.one, one.line) < one.units) ?? same[0] ?? refuse('该商品不在此包裹中')
      if (foundIn(parcel.one, line) >= units) refuse(`“${line.title}”已全部校验，包裹中不应有更多`)
      found[line.id] = foundIn(parcel.one, line) + 1
      return { id: line.id }
    }),

    answers(inspectorFinish, call => {
      const parcel = openParcel(call)
      const { order, one } = parcel
      // The first line that falls short stops the finish, and the package stays open: 2 units with
      // 1 found leave 1 missing.
      for (const [line, units] of contentOf(parcel)) {
        const missing = units - foundIn(one, line)
        if (missing) refuse(`“${line.title}”还有 ${missing} 件未校验`)
      }
      one.checked = true
      allow(order)
    }),
  ],
}
