// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { MerchApplicationRecord, MerchSettings } from '@/api/merch'
import { admissionFault, readApplication, savedApplication } from './application'
import { deductions } from './deductions'
import type { SettingsContext } from './deductions'
import { savedRecord, settingsForm, settingsSections } from './settings'

/**
 * The base each case starts from; a case names just what differs.
 */
const context: SettingsContext = { host: 'detail', hasApp: () => true, flows: true }
/**
 * Mixes the shapes a server may send on purpose: `withdraw_bank` is the string '1' beside a
 * numeric `withdraw_wechat`, and the banks come as JSON text.
 */
const record = (change: Partial<MerchApplicationRecord> = {}): MerchApplicationRecord => ({
  id: 3,
  name: '花店',
  contact_name: '',
  contact_tel: '',
  check_status: 1,
  create_time: '',
  settle_type: 0,
  merch_hide_info: { type: 2, info: 0, address: 0, phone: 1, license: 0, brand: 0, certificate: 1, time: 0 },
  withdraw_wechat: 0,
  withdraw_bank: '1',
  withdraw_banks: '[{"name":"江南银行"}]',
  ...change,
})

// Way 0 counts 15 deductions, but 11 in the `apply` host or without the apps. Numbers and strings
// must be read alike, and an unknown way such as 9 gives an empty list instead of failing.
test.each<[settle: number | string, change: Partial<SettingsContext>, items: number, first?: string]>([
  [0, {}, 15, '扣除分销佣金金额'],
  ['0', { host: 'apply' }, 11],
  [0, { hasApp: () => false }, 11],
  [1, {}, 3, '积分抵扣金额'],
  [4, {}, 3, '积分抵扣金额'],
  [2, {}, 3, '添加积分抵扣金额'],
  [3, {}, 7, '扣除分销佣金金额'],
  [3, { flows: false }, 0],
  [9, {}, 0],
])('settled by way %s under %o, %i deductions count', (type, change, items, first) => {
  // The change is spread last so that it overrides the base.
  const found = deductions(type, { ...context, ...change })
  expect(found).toHaveLength(items)
  // The length is checked first, so a wrong count is reported before the first entry is read.
  if (first) expect(found[0]!.text).toBe(first)
})

test('the lists of the form go back into their flags, and everything else as it came', () => {
  // `settle_regionalagency` belongs to neither list and must come through untouched.
  const form = settingsForm<MerchSettings & { name: string }>({ ...record(), settle_regionalagency: 1 })
  // Both '1' and 1 count as set, and `type` must not turn up among the hidden parts although it
  // lies in the same object.
  expect([form.hidden, form.paidBy]).toEqual([['phone', 'certificate'], ['withdraw_bank']])
  form.hidden = ['info']
  form.paidBy = ['withdraw_wechat']
  // Flags that are no longer in the lists must go to 0, not just new ones to 1. The banks are
  // saved as a real list, no longer as text.
  expect(savedRecord(form as never)).toMatchObject({
    name: '花店',
    settle_regionalagency: 1,
    merch_hide_info: { type: 2, info: 1, phone: 0, certificate: 0 },
    ...{ withdraw_wechat: 1, withdraw_bank: 0, withdraw_banks: [{ name: '江南银行' }] },
  })
  // Under type 1 the part flags aren't rewritten. `phone` is still 1 even though `hidden` is
  // empty, which also shows that the earlier save worked on a copy.
  form.record.merch_hide_info.type = 1
  form.hidden = []
  expect(savedRecord(form as never).merch_hide_info).toMatchObject({ type: 1, phone: 1 })
})

// 'no list' can't be parsed and so reads as no banks. `withdraw_type` 1 makes the payout rows
// appear, yet without a bank among the ways of payment the bank rows stay away.
test('a record that lacks most of its fields is drawn all the same', () => {
  const form = settingsForm({ settle_type: 1, withdraw_banks: 'no list', withdraw_type: 1 })
  const titles = settingsSections(form, context).flatMap(({ cells }) => cells.map(cell => cell && cell.title))
  expect(titles).toContain('抽成比例：')
  expect(titles).not.toContain('支持银行卡：')
})

// The rows fill in one missing thing after another, so they also fix the order in which faults are
// reported. A date of zeros counts as none, while `is_forever` or a plan makes the date
// unnecessary.
test.each<[change: Partial<MerchApplicationRecord>, fault?: string]>([
  [{}, '请填写账号'],
  [{ account: 'hua' }, '请填写登录密码'],
  [{ account: 'hua', password: 'x' }, '请选择到期时间'],
  [{ account: 'hua', password: 'x', expire_time: '0000-00-00 00:00:00' }, '请选择到期时间'],
  [{ account: 'hua', password: 'x', is_forever: 1 }, undefined],
  [{ account: 'hua', password: 'x', plan_id: 3 }, undefined],
  [{ account: 'hua', password: 'x', plan_id: 3, settle_type: 4 }, '请填写子商户特约商户号'],
  [
    { ...{ account: 'hua', password: 'x', plan_id: 3, settle_type: 4 }, special_merchant_account: '1' },
    '"抽成比例"请填写数字',
  ],
])('%o can be admitted unless: %s', (change, fault) => {
  // Only the last case has a special account, so only there is the percentage spoilt; elsewhere it
  // would hide the fault being tested.
  const percent = change.special_merchant_account ? '5%' : '5'
  const data = record({ settle_percent: percent, special_merchant_pro: '30.00', ...change })
  expect(admissionFault(readApplication({ error: 0, data }))).toBe(fault)
})

test('a plan that was bought fixes the time of service', () => {
  // Takes a record through reading and saving, changing nothing but the plan.
  const saved = (plan_id: number) =>
    savedApplication(readApplication({ error: 0, data: record({ plan_id, is_forever: 1 }) }))
  // Plan 0 means that none was bought, so the choice made by hand is kept.
  expect(saved(0)).toHaveProperty('is_forever')
  expect(saved(2)).not.toHaveProperty('is_forever')
  expect(saved(2)).not.toHaveProperty('expire_time')
})
