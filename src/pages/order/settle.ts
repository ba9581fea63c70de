import { dropTap } from '@/platform/keyboard'
import { isCode } from '@/utils'
import { showToast } from '@/utils/feedback'

/**
 * The value on which a field settles. One that was put right is to be seen before the next tap counts; what is no number
 * stays for the form to refuse.
 */
export function settle(typed: number | string, value: number, most: number | string): number | string {
  if (Number(typed) === value) return value
  if (Number.isNaN(Number(typed)) || isCode(typed)) return typed
  if (value === Number(most)) showToast(`最多填写${most}`)
  dropTap()
  return value
}
