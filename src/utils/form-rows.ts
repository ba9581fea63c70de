import type { FormRow } from '@/api/verify'

/** An answer may be a list: several choices, or the parts of a region. */
const readRow = (row: Omit<FormRow, 'value'> & { value: string | string[] }): FormRow => ({
  ...row,
  value: Array.isArray(row.value) ? row.value.join('/') : row.value,
})

/** The buyer's answers in a form, encoded as often as the server happened to. */
export function formRows(form: unknown): FormRow[] {
  let value = form
  try {
    while (typeof value === 'string' && value) value = JSON.parse(value)
  } catch {
    return []
  }
  return Array.isArray(value) ? value.map(readRow) : []
}
