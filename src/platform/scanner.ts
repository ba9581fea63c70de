import { createPrompt } from './prompt'
import { shell } from './shell'

/** `scanAnswer` is set while the scanner is open: its view calls it with the code, or with nothing. */
const { answer: scanAnswer, ask } = createPrompt<string>()
export { scanAnswer }

/** A hand feels that a code was read. */
export const vibrate = () => navigator.vibrate?.(60)

/** Reads one bar code or QR code; answers nothing when the scanner was closed, and fails where it can't run. */
export const scanCode = (): Promise<string | undefined> => (shell.scan ? shell.scan() : ask())
