import { financeBalanceWater, financeCreditWater, financeRechargeList } from '../../src/api/member-ledger'
import { money, moment } from '../random'
import { answers, number, refuse, rows, text } from '../routes'
import type { Area, Params } from '../routes'
import type { Shop } from '../shop'
import { nameIn } from './choices'
import type { Member } from './member'

/** What a member holds: money, or points. */
export type Purse = 'balance' | 'credit'

const purses: Record<Purse, string> = { balance: '余额', credit: '积分' }

/** Why it changed. The first four bring money in. */
const kinds = {
  manual: '后台充值',
  opening: '开户充值',
  wechat: '微信充值',
  alipay: '支付宝充值',
  deduct: '后台扣除',
  gift: '活动赠送',
  pay: '余额支付',
  refund: '订单退款',
  earned: '提现转入',
  deposit: '押金退还',
  signIn: '每日签到',
  offset: '积分抵扣',
}

export type LedgerKind = keyof typeof kinds

export const rechargeKinds: LedgerKind[] = ['manual', 'opening', 'wechat', 'alipay']

export interface LedgerRecord {
  id: number
  member_id: number
  purse: Purse
  kind: LedgerKind
  /** signed: "-12.50", or points such as "30" */
  change_value: string
  /** what the member held after it */
  left: string
  /** the colleague who made it; empty when the member did */
  by: string
  remark: string
  create_time: string
}

declare module '../shop' {
  interface Shop {
    /** every change of a balance or of points, oldest first */
    ledger: LedgerRecord[]
  }
}

export interface Change {
  kind: LedgerKind
  by?: string
  remark?: string
  time?: string
}

const shown = (purse: Purse, units: number) => (purse === 'balance' ? money(units / 100) : String(units))

/**
 * Adds a signed amount to what a member holds. Every change of a balance or of points goes through here, so that
 * the ledger tells each once and adds up to what the member has.
 */
export function changePurse(
  shop: Shop,
  member: Member,
  purse: Purse,
  amount: unknown,
  { kind, by = '', remark = '', time = moment() }: Change,
): LedgerRecord {
  const scale = purse === 'balance' ? 100 : 1
  const exact = number(amount, NaN) * scale
  const units = Math.round(exact)
  if (!units || Math.abs(exact - units) > 1e-6 * scale) refuse(`${purses[purse]}变动数量不正确`)
  const left = Math.round(number(member[purse]) * scale) + units
  if (left < 0) refuse(`会员${purses[purse]}不足`)
  const record: LedgerRecord = {
    id: shop.nextId(),
    member_id: member.id,
    purse,
    kind,
    change_value: shown(purse, units),
    left: shown(purse, left),
    by,
    remark,
    create_time: time,
  }
  if (purse === 'balance') member.balance = record.left
  else member.credit = left
  shop.ledger.push(record)
  return record
}

/** The kind of a change and, of a colleague's, who made it. */
const worded = ({ kind, by }: LedgerRecord) => [kinds[kind], by.replace(/（.*/, '')].filter(Boolean).join(' · ')

function entries(shop: Shop, query: Params, purse: Purse, which: LedgerKind[] = Object.keys(kinds) as LedgerKind[]) {
  const members = new Map(shop.members.map(member => [member.id, member]))
  const [id, keywords] = [text(query.member_id) || text(query.search_member_id), text(query.keywords).trim()]
  const wanted = (member?: Member) =>
    !keywords || [member?.mobile, member?.nickname, member?.realname].some(one => one?.includes(keywords))
  const found = shop.ledger.filter(
    one =>
      one.purse === purse &&
      which.includes(one.kind) &&
      (!id || text(one.member_id) === id) &&
      wanted(members.get(one.member_id)),
  )
  const page = rows(found.reverse(), query)
  return {
    ...page,
    list: page.list.map(one => {
      const { avatar, come_from, nickname, realname, level_id } = members.get(one.member_id) ?? {}
      const { member_id, change_value, create_time } = one
      const person = { avatar, come_from, nickname, realname, level_name: nameIn(shop.memberLevels, level_id) }
      return { member_id, ...person, type_text: worded(one), change_value, create_time }
    }),
  }
}

export const ledger: Area = {
  seed(shop) {
    shop.ledger = []
  },

  routes: [
    answers(financeBalanceWater, ({ shop, query }) => entries(shop, query, 'balance')),
    answers(financeCreditWater, ({ shop, query }) => entries(shop, query, 'credit')),

    /** The same records once more, those that brought money in. */
    answers(financeRechargeList, ({ shop, query }) => {
      const found = entries(shop, query, 'balance', rechargeKinds)
      const list = found.list.map(({ change_value, type_text, ...row }) => ({
        ...row,
        amount: change_value,
        recharge_type_text: type_text,
      }))
      return { ...found, list }
    }),
  ],
}
