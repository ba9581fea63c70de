import { shallowRef } from 'vue'
import { addOverlay } from './overlays'

export type MediaKind = 'image' | 'video'

const accepted: Record<MediaKind, string> = {
  image: 'image/jpeg,image/png,image/gif',
  video: 'video/mp4',
}

let leave = () => {}

/** Lets the person take or choose files; none when they leave the picker. A newer picker ends an older one. */
export function pickFiles(kind: MediaKind, { count = 1, camera = false } = {}): Promise<File[]> {
  leave()
  return new Promise(resolve => {
    const input = Object.assign(document.createElement('input'), {
      type: 'file',
      accept: accepted[kind],
      multiple: count > 1,
    })
    if (camera) input.capture = 'environment'
    leave = () => resolve([])
    input.addEventListener('cancel', leave)
    input.addEventListener('change', () => resolve([...(input.files ?? [])].slice(0, count)))
    input.click()
  })
}

async function withPicture<T>(file: File, use: (picture: HTMLImageElement) => T | Promise<T>): Promise<T> {
  const picture = new Image()
  try {
    await new Promise((resolve, reject) => {
      picture.onload = resolve
      picture.onerror = reject
      picture.src = URL.createObjectURL(file)
    })
    return await use(picture)
  } finally {
    URL.revokeObjectURL(picture.src)
  }
}

/** The size of a picture; fails when the file is none. */
export const imageInfo = (file: File) =>
  withPicture(file, ({ naturalWidth: width, naturalHeight: height }) => ({ width, height }))

/** A photo small enough to travel fast, where fine detail doesn't matter. */
export const shrinkImage = (file: File, side = 1600) =>
  withPicture(file, async picture => {
    const scale = side / Math.max(picture.naturalWidth, picture.naturalHeight)
    if (scale >= 1) return file
    const canvas = document.createElement('canvas')
    canvas.width = picture.naturalWidth * scale
    canvas.height = picture.naturalHeight * scale
    canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
    const blob = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.85))
    return blob ? new File([blob], file.name, { type: blob.type }) : file
  })

export interface MediaItem {
  url: string
  type?: MediaKind
}

/** The pictures and videos that fill the screen, and the one to begin with. */
export const preview = shallowRef<{ items: MediaItem[]; current: number; close: () => void }>()

export function previewMedia(items: MediaItem[], current = 0) {
  preview.value?.close()
  const close = () => {
    removeOverlay()
    preview.value = undefined
  }
  const removeOverlay = addOverlay(close)
  preview.value = { items, current, close }
}
