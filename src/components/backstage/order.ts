import type {
  AddressInfo,
  BackstageCalculateResult,
  BackstageGoodsLine,
  BackstageOrder,
  SelectedGoodsEntry,
} from '@/api/backstage'
import type { Scalar } from '@/api/endpoint'
import type { DispatchModes } from '@/api/goods'
import { dispatchType, goodsKind } from '@/api/order-codes'
import type { WheelOption } from '@/components/base/wheels'
import { isAmount } from '@/utils'
import { is, isBlank, sameId } from '@/utils/flags'
import { multiplyDecimals } from '@/utils/money'

/** What the clerk fills in. It outlives every new price of the order. */
export interface OrderForm {
  dispatch_type: Scalar
  buyer_name: string
  buyer_mobile: string
  /** province, city and district, or none */
  region: WheelOption[]
  address_detail: string
  /** the pickup point's, 0 without one */
  address_id: Scalar
  store_name: string
}

export const emptyForm = (dispatch_type: Scalar): OrderForm => ({
  dispatch_type,
  buyer_name: '',
  buyer_mobile: '',
  region: [],
  address_detail: '',
  address_id: 0,
  store_name: '',
})

/** The form without an address that was taken out of somebody's book. What was written anew since stays. */
export function withoutAddress(form: OrderForm, taken: Partial<OrderForm>): OrderForm {
  const valueIn = (one: Partial<OrderForm>, field: string) => JSON.stringify(one[field as keyof OrderForm])
  const empty = Object.entries(emptyForm(form.dispatch_type))
  return { ...form, ...Object.fromEntries(empty.filter(([field]) => valueIn(form, field) === valueIn(taken, field))) }
}

/** The order of the last answer, with the address that the server knows. */
export interface PricedOrder extends BackstageOrder {
  home: AddressInfo
}

export const dispatchNames = {
  [dispatchType.express]: '快递发货',
  [dispatchType.city]: '同城配送',
  [dispatchType.pickup]: '上门自提',
}

/** How the first goods leaves the shop when nobody says otherwise; 0 for what goes nowhere. */
export function usualDispatch({ dispatch_mode }: Pick<SelectedGoodsEntry, 'dispatch_mode'>) {
  const offers = (mode: keyof DispatchModes) => dispatch_mode?.[mode] === '1'
  if (offers('express')) return dispatchType.express
  if (offers('selffetch')) return dispatchType.pickup
  return offers('store') ? dispatchType.city : 0
}

/** To the buyer's address, by a carrier or by the shop itself. */
export const isCarried = (dispatch: unknown) => is(dispatch, dispatchType.express, dispatchType.city)

export const fullName = ({ name, title }: Pick<SelectedGoodsEntry, 'name' | 'title'>) =>
  [name, title].filter(Boolean).join('/')

export const lineTotal = (price: Scalar, quantity: number) => multiplyDecimals(price, quantity).toFixed(2)

/** Lines of what is carried bear its name, so that it can be named when it has been withdrawn. */
export const goodsLines = (entries: SelectedGoodsEntry[], named: boolean): BackstageGoodsLine[] =>
  entries.map(entry => ({
    goods_id: entry.goods_id,
    option_id: entry.id,
    total: entry.quantity,
    price_unit: entry.price,
    ...(named && { name: fullName(entry) }),
    ...(entry.attach?.length && { attach: JSON.stringify(entry.attach) }),
  }))

/** Fields that arrive as records by shop. */
const byShop = [
  'address',
  'buyer_mobile',
  'buyer_name',
  'cross_border',
  'default_dispatch_mode',
  'delivery_pay',
  'dispatch_mode',
  'dispatch_type',
  'is_invoice_support',
  'merch_dispatch',
  'send_time_set',
  'store_delivery_pay',
]

export const roundCents = (price: Scalar) => Math.round(Number(price) * 100 + 1e-6) / 100

export function readOrder({ order, address }: BackstageCalculateResult): PricedOrder {
  const shop = String(order.shop_ids?.[0] ?? '')
  const own = byShop.map(field => [field, (order[field] as Record<string, unknown> | null | undefined)?.[shop] ?? ''])
  const { province_code = '', city_code = '', area_code = '', address: detail = '' } = address ?? {}
  return {
    ...order,
    ...(Object.fromEntries(own) as object),
    goods_info: Object.values(order.goods_info ?? []).map(line => ({ ...line, price: roundCents(line.price ?? 0) })),
    home: {
      province: '',
      city: '',
      area: '',
      address: detail,
      province_code,
      city_code,
      area_code,
      card: order.card ?? '',
    },
  }
}

/** The server's line of an entry: they may come in another order. */
export function lineOf(lines: BackstageGoodsLine[], { goods_id, id }: SelectedGoodsEntry, at: number) {
  const nearest = [lines[at], ...lines]
  const ofGoods = (line?: BackstageGoodsLine) => sameId(line?.goods_id, goods_id)
  return nearest.find(line => ofGoods(line) && sameId(line?.option_id || 0, id || 0)) ?? nearest.find(ofGoods)
}

/** Deal prices and add-ons as the server has priced them, in the rows that the clerk sees. What was agreed on stays. */
export function takePrices(entries: SelectedGoodsEntry[], lines: BackstageGoodsLine[]) {
  entries.forEach((entry, at) => {
    const line = lineOf(lines, entry, at)
    if (!line) return
    entry.total = entry.agreed ?? line.price ?? entry.total
    if (Array.isArray(line.attach) && line.attach.length) entry.attach = line.attach
  })
}

/** The address that the clerk has chosen; without a region it is empty. */
export function chosenAddress({ region, address_detail }: OrderForm, card: Scalar = ''): AddressInfo {
  const [province, city, area] = region
  return {
    province: province?.text ?? '',
    city: city?.text ?? '',
    area: area?.text ?? '',
    address: region.length ? address_detail : '',
    province_code: province?.value ?? '',
    city_code: city?.value ?? '',
    area_code: area?.value ?? '',
    card,
  }
}

/** The server names goods that have been withdrawn by their ids. */
export function withdrawnText(ids: string | undefined, sent: { goods_id: Scalar; name: string }[]) {
  const gone = String(ids ?? '').split(',')
  const names = sent.filter(line => gone.includes(String(line.goods_id))).map(line => line.name)
  return `${names.join()}商品已下架`
}

/** The lines of a priced order by the names of their goods. */
export const namedLines = (lines: BackstageGoodsLine[]) =>
  lines.map(({ goods_id, title, option_title }) => ({
    goods_id,
    name: [title, option_title].filter(Boolean).join('/'),
  }))

/** Virtual goods that are handed over at a store. */
export const isFetched = ({ type, goods_info }: Pick<PricedOrder, 'type' | 'goods_info'>) =>
  is(type, goodsKind.virtual) && is(goods_info[0]?.auto_delivery, 3)

/** Goods that reach the buyer by themselves: nobody fills in where to. */
export const goesNowhere = ({ type }: Pick<PricedOrder, 'type'>) =>
  is(type, goodsKind.virtual, goodsKind.cardSecret, goodsKind.timeCard)

export const needsContact = (order: PricedOrder) =>
  is(order.type, goodsKind.physical, goodsKind.giftpackage) || isFetched(order)

/** The first field that is still to be filled in. */
export function orderFault(order: PricedOrder, form: OrderForm) {
  if (needsContact(order)) {
    if (isBlank(form.buyer_name)) return '请填写收货人姓名'
    if (isBlank(form.buyer_mobile)) return '请填写手机号'
  }
  if (goesNowhere(order) || !isCarried(form.dispatch_type)) return undefined
  if (!form.region.length) return '请选择地区'
  if (isBlank(form.address_detail)) return '请填写详细地址'
  return isAmount(order.dispatch_price || 0) ? undefined : '运费请填写数字'
}
