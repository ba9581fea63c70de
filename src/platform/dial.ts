import { shell } from './shell'

/** Places a phone call. */
export async function dial(text: string): Promise<void> {
  const number = text.replace(/[^\d+]/g, '')
  // with these the dialler takes a text for a command to the phone or its network
  if (!number || /[*#]/.test(text)) throw new Error('no phone number')
  if (shell.dial) return shell.dial(number)
  location.href = `tel:${number}`
}
