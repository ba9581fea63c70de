/*
 * Builds the blank records that the goods form starts from and derives the form's types from them.
 * FormGoods is taken from what newGoods returns, so a field added to that literal joins the type
 * at once, while LoadedFields adds, as optional, what a blank goods does not have. newForm wraps
 * such a goods with its video, wholesale, spec and option parts, and the sections of rows read and
 * edit that one object. The blanks are functions, so each call hands out new objects and lists and
 * no two forms share state.
 */
import type { Scalar } from '@/api/endpoint'
import type {
  BookeaseData,
  BookingRuleData,
  CarrierFreight,
  GiftPackageItem,
  GiftPackageSetting,
  GoodsOption,
  GoodsParamRow,
  GoodsSpec,
  WholesalerGoods,
} from '@/api/goods-form'
import type { AttachGroup } from '@/api/goods'
import { is } from '@/utils/flags'

/**
 * Gives each list field an array of its own. One constant shared by the fields would let an id
 * pushed into, say, the store list turn up in the buyer levels as well. The return type also keeps
 * the empty literal from being inferred as a list of nothing.
 */
const ids = (): Scalar[] => []

/** A goods that is being added. Editing and copying put the server's record in its place, with what that leaves out. */
export const newGoods = () => ({
  type: 1,
  title: '',
  sub_title: '',
  short_title: '',
  title_tag: '',
  title_tag_color: '#FF2F46',
  thumb_is_banner: 1,
  thumb_video_ratio: 0,
  single_row_thumb: '',
  thumb: '',
  thumbs: [] as string[],
  video: '' as string | string[],
  category_ids: '' as Scalar | Scalar[],
  parent_category_ids: ids() as Scalar | Scalar[],
  merch_category_ids: ids() as Scalar | Scalar[],
  group_ids: ids(),
  merch_group_ids: ids(),
  label_ids: ids(),
  merch_label_ids: ids(),

  has_option: 0,
  option_status: 0,
  price: '',
  original_price: '0',
  cost_price: '0',
  stock: '',
  stock_warning: 0,
  virtual_sales: 0,
  stock_hide: '0',
  sales_hide: '0',
  goods_code: '',
  cash_pledge_status: 0,
  cash_pledge_id: '',
  join_member_discount: {
    member_card_price: 1,
    member_card_custom_price: 0,
    member_price: 1,
    member_discount: 1,
    commission_goods_price: 0,
  } as Record<string, Scalar>,

  dispatch_type: '0',
  dispatch_mode: { express: 0, store: 0, selffetch: 0 } as Record<'express' | 'store' | 'selffetch', Scalar>,
  default_dispatch_mode: 'express',
  dispatch_price: '',
  dispatch_id: 0,
  dispatch_hide: '0',
  is_delivery_pay: '0',
  cross_border: '0',
  need_id_card: '0',
  selffetch_store_type: '0',
  selffetch_store_ids: ids(),
  arrival_store_type: '0',
  arrival_store_ids: ids(),
  shop_selffetch_list: [] as unknown[],
  shop_arrival_list: [] as unknown[],
  auto_delivery: '1',
  auto_delivery_content: '',
  auto_delivery_confirm: '0',

  status: '1',
  putaway_time: '',
  sale_time: '',
  auto_warehouse: '0',
  auto_warehouse_time: '',
  selling_type: '0',
  content: '',
  params_type: '4',
  params_id: 0,
  params: { text: '' } as { text?: GoodsParamRow[] | string },
  params_img: '' as string | string[],
  params_value_id: '',

  min_buy: '',
  max_buy_once: '',
  once_buy_num: '',
  once_buy_num_type: 0,
  is_buy_num_limit: 0,
  max_buy_total: '',
  max_buy_day: '',
  max_buy_week: '',
  max_buy_month: '',
  max_buy_year: '',
  max_buy_per_day: '',
  max_buy_per_day_num: '',
  is_buy_limit: '0',
  browse_perm_levelids: ids(),
  buy_perm_levelids: ids(),
  buy_perm_labelids: ids(),
  buy_perm_membercardids: ids(),
  buy_perm_memberportraitids: ids(),
  buy_perm_commissionlevelids: ids(),

  activity_goods: 0,
  related_goods: [] as unknown[],
  relate_goods_type: 0,
  relate_goods_sort: 0,
  relate_goods_group_ids: ids() as Scalar | Scalar[],
  relate_goods_category_ids: '',
  is_virtual_card_intro_hidden: '0',
  disable_add_cart: '0',
  submit_text_type: '0',
  submit_text: '立即购买',
  form_id: '0',
  poster_id: '',
  join_shelf_switch: '1',
  my_shelf_switch: '1',

  writeoff_type: '1',
  goods_writeoff_type: '0',
  writeoff_times: '1',
  writeoff_times_type: 1,
  valid_type: '0',
  valid_time: '',
  valid_days: '',
  expire_goods: '1',
  expire_refund: '0',
  cycle_time_type: 0,
  time_space: 0,
  use_notice: '0',
  use_notice_title: '',
  use_notice_content: '',
  buy_notice: '0',
  buy_notice_title: '',
  buy_notice_content: '',
  shop_store_type: '0',
  shop_store_data: ids(),
  store_cross_store: '1',
  store_type: '0',
  store_data: ids(),
  shop_store_data_list: [] as Record<string, unknown>[],
  store_data_list: [] as Record<string, unknown>[],

  school_ids: '' as Scalar | Scalar[],
  selling_object: '0',
  diy_share: {
    status: '0',
    type: '0',
    text: '',
    logo: '',
    link: {},
    content: '',
    button: '我知道了',
  } as Record<string, unknown>,
  third_medicine: newMedicine(),
  mpsharecard_type: '0',
  mpsharecard_data: {
    style: 0,
    card_text: '精选好物推荐',
    price_text: '抢购价',
    title_tag: '【强烈推荐】',
    image: '',
  } as Record<string, unknown>,
  freight_type: '',
  dispatch: {} as CarrierFreight,
  additional_specs: [] as AttachGroup[],
})

/**
 * Typed as an open record, so its parts can be read by key and a code may be a text or a number.
 * newGoods calls it for each new goods, which keeps the medicine data of two forms apart.
 */
export function newMedicine(): Record<string, Scalar> {
  return {
    is_prescription: '2',
    medicine_class: '0',
    medication_days: '',
    medication_unit: '',
    approval_no: '',
    form_type: '1',
  }
}

/** What it means when the server's goods leaves one of these out. */
export const missing: Partial<FormGoods> = {
  params_type: '4',
  thumb_is_banner: 1,
  stock_hide: '0',
  sales_hide: '0',
  dispatch_hide: '0',
  store_cross_store: '1',
  store_type: '0',
  shop_store_type: '0',
  selffetch_store_type: '0',
  arrival_store_type: '0',
}

/** Fields that only a goods of the server has, or that only some kinds use. */
interface LoadedFields {
  /**
   * Missing while a goods is being added, and other code relies on that: a new option then gets an
   * empty goods_id, and the hidden cost price reads 0 instead of asterisks.
   */
  id: Scalar
  shop_id: Scalar
  audit_status: Scalar
  /**
   * While this is 1, the stock of the goods' options is locked against editing.
   */
  is_pennoro_open: Scalar
  video_thumb: string
  product_sn: string
  /**
   * Weight and volume are asked for on the goods itself only while has_option is 0. With options,
   * each option has its own.
   */
  weight: Scalar
  volume: Scalar
  diy_unit_id: Scalar
  virtual_card_id: Scalar
  detail_video: string | string[]
  /**
   * The counterpart of is_delivery_pay for local delivery. It has no default in newGoods, and
   * flagNames counts a missing flag as not set.
   */
  is_store_delivery_pay: Scalar
  expire_refund_percent: Scalar
  /**
   * Shown for a carried goods whose freight_type is not 0. When it is missing, the row shows the
   * currency sign alone.
   */
  freight_price: Scalar
  min_price: Scalar
  max_price: Scalar
  buy_options: unknown
  booking_info: BookingRuleData
  bookease: BookeaseData
  sales_count: Scalar
  view_count: Scalar
  is_copy: string
  params_value: unknown
  is_free_dispatch: Scalar
  is_invoice_support: Scalar
}

/**
 * Widens each field that holds a single text or number to Scalar and leaves lists and records as
 * they are. Without it `stock: ''` would be typed as text only, and a stock of 5 from the server
 * would not fit. A field declared as `string | string[]` is no plain Scalar and so keeps its own
 * type.
 */
type Loose<T> = { [K in keyof T]: T[K] extends Scalar ? Scalar : T[K] }

/** The goods record of the form: codes and amounts may be texts or numbers, and stay what they came as. */
export type FormGoods = Loose<ReturnType<typeof newGoods>> & Partial<LoadedFields>

/** What the form edits and the save sends. */
export interface GoodsEditForm {
  goods: FormGoods
  video_signal_switch: Scalar
  video_signal_id: Scalar
  video_id: Scalar
  video_live_signal_switch: Scalar
  video_live_signal_id: Scalar
  /**
   * Present for goods of every kind, but goodsEditUpdateOptions rewrites its price rows only for a
   * wholesale goods whose has_option is 1.
   */
  wholesaler_goods: WholesalerGoods
  /**
   * The options are derived from these by goodsEditUpdateOptions, so a change here has to be
   * followed by that call. Two specs with 2 and 3 values give 6 options; no spec, a spec without
   * values, or a fourth spec gives none.
   */
  specs: GoodsSpec[]
  /**
   * Each option is tied to its values by `specs`, the item ids joined by commas in the order of
   * the specs. Reordering the specs therefore changes the keys, and options under new keys begin
   * anew.
   */
  options: GoodsOption[]
}

/**
 * The wholesale part starts with one stair. stairsOf numbers the stairs by position and ignores
 * the values in stair_set, so `[1]` gives stair 1, whose prices stand under `starting_number_1`.
 */
export const newForm = (): GoodsEditForm => ({
  goods: newGoods(),
  video_signal_switch: '0',
  video_signal_id: '',
  video_id: '',
  video_live_signal_switch: '0',
  video_live_signal_id: '0',
  wholesaler_goods: {
    rule: [],
    not_wholesaler_view: 0,
    stair_set: [1],
    wholesaler_buy_perm_levelids: [],
    wholesaler_browse_perm_levelids: [],
  },
  specs: [],
  options: [],
})

/**
 * The name starts as the prompt 请选择, so a filled name does not show that a goods was chosen;
 * merch_id is still empty then. The picture list starts with one entry without a path, so its
 * first entry can be read at once.
 */
export const newGift = (): GiftPackageItem => ({
  merch_id: '',
  merch_shop_id: '',
  name: '请选择',
  price: '',
  settlement_price: '',
  verification_num: '',
  verification_interval_num: '',
  verification_interval: 1,
  thumb: [{ path: '' }],
  title: '',
  write_off_stores: [],
})

export const newGiftSetting = (): GiftPackageSetting => ({
  buy_type: '0',
  buy_type_num: '',
  time_type: '1',
  start_effective_time: '',
  end_effective_time: '',
  day_effective_time: '',
  write_off_restrictions: '0',
  daily_write_off_quantity: '',
  purchase_instructions: '',
  refund_status: 0,
  refund_num: 0,
  refund_info: { service_type: 0, service: '', num: '', num_service: '' },
})

/**
 * Read by bookingDays, this means a range of days with all seven weekdays, booked by the day at
 * one price. The weekdays are a comma text here, where 0 is Sunday, though a list is understood as
 * well.
 */
export const newBooking = (): BookingRuleData => ({
  booking_day_type: 1,
  booking_start_day: '',
  booking_end_day: '',
  booking_week: '0,1,2,3,4,5,6',
  booking_time: [],
  booking_price_type: 0,
  booking_type: 1,
  booking_period_type: 1,
  booking_time_range: 0,
})

/** Who may buy: each kind has a list of ids on the goods, which counts while the kind is chosen. */
export const restrictions = {
  level: 'buy_perm_levelids',
  label: 'buy_perm_labelids',
  card: 'buy_perm_membercardids',
  portrait: 'buy_perm_memberportraitids',
  commission: 'buy_perm_commissionlevelids',
} as const satisfies Record<string, keyof FormGoods>

/**
 * Follows the keys of restrictions. The rows of limits look up both the goods field and the list
 * of choices by it, so a new kind needs an entry in `kinds` and `lists` there too.
 */
export type Restriction = keyof typeof restrictions

/**
 * Several kinds ask whether the goods is one of them, as logistics does with physical and
 * wholesale. Only the type is needed, so a partial record will do.
 */
export const isType = (goods: { type?: Scalar }, ...types: Scalar[]) => is(goods.type, ...types)
