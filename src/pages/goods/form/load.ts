/*
 * Turns the server's reply about a goods into the page that the form edits. readPage is the way
 * in: a new goods starts from the empty form with a few defaults of the shop, while an edited or
 * copied one is normalised field by field, its options with it. Lists, switches, gifts and
 * supplier data are laid beside the form in shapes that are there even when the reply lacks them.
 * The wholesale levels come from a separate answer, so takeLevels must run after readPage, on the
 * page it returned.
 */
import type { Scalar } from '@/api/endpoint'
import type {
  BookingRuleData,
  GoodsEditReply,
  GoodsParamRow,
  Named,
  OwningMerchant,
  SupplierGoods,
  WholesalerLevel,
} from '@/api/goods-form'
import { goodsKind } from '@/api/order-codes'
import { deepClone } from '@/utils'
import { format } from '@/utils/dates'
import { hasRecord, isOn, isOne, sameId } from '@/utils/flags'
import { getGoodsType } from '@/utils/goods'
import { missing, newBooking, newForm, newGift, newGiftSetting, newMedicine, restrictions } from './model'
import type { FormGoods, GoodsEditForm, Restriction } from './model'
import { newItemId, newSpec } from './options'
import { prepareRules } from './wholesale'

/**
 * 'copy' is read like 'edit', apart from a marked title and no activity; only 'add' starts from an
 * empty form.
 */
export type Mode = 'add' | 'edit' | 'copy'

/** What the page was opened with, and who has opened it. */
export interface Opening {
  id: Scalar
  mode: Mode
  /** the list of sub-merchants' goods that it was opened from */
  audit: '' | 'checking' | 'refused'
  /** the operator is a sub-merchant */
  merchOperator: boolean
  /** the kinds of goods that a store may add; absent outside of a store */
  storeTypes?: Scalar[]
  /** the shop works with merchants that sell for it, or with prescriptions */
  entrust?: boolean
  /**
   * when set, a loaded goods has a complete third_medicine, with defaults for what it lacks
   */
  medicine?: boolean
}

/**
 * Keys of the reply that become plain arrays on the page. The types below are derived from this
 * list, so a key added here is both read and typed.
 */
const lists = [
  'cate_list',
  'parent_cate_list',
  'merch_cate_list',
  'group_list',
  'merch_group_list',
  'label_list',
  'merch_label_list',
  'dispatch_list',
  'merch_dispatch_list',
  'diy_unit_list',
  'params_template',
  'merch_params_template',
  'virtual_list',
  'member_level',
  'member_card_list',
  'member_portrait_list',
  'member_label_list',
  'commission_level_list',
  'poster_list',
  'form_list',
  'merch_list',
] as const

/**
 * No list is optional here: readPage puts an empty array where the reply has none.
 */
type Lists = { [K in (typeof lists)[number]]-?: NonNullable<GoodsEditReply[K]> }

/**
 * Switches of the shop, sent in the server's notation and turned into booleans by readPage.
 */
const flags = [
  'has_form',
  'has_giftpackage',
  'has_cash',
  'has_wholesaler',
  'has_timegoods',
  'has_store',
  'has_teambonus_range_bonus',
] as const

/** The form with all that its rows need beside the model. */
export interface GoodsPage extends Opening, Lists, Record<(typeof flags)[number], boolean> {
  form: GoodsEditForm
  /**
   * null also when the server sends an empty list in its place
   */
  merch: OwningMerchant | null
  carrier: boolean
  supply: boolean
  /** restriction kinds in force */
  kinds: Restriction[]
  /** rows of parameters, or the picture in their place */
  params: GoodsParamRow[] | string | string[]
  /**
   * never empty after reading: without gifts there is one blank row
   */
  gifts: ReturnType<typeof newGift>[]
  giftSetting: ReturnType<typeof newGiftSetting>
  booking: BookingRuleData
  service: BookingRuleData
  supplier: SupplierGoods | null
  supplierData: Record<string, unknown>
  /**
   * an empty object unless the shop works with entrusted goods
   */
  entrusted: { mchId?: Scalar; mchList?: Named[]; entrustPrice?: Scalar; isEntrustGoods?: Scalar }
  freeDispatch: Scalar
  invoice: Scalar
  auditNotice: boolean
  auditRecord: { audit_time?: string; refuse_reason?: string } | null
  deposits: Named[]
  /** not there before they have answered */
  levels?: WholesalerLevel[]
  /**
   * filled only when adding; a goods that exists keeps its kind
   */
  types: Named[]
  base_delivery_pay: Scalar
}

const tomorrow = () => {
  const now = new Date()
  // Local midnight. A day past the end of the month rolls over: January 32 becomes February 1.
  return format(new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1))
}

/**
 * Limits for which the server's 0 means none; the form shows them as empty fields.
 */
const quantities = [
  'min_buy',
  'max_buy_once',
  'once_buy_num',
  'max_buy_total',
  'max_buy_day',
  'max_buy_week',
  'max_buy_year',
  'max_buy_month',
  'max_buy_per_day',
  'max_buy_per_day_num',
] as const

/**
 * Takes a list, a comma-separated text, a single id or nothing. '12,34' gives ['12', '34']. An
 * empty text splits into one empty piece, which the filter drops, so no ids means an empty array.
 */
export const idsOf = (value: unknown): string[] =>
  (Array.isArray(value) ? value : String(value ?? '').split(',')).map(String).filter(id => id.trim())

const textOfIds = (value: unknown) => (Array.isArray(value) ? value.join(',') : (value as Scalar))
/**
 * Empty stays empty, since Number('') would turn a field nobody filled in into 0.
 */
const toNumber = (value: unknown) => (value === '' || value == null ? '' : Number(value)) as Scalar

/** What may be added here. Bookings are made in the back office. */
function typesToAdd(reply: GoodsEditReply, { merchOperator, storeTypes }: Opening): Named[] {
  const types: Named[] = [
    { id: goodsKind.physical, name: '实体商品(物流发货)' },
    { id: goodsKind.virtual, name: '虚拟商品(无需物流)' },
  ]
  if (isOne(reply.is_support_virtual)) types.push({ id: goodsKind.cardSecret, name: '电子卡密(无需物流)' })
  if (isOn(reply.has_timegoods)) types.push({ id: goodsKind.timeCard, name: '计次/时商品(无需物流)' })
  if (isOn(reply.has_wholesaler)) types.push({ id: goodsKind.wholesale, name: '批发商品(物流发货)' })
  if (isOn(reply.has_giftpackage) && !merchOperator)
    types.push({ id: goodsKind.giftpackage, name: '礼包商品(无需物流)' })
  // Ids are compared with sameId because a store's may be texts. If nothing is left, addGoods
  // falls back to the physical kind.
  return storeTypes ? types.filter(type => storeTypes.some(id => sameId(id, type.id))) : types
}

/** The kinds of restriction whose lists hold anybody. */
const kindsOf = (goods: Partial<FormGoods>) =>
  (Object.keys(restrictions) as Restriction[]).filter(kind => idsOf(goods[restrictions[kind]]).length)

/** Puts the server's goods into the form the rows expect: texts for times and ids, numbers for amounts, no zero limits. */
function readGoods(reply: GoodsEditReply, { mode, medicine }: Opening): FormGoods {
  // Later parts win: the server's has_option replaces the one guessed from the options. The copy
  // is shallow, so nested records are still those of the reply.
  const goods = { ...missing, has_option: reply.options?.length ? 1 : 0, ...reply.goods } as FormGoods
  if (goods.status != null && goods.status !== '') goods.status = String(goods.status)
  // Empty values are skipped, as Number would make them 0, a choice that nobody made.
  for (const key of ['thumb_video_ratio', 'relate_goods_type', 'relate_goods_sort', 'is_buy_num_limit'] as const)
    if (goods[key] != null && goods[key] !== '') goods[key] = Math.trunc(Number(goods[key]))
  const related = goods.relate_goods_group_ids
  // The server may send the word 'null' as a text; split, it would pass for a group id.
  if (typeof related === 'string')
    goods.relate_goods_group_ids = related === 'null' ? '' : related && related.split(',')
  // Entries may be records or bare ids; both end up as ids.
  goods.related_goods = (goods.related_goods ?? []).map(one => (one as { id: Scalar } | null)?.id ?? one)
  // Copied first, because the cover is put in front below and the reply's own list must not grow.
  goods.thumbs = [...(goods.thumbs ?? [])]
  // A value of 0 says that the cover is kept apart from the pictures. The form shows both in one
  // list, cover first, and encode separates them again.
  if (goods.thumb && Number(goods.thumb_is_banner) === 0) goods.thumbs.unshift(goods.thumb as string)

  if (mode === 'copy') Object.assign(goods, { title: `复制-${goods.title}`, activity_goods: 0 })
  for (const key of ['stock', 'price', 'dispatch_price', 'original_price', 'cost_price'] as const)
    goods[key] = toNumber(goods[key])
  for (const key of ['category_ids', 'merch_category_ids', 'parent_category_ids'] as const)
    if (idsOf(goods[key]).length) goods[key] = textOfIds(goods[key])
  if (goods.school_ids) goods.school_ids = idsOf(goods.school_ids).join(',')
  // Catches 0, '0' and null alike.
  for (const key of quantities) if (!Number(goods[key])) goods[key] = ''
  const modes = reply.dispatch_mode_info?.dispatch_mode
  if (modes) goods.dispatch_mode = modes
  if (!Number(goods.dispatch_id)) goods.dispatch_id = reply.default_dispatch_id ?? ''
  // '0' is a truthy text, so this replaces only an absent, empty or numeric zero value.
  goods.auto_warehouse ||= '0'
  if (!isOn(goods.auto_warehouse)) goods.auto_warehouse_time = ''
  // The server's zero date, '0000-00-00 00:00:00', stands for no date. The field then starts at
  // tomorrow's midnight.
  for (const key of ['putaway_time', 'sale_time'] as const)
    if (!goods[key] || String(goods[key]).startsWith('0000')) goods[key] = tomorrow()
  // Both kinds of store carry a mark, so that they can be told apart once they are shown together.
  goods.shop_store_data_list = (goods.shop_store_data_list ?? []).map(store => ({ ...store, type: 'shop' }))
  goods.store_data_list = (goods.store_data_list ?? []).map(store => ({ ...store, type: 'store' }))
  if (medicine) {
    goods.third_medicine = { ...newMedicine(), ...goods.third_medicine }
    const days = goods.third_medicine.medication_days
    if (days) goods.third_medicine.medication_days = Number(days)
  }
  return goods
}

function addGoods(reply: GoodsEditReply, types: Named[]): FormGoods {
  const { goods } = newForm()
  // Only these two are taken from the reply's goods; the rest comes from the empty form or the
  // shop's defaults.
  const { poster_id, diy_share }: Partial<FormGoods> = reply.goods ?? {}
  return {
    ...goods,
    type: types[0]?.id ?? goodsKind.physical,
    dispatch_id: reply.default_dispatch_id ?? '',
    poster_id: poster_id ?? '',
    diy_share: diy_share ?? goods.diy_share,
    dispatch_mode: reply.dispatch_mode_info?.dispatch_mode ?? goods.dispatch_mode,
    school_ids: Object.values(reply.school_list ?? [])
      .map(school => school.id)
      .join(','),
    ...(isOne(reply.is_free_dispatch) && { dispatch_type: '1', dispatch_price: 0 }),
  }
}

/** The supplier's record: its freight, and the titles that its options have in this shop. */
function readSupplier({ supplier_goods, goods, options = [] }: GoodsEditReply): SupplierGoods | null {
  // Without a supplier the server may send an empty list, which is truthy, so a plain test for a
  // value would not do.
  if (!hasRecord(supplier_goods)) return null
  // The supplier's options are matched with the shop's by place, so both lists must be in the same
  // order.
  return {
    ...supplier_goods,
    type: goods?.type as Scalar,
    select_category_id: (supplier_goods.select_category ?? []).map(category => category.id),
    freight_template_id: isOn(supplier_goods.freight_template_id) ? supplier_goods.freight_template_id : null,
    ...(isOne(supplier_goods.has_option) && {
      options: supplier_goods.options?.map((option, index) => ({
        ...option,
        option_title: options[index]?.option_title,
      })),
    }),
  }
}

function readOptions({ options = [], goods, is_carrier_goods, supplier_goods }: GoodsEditReply) {
  // Only a carried goods with options takes its stock from the supplier, again by place. Where the
  // supplier gives none, the option's own stock stands.
  const suppliers = isOn(is_carrier_goods) && isOne(goods?.has_option) ? supplier_goods?.options : undefined
  return options.map((option, index) => ({
    ...option,
    product_sn: String(option.product_sn ?? '').replaceAll('\t', ''),
    price: toNumber(option.price),
    stock: toNumber(suppliers?.[index]?.options?.stock ?? option.stock),
    stock_warning: toNumber(option.stock_warning),
    weight: toNumber(option.weight),
    volume: toNumber(option.volume),
  }))
}

function readGifts({ giftpackage_goods: { list, setting } = {} }: GoodsEditReply) {
  const fresh = newGiftSetting()
  // The key is the gift's place as text, so it changes when gifts are reordered, and goodsClosed
  // leaves it out. refund_info is merged on its own because a plain spread would lose the defaults
  // the server doesn't mention.
  return {
    gifts: list?.length
      ? list.map((gift, at) => ({
          ...newGift(),
          ...gift,
          settlement_price: gift.settlement_price || 0,
          thumb: [{ path: gift.thumb }],
          key: String(at),
        }))
      : [newGift()],
    giftSetting: { ...fresh, ...setting, refund_info: { ...fresh.refund_info, ...setting?.refund_info } },
  }
}

/** The row with which specs begin. It is the same at each reading, so that what was typed into it is found again. */
const firstSpec = { ...newSpec(), items: [{ id: newItemId(), title: '', thumb: '' }] }

/** Fills the form and all beside it from the server's reply. */
export function readPage(reply: GoodsEditReply, opening: Opening): GoodsPage {
  const adding = opening.mode === 'add'
  const types = adding ? typesToAdd(reply, opening) : []
  const source: Partial<FormGoods> = reply.goods ?? {}
  // Object.values accepts a list as well as a record keyed by id, and both become arrays.
  const choices = Object.fromEntries(lists.map(key => [key, Object.values(reply[key] ?? [])])) as unknown as Lists
  const form = newForm()
  form.goods = adding ? addGoods(reply, types) : readGoods(reply, opening)
  // Cloned, so that typing into the row doesn't alter the shared one. Only absent specs get it; an
  // empty list stays as it is.
  form.specs = reply.specs ?? [deepClone(firstSpec)]
  if (!adding) {
    form.options = readOptions(reply)
    // An absent record or an empty list copies nothing, which leaves the form's own defaults in
    // place.
    Object.assign(form.wholesaler_goods, reply.wholesaler_goods)
    for (const key of [
      'video_signal_switch',
      'video_signal_id',
      'video_id',
      'video_live_signal_switch',
      'video_live_signal_id',
    ] as const)
      form[key] = reply[key] ?? form[key]
  }
  // Order matters: the unit, poster and form lists follow the spread of choices because they
  // replace the raw ones with labelled units and an entry for none.
  return {
    ...opening,
    ...choices,
    ...(Object.fromEntries(flags.map(key => [key, isOn(reply[key])])) as Record<(typeof flags)[number], boolean>),
    diy_unit_list: choices.diy_unit_list.map(unit => ({ ...unit, name: `${unit.name}(单位：${unit.unit})` })),
    poster_list: [{ id: '-1', name: '不启用' }, ...choices.poster_list],
    form_list: isOn(reply.has_form) ? [{ id: '0', name: '无' }, ...choices.form_list] : [],
    deposits: Object.values(reply.cash_pledge_list?.list ?? []),
    types,
    form,
    merch: hasRecord(reply.merch) ? reply.merch : null,
    carrier: isOn(reply.is_carrier_goods),
    supply: isOn(reply.is_supply_goods),
    kinds: kindsOf(source),
    params: source.params?.text || [],
    ...readGifts(reply),
    booking: { ...newBooking(), ...source.booking_info },
    service: { ...newBooking(), ...source.bookease },
    supplier: readSupplier(reply),
    supplierData: reply.supplier_data ?? {},
    entrusted: opening.entrust
      ? {
          mchId: reply.entrust_merch_id,
          mchList: reply.entrust_merch_list,
          entrustPrice: reply.entrust_settlement_price,
          isEntrustGoods: reply.is_entrust_goods ?? 0,
        }
      : {},
    freeDispatch: adding ? (reply.is_free_dispatch ?? 0) : 0,
    invoice: adding ? (reply.is_invoice_support ?? 0) : 0,
    auditNotice: isOne(reply.check_goods) || !isOne(source.audit_status),
    auditRecord: reply.merch_goods_audit ?? null,
    base_delivery_pay: reply.base_delivery_pay ?? 0,
  }
}

/** The levels answer after the goods: a goods without prices of its own then has a row for each. */
export function takeLevels(page: GoodsPage, levels: WholesalerLevel[]) {
  page.levels = levels
  // Prices that were loaded stay untouched; only an empty rule is filled with blank rows.
  if (!page.form.wholesaler_goods.rule.length) prepareRules(page.form, levels)
}

/**
 * A kind without a name of its own is shown as a physical goods.
 */
export const typeName = (goods: FormGoods) => getGoodsType(goods.type) || '实体商品'
