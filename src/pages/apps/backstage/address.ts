import type { Regions } from '@/api/backstage'
import type { WheelOption } from '@/components/base/wheels'

/** The regions of an address as the region picker holds them; without a province there are none. */
export function regionOf(place: Regions): WheelOption[] {
  const { province, city, area, province_code, city_code, area_code } = place
  if (!province_code) return []
  return [
    { text: province, value: String(province_code) },
    { text: city, value: String(city_code) },
    { text: area, value: String(area_code) },
  ]
}
