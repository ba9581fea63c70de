/*
 * Checks managerFault by starting from a form without faults and spoiling single fields, so that
 * the text returned can be traced to the field that was changed.
 */
import { expect, test } from 'vitest'
import { managerFault } from './apply'

const filled = { username: 'a_1', password: 'x', passwordTwo: 'x', name: '王芳', phone: '13900000000' }

// The last row has an empty kind, which has no entry among the accounts: even "1" passes, as the
// name only has to be filled in.
test.each([
  ['mobile', '13000000000', undefined],
  ['mobile', '12000000000', '请输入正确手机号'],
  ['mobile', '1300000000', '请输入正确手机号'],
  ['mobile', '130000000001', '请输入正确手机号'],
  ['email', 'li_1@shop.cn', undefined],
  ['email', 'li.ming@shop.cn', '请输入正确邮箱'],
  ['email', 'li@shop.com.cn', '请输入正确邮箱'],
  ['username', 'a_1', undefined],
  ['username', 'ab', '请填写3-20位以字母开头的用户名'],
  ['username', `a${'b'.repeat(20)}`, '请填写3-20位以字母开头的用户名'],
  ['username', '1abc', '请填写3-20位以字母开头的用户名'],
  ['', '1', undefined],
])('an account of kind "%s": %s', (type, username, fault) => {
  expect(managerFault({ ...filled, username }, type)).toBe(fault)
})

// Both faults are present at first; the ten-digit phone is reported before the differing
// passwords.
test('passwords are compared last', () => {
  const form = { ...filled, passwordTwo: 'y', phone: '1390000000' }
  expect(managerFault(form, 'username')).toBe('请输入正确联系电话')
  expect(managerFault({ ...form, phone: filled.phone }, 'username')).toBe('两次密码输入不一致')
})
