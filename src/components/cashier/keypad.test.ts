/*
 * Feeds key sequences through `press`, starting from an empty text, and checks the amount, such as
 * 12.3 shortened to 12.
 */
import { expect, test } from 'vitest'
import { backspace, press } from './keypad'

test.each([
  [['.', '5'], '0.5'],
  [['0', '5'], '0'],
  [['1', '.', '2', '3', '4'], '1.23'],
  [['1', '.', '2', '.'], '1.2'],
  [['1', '2', '.', '3', backspace], '12'],
  [['.', '5', backspace], '0'],
  [[backspace], ''],
])('the keys %j give "%s"', (keys, text) => expect(keys.reduce(press, '')).toBe(text))
