import { dropTap } from '@/platform/keyboard'
import { showToast } from '@/utils/feedback'

/** The value on which a field settles. One that was put right is to be seen before the next tap counts. */
export function settle(typed: number | string, value: number, most: number | string): number {
  if (Number(typed) === value) return value
  if (value === Number(most)) showToast(`最多填写${most}`)
  dropTap()
  return value
}
