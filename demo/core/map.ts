/*
 * Stands in for a map service with one small table of places. searchPlaces filters and sorts that
 * table by keyword or position, and mapTile draws it as an SVG tile along with a river, a lake and
 * a grid of streets. Both work from longitude and latitude; only mapTile turns them into pixels.
 */
import { number, text } from '../routes'
import type { Params } from '../routes'

/** The demo shop's city, as its map and the search of places know it: longitude, latitude, name and address. */
const places: [lng: number, lat: number, name: string, address: string][] = [
  [120.2119, 30.2084, '江南大道 228 号', '浙江省杭州市滨江区'],
  [120.2018, 30.2011, '江汉路 1515 号', '浙江省杭州市滨江区'],
  [120.2153, 30.2115, '星光大道', '滨江区江南大道 228 号旁'],
  [120.2094, 30.2049, '江陵路地铁站', '滨江区江陵路'],
  [120.2087, 30.2142, '滨江公园', '滨江区闻涛路'],
  [120.1689, 30.2561, '平海路 58 号', '浙江省杭州市上城区'],
  [120.1651, 30.2528, '湖滨步行街', '上城区东坡路'],
  [120.1327, 30.3154, '登云路 51 号', '浙江省杭州市拱墅区'],
  [120.1249, 30.2763, '文三路 478 号', '浙江省杭州市西湖区'],
  [120.2712, 30.1846, '金城路 333 号', '浙江省杭州市萧山区'],
  [120.0175, 30.2865, '文一西路 998 号', '浙江省杭州市余杭区'],
  [120.3517, 30.3012, '2 号大街 501 号', '浙江省杭州市钱塘区'],
  [120.3479, 30.3078, '下沙文化广场', '钱塘区 2 号大街'],
]
const river: [lng: number, lat: number][] = [
  [120.02, 30.05],
  [120.1, 30.15],
  [120.15, 30.2],
  [120.2, 30.228],
  [120.25, 30.25],
  [120.32, 30.26],
  [120.42, 30.32],
  [120.6, 30.38],
]
const lake = [120.145, 30.247] as const

/** The places of a name, or those around a position, nearest first. */
export function searchPlaces(query: Params) {
  const wanted = text(query.keyword).trim()
  // A plain distance in degrees. Without a position it is 0 for each place, so all of them fit and
  // the sort keeps the table's order.
  const away = ([lng, lat]: (typeof places)[number]) =>
    query.latitude ? Math.hypot(lng - number(query.longitude), lat - number(query.latitude)) : 0
  const fits = (place: (typeof places)[number]) => {
    const [, , name, address] = place
    // A keyword matches in both directions, so a longer address that contains a place's name finds
    // it too. Without one, places within 0.05 degrees fit.
    return wanted ? `${address}${name}`.includes(wanted) || wanted.includes(name) : away(place) < 0.05
  }
  const list = places.filter(fits).sort((one, other) => away(one) - away(other))
  return { list: list.map(([longitude, latitude, name, address]) => ({ name, address, latitude, longitude })) }
}

/** A piece of the map, 256 pixels wide: water, a grid of streets that grows denser, and the places with their names. */
export function mapTile(zoom: number, column: number, row: number): string {
  // The whole world's width in pixels, doubling with each zoom: 256 at zoom 0, 2097152 at zoom 13.
  const size = 256 * 2 ** zoom
  // Web Mercator, relative to the tile's corner: longitude 0 and latitude 0 at zoom 0 fall on 128,
  // 128. Results outside 0 to 256 lie on other tiles.
  const point = ([lng, lat]: readonly [number, number, ...unknown[]]) => {
    const angle = (lat * Math.PI) / 180
    const x = ((lng + 180) / 360) * size - column * 256
    const y = ((1 - Math.log(Math.tan(angle) + 1 / Math.cos(angle)) / Math.PI) / 2) * size - row * 256
    return [Math.round(x), Math.round(y)] as const
  }
  const streets = (zoom < 9 ? [] : [0, 128]).flatMap((at, index) => {
    const street = (tile: number, path: string) => {
      // Streets are counted across tiles, two to each, and every fourth is wide. The choice
      // depends only on the tile's number, so a street looks the same along its whole length.
      const wide = (tile * 2 + index) % 4 === 0
      return `<path d="${path}" stroke="${wide ? '#fbe3a1' : '#fff'}" stroke-width="${wide ? 12 : 6}"/>`
    }
    return [street(column, `M${at} 0V256`), street(row, `M0 ${at}H256`)]
  })
  const [x, y] = point(lake)
  const city = zoom < 13 ? `<text x="${x + 8}" y="${y + 4}" font-size="15">杭州市</text>` : ''
  // Reaches 200 pixels past the tile, so that a name starting on a neighbouring tile is continued
  // here and not cut at the edge.
  const near = (at: readonly [number, number]) => at.every(part => part > -200 && part < 456)
  const names = places.flatMap(place => {
    const at = point(place)
    if (zoom < 13 || !near(at)) return []
    return `<circle cx="${at[0]}" cy="${at[1]}" r="4" fill="#7a8699"/><text x="${at[0] + 8}" y="${at[1] + 4}">${place[2]}</text>`
  })
  // Water is sized from the world's width to grow with the zoom: the river is about 70 pixels wide
  // at zoom 13.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256" viewBox="0 0 256 256">
  <path fill="#f0f1ec" d="M0 0h256v256H0z"/>${streets.join('')}
  <g stroke="#b5d7ee" fill="none" stroke-linejoin="round"><path d="M${river.map(place => point(place).join(' ')).join('L')}" stroke-width="${size / 30000}"/></g>
  <ellipse cx="${x}" cy="${y}" rx="${size / 26000}" ry="${size / 22000}" fill="#b5d7ee"/>
  <g font-family="sans-serif" font-size="12" fill="#4e5969" stroke="#fff" stroke-width="3" paint-order="stroke">${city}${names.join('')}</g>
</svg>`
}
