import { parseVerifyText } from '@/utils/verify-code'

/**
 * What the verification desk is opened with for a scanned text. The link of a gift package also names the shop and
 * the store in which it counts.
 */
export function deskQuery(scanned: string): Record<string, string> | null {
  const finish_code = parseVerifyText(scanned)
  if (!finish_code?.startsWith('LB')) return finish_code ? { finish_code } : null
  const link = new URLSearchParams(scanned.trim().replace(/[?#]/g, '&'))
  const place = ['shop_id', 'store_id'].flatMap(name => (link.has(name) ? [[name, link.get(name)!]] : []))
  return { finish_code, ...Object.fromEntries(place) }
}

/** The token of the code with which the back office offers to sign in. */
export const loginToken = (scanned: string) =>
  /shop\/apps\/manageapp\/manage\/qrcode-login\?token=KXW(.*?)(?:KXW|$)/s.exec(scanned.trim())?.[1] || null
