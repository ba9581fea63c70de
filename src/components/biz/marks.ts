import type { RowMark } from '@/components/base/InfoRows.vue'
import { openLocation } from '@/platform/places'
import { callNumber } from '@/utils/methods/call'
import Place from '~icons/ri/map-pin-2-fill'
import Phone from '~icons/ri/phone-fill'

/** Calls the number that a row shows. */
export const phoneMark = (number?: string): RowMark | undefined =>
  number ? { icon: Phone, name: '拨打电话', onTap: () => void callNumber(number) } : undefined

/** Shows the address of a row on the map, where its place is known. */
export function placeMark(
  place: { lat?: number | string; lng?: number | string; detail?: string } | null | undefined,
  name: string,
): RowMark | undefined {
  const { lat, lng, detail = '' } = place ?? {}
  if (!lat || !lng) return undefined
  const location = { latitude: Number(lat), longitude: Number(lng), name, address: detail }
  return { icon: Place, name: '查看地图', onTap: () => void openLocation(location) }
}
