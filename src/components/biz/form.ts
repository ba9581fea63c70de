import { deepClone } from '@/utils'

/** A field of a form that the shop has made, filled in by a member. */
export interface FormField {
  id?: number | string
  type: string
  title?: string
  /** the label of a field without a title */
  text?: string
  value?: FieldValue
  /** the value as it reads: chosen labels, or what the server makes of it */
  show_value?: string | string[] | null
  placeholder?: string
  required?: number | boolean
  options?: unknown[]
  max?: number
}

type FieldValue = string | number | (string | number)[] | null

/** A form comes as a list, or as a record in the order of its keys. */
export type FormRecords = FormField[] | Record<string, FormField> | null

const joined = (value: FormField['show_value']) => (Array.isArray(value) ? value.join('/') : '')

function readField(field: FormField): FormField {
  const { type, value, show_value: shown } = field
  const none = !value || (Array.isArray(value) && !value.length)
  switch (type) {
    case 'checkbox':
      return { ...field, show_value: shown?.length ? joined(shown) : '未选择' }
    case 'select':
    case 'radio':
      return { ...field, show_value: shown || '未选择' }
    case 'dateRange':
    case 'timeRange':
      return none
        ? { ...field, value: ['', ''], show_value: '未填写' }
        : { ...field, show_value: [value].flat().join(' ~ ') }
    case 'city':
      return none ? { ...field, value: [], show_value: '' } : { ...field, show_value: joined(shown) }
    default:
      return field
  }
}

/** The fields of a form, each with the text that it shows. The records are copies. */
export const readForm = (form: FormRecords | undefined): FormField[] =>
  Object.values(deepClone(form) ?? {}).map(readField)

/** The stored pictures of a field. */
export const picturesOf = ({ value }: FormField) => [value].flat().filter(Boolean).map(String)

export function textOf({ type, value, show_value: shown }: FormField): string {
  if (shown) return String(shown)
  if (type === 'city') return '未选择'
  return String(value ?? '') || '未填写'
}

declare module '@/composables/useHandOff' {
  interface HandOffs {
    /** a form to read, for pages/common/form */
    isFormData: { formData: FormRecords; formType?: number; title?: string }
    /** a text to read, for pages/common/content */
    content: { content: string; title?: string }
  }
}
