import { getGlobalStore } from '@/store'
import { baseURL } from './host'

/** The display address of a stored path: whole addresses stay, others lie under the attachment root. */
export function tomedia(path?: string | null): string {
  if (!path) return ''
  return /https?:\/\//.test(path) ? path : getGlobalStore().attachmentRoot + path
}

/** An address under the attachment root as it is stored: relative to it. */
export const mediaReplaceAttachmentRoot = (source: string) =>
  /https?:\/\//.test(source) ? source.replace(getGlobalStore().attachmentRoot, '') : source

const withSources = (html: string, convert: (source: string) => string) =>
  html.replace(/<img\s[^>]*src=["']([^"']+)["'][^>]*>/gi, (tag, source: string) =>
    tag.replace(source, () => convert(source)),
  )

/** HTML as it is stored: pictures of the shop by their relative path. */
export const mediaDelete = (html: string) => withSources(html, mediaReplaceAttachmentRoot)

/** HTML with display addresses for its pictures, or the display address of a path. */
export const medias = (text: string, isRichText = false) =>
  isRichText || text.includes('<img') ? withSources(text, tomedia) : tomedia(text)

/** For goods without a picture. */
export const defaultPicture = `${baseURL}static/dist/shop/wap/image/default_picture.png`

export const shopIcon = `${baseURL}static/dist/account/image/default-shop-icon.png`

/** In place of a person's missing picture. */
export const noFace = '/static/images/noface.png'

/** In place of a merchant's missing logo. */
export const shopLogo = '/static/images/shoplogo.png'
