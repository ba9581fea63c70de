import { createPrompt } from './prompt'
import { shell } from './shell'

export interface Place {
  latitude: number
  longitude: number
  name: string
  address?: string
}

/** The build was given a map to choose on. */
export const hasMap = !!import.meta.env.VITE_MAP_TILES

const { answer: placeAnswer, ask } = createPrompt<Place>()
export { placeAnswer }

/** What the open view starts from. */
export let startPlace: Partial<Place> = {}

/**
 * Lets the person choose a place, beginning at the given position or else with a search for the name; answers nothing
 * when they leave without one.
 */
export function chooseLocation(start: Partial<Place> = {}): Promise<Place | undefined> {
  startPlace = start
  return shell.maps?.choose ? shell.maps.choose(start) : ask()
}

/** Shows a place on the phone's map, in a browser on a map's website. */
export async function openLocation(place: Place): Promise<void> {
  if (shell.maps) return shell.maps.open(place)
  // the name may be a buyer's, which is nobody else's business
  const { latitude, longitude, name, address = name } = place
  const query = new URLSearchParams({ position: `${longitude},${latitude}`, name: address, callnative: '1' })
  window.open(`https://uri.amap.com/marker?${query}`, '_blank', 'noopener')
}
