/*
 * Pins which texts yield a code, for a scan and for the stricter reading of a link.
 */
import { expect, test } from 'vitest'
import { codeOfLink, parseVerifyText } from './verify-code'

const link = 'https://shop.example/verify?finish_code='

// '285556308666' passes because it is a number other than zero once trimmed; '0' is falsy as a
// number and holds no finish_code, so it gives null.
test.each([
  ['abcdEFGH12345678', 'abcdEFGH12345678'],
  [' 285556308666\n', '285556308666'],
  ['BE123456789012', 'BE123456789012'],
  ['WT123456789012', 'WT123456789012'],
  ['XX123456789012', null],
  ['0', null],
  ['', null],
  ['abc', null],
  [`${link}8812&shop_id=5&store_id=0`, '8812'],
  [`${link}8812&from=poster&shop_id=5`, '8812'],
  [`${link}8812`, null],
  [`${link}8812 &shop_id=5`, null],
  [`${link}&shop_id=5`, null],
  [`${link}LB99&x=1`, 'LB99'],
  [`${link}LB99&shop_id=5&store_id=1`, 'LB99'],
  [`${link}12&shop_id=5&finish_code=LB99`, '12'],
])('%j holds the code %j', (text, code) => {
  expect(parseVerifyText(text)).toBe(code)
})

// Here shop_id and a later store_id are both required, so a bare code fails.
test.each([
  [`${link}8812&shop_id=5&store_id=0`, '8812'],
  [`${link}8812&shop_id=5`, null],
  ['8812', null],
])('the address entry %j holds the code %j', (text, code) => {
  expect(codeOfLink(text)).toBe(code)
})
