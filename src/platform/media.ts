import type { MediaKind } from './preview'

const accepted: Record<MediaKind, string> = {
  image: 'image/jpeg,image/png,image/gif',
  video: 'video/mp4',
}

/** A browser opens a picker only shortly after a tap. */
export const pickerOpens = () => navigator.userActivation?.isActive ?? true

/** The open picker. It is held here, since a browser may forget an element that nothing refers to. */
let input: HTMLInputElement | undefined

/** Lets the person take or choose files; none when they leave the picker. A newer picker ends an older one. */
export function pickFiles(kind: MediaKind, { count = 1, camera = false } = {}): Promise<File[]> {
  input?.dispatchEvent(new Event('cancel'))
  const picker = Object.assign(document.createElement('input'), {
    type: 'file',
    accept: accepted[kind],
    multiple: count > 1,
  })
  if (camera) picker.capture = 'environment'
  input = picker
  return new Promise(resolve => {
    picker.addEventListener('cancel', () => resolve([]))
    picker.addEventListener('change', () => resolve([...(picker.files ?? [])].slice(0, count)))
    picker.click()
  })
}

/** A picked picture as this device shows it, until its address is revoked; none when the file is no picture. */
export async function openPicture(file: File) {
  const picture = new Image()
  picture.src = URL.createObjectURL(file)
  try {
    await picture.decode()
  } catch {
    URL.revokeObjectURL(picture.src)
    return undefined
  }
  const { src: url, naturalWidth: width, naturalHeight: height } = picture
  return { url, width, height, close: () => URL.revokeObjectURL(url) }
}

/** A photo small enough to travel fast, where fine detail doesn't matter; fails when the file is none. */
export async function shrinkImage(file: File, side = 1600): Promise<File> {
  const picture = new Image()
  picture.src = URL.createObjectURL(file)
  try {
    await picture.decode()
    const scale = side / Math.max(picture.naturalWidth, picture.naturalHeight)
    if (scale >= 1) return file
    const canvas = document.createElement('canvas')
    canvas.width = picture.naturalWidth * scale
    canvas.height = picture.naturalHeight * scale
    canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
    const blob = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.85))
    return blob ? new File([blob], file.name, { type: blob.type }) : file
  } finally {
    URL.revokeObjectURL(picture.src)
  }
}
