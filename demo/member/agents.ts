import {
  memberAgentChangeStatus,
  memberAgentDelete,
  memberCommissionChangeLevel,
  memberCommissionChangeUpgrade,
  memberSetCommission,
} from '../../src/api/member-detail'
import { CommissionAgentStatus, commissionChangeParent } from '../../src/api/commission'
import type { AgentRecord } from '../../src/api/member-detail'
import type { Order } from '../order/order'
import { counts, hasEnded, keptCents } from '../order/refund-money'
import { moment, money, sum } from '../random'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import { nameIn } from './choices'
import type { Agent, Member } from './member'

declare module '../order/order' {
  interface Order {
    /** who earns with it: the distributor above its buyer on that day; 0 is nobody */
    agent_id: number
  }
}

export const share = 0.05

/** The distributor who has brought a buyer. */
export function sellerOf({ members }: Shop, buyer?: Member): number {
  const above = buyer?.agent_id ? members.find(({ id }) => id === buyer.agent_id) : undefined
  return above?.agent?.status === CommissionAgentStatus.approved ? above.id : 0
}

/** What whoever brought the buyer gets for an order, in cents. */
export const commissionOf = (order: Order) => (order.agent_id ? Math.round(keptCents(order) * share) : 0)

/** What a distributor has earned with the orders of those they brought, in cents; what is open can't be asked for. */
export function earningsOf(shop: Shop, { id }: Pick<Member, 'id'>) {
  const orders = shop.orders.filter(one => one.agent_id === id && counts(one))
  const earned = (of: Order[]) => of.reduce((total, one) => total + commissionOf(one), 0)
  return { count: orders.length, total: earned(orders), waiting: earned(orders.filter(one => !hasEnded(one))) }
}

/** The members below one, level by level. */
export function below(shop: Shop, { id }: Member): Member[][] {
  const levels: Member[][] = []
  let above = new Set([id])
  for (let level = 0; level < 3; level++) {
    const found = shop.members.filter(member => member.agent_id && above.has(member.agent_id))
    above = new Set(found.map(member => member.id))
    levels.push(found)
  }
  return levels
}

/** Whether one is the other, or stands anywhere below. */
export function isBelow(shop: Shop, one: Member, other: Member): boolean {
  const parent = shop.members.find(({ id }) => id === one.agent_id)
  return one === other || (!!parent && isBelow(shop, parent, other))
}

/** A form that the applicant filled in. */
const applied = (title: string, value: string) => [{ id: 1, type: 'text', title, value }]

/** One who sells for the shop, or wants to; of others only who brought them. */
export function agentRecord(shop: Shop, member: Member): AgentRecord | undefined {
  const { agent, agent_id = 0 } = member
  const parent = shop.members.find(one => one.id === agent_id)
  const above = parent && { agent_id, agent_nickname: parent.nickname }
  if (!agent) return above
  const record: AgentRecord = {
    ...above,
    status: agent.status === 0 ? '0' : agent.status,
    apply_time: agent.apply_time,
    apply_from: applied('申请理由', '小区里有三百多位邻居，想做团长'),
    is_poster_apply: agent.poster ? 1 : 0,
    ...(agent.poster && { poster_apply_data: applied('海报来源', '滨江店门口海报') }),
    from: applied('擅长渠道', '微信群'),
  }
  if (agent.status !== CommissionAgentStatus.approved) return record

  const levels = below(shop, member)
  const { count, total, waiting } = earningsOf(shop, member)
  const paid = shop.commissionWithdrawals.filter(({ member_id, status }) => member_id === member.id && status === '2')
  const [one, two, three] = levels as [Member[], Member[], Member[]]
  const agents = (list: Member[]) => list.filter(({ agent }) => agent?.status === CommissionAgentStatus.approved).length
  return {
    ...record,
    level_id: agent.level_id,
    level_name: nameIn(shop.agentLevels, agent.level_id),
    commission_total: money(total / 100),
    commission_pay: sum(paid.map(({ amount }) => amount)),
    wait_recorded: money(waiting / 100),
    commission_order: count,
    become_time: agent.become_time,
    not_auto_update: agent.not_auto_update,
    commission_child: levels.flat().length,
    open_level: levels.length,
    level1_num: one.length,
    level1_agent_num: agents(one),
    level2_num: two.length,
    level2_agent_num: agents(two),
    level3_num: three.length,
    level3_agent_num: agents(three),
  }
}

/** The agent that a call names, as long as nobody else has changed what it is. */
function agentOf({ shop, query }: Call, ...statuses: number[]): Agent {
  const { agent } = find(shop.members, query.member_id, '会员不存在或已被删除')
  return agent && statuses.includes(agent.status) ? agent : refuse('该会员的分销状态已变更，请刷新后查看')
}

export const memberAgents: Area = {
  routes: [
    answers(memberSetCommission, ({ shop, query }) => {
      const member = find(shop.members, query.member_id, '会员不存在或已被删除')
      if (member.agent) refuse('该会员已经是分销商或已提交申请')
      if (member.is_black) refuse('黑名单会员不能成为分销商')
      const time = moment()
      member.agent = { status: 1, level_id: 1, apply_time: time, become_time: time, not_auto_update: 0 }
    }),

    /** 1 approves an application, -1 refuses it, 0 takes the approval back. */
    answers(memberAgentChangeStatus, call => {
      const status = number(call.query.status, NaN)
      if (![1, 0, -1].includes(status)) refuse('审核状态不正确')
      Object.assign(agentOf(call, status ? 0 : 1), { status, become_time: status === 1 ? moment() : '' })
    }),

    /** Nobody stands above themselves: neither as the member nor as one of those below. */
    answers(commissionChangeParent, ({ shop, query }) => {
      const member = find(shop.members, query.member_id, '会员不存在或已被删除')
      if (!number(query.agent_id)) return void (member.agent_id = 0)
      const above = find(shop.members, query.agent_id, '分销商不存在或已被删除')
      if (above.agent?.status !== CommissionAgentStatus.approved) refuse('该会员不是分销商，请重新选择')
      if (isBelow(shop, above, member)) refuse('不能选择会员本人或其下级作为上级分销商')
      member.agent_id = above.id
    }),

    /** Those below keep their customers and have nobody above them any more. */
    answers(memberAgentDelete, call => {
      agentOf(call, 1, 0, -1)
      const member = find(call.shop.members, call.query.member_id)
      delete member.agent
      for (const one of call.shop.members) if (one.agent_id === member.id) one.agent_id = 0
    }),

    answers(memberCommissionChangeLevel, call => {
      agentOf(call, 1).level_id = Number(find(call.shop.agentLevels, call.query.level_id, '分销等级不存在').id)
    }),

    answers(memberCommissionChangeUpgrade, call => {
      if (!['0', '1'].includes(text(call.query.not_auto_update))) refuse('自动升级的设置不正确')
      agentOf(call, 1).not_auto_update = Number(call.query.not_auto_update)
    }),
  ],
}
