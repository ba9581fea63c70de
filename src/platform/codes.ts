import { BarcodeDetector, prepareZXingModule, type BarcodeFormat } from 'barcode-detector/ponyfill'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { fetchCode } from './code'

const formats: BarcodeFormat[] = [
  'qr_code',
  'ean_13',
  'ean_8',
  'upc_a',
  'upc_e',
  'code_128',
  'code_39',
  'code_93',
  'codabar',
  'itf',
  'data_matrix',
  'pdf417',
]

let detector: BarcodeDetector | undefined

/** It remembers a failed start for good, so its program is there before. */
async function openDetector() {
  await fetchCode(wasm)
  if (!detector) prepareZXingModule({ overrides: { locateFile: () => wasm } })
  return (detector ??= new BarcodeDetector({ formats }))
}

const canvas = document.createElement('canvas')
const context = canvas.getContext('2d', { willReadFrequently: true })!

/** The code in the middle square of a video's picture; of several the one nearest to the centre. */
export async function readCode(video: HTMLVideoElement): Promise<string | undefined> {
  const detector = await openDetector()
  const { videoWidth, videoHeight } = video
  const side = Math.min(videoWidth, videoHeight)
  if (!side) return undefined
  if (canvas.width !== side) canvas.width = canvas.height = side
  context.drawImage(video, (videoWidth - side) / 2, (videoHeight - side) / 2, side, side, 0, 0, side, side)
  const found = await detector.detect(canvas)
  const distance = ({ boundingBox: { x, y, width, height } }: (typeof found)[number]) =>
    Math.hypot(x + width / 2 - side / 2, y + height / 2 - side / 2)
  return found.sort((one, other) => distance(one) - distance(other))[0]?.rawValue
}
