import { adds, get, listed, post } from './endpoint'
import type { Filters, Of, Scalar, Search, Span } from './endpoint'
import type { AddressParts, AddressRequest, OrderAddress } from './order-address'
import type { CardUse, DispatchLog, OrderDetailReply } from './order-detail'
import type { PriceChange, PriceForm, PriceRequest } from './order-price'
import type {
  AggregatorQuote,
  ChangeSendPackage,
  ExpressCompany,
  ExpressForm,
  GiftWriteOffForm,
  ShipFormReply,
  ShipmentBody,
  TrackingReply,
} from './order-shipping'
import type {
  DeniedRefund,
  PartialRefund,
  PickupLine,
  RefundAgreement,
  RefundAllowReply,
  RefundDetailReply,
  RefundItem,
  SingleRefundReply,
} from './order-refund'

/**
 * The order as the server sends it, to the order pages and to the verification desk alike. `status`, `type`,
 * `order_type` and `pay_type` are decimal texts; money is a text with two decimals; labels are the server's own.
 */
export type OrderStatus = '0' | '1' | '1.5' | '2' | '3' | '-1'

/** Kind of the goods: a goods type, or 9 a booked slot, 10 a hotel room, 21 water to deliver. */
export type OrderGoodsKind = string

/** Sales activity or channel. Besides those that a card names: 16 a hotel stay, 25 a booked service's child, 30 video shop. */
export type OrderType = string

/**
 * 0 not paid, 1 confirmed in the back office, 2 balance, 3 on delivery, 10 WeChat, 20 Alipay, 30 UnionPay, 280 exchange
 * coins, 370 offline transfer.
 */
export type OrderPayType = string

/** 1 express, 2 self-pickup, 3 city delivery. */
export type OrderDispatchType = number

/** What the server allows to be done with the order. */
export interface OrderActionFlags {
  pay_able: number
  send_able: number
  receive_able: number
  selffetch_able: number
  close_able: number
  change_price_able: number
  can_refund_once: number
  can_pay_balance: number
}

export interface OrderGoodsLine {
  id: number
  title: string
  thumb: string
  option_title?: string
  /** the booked slot of a booking */
  booking_option_title?: string
  total: number
  /** what is still to be handed over */
  can_send_count?: number
  price_unit: string
  /** goods type; 18 is sold by weight */
  type: number
  unit?: string
  weight_total?: number
  weight_send?: number
  diy_unit?: string
  /** 1 a case is open, 2 it is settled */
  refund_status?: number
  refund_id?: number
  attach_order_info?: { id: number; attach_item_info: { name: string; price: string }; buy_count: number }[]
  goodsForm?: { content: unknown }
  is_gift?: number
  goods_count?: number
}

export interface DeliverWater {
  sale_type: 'online' | 'ticket' | 'paper'
  bucket: { title: string; price: string; thumb: string }
  member_need_bucket: number
  deliver_water_bucket_price: string
  need_layer: number
  layer_floor: number
  deliver_water_layer_price: string
  /** empty buckets that the buyer must hand back */
  bucket_count: number
  retrieve_bucket_count?: number
  retrieve_bucket_operate?: number
  retrieve_bucket_describe?: string
}

export interface GiftpackageOrder {
  /** 0 without limit, 1 from start to end, 2 until the end */
  time_type: 0 | 1 | 2
  start_effective_time?: string
  end_effective_time?: string
  list: unknown[]
}

export interface OrderRecord extends OrderActionFlags {
  id: number
  order_no: string
  status: OrderStatus
  status_text: string
  type: OrderGoodsKind
  type_text: string
  order_type: OrderType
  pay_type: OrderPayType
  pay_type_text: string
  dispatch_type: OrderDispatchType
  dispatch_type_text: string
  create_from: number
  create_from_text: string
  create_time: string
  pay_time: string
  pay_price: string
  dispatch_price: string
  price_original: string
  change_price: string
  extra_price_package: Record<string, string>
  member_nickname: string
  buyer_name: string
  buyer_mobile: string
  remark_buyer: string
  expect_send_time?: string
  gen_num?: string
  quick_channel_name?: string
  merch?: { name: string } | null
  is_carrier_order?: number
  is_supplier_order?: number
  /** holds prescription medicine */
  is_thirdmedicine?: number
  /** brought in by a promoter */
  commission?: unknown
  /** virtual goods: 1 by itself, 2 by hand, else used at the store */
  auto_delivery?: number | string
  NZD_price?: number | string
  goods_count?: number
  order_goods?: OrderGoodsLine[]
  intake_start_date?: string
  intake_end_date?: string
  deliver_water?: DeliverWater
  giftpackage_order?: GiftpackageOrder
  remark_num: number
  groups_success?: number
  sortation_in_progress?: number
  has_weight_goods?: number
  is_visul_gift?: number
  city_distribution_status?: number
  city_distribution_is_sent?: number
  deposit_is_pay?: number
  balance_payment_is_pay?: number
}

/** Shop switches beside the orders of a reply; a missing one is on. */
export interface MerchantOrderSwitches {
  confirm_pay?: number
  refund?: number
  single_refund?: number
}

/** The seven lists share one query and one reply. */
export interface OrderListReply extends MerchantOrderSwitches {
  list: OrderRecord[]
  count: number
  refund_or_supplement?: number
  goods_type_list: ChoiceRow[]
  pay_type_list: ChoiceRow[]
  order_type_list: ChoiceRow[]
  merch_list: { shop_id: number | string; name: string }[]
}

export interface ChoiceRow {
  key: string | number
  name: string
}

/** A figure of today, and by how many percent it differs from yesterday's; "-" when there was none. */
export interface OrderFigure {
  today: number | string
  percent: number | string
}

export type OrdersToday = Record<'order_data' | 'pay_data' | 'member_data', OrderFigure>

/** How many orders wait for what. */
export type OrdersWaiting = Record<'pay' | 'express' | 'receive' | 'refund', number>

/** The last days, oldest first, with one figure each. */
export interface OrderDays {
  data: { days: string[]; datas: number[] }
}

export interface OrderStaff {
  id: number
  name: string
  mobile: string
  avatar: string
}

/** What staff note about an order, for each other. */
export interface OrderRemark {
  id: number
  name: string
  create_time: string
  remark: string
}

/** How much of a gift package has been used. */
export interface GiftpackageCount {
  pay_price: string
  write_off_count: number
  giftpackage_count: number
}

type OrderQuery = Search &
  Filters<
    | 'keywords_type'
    | 'member_keywords'
    | 'member_keywords_type'
    | 'goods_title'
    | 'status'
    | 'order_type'
    | 'goods_type'
    | 'dispatch_type'
    | 'is_refund'
    | 'pay_type'
    | 'create_from'
    | 'property'
    | 'shop_id'
    | 'member_id'
    | 'facepay_code_id'
    | 'time_type'
    | 'time1'
    | 'time2'
    | Span<'time'>
  >
interface OfOrder {
  order_id: Scalar
}
interface OfPackage extends OfOrder {
  package_id: Scalar
}
/** What the operator was asked for. */
interface Confirmed {
  password?: string
}

const orders = '/shop/manage/order'

export const orderListAll = get<OrderListReply, OrderQuery>(`${orders}/list/all`, listed)
export const orderListPay = get<OrderListReply, OrderQuery>(`${orders}/list/pay`, listed)
export const orderListExpress = get<OrderListReply, OrderQuery>(`${orders}/list/express`, listed)
export const orderListReceive = get<OrderListReply, OrderQuery>(`${orders}/list/receive`, listed)
export const orderListFinish = get<OrderListReply, OrderQuery>(`${orders}/list/finish`, listed)
export const orderListClose = get<OrderListReply, OrderQuery>(`${orders}/list/close`, listed)
export const orderListRefund = get<OrderListReply, OrderQuery>(`${orders}/list/refund`, listed)

export const orderDetail = get<OrderDetailReply, Of>(`${orders}/detail/one`, { about: 'order' })
export const orderPackageExpress = get<TrackingReply, OfPackage>(`${orders}/detail/package-express`)
export const selectExpress = get<TrackingReply, OfPackage>(`${orders}/detail/select-express`)

/** The shop's stores, for the filters of other lists. */
export const storeAllList = get<{ list: { id: number | string; store_name: string }[] }>(
  `${orders}/list/store-list`,
  listed,
)

// operations on one order; five take the bare id
export const remarkList = get<{ list: OrderRemark[] }, Of>(`${orders}/op/remark`, listed)
export const orderRemarkList = (id: number | string, loud?: boolean) => remarkList({ id }, loud)
export const orderRemarkAdd = adds<object, { id: number | string; remark: string }>(`${orders}/op/remark`)
export const orderPay = post<object, Of & Confirmed>(`${orders}/op/pay`)
export const orderFinish = post<object, Of & Confirmed>(`${orders}/op/finish`)
export const orderFetch = post<object, Of & { order_goods_weight?: Record<string, number>; not_synchronize_wxapp?: 1 }>(
  `${orders}/op/fetch`,
)
export const changePriceGet = get<PriceForm, Of>(`${orders}/op/change-price`, {
  about: 'order',
  lists: ['order_goods'],
})
export const supplementFetch = get<{ order_goods: PickupLine[] }, Of>(`${orders}/op/refund-or-supplement-fetch`, {
  lists: ['order_goods'],
})
export const orderChangePriceGet = (id: number | string) => changePriceGet({ id })
export const orderChangePriceSubmit = post<object, PriceRequest>(`${orders}/op/change-price`)
export const changePriceLog = get<{ list: PriceChange[] }, OfOrder>(`${orders}/op/change-price-log`, listed)
export const orderChangePriceLog = (order_id: number | string) => changePriceLog({ order_id })
export const sendGet = get<ShipFormReply, Of>(`${orders}/op/send`, { lists: ['order_goods', 'express'] })
export const orderSendGet = (id: number | string, loud?: boolean) => sendGet({ id }, loud)
export const orderSendSubmit = adds<object, ShipmentBody>(`${orders}/op/send`, { toast: false })
/** All that was ordered at once, which can happen only once. */
export const orderSendAll = post<
  object,
  Of & { order_goods_id: number[]; no_express: 1; isCity: 0; not_synchronize_wxapp?: 1 }
>(`${orders}/op/send`, { toast: false })
export const orderSendCancel = post<object, OfPackage>(`${orders}/op/cancel-send`)
export const opCancelSendDistribution = post<object, OfPackage>(`${orders}/op/cancel-send-city-distribution`)
export const orderChangeExpressGet = get<{ express: ExpressCompany[]; packages: ChangeSendPackage[] }, OfPackage>(
  `${orders}/op/change-send`,
  { about: 'packages', lists: ['express', 'packages'] },
)
export const orderChangeExpressPost = post<
  object,
  OfOrder & { package_data: (ExpressForm & { package_id: Scalar; remark: string })[] }
>(`${orders}/op/change-send`)
export const orderClose = post<object, Of & { remark: string }>(`${orders}/op/close`)
export const orderRefundAndClose = post<
  object,
  Of & Confirmed & { remark_close_saler?: string; refund_price?: string }
>(`${orders}/op/close-and-refund`)
export const orderRefundSingleList = get<{ list: PartialRefund[] }, Of>(`${orders}/op/single-list`, listed)
export const orderSingleRefundGet = get<SingleRefundReply, Of>(`${orders}/op/single-refund`, { lists: ['order_goods'] })
export const orderSingleRefundPost = adds<object, Of & { refund: RefundItem[]; dispatch_price: Scalar }>(
  `${orders}/op/single-refund`,
)
export const orderEditAddressGet = get<OrderAddress, Of>(`${orders}/op/edit-address`)
export const orderEditAddressPost = post<object, AddressRequest>(`${orders}/op/edit-address`)

// after-sale cases
export const orderRefundDetail = get<RefundDetailReply, Of>(`${orders}/refund/one`, { about: 'refund' })
export const orderRefundDenyGet = get<{ refund: DeniedRefund }, Of>(`${orders}/refund/deny`, { about: 'refund' })
export const orderRefundDenyPost = post<object, Of & { reason: string }>(`${orders}/refund/deny`)
export const orderRefundAllowGet = get<RefundAllowReply, Of>(`${orders}/refund/allow`, {
  about: 'refund',
  lists: ['express', 'refund_address'],
})
export const orderRefundAllowPost = post<object, RefundAgreement>(`${orders}/refund/allow`)
export const orderAllOrderRefundOk = post<object, Pick<RefundAgreement, 'id' | 'refund_price' | 'still'>>(
  `${orders}/refund/all-allow`,
)

// overview figures
export const orderIndexRealTimeData = get<{ data: OrdersToday }>(`${orders}/real-time-data`)
export const orderIndexAllOrderData = get<{ data: OrdersWaiting }>(`${orders}/all-order-data`)
export const orderIndexGetOrderCount = get<OrderDays, { days: number }>(`${orders}/get-order-count`)
export const orderIndexGetOrderMoney = get<OrderDays, { days: number }>(`${orders}/get-order-money`)

// addresses
export const orderUtilsGetAddress = get<{ data: { address: string } }, Record<'lng' | 'lat', Scalar>>(
  '/shop/manage/address/utils/get-full-address',
)
export const orderUtilsSmartAddress = post<{ data: AddressParts }, { address: string }>(
  '/shop/manage/address/utils/smart',
)

// applications of the shop
export const orderBookingConfirmUse = post<object, OfOrder & Confirmed>('/shop/apps/booking/manage/index/listbatch')
export const orderBookingOnceConfirmUse = post<object, OfOrder & Confirmed & { finish_code: string }>(
  '/shop/apps/booking/manage/index/finish',
)
export const orderGiftpackageWriteOffGet = get<GiftWriteOffForm, OfOrder>(
  '/shop/apps/giftpackage/manage/order/write-off-detail',
  listed,
)
export const orderGiftpackageWriteOffSubmit = post<object, { write_off_data: (Of & { store_id: Scalar })[] }>(
  '/shop/apps/giftpackage/manage/order/manage-write-off',
)
export const orderGiftpackageCloseConfirm = get<GiftpackageCount, OfOrder>(
  '/shop/apps/giftpackage/manage/order/close-confirm',
)
export const orderMakeDispatchLog = get<DispatchLog, OfOrder>('/shop/apps/make/manage/index/select-express')
export const orderGetAccount = get<{ list: OrderStaff[] }, Of>('/shop/apps/bookease/manage/order/get-account', listed)
export const orderSetAccount = post<object, Of & { account_id: Scalar }>('/shop/apps/bookease/manage/order/set-account')
export const orderBookeaseConfirm = post<object, OfOrder>('/shop/apps/bookease/manage/order/confirm')
export const orderBookeaseService = post<object, Of & Confirmed>('/shop/apps/bookease/manage/order/service')
export const orderBookeaseFinish = post<object, Of & Confirmed>('/shop/apps/bookease/manage/order/finish')
export const orderBookeaseIncService = adds<object, Of & Record<'name' | 'price' | 'hour' | 'unit', Scalar>>(
  '/shop/apps/bookease/manage/order/inc-service',
)
export const orderBookeaseRefund = post<object, Of>('/shop/apps/bookease/manage/order/refund')
export const writeoff = adds<object, Omit<CardUse, 'order'>>('/shop/apps/timegoods/manage/check/manage-writeoff')
export const maiyatianGet = get<{ data: AggregatorQuote }, OfOrder>('/shop/apps/maiyatian/manage/order/price')
export const orderMaiyatianGet = (order_id: number | string) => maiyatianGet({ order_id })
