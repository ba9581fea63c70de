import { circleMarker, control, divIcon, map as createMap, marker, tileLayer } from 'leaflet'
import 'leaflet/dist/leaflet.css'
import { fromMap, rounded, toMap } from './positions'
import type { Position } from './positions'

export interface MapOptions {
  /** what marks the chosen place: its lower edge points there */
  pin: HTMLElement
  /** one finger scrolls the page, two move the map */
  inPage?: boolean
  onTap: (position: Position) => void
  /** no part of the map has come */
  onFail: () => void
}

/** The whole country, until a place is known. */
const country: [number, number] = [35, 104]
const close = 16

/** Draws the map that the build was given into an element. */
export function drawMap(root: HTMLElement, { pin, inPage = false, onTap, onFail }: MapOptions) {
  const touch = matchMedia('(pointer: coarse)').matches
  const credit = import.meta.env.VITE_MAP_CREDIT
  const map = createMap(root, {
    center: country,
    zoom: 4,
    zoomControl: false,
    attributionControl: !!credit,
    dragging: !(inPage && touch),
    scrollWheelZoom: !inPage,
  })
  map.attributionControl?.setPrefix(false)
  if (!touch) control.zoom({ zoomInTitle: '放大', zoomOutTitle: '缩小' }).addTo(map)

  const tiles = tileLayer(import.meta.env.VITE_MAP_TILES!, { minZoom: 3, maxZoom: 18, attribution: credit })
  let came = false
  tiles.on('tileload', () => (came = true))
  tiles.on('load', () => came || onFail())
  tiles.addTo(map)
  map.on('click', ({ latlng }) => {
    const { lat: latitude, lng: longitude } = latlng.wrap()
    onTap(rounded(fromMap({ latitude, longitude })))
  })

  const placeOf = (position: Position) => {
    const { latitude, longitude } = toMap(position)
    return [latitude, longitude] as [number, number]
  }
  const chosen = marker(country, { icon: divIcon({ html: pin, className: '', iconSize: [0, 0] }), interactive: false })
  const phone = circleMarker(country, { radius: 7, color: '#fff', weight: 3, fillColor: '#1f6ded', fillOpacity: 1 })
  const resized = new ResizeObserver(() => root.clientWidth && map.invalidateSize())
  resized.observe(root)

  const centre = (place: [number, number]) => map.setView(place, Math.max(map.getZoom(), close), { animate: false })

  return {
    /** marks the chosen place and brings it to the middle */
    mark(position: Position) {
      chosen.setLatLng(placeOf(position)).addTo(map)
      centre(placeOf(position))
    },
    /** shows where the phone is */
    locate(position: Position) {
      phone.setLatLng(placeOf(position)).addTo(map)
      centre(placeOf(position))
    },
    /** asks anew for the parts that are missing */
    redraw: () => tiles.redraw(),
    remove() {
      resized.disconnect()
      map.remove()
    },
  }
}
