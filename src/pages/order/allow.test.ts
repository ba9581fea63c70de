/*
 * Checks the rules for agreeing to an after-sale case: the opening amount, the first fault of a
 * form, the request and the notices. Each case overrides a shared context, a plain refund in mode
 * 1 that is not sold for another shop. Forms start from emptyForm, so a row of the table lists
 * only what staff have filled in.
 */
import { expect, test } from 'vitest'
import { allowFault, allowNotices, allowRequest, asksSupplier, emptyForm, openingAmount } from './allow'
import type { AllowContext, AllowForm } from './allow'

const context = (fields: Partial<AllowContext> = {}): AllowContext => ({
  mode: 1,
  refundType: '1',
  refund: { id: 7, type_name: '仅退款', order_goods_id: 3, step: '1' },
  carrier: false,
  cashOnDelivery: false,
  freight: false,
  ...fields,
})

// toBe compares exactly, so a rounding remainder from binary subtraction would fail. Without a fee
// the amount comes back as the same string.
test('the fee is taken off the amount as decimals', () => {
  expect(openingAmount({ apply_price: '100.10', service_price: '5.20' })).toBe(94.9)
  expect(openingAmount({ apply_price: '100.10', service_price: '0.00' })).toBe('100.10')
})

/**
 * The address_id '0' equals newAddress, which is what makes the contact fields count.
 */
const added = { address_id: '0', contact_name: '周', contact_mobile: '1', address_code: ['1', '2', '3'], address: '路' }

// The shared context has an order_goods_id, so mode 1 asks for an amount. Zero passes, while an
// empty, a negative and an exponent amount do not.
test.each<[AllowContext['mode'], Partial<AllowForm>, string?]>([
  [1, { amount: '' }, '请填写退款金额'],
  [1, { amount: '-1' }, '请填写退款金额'],
  [1, { amount: '1e3' }, '请填写退款金额'],
  [1, { amount: 0 }, undefined],
  [2, {}, '请选择退货地址'],
  [2, { address_id: '4' }, undefined],
  [2, { ...added, contact_name: ' ' }, '请填写联系人'],
  [2, { ...added, address_code: ['1', '2'] }, '请选择联系地址'],
  [2, added, undefined],
  [3, { express_sn: 'YQ1' }, '请选择物流公司'],
  [3, { express_id: 1 }, '请填写物流单号'],
])('in mode %d the form %j is told "%s"', (mode, form, told) => {
  expect(allowFault(context({ mode }), { ...emptyForm, ...form })).toBe(told)
})

// The amount ' 9.5 ' is sent trimmed, and in mode 3 the address is dropped although address_id is
// still '0'.
test('only a return with a new address sends its parts', () => {
  const form = { ...emptyForm, ...added, amount: ' 9.5 ' }
  expect(allowRequest(context(), form)).toEqual({ id: 7, refund_price: '9.5', still: 0 })
  expect(allowRequest(context({ mode: 2 }), form).new_refund_address).toMatchObject({ area_code: '3', address: '路' })
  expect(allowRequest(context({ mode: 3 }), form).new_refund_address).toEqual({})
})

test('a supplying shop confirms that it has the goods, unless none come back', () => {
  const returned = { ...context().refund, type_name: '退货退款' }
  // trim removes the line break that supplier notices start with, and eight characters are enough
  // to tell the notices apart.
  const told = (fields: Partial<AllowContext>) => allowNotices(context(fields)).map(one => one.text.trim().slice(0, 8))
  expect(asksSupplier(context({ carrier: true, refund: returned }))).toBe(true)
  expect(told({ carrier: true, refund: returned })).toEqual(['请确保供货商已收'])
  expect(asksSupplier(context({ carrier: true }))).toBe(false)
  expect(told({ carrier: true })).toEqual(['您同意退款后，退'])
  expect(told({ carrier: true, mode: 2, refundType: '3', refund: returned })).toEqual(['需您同意售后申请'])
  expect(allowNotices(context({ cashOnDelivery: true, freight: true }))[0]).toMatchObject({
    strong: '货到付款',
    danger: '此项退款中包含运费，是否确认退款？',
  })
})
