/*
 * Checks what the after-sale functions derive from a case's type, status and step: timeline,
 * texts, actions, refund hint, parcels and detail rows. The tables override a shared plain refund
 * that is open at step 1, so a row names just the fields that matter to it. Expected titles and
 * texts are literals, so rewording one of them means changing it here too.
 */
import { expect, test } from 'vitest'
import type { OrderRefund } from '@/api/order-refund'
import { caseParcels, caseRows, caseState, caseSteps } from './after-sale'

const refund = (fields: Partial<OrderRefund>) =>
  ({
    type: '1',
    type_name: '仅退款',
    status: '0',
    step: '1',
    step1_time: '2026-03-01 10:00:00',
    step2_time: '0000-00-00 00:00:00',
    goods_info: {},
    order_info: {},
    real_price: '30.00',
    ...fields,
  }) as OrderRefund

// The times column joins the first line of each step's content: '2 2' is split at its space, and a
// step without a time adds nothing. In the second row the last two steps share step2_time, hence
// '122', and a plain refund handled at step 2 counts as step 3, hence index 2.
test.each<[Partial<OrderRefund>, steps: string[], times: string, current: number, parcels: number]>([
  [{}, ['售后申请', '处理售后申请', '售后完成'], '1', 0, 0],
  [{ status: '1', step: '2', step2_time: '2 2' }, ['售后申请', '处理售后申请', '售后完成'], '122', 2, 0],
  [{ type: '2', status: '-1' }, ['售后申请', '处理售后申请', '售后完成'], '1', 1, 0],
  [
    { type: '2', status: '-1', step: '3', step2_time: '2 2', step3_saler_time: '3 3' },
    ['售后申请', '处理售后申请', '售后完成'],
    '123',
    3,
    1,
  ],
  [
    { type: '3', status: '5', step: '4', step2_time: '2 2', step3_time: '3 3', step4_time: '4 4', finish_time: '5 5' },
    ['售后申请', '处理售后申请', '客户退回物品', '商家换新发货', '售后完成'],
    '1234',
    3,
    2,
  ],
])('the way of %j', (fields, steps, times, current, parcels) => {
  const progress = caseSteps(refund({ step1_time: '1 1', ...fields }))
  expect(progress.steps.map(step => step.title)).toEqual(steps)
  expect(progress.steps.map(step => step.content?.split('\n')[0]).join('')).toBe(times)
  expect(progress.active).toBe(current)
  expect(caseParcels(refund(fields))).toHaveLength(parcels)
})

// An absent mode or refusal means that staff have no such button. The last row has status 4 at
// step 2, while that state counts at step 3 only, so its text is empty.
test.each<[Partial<OrderRefund>, text: string, agree?: number, refuse?: string]>([
  [{}, '等待商家处理', 1, '拒绝售后申请'],
  [{ status: '-1' }, '商家拒绝仅退款申请'],
  [{ type: '2' }, '等待商家处理', 2, '拒绝售后申请'],
  [{ type: '2', status: '3', step: '2' }, '已同意退货申请，等待买家处理。', 1],
  [{ type: '2', status: '3', step: '2', is_carrier_order: 1 }, '已同意退货申请，等待买家处理。'],
  [{ type: '2', status: '4', step: '3', is_carrier_order: 1 }, '买家已退货', 1, '拒绝确认收货'],
  [{ type: '3', status: '4', step: '3' }, '买家已退货', 3, '拒绝确认收货'],
  [{ type: '3', status: '4', step: '3', is_carrier_order: 1 }, '买家已退货'],
  [{ type: '3', status: '4', step: '2' }, ''],
])('what staff read and do in %j', (fields, text, mode, refuse) => {
  const state = caseState(refund(fields))
  expect([state.text, state.agree?.mode, state.refuse]).toEqual([text, mode, refuse])
})

// One entry in all_goods_info is enough to drop the '+5.00', and '0.00' counts as no freight.
test.each<[Partial<OrderRefund>, string]>([
  [{ dispatch_price: '5.00' }, '实际退款金额：30.00+5.00元 (5.00为运费退款)'],
  [{ dispatch_price: '5.00', all_goods_info: [{} as never] }, '实际退款金额：30.00元 (5.00为运费退款)'],
  [{ dispatch_price: '0.00' }, '实际退款金额：30.00元'],
])('what was refunded with %j', (fields, told) => {
  expect(caseState(refund({ status: '1', step: '2', ...fields })).hint.join('')).toBe(told)
})

test('gift packages show their fee, orders of the video shop their number there', () => {
  // Rows whose condition fails are false and have no label, so they are filtered out before the
  // mapping.
  const labels = (fields: Partial<OrderRefund>) =>
    caseRows(refund(fields))
      .filter(row => !!row)
      .map(row => row.label)
  expect(labels({ goods_info: { goods_type: 13 } as never })).toContain('服务费：')
  expect(labels({ order_info: { order_type: '30' } as never })).toContain('视频号售后编号：')
  expect(labels({})).not.toContain('服务费：')
})
