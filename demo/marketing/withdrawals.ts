/*
 * Handles the commissions that distributors ask to be paid: what they can still ask for, the lists
 * by state, the details of one application and the steps from check to payment. Seed and routes
 * share shop.commissionWithdrawals, while the earnings are worked out from the orders through
 * earningsOf. Seeding needs the distributors and the agent_id of the orders in place, or nobody
 * has anything due. The steps leave out applications that carry a merch_id, and they get a dueTo
 * that subtracts paid amounts alone, so an application under check does not count against itself.
 */
import {
  CommissionAgentStatus,
  commissionApplyCancelCheck,
  commissionApplyCheck,
  commissionApplyDetail,
  commissionApplyListCheck,
  commissionApplyListFinish,
  commissionApplyListInvalid,
  commissionApplyListRemit,
  commissionApplyRefuse,
  commissionApplyRemit,
} from '../../src/api/commission'
import type { CommissionApplication, CommissionApplyRecord } from '../../src/api/commission'
import { below, earningsOf, share } from '../member/agents'
import { nameIn } from '../member/choices'
import { memberEver } from '../member/member'
import type { Member } from '../member/member'
import { askPayout, named, pastTimes, payoutRow, payoutSteps, payoutSums, within } from '../member/payouts'
import type { Payout, PayoutFields } from '../member/payouts'
import { headOffice } from '../merch/office'
import { cents, daysAgo, money } from '../random'
import { answers, find, refuse, rows, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import { distributorsOf } from './distributors'

interface CommissionPayout extends Payout {
  /** a merchant pays its own distributors */
  merch_id?: number
}

declare module '../shop' {
  // The seed has to create this list before anything calls dueTo, which filters it.
  interface Shop {
    /** the commissions that distributors have asked for, the newest first */
    commissionWithdrawals: CommissionPayout[]
  }
}

/** What a distributor can ask for, in cents: commissions of finished orders, less what was asked for before. */
export function dueTo(shop: Shop, member: Pick<Member, 'id'>, asked = ['0', '1', '2']) {
  // Cents throughout: with 10000 earned, 2000 of it from unfinished orders and 30.00 asked for,
  // 10000 - 2000 - 3000 leaves 5000. State '-1' is not among the defaults, so an invalid
  // application frees its amount again.
  const { total, waiting } = earningsOf(shop, member)
  const own = shop.commissionWithdrawals.filter(one => one.member_id === member.id)
  return total - waiting - cents(payoutSums(own, ...asked).total)
}

/** A distributor asks for a commission. No page of the app plays the one who does. */
export function withdrawCommission(shop: Shop, member_id: number, fields: PayoutFields & Partial<CommissionPayout>) {
  const member = find(shop.members, member_id, '会员不存在或已被删除')
  if (member.agent?.status !== CommissionAgentStatus.approved) refuse('该会员不是分销商')
  // Written as !(… > 0) so that NaN is refused as well; it would pass a test for <= 0. Asking for
  // exactly what is due is allowed.
  if (!(cents(fields.amount) > 0) || cents(fields.amount) > dueTo(shop, member)) refuse('可提现佣金不足')
  return askPayout(shop, shop.commissionWithdrawals, member_id, fields)
}

/**
 * The keys are strings at run time, which is how a payout holds its status.
 */
const states: Record<string, string> = { 0: '待审核', 1: '待打款', 2: '已打款', '-1': '无效' }

function recordOf(shop: Shop, one: CommissionPayout): CommissionApplyRecord {
  // Somebody has to be found for each payout, or the destructuring throws. Their agent can be
  // gone, since memberAgentDelete removes it, hence agent?.level_id below.
  const { avatar, nickname, realname, mobile, come_from, agent } = memberEver(shop, one.member_id)!
  // The account is spread last, so a realname given with the application replaces the member's
  // own.
  return {
    ...payoutRow(one),
    ...{ member_id: one.member_id, avatar, nickname, realname, mobile, come_from },
    level_name: nameIn(shop.agentLevels, agent?.level_id),
    status: one.status,
    status_text: states[one.status],
    type: one.type,
    ...one.account,
  }
}

function detailOf(shop: Shop, one: CommissionPayout): CommissionApplication {
  const apply = recordOf(shop, one)
  const member = memberEver(shop, one.member_id)!
  const { total, waiting } = earningsOf(shop, member)
  // Three counts come back even when nobody stands below, so child_level_count gets zeros rather
  // than gaps.
  const levels = below(shop, member).map(({ length }) => length)
  const own = shop.commissionWithdrawals.filter(other => other.member_id === one.member_id)
  // Invalid applications count neither as paid nor as open. Without a payment there is no latest,
  // and the last amount falls back to 0.00.
  const paid = payoutSums(own, '2')
  const open = payoutSums(own, '0', '1')
  const { avatar, realname, nickname, mobile } = member
  // A payout of the head office has no merch_id and so matches no merchant.
  const merchant = shop.merchants.find(({ shop_id }) => shop_id === one.merch_id)
  return {
    apply,
    member: { avatar, realname, nickname, mobile },
    agent: {
      become_time: member.agent?.become_time,
      commission_total: money(total / 100),
      wait_recorded: money(waiting / 100),
      level_name: apply.level_name,
      child_count: levels.reduce((all, count) => all + count, 0),
      child_level_count: { 1: levels[0], 2: levels[1], 3: levels[2] },
      // only those whom the distributor has brought themselves count
      commission_level: { commission_1: share * 100, commission_2: 0, commission_3: 0 },
    },
    shop_statistics: {
      last_withdraw_money: paid.latest?.amount ?? '0.00',
      last_withdraw_time: paid.latest?.pay_time,
      withdraw_commission: paid.total,
      withdraw_num: paid.count,
      withdraw_check_commission: open.total,
      withdraw_check_num: open.count,
    },
    // an empty record arrives as a list
    merch: merchant ? { shop_id: merchant.shop_id, name: merchant.name } : [],
  }
}

/**
 * Takes the state first and returns the handler, so that four routes share one filter and differ
 * in nothing but the state.
 */
const listOf =
  (status: string) =>
  ({ shop, query }: Call) => {
    // Filters before rows gets the list, and keeps its order. Level ids are compared as text
    // because the query may bring '1' where the member holds 1.
    const found = shop.commissionWithdrawals.filter(one => {
      const member = memberEver(shop, one.member_id)!
      return (
        one.status === status &&
        (!text(query.type) || one.type === text(query.type)) &&
        (!text(query.level_id) || text(member.agent?.level_id) === text(query.level_id)) &&
        named(member, query) &&
        within(one.apply_time, query, 'apply_time')
      )
    })
    const page = rows(found, query)
    return { ...page, list: page.list.map(one => recordOf(shop, one)) }
  }

/**
 * Several entries of past share this object and the next; the seed copies their fields into a new
 * account for each payout.
 */
const alipay = { alipay: 'fenxiao@demo.test' }
const bank = { bank_name: '江南银行', bank_card: '6222021202018887654' }

/**
 * Who asked for which part of what was due to them. None went to a balance: the members’ ledgers have no entry for it.
 */
const past: [distributor: number, part: number, days: number, fields: Omit<PayoutFields, 'amount'>][] = [
  [0, 0.3, 18, { type: '1', status: '2' }],
  [1, 0.2, 15, { type: '2', status: '2', account: alipay }],
  [0, 0.1, 12, { type: '3', status: '-1', account: { bank_name: '江南银行', bank_card: '6222000' } }],
  [0, 0.1, 7, { type: '2', status: '1', account: alipay }],
  [2, 0.5, 6, { type: '3', status: '1', account: bank }],
  [1, 0.2, 4, { type: '0', status: '1' }],
  [0, 0.1, 3, { type: '0' }],
  [1, 0.1, 3, { type: '1' }],
  [2, 0.2, 2, { type: '2', account: alipay }],
  [1, 0.1, 2, { type: '3', account: bank }],
  [0, 0.1, 1, { type: '1' }],
]

/** How distributors get their commissions. */
export const commissionPayouts: Area = {
  seed(shop) {
    // Comes first because dueTo reads the list; while it is empty, due is the full amount from
    // finished orders.
    shop.commissionWithdrawals = []
    // The first number of each entry in past is a rank in this order, not an id: 0 is whoever has
    // the most due. The parts of one rank add up to 0.7 at most, so they stay within what is due,
    // apart from the minimum of one cent.
    const earners = distributorsOf(shop)
      .map(one => ({ one, due: dueTo(shop, one) }))
      .sort((a, b) => b.due - a.due)
    past.forEach(([at, part, days, fields], index) => {
      // With fewer distributors than ranks, or nothing due, the entry is skipped. The ids of the
      // others stay the same, as they come from index.
      const { one, due } = earners[at] ?? {}
      if (!one || !due) return
      // Calls askPayout directly, without the checks of withdrawCommission. 12345 cents due and a
      // part of 0.3 give 3703.5, rounded down to 37.03; a part below one cent is raised to 0.01.
      // The last entry belongs to the first merchant, if there is one, which keeps it out of the
      // head office's steps.
      askPayout(shop, shop.commissionWithdrawals, one.id, {
        id: 9701 + index,
        ...pastTimes(fields.status, daysAgo(days), daysAgo(days - 1)),
        ...fields,
        amount: money(Math.max(1, Math.floor(due * part)) / 100),
        account: { ...(fields.type !== '0' && { realname: one.realname }), ...fields.account },
        ...(index === past.length - 1 && { merch_id: shop.merchants[0]?.shop_id }),
      })
    })
  },

  routes: headOffice(
    [
      answers(commissionApplyListCheck, listOf('0')),
      answers(commissionApplyListRemit, listOf('1')),
      answers(commissionApplyListFinish, listOf('2')),
      answers(commissionApplyListInvalid, listOf('-1')),
      answers(commissionApplyDetail, ({ shop, query }) =>
        detailOf(shop, find(shop.commissionWithdrawals, query.id, '提现申请不存在')),
      ),
      ...payoutSteps(
        {
          check: commissionApplyCheck,
          refuse: commissionApplyRefuse,
          cancelCheck: commissionApplyCancelCheck,
          remit: commissionApplyRemit,
        },
        shop => shop.commissionWithdrawals.filter(({ merch_id }) => !merch_id),
        '分销佣金提现',
        (shop, id) => dueTo(shop, { id }, ['2']),
      ),
    ],
    '分销管理',
  ),
}
