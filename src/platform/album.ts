import { shell } from './shell'

/** Puts a picture into the phone's album, in a browser among the downloads. */
export async function saveToAlbum(picture: Blob, name = 'picture'): Promise<void> {
  if (shell.saveImage) return shell.saveImage(picture)
  const href = URL.createObjectURL(picture)
  const extension = /\w+/.exec(picture.type.split('/')[1] ?? '')?.[0] ?? 'png'
  Object.assign(document.createElement('a'), { href, download: `${name}.${extension}` }).click()
  setTimeout(() => URL.revokeObjectURL(href), 10000)
}
