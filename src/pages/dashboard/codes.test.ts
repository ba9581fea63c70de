/*
 * Checks which scanned texts open the verification desk and which carry a sign-in token, with null
 * for the rest.
 */
import { expect, test } from 'vitest'
import { deskQuery, loginToken } from './codes'

const verify = 'https://shop.example/verify?finish_code='

// Shop and store are passed on for LB codes only, even behind a second question mark.
test.each([
  [' 285556308666 ', { finish_code: '285556308666' }],
  [`${verify}8812&shop_id=5&store_id=0`, { finish_code: '8812' }],
  [`${verify}LB99&shop_id=5&store_id=7`, { finish_code: 'LB99', shop_id: '5', store_id: '7' }],
  [`${verify}LB99`, { finish_code: 'LB99' }],
  [
    'https://shop.example/?r=verify?finish_code=LB99&shop_id=5&store_id=7',
    { finish_code: 'LB99', shop_id: '5', store_id: '7' },
  ],
  ['LB99', null],
  ['hello', null],
])('%j opens the desk with %j', (text, query) => {
  expect(deskQuery(text)).toEqual(query)
})

const login = 'https://shop.example/shop/apps/manageapp/manage/qrcode-login?token=KXW'

// The token ends at a second KXW or with the text; an empty one gives null.
test.each([
  [`${login}a1b2`, 'a1b2'],
  [`${login}a1b2KXW9`, 'a1b2'],
  [login, null],
  ['https://shop.example/?token=KXWa1b2', null],
])('%j holds the token %j', (text, token) => {
  expect(loginToken(text)).toBe(token)
})
