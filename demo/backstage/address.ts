/*
 * Lists a member's addresses with their region codes and takes a pasted address apart into the
 * same kind of parts. Both rest on nested region tables: provinces by code, cities by province
 * code and areas by city code. Listing goes from names to codes, while reading a paste goes from
 * codes back to the full names.
 */
import { backstageGetManageAddress, backstagePostAddressSmart } from '../../src/api/backstage'
import type { MemberAddress, SmartAddressResult } from '../../src/api/backstage'
import { regionTable } from '../core/regions'
import type { Address, Member } from '../member/member'
import { codeOf, partsOf } from '../order/address'
import { answers, refuse, text } from '../routes'
import type { Area } from '../routes'

const { provinces, citys, areas } = regionTable

/**
 * Has to go from the top down, because each code picks the table in which the next name is sought.
 */
export function regionCodes({ province, city, area }: Pick<Address, 'province' | 'city' | 'area'>) {
  const province_code = codeOf(provinces, province)
  const city_code = codeOf(citys[province_code], city)
  return { province_code, city_code, area_code: codeOf(areas[city_code], area) }
}

/** Where a member has things sent, some also to the office. Who was taken in at the counter has no address yet. */
function addressesOf({ id, realname: name, mobile, address }: Member): MemberAddress[] {
  const { province, city, area, detail } = address
  if (!province) return []
  // Ids are built from the member's: member 12 has 120 for home and 121 for the office, so they do
  // not clash with those of other members.
  const home = {
    id: id * 10,
    name,
    mobile,
    province,
    city,
    area,
    address: detail,
    ...regionCodes(address),
    is_default: 1,
  }
  const office = { province: '上海市', city: '上海市', area: '浦东新区' }
  // The order of the spreads matters: the office region and its codes have to come after home, or
  // the home codes would stay.
  const work = {
    ...home,
    ...office,
    ...regionCodes(office),
    id: id * 10 + 1,
    address: '世纪大道 100 号 28 楼',
    is_default: 0,
  }
  // Members with an odd id have only a home. For the others the office stands first, though home
  // remains the default.
  return id % 2 ? [home] : [work, home]
}

const names = Object.values(provinces)

/** Takes a pasted text apart: a name, a number and an address, in any order and with any signs between them. */
function readAddress(pasted: string): SmartAddressResult {
  // Also accepts a masked number such as 138****1234, since asterisks count as digits after the
  // first three.
  const mobile = /1\d{2}[\d*]{8}/.exec(pasted)?.[0] ?? ''
  // Number and labels go out first, so that they end up neither in the name nor in the street.
  const rest = pasted.replace(mobile, ' ').replace(/(收货人|姓名|电话|手机号?|地址|所在地区)[:：]?/g, ' ')
  // The address starts at the earliest province name. With none found, Math.min of nothing is
  // Infinity, which the next line catches.
  const start = Math.min(...names.map(name => rest.indexOf(name)).filter(at => at >= 0))
  if (!Number.isFinite(start)) refuse('未识别到省市区，请检查地址')
  const { province_code, city_code, area_code, street } = partsOf(rest.slice(start))
  // What stands before the province is the name: '收货人：某某，138****1234 浙江省…' leaves '某某' once label,
  // number, comma and blanks are gone.
  return {
    name: rest.slice(0, start).replace(/[\s,，;；]+/g, ''),
    mobile,
    province: provinces[province_code]!,
    province_code,
    city: citys[province_code]![city_code]!,
    city_code,
    area: areas[city_code]![area_code]!,
    area_code,
    street: street.replace(/^[\s,，]+|[\s,，]+$/g, ''),
  }
}

export const memberAddresses: Area = {
  routes: [
    /** `type` 1 asks for those that a rider reaches. */
    answers(backstageGetManageAddress, ({ shop, query }) => {
      const member = shop.members.find(one => text(one.id) === text(query.member_id)) ?? refuse('会员不存在')
      // Only type 1 filters, by one fixed city; with another type every address passes.
      const near = (one: MemberAddress) => text(query.type) !== '1' || one.city === '杭州市'
      return { data: { list: addressesOf(member).filter(near) } }
    }),

    answers(backstagePostAddressSmart, ({ query }) => ({
      result: readAddress(text(query.address).trim() || refuse('请输入地址')),
    })),
  ],
}
