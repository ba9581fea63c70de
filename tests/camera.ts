/*
 * Draws a barcode in the middle of a grey 1280×720 picture and writes that as a Y4M video of a
 * single frame.
 */
import { readFileSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import type { WriteInputBarcodeFormat } from 'zxing-wasm/writer'

const { resolve } = createRequire(import.meta.url)
const [width, height] = [1280, 720]

/** Films a printed code, as the browser's simulated camera plays it. */
export async function film(path: string, text: string, format: WriteInputBarcodeFormat) {
  // The copy makes the ArrayBuffer hold exactly the file's bytes, whatever memory the Buffer
  // itself sits in.
  const wasmBinary = new Uint8Array(readFileSync(resolve('zxing-wasm/writer/zxing_writer.wasm'))).buffer
  prepareZXingModule({ overrides: { wasmBinary } })
  const { symbol } = await writeBarcode(text, { format })
  // Whole pixels per module: a symbol 25 wide gets 14 and is drawn 350 wide, within the 360
  // allowed.
  const scale = Math.floor(360 / Math.max(symbol.width, symbol.height))
  const left = (width - symbol.width * scale) >> 1
  const top = (height - symbol.height * scale) >> 1
  const light = Buffer.alloc(width * height, 200)
  for (let y = 0; y < symbol.height * scale; y++)
    for (let x = 0; x < symbol.width * scale; x++)
      light[(top + y) * width + left + x] =
        symbol.data[Math.floor(y / scale) * symbol.width + Math.floor(x / scale)]! > 127 ? 200 : 40
  // In 4:2:0 the two colour planes are a quarter of the picture each, so half of it together, and
  // 128 is neutral.
  const colour = Buffer.alloc((width * height) / 2, 128)
  writeFileSync(
    path,
    Buffer.concat([Buffer.from(`YUV4MPEG2 W${width} H${height} F30:1 Ip A1:1 C420jpeg\nFRAME\n`), light, colour]),
  )
}
