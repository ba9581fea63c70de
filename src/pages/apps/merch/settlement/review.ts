import { log_status, merchSettlementReviewDetail, payee, withdrawStatus } from '@/api/merch-settlement'
import type { SettlementRecord, SettlementReply } from '@/api/merch-settlement'
import type { Reply, Scalar } from '@/api/endpoint'
import type { Settlement } from '@/components/merch/breakdown'
import { useOnce } from '@/composables/useOnce'
import { is, isOn } from '@/utils/flags'
import { memberMissing } from '../settings'

/** A step of the review: after a lost answer the settlement's state tells whether it was made. */
export const reviewStep = <E = void>(
  id: Scalar,
  change: (entries: E) => Promise<Reply<object>>,
  name: string,
  ...to: number[]
) =>
  useOnce(change, {
    name: () => name,
    about: `结算 ${id}`,
    look: () => merchSettlementReviewDetail({ id }),
    made: (_, { info }) => is(info.withdraw_status, ...to),
  })

/** What a sheet asks before a settlement moves on. */
export interface Question {
  /** lines */
  text: string
  /** a payout shows what leaves */
  sum?: string | number
  send: () => Promise<Reply<object>>
}

export type QuestionName = 'pass' | 'recheck' | 'pay' | 'byHand'

interface Steps {
  pass: () => Promise<Reply<object>>
  recheck: () => Promise<Reply<object>>
  /** sends the money, or notes that a person has paid (1) */
  pay: (manual: 0 | 1) => Promise<Reply<object>>
}

/** What the settlement's state allows. */
export function questionsOf(
  { record, status }: Settlement,
  { pass, recheck, pay }: Steps,
): Partial<Record<QuestionName, Question>> {
  const { wait_withdraw_price: sum = '' } = record
  if (status === withdrawStatus.waiting)
    return {
      pass: {
        text: '您确定通过当前结算订单的\n全部提现申请吗？',
        send: pass,
      },
    }
  if (status !== withdrawStatus.passed) return {}
  return {
    recheck: {
      text: '您确定调整当前结算订单状态为待审核吗？\n可重新进行审核操作',
      send: recheck,
    },
    ...(paysItself(record) && { pay: { text: '您确定给当前商户打款吗？', sum, send: () => pay(0) } }),
    byHand: { text: '您确定手动调整当前订单状态为已打款吗？', sum, send: () => pay(1) },
  }
}

/** The platform pays to WeChat wallets and by flowing balance, unless a transfer is still running. */
const paysItself = (record: SettlementRecord) =>
  is(record.withdraw_type, payee.wechat, payee.balance) && !is(record.log_status, log_status.running)

/** Balance has nowhere to flow to. */
export const lacksAccount = ({ withdraw_type, credit_member_id }: SettlementRecord) =>
  is(withdraw_type, payee.balance) && !isOn(credit_member_id)

export const noAccount = { ...memberMissing, showCancel: false }

export const payoutState = ({ info }: SettlementReply) => ({
  sum: info.wait_withdraw_price,
  paid: is(info.withdraw_status, withdrawStatus.paid) || is(info.log_status, log_status.running),
  at: `${info.withdraw_status}/${info.log_status ?? ''}`,
})

/** Who gets the money, as a person compares it before a payout. */
export const payoutTerms = ({ info }: SettlementReply) => [
  info.withdraw_type,
  info.name,
  info.realname,
  info.member?.nickname,
  info.bank_name,
  info.card_no,
  info.alipay,
  info.merch_info?.name,
]
