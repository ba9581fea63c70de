/*
 * Runs a table of cases through isActive and nextValue, so that for one tool and one set of
 * formats both the lit state and the value a tap sets are checked together.
 */
import { expect, test } from 'vitest'
import { editorTools, isActive, nextValue } from './tools'

test.each([
  ['bold', {}, false, true],
  ['bold', { bold: true }, true, false],
  ['align-left', {}, true, false],
  ['align-left', { align: 'center' }, false, false],
  ['align-center', { align: 'center' }, true, 'center'],
  ['rtl', {}, false, 'rtl'],
  ['rtl', { direction: 'rtl' }, true, false],
  ['h2', { header: 2 }, true, 2],
])('%s at %j is lit: %j, and sets %j', (name, formats, lit, value) => {
  const tool = editorTools[name]!
  expect([isActive(tool, formats), nextValue(tool, formats)]).toEqual([lit, value])
})
