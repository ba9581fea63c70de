/**
 * Keeps bytes in a plain array and turns numbers and text into them and back. The wider number
 * readers are built from the narrower ones and check first that enough bytes are left, so a
 * refused read leaves the position where it was. UTF-8 text passes through code points: surrogate
 * pairs are joined on writing and split again on reading. Writing and reading share the array but
 * not a position, so what was just written can be read without a rewind.
 */
const isContinuation = (byte?: number): byte is number => byte !== undefined && (byte & 0xc0) === 0x80

/** Continuation bytes after the lead byte, by the highest code point that they still hold. */
const sequences = [
  { upTo: 0x7ff, lead: 0xc0, following: 1 },
  { upTo: 0xffff, lead: 0xe0, following: 2 },
  { upTo: 0x1fffff, lead: 0xf0, following: 3 },
  { upTo: 0x3ffffff, lead: 0xf8, following: 4 },
  { upTo: Infinity, lead: 0xfc, following: 5 },
]

/**
 * Code points from 0x10000 up need a surrogate pair: 0x1f600 leaves 0xf600, which gives 0xd83d and
 * 0xde00.
 */
function textOf(unicode: number) {
  if (unicode < 0x10000) return String.fromCharCode(unicode)
  const above = unicode - 0x10000
  return String.fromCharCode(0xd800 | (above >> 10), 0xdc00 | (above & 0x3ff))
}

/** A growing buffer of bytes: writes go to its end, reads go on from `readOffset`. Numbers are big-endian. */
export class BufferBigEndian {
  buffer: number[] = []
  readOffset = 0

  private get left() {
    return this.buffer.length - this.readOffset
  }

  /**
   * Copies the bytes and starts reading at the front. A count of 0 takes them all, as none does.
   */
  initWithUint8Array(bytes: ArrayLike<number>, count?: number) {
    this.buffer = Array.from(bytes).slice(0, count || undefined)
    this.readOffset = 0
  }

  pushUint8(value: number) {
    if (value > 255) throw new Error('BufferBigEndian pushUint8 value need <= 255')
    this.buffer.push(value)
  }

  getUint8(): number | undefined {
    return this.left ? this.buffer[this.readOffset++] : undefined
  }

  /**
   * Keeps the low 16 bits: 0x12345 is written as 23 45.
   */
  pushUint16(value: number) {
    this.buffer.push((value >> 8) & 0xff, value & 0xff)
  }

  getUint16(): number | undefined {
    return this.left < 2 ? undefined : this.getUint8()! * 0x100 + this.getUint8()!
  }

  pushUint32(value: number) {
    this.pushUint16(value >>> 16)
    this.pushUint16(value)
  }

  /**
   * Multiplies because a shift by 16 would turn values from 0x80000000 up negative.
   */
  getUint32(): number | undefined {
    return this.left < 4 ? undefined : this.getUint16()! * 0x10000 + this.getUint16()!
  }

  /**
   * The result is unsigned, and exact only up to 2 ** 53 - 1.
   */
  getInt64(): number | undefined {
    return this.left < 8 ? undefined : this.getUint32()! * 0x100000000 + this.getUint32()!
  }

  /**
   * Six bits go into each following byte, the highest first: 0x4e2d becomes e4 b8 ad.
   */
  pushUnicodeWithUtf8(unicode: number) {
    if (unicode <= 0x7f) return this.pushUint8(unicode)
    const { lead, following } = sequences.find(({ upTo }) => unicode <= upTo)!
    const bits = (index: number) => Math.floor(unicode / 64 ** index)
    this.pushUint8(lead | bits(following))
    for (let index = following - 1; index >= 0; index--) this.pushUint8(0x80 | (bits(index) & 0x3f))
  }

  /** A lead byte whose sequence is broken stands for itself. */
  getUnicodeWithUtf8(): { unicode: number; len: number } | undefined {
    const lead = this.getUint8()
    if (lead === undefined) return undefined
    // Counts the leading one bits, which give the length of the sequence: 0xe4 is 11100100, so 3.
    // ASCII gives 0.
    const len = Math.clz32(~(lead << 24))
    if (len === 0 || len > 6) return { unicode: lead, len: 1 }
    // Looked at before the position moves, so a broken sequence uses up its lead byte alone.
    const following = this.buffer.slice(this.readOffset, this.readOffset + len - 1)
    // A stray continuation byte has length 1 and nothing to follow, so it passes here and yields
    // its low six bits.
    if (following.length < len - 1 || !following.every(isContinuation)) return { unicode: lead, len: 1 }
    this.readOffset += following.length
    // The mask strips the length marker: e4 b8 ad starts with 4, then 4 * 64 + 0x38 = 312, then
    // 312 * 64 + 0x2d = 0x4e2d.
    const unicode = following.reduce((value, byte) => value * 64 + (byte & 0x3f), lead & (0x7f >> len))
    return { unicode, len }
  }

  parseUnicodeFromUtf16(first: number, second: number): { ok: true; unicode: number } | { ok: false } {
    if ((first & 0xfc00) !== 0xd800 || (second & 0xfc00) !== 0xdc00) return { ok: false }
    return { ok: true, unicode: 0x10000 + (((first & 0x3ff) << 10) | (second & 0x3ff)) }
  }

  /** Answers the number of bytes; half a surrogate pair is written as it is, in three. */
  pushStringWithUtf8(text: string): number {
    const before = this.buffer.length
    for (let at = 0; at < text.length; at++) {
      // Past the end `charCodeAt` gives NaN, which the bit masks turn into 0, so a last unit never
      // pairs.
      const pair = this.parseUnicodeFromUtf16(text.charCodeAt(at), text.charCodeAt(at + 1))
      this.pushUnicodeWithUtf8(pair.ok ? pair.unicode : text.charCodeAt(at))
      if (pair.ok) at++
    }
    return this.buffer.length - before
  }

  /** Reads on to the end of a character that begins before the last of these bytes. */
  getStringWithUtf8(count: number): string {
    // A refused count leaves the position alone.
    if (count < 1 || count > this.left) return ''
    let text = ''
    const end = this.readOffset + count
    while (this.readOffset < end) text += textOf(this.getUnicodeWithUtf8()!.unicode)
    return text
  }

  pushStringWithUtf16(text: string): number {
    for (let at = 0; at < text.length; at++) this.pushUint16(text.charCodeAt(at))
    return text.length * 2
  }

  getStringWithUtf16(count: number): string {
    if (count < 1 || count % 2 || count > this.left) return ''
    return String.fromCharCode(...Array.from({ length: count / 2 }, () => this.getUint16()!))
  }

  /**
   * Values before one that is refused stay written.
   */
  pushUint8List(values: Iterable<number>) {
    for (const value of values) this.pushUint8(value)
  }

  /** The bytes ahead, which stay unread. */
  getUint8List(count?: number): Uint8Array {
    // A count of 0 means all that is ahead, and one that is too large stops at the end.
    return Uint8Array.from(this.buffer.slice(this.readOffset, count ? this.readOffset + count : undefined))
  }

  /**
   * Covers the whole buffer, bytes already read included.
   */
  tostring(): string {
    return this.buffer.map(byte => byte.toString(16).toUpperCase().padStart(2, '0')).join('')
  }

  toUint8Array() {
    return Uint8Array.from(this.buffer)
  }

  /**
   * `getUint8` only tests whether `left` is 0, so the position must not pass the end.
   */
  changeReadOffset(delta: number) {
    this.readOffset = Math.min(Math.max(this.readOffset + delta, 0), this.buffer.length)
  }
}
