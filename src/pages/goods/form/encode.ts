/*
 * Builds the body of a save from the state of the form page. The goods record, the wholesale
 * prices, the supplier's part and the gifts are encoded separately, and encode joins them
 * according to the mode and the kind of goods. Nested lists mostly travel as JSON texts inside the
 * body. The page's state is left as it is, so the user can go on editing after a failed save. It
 * expects a page that has passed the checks.
 */
import type { Scalar } from '@/api/endpoint'
import { paramsType } from '@/api/goods-form'
import type { GoodsOption, GoodsSpec, StairPrices, WholesaleOptionPrice, WholesalerGoods } from '@/api/goods-form'
import { goodsKind } from '@/api/order-codes'
import { deepClone } from '@/utils'
import { is, isOne } from '@/utils/flags'
import { idsOf } from './load'
import type { GoodsPage } from './load'
import { isType, restrictions } from './model'
import type { FormGoods, Restriction } from './model'
import { keyOf, newItemId, stairKey, stairsOf } from './options'

/**
 * Gives a new shallow record; a key that isn't there does no harm.
 */
const without = <T extends object>(record: T, ...keys: string[]) =>
  Object.fromEntries(Object.entries(record).filter(([key]) => !keys.includes(key))) as Partial<T>

/** Rows travel as a text inside the record; a picture goes as it is. */
function paramsValue({ form: { goods }, params }: GoodsPage) {
  // With no parameters the key is left out altogether, not sent empty.
  if (is(goods.params_type, paramsType.none)) return {}
  return { params_value: is(goods.params_type, paramsType.picture) ? params : JSON.stringify(params) }
}

function encodeGoods(page: GoodsPage): Record<string, unknown> {
  const goods: FormGoods = deepClone(page.form.goods)
  const related = goods.relate_goods_group_ids
  // The text 'null' and a list that begins with the word 'Array' both stand for no groups, and are
  // sent as an empty text.
  const nothing = related === 'null' || (Array.isArray(related) && related[0] === 'Array')
  // Gives the key to drop unless the goods has the status that uses this time.
  const timed = (status: number, key: 'putaway_time' | 'sale_time') => (is(goods.status, status) ? [] : [key])
  const dropped = [
    'dispatch',
    'shop_selffetch_list',
    'shop_arrival_list',
    'params',
    ...(page.merchOperator ? [] : ['parent_category_ids']),
    ...timed(3, 'putaway_time'),
    ...timed(4, 'sale_time'),
    ...(is(goods.auto_warehouse, 0) ? ['auto_warehouse_time'] : []),
  ]
  // Only the kinds on the page keep their list; any other is sent as an empty one.
  const chosen = (kind: Restriction) => (page.kinds.includes(kind) ? goods[restrictions[kind]] : [])
  // Later keys replace those copied from the goods, so the order matters. The first picture
  // becomes thumb, and it stays among the thumbs only when thumb_is_banner is 1: otherwise a, b, c
  // are sent as thumb a with thumbs b and c.
  return {
    ...without(goods, ...dropped),
    ...(goods.buy_options !== undefined && { buy_options: JSON.stringify(goods.buy_options) }),
    thumb: goods.thumbs[0],
    thumbs: is(goods.thumb_is_banner, 1) ? goods.thumbs : goods.thumbs.slice(1),
    relate_goods_group_ids: nothing ? '' : Array.isArray(related) ? related.join(',') : related,
    ...(typeof goods.school_ids === 'string' && goods.school_ids && { school_ids: idsOf(goods.school_ids) }),
    stock_warning: goods.stock_warning || 0,
    ...paramsValue(page),
    ...(isType(goods, goodsKind.wholesale) && { min_buy: '' }),
    ...(page.supplier && { is_copy: page.mode === 'copy' ? '1' : '0' }),
    // a list of a kind that the form doesn't show must not go on restricting anybody
    ...Object.fromEntries((Object.keys(restrictions) as Restriction[]).map(kind => [restrictions[kind], chosen(kind)])),
  }
}

/** Prices by option and level where there are options, else by level. */
function encodeWholesale(goods: FormGoods, wholesale: WholesalerGoods) {
  const stairs = stairsOf(wholesale)
  // Keeps just the prices of the current stairs, so other fields of a row, or prices of a removed
  // stair, aren't sent.
  const prices = (row: StairPrices) => Object.fromEntries(stairs.map(stair => [stairKey(stair), row[stairKey(stair)]]))
  const map: Record<string, unknown> = {}
  // Turns the form's order of level, then option, into option, then level. With levels 1 and 2,
  // option 7 ends as {"7":{"level_1":{…},"level_2":{…}}}; spreading the earlier entry keeps level
  // 1 when level 2 is added.
  for (const { id, rule } of wholesale.rule)
    if (is(goods.has_option, 0)) map[`level_${id}`] = rule
    else
      for (const row of rule as WholesaleOptionPrice[])
        map[row.option_id] = { ...(map[row.option_id] as object), [`level_${id}`]: prices(row) }
  return { ...wholesale, stair_set: JSON.stringify(wholesale.stair_set), rule: JSON.stringify(map) }
}

function encodeSupplier({ supplier, mode, carrier }: GoodsPage) {
  // Without this part the body has no supplier_goods key at all, which is also the case when a
  // carrier's goods is edited.
  if (!supplier || (carrier && mode === 'edit')) return undefined
  const { options, select_category_id } = supplier
  // A category chosen as a path is sent as its deepest id: [3, 8, 21] gives 21, and an empty path
  // gives an empty text.
  const last = Array.isArray(select_category_id) ? select_category_id.at(-1) : select_category_id
  return {
    ...without(supplier, 'dispatch', 'options', 'specs'),
    select_category_id: last ?? '',
    ...(options?.length && { option_json: JSON.stringify(options) }),
  }
}

/**
 * The form holds a gift's picture as a list, the body as one path, empty when there is none.
 */
const encodeGifts = ({ gifts, giftSetting }: GoodsPage) => ({
  list: gifts.map(gift => ({ ...gift, thumb: gift.thumb[0]?.path ?? '' })),
  setting: giftSetting,
})

/** A copy is a goods of its own: its specs, their values and its options get new ids, and the options' keys follow. */
function renew(specs: GoodsSpec[], options: GoodsOption[]) {
  // From each old value id to its new one. The keys are texts, because the options name the ids in
  // a text.
  const ids = new Map<string, Scalar>()
  // The index is added because several specs are renewed within the same millisecond and would
  // otherwise share an id.
  const renewed = specs.map((spec, index) => ({
    ...without(spec, 'shop_id', 'goods_id', 'display_order'),
    id: `new_spec_${Date.now() + index}`,
    items: spec.items.map(item => {
      let id = newItemId()
      // Draws again until the id is new among those given so far, since two values with one id
      // would make their options indistinguishable.
      while ([...ids.values()].includes(id)) id = newItemId()
      ids.set(String(item.id), id)
      return { ...without(item, 'shop_id', 'goods_id', 'display_order', 'spec_id'), id }
    }),
  }))
  // Translates an option's list of value ids, such as '11,12', one by one in the same order. An id
  // that no spec has stays as it is.
  const key = (specs: string) =>
    specs
      .split(',')
      .map(id => ids.get(id) ?? id)
      .join(',')
  // The options come after the specs, whose renewal has filled the map that key reads.
  return {
    specs: renewed,
    options: options.map(option => ({ ...without(option, 'id'), specs: key(String(option.specs)) })),
  }
}

/** The body of a save: an edited goods keeps its ids, an added or copied one gets them from the server. */
export function encode(page: GoodsPage) {
  const { form, mode, entrusted } = page
  const wholesale = page.has_wholesaler && isType(form.goods, goodsKind.wholesale)
  const options = !is(form.goods.has_option, 0)
  // Options get a primary_key only for wholesale or a supplier's goods.
  const keyed = options && (wholesale || page.supplier)
  const own = {
    specs: form.specs,
    options: form.options.map(one => (keyed ? { ...one, primary_key: keyOf(one) } : one)),
  }
  // Only a copy gets new ids; an added goods keeps those that the form gave its specs and options.
  const { specs, options: rows } = mode === 'copy' ? renew(own.specs, own.options) : own
  const supplier_goods = encodeSupplier(page)
  const goods = encodeGoods(page)
  // These two come from the page rather than the goods record, and are left out when a goods is
  // edited.
  if (mode !== 'edit') Object.assign(goods, { is_free_dispatch: page.freeDispatch, is_invoice_support: page.invoice })
  // A copy also loses its id and shop and starts with no sales or views. The settlement price for
  // entrusted goods is sent here only when there are no options.
  const data = {
    goods: mode === 'copy' ? { ...without(goods, 'id', 'shop_id'), sales_count: 0, view_count: 0 } : goods,
    video_signal_switch: form.video_signal_switch,
    video_signal_id: form.video_signal_id,
    video_id: form.video_id,
    video_live_signal_switch: form.video_live_signal_switch,
    video_live_signal_id: form.video_live_signal_id,
    wholesaler_goods: wholesale ? encodeWholesale(form.goods, form.wholesaler_goods) : form.wholesaler_goods,
    options_json: JSON.stringify(rows),
    specs_json: JSON.stringify(specs),
    ...(supplier_goods && { supplier_goods }),
    ...(page.has_giftpackage && isType(form.goods, goodsKind.giftpackage) && { giftpackage_goods: encodeGifts(page) }),
    ...(isOne(entrusted.isEntrustGoods) && {
      entrust_merch_id: entrusted.mchId,
      is_entrust_goods: 1,
      ...(!options && { entrust_settlement_price: entrusted.entrustPrice }),
    }),
  }
  // The id beside the data is sent for an edit alone; an added or copied goods goes without it.
  return { ...(mode === 'edit' && { goods_id: page.id }), is_new_assistant: 1, data }
}
