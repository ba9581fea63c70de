/*
 * Checks the byte buffer by writing values and comparing its hex dump, then reading them back, and
 * by loading raw bytes that no writer would produce. Reads move a position within the same buffer,
 * so the order of calls within a test matters. Broken UTF-8, short reads and positions out of
 * range have cases of their own.
 */
import { expect, test } from 'vitest'
import { BufferBigEndian } from './BufferBigEndian'

const holding = (...bytes: number[]) => {
  const buffer = new BufferBigEndian()
  buffer.initWithUint8Array(bytes)
  return buffer
}

// The last two texts hold half a surrogate pair, which takes three bytes and must come back
// unchanged.
test.each([
  ['abc', '616263'],
  ['é', 'C3A9'],
  ['中', 'E4B8AD'],
  ['😀', 'F09F9880'],
  ['a\uD83D', '61EDA0BD'],
  ['\uD83D中', 'EDA0BDE4B8AD'],
])('text %j is written as %s and reads back', (text, hex) => {
  const buffer = new BufferBigEndian()
  expect(buffer.pushStringWithUtf8(text)).toBe(hex.length / 2)
  expect(buffer.tostring()).toBe(hex)
  expect(buffer.getStringWithUtf8(hex.length / 2)).toBe(text)
})

// In the second case 0xb8 is left over after the broken lead byte, and its low six bits, 0x38, are
// the character 8.
test.each([
  ['a lead byte without its sequence stands alone', [0xe4, 0x41], 2, 'äA'],
  ['a sequence that is cut off stands alone too', [0x41, 0xe4, 0xb8], 3, 'Aä8'],
  ['a stray continuation byte gives its low bits', [0xa9], 1, ')'],
  ['a character that begins in reach is read whole', [0xe4, 0xb8, 0xad, 0x41], 1, '中'],
  ['more bytes than there are give nothing', [0x41], 2, ''],
])('%s', (_, bytes, count, text) => {
  expect(holding(...bytes).getStringWithUtf8(count)).toBe(text)
})

// The highest code points of the forms with two to six bytes.
test.each([0x7ff, 0xffff, 0x1fffff, 0x3ffffff, 0x7fffffff])('code point %i survives', unicode => {
  const buffer = new BufferBigEndian()
  buffer.pushUnicodeWithUtf8(unicode)
  expect(buffer.getUnicodeWithUtf8()).toEqual({ unicode, len: buffer.buffer.length })
})

test('numbers are unsigned and big-endian, and a read beyond the end takes nothing', () => {
  const buffer = new BufferBigEndian()
  buffer.pushUint32(0x80000001)
  buffer.pushUint16(0x12345)
  expect(buffer.tostring()).toBe('800000012345')
  // Six bytes are there: eight are refused, four are read, four more are refused, and the last two
  // are still unread.
  expect([buffer.getInt64(), buffer.getUint32(), buffer.getUint32(), buffer.getUint16()]).toEqual([
    undefined,
    0x80000001,
    undefined,
    0x2345,
  ])
  expect(holding(0, 0, 0, 1, 0, 0, 0, 2).getInt64()).toBe(4294967298)
  expect(() => buffer.pushUint8List([1, 256, 2])).toThrow('BufferBigEndian pushUint8 value need <= 255')
  // The 1 before the refused value has been written, the 2 after it has not.
  expect(buffer.tostring()).toBe('80000001234501')
})

test('the read position stays inside, and a look ahead does not move it', () => {
  const buffer = holding(1, 2, 3)
  buffer.changeReadOffset(1)
  expect([...buffer.getUint8List()]).toEqual([2, 3])
  expect([...buffer.getUint8List(1)]).toEqual([2])
  buffer.changeReadOffset(1000)
  expect([buffer.readOffset, buffer.getUint8()]).toEqual([3, undefined])
  buffer.changeReadOffset(-1000)
  expect(buffer.getUint8()).toBe(1)
})

test('UTF-16 text takes whole units only', () => {
  const buffer = new BufferBigEndian()
  expect(buffer.pushStringWithUtf16('中😀')).toBe(6)
  // The odd count is refused without moving, so the second read still finds all six bytes.
  expect([buffer.getStringWithUtf16(3), buffer.getStringWithUtf16(6)]).toEqual(['', '中😀'])
})
