import { CommissionAgentStatus } from '@/api/commission'
import type { Scalar } from '@/api/endpoint'
import { memberAgentChangeStatus, memberAgentDelete } from '@/api/member-detail'
import type { AgentRecord, FormAnswers } from '@/api/member-detail'
import type { RowList } from '@/components/base/InfoRows.vue'
import { is, isOn } from '@/utils/flags'
import { payAmount } from '@/utils/money'
import type { Act } from './actions'

/**
 * What a member is to the shop as one who sells for it. The server tells an application from no distributor only by
 * the kind of its code: the text "0" is an application, the number 0 none.
 */
export function agentState({ status }: AgentRecord): 'none' | 'agent' | 'applied' | 'refused' {
  if (status === undefined || status === null || status === '' || status === 0) return 'none'
  if (status === '0') return 'applied'
  return is(status, CommissionAgentStatus.approved) ? 'agent' : 'refused'
}

export interface AgentLinks {
  level: () => unknown
  upgrade: () => unknown
  /** absent where the one above can't be changed */
  parent?: () => unknown
}

/** The members below on each level that counts, and the distributors among them. */
function levelRows(agent: AgentRecord): RowList {
  const levels: [label: string, members: unknown, agents: unknown][] = [
    ['一级：', agent.level1_num, agent.level1_agent_num],
    ['二级：', agent.level2_num, agent.level2_agent_num],
    ['三级：', agent.level3_num, agent.level3_agent_num],
  ]
  return levels
    .slice(0, Number(agent.open_level ?? 0))
    .map(([label, members, agents]) => ({ label, value: `${members ?? 0}人（分销商:${agents ?? 0}人）` }))
}

export function agentRows(agent: AgentRecord, { level, upgrade, parent }: AgentLinks): RowList {
  if (agentState(agent) !== 'agent')
    return [
      { label: '申请时间', value: agent.apply_time, empty: '-' },
      { label: '上级分销商', value: agent.agent_nickname, empty: '-' },
    ]
  return [
    { label: '分销等级', value: agent.level_name, empty: '-', onTap: level },
    { label: '累计佣金', value: payAmount(agent.commission_total) },
    { label: '已提现佣金', value: payAmount(agent.commission_pay) },
    { label: '待入账佣金', value: payAmount(agent.wait_recorded) },
    { label: '分销订单', value: agent.commission_order, empty: '-' },
    { label: '上级分销商', value: agent.agent_nickname, empty: '-', onTap: parent },
    { label: '成为分销商时间', value: agent.become_time, empty: '-' },
    { label: '自动升级', value: isOn(agent.not_auto_update) ? '禁用' : '启用', onTap: upgrade },
    { label: '分销下级', value: `${agent.commission_child ?? 0}人` },
    ...levelRows(agent),
  ]
}

const hasAnswers = (answers?: FormAnswers) => !!answers && Object.keys(answers).length > 0

/** What the member has filled in on the way. */
export function agentForms(agent: AgentRecord): { title: string; answers: FormAnswers }[] {
  const forms: [title: string, answers: FormAnswers | undefined, shown: boolean][] = [
    ['扫码申请资料', agent.poster_apply_data, isOn(agent.is_poster_apply)],
    ['申请资料', agent.apply_from, hasAnswers(agent.apply_from)],
    ['分销表单', agent.from, hasAnswers(agent.from)],
  ]
  return forms.filter(([, , shown]) => shown).map(([title, answers = []]) => ({ title, answers }))
}

/** The end of a distributor is the end of a captain too, where the shop has captains. */
const captains = ' 注:此操作会同时解除该会员的队长资格，请慎重操作。'

export function agentActs(agent: AgentRecord, member_id: Scalar, hasCaptains: boolean) {
  const note = hasCaptains ? captains : ''
  const state = agentState(agent)
  const acts: (Act & { title: string; shown: boolean })[] = [
    {
      title: '删除',
      danger: true,
      shown: true,
      ask: `您确定要删除分销商吗?${note}`,
      send: () => memberAgentDelete({ member_id }),
    },
    {
      title: '取消审核',
      danger: true,
      shown: state === 'agent',
      ask: `您确定要取消审核吗?${note}`,
      send: () => memberAgentChangeStatus({ member_id, status: 0 }),
    },
    {
      title: '审核通过',
      shown: state === 'applied',
      ask: '您确定要通过审核吗?',
      send: () => memberAgentChangeStatus({ member_id, status: 1 }),
    },
  ]
  return acts.filter(act => act.shown)
}
