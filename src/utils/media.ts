import { getGlobalStore } from '@/store'
import { baseURL } from './host'

/** The display address of a stored path: whole addresses stay, others lie under the attachment root. */
export function tomedia(path?: string | null): string {
  if (!path) return ''
  return /https?:\/\//.test(path) ? path : getGlobalStore().attachmentRoot + path
}

export const shopIcon = `${baseURL}static/dist/account/image/default-shop-icon.png`
