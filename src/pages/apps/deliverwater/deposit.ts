/*
 * Turns the record of a deposit refund into what pages show of it: texts of state, rows of labels
 * and values, and the steps a person may take. The functions keep no state of their own and branch
 * on the status of the record, while the right to refund is read from the stored permissions and
 * the global store at each call. Rows and actions that do not apply stay in the lists as false or
 * undefined, so whoever reads a list has to skip them. `collectionFault` checks the typed count
 * and sum before they are sent.
 */
import { DepositRefundStatus, DepositRefundWay } from '@/api/deposit'
import type { DepositRefundRecord } from '@/api/deposit'
import type { Action, ActionList } from '@/components/base/ActionBar.vue'
import type { RowList } from '@/components/base/InfoRows.vue'
import { phoneMark } from '@/components/biz/marks'
import { getGlobalStore } from '@/store'
import { isAmount } from '@/utils'
import { can, storeCan } from '@/utils/access'
import { labelOf } from '@/utils/codes'
import { is, isOn } from '@/utils/flags'
import { tomedia } from '@/utils/media'

/**
 * The codes do not rise with the course of an application: it goes from 0 over 1 to 4, and only
 * then to 2 or 3, with -1 for a refusal. Compare them by name, never by size.
 */
const { waiting, passed, collected, paid, paidByHand, refused } = DepositRefundStatus

export const tabs = [
  { value: '', title: '全部' },
  { value: waiting, title: '待审核' },
  { value: passed, title: '待取桶' },
  { value: collected, title: '待打款' },
  { value: paid, title: '已打款' },
  { value: refused, title: '无效' },
]

/**
 * Both ways of being paid read the same, so a person cannot tell from this text whether the money
 * was sent by hand.
 */
const states = {
  [waiting]: '待审核',
  [passed]: '待取桶',
  [collected]: '待打款',
  [paid]: '已打款',
  [paidByHand]: '已打款',
  [refused]: '无效',
}
const ways = { 0: '余额', 1: '微信钱包', 2: '支付宝', 3: '银行卡' }

export const stateText = ({ status }: DepositRefundRecord) => labelOf(states, status)
export const isPaid = ({ status }: DepositRefundRecord) => is(status, paid, paidByHand)
/**
 * Open means that something can still be done: neither paid nor refused.
 */
export const isOpen = ({ status }: DepositRefundRecord) => is(status, waiting, passed, collected)
export const wayText = ({ type }: DepositRefundRecord) => labelOf(ways, type)

/** The buckets were collected: what is paid is the sum that was noted then. */
export const isCounted = (record: DepositRefundRecord) => is(record.status, collected) || isPaid(record)

/**
 * A page hands over only those it has, which is why `depositActions` takes them as partial and
 * lets the others come out as undefined.
 */
interface Steps {
  look: Action
  agree: Action
  refuse: Action
  /** leads to the page on which the buckets are counted */
  collect: Action
  /** what that page does */
  take: Action
  byHand: Action
  pay: Action
}

/** Deposits are money of orders: whoever may pay that back decides on them. */
const mayRefund = () =>
  can('order_close-and-refund') && (!isOn(getGlobalStore().isMultistore) || storeCan('order_refund'))

/** What the person can do with an application: the steps that its state allows, of those that the page has. */
export function depositActions(
  { status }: Pick<DepositRefundRecord, 'status'>,
  { look, agree, collect, refuse, byHand, pay, take }: Partial<Steps>,
): ActionList {
  // Without this right `agree`, `refuse`, `byHand` and `pay` become false, but `collect` and
  // `take` stay: in state 1 such a person still gets 查看 and 已取桶.
  const refunds = mayRefund()
  const steps: Record<string, ActionList> = {
    [waiting]: [refunds && agree, refunds && refuse],
    [passed]: [collect, refunds && refuse, take],
    [collected]: [refunds && byHand, refunds && pay],
  }
  // Object keys are texts, so `String` lets 4 and "4" find the same entry. A state without an
  // entry, such as paid or refused, leaves just the look.
  return [look, ...(steps[String(status)] ?? [])]
}

/**
 * Only null and undefined become 0, so a missing sum reads 0元.
 */
const yuan = (amount: unknown) => `${amount ?? 0}元`
const buckets = (count: unknown) => `${count ?? 0}桶`

/** When it came to where it is. */
export function timeText(record: DepositRefundRecord): string {
  // Each state shows the time of the step that led to it: state 4 with a `retrieve_bucket_time` of
  // 2 gives 取桶时间：2. Waiting and unknown states fall through to the time of applying, and a missing
  // time leaves the label with nothing behind it.
  const { status, refuse_time, check_time, retrieve_bucket_time, pay_time, apply_time } = record
  if (is(status, refused)) return `取消时间：${refuse_time ?? ''}`
  if (is(status, passed)) return `审核时间：${check_time ?? ''}`
  if (is(status, collected)) return `取桶时间：${retrieve_bucket_time ?? ''}`
  return isPaid(record) ? `打款时间：${pay_time ?? ''}` : `申请时间：${apply_time ?? ''}`
}

/**
 * `refundRows` puts these four first, so a row added here shifts what its test cuts off.
 */
export const appliedRows = ({ bucket, bucket_count, apply_price }: DepositRefundRecord): RowList => [
  { label: '桶押金名称：', value: bucket?.title, empty: '-' },
  { label: '桶单价：', value: `${bucket?.price ?? 0}元/桶` },
  { label: '申请退款桶数：', value: buckets(bucket_count) },
  { label: '申请退款总金额：', value: yuan(apply_price) },
]

/** What was applied for, and where the money goes. */
export function refundRows(record: DepositRefundRecord): RowList {
  const { status, type, realname, alipay, bank_name, bank_card, deny_remark } = record
  // The account is shown while somebody decides on the application and again from the collection
  // on, when money is due or was sent. In between, in state 1, and after a refusal it is left out.
  const hasAccount = is(status, waiting) || isCounted(record)
  const { alipay: toAlipay, bank } = DepositRefundWay
  // The name is asked for by both Alipay and bank, the other account rows by one of them. Balance
  // and WeChat wallet have no account rows at all.
  return [
    ...appliedRows(record),
    { label: '退款方式：', value: wayText(record), empty: '' },
    hasAccount && is(type, toAlipay, bank) && { label: '退款姓名：', value: realname, empty: '-' },
    hasAccount && is(type, toAlipay) && { label: '支付宝账号：', value: alipay, empty: '' },
    hasAccount && is(type, bank) && { label: '银行名称：', value: bank_name, empty: '-' },
    hasAccount && is(type, bank) && { label: '银行账户：', value: bank_card, empty: '' },
    is(status, refused) && { label: '取消原因：', value: deny_remark, empty: '' },
  ]
}

/** Who applies, and once the buckets were collected, where that was. */
export function memberRows(record: DepositRefundRecord): RowList {
  // The member may be absent, which gives the placeholders. The address rows are spread in as a
  // group, so they appear together or not at all.
  const { member, address_detail, address_name, address_mobile } = record
  return [
    { label: '昵称：', value: member?.nickname, empty: '-' },
    { label: '姓名：', value: member?.realName, empty: '-' },
    { label: '手机号：', value: member?.mobile, empty: '-', mark: phoneMark(member?.mobile) },
    ...(isCounted(record)
      ? [
          { label: '取桶地址：', value: address_detail, empty: '-' },
          { label: '取桶联系人：', value: address_name, empty: '-' },
          { label: '取桶联系方式：', value: address_mobile, empty: '-', mark: phoneMark(address_mobile) },
        ]
      : []),
  ]
}

/**
 * Empty texts count as missing here, so there are three lines whatever is filled in: a record with
 * just the name "x" gives "-", "x", "-".
 */
export const contactText = ({ address_detail, address_name, address_mobile }: DepositRefundRecord) =>
  [address_detail, address_name, address_mobile].map(line => line || '-').join('\n')

/** What really came back. */
export const collectedRows = (record: DepositRefundRecord): RowList => {
  // A missing list of pictures becomes an empty one, and empty entries are dropped so that they
  // take no place among the pictures.
  const { final_bucket_count, final_price, retrieve_bucket_describe, retrieve_bucket_thumbs } = record
  return [
    { label: '实际取桶个数：', value: buckets(final_bucket_count) },
    { label: '实际退款金额：', value: yuan(final_price) },
    { label: '说明：', value: retrieve_bucket_describe, empty: '-' },
    { label: '图片：', pictures: (retrieve_bucket_thumbs ?? []).filter(Boolean), empty: '-' },
  ]
}

export const bucketPicture = ({ bucket }: DepositRefundRecord) => tomedia(bucket?.thumb)

/** The first thing that stands against what was typed about the collected buckets. */
export function collectionFault(
  { bucket_count }: Pick<DepositRefundRecord, 'bucket_count'>,
  form: { final_bucket_count: string; final_price: string },
): string | undefined {
  // Both sides are made numbers because texts compare by character: "9" would be above "10". An
  // empty count is 0 and passes.
  if (Number(form.final_bucket_count) > Number(bucket_count)) return '实际取桶数的数量不得大于申请数'
  // The count is judged first, so with two faults the one about the count is told. Spaces around
  // the sum do not matter.
  return isAmount(form.final_price.trim()) ? undefined : '请输入正确的退款金额'
}
