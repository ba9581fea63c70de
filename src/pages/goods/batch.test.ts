// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { hasCounted, newBatch } from './batch'
import type { Batch } from './batch'

// Each row gives the change, the stock before, the stock after and the verdict. Adding 10 to 120
// and finding 127 still counts, as some may have been sold meanwhile, but 118 lies below the start
// and proves nothing. Taking 10 away needs a drop of at least 10, so 119 stays undecided.
test.each<[Partial<Batch>, was: number, is: number, counted: boolean | undefined]>([
  [{ update_type: 'add', stock: '10' }, 120, 130, true],
  [{ update_type: 'add', stock: '10' }, 120, 127, true],
  [{ update_type: 'add', stock: '10' }, 120, 120, false],
  [{ update_type: 'add', stock: '10' }, 120, 118, undefined],
  [{ update_type: 'minus', stock: '10' }, 120, 109, true],
  [{ update_type: 'minus', stock: '10' }, 120, 119, undefined],
  [{ update_type: 'to', stock: '10' }, 120, 10, true],
  [{ update_type: 'to', stock: '10' }, 120, 120, false],
  [{ update_type: 'to', stock: '10' }, 10, 10, undefined],
])('a stock change %o from %d to %d', (batch, was, is, counted) => {
  const sent = { kind: 'stock' as const, batch: { ...newBatch(), ...batch }, ids: [1], options: false, apart: false }
  expect(hasCounted({ stock: was }, { stock: is }, sent)).toBe(counted)
})

// The first rows keep the default way, equal, and want the exact price; with a formula a move is
// enough.
test.each<[Partial<Batch>, was: string, is: string, counted: boolean | undefined]>([
  [{ price: '20' }, '36.50', '20.00', true],
  [{ price: '20' }, '36.50', '36.50', false],
  [{ price: '20' }, '20.00', '20.00', undefined],
  [{ price: '20' }, '36.50', '30.00', undefined],
  [{ price_exp: 'formula', price: '10' }, '36.50', '46.50', true],
  [{ price_exp: 'formula', price: '10' }, '36.50', '36.50', false],
])('a price change %o from %s to %s', (batch, was, is, counted) => {
  // The cost price is what changes here. The sale price moves from 1 to 2 in every row, so reading
  // the wrong field would show.
  const all = { ...newBatch(), ...batch, price_type: 'cost_price' }
  const sent = { kind: 'price' as const, batch: all, ids: [1], options: false, apart: false }
  expect(hasCounted({ price: '1', cost_price: was }, { price: '2', cost_price: is }, sent)).toBe(counted)
})
