/*
 * Answers the requests about split payment balances and withdrawals, for the shop and for its
 * merchants. `ownerOf` turns the caller into a holder number, and each route reads or changes only
 * what bears that number. A withdrawal takes its amount off the account at once and is stored
 * without a status; `recordOf` works that out from its age whenever it is read. Balances are kept
 * in cents, while a withdrawal's amount is a decimal string.
 */
import { withdrawDetail, withdrawList, withdrawWechatBalance, withdrawWechatRemit } from '../../src/api/merch-split'
import type { SplitWithdrawal } from '../../src/api/merch-split'
import { cents, daysAgo, moment, money } from '../random'
import { answers, find, refuse, rows, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import { merchantOf } from './merchants'

/** What the payment service keeps of split payments, in cents; the shop has an account for itself, too. */
interface SplitAccount {
  /** 0 is the shop */
  holder: number
  type: string
  available: number
  pending: number
}

interface Withdrawal extends Pick<SplitWithdrawal, 'remark' | 'operation_text'> {
  id: number
  apply_no: string
  holder: number
  type: string
  amount: string
  bank_memo: string
  create_time: string
}

declare module '../shop' {
  interface Shop {
    splitAccounts: SplitAccount[]
    /** the newest first */
    splitWithdrawals: Withdrawal[]
  }
}

/** "2" is the platform's own collection, "1" what belongs to a merchant. */
const types = ['1', '2']

/**
 * Creates a missing account with zero balances. `push` returns the new length, so one less is the
 * index of the new entry. Callers get the stored object itself, and a withdrawal relies on that to
 * lower the balance.
 */
const accountOf = ({ splitAccounts }: Shop, holder: number, type: string) =>
  splitAccounts.find(one => one.holder === holder && one.type === type) ??
  splitAccounts[splitAccounts.push({ holder, type, available: 0, pending: 0 }) - 1]!

export const balanceOf = (shop: Shop, holder: number) => accountOf(shop, holder, '1')

/** A merchant has its own account only. */
function ownerOf(call: Call, type?: string): number {
  // The shop's own people get holder 0, a merchant its `shop_id`. Callers bound to a store are
  // refused, and so is a merchant that asks for type "2". Without a `type` the checks on it are
  // skipped, as balance and detail do.
  const my = merchantOf(call)
  if (call.store || (my && type === '2')) refuse('您没有该账户的权限')
  if (type !== undefined && !types.includes(type)) refuse('账户类型不正确')
  return my?.shop_id ?? 0
}

/** The bank takes some seconds to accept a withdrawal, and a while to pay it. */
const steps: [seconds: number, text: string][] = [
  [60, '提现成功'],
  [8, '银行处理中'],
  [0, '已受理'],
]

function recordOf({ create_time, ...one }: Withdrawal): SplitWithdrawal {
  const created = new Date(create_time.replace(' ', 'T')).getTime()
  // The steps run from the longest wait to the shortest, so the first match is the latest one
  // reached. At 30 seconds, 60 fails and 8 matches; a withdrawal created at 10:20:00 then shows
  // 10:20:08 as its update time. The last step also serves a creation time that lies ahead of the
  // clock.
  const [seconds, status_text] = steps.find(([after]) => Date.now() - created >= after * 1000) ?? steps.at(-1)!
  return { ...one, create_time, status_text, update_time: moment(created + seconds * 1000) }
}

const payoutAccounts: Record<number, object> = {
  0: { account_bank: '江南银行杭州滨江支行', account_number: '6222 **** **** 0917', account_name: '禾木生活超市' },
}

export const split: Area = {
  seed(shop) {
    shop.splitAccounts = [
      { holder: 0, type: '2', available: 1286450, pending: 0 },
      { holder: 0, type: '1', available: 325800, pending: 42600 },
      { holder: 90000, type: '1', available: 86520, pending: 12800 },
    ]
    const past: [days: number, holder: number, type: string, amount: string, remark: string][] = [
      [2, 0, '2', '5000.00', '十二月上旬'],
      [9, 0, '2', '3200.50', ''],
      [5, 0, '1', '860.00', '代商户提现'],
      [4, 90000, '1', '320.00', '进货'],
      [21, 90000, '1', '150.80', ''],
    ]
    // The position in the list sets id, number and minute: the third entry gets id 9303 and the
    // time 10:22:00.
    shop.splitWithdrawals = past.map(([days, holder, type, amount, remark], at) => ({
      ...{ id: 9301 + at, holder, type, amount, remark, bank_memo: '' },
      apply_no: `FZ${daysAgo(days).replace(/\D/g, '')}${9301 + at}`,
      create_time: `${daysAgo(days)} 10:2${at}:00`,
      operation_text: holder ? '程老板（商户）' : '林晓（店主）',
    }))
  },

  routes: [
    answers(withdrawWechatBalance, call => {
      // Holder 0 also sees the type "2" balance as `basic_data`; for a merchant the spread adds
      // nothing.
      const holder = ownerOf(call)
      const own = balanceOf(call.shop, holder)
      return {
        ...(!holder && { basic_data: { available_amount: money(accountOf(call.shop, 0, '2').available / 100) } }),
        merch_data: { available_amount: money(own.available / 100), pending_amount: money(own.pending / 100) },
        apply: payoutAccounts[holder] ?? {
          account_bank: '钱塘农商银行文一支行',
          account_number: '6217 **** **** 3306',
          account_name: merchantOf(call)!.contact_name,
        },
      }
    }),

    answers(withdrawWechatRemit, call => {
      const { shop, query, account } = call
      const type = text(query.type)
      const holder = ownerOf(call, type)
      const own = accountOf(shop, holder, type)
      // At most two decimals: '12.5' passes and '12.345' doesn't. '0.00' fits the pattern but
      // comes to zero cents, so it is refused as well.
      if (!/^\d+(\.\d{1,2})?$/.test(text(query.amount)) || !cents(text(query.amount))) refuse('提现金额不正确')
      const amount = cents(text(query.amount))
      // Nothing is changed before this check, so a refused withdrawal leaves the balance and the
      // list as they were.
      if (amount > own.available) refuse('可提现金额不足')
      own.available -= amount
      const id = shop.nextId()
      const create_time = moment()
      shop.splitWithdrawals.unshift({
        ...{ id, holder, type, create_time, amount: money(amount / 100), operation_text: account.username },
        apply_no: `FZ${create_time.replace(/\D/g, '').slice(0, 8)}${id}`,
        remark: text(query.remark),
        bank_memo: text(query.bank_memo),
      })
      return { id }
    }),

    answers(withdrawList, call => {
      const { shop, query } = call
      const type = text(query.type)
      const holder = ownerOf(call, type)
      const [from, until] = [text(query['time[0]']), text(query['time[1]'])]
      // Times are compared as strings, which works because they run from year to second. An empty
      // `from` lets everything through, but an empty `until` would let nothing through and is
      // skipped.
      const found = shop.splitWithdrawals.filter(
        one =>
          one.holder === holder &&
          one.type === type &&
          one.apply_no.includes(text(query.keywords)) &&
          one.create_time >= from &&
          (!until || one.create_time <= until),
      )
      return { data: rows(found.map(recordOf), query) }
    }),

    answers(withdrawDetail, call => {
      const holder = ownerOf(call)
      // Searching only the holder's own withdrawals makes another's id look like one that doesn't
      // exist.
      const own = call.shop.splitWithdrawals.filter(one => one.holder === holder)
      return { sharing: recordOf(find(own, call.query.id, '提现记录不存在')) }
    }),
  ],
}
