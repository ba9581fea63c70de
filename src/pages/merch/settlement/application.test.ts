// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { connect } from '@/api/endpoint'
import { merchApplySettlementInfo } from '@/api/merch-settlement'
import type { SettleableOrdersInfo } from '@/api/merch-settlement'
import {
  applyRequest,
  needsLegalName,
  orderFilter,
  orderQuery,
  payeeFault,
  payeeForm,
  readSettleable,
} from './application'

/**
 * Lacks only the name for a personal account; the cases below each add to it or empty one field.
 */
const bank = { withdraw_type: 1, bank_name: '江南银行', card_no: '6222' }

test.each<[object, string | undefined]>([
  [{}, '请选择结算方式'],
  [{ withdraw_type: 2 }, '请选择微信账号'],
  [{ withdraw_type: 2, member_id: 7 }, undefined],
  [{ withdraw_type: 1 }, '请选择银行'],
  [{ ...bank, card_no: '' }, '请输入银行卡号'],
  [bank, '请输入姓名'],
  [{ ...bank, name: '程立新' }, undefined],
  [{ ...bank, card_type: 2 }, '请输入开户名称'],
  [{ ...bank, card_type: 2, name: '果然鲜' }, '请输入开户银行全称'],
  [{ withdraw_type: 3, alipay: 'a@b.c' }, '请输入姓名'],
  [{ withdraw_type: 3, name: '程立新' }, '请输入支付宝账号'],
])('a payee with %o: %s', (fields, fault) => {
  // The blank form supplies what a case leaves out, a personal card among it. With `false` the
  // legal name isn't asked for.
  expect(payeeFault({ ...payeeForm(), ...fields }, false)).toBe(fault)
})

test('a large payout to a wallet needs the legal name', () => {
  const wallet = { ...payeeForm(), withdraw_type: 2, member_id: 7 }
  // The limit itself counts: 2000.00 needs the name and 1999.99 doesn't.
  expect(['1999.99', '2000.00'].map(sum => needsLegalName(wallet, sum, '2'))).toEqual([false, true])
  // Under another advance type even 5000 needs no legal name.
  expect(needsLegalName(wallet, 5000, 1)).toBe(false)
  expect(payeeFault(wallet, true)).toBe('请输入收款账户的真实姓名')
})

test('each kind asks and applies in its own way', () => {
  const filter = { ...orderFilter(), time1: '2026-12-01', time_search: 'week' as const }
  // An end that wasn't chosen is still sent, as empty text.
  expect(orderQuery('timing', filter)).toEqual({
    page: 1,
    time_goods: 1,
    time_search: 'week',
    'time[0]': '2026-12-01',
    'time[1]': '',
  })
  expect(orderQuery('credit', filter)).toMatchObject({ type: 2, pagesize: 100, time1: '2026-12-01' })

  // For `timing` the sums and ids lie beside `data`, which stays empty.
  const uses: SettleableOrdersInfo = { data: {}, money_all: '50.40', times_all: 3, id_all: [1, 2], id_all_send: [8, 9] }
  // One total, 50.40, fills all four sums, and the ids become text joined by commas.
  expect(applyRequest('timing', readSettleable('timing', uses), payeeForm())).toEqual({
    apply_type: payeeForm(),
    ids: '1,2',
    id_all_send: '8,9',
    withdraw_order_type: 3,
    ...{ expected_withdraw: '50.40', can_withdraw: '50.40', pay_price: '50.40', money_all: '50.40' },
    ...{ withdraw_rate: 0, cate_price: 0, times_all: 3 },
  })
  // For goods the sums differ from each other, so a mix-up of the fields would show.
  const price_package = { expected_withdraw: '9.00', can_withdraw: '8.55', withdraw_rate: '5' }
  const orders = { data: { order_ids: [5, 6], price_package } }
  const request = applyRequest('goods', readSettleable('goods', orders), payeeForm())
  expect(request).toMatchObject({ ids: '5,6', withdraw_order_type: 1, ...price_package })
  // An empty list in place of the prices means there are none, and the sum falls back to 0.
  expect(readSettleable('goods', { data: { price_package: [] } })).toMatchObject({ sum: 0, prices: undefined })
})

// The ids come as objects with numbered keys, which have no `join`. They must be lists before
// `applyRequest` gets them, so this test goes through the API call instead of calling
// `readSettleable` on the raw data.
test.each([
  ['goods', { data: { order_ids: { 1: 5, 3: 6 }, price_package: { expected_withdraw: '9.00' } } }, '5,6', '9.00'],
  ['timing', { data: {}, money_all: '50.40', id_all: { 2: 1, 4: 2 } }, '1,2', '50.40'],
] as const)('%s with gaps in the numbering of their ids are settled', async (kind, sent, ids, expected_withdraw) => {
  connect({
    // Answers with a copy, so that nothing done to the reply can change the case itself.
    request: () => Promise.resolve({ error: 0, ...structuredClone(sent) }),
    isQuiet: () => true,
    say: () => {},
  })
  const reply = await merchApplySettlementInfo()
  expect(reply.error).toBe(0)
  const request = applyRequest(kind, readSettleable(kind, reply as SettleableOrdersInfo), payeeForm())
  expect(request).toMatchObject({ ids, expected_withdraw })
})
