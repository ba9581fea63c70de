import type { Named } from '@/api/goods-form'
import type { Application } from '@/api/rights'
import type { FilterCell, FilterValues } from '@/components/base/filters'
import { sameId } from '@/utils/flags'

/** Where members come from, by the code `come_from`, and the application that a channel needs to be offered. */
const channels: [code: string, name: string, app?: Application][] = [
  ['wechat', '微信公众号', 'channel_wechat'],
  ['wxapp', '微信小程序', 'channel_wxapp'],
  ['wap', 'H5', 'channel_wap'],
  ['pc', 'PC', 'pc'],
  ['import', '手动导入'],
  ['checkstand', '收银台', 'checkstand'],
  ['baidu', '百度小程序', 'channel_baidu'],
  ['uapp', 'APP', 'channel_uapp'],
  ['pospal', '银豹', 'pospal'],
  ['manual', '手动创建'],
  ['dyapp', '抖音小程序', 'channel_dyapp'],
]

/** The channels of the shop. The chosen one stays, whatever the shop has switched off since. */
export const channelChoices = (hasApp: (app: Application) => boolean, chosen?: unknown) =>
  channels.filter(([code, , app]) => !app || hasApp(app) || sameId(code, chosen)).map(([id, name]) => ({ id, name }))

const ranges: [title: string, stem: string, of: 'date' | 'number'][] = [
  ['注册时间', 'create_time', 'date'],
  ['上次消费时间', 'last_pay', 'date'],
  ['上次访问时间', 'last_login', 'date'],
  ['成交次数', 'buy_count', 'number'],
]

/** The query's own names; the list has no filter for the last two spans. */
const bounds = [...ranges.map(([, stem]) => stem), 'balance', 'credit'].flatMap(stem => [`${stem}[0]`, `${stem}[1]`])

export const noFilters = (): FilterValues =>
  Object.fromEntries(['level_id', 'come_from', 'tag_id', ...bounds].map(field => [field, '']))

export interface FilterLists {
  levels: Named[]
  tags: Named[]
  channels: Named[]
}

export const filterCells = ({ levels, tags, channels }: FilterLists): FilterCell[] => [
  { title: '会员等级', field: 'level_id', choices: levels, all: true, search: true },
  { title: '来源渠道', field: 'come_from', choices: channels, all: true, sheetTitle: '渠道' },
  { title: '会员标签', field: 'tag_id', choices: tags, all: true },
  ...ranges.map(([title, stem, of]): FilterCell => ({ title, from: `${stem}[0]`, until: `${stem}[1]`, of })),
]

/** For whom the list is opened: some pages can use certain members only. */
export interface Wanted {
  type: string
  bindWechat: string
}

export const memberQuery = (keywords: string, filters: FilterValues, { type, bindWechat }: Wanted) => ({
  ...filters,
  keywords,
  type,
  bind_wechat: bindWechat || 0,
  name: type === 'merch_withdraw_selector' ? keywords : '',
})
