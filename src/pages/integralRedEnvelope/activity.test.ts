// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { activityCells, activityFault, newActivity, readActivity } from './activity'

/**
 * Months count from 0 in the Date constructor, so 4 is May. The fields set here are the ones that
 * newActivity leaves blank and activityFault requires.
 */
const full = () => {
  const form = newActivity(new Date(2024, 4, 1, 9, 5, 3))
  Object.assign(form.rules, { red_count: '100', red_limit: '5000', red_title: '积分雨' })
  form.client_type = ['wap']
  return form
}

// The end is counted from now, not from the start: 31 days after 1 May is 1 June, thirty days
// after the start on 2 May.
test('a new activity begins tomorrow at this time of day and runs for thirty days', () => {
  expect(full()).toMatchObject({
    title: '积分红包  2024-05-01',
    start_time: '2024-05-02 09:05:03',
    end_time: '2024-06-01 09:05:03',
    rules: { red_type: 1, red_button: '抢', share_switch: 1 },
  })
  expect(activityFault(full())).toBeUndefined()
})

// Each change mutates its own fresh form. A count of '0' and a channel list holding only '' are
// both treated as nothing entered.
test.each<[string, (form: ReturnType<typeof full>) => unknown]>([
  ['请输入活动标题', form => (form.title = '')],
  ['请选择活动渠道', form => (form.client_type = [''])],
  ['请填写红包个数', form => (form.rules.red_count = '0')],
  ['请输入发放总额度', form => (form.rules.red_limit = '')],
  ['请选择小程序分享图片', form => (form.rules.wxapp_share_image_diy = 1)],
  // a picture that was taken away again leaves a list
  ['请选择小程序分享图片', form => Object.assign(form.rules, { wxapp_share_image_diy: 1, wxapp_share_image: [] })],
])('%s', (text, change) => {
  const form = full()
  change(form)
  expect(activityFault(form)).toBe(text)
})

test('channels are named in their own order, and one that is closed stays as it is', () => {
  const form = { ...full(), client_type: ['wxapp', 'pc', ''] }
  // The channel cell is taken by its position, the fourth, so this line has to follow when
  // activityCells is reordered.
  const [, , , cell] = activityCells(form, { client_channel: { wxapp: 1, baidu: 0, pc: '1' } }, false)
  expect(cell).toMatchObject({ shown: 'PC/微信小程序', off: ['baidu'] })
})

// Top-level fields must be known to the form, while unknown rules such as `own` survive; the
// number 20 comes back as the text '20'.
test('an activity keeps what only the server knows of its rules, and nothing else', () => {
  const read = readActivity({ create_time: '2024-05-01', rules: { red_count: 20, own: 'x' } } as object)
  expect(read).not.toHaveProperty('create_time')
  expect(read.rules).toMatchObject({ red_count: '20', red_limit: '', own: 'x' })
  expect(read.weekdays).toHaveLength(7)
})
