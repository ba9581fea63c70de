/*
 * Lists the members who sell for the shop or have applied to, adds up their commissions for an
 * overview, and offers the distributors who can be set above a member. Seeding makes some members
 * distributors or applicants, links customers to a distributor and then writes that distributor on
 * the orders. The handlers work their figures out from the shop's members, orders and
 * commissionWithdrawals at each call, so no totals are stored that could go stale. For the two
 * lists, search filters and sorts plain members, and rowOf then builds rows for what is left.
 */
import {
  CommissionAgentStatus,
  commissionList,
  commissionListCheck,
  commissionOverview,
} from '../../src/api/commission'
import type { CommissionAgentRecord } from '../../src/api/commission'
import { below, earningsOf, isBelow, sellerOf } from '../member/agents'
import { nameIn } from '../member/choices'
import type { Agent, Member } from '../member/member'
import { named, payoutSums, within } from '../member/payouts'
import { headOffice } from '../merch/office'
import { counts, kept } from '../order/refund-money'
import { daysAgo, money, sum } from '../random'
import { answers, find, number, rows, text } from '../routes'
import type { Area, Params } from '../routes'
import type { Shop } from '../shop'

export type Distributor = Member & { agent: Agent }

/** Those who sell for the shop, or with status 0 want to. */
export const distributorsOf = ({ members }: Shop, status = 1) =>
  members.filter((one): one is Distributor => one.agent?.status === status)

/** Who has stood above the others, by their place among them; the first few have nobody but the shop's first one. */
const parents = [-1, -1, 0, 2, 0, 1]

/** Some more who sell for the shop or want to, and the customers they have brought. */
function recruit(shop: Shop) {
  // The shop needs an approved distributor by now: first is the parent of every recruit whose
  // place in parents finds nobody.
  const [first] = distributorsOf(shop)
  const fresh = shop.members.slice(36, 36 + parents.length)
  fresh.forEach((member, at) => {
    const apply_time = `${daysAgo(50 - at * 3)} 09:${20 + at}:00`
    const become_time = `${daysAgo(49 - at * 3)} 17:05:00`
    member.agent = { status: 1, level_id: (at % 2) + 1, apply_time, become_time, not_auto_update: 0 }
    // Index -1 finds nothing in fresh and falls back to first. Place 3 holds 2 and place 2 holds
    // 0, so first has fresh[0], fresh[2] and fresh[3] below, a chain of three levels, as many as
    // below() goes down.
    member.agent_id = (fresh[parents[at]!] ?? first!).id
  })
  shop.members.slice(42, 45).forEach((member, at) => {
    const apply_time = `${daysAgo(at + 1)} 1${at}:48:00`
    member.agent = { status: 0, level_id: 1, apply_time, become_time: '', not_auto_update: 0 }
  })
  // Runs after both loops, so that new distributors and applicants are not handed out as
  // customers.
  const free = shop.members.filter(one => !one.agent && !one.agent_id)
  // Members at even places stay without a distributor. The odd ones go round the recruits: with
  // six of them, place 1 gets fresh[0], place 11 gets fresh[5] and place 13 gets fresh[0] again.
  free.forEach((member, at) => at % 2 && (member.agent_id = fresh[(at >> 1) % fresh.length]!.id))
  const buyers = new Map(shop.members.map(member => [member.id, member]))
  // Has to follow the linking above, because sellerOf reads the buyer's agent_id. A buyer without
  // an approved distributor gives 0, and orders of merchants are left as they are.
  for (const order of shop.orders) if (!order.merch_id) order.agent_id = sellerOf(shop, buyers.get(order.member_id))
}

/** Approved ones are counted by the orders that they brought, applicants by their own. */
function figuresOf(shop: Shop, member: Distributor) {
  if (member.agent.status === CommissionAgentStatus.approved)
    return { count: earningsOf(shop, member).count, spent: '0.00' }
  const own = shop.orders.filter(one => one.member_id === member.id && counts(one))
  return { count: own.length, spent: sum(own.map(kept)) }
}

function rowOf(shop: Shop, member: Distributor): CommissionAgentRecord {
  const { id, avatar, nickname, realname, mobile, come_from, create_time, agent, agent_id } = member
  const { count, spent } = figuresOf(shop, member)
  // Three levels merged into one list: child_total counts plain customers too, child_agent_count
  // the approved distributors among them.
  const levels = below(shop, member).flat()
  const mine = shop.commissionWithdrawals.filter(one => one.member_id === id)
  return {
    ...{ id, member_id: id, avatar, nickname, realname, mobile, come_from, create_time },
    level_name: nameIn(shop.agentLevels, agent.level_id),
    status: agent.status,
    order_num: count,
    order_money: spent,
    apply_time: agent.apply_time,
    become_time: agent.become_time,
    commission_total: money(earningsOf(shop, member).total / 100),
    commission_pay: payoutSums(mine, '2').total,
    agent_nickname: shop.members.find(one => one.id === agent_id)?.nickname ?? '',
    child_total: levels.length,
    child_agent_count: levels.filter(one => one.agent?.status === CommissionAgentStatus.approved).length,
  }
}

/** 0 asks for those without an order, any other number for at least so many. */
function sold(shop: Shop, member: Distributor, threshold: unknown) {
  // A blank threshold filters nothing. With 3, a count of 3 stays and 2 goes; with 0, those with a
  // count of 0 stay.
  if (!text(threshold)) return true
  const { count } = figuresOf(shop, member)
  return number(threshold) ? count >= number(threshold) : !count
}

function search(shop: Shop, query: Params, status: number) {
  const { level_id, is_black, commission_order, order_num } = query
  // Approved distributors are filtered and sorted by the day they were approved, others by the day
  // they applied, since become_time is empty for applicants. The query calls the range apply_time
  // in both cases.
  const time = status === 1 ? 'become_time' : 'apply_time'
  // The filter gives a new array, so the sort leaves the order of shop.members alone. Times are
  // compared as text, the latest first.
  return distributorsOf(shop, status)
    .filter(
      one =>
        named(one, query) &&
        within(one.agent[time], query, 'apply_time') &&
        within(one.create_time, query, 'create_time') &&
        (!text(level_id) || text(one.agent.level_id) === text(level_id)) &&
        (!text(is_black) || text(one.is_black) === text(is_black)) &&
        sold(shop, one, status === 1 ? commission_order : order_num),
    )
    .sort((one, other) => other.agent[time].localeCompare(one.agent[time]))
}

/** Whoever a member can be given as parent, and nobody. */
function candidates(shop: Shop, query: Params): CommissionAgentRecord[] {
  const member = find(shop.members, query.member_id, '会员不存在或已被删除')
  // Leaves out the member and whoever stands below, as a parent from there would close a ring and
  // isBelow would climb it without end.
  const fit = search(shop, query, 1).filter(one => !isBelow(shop, one, member))
  // Its id 0 is what commissionChangeParent takes for no parent. A search by keywords drops this
  // row.
  const nobody = { id: 0, member_id: 0, nickname: '无上级分销商' }
  return [...(text(query.keywords).trim() ? [] : [nobody]), ...fit.map(one => rowOf(shop, one))]
}

/** Members who sell for the shop: what they have brought, and who stands above whom. */
export const distributors: Area = {
  seed(shop) {
    if (shop.apps.commission) recruit(shop)
  },

  routes: headOffice(
    [
      answers(commissionOverview, ({ shop }) => {
        const agents = distributorsOf(shop)
        // Serves three states of a payout: '0' waits for a check, '1' for the money, '2' is paid.
        const waiting = (status: string) => payoutSums(shop.commissionWithdrawals, status).total
        return {
          list: {
            commission_wait_check: waiting('0'),
            commission_wait_pay: waiting('1'),
            commission_total: money(agents.reduce((total, one) => total + earningsOf(shop, one).total, 0) / 100),
            commission_withdraw: waiting('2'),
            agent_total: agents.length,
            agent_wait_check: distributorsOf(shop, 0).length,
            member_total: shop.members.length,
            agent_proportion: money((agents.length / shop.members.length) * 100),
          },
        }
      }),

      answers(commissionList, ({ shop, query }) => {
        // With modify set, the same route answers with possible parents for query.member_id
        // instead of the list of distributors.
        if (number(query.modify)) return rows(candidates(shop, query), query)
        const page = rows(search(shop, query, 1), query)
        return { ...page, list: page.list.map(one => rowOf(shop, one)) }
      }),

      answers(commissionListCheck, ({ shop, query }) => {
        const page = rows(search(shop, query, number(query.status)), query)
        return { ...page, list: page.list.map(one => rowOf(shop, one)) }
      }),
    ],
    '分销管理',
  ),
}
