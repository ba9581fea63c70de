/*
 * Decides what a shop is told and what it sends when it agrees to an after-sale case. The context
 * says which of the three modes applies, while one form holds the fields of all of them.
 * allowNotices explains the consequences; allowFault should find nothing missing before
 * allowRequest builds the payload from the same context and form. Whether goods go back to a
 * supplying shop changes the notices but not the request.
 */
import type { AllowedRefund, OrderRefundType, RefundAllowReply } from '@/api/order-refund'
import { refundStep, refundType } from '@/api/order-codes'
import { isAmount } from '@/utils'
import { firstBroken } from '@/utils/codes'
import { is, isOn } from '@/utils/flags'
import { sumDecimals } from '@/utils/money'
import { allowMode } from './after-sale'
import type { RefundAllowMode } from './after-sale'

/** What is known of the case when its sheet opens. */
export interface AllowContext {
  mode: RefundAllowMode
  refundType: OrderRefundType | number | ''
  refund: Partial<AllowedRefund>
  /** sold for another shop, which gets the goods back */
  carrier: boolean
  cashOnDelivery: boolean
  freight: boolean
}

export interface AllowForm {
  /**
   * The value is '-1' or empty while nothing is chosen, and '0' for an address that is typed in.
   */
  address_id: number | string
  contact_name: string
  contact_mobile: string
  /** codes of province, city and district */
  address_code: string[]
  address: string
  express_id: number | string
  express_sn: string
  amount: number | string
}

export const newAddress = '0'

/**
 * One shared object, including its address_code array, so a form should start as a copy and
 * replace the array instead of pushing to it.
 */
export const emptyForm: AllowForm = {
  address_id: '-1',
  contact_name: '',
  contact_mobile: '',
  address_code: [],
  address: '',
  express_id: '',
  express_sn: '',
  amount: '',
}

/**
 * Typed over all modes, so the compiler asks for a label as soon as a mode is added.
 */
export const allowButtons: Record<RefundAllowMode, string> = {
  [allowMode.refund]: '同意退款',
  [allowMode.address]: '发送退货地址',
  [allowMode.ship]: '确认发货',
}

/** What the buyer asked for, less the fee that the shop keeps. */
export const openingAmount = ({ apply_price = '', service_price = '' }: Partial<AllowedRefund>) =>
  Number(service_price) ? sumDecimals(apply_price, -Number(service_price)) : apply_price

/** What the shop agrees to. */
export const termsOf = ({ refund }: RefundAllowReply) => [
  refund.type_name,
  refund.step,
  refund.apply_price,
  refund.service_price,
  refund.order_address_full,
]

/** A refund without a return: the supplying shop has no part in it. */
const isPlain = ({ refund }: AllowContext) => refund.type_name === '仅退款'

/**
 * Decides whether allowFault checks the amount: other modes, and refunds whose order_goods_id is
 * not on, go through without one.
 */
export const hasAmount = ({ mode, refund }: AllowContext) => mode === allowMode.refund && isOn(refund.order_goods_id)
/** The supplying shop has the goods back before the buyer gets the money. */
export const asksSupplier = (context: AllowContext) =>
  context.mode === allowMode.refund && context.carrier && !isPlain(context)

export interface AllowNotice {
  strong?: string
  text: string
  danger?: string
}

/**
 * The first text of each pair continues the highlighted words 货到付款, which is why it starts with
 * 订单.
 */
const agreeing: Record<string, [cashOnDelivery: string, otherwise: string]> = {
  [refundType.refund]: [
    '订单，同意退款后，订单售后完成。退款去向请与用户线下沟通。',
    '您同意退款后，退款将自动原路退回至买家付款账户。',
  ],
  [refundType.return]: [
    '订单，需您同意售后处理，买家才能退货给您；买家退货给您后需要再次确认收货后，订单售后完成。退款去向请与用户线下沟通。',
    '需您同意售后申请，买家才能退货给您； 买家退货后您需再次确认收货后，退款将自动原路退回至买家付款账户。',
  ],
  [refundType.exchange]: [
    '订单，需您同意售后处理，买家才能退货给您；买家退货给您后需要再次确认收货并重新发货，买家确认收货后售后完成。',
    '需您同意售后申请，买家才能退货给您； 您确认收到退货后重新发货，买家确认收到退货商品售后结束。',
  ],
}

/** What follows when the shop agrees. */
export function allowNotices(context: AllowContext): AllowNotice[] {
  const { refundType: asked, refund, carrier, cashOnDelivery, freight } = context
  // An empty or unknown type falls back to the wording for an exchange.
  const [onDelivery, otherwise] = agreeing[asked] ?? agreeing[refundType.exchange]!
  const general: AllowNotice = {
    ...(cashOnDelivery ? { strong: '货到付款', text: onDelivery } : { text: otherwise }),
    danger: freight ? '此项退款中包含运费，是否确认退款？' : undefined,
  }
  // Each condition is judged on its own, so several notices can hold at once. The carrier flag is
  // applied to all of them in the filter below.
  const supplied: [boolean, string][] = [
    [
      is(asked, refundType.exchange),
      '需您同意售后申请，买家才能退货给供货商；供货商确认收到退货后重新发货，买家确认收到退货商品售后结束。',
    ],
    [
      is(asked, refundType.return) && is(refund.step, refundStep.applied),
      '需您同意售后申请，买家才能退货给供货商；买家退货后您需再次确认收货后，退款将自动原路退回至买家付款账户。',
    ],
    [asksSupplier(context), '请确保供货商已收到买家退货商品'],
  ]
  // An order sold for another shop replaces the general notice with its own ones. A plain refund
  // keeps the general notice, since no goods go back to the supplier.
  return [
    ...(carrier && !isPlain(context) ? [] : [general]),
    ...supplied
      .filter(([holds]) => carrier && holds)
      .map(([, text]) => ({ strong: '当前订单为带货订单', text: `\n${text}` })),
  ]
}

/** The first thing that is missing. */
export function allowFault(context: AllowContext, form: AllowForm): string | undefined {
  const { mode } = context
  // Makes the number 0 and the string '0' the same choice, as newAddress is compared strictly.
  const address_id = String(form.address_id)
  const added = mode === allowMode.address && address_id === newAddress
  // The first condition that holds gives the message, so the order of the list is the order in
  // which staff are told. Region codes count only when filled: ['1', '2', ''] has two and fails.
  return firstBroken([
    [hasAmount(context) && !isAmount(String(form.amount).trim()), '请填写退款金额'],
    [mode === allowMode.address && ['', '-1'].includes(address_id), '请选择退货地址'],
    [added && !form.contact_name.trim(), '请填写联系人'],
    [added && !form.contact_mobile.trim(), '请填写联系方式'],
    [added && form.address_code.filter(Boolean).length < 3, '请选择联系地址'],
    [added && !form.address.trim(), '请填写详细地址'],
    [mode === allowMode.ship && !form.express_id, '请选择物流公司'],
    [mode === allowMode.ship && !form.express_sn.trim(), '请填写物流单号'],
  ])
}

/**
 * Expects a form that allowFault has passed and a refund with an id; the context's refund is
 * partial, and the assertion on id checks nothing at run time.
 */
export function allowRequest({ mode, refund }: AllowContext, form: AllowForm) {
  const address_id = String(form.address_id)
  const { contact_name, contact_mobile, address, express_id, express_sn, amount } = form
  const refund_price = typeof amount === 'string' ? amount.trim() : amount
  // A refund leaves here, so address and parcel fields still in the form are not sent with it.
  if (mode === allowMode.refund) return { id: refund.id!, refund_price, still: 0 }
  // Read by position, so address_code has to stay in the order province, city, district.
  const [province_code, city_code, area_code] = form.address_code
  const new_refund_address =
    mode === allowMode.address && address_id === newAddress
      ? { contact_name, contact_mobile, province_code, city_code, area_code, address }
      : {}
  return { id: refund.id!, address_id, new_refund_address, express_id, express_sn, refund_price, still: 0 }
}
