export const backspace = 'backspace'

/** The text of the keypad after a key: an amount with two decimals at most. */
export function press(text: string, key: string): string {
  if (key === backspace) return text.slice(0, -1).replace(/\.$/, '')
  if (key === '.') return text.includes('.') ? text : `${text || '0'}.`
  if (text === '0' || /\.\d\d$/.test(text)) return text
  return text + key
}
