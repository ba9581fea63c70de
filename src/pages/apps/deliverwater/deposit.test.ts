// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { Action } from '@/components/base/ActionBar.vue'
import { storePermissions } from '@/utils/access'
import { collectionFault, depositActions, refundRows, timeText } from './deposit'

/**
 * Every step opens nothing, since only its text is compared.
 */
const step = (text: string): Action => ({ text, open: () => {} })
/**
 * There is no `take` here, as a page may leave steps out; the gap it makes in state 1 is filtered
 * away before the texts are joined.
 */
const steps = {
  look: step('查看'),
  agree: step('同意'),
  collect: step('已取桶'),
  refuse: step('拒绝'),
  byHand: step('手动处理'),
  pay: step('打款'),
}

// States come as numbers and as texts because replies may hold either. An unknown or empty state
// still offers the look.
test.each([
  [0, '查看 同意 拒绝', '查看'],
  ['1', '查看 已取桶 拒绝', '查看 已取桶'],
  [4, '查看 手动处理 打款', '查看'],
  ['2', '查看', '查看'],
  [3, '查看', '查看'],
  [-1, '查看', '查看'],
  ['', '查看', '查看'],
])('an application in state %s offers %s, and to who may not refund %s', (status, ...offers) => {
  // The permissions have to be stored before `depositActions` runs, as it reads them on each call.
  // `[true, false]` gives the texts in the same order as the last two columns of a row.
  const texts = [true, false].map(refunds => {
    storePermissions({ user_perms: { order_manage: true, 'order_close-and-refund': refunds } })
    const actions = depositActions({ status }, steps).filter(action => !!action)
    return actions.map(({ text }) => text).join(' ')
  })
  expect(texts).toEqual(offers)
})

const tooMany = '实际取桶数的数量不得大于申请数'
const noSum = '请输入正确的退款金额'
test.each([
  ['10', '300.00', undefined],
  ['', '0', undefined],
  // numbers, not texts: "9" is not above "10"
  ['9', '240', undefined],
  ['11', '300', tooMany],
  ['8', '', noSum],
  ['8', '-5', noSum],
  ['8', '24o', noSum],
])('%s collected buckets and %s yuan', (final_bucket_count, final_price, fault) => {
  expect(collectionFault({ bucket_count: '10' }, { final_bucket_count, final_price })).toBe(fault)
})

test.each([
  ['0', '2', '退款姓名： 支付宝账号：', '申请时间：5'],
  ['1', '2', '', '审核时间：1'],
  ['4', '3', '退款姓名： 银行名称： 银行账户：', '取桶时间：2'],
  [3, 0, '', '打款时间：3'],
  ['-1', '3', '取消原因：', '取消时间：4'],
])('state %s and way %s tell the account and the time', (status, type, labels, time) => {
  // Each time has a digit of its own, so the expected text proves which field was picked.
  const times = { check_time: '1', retrieve_bucket_time: '2', pay_time: '3', refuse_time: '4', apply_time: '5' }
  const record = { id: 1, status, type, alipay: 'a', bank_card: 'b', deny_remark: 'c', ...times }
  const shown = refundRows(record).flatMap(row => (row ? [row.label] : []))
  // The first five labels are the same for every record: four from `appliedRows` and the way of
  // refund. What is left depends on state and way.
  expect(shown.slice(5).join(' ')).toBe(labels)
  expect(timeText(record)).toBe(time)
})
