/*
 * Checks which rows a withdrawal shows for its state and its payout type, and how known and
 * missing figures of the downline are written. The cases mix texts and numbers on purpose of
 * covering both forms of a status or type.
 */
import { expect, test } from 'vitest'
import type { RowList } from '@/components/base/InfoRows.vue'
import { applyRows, downlineRows, latestStep } from './rows'

/**
 * Rows whose condition failed are false in the list and are skipped here.
 */
const labels = (rows: RowList) => rows.flatMap(row => (row ? [row.label.replace('：', '')] : []))
const record = { id: 1, check_time: '10:00', pay_time: '11:00', refuse_time: '12:00', apply_time: '09:00' }

test.each([
  ['0', '申请时间', []],
  ['1', '审核时间', ['审核时间']],
  ['2', '打款时间', ['审核时间', '打款时间']],
  ['3', undefined, ['审核时间', '打款时间']],
  [-1, '无效时间', ['无效时间']],
])('a withdrawal in state %s shows the times of its steps', (status, latest, steps) => {
  // For state 3 `latest` is undefined, and `&&` passes that on as the expected label.
  expect(latestStep({ ...record, status })?.label).toBe(latest && `${latest}：`)
  // The pattern leaves out 申请时间, which stands in every state; hence the empty list for '0'.
  const times = labels(applyRows({ ...record, status })).filter(label => /(审核|打款|无效)时间/.test(label))
  expect(times).toEqual(steps)
})

test.each([
  ['0', []],
  ['1', ['姓名']],
  ['2', ['提现账号', '姓名']],
  [3, ['姓名', '银行名称', '银行账号']],
])('a payout of type %s shows the account that it goes to', (type, account) => {
  const rows = labels(applyRows({ ...record, type }))
  // The account rows are those after 提现方式, so their order counts too.
  expect(rows.slice(rows.indexOf('提现方式') + 1)).toEqual(account)
})

test('each level has its own people and rate, and what is not known is no 0', () => {
  const shown = (agent: object) => downlineRows({ apply: record, agent }).flatMap(row => (row ? [row.value] : []))
  const commission_level = { commission_1: 5, commission_2: '2.5', commission_3: 1 }
  expect(shown({ child_level_count: { 1: 7, 2: 4, 3: 2 }, commission_level }).slice(2)).toEqual([
    '7人 / 5%',
    '4人 / 2.5%',
    '2人 / 1%',
  ])
  // Without `child_level_count` and `commission_level` each figure is a dash, not 0.
  expect(shown({})).toEqual([undefined, '-人', '-人 / -%', '-人 / -%', '-人 / -%'])
})
