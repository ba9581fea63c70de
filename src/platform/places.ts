import { createPrompt } from './prompt'
import { shell } from './shell'

export interface Place {
  latitude: number
  longitude: number
  name: string
  address?: string
}

const { answer: placeAnswer, ask } = createPrompt<Place>()
export { placeAnswer }

/** Lets the person choose a place; answers nothing when they leave without one. */
export const chooseLocation = (): Promise<Place | undefined> => (shell.maps ? shell.maps.choose() : ask())

/** Shows a place on the phone's map, in a browser on a map's website. */
export async function openLocation(place: Place): Promise<void> {
  if (shell.maps) return shell.maps.open(place)
  const { latitude, longitude, name } = place
  const query = new URLSearchParams({ position: `${longitude},${latitude}`, name, callnative: '1' })
  window.open(`https://uri.amap.com/marker?${query}`, '_blank', 'noopener')
}
