import type { RegionTable } from '@/api/core'

export interface Region {
  text: string
  value: string
  children?: Region[]
}

const items = (names: Record<string, string> = {}) => Object.entries(names).map(([value, text]) => ({ text, value }))

/** Provinces with their cities and those with their districts, each name once a level. */
export const regionTree = ({ provinces, citys = {}, areas = {} }: RegionTable): Region[] =>
  unique(items(provinces)).map(province => ({
    ...province,
    children: items(citys[province.value]).map(city => ({ ...city, children: items(areas[city.value]) })),
  }))

/** The countries; with `named` a country is held by its name. One that has several codes keeps the one it is held by. */
export function countries({ country }: RegionTable, named: boolean, held?: unknown): Region[] {
  const all = items(country)
  const chosen = all.find(one => one.value === String(held))
  const offered = all.filter(one => one === chosen || one.text !== chosen?.text)
  return unique(offered).map(one => (named ? { ...one, value: one.text } : one))
}

/** Of several codes of one name the first counts. */
const unique = (regions: Region[]) =>
  regions.filter(({ text }, at) => regions.findIndex(region => region.text === text) === at)

/** The items of a path of codes or names, as far as the table knows them. */
export function regionPath(tree: Region[], [first, ...rest]: unknown[], named: boolean): Region[] {
  const found = tree.find(region => region[named ? 'text' : 'value'] === String(first ?? ''))
  return found ? [found, ...regionPath(found.children ?? [], rest, named)] : []
}
