/*
 * Turns what the goods form sends into a goods record, and the record back into what the form
 * reads. `saveGoods` settles the ids of specs and options first, since the wholesale prices are
 * keyed by them, and then writes all fields at once into the goods it was given; for a new goods
 * that is the blank one from `createGoods`. Fields that the record has no place for travel in
 * `more`, and `goodsReply` lays them over the defaults in `atRest`.
 */
import type { Scalar } from '../../src/api/endpoint'
import type { GiftPackageItem, GiftPackageSetting, GoodsOption, GoodsSpec, StairPrices } from '../../src/api/goods-form'
import { money, moment } from '../random'
import { number, refuse, text } from '../routes'
import type { Params } from '../routes'
import type { Shop } from '../shop'
import type { Goods, Option, Spec } from './goods'
import { levelStock } from './stock'

type Fields = Record<string, unknown>

/**
 * `more` is required on a goods, so whatever builds one has to set it, if only to an empty object.
 */
declare module './goods' {
  interface Goods {
    /** what the form holds beyond the fields that the rest of the shop uses */
    more: Fields
    /** unit prices by option (or "" without options) and "level_N" */
    wholesale?: Fields & { stairs: Scalar[]; prices: Record<string, Record<string, StairPrices>> }
    gifts?: { list: (Omit<GiftPackageItem, 'thumb'> & { thumb: string })[]; setting: GiftPackageSetting }
    video?: Fields
    /** of a sub-merchant; the main shop has passed it (1), not yet judged it (0) or refused it (2) */
    merch?: { shop_id: number; name: string; audit_status: number; audit_time: string; refuse_reason: string }
    /** a supplier's: carried for it, or supplied to this shop */
    supplier?: 'carrier' | 'supply'
  }
  interface Option {
    more?: Fields
  }
}

/**
 * A string is read as JSON and anything else is taken as it comes, so a field may arrive in either
 * form. Null and undefined, also as the JSON text `null`, give the fallback, while text that is no
 * JSON is refused. The type is only asserted; the shape inside is not checked.
 */
const parse = <T>(value: unknown, fallback: T): T => {
  try {
    return typeof value === 'string' ? ((JSON.parse(value) as T) ?? fallback) : ((value as T) ?? fallback)
  } catch {
    return refuse('数据格式不正确')
  }
}

/** Fields that the whole shop knows under the same names. */
const shared = ['title', 'product_sn', 'goods_code', 'thumbs'] as const
const amounts = ['price', 'original_price', 'cost_price'] as const
const lists = ['category_ids', 'group_ids', 'label_ids'] as const
/**
 * Takes an array or a comma-separated text and keeps positive numbers: "3,x,0,5" gives [3, 5], as
 * NaN and 0 both fail the comparison.
 */
const numbers = (value: unknown) =>
  (Array.isArray(value) ? value : text(value).split(',')).map(Number).filter(id => id > 0)

/** New specs, values and options get ids, and the options' keys follow them. */
function readOptions(shop: Shop, data: Fields) {
  // Remembers the id given to each placeholder, so that a new value gets the same id in its spec
  // and in the options that name it. If "a" gets 40, an option sent with specs "a,12" is stored as
  // "40,12"; numeric ids other than 0 stay.
  const ids = new Map<string, number>()
  const idOf = (id: unknown) => {
    const known = Number(id)
    if (known) return known
    if (!ids.has(text(id))) ids.set(text(id), shop.nextId())
    return ids.get(text(id))!
  }
  const specs = parse<GoodsSpec[]>(data.specs_json, []).map((spec): Spec => ({
    ...spec,
    id: idOf(spec.id),
    items: spec.items.map(item => ({ ...item, id: idOf(item.id) })),
  }))
  const keys = new Map<string, number>()
  const options = parse<GoodsOption[]>(data.options_json, []).map((option): Option => {
    // What is not picked out here stays with the option in `more`, and `goodsReply` spreads it
    // back.
    const { id, title, specs, price, cost_price, stock, goods_code, product_sn, primary_key, ...more } = option
    const own = {
      id: Number(id) || shop.nextId(),
      title,
      specs: text(specs).split(',').map(idOf).join(','),
      price: money(number(price)),
      cost_price: money(number(cost_price)),
      stock: number(stock),
      goods_code: text(goods_code),
      product_sn: text(product_sn),
      more,
    }
    // The wholesale rule may name an option by its key, its id or its specs as they were sent, so
    // all three lead to the final id.
    for (const key of [primary_key, id, specs]) if (key) keys.set(text(key), own.id)
    return own
  })
  return { specs, options, keys }
}

/**
 * Without a rule in text form there is no wholesale, and saving then clears what the goods had.
 * With options the outer keys become option ids, and a key that `keys` doesn't know stays as it
 * is; without options the whole map is filed under one empty key, where `wholesaleReply` looks for
 * it.
 */
function readWholesale(data: Fields, keys: Map<string, number>, hasOption: boolean): Goods['wholesale'] {
  const { stair_set, rule, ...more } = (data.wholesaler_goods ?? {}) as Fields
  if (typeof rule !== 'string') return undefined
  const map = parse<Record<string, unknown>>(rule, {})
  const prices = hasOption
    ? Object.fromEntries(Object.entries(map).map(([key, levels]) => [keys.get(key) ?? key, levels]))
    : { '': map }
  return { ...more, stairs: parse<Scalar[]>(stair_set, []), prices: prices as never }
}

/** Puts what the form has sent into a goods of the shop. */
export function saveGoods(shop: Shop, goods: Goods, data: Fields) {
  const fields = (data.goods ?? refuse('缺少商品信息')) as Fields
  if (!text(fields.title).trim()) refuse('请填写商品名称')
  if (amounts.some(key => number(fields[key]) < 0)) refuse('价格不能小于0')
  const hasOption = number(fields.has_option) === 1
  const { specs, options, keys } = hasOption ? readOptions(shop, data) : { specs: [], options: [], keys: new Map() }
  const { type, status, stock, stock_warning, params_value, ...more } = fields
  // These have a field of their own on the goods or are worked out for the reply. A `sales_count`
  // left in `more` would come back from `goodsReply`, since nothing there overwrites it. `more` is
  // a fresh object, so the deletes don't touch what was sent.
  for (const key of [...shared, ...amounts, ...lists, 'id', 'has_option', 'thumb', 'sales_count']) delete more[key]
  const thumb = text(fields.thumb)
  const pictures = (fields.thumbs as string[] | undefined) ?? []
  const first = options[0]
  // With options the stock that the form sends for the goods is ignored: options of 3 and 4 make
  // 7.
  const total = hasOption ? options.reduce((sum, option) => sum + option.stock, 0) : number(stock)
  // The object is built in full before anything is written, so a refusal while parsing leaves the
  // goods as it was. Price and cost price come from the first option where there is one; the
  // original price comes from the form, as an option has none. `more`, `wholesale`, `gifts` and
  // `video` are replaced whole, not merged.
  Object.assign(goods, {
    ...Object.fromEntries(shared.map(key => [key, fields[key] ?? ''])),
    ...Object.fromEntries(amounts.map(key => [key, money(number(first?.[key as 'price'] ?? fields[key]))])),
    ...Object.fromEntries(lists.map(key => [key, numbers(fields[key])])),
    title: text(fields.title).trim(),
    thumb,
    thumbs: pictures,
    type: number(type, goods.type),
    status: number(status, 1),
    stock: total,
    stock_warning: number(stock_warning),
    specs,
    options,
    // a picture may stand in the place of the rows
    more: { ...more, params: { text: number(more.params_type) === 1 ? params_value : parse(params_value, []) } },
    wholesale: readWholesale(data, keys, hasOption),
    gifts: data.giftpackage_goods,
    video: Object.fromEntries(Object.entries(data).filter(([key]) => key.startsWith('video_'))),
  })
  // Comes last because it is handed the goods with its new stock and options.
  levelStock(shop, goods)
}

/**
 * An id is drawn from the shop only if none is given. `change` is spread last and wins over the
 * defaults. The goods is not yet in `shop.goods`; adding it is up to the caller.
 */
export function createGoods(shop: Shop, { id = shop.nextId(), ...change }: Partial<Goods> = {}): Goods {
  return {
    id,
    title: '',
    thumb: '',
    price: '0.00',
    original_price: '0.00',
    cost_price: '0.00',
    type: 1,
    status: 1,
    unit: '件',
    stock: 0,
    stock_warning: 0,
    sales: 0,
    goods_code: '',
    product_sn: '',
    thumbs: [],
    category_ids: [],
    group_ids: [],
    label_ids: [],
    specs: [],
    options: [],
    create_time: moment(),
    more: {},
    stockRows: [],
    ...change,
  }
}

/** What a form finds where the goods was never edited: every field at rest. */
const atRest: Fields = {
  title_tag_color: '#FF2F46',
  thumb_is_banner: 1,
  thumb_video_ratio: 0,
  option_status: 0,
  virtual_sales: 0,
  stock_hide: '0',
  sales_hide: '0',
  cash_pledge_status: 0,
  cash_pledge_id: '',
  join_member_discount: {
    member_card_price: 1,
    member_card_custom_price: 0,
    member_price: 1,
    member_discount: 1,
    commission_goods_price: 0,
  },
  dispatch_type: '0',
  dispatch_id: 1,
  dispatch_hide: '0',
  default_dispatch_mode: 'express',
  cross_border: '0',
  auto_delivery: '1',
  auto_delivery_confirm: '0',
  auto_warehouse: '0',
  selling_type: '0',
  content: '',
  params_type: '4',
  params: { text: [] },
  is_buy_num_limit: 0,
  once_buy_num_type: 0,
  form_id: '0',
  poster_id: '-1',
  join_shelf_switch: '1',
  my_shelf_switch: '1',
  writeoff_type: '1',
  goods_writeoff_type: '0',
  writeoff_times_type: 1,
  writeoff_times: '1',
  valid_type: '2',
  expire_goods: '1',
  cycle_time_type: 0,
  time_space: 0,
  expire_refund: '0',
  buy_notice: '0',
  use_notice: '0',
  additional_specs: [],
  activity_goods: 0,
  audit_status: 1,
}

const wholesaleReply = ({ wholesale, options }: Goods, levels: { id: Scalar; title: string }[]) => {
  if (!wholesale) return undefined
  const { stairs, prices, ...more } = wholesale
  // Prices are stored by option and then level, but answered by level and then option:
  // `prices[40].level_2` ends up in the rule of level 2, in the row of option 40. An option
  // without a price for the level still gets its row.
  const rule = levels.map(({ id, title }) => ({
    id,
    title,
    rule: options.length
      ? options.map(option => ({
          option_id: option.id,
          option_price: option.price,
          option_title: option.title,
          ...prices[option.id]?.[`level_${id}`],
        }))
      : (prices['']?.[`level_${id}`] ?? {}),
  }))
  return { ...more, stair_set: stairs, rule }
}

/** The goods as its form reads it. */
export function goodsReply(shop: Shop, goods: Goods) {
  // Empty without options, where Math.min would give Infinity; the range then falls back to the
  // price of the goods. Options at 59.90 and 113.81 give exactly these two as the range.
  const prices = goods.options.map(option => Number(option.price))
  return {
    goods: {
      ...atRest,
      ...goods.more,
      ...Object.fromEntries([...shared, ...amounts, ...lists].map(key => [key, goods[key]])),
      id: goods.id,
      shop_id: shop.id,
      type: goods.type,
      status: goods.status,
      thumb: goods.thumb,
      stock: goods.stock,
      stock_warning: goods.stock_warning,
      has_option: goods.options.length ? 1 : 0,
      min_price: money(prices.length ? Math.min(...prices) : Number(goods.price)),
      max_price: money(prices.length ? Math.max(...prices) : Number(goods.price)),
      audit_status: goods.merch?.audit_status ?? 1,
      is_pennoro_open: 0,
    },
    specs: goods.specs.length ? goods.specs : undefined,
    options: goods.options.map(({ more, ...option }) => ({
      stock_warning: 0,
      weight: 0,
      volume: 0,
      original_price: option.price,
      option_title: option.title,
      ...more,
      ...option,
      shop_id: shop.id,
      goods_id: goods.id,
    })),
    wholesaler_goods: wholesaleReply(goods, shop.wholesalerLevels),
    giftpackage_goods: goods.gifts,
    ...goods.video,
  }
}

/**
 * Expects the data as an object already; what it holds is checked in `saveGoods`.
 */
export const goodsData = (query: Params) => (query.data ?? refuse('缺少商品信息')) as Fields
