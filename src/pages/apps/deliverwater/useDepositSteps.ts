/*
 * Builds the steps that change one application: agreeing, refusing and paying, each with its
 * question and its request. `useDepositSteps` sets up the guarded requests once per application
 * and returns a function that makes the actions from the record at hand. Both dispose steps come
 * with a way to read the state anew, from which `made` tells whether the step has taken effect.
 * `refusing` stands apart because it needs a reason.
 */
import { DepositRefundStatus, deliverwaterDispose, deliverwaterPay, deliverwaterRefundDetail } from '@/api/deposit'
import type { DepositRefundRecord } from '@/api/deposit'
import { extract } from '@/api/endpoint'
import type { Scalar } from '@/api/endpoint'
import type { Action } from '@/components/base/ActionBar.vue'
import { payoutQuestion } from '@/components/payout/actions'
import { usePayout } from '@/components/payout/usePayout'
import { useOnce } from '@/composables/useOnce'
import { is } from '@/utils/flags'
import { useRouter } from '@/utils/router'
import { isPaid } from './deposit'

const { waiting, passed, refused } = DepositRefundStatus

/**
 * Keeps just the status of the reply, the one thing that both `made` functions go by.
 */
const stateOf = (id: Scalar) =>
  extract(deliverwaterRefundDetail({ id }, false), ({ data }) => ({ status: data.status }))

/** Refuses an application, with the reason. */
export const refusing = (id: Scalar) =>
  useOnce((deny_remark: string) => deliverwaterDispose({ id, deny_remark, status: -1 }), {
    name: () => '拒绝',
    about: `申请 ${id}`,
    look: () => stateOf(id),
    // Any state other than refused counts as not made.
    made: (_, { status }) => is(status, refused),
  })

/**
 * The steps of one application that every page offers, as it stands there. A deposit is paid once, to the account and
 * with the sum that the page showed with the question.
 */
export function useDepositSteps(id: Scalar, refresh: () => unknown) {
  const agree = useOnce(() => deliverwaterDispose({ id, status: 1 }), {
    name: () => '同意',
    about: `申请 ${id}`,
    look: () => stateOf(id),
    // Waiting gives false and passed gives true. Any other state gives undefined, as it does not
    // tell whether this agreement went through; the `||` is what turns false into undefined there.
    made: (_, { status }) => (is(status, waiting) ? false : is(status, passed) || undefined),
  })
  const pay = usePayout(deliverwaterPay, {
    id,
    read: deliverwaterRefundDetail,
    // The way of refund and all account fields are listed, so a change to any one of them makes
    // the terms differ.
    terms: ({ data }) => [data.type, data.realname, data.alipay, data.bank_name, data.bank_card],
    state: ({ data }) => ({ sum: data.final_price, paid: isPaid(data), at: String(data.status) }),
    refresh,
    // A payout by hand is sent as status 3, the other as status 2.
    request: ({ id, manual }): { id: Scalar; status: 2 | 3 } => ({ id, status: manual ? 3 : 2 }),
  })

  const open = (page: string) => () => useRouter().push({ path: `/pages/apps/deliverwater/${page}`, query: { id } })
  // Call this for every new record: questions and payouts hold on to the `data` given here, while
  // `agree` and `pay` stay the same ones across calls.
  return (data: DepositRefundRecord) => {
    // The sum defaults to the one noted at collection. `agree` passes `apply_price` instead,
    // because nothing has been counted at that point.
    const asked = (question: string, sum = data.final_price) => payoutQuestion(question, sum, data.member?.nickname)
    return {
      look: { text: '查看', look: 'plain', open: open('depositDetail') },
      agree: { text: '同意', ask: asked('是否通过退款申请', data.apply_price), send: () => agree() },
      collect: { text: '已取桶', open: open('bucketDetail') },
      byHand: {
        text: '手动处理',
        look: 'plain',
        ask: asked('确认手动打款给此用户吗'),
        send: () => pay(1, { data }),
      },
      pay: { text: '打款', ask: asked('确认打款给此用户吗'), send: () => pay(0, { data }) },
    } satisfies Record<string, Action>
  }
}
