/** A link's first code and what follows it without a space. The code ends where the link's next entry begins. */
function readLink(text: string) {
  const [, rest = ''] = text.split('finish_code=')
  const [entries = ''] = rest.split(/\s/)
  return { code: entries.split('&')[0] || null, entries }
}

/** The code to verify in a scanned text: a bare code or the link of a customer's QR code. Null when it holds none. */
export function parseVerifyText(scanned: string): string | null {
  const text = scanned.trim()
  if (text.length === 16 || (text.length === 14 && /^(BE|WT)/.test(text)) || Number(text)) return text
  const { code, entries } = readLink(text)
  return code?.startsWith('LB') || entries.includes('&shop_id=') ? code : null
}

/** The code in a link that came with the desk's address; it has to name its shop and store. */
export function codeOfLink(link: string): string | null {
  const { code, entries } = readLink(link)
  return /&shop_id=.*&store_id=/.test(entries) ? code : null
}
