import { adds, get, listed, post } from './endpoint'
import type { Filters, Of, Rows, Scalar, Search, Span } from './endpoint'
import type { Named } from './goods-form'

/** How far an application for admission has come. */
export const applyStatus = { waiting: 0, checking: 1, passed: 2, refused: -1 } as const

export const check_status = { 0: '待审核', 1: '审核中', 2: '审核通过', '-1': '拒绝' }

/** What the codes of a merchant mean, by their field. */
export const MerchStatusCodes = {
  status: { 1: '启用', 0: '禁用' },
  /** whether the merchant has paid a margin */
  margin_type: { 1: '已缴纳', 0: '未缴纳' },
  /** how long its service still runs */
  expire_status: { 1: '正常', 2: '即将过期', 3: '已过期' },
  /** whether it stands in the shop's venue */
  show_status: { 1: '未启用', 2: '已结束', 3: '进行中' },
  show_switch: { 1: '启用', 0: '不启用' },
}

/** Times that are not set. */
export const noExpiry = '0000-00-00 00:00:00'
export const noShowEnd = '0000-00-00 00:00'

/** Who takes the buyers' money, and so how a merchant gets its share. */
export const settleType = { shop: 0, platformSplit: 1, merchant: 2, balance: 3, providerSplit: 4 } as const

export const settle_type = {
  0: '主商城收款',
  1: '微信平台收付通',
  4: '微信服务商分账',
  2: '子商户收款',
  3: '余额流转',
}

/** What a merchant's pages in the shop leave out: 0 nothing, 1 all, 2 the parts that are 1. */
export type MerchHideInfo = { type: Scalar } & Record<
  'info' | 'address' | 'phone' | 'license' | 'brand' | 'certificate' | 'time',
  Scalar
>

/** What is taken off the sum that a merchant may settle, or added to it; 1 is on. */
export type SettleFlag =
  | 'settle_commission'
  | 'settle_allpeopleextend'
  | 'settle_commissionpush'
  | 'settle_teambonus'
  | 'settle_shareholder'
  | 'settle_regionalagency'
  | 'settle_confirm_pay'
  | 'settle_cash_pay'
  | 'settle_credit_reduct'
  | 'settle_credit_exchange'
  | 'settle_balance_pay'
  | 'settle_booking_fail'
  | 'settle_video_commerce'
  | 'settle_agent_shop'
  | 'settle_commissionlink'

/** How a merchant is shown, settled, reviewed and paid. The record goes back whole, with all that is not named here. */
export interface MerchSettings extends Partial<Record<SettleFlag, Scalar>> {
  merch_hide_info?: MerchHideInfo
  settle_type: Scalar
  /** in percent */
  settle_percent?: string
  /** its number with the payment provider */
  special_merchant_account?: string
  /** the most that the provider lets the shop keep, in percent; "0.00" was not asked for yet */
  special_merchant_pro?: string
  /** 1 the merchant may change the settlement price of its goods, 2 it may not */
  settle_calculation?: Scalar
  /** 0 as the shop has it, 1 with the two below */
  check_type?: Scalar
  check_goods?: Scalar
  check_settle?: Scalar
  /** 0 as the shop has it, 1 with those below */
  withdraw_type?: Scalar
  auto_remit?: Scalar
  withdraw_limit?: string
  withdraw_wechat?: Scalar
  withdraw_alipay?: Scalar
  withdraw_bank?: Scalar
  /** arrives as JSON */
  withdraw_banks?: string | { name: string }[]
  /** the member who gets what a merchant of "余额流转" settles; 0 is nobody */
  credit_member_id?: Scalar
}

/** Somebody who sells in the shop, or asks to. */
export interface MerchRecord extends MerchSettings {
  id: Scalar
  name: string
  desc?: string
  /** what it mainly sells */
  category?: string
  contact_name: string
  contact_tel: string
  address_province?: string
  address_city?: string
  address_area?: string
  address?: string
  /** who brought it */
  promoter_name?: string
  /** the plan that was bought on admission */
  plan_name?: string
  /** its sign-in; the password comes as a mark that goes back unchanged */
  account?: string
  password?: string
  is_forever?: Scalar
  expire_time?: string
}

/** A row of the applications. */
export interface MerchApplication extends Pick<MerchRecord, 'name' | 'promoter_name' | 'plan_name' | 'category'> {
  id: Scalar
  member?: { nickname?: string; mobile?: string } | null
  create_time: string
}

/** An answer in the form of the application. */
export interface MerchFormField {
  key?: string
  title: string
  /** "text", "textarea", "image" or "area" */
  type: string
  /** of "image" a list of paths */
  value?: string | string[]
  address_province?: string
  address_city?: string
  address_area?: string
}

/** An application as it is reviewed. */
export interface MerchApplicationRecord extends MerchRecord {
  check_status: Scalar
  /** the member who applies */
  nickname?: string
  mobile?: string
  create_time: string
  /** 0 bought none */
  plan_id?: Scalar
  fields?: MerchFormField[] | null
  /** picture paths as JSON */
  business_license?: string | string[]
}

/** A row of the merchants. */
export interface MerchListRecord extends Pick<MerchRecord, 'name' | 'contact_name' | 'contact_tel'> {
  id: Scalar
  logo?: string
  goods_count: Scalar
  order_count: Scalar
  pay_price: Scalar
}

/** A merchant with all that the shop knows of it. */
export interface MerchDetailRecord extends MerchRecord {
  /** the merchant's own shop */
  shop_id: Scalar
  logo?: string
  merch_tags?: { value: string }[]
  /** until when it stands in the venue, and whether that counts */
  show_switch?: Scalar
  show_end_time?: string
  check_time?: string
  margin_money?: Scalar
  margin_type?: Scalar
  /** the refund of its margin, if there was one */
  margin_refund_id?: Scalar
  status?: Scalar
  promoter_phone?: string
  /** these four arrive as JSON */
  fields?: string | MerchFormField[]
  sales?: string | unknown[]
  apps?: string | unknown[]
  group_ids?: Scalar[]
}

export interface MerchDetailReply {
  data: MerchDetailRecord
  /** the member who applied; none was entered in the back office */
  member?: { nickname?: string; mobile?: string } | null
  formData?: { settle_type?: Scalar }
  /** the groups that it belongs to */
  group_select?: Scalar[]
}

type Figures<Key extends string> = Partial<Record<Key, Scalar>>

/** What all merchants have sold and are owed, and what waits for the shop. */
export type MerchDashboardData = Figures<
  | 'merch_check_count'
  | 'merch_checking_count'
  | 'withdraw_check_count'
  | 'withdraw_agree_count'
  | 'goods_check_count'
  | 'merch_count'
  | 'enable_merch_count'
  | 'disable_merch_count'
  | 'expire_merch_count'
  | 'overdue_merch_count'
  | 'goods_count'
  | 'sell_goods_count'
  | 'sold_out_goods_count'
  | 'pay_price'
  | 'can_withdraw_price'
  | 'withdraw_price'
  | 'withdraw_remit_price'
  | 'remit_price'
  | 'all_order_count'
  | 'pay_order_count'
  | 'express_order_count'
  | 'refund_order_count'
  | 'refunding_order_count'
  | 'refund_finish_order_count'
>

/** What one merchant has sold and is owed. */
export type MerchDetailDashboardData = Figures<
  | 'pay_price'
  | 'can_withdraw_price'
  | 'withdraw_price'
  | 'remit_price'
  | 'goods_check_count'
  | 'refused_check_count'
  | 'goods_count'
  | 'will_sell_goods_count'
  | 'sell_goods_count'
  | 'sold_out_goods_count'
  | 'recylebin_goods_count'
  | 'warehouse_goods_count'
  | 'refunding_order_count'
  | 'refund_finish_order_count'
  | 'all_order_count'
  | 'pay_order_count'
  | 'express_order_count'
  | 'receive_order_count'
  | 'finish_order_count'
  | 'close_order_count'
>

const merch = '/shop/apps/merch/manage'

type ApplicationQuery = Search & Filters<'check_status' | 'member' | Span<'create_time'>>
type MerchStates = 'margin_type' | 'status' | 'expire_status' | 'show_status' | 'is_delete'
type MerchQuery = Search & Filters<'group_id' | MerchStates | Span<'check_time' | 'expire_time'>>

export const merchDashboard = get<{ data: MerchDashboardData }>(`${merch}/index/overview`)

export const merchApplyList = get<Rows<MerchApplication>, ApplicationQuery>(`${merch}/apply/list`, listed)
export const merchApplyDetail = get<
  { data: MerchApplicationRecord; shop_id: Scalar; settle_settings?: { settle_type?: Scalar } },
  Of
>(`${merch}/apply/detail`, { about: 'data' })
/** The newest remark is the first. */
export const merchApplyRemark = get<{ list: { remark: string }[] }, { merch_id: Scalar }>(
  `${merch}/apply/get-remark`,
  listed,
)
export const merchApplyRemarkAdd = adds<object, { merch_id: Scalar; remark: string }>(`${merch}/apply/add-remark`)
export type ReviewStep =
  | { action: 'check' | 'delete' }
  | { action: 'pass'; apps: string[]; sales: string[] }
  | { action: 'refuse'; reason: string }
export const merchApplyProcess = post<object, Of & ReviewStep>(`${merch}/apply/process`)

/** Has the platform ask the payment provider for the largest split ratio, which then stands in the record. */
export const merchGetSpecialAccountPop = get<object, Of>(`${merch}/index/set-special-account-pop`)
/** Takes the whole record, of an application too. */
export const manageMerchEdit = post<object, MerchRecord>(`${merch}/index/edit`)
export const manageMerchEditGet = get<MerchDetailReply, Of>(`${merch}/index/edit`, { about: 'data' })

export const manageMerchList = get<Rows<MerchListRecord> & { groups_list?: Named[] }, MerchQuery>(
  `${merch}/index/list`,
  { lists: ['list', 'groups_list'] },
)
export const merchDetailDashboard = get<{ data: MerchDetailDashboardData }, { shop_id: Scalar }>(
  `${merch}/index/merch-overview`,
)
export const manageDelete = post<object, Of>(`${merch}/index/delete`)

export const editMerchTag = post<object, Of & { merch_tags: { value: string }[] }>(`${merch}/index/change-tags`)
export const editShowEndTime = post<object, Of & { show_end_time: string; show_switch: Scalar }>(
  `${merch}/index/change-show-end-time`,
)
export const manageChangeExpireTime = post<object, Of & { end_time: string; is_forever: Scalar }>(
  `${merch}/index/change-end-time`,
)
export const updateMarginType = post<object, Of & { margin_type: Scalar }>(`${merch}/index/update-margin-type`)
export const setSpecialAccount = post<object, Of & { special_merchant_account: string }>(
  `${merch}/index/set-special-account`,
)
export const manageChangeAccount = post<object, Of & { account: string }>(`${merch}/index/change-account`)
export const manageChangePassword = post<object, Of & { password: string }>(`${merch}/index/change-password`)
export const manageChangeStatus = post<object, { ids: Scalar[]; status: Scalar }>(`${merch}/change-status`)
