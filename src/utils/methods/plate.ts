import type { Reply, Success } from '@/api/endpoint'
import { ocrPlateNumber } from '@/api/member'
import { failureText, showModal, withCover } from '../feedback'
import { pickMedia, storeFiles } from './upload'

let reading = false

/** Takes a photo and has the platform read it. What goes wrong has been told; a second photo waits for the first. */
export async function readPhoto<T>(
  read: (photo: { url: string }) => Promise<Reply<T>>,
): Promise<Success<T> | undefined> {
  if (reading) return undefined
  const photos = await pickMedia({ camera: true, compress: true })
  if (reading || !photos.length) return undefined
  reading = true
  try {
    const [stored] = await storeFiles(photos)
    if (!stored) return undefined
    const reply = await withCover(() => read({ url: stored.url }), '正在识别')
    if (reply.error === 0) return reply
    void showModal({ title: '提示', content: failureText(reply), showCancel: false })
  } finally {
    reading = false
  }
}

/** The licence plate on a photo. */
export const readPlate = async () => (await readPhoto(ocrPlateNumber))?.license
