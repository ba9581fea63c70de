import { shell } from './shell'

/** Places a phone call. */
export async function dial(text: string): Promise<void> {
  const number = text.replace(/[^\d+*#]/g, '')
  if (!number) throw new Error('no phone number')
  if (shell.dial) return shell.dial(number)
  location.href = `tel:${number.replace('#', '%23')}`
}
