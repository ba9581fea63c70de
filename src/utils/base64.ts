/** UTF-8 text from standard Base64. What is outside its alphabet is skipped. */
export function textFromBase64(coded: string): string {
  const letters = coded.replace(/[^A-Za-z0-9+/]/g, '')
  const whole = letters.length % 4 === 1 ? letters.slice(0, -1) : letters
  return new TextDecoder().decode(Uint8Array.from(atob(whole), letter => letter.charCodeAt(0)))
}
