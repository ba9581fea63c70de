import type { FormRow } from '@/api/verify'

/** The buyer's answers in a form, encoded as often as the server happened to. */
export function formRows(form: unknown): FormRow[] {
  let value = form
  try {
    while (typeof value === 'string' && value) value = JSON.parse(value)
  } catch {
    return []
  }
  return Array.isArray(value) ? (value as FormRow[]) : []
}
