import gcoord from 'gcoord'
import { http } from './http'
import type { Place } from './places'

/**
 * The platform's records hold positions as maps of the mainland show them, shifted by a fixed rule (GCJ-02). Phones,
 * and the maps of the rest of the world, know the true ones.
 */
export type Position = Pick<Place, 'latitude' | 'longitude'>

/** The fifth digit is a metre. */
export const rounded = ({ latitude, longitude }: Position): Position => ({
  latitude: Number(latitude.toFixed(5)),
  longitude: Number(longitude.toFixed(5)),
})

type Pair = [longitude: number, latitude: number]

type System = Parameters<typeof gcoord.transform>[1]

const mapIsTrue = /^wgs/i.test(import.meta.env.VITE_MAP_DATUM ?? '')

function converted(from: System, to: System, { latitude, longitude }: Position): Position {
  const [lng, lat] = gcoord.transform<Pair>([longitude, latitude], from, to)
  return rounded({ latitude: lat, longitude: lng })
}

/** The position of a record on the map that the build was given, and back. */
export const toMap = (position: Position) => (mapIsTrue ? converted(gcoord.GCJ02, gcoord.WGS84, position) : position)
export const fromMap = (position: Position) => (mapIsTrue ? converted(gcoord.WGS84, gcoord.GCJ02, position) : position)

/** Where the phone is; fails when it may not tell. */
export const currentPosition = () =>
  new Promise<Position>((resolve, reject) => {
    if (!navigator.geolocation) return reject(new Error('no geolocation'))
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve(converted(gcoord.WGS84, gcoord.GCJ02, coords)),
      reject,
      { enableHighAccuracy: true, timeout: 15000 },
    )
  })

/** As the search of places answers them; anything may be missing. */
type Found = Partial<Record<keyof Place, unknown>>

function readPlace({ name, address, latitude, longitude }: Found): Place[] {
  const position = { latitude: Number(latitude ?? NaN), longitude: Number(longitude ?? NaN) }
  if (!name || !Number.isFinite(position.latitude + position.longitude)) return []
  return [{ ...fromMap(position), name: String(name), address: String(address ?? '') }]
}

/** Places of a name, near the position if there is one, or those around it; none without a search. */
export async function findPlaces(keyword: string, near?: Position): Promise<Place[]> {
  const search = import.meta.env.VITE_MAP_SEARCH
  if (!search) return []
  const { statusCode, data } = await http({
    url: new URL(search, location.href).href,
    data: { keyword, ...(near && toMap(near)) },
    timeout: 10000,
  })
  const { list } = (data ?? {}) as { list?: Found[] }
  if (statusCode !== 200 || !Array.isArray(list)) throw new Error(`the search of places answered ${statusCode}`)
  return list.flatMap(readPlace)
}
