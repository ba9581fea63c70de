import type { Reply, Scalar } from '@/api/endpoint'
import type { ActionList } from '@/components/base/ActionBar.vue'
import type { ModalOptions } from '@/platform/feedback'
import { is } from '@/utils/flags'

/** How far the withdrawal of a reward or a commission has come. */
export const payoutStatus = { waiting: '0', passed: '1', paid: '2', invalid: '-1' } as const

/** Paid or refused: nothing is to be done about it any more. */
export const isSettled = ({ status }: { status?: unknown }) => is(status, payoutStatus.paid, payoutStatus.invalid)

/** Where it goes; settlements have codes of their own. */
export const payoutType = { balance: '0', wechat: '1', alipay: '2', bank: '3' } as const

interface Step {
  text: string
  ask: string | ModalOptions
  send: () => Promise<Reply<object>>
}

/** The steps of a review, with the texts and calls of their page. */
export interface PayoutSteps {
  pass: Step
  refuse: Step
  recheck: Step
  byHand: Step
  pay: Step
}

/** What can be done with a withdrawal. Only a person can pay to a bank card. */
export function payoutActions(
  { status, type }: { status?: unknown; type?: unknown },
  { pass, refuse, recheck, byHand, pay }: PayoutSteps,
): ActionList {
  if (is(status, payoutStatus.waiting)) return [{ ...refuse, look: 'danger' }, pass]
  if (!is(status, payoutStatus.passed)) return []
  const toBank = is(type, payoutType.bank)
  return [
    { ...recheck, look: 'plain' },
    { ...byHand, look: toBank ? undefined : 'plain' },
    { ...pay, look: toBank ? 'plain' : undefined, off: toBank },
  ]
}

/** A question before money leaves, with how much and whose it will be. */
export const payoutQuestion = (question: string, sum?: Scalar, payee?: string) =>
  `${question}\n${[sum && `￥${sum}`, payee].filter(Boolean).join('，')}`.trim()
