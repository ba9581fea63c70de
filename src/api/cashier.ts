import { adds, get, post } from './endpoint'
import type { EndpointOptions, Paging, Scalar, Search } from './endpoint'
import type { ChoiceSpec } from './goods'

/** Reads the licence plate on an uploaded photo; a failure is shown by whoever asks. */
export { ocrPlateNumber as cashierOcrPlateNumber } from './member'

/** What a shop allows at its counter. "1" is on. */
export interface CashierOptions {
  /** the member sheet says that a new member can be made there */
  member_sign?: Scalar
  /** what a new member has to be asked for */
  member_sign_info?: Partial<
    Record<
      'real_name' | 'birthday' | 'sex' | 'init_balance' | 'init_integral' | 'member_level' | 'member_remark',
      Scalar
    >
  >
  change_price?: Scalar
  /** 1 names a guide on each sale */
  assoc_type?: Scalar
  /** a discount of `type` "1" is an amount that the cashier types */
  quick_payment_discount?: { title: string; type: Scalar; count: Scalar }[]
  order_short_remark?: { content: string }[]
  payment_type_setting?: { balance_type?: Scalar }
  member_service?: Partial<Record<'balance_recharge' | 'integral_recharge' | 'coupon_send' | 'membercard', Scalar>>
  mis_entity_goods?: { timegoods?: Scalar }
}

/** A member as the cashier's endpoints give it. */
export interface CashierMember {
  /** empty when nobody is bound */
  id: Scalar
  avatar: string
  nickName: string
  mobile: string
  levelName?: string
  balance?: string
  credit?: Scalar
  couponCount?: number
  license_number?: string
  frame_number?: string
}

/** An add-on of a line; the amounts and names are the server's. */
export interface StatementAddOn {
  attach_id: Scalar
  attach_item_id: Scalar
  total: number
  name?: string
  price?: string
  increase_type?: Scalar
}

/** `type` of a line that is an amount without goods, and of its entry among held ones. */
export const collectionLine = 'collection'

export interface StatementGoodsLine {
  type: Scalar
  goods_id: Scalar
  option_id: Scalar
  title: string
  option_title?: string
  thumb?: string
  price: Scalar
  /** of a collection line the amount */
  price_unit: Scalar
  /** set by the cashier; 0 when the price is the shop's */
  change_price_unit?: Scalar
  total: Scalar
  attach?: StatementAddOn[]
  collection_remark?: string
}

/** `type` "1" is a rate in 折, "0" and "3" take an amount off. */
export interface StatementCoupon {
  id: Scalar
  /** several owned copies share it */
  coupon_id: Scalar
  type: Scalar
  title: string
  amount: string
  /** copies of one kind that may be used together; 0 is no limit for `type` "3" */
  max_use_num: Scalar
}

/** The counter's cart, which lives on the server and counts itself. */
export interface CashierStatement {
  statements_no: string
  /** 1: the member's own assets are spent, and the member's code has to be scanned first */
  has_valid?: Scalar
  /** nobody: a walk-in customer */
  member?: CashierMember | null
  order: {
    goods_info: StatementGoodsLine[]
    pay_price: string
    /** zero or negative */
    all_discounts: Scalar
    goods_total: Scalar
    coupon_list: StatementCoupon[]
    disabled_coupon_list?: Pick<StatementCoupon, 'title' | 'type' | 'amount'>[]
    coupon_id?: Scalar[]
    current_coupon?: { type: Scalar; amount: string } | null
    activity_credit?: { deduction_credit: Scalar; deduction_price: string } | null
    balancePay?: Scalar
    isOnlyBalance?: Scalar
    checkstand_before_discount_price?: string
  }
}

/** The settlement's choices, sent with each recount and with the order. */
export interface SettleOptions {
  remove_zero: string
  credit: string
  balanceMixPay: string
  /** "-1" after the last chosen coupon was tapped off */
  coupon_id: Scalar[] | '-1'
  quickPaymentDiscountType: Scalar
  quickPaymentDiscountCount: Scalar
  checkstandRate: Scalar
}

export interface HeldStatement {
  statements_no: string
  /** 0 is a walk-in customer */
  member_id: Scalar
  member?: { nickname: string; avatar: string } | null
  entry_orders_time: string
  goods_data: { thumb?: string; num: Scalar; type: Scalar }[]
  order_price: string
}

export interface CashierGoodsRow {
  id: Scalar
  title: string
  thumb: string
  stock: Scalar
  has_option: Scalar
  price: string
  min_price?: string
  max_price?: string
}

export interface CashierOption {
  id: Scalar
  /** the ids of its items in the order of the specs, joined by "," */
  specs: string
  stock: Scalar
  price: string
  goods_code?: string
  product_sn?: string
}

export interface CashierAddOnItem {
  id: Scalar
  attach_id: Scalar
  name: string
  price: string
  stock: Scalar
  /** 1 never runs out */
  stock_type: Scalar
  select?: Scalar
  /** how many a tap takes, when `select` is set */
  select_num?: Scalar
}

export interface CashierAddOnGroup {
  attach_id: Scalar
  name: string
  must: Scalar
  status: Scalar
  /** 0 takes one item at most */
  multi: Scalar
  /** 1: each item carries a count */
  quantity_type: Scalar
  /** chosen from the start; 0 is none */
  attach_item_id: Scalar
  items: CashierAddOnItem[]
}

export interface CashierGoodsDetail extends CashierGoodsRow {
  specs?: Pick<ChoiceSpec, 'title' | 'items'>[]
  option?: CashierOption[]
  additional_specs?: CashierAddOnGroup[]
  goods_code?: string
  product_sn?: string

  /** from here on what the opener of the goods sheet adds: the choice that it begins with */
  optionId?: Scalar
  changePrice?: Scalar
  changeTotal?: Scalar
  /** 1 replaces a line of the statement */
  isChangeGoods?: 1
  changeAttach?: StatementAddOn[]
}

/** A goods, or one of its options, that carries a scanned barcode. */
export interface ProductSnMatch {
  id: Scalar
  goods_id: Scalar
  option_id: Scalar
  has_option: Scalar
  additional_specs?: CashierAddOnGroup[]
  thumb: string
  title: string
  option_title?: string
}

/** `delGoodsId` and `delOptionId` name the line that the new one replaces. */
export interface AddGoods {
  isBarcode?: 1 | '0'
  productSn: string
  goodsId?: Scalar
  optionId: Scalar
  num: Scalar
  attach?: StatementAddOn[]
  changePrice?: Scalar
  isChangeGoods: 0 | 1
  order_checkstand_type?: Scalar
  delGoodsId?: Scalar
  delOptionId?: Scalar
  collection_remark?: string
}

export interface DiscountDetailRow {
  type: string
  /** begins with "-" where it takes something off */
  value: string
}

/** `type` "1" offers the method; `rate` is the percentage that it adds, or takes off below zero. */
export interface PayMethod {
  type: Scalar
  rate: Scalar
}

export type PaySetting = Partial<
  Record<'scan' | 'pay_code' | 'cash' | 'other_pay' | 'balance' | 'member_code', PayMethod>
>

export type CashierPayType = 'scan' | 'pay_code' | 'cash' | 'other' | 'balance' | 'qrcode'

/** Of what is paid at the counter: a statement, money for a balance, or a member card. */
export interface Payment {
  order_id: Scalar
  type: 'order' | 'recharge' | 'card'
  pay_type: CashierPayType
  blend_payment?: 0 | 1
  order_checkstand_type?: Scalar
}

/** Pictures, empty where the shop has no code of the kind. */
export type CollectionQrCodes = Record<'qrcode_wechat' | 'qrcode_alipay' | 'qrcode_aggregated', string>

export interface GivenCoupon {
  title: string
  enough_text: string
  sendCount: Scalar
}

/** What a purchase has earned. */
export interface PaySuccess {
  gift?: {
    goods?: { thumb: string; title: string; optionName?: string; sendCount: Scalar }[]
    coupon?: GivenCoupon[]
    vip?: { name: string; is_forever: Scalar; days: Scalar } | null
    giftCard?: { title: string; sendCount: Scalar }[]
    integral?: Scalar
    balance?: Scalar
  } | null
  prize?: { coupon?: GivenCoupon[]; credit?: Scalar; balance?: Scalar } | null
}

export interface RechargeRewardRule {
  /** the amount from which it counts; spelt so by the server */
  single_rechage: Scalar
  rules: { credit?: Scalar; balance?: Scalar; coupon?: { type: Scalar; amount: Scalar }[] }
}

export interface CashierCardInfo {
  id: Scalar
  name: string
  description: string
  /** 1: the member holds it */
  has_card: Scalar
  is_forever?: Scalar | boolean
  time?: string
  /** a `first_price` is what the first card costs */
  options: { id: Scalar; name: string; price: string; first_price: string }[]
}

/** A coupon that the counter may give; `type` 0 takes an amount off, 1 is a rate in 折. */
export interface CashierCoupon {
  id: Scalar
  title: string
  enough: string
  type: Scalar
  amount: Scalar
  stock: Scalar
  /** "1" never runs out */
  infiniteStock: Scalar
}

export interface CashierPrinter {
  id: Scalar
  title: string
  printerBrand: string
  checkstandappStatus: Scalar
}

/** What a shift has taken, worded by the server. */
export interface ShiftReport {
  cashierName: string
  cashierMobile: string
  atWorkTime: string
  offDutyTime: string
  atWorkHours: string
  shopName: string
  openingInfo: string
  shiftInfo?: Record<
    | 'all'
    | 'pay_order_count'
    | 'sale_goods_count'
    | 'card_price'
    | 'recharge_money_price'
    | 'refund_price'
    | 'refund_order_count'
    | 'refund_goods_count'
    | 'real_money',
    Scalar
  > | null
  payTypeInfo?: Record<'wechat' | 'ali' | 'cash' | 'balance' | 'other', Scalar> | null
}

/** Sent along by a settlement that was opened for one type of goods, such as "7". */
interface ForType {
  order_checkstand_type?: Scalar
}
interface OrderId extends ForType {
  order_id: Scalar
}
interface StatementNo extends ForType {
  statementsNo: string
}
type Data<T> = { data: T }
type Listed<T> = Data<{ list?: T[]; count?: Scalar }>

const api = '/shop/apps/checkstand/assistant'
/** Of calls that hold up a queue of customers: what became of them is asked for after this time. */
const brief = { timeout: 8000 }
/** Of what answers a list inside its `data`. */
const inside: EndpointOptions<Listed<unknown>> = { lists: ['data.list'] }

export const cashierGoodsList = get<Listed<CashierGoodsRow>, Search>(`${api}/index/get-goods-list`, inside)
export const getGoodsDetail = get<Data<CashierGoodsDetail>, { goodsId: Scalar }>(`${api}/index/get-goods-detail`, {
  about: 'data',
})
export const getProductsnList = get<Listed<ProductSnMatch>, { productSn: string }>(`${api}/goods/get-productsn-list`, {
  ...brief,
  ...inside,
})
/** `type` 7 are goods that are used up in times or days. */
export const getGoodsListService = get<Listed<CashierGoodsRow>, Search & { type: 7 }>(
  `${api}/goods/get-goods-list-service`,
  inside,
)

/** Nobody has the number or the code; the counter can make a new member. */
export const noSuchMember = -820104

export const getMember = post<Data<CashierMember>, { info: string; type: 'mobile' | 'barcode' }>(
  `${api}/member/get-member`,
  { about: 'data' },
)
/** Binds the member to the operator's open statement. */
export const getMemberReceive = post<object, { memberId: Scalar }>(`${api}/member/get-member-receive`)
export const getMemberLevel = post<Listed<{ id: Scalar; name: string }>>(`${api}/member/get-member-level`, inside)
export const createMember = adds<
  object,
  Record<'mobile' | 'realName' | 'balance' | 'credit' | 'nickName' | 'levelId' | 'sex' | 'remark' | 'birthday', Scalar>
>(`${api}/member/create-member`)
export const removeMember = post(`${api}/member/remove-member`)
export const getMemberInfo = get<Data<CashierMember>>(`${api}/member/get-member-info`, brief)
export const getMemberByVin = post<Data<CashierMember[]>, { license_number: string }>(
  `${api}/member/get-member-by-vin`,
  { lists: ['data'] },
)
/** Shows that the member whose assets a settlement spends is there. */
export const getMemberValidate = post<object, ForType & { memberCode: string }>(`${api}/member/get-member-validate`)

export const getConfirm = post<Data<CashierStatement>, Partial<SettleOptions> & ForType & { is_settle?: '1' }>(
  `${api}/statements/confirm`,
  { about: 'data', lists: ['data.order.goods_info', 'data.order.coupon_list'] },
)
export const addGoods = adds<object, AddGoods>(`${api}/statements/add-goods`, brief)
export const addCollectionGoods = adds<object, { price: string; collection_remark: string }>(
  `${api}/statements/add-collection-goods`,
  brief,
)
export type LineOf = { goodsId: Scalar; optionId: Scalar }
export const updateGoodsNum = adds<object, LineOf & { type: 'inc' | 'dec' }>(
  `${api}/statements/update-goods-num`,
  brief,
)
export const delGoods = post<object, LineOf>(`${api}/statements/del-goods`)
/** Empties the current statement, or deletes a held one; `delMember` 1 unbinds the member too. */
export const delStatements = post<object, StatementNo & { delMember?: 0 | 1 }>(`${api}/statements/del-statements`)
export const getEntryOrdersCount = post<Data<{ count: Scalar }>>(`${api}/statements/get-entry-orders-count`)
export const entryorders = post<object, StatementNo>(`${api}/statements/entry-orders`)
export const entryOrdersList = post<Listed<HeldStatement>>(`${api}/statements/entry-orders-list`, inside)
export const delStatementsAll = post(`${api}/statements/del-statements-all`)
export const changeStatements = post<object, StatementNo>(`${api}/statements/change-statements`)
export const discountsDetail = post<Data<{ info: DiscountDetailRow[] }>, ForType & { statements_no: string }>(
  `${api}/statements/discounts-detail`,
  { lists: ['data.info'] },
)

export const getGuideList = get<Listed<{ id: Scalar; name: string; mobile: string }>, ForType>(
  `${api}/statements/guide-list`,
  inside,
)
export const addGuide = post<object, ForType & { guide_ids: Scalar }>(`${api}/statements/add-guide`)
/** The first row is the guide of the statement. */
export const selectorGuide = post<Listed<{ id: Scalar; name: string }>, ForType>(
  `${api}/statements/selector-guide`,
  inside,
)
export const remarkSaler = post<object, ForType & { remarkSaler: string }>(`${api}/statements/remark-saler`)

export const createOrder = post<Data<{ order_id: Scalar }>, SettleOptions & ForType>(`${api}/statements/create`)
export const cancelOrder = post<object, OrderId>(`${api}/statements/cancel-order`, brief)
export const getQrcodeMember = post<Data<{ url: string; id: Scalar }>, StatementNo>(`${api}/statements/qrcode-member`)
export const qrcodeMemberCancel = post<object, StatementNo>(`${api}/statements/qrcode-member-cancel`, brief)
export const delStatmember = post(`${api}/statements/del-statmember`)

export const getPaySetting = post<Data<PaySetting>, ForType & { is_balance: '0' | '1' }>(`${api}/pay/pay-setting`)
/** `money` is the change to hand back. */
export const payIndex = adds<
  Data<{ order_id: Scalar; money: Scalar }>,
  Payment & { payment_code: string; cash_money: string }
>(`${api}/pay/index`, { toast: false })
export const codeQrcode = post<Data<CollectionQrCodes>, Payment>(`${api}/pay/code-qrcode`)
/** A `status` above 0 is paid. */
export const getStatus = get<Data<{ status: Scalar; id?: Scalar }>, Payment & { payment_code: string }>(
  `${api}/pay/get-status`,
  brief,
)
export const getPaySuccess = get<Data<PaySuccess>, { order_id: Scalar }>(`${api}/pay/pay-success`)

export const getBalance = get<
  Data<{
    payment?: PaySetting
    activity_rules?: RechargeRewardRule[]
    member_level_recharge?: RechargeRewardRule[]
  }>
>(`${api}/service/balance/get`)
export const rechargeBalance = post<Data<{ id: Scalar; pay_price: string }>, { balance: string }>(
  `${api}/service/balance/recharge`,
)
export const balanceCancel = post<object, OrderId>(`${api}/service/balance/cancel`, brief)
export const rechargeCredit = adds<object, { credit: string }>(`${api}/service/credit/recharge`)
export const getCouponList = get<Listed<CashierCoupon>, { keywords: string }>(`${api}/service/coupon/list`, inside)
export const cashierSendCoupon = adds<object, { data: { id: Scalar; num: number }[] }>(`${api}/service/coupon/send`)
export const getMemberCardInfo = post<Data<CashierCardInfo>>(`${api}/service/membercard/info`, { about: 'data' })
export const getMemberCardPay = get<Data<{ payment?: PaySetting }>>(`${api}/service/membercard/get`)
export const memberCardCreateOrder = post<
  Data<{ id: Scalar; pay_price: string }>,
  { card_id: Scalar; card_option: Scalar }
>(`${api}/service/membercard/create-order`)
export const memberCardCancel = post<object, OrderId>(`${api}/service/membercard/cancel`, brief)

export const getPrintList = get<Listed<CashierPrinter>, Paging>(`${api}/setting/printer/list`, inside)
export const changePrintStatus = post<object, { id: Scalar; checkstandapp_status: '0' | '1' }>(
  `${api}/setting/printer/change-status`,
)
export const getShiftDetail = get<Data<ShiftReport>>(`${api}/setting/shift/detail`)
export const shiftOffDuty = post<object, { remark: string; printer: 0 | 1 }>(`${api}/setting/shift/off-duty`)

export const getCheckstandAssSet = post<{ settings?: { checkstand_ass_basic?: CashierOptions } }, ForType>(
  '/api/site/settings/get-checkstand-ass-set',
)
