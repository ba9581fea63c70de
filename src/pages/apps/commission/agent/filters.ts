/*
 * Builds the filter form of two lists of distributors and turns its values into a query.
 * `noAgentFilters` gives the empty values, `agentCells` the cells that edit them, and `agentQuery`
 * what is sent. The field names have to agree in all three, or a cell changes a value that never
 * reaches the query.
 */
import { CommissionAgentStatus } from '@/api/commission'
import type { FilterCell, FilterChoice, FilterValues } from '@/components/base/filters'

/** Approved distributors, or those who want to be. */
export type AgentKind = 'list' | 'check'

/** So many orders at least; 0 stands for none. */
const OrderCountThreshold: FilterChoice[] = [0, 1, 2, 3, 4, 5, 10, 15, 20, 30, 50].map(count => ({
  id: String(count),
  name: count ? `${count}+` : '0',
}))

const blacklist: FilterChoice[] = [
  { id: '', name: '全部' },
  { id: 'yes', name: '是' },
  { id: 'no', name: '否' },
]

/**
 * Each call makes a new object, so changing one form leaves the next empty one as it is.
 */
export const noAgentFilters = (): FilterValues => ({
  level_id: '',
  'create_time[0]': '',
  'create_time[1]': '',
  'apply_time[0]': '',
  'apply_time[1]': '',
  order_num: '',
  commission_order: '',
  is_black: '',
})

const days = (title: string, field: string): FilterCell => ({
  title,
  from: `${field}[0]`,
  until: `${field}[1]`,
  of: 'date',
})
const threshold = (title: string, field: string): FilterCell => ({
  title,
  field,
  choices: OrderCountThreshold,
  all: true,
})

/**
 * Only the middle cells differ by list; the level cell keeps its field and changes just its title.
 */
export function agentCells(kind: AgentKind, levels: FilterChoice[]): FilterCell[] {
  const own =
    kind === 'list'
      ? [days('成为分销商时间', 'apply_time'), threshold('分销订单', 'commission_order')]
      : [days('注册时间', 'create_time'), days('申请时间', 'apply_time'), threshold('成交次数', 'order_num')]
  return [
    {
      title: kind === 'list' ? '分销商等级' : '会员等级',
      field: 'level_id',
      choices: levels,
      all: true,
      search: true,
    },
    ...own,
    { title: '黑名单', field: 'is_black', choices: blacklist },
  ]
}

/** What a list asks for: the server tells "no" only as a text. */
export function agentQuery(kind: AgentKind, { order_num, commission_order, is_black, ...filters }: FilterValues) {
  // An empty or unknown choice finds no entry and is sent as '', so 'yes' gives 1, 'no' gives '0'
  // and '' stays ''.
  const black = { yes: 1, no: '0' }[String(is_black)] ?? ''
  return kind === 'list'
    ? { ...filters, status: CommissionAgentStatus.approved, is_black: black, commission_order }
    : { ...filters, status: CommissionAgentStatus.waiting, is_black: black, order_num }
}
