/*
 * Carries a red envelope activity from defaults through editing to sending. newActivity or
 * readActivity makes the form, the cell builders describe how its parts are edited, activityFault
 * names the first gap, and sentActivity prepares the copy to send. For an activity that has begun,
 * keepSeen puts the locked values back. The `locked` marks in ruleCells therefore serve two ends:
 * they go out with the cells and they tell keepSeen what to restore.
 */
import { envelopeKind } from '@/api/bonuspacket'
import type { EnvelopeChoices, EnvelopeRules, RedEnvelopeActivity } from '@/api/bonuspacket'
import { cellOf } from '@/components/base/cells'
import type { CellList } from '@/components/base/cells'
import { format } from '@/utils/dates'
import { firstBroken } from '@/utils/codes'
import { is, isOne } from '@/utils/flags'

/**
 * One day in milliseconds. newActivity adds 1 and 31 of them to the same moment, which leaves 30
 * days between start and end.
 */
const day = 86400000

/**
 * Built anew on each call, so no two forms share a rules object. Count and limit are texts because
 * they are typed; readActivity turns the server's numbers into texts to match.
 */
const newRules = (): EnvelopeRules => ({
  type: 'bonuspacket',
  red_type: envelopeKind.lucky,
  red_count: '',
  red_limit: '',
  red_title: '',
  red_sub_title: '',
  red_button: '抢',
  share_switch: 1,
  wxapp_share_image_diy: 0,
  wxapp_share_image: '',
})

/** An activity that begins tomorrow and runs for a month. */
export const newActivity = (now = new Date()): RedEnvelopeActivity => ({
  id: '',
  title: `积分红包  ${format(now, 'yyyy-MM-dd')}`,
  start_time: format(new Date(now.getTime() + day)),
  end_time: format(new Date(now.getTime() + 31 * day)),
  weekdays: [1, 2, 3, 4, 5, 6, 7],
  time_interval: [['00:00', '23:59']],
  client_type: [],
  extra_data: { open_switch: 0, list: [] },
  rules: newRules(),
})

/** What a form holds before the activity that it edits has come. */
export const noActivity = (): RedEnvelopeActivity => ({ ...newActivity(), title: '', start_time: '', end_time: '' })

/** Of the record what the form is about, over the defaults; numbers that are typed stand as texts. */
export function readActivity({ rules, ...data }: object & { rules?: Partial<EnvelopeRules> }): RedEnvelopeActivity {
  // The record's rules go over the defaults, so a missing rule is filled in and one that this code
  // doesn't know is kept and sent back by sentActivity.
  const all = { ...newRules(), ...rules }
  // Serves twice: its keys decide which top-level fields of the record are let through, and its
  // blank title and times stay when the record lacks them, where newActivity would put in
  // tomorrow's date.
  const none = noActivity()
  return {
    ...none,
    ...Object.fromEntries(Object.entries(data).filter(([field]) => field in none)),
    rules: { ...all, red_count: String(all.red_count), red_limit: String(all.red_limit) },
  }
}

/**
 * The order of the keys matters: activityCells shows the chosen channels in this order, whatever
 * the order in which they were picked.
 */
const channels: Record<string, string> = {
  pc: 'PC',
  wap: 'H5',
  wechat: '微信公众号',
  wxapp: '微信小程序',
  baidu: '百度小程序',
  uapp: 'APP',
  dyapp: '抖音小程序',
}

/** The chosen ones without the picker's "all of them", which is no channel. */
export const channelsOf = ({ client_type }: Pick<RedEnvelopeActivity, 'client_type'>) =>
  Object.values(client_type ?? []).filter(Boolean)

/** What is sent of a form. */
export const sentActivity = (form: RedEnvelopeActivity): RedEnvelopeActivity => ({
  ...form,
  client_type: channelsOf(form),
  rules: { ...form.rules },
})

/** Those that this shop sells on. */
export const openChannels = ({ client_channel = {} }: EnvelopeChoices) =>
  Object.keys(client_channel).filter(key => isOne(client_channel[key]))

const kinds = [
  { id: envelopeKind.lucky, name: '拼手气' },
  { id: envelopeKind.fixed, name: '固定额度' },
]
/**
 * These ids are the values of wxapp_share_image_diy; with 1, activityFault also asks for a
 * picture.
 */
const pictures = [
  { id: 0, name: '默认' },
  { id: 1, name: '自定义' },
]

/**
 * Channels to choose from are those the server lists, and a key without a name in `channels`
 * appears under the key itself. A listed channel that isn't open goes into `off` but stays among
 * the choices, and `shown` still names it if it was chosen. With wxapp and pc chosen, `shown`
 * reads "PC/微信小程序".
 */
export function activityCells(form: RedEnvelopeActivity, choices: EnvelopeChoices, locked: boolean) {
  const keys = Object.keys(choices.client_channel ?? {})
  const chosen = channelsOf(form)
  const open = openChannels(choices)
  return [
    { title: '活动标题', field: 'title', input: 'text', max: 20, star: true, placeholder: '请填写活动标题(最多20字)' },
    { title: '活动开始时间', field: 'start_time', time: 'second', star: true, placeholder: '请选择时间', locked },
    { title: '活动结束时间', field: 'end_time', time: 'second', star: true, placeholder: '请选择时间' },
    {
      title: '活动渠道',
      field: 'client_type',
      choices: keys.map(id => ({ id, name: channels[id] ?? id })),
      multiple: true,
      off: keys.filter(key => !open.includes(key)),
      star: true,
      shown: Object.keys(channels)
        .filter(key => chosen.includes(key))
        .map(key => channels[key])
        .join('/'),
    },
  ] satisfies CellList<RedEnvelopeActivity>
}

/**
 * Cells marked with `locked` are also the fields that keepSeen restores, so adding or removing the
 * mark changes what can still be altered once an activity runs. The subtitle, the sharing switch
 * and the picture carry no mark.
 */
export function ruleCells({ rules }: RedEnvelopeActivity, locked: boolean) {
  // The same red_limit field means the total for a lucky envelope and the amount of each one
  // otherwise, hence the changing title.
  const lucky = is(rules.red_type, envelopeKind.lucky)
  return [
    { title: '红包类型', field: 'red_type', choices: kinds, locked },
    {
      title: '红包个数',
      field: 'red_count',
      input: 'decimal',
      unit: '个',
      star: true,
      placeholder: '请填写红包个数',
      locked,
    },
    {
      title: lucky ? '发放总额度' : '每个红包额度',
      field: 'red_limit',
      input: 'decimal',
      unit: '积分',
      star: true,
      placeholder: '请填写积分总额度',
      locked,
    },
    {
      title: '红包标题',
      field: 'red_title',
      input: 'text',
      max: 8,
      star: true,
      placeholder: '请填写红包标题(最多8字)',
      locked,
    },
    { title: '红包副标题', field: 'red_sub_title', input: 'text', max: 20, placeholder: '请填写红包副标题(最多20字)' },
    {
      title: '领取按钮名称',
      field: 'red_button',
      input: 'text',
      max: 4,
      star: true,
      placeholder: '请填写领取按钮名称(最多4字)',
      locked,
    },
    { title: '分享至好友领取', field: 'share_switch', switch: [1, 0] },
    { title: '小程序分享图片', field: 'wxapp_share_image_diy', choices: pictures, star: true },
    { title: '', slot: 'picture' },
  ] satisfies CellList<EnvelopeRules>
}

/** What people have seen of an activity since it began stays as they saw it. */
export function keepSeen(form: RedEnvelopeActivity, { start_time, rules }: RedEnvelopeActivity) {
  // The form is changed in place: the first argument is overwritten with values of the second. The
  // end time isn't touched, so it can still be moved.
  form.start_time = start_time
  // Passing true makes each lockable cell count as locked. The `in` test comes first because some
  // cells, such as the picture slot, have no such property.
  for (const cell of ruleCells(form, true))
    if ('locked' in cell && cell.locked) Object.assign(form.rules, { [cell.field]: rules[cell.field] })
}

/**
 * The switch lives in the nested extra_data and not on the activity, so that object is handed over
 * together with the cell.
 */
export const linkCells = ({ extra_data }: RedEnvelopeActivity) => [
  cellOf(extra_data, {
    title: '底部链接',
    field: 'open_switch',
    switch: [1, 0],
    notes: ['开启后，将使用系统预设值作为底部链接，修改/编辑请到PC后台进行。'],
  }),
]

/** What is still missing. */
export function activityFault(form: RedEnvelopeActivity) {
  // The order of the list is the order in which gaps are reported. The picture is tested by
  // length, which is 0 both for '' and for an emptied list.
  const { rules } = form
  // '0' needs its own test, since a text that isn't empty counts as true.
  const none = (typed: string) => !typed || typed === '0'
  return firstBroken([
    [!form.title, '请输入活动标题'],
    [!form.start_time, '请选择活动开始时间'],
    [!form.end_time, '请选择活动结束时间'],
    [!channelsOf(form).length, '请选择活动渠道'],
    [none(rules.red_count), '请填写红包个数'],
    [none(rules.red_limit), '请输入发放总额度'],
    [!rules.red_title, '请输入红包标题'],
    [!rules.red_button, '请输入领取按钮名称'],
    [isOne(rules.wxapp_share_image_diy) && !rules.wxapp_share_image?.length, '请选择小程序分享图片'],
  ])
}
