/** A QR picture of a text, as an address that an `img` can show. */
export async function qrPicture(text: string): Promise<string> {
  const { toDataURL } = await import('qrcode')
  return toDataURL(text, { width: 400, margin: 1 })
}
