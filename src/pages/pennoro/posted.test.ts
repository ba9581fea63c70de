// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { holds } from './posted'
import type { PostedLine, SentGoods } from './posted'

/**
 * The lines below spread this one and change a single field, so each case turns on that field
 * alone.
 */
const bread = { title: '手工全麦吐司', option_title: '家庭装', goods_code: 'B1', product_sn: '69001' }
const grapes = { title: '阳光玫瑰葡萄', goods_code: 'G1', type: 18, diy_unit: '斤' }
/**
 * The defaults agree in number though not in text: '2' is sent and '2.00' is shown, so the amount
 * has to be compared as a number.
 */
const sent = (line: object): SentGoods => ({ type: 1, stock: '2', diy_unit: '', ...line })
const posted = (line: object): PostedLine => ({ quantity: '2.00', ...line })

// In the last case both amounts are 2 and still nothing holds, as no mark is filled in on both
// sides.
test.each<[string, boolean, SentGoods, PostedLine]>([
  ['the same goods', true, sent(bread), posted(bread)],
  [
    'its title under another name, and no code',
    true,
    sent(bread),
    posted({ goods_title: bread.title, goods_code: '' }),
  ],
  ['another option', false, sent(bread), posted({ ...bread, option_title: '标准装' })],
  ['another amount', false, sent(bread), posted({ ...bread, quantity: 3 })],
  ['a weight in kilograms', true, sent({ ...grapes, stock: 3 }), posted({ ...grapes, quantity: '1.5' })],
  ['a weight as it was typed', true, sent({ ...grapes, stock: 3 }), posted({ ...grapes, quantity: '3' })],
  ['nothing that tells it', false, sent({}), posted({})],
])('%s: %s', (_, is, line, shown) => expect(holds([shown], [line])).toBe(is))
