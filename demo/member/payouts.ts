import type { Endpoint } from '../../src/api/endpoint'
import { cents, moment, money, sum } from '../random'
import { answers, find, number, refuse, text } from '../routes'
import type { Call, Params, Routes } from '../routes'
import type { Shop } from '../shop'
import { changePurse } from './ledger'
import type { Member } from './member'

/** What a member has earned by bringing others, on its way to the member. */
export interface Payout {
  id: number
  apply_no: string
  member_id: number
  /** "0" waits for its review, "1" for its payout, "2" is paid, "-1" refused */
  status: string
  /** "0" balance, "1" WeChat, "2" Alipay, "3" bank card */
  type: string
  amount: string
  account: { alipay?: string; realname?: string; bank_name?: string; bank_card?: string }
  apply_time: string
  check_time: string
  pay_time: string
  refuse_time: string
}

export type PayoutFields = Pick<Payout, 'type' | 'amount'> & Partial<Payout>

const types: Record<string, string> = { 0: '余额', 1: '微信', 2: '支付宝', 3: '银行卡' }

/** A member asks for it; the newest stand first. */
export function askPayout<P extends Payout>(
  shop: Shop,
  list: P[],
  member_id: number,
  fields: PayoutFields & Partial<P>,
) {
  const { apply_time = moment(), id = shop.nextId() } = fields
  const apply_no = `TX${apply_time.replace(/\D/g, '').slice(0, 8)}${id}`
  const times = { apply_time, check_time: '', pay_time: '', refuse_time: '' }
  const one = { id, apply_no, member_id, status: '0', account: {}, ...times, ...fields } as unknown as P
  list.unshift(one)
  return one
}

const clock = { asked: '10:16:00', checked: '15:40:00', paid: '09:12:00', refused: '09:45:00' }

/** The times that one from the past has by its status. */
export const pastTimes = (status = '0', day: string, next: string) => ({
  apply_time: `${day} ${clock.asked}`,
  ...(['1', '2'].includes(status) && { check_time: `${day} ${clock.checked}` }),
  ...(status === '2' && { pay_time: `${next} ${clock.paid}` }),
  ...(status === '-1' && { refuse_time: `${next} ${clock.refused}` }),
})

/** The shop keeps a part for the transfer, except of what stays in the shop as balance. */
const feeOf = ({ type, amount }: Payout) => (type === '0' ? 0 : Math.round(cents(amount) / 100))

export function payoutRow(one: Payout) {
  const { id, apply_no, type, amount, apply_time, check_time, pay_time, refuse_time } = one
  return {
    ...{ id, apply_no, apply_time, check_time, pay_time, refuse_time },
    type_text: types[type]!,
    apply_commission: amount,
    final_commission: money((cents(amount) - feeOf(one)) / 100),
    charge_deduction: money(feeOf(one) / 100),
  }
}

/** What a member, or everybody, has been paid and waits for. */
export function payoutSums(list: Payout[], ...statuses: string[]) {
  const found = list.filter(({ status }) => statuses.includes(status))
  return { latest: found[0], count: found.length, total: sum(found.map(({ amount }) => amount)) }
}

export const named = ({ nickname, realname, mobile }: Member, query: Params) =>
  [nickname, realname, mobile].some(one => one.includes(text(query.keywords).trim()))

/** Whether a time lies in the span that a list is narrowed down to; a span of days ends with its last one. */
export function within(time: string, query: Params, field: string) {
  const [from, until] = [text(query[`${field}[0]`]), text(query[`${field}[1]`])]
  return time >= from && (!until || time.slice(0, until.length) <= until)
}

type Step = Endpoint<object, { id: number | string }>

/** The steps of the shop's review. Each is made once, from the state that the page shows. */
export function payoutSteps(
  steps: {
    check: Step
    refuse: Step
    cancelCheck: Step
    remit: Endpoint<object, { id: number | string; manual: 0 | 1 }>
  },
  listOf: (shop: Shop) => Payout[],
  purpose: string,
  /** what a member has earned and not got yet, in cents: it may be less than when it was asked for */
  unpaid: (shop: Shop, member_id: number) => number = () => Infinity,
): Routes {
  const payoutIn = ({ shop, query }: Pick<Call, 'shop' | 'query'>, status: string) => {
    const one = find(listOf(shop), query.id, '提现申请不存在')
    return one.status === status ? one : refuse('该提现申请的状态已变更，请刷新后查看')
  }
  return [
    answers(steps.check, call => void Object.assign(payoutIn(call, '0'), { status: '1', check_time: moment() })),
    answers(steps.refuse, call => void Object.assign(payoutIn(call, '0'), { status: '-1', refuse_time: moment() })),
    answers(steps.cancelCheck, call => void Object.assign(payoutIn(call, '1'), { status: '0', check_time: '' })),

    answers(steps.remit, call => {
      const { shop, query, account } = call
      const one = payoutIn(call, '1')
      const byHand = !!number(query.manual)
      if (!byHand && one.type === '3') refuse('银行卡提现请手动处理')
      if (cents(one.amount) > unpaid(shop, one.member_id)) refuse('可提现佣金不足，可能有订单已退款')
      // the shop's own purses and the WeChat wallet go with the member
      const owner =
        byHand || one.type === '2' ? undefined : find(shop.members, one.member_id, '会员已被删除，请线下打款后手动处理')
      if (owner && one.type === '0') {
        const remark = `${purpose} ${one.apply_no}`
        changePurse(shop, owner, 'balance', one.amount, { kind: 'earned', by: account.username, remark })
      }
      Object.assign(one, { status: '2', pay_time: moment() })
    }),
  ]
}
