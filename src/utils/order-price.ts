/*
 * Builds the label and value rows that explain an order's price at the verification desk, on the
 * order page and for a hotel stay. `extras` brings the package of discounts and surcharges into
 * one shape, `signOf` picks the sign, and a `Style` decides the labels and how a minus is removed.
 * Desk and page both run from the goods' price through changes and fees to the total, each with
 * its own rules for which rows apply. Nothing is summed here: the totals are the ones handed in.
 */
import { dispatchType, goodsKind, orderType, payType } from '@/api/order-codes'
import { payAmount } from './money'
import { is, isOne } from './flags'

type Amount = number | string

/** What an order's price rows are made of. Amounts are shown as the server sends them. */
export interface PricedOrder {
  type: Amount
  order_type?: Amount
  pay_type?: Amount
  dispatch_type?: Amount
  price_original?: Amount
  /** by the staff, signed */
  change_price?: Amount
  dispatch_price?: Amount
  pay_price?: Amount
  /** discounts and surcharges by key; `ndiscount` is a list with texts of its own */
  extra_price_package?: Record<string, Amount | { text: string; value: Amount }[]> | null
  scrm_price_name?: string
  deliver_water?: {
    deliver_water_bucket_price?: Amount
    need_layer?: number
    deliver_water_layer_price?: Amount
  } | null
  cash_pledge?: { name: string; payPrice: Amount }[] | null
  NZD_price?: Amount | null
}

export interface PriceRow {
  label: string
  value: string
  tone?: 'price'
}

export const extraPriceLabels: Record<string, string> = {
  member_card_price: '会员卡',
  member_discount: '会员折扣',
  member_price: '会员价',
  discount: '折扣',
  full: '满额立减',
  balance: '余额抵扣',
  credit: '积分抵扣',
  limited: '限时购',
  coupon: '优惠券',
  seckill: '秒杀',
  groups: '拼团',
  groups_head: '团长优惠',
  groupscashback: '幸运团购',
  presell: '定金抵扣',
  help_discount: '好友助力',
  commission_self_money: '自购优惠',
  commission_goods_price: '分销商价',
  change_price: '改价',
  removezero_price: '抹零',
  scenebirthday: '生日有礼',
  scenefestival: '节日有礼',
  scenemember: '会员日营销',
  solitaire: '社群接龙',
  packing: '打包一口价',
  range_commission_goods_price: '分销商拿货价优惠',
  random_reduce: '随立减',
  videoshop_coupon: '视频号优惠券',
  dycoupon_exchange_price: '抖音团购券',
  checkstand_discount_price: '收银台快捷优惠',
  checkstand_rate_price: '收银台附加费率',
  bookease_time_card: '计次时卡券抵扣',
  mttuan_activity: '团购活动优惠',
  livestream_seckill: '直播秒杀优惠',
}

/**
 * The spread comes first, so the one label named after it wins. Hotel stays use this set too.
 */
export const priceDiscountLabels = { ...extraPriceLabels, commission_goods_price: '分销商折扣' }

/** Desk and order page differ in one label, and in how a negative amount loses its sign. */
interface Style {
  labels: Record<string, string>
  unsigned: (amount: Amount) => string
}

const desk: Style = { labels: priceDiscountLabels, unsigned: amount => String(amount).replace('-', '') }
const page: Style = {
  labels: extraPriceLabels,
  // Only a negative amount passes through a number: "-1.50" becomes 1.5, while "1.50" stays as it
  // was written.
  unsigned: amount => String(Number(amount) < 0 ? -Number(amount) : amount),
}

/**
 * Keys whose positive amount raises the price; under the other keys a positive amount lowers it.
 */
const surcharges = ['removezero_price', 'change_price', 'checkstand_discount_price', 'checkstand_rate_price']

/**
 * A missing, empty or numeric 0 amount shows as 0.00; the string "0" is kept as it is.
 */
const sumOf = (order: PricedOrder, amount?: Amount) => payAmount(amount || '0.00', order.pay_type)

/** How one line of a water order was paid: online, or with tickets of one kind or the other. */
export const waterSale = (
  { deliver_water: water }: { deliver_water?: { sale_type: string } | null },
  { price_unit }: { price_unit: Amount },
) => ({ online: `¥${price_unit}`, ticket: '电子水票' })[water?.sale_type ?? ''] ?? '实体水票'

interface Extra {
  label: string
  amount: Amount
  surcharge: boolean
}

/**
 * A list brings its own texts, and its entries count as discounts. Of the zero amounts only
 * `mttuan_activity` is dropped, so a coupon of 0 still gets a row, and an unknown key keeps its
 * row with an empty label.
 */
function extras(order: PricedOrder, labels: Record<string, string>): Extra[] {
  return Object.entries(order.extra_price_package ?? {}).flatMap(([key, value]) => {
    if (Array.isArray(value)) return value.map(one => ({ label: one.text, amount: one.value, surcharge: false }))
    if (key === 'mttuan_activity' && !Number(value)) return []
    const label = key === 'scrmwelfareprice' ? order.scrm_price_name || '企微福利价' : (labels[key] ?? '')
    return [{ label, amount: value, surcharge: surcharges.includes(key) }]
  })
}

/**
 * The comparison with 0 is made first, then held against `surcharge`. A coupon of 3 gives true
 * against false, so "-"; a coupon of -1.50 gives "+". A `removezero_price` of 0.4 is a surcharge
 * and gives "+", while -2 would give "-".
 */
const signOf = ({ amount, surcharge }: Extra) => (Number(amount) >= 0 === surcharge ? '+' : '-')

/** From the goods' price to what staff and discounts made of it. Water orders list no discounts. */
function goodsRows(order: PricedOrder, { labels, unsigned }: Style): PriceRow[] {
  // Treated as a surcharge so that a minus stays a minus: at the desk "-5.00" prints as "-￥5.00".
  // Zero, also written "0.00", gives no row.
  const change = { label: '改价', amount: order.change_price ?? 0, surcharge: true }
  const rows = [
    ...(Number(change.amount) ? [change] : []),
    ...(is(order.type, goodsKind.water) ? [] : extras(order, labels)),
  ]
  return [
    { label: '商品总计：', value: sumOf(order, order.price_original) },
    ...rows.map(row => ({ label: `${row.label}：`, value: `${signOf(row)}￥${unsigned(row.amount)}` })),
  ]
}

const freight = (order: PricedOrder, label = '运费：') => ({
  label,
  value: is(order.pay_type, payType.coins) ? '-' : `￥${order.dispatch_price || '0.00'}`,
})

const total = (order: PricedOrder): PriceRow => ({
  label: '合计：',
  value: sumOf(order, order.pay_price),
  tone: 'price',
})

/** The price rows of the verification desk. */
export function deskPriceRows(order: PricedOrder): PriceRow[] {
  // The string "0.00" counts as present and gives a row; a missing, empty or numeric 0 deposit
  // gives none.
  const deposit = order.deliver_water?.deliver_water_bucket_price
  return [
    ...goodsRows(order, desk),
    ...(is(order.type, goodsKind.booking, goodsKind.room, goodsKind.service, goodsKind.water) ? [] : [freight(order)]),
    ...(deposit ? [{ label: '桶押金：', value: `¥${deposit}` }] : []),
    total(order),
  ]
}

function waterRows({ type, deliver_water: water }: PricedOrder): PriceRow[] {
  // Water details on goods of another kind are ignored.
  if (!is(type, goodsKind.water) || !water) return []
  return [
    { label: '桶押金：', value: `￥${water.deliver_water_bucket_price ?? '0.00'}` },
    ...(isOne(water.need_layer)
      ? [{ label: '上楼费：', value: `￥${water.deliver_water_layer_price ?? '0.00'}` }]
      : []),
  ]
}

function freightRows(order: PricedOrder): PriceRow[] {
  // A visit is a service order that isn't set to pickup; its freight appears under the label of
  // the visiting fee. Service goods without a visit list no freight, nor do bookings.
  const visits = is(order.order_type, orderType.service) && !is(order.dispatch_type, dispatchType.pickup)
  if (is(order.type, goodsKind.service) && visits) return [freight(order, '上门费用：')]
  return is(order.type, goodsKind.booking, goodsKind.service) ? [] : [freight(order)]
}

/** The price rows of the order's page. */
export function orderPriceRows(order: PricedOrder): PriceRow[] {
  // Missing, empty and whatever truncates to -1, such as -1.5, give no dollar row; 0 does give
  // one.
  const { NZD_price: dollars } = order
  return [
    ...goodsRows(order, page),
    ...waterRows(order),
    ...freightRows(order),
    ...(order.cash_pledge ?? []).map(({ name, payPrice }) => ({ label: name, value: `￥${payPrice}` })),
    total(order),
    ...(dollars != null && dollars !== '' && Math.trunc(Number(dollars)) !== -1
      ? [{ label: '', value: `NZD $${dollars}`, tone: 'price' as const }]
      : []),
  ]
}

export interface RoomPrices {
  date: { date: string; price: Amount; total: Amount }[]
  subtotal: Amount
  total: Amount
}

/** How a hotel stay's price came about, night by night. */
export function roomPriceRows(order: PricedOrder, { date, subtotal, total }: RoomPrices): PriceRow[] {
  // Drops the sign, so callers put one in front where it matters; 620.4 becomes ￥620.40.
  const money = (amount: Amount) => `￥${Math.abs(Number(amount)).toFixed(2)}`
  const change = Number(order.change_price ?? 0)
  return [
    ...date.map(night => ({ label: night.date, value: `${money(night.price)} x ${night.total}` })),
    ...(change ? [{ label: '订单改价', value: `${change < 0 ? '-' : ''}${money(change)}` }] : []),
    { label: '房费小计', value: money(subtotal) },
    ...extras(order, priceDiscountLabels).map(extra => ({
      label: extra.label,
      value: `${signOf(extra)}${money(extra.amount)}`,
    })),
    { label: '合计', value: money(total), tone: 'price' },
  ]
}
