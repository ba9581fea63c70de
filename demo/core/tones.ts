/** A short sound of some tones, one after the other. */
function tones(...hertz: number[]): Buffer {
  const rate = 8000
  const each = 0.12 * rate
  const sound = Buffer.alloc(44 + hertz.length * each)
  sound.write('RIFF')
  sound.writeUInt32LE(sound.length - 8, 4)
  sound.write('WAVEfmt ', 8)
  sound.writeUInt32LE(16, 16)
  // plain samples of one byte on one channel
  sound.writeUInt16LE(1, 20)
  sound.writeUInt16LE(1, 22)
  sound.writeUInt32LE(rate, 24)
  sound.writeUInt32LE(rate, 28)
  sound.writeUInt16LE(1, 32)
  sound.writeUInt16LE(8, 34)
  sound.write('data', 36)
  sound.writeUInt32LE(sound.length - 44, 40)
  for (const [at, pitch] of hertz.entries())
    for (let n = 0; n < each; n++) {
      const fade = 1 - n / each
      sound[44 + at * each + n] = 128 + 90 * fade * Math.sin((2 * Math.PI * pitch * n) / rate)
    }
  return sound
}

/** What people hear when they check a package, by the address. */
export const sounds: Record<string, Buffer> = {
  'clips/right.wav': tones(880, 1320),
  'clips/wrong.wav': tones(311, 233, 233),
}
