import type { MerchFormField } from '@/api/merch'
import type { InfoRow, RowList } from '@/components/base/InfoRows.vue'

/** The member behind a merchant, by name and number. */
export const personText = (member?: { nickname?: string; mobile?: string } | null) =>
  `${member?.nickname || '--'}${member?.mobile ? `(${member.mobile})` : ''}`

type Place = Partial<Record<'address_province' | 'address_city' | 'address_area', string>>

export const regionText = ({ address_province, address_city, address_area }: Place) =>
  address_province ? [address_province, address_city, address_area].filter(Boolean).join(' ') : ''

/** A list that may come as JSON; what can't be read is empty. */
export function readList<T>(value: T[] | string | null | undefined): T[] {
  if (typeof value !== 'string') return Object.values(value ?? [])
  try {
    return Object.values((JSON.parse(value) as T[] | null) ?? [])
  } catch {
    return []
  }
}

export const pictureRow = (label: string, paths: string[]): InfoRow => ({ label, pictures: paths.filter(Boolean) })

/** The answers in a merchant's application. */
export const answerRows = (fields: MerchFormField[]): RowList =>
  fields.map(field => {
    const label = `${field.title}：`
    if (field.type === 'image') return { ...pictureRow(label, [field.value ?? []].flat()), empty: '' }
    return { label, value: field.type === 'area' ? regionText(field) : String(field.value ?? ''), empty: '' }
  })
