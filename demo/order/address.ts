import {
  orderEditAddressGet,
  orderEditAddressPost,
  orderUtilsGetAddress,
  orderUtilsSmartAddress,
} from '../../src/api/order'
import type { AddressParts, OrderAddress } from '../../src/api/order-address'
import { orderStatus } from '../../src/api/order-codes'
import type { Order } from './order'
import { orderOf } from './op'
import { regionTable } from '../core/regions'
import { answers, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'

const { country, provinces, citys, areas } = regionTable

export const codeOf = (names: Record<string, string> = {}, name = '') =>
  Object.entries(names).find(([, one]) => one === name)?.[0] ?? ''

/** An order whose goods have not all left yet. */
function addressable(call: Call): Order {
  const order = orderOf(call)
  return order.status === orderStatus.unpaid || order.status === orderStatus.paid
    ? order
    : refuse(`订单${order.status_text}，不能修改地址`)
}

function addressForm({ buyer_name, buyer_mobile, address_info: home, address_country, gender, house }: Order) {
  const province = codeOf(provinces, home?.province)
  const city = codeOf(citys[province], home?.city)
  const form: OrderAddress = {
    buyer_name,
    buyer_mobile,
    address_country: country[address_country ?? ''] ?? '',
    address_country_code: address_country ?? '',
    address_province_code: province,
    address_city_code: city,
    address_area_code: codeOf(areas[city], home?.area),
    address_detail: home?.detail ?? '',
    gender: gender ?? 0,
    lng: home?.lng ?? '',
    lat: home?.lat ?? '',
    house: house ?? '',
  }
  return form
}

/** Reads the regions off the front of an address. */
export function partsOf(address: string): AddressParts {
  let rest = address.trim()
  const take = (names: Record<string, string> = {}) => {
    const [code, name] = Object.entries(names).find(([, one]) => rest.startsWith(one)) ?? refuse('未识别到省市区')
    rest = rest.slice(name.length)
    return code
  }
  const province_code = take(provinces)
  const city_code = take(citys[province_code])
  return { province_code, city_code, area_code: take(areas[city_code]), street: rest }
}

export const orderAddress: Area = {
  routes: [
    answers(orderEditAddressGet, call => addressForm(addressable(call))),

    answers(orderEditAddressPost, call => {
      const order = addressable(call)
      const given = (name: keyof typeof call.query) => text(call.query[name]).trim()
      if (!given('buyer_name') || !given('buyer_mobile')) refuse('请填写收件人')
      const abroad = given('country_code')
      const [province, city, area] = [given('province_code'), given('city_code'), given('area_code')]
      if (abroad ? !country[abroad] : !areas[city]?.[area] || !citys[province]?.[city]) refuse('地区不正确')
      Object.assign(order, {
        buyer_name: given('buyer_name'),
        buyer_mobile: given('buyer_mobile'),
        address_country: abroad || undefined,
        gender: number(given('gender')),
        house: given('house'),
        address_info: {
          province: provinces[province],
          city: citys[province]?.[city],
          area: areas[city]?.[area],
          detail: given('address_detail'),
          ...(given('lng') && { lng: number(given('lng')), lat: number(given('lat')) }),
        },
      })
    }),

    /** Knows the homes of the members, and answers the nearest one. */
    answers(orderUtilsGetAddress, ({ shop, query }) => {
      const away = ({ lng, lat }: { lng: number; lat: number }) =>
        Math.hypot(lng - number(query.lng), lat - number(query.lat))
      const homes = shop.members.map(member => member.address)
      const near = homes.reduce((best, one) => (away(one) < away(best) ? one : best))
      if (away(near) > 1) refuse('该位置没有地址信息')
      return { data: { address: [near.province, near.city, near.area, near.detail].join('') } }
    }),

    answers(orderUtilsSmartAddress, ({ query }) => ({ data: partsOf(text(query.address)) })),
  ],
}
