/*
 * Follows a shipment from the server's lines to the request. Lines become form lines with
 * shippingLine, change through takeCount and countLine, and are carried over to a newer reply by
 * renewLine; the later cases cover when a parcel counts as moved, what keeps it from leaving, and
 * what is sent. Weights get the most cases, because a weight may be due, sorted or typed, and each
 * holds for one number of units only.
 */
import { expect, test } from 'vitest'
import type { ShipFormReply, ShipLine } from '@/api/order-shipping'
import { same } from '@/utils/changes'
import {
  countLine,
  newSendForm,
  parcelParts,
  renewLine,
  shippingFault,
  shippingLine,
  shippingRequest,
  takeCount,
} from './shipping'
import type { ShippingLine } from './shipping'

const line: ShipLine = { id: 7, title: '', thumb: '', total: 5, can_send: 1, can_send_count: 5, type: 1 }
/**
 * Sold by weight at 0.5 a unit, so five units are due 2.5.
 */
const apples: ShipLine = { ...line, type: 18, weight: '0.5', unit: 'kg' }

// The state is ticked, blocked, most units, weight. In the case weighed before a refund, 1.1 was
// the weight of two units; only one can still go, so its weight is the 0.5 due.
test.each([
  ['what can be shipped is ticked', line, [true, false, 5, 0]],
  ['what can’t be shipped is blocked', { ...line, can_send: 0 }, [false, true, 5, 0]],
  ['sorting decides how much', { ...line, sortation_count: 3 }, [true, false, 3, 0]],
  ['nothing is sorted yet', { ...line, sortation_count: 0 }, [false, true, 0, 0]],
  ['a weight that is due', apples, [true, false, 5, 2.5]],
  ['refunded since it was sorted', { ...line, sortation_count: 5, can_send_count: 4 }, [true, false, 4, 0]],
  [
    'refunded since it was weighed',
    { ...apples, can_send_count: 1, sortation_count: 2, sortation_weight_count: '1.1' },
    [true, false, 1, 0.5],
  ],
  ['a weight from sorting', { ...apples, sortation_count: 2, sortation_weight_count: '1.1' }, [true, false, 2, 1.1]],
])('%s', (_, sent, state) => {
  const { _checked, _disabled, maxValue, real_weight } = shippingLine(sent)
  expect([_checked, _disabled, maxValue, real_weight]).toEqual(state)
})

// An empty field counts as 0 and so gets the fault for too few, while '两' is no number at all.
// Either way the count becomes 1.
test.each([
  ['2', { count: 2 }],
  ['', { count: 1, fault: '最少填写1' }],
  ['0', { count: 1, fault: '最少填写1' }],
  ['9', { count: 5, fault: '最多填写5' }],
  ['两', { count: 1, fault: '请填写正确的数量' }],
])('%j units of at most 5', (typed, taken) => {
  expect(takeCount(typed, 5)).toEqual(taken)
})

/**
 * The weight from sorting, 1.035, differs from the 1 due for two units, so the cases can tell
 * which of them was used.
 */
const sorted: ShipLine = { ...apples, total: 2, can_send_count: 2, sortation_count: 2, sortation_weight_count: '1.035' }

test('a typed weight belongs to its number of units', () => {
  // Nothing was typed for two units yet, so they take 2 × 0.5.
  const two = countLine(shippingLine(apples), 2)
  expect(two.real_weight).toBe(1)
  // 1.1 was typed for two units. Three are due 1.5, and going back to two brings the 1.1 again.
  const three = countLine({ ...two, real_weight: 1.1 }, 3)
  expect([three.real_weight, countLine(three, 2).real_weight]).toEqual([1.5, 1.1])
  // The sorted weight covers both units: one alone takes the 0.5 due, and two get 1.035 back from
  // the remembered weights.
  const one = countLine(shippingLine(sorted), 1)
  expect([one.real_weight, countLine(one, 2).real_weight]).toEqual([0.5, 1.035])
})

// Columns are the line before, what was typed on it, the line now, and what must be left. A count
// at its maximum counts as untouched, so 3 of 3 grows to 5, while a typed 2 of 5 stays 2.
test.each<[string, ShipLine, Partial<ShippingLine>, ShipLine, Partial<ShippingLine>]>([
  ['as many as were typed', line, { can_send_count: 2 }, { ...line, can_send_count: 4 }, { can_send_count: 2 }],
  ['no more than are left', line, { can_send_count: 4 }, { ...line, can_send_count: 3 }, { can_send_count: 3 }],
  ['all of them, unless others were typed', { ...line, can_send_count: 3 }, {}, line, { can_send_count: 5 }],
  ['what was unticked', line, { _checked: false }, { ...line, can_send_count: 4 }, { _checked: false }],
  ['nothing that has left', line, {}, { ...line, can_send: 0, can_send_count: 0 }, { _checked: false }],
  ['a typed weight', sorted, { real_weight: 0.9 }, sorted, { real_weight: 0.9 }],
  ['no weight of more units', sorted, { real_weight: 0.9 }, { ...sorted, can_send_count: 1 }, { real_weight: 0.5 }],
  ['no weight that nobody has typed', apples, {}, { ...apples, sortation_weight_count: 2.6 }, { real_weight: 2.6 }],
])('a line that has moved goes on with %s', (_, before, typed, now, kept) => {
  // The typed fields are laid over the built line, as the form would hold them.
  expect(renewLine(now, { ...shippingLine(before), ...typed })).toMatchObject(kept)
})

const place = { order_goods: [], buyer_name: '', buyer_mobile: '', address: '' }
const express: ShipFormReply = { ...place, is_city_distribution: 0, express: [{ id: 1, name: '' }] }
const city: ShipFormReply = { ...place, is_city_distribution: 1, express: [{ type: 8, name: '' }] }
test('a shipment has moved when its units or its receiver have, and not with what comes anew in each reply', () => {
  const parts = (change: object) => parcelParts({ ...express, order_goods: [line], ...change })
  const moved = (change: object) => !same(parts(change), parts({}))
  // The picture's address and the server's time are not among the compared parts, and '5' equals
  // 5.
  expect(moved({ server_time: 1, order_goods: [{ ...line, thumb: 'a.png?sign=2', can_send_count: '5' }] })).toBe(false)
  expect(moved({ order_goods: [{ ...line, can_send_count: 4 }] })).toBe(true)
  expect(moved({ buyer_mobile: '13800002280' })).toBe(true)
})

/**
 * Only this pair of way and mode makes shippingFault ask for a courier.
 */
const assigned = { city_distribution_type: '8', dispatch_mode: '3' }

// False means that nothing keeps the shipment back. In logistic, '' is the row for all couriers
// and doesn't count as a choice, so [''] is refused and ['a', ''] passes.
test.each([
  [express, {}, '请选择物流公司'],
  [express, { express_id: 1, express_sn: ' ' }, '请填写物流单号'],
  [express, { express_id: 1, express_sn: 'A1' }, false],
  [express, { no_express: '1' }, false],
  [city, { city_distribution_type: '8' }, false],
  [city, { ...assigned, logistic: [''] }, '请选择发单快递'],
  [city, { ...assigned, logistic: ['a', ''] }, false],
])('%#: a shipment with %j', (reply, change, fault) => {
  expect(shippingFault(reply, [shippingLine(line)], { ...newSendForm(), ...change }, false)).toBe(fault)
})

test('only what is ticked leaves; a gift can leave alone', () => {
  const lines = [shippingLine(apples), { ...shippingLine({ ...line, id: 8 }), _checked: false }]
  const form = { ...newSendForm(), no_express: '1', logistic: ['a', ''] }
  expect(shippingRequest({ id: '1', is_retry: '', lines, form, gift: false })).toMatchObject({
    order_goods_id: { 7: 5 },
    order_goods_weight: { 7: 2.5 },
    logistic: ['a'],
    contains_gift: 2,
  })
  // The same lone unticked line is refused without a gift and passes with one.
  expect(shippingFault(express, [lines[1]!], form, false)).toBe('请选择要发货的商品')
  expect(shippingFault(express, [lines[1]!], form, true)).toBe(false)
})
