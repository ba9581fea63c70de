import { scanCode } from '@/platform/scanner'
import { showToast } from '../feedback'
import { askCamera } from './authorizeUtils'

let scanning = false

/**
 * Reads one code and answers its text without blanks around it. When none comes, `failed` is shown; a refused
 * permission stays silent. A second tap does not open a second scanner.
 */
export async function scanText(failed = ''): Promise<string | undefined> {
  if (scanning) return undefined
  scanning = true
  try {
    if (!(await askCamera())) return undefined
    const text = (await scanCode())?.trim()
    if (!text) showToast(failed)
    return text
  } catch (error) {
    console.error('scan', error)
    showToast(failed)
  } finally {
    scanning = false
  }
}
