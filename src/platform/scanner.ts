import { shallowRef } from 'vue'
import { addOverlay } from './overlays'
import { shell } from './shell'

/** Set while the scanner is open: its view calls it with the code, or with nothing when the person closes it. */
export const scanAnswer = shallowRef<(text?: string) => void>()

/** Reads one bar code or QR code; answers nothing when the scanner was closed, and fails where it can't run. */
export function scanCode(): Promise<string | undefined> {
  if (shell.scan) return shell.scan()
  return new Promise(resolve => {
    const answer = (text?: string) => {
      removeOverlay()
      scanAnswer.value = undefined
      resolve(text)
    }
    const removeOverlay = addOverlay(answer)
    scanAnswer.value = answer
  })
}
