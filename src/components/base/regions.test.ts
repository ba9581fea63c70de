/*
 * Builds one small tree and looks paths up in it by code or by name, comparing only the codes
 * found. The last test covers countries, where several codes can share a name.
 */
import { expect, test } from 'vitest'
import { countries, regionPath, regionTree } from './regions'

/**
 * Both cities have a district of the same name, so a lookup by name must stay below the city
 * already found. Province 710000 has no cities, which ends its path after one step.
 */
const table = {
  country: { CN: '中国', CHN: '中国', NZ: '新西兰' },
  provinces: { 330000: '浙江省', 360000: '江西省', 710000: '台湾省' },
  citys: { 330000: { 330100: '杭州市' }, 360000: { 360100: '南昌市' } },
  areas: { 330100: { 330106: '西湖区' }, 360100: { 360103: '西湖区' } },
}
const tree = regionTree(table)
const path = (value: unknown[], named = false) => regionPath(tree, value, named).map(region => region.value)

test.each([
  ['codes as numbers', [330000, 330100, 330106], false, ['330000', '330100', '330106']],
  ['a district of the named city only', ['江西省', '南昌市', '西湖区'], true, ['360000', '360100', '360103']],
  ['as far as it is known', ['330000', '999'], false, ['330000']],
  ['a province without cities', ['台湾省'], true, ['710000']],
  ['nothing', [], false, []],
])('%s', (_, value, named, codes) => {
  expect(path(value, named)).toEqual(codes)
})

test('a country is offered once, by its first code', () => {
  expect(countries(table, true).map(one => one.value)).toEqual(['中国', '新西兰'])
  expect(countries(table, false).map(one => one.value)).toEqual(['CN', 'NZ'])
  // Holding CHN drops the other code of that name before duplicates are removed. Without it CN
  // would be kept and the path would come back empty.
  expect(regionPath(countries(table, false, 'CHN'), ['CHN'], false)).toMatchObject([{ text: '中国' }])
})
