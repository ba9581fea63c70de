import {
  orderAllOrderRefundOk,
  orderRefundAllowGet,
  orderRefundAllowPost,
  orderRefundDenyGet,
  orderRefundDenyPost,
  orderRefundDetail,
} from '../../src/api/order'
import { orderStatus } from '../../src/api/order-codes'
import type { OrderRefund, RefundAddress, RefundAllowReply } from '../../src/api/order-refund'
import { checkShelves } from './books'
import { addressOf, expressCompanies } from './order'
import type { Order } from './order'
import { supplierOf } from './detail'
import { orderRow } from './list'
import { money } from '../random'
import { buyerMoves, deny, invite, nextMove, refund, refundTypes, reship, unitsToReplace } from './refund-case'
import type { AfterSale } from './refund-case'
import { regionTable } from '../core/regions'
import { paysBack, rightsOf } from '../rights'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import type { Shop } from '../shop'

const caseOf = ({ shop, orders, query }: Call) =>
  find(
    shop.afterSales.filter(one => orders.includes(one.order)),
    query.id,
    '售后单不存在',
  )

/** The case, as long as its order still stands: someone else may have closed it. */
function openCaseOf(call: Call): AfterSale {
  const one = caseOf(call)
  if (one.status === '-2') refuse('买家已撤销售后申请')
  return one.order.status === orderStatus.closed ? refuse('订单已关闭，不能处理售后') : one
}

function parcelOf({ express_id, express_sn }: Params): [company: string, number: string] {
  const { name } = find(expressCompanies, express_id, '请选择物流公司')
  return [name, text(express_sn).trim() || refuse('请填写物流单号')]
}

const returnAddresses = (shop: Shop): RefundAddress[] => [
  { id: 1, address_full: '浙江省杭州市滨江区江南大道 228 号 售后仓 周师傅 13800002280' },
  { id: 2, address_full: `浙江省杭州市西湖区文二西路 716 号 ${shop.name}客服部 13800007160` },
]

const isVideoShop = (order: Order) => order.order_type === '30'

function presaleOf({ id, order_type, pay_type_text }: Order) {
  if (order_type !== '5') return undefined
  return {
    deposit_out_trade_no: `DJ${id}01`,
    balance_payment_out_trade_no: `WK${id}02`,
    deposit_pay_type_text: pay_type_text,
    balance_payment_pay_type_text: pay_type_text,
  }
}

/** A case as its page gets it. */
function detailOf({ order, lines, whole, ...own }: AfterSale): OrderRefund {
  return {
    ...own,
    type_name: refundTypes[own.type],
    vs_aftersale_order_id: isVideoShop(order) ? `VS${own.id}` : '',
    goods_info: { ...lines[0]!, goods_type: order.type },
    all_goods_info: whole ? lines : [],
    order_info: { ...orderRow(order), trade_no: order.pay_time && `${order.pay_time.replace(/\D/g, '')}${order.id}` },
    presell_info: presaleOf(order),
    is_carrier_order: order.is_carrier_order ?? 0,
    old_have_freight: Number(own.dispatch_price) > 0 ? 1 : 0,
  }
}

/** A region as it is written, from the codes of its province, city and district. */
function regionOf({ province_code, city_code, area_code }: Params): string {
  const [province, city, area] = [province_code, city_code, area_code].map(text) as [string, string, string]
  const names = [regionTable.provinces[province], regionTable.citys[province]?.[city], regionTable.areas[city]?.[area]]
  return names.every(Boolean) ? names.join('') : refuse('请选择联系地址')
}

/** Where the buyer sends the goods: a known address of the shop, or a new one. */
function returnAddress({ shop, query }: Call): string {
  if (text(query.address_id) !== '0')
    return find(returnAddresses(shop), query.address_id, '请选择退货地址').address_full
  const added = (query.new_refund_address ?? {}) as Params
  const [name, mobile, address] = [added.contact_name, added.contact_mobile, added.address].map(one => text(one).trim())
  if (!name || !mobile || !address) refuse('请填写完整的退货地址')
  return `${regionOf(added)}${address} ${name} ${mobile}`
}

/** On `npm start` the buyer answers by itself a little later. */
function awaitBuyer(shop: Shop, one: AfterSale) {
  if (shop.buyerTakes) setTimeout(() => buyerMoves(shop, one), shop.buyerTakes).unref()
}

/** The money for a whole order has a call of its own. */
function allow(call: Call, ofWhole: boolean) {
  const one = openCaseOf(call)
  const { shop, query } = call
  const move = nextMove(one)
  if (move === 'refund' && !paysBack(rightsOf(call))) refuse('您没有该操作的权限')
  if (move === 'refund' && !!one.whole !== ofWhole) refuse(ofWhole ? '该售后不是整单退款' : '整单售后请整单退款')
  if (one.goods_gone && !number(query.still)) refuse('商品或商品规格已不存在', 910000)
  if (move === 'refund') refund(shop, one, number(query.refund_price, NaN))
  else if (move === 'invite') invite(one, returnAddress(call))
  else {
    const parcel = parcelOf(query)
    const others = one.lines.map(line => ({ ...line, total: unitsToReplace(line) }))
    checkShelves(shop, one.order, others)
    reship(one, ...parcel)
  }
  awaitBuyer(shop, one)
}

export const afterSale: Area = {
  seed(shop, size) {
    shop.afterSales = []
    if (size === 'large') shop.buyerTakes = 15000
  },

  routes: [
    answers(orderRefundDetail, call => {
      const one = caseOf(call)
      return { refund: detailOf(one), supplier_data: one.order.is_carrier_order ? supplierOf(one.order) : null }
    }),

    answers(orderRefundDenyGet, call => {
      const one = openCaseOf(call)
      nextMove(one)
      return { refund: { id: one.id, type_name: refundTypes[one.type], apply_price: one.apply_price } }
    }),

    answers(orderRefundDenyPost, call =>
      deny(openCaseOf(call), text(call.query.reason).trim() || refuse('请填写拒绝理由')),
    ),

    answers(orderRefundAllowGet, (call): RefundAllowReply => {
      const one = openCaseOf(call)
      nextMove(one)
      const { id, type, apply_price, service_price, step, whole, lines, order } = one
      return {
        refund: {
          id,
          type_name: refundTypes[type],
          apply_price,
          service_price: money(Number(service_price)),
          order_goods_id: whole ? 0 : lines[0]!.id,
          is_videoshop_aftersale: isVideoShop(order) ? 1 : 0,
          order_address_full: `${addressOf(call.shop, order)} ${order.buyer_name} ${order.buyer_mobile}`,
          step,
        },
        express: expressCompanies,
        refund_address: returnAddresses(call.shop),
        refund_address_default_id: 1,
      }
    }),

    answers(orderRefundAllowPost, call => allow(call, false)),
    answers(orderAllOrderRefundOk, call => allow(call, true)),
  ],
}
