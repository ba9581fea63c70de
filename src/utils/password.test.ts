/*
 * Runs passwordFault over lengths at and just outside the limits of 6 and 20; a fault in the
 * password is told before one in its confirmation.
 */
import { expect, test } from 'vitest'
import { passwordFault } from './password'

test.each([
  ['12345', '1', '请输入6-20位的密码'],
  ['1'.repeat(21), '1'.repeat(21), '请输入6-20位的密码'],
  ['123456', '12345', '请输入6-20位的确认密码'],
  ['123456', '123457', '两次密码输入的不一致'],
  ['123456', '123456', undefined],
  ['1'.repeat(20), '1'.repeat(20), undefined],
])('%s and %s', (password, confirmation, fault) => {
  expect(passwordFault(password, confirmation)).toBe(fault)
})
