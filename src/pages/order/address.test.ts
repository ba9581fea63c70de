/*
 * Follows an address from the stored record through the form to its check and its request. The
 * kind of delivery and the overseas switch decide which fields are required and which are sent.
 */
import { expect, test } from 'vitest'
import { addressFault, addressForm, addressRequest } from './address'

const sent = {
  buyer_name: '王晓芸',
  buyer_mobile: '13800138000',
  address_province_code: 330000,
  address_city_code: 330100,
  address_area_code: 330108,
  address_detail: '江汉路 1515 号',
  gender: '1',
  lng: 120.2,
  lat: 30.2,
  house: '6 幢',
}
/**
 * Keeps its region codes, yet counts as having no region when the delivery isn't overseas.
 */
const abroad = { ...sent, address_country: '新西兰', address_country_code: 'NZ' }

// Dispatch 3 is the city delivery: it needs a house number but no detailed address, and the others
// the reverse. `false` means no fault.
test.each([
  [sent, { buyer_name: ' ', buyer_mobile: '' }, 1, false, '请填写收件人姓名'],
  [sent, { buyer_mobile: '' }, 1, false, '请填写手机号码'],
  [abroad, {}, 1, false, '请选择省市区'],
  [sent, {}, 1, true, '请选择国家'],
  [sent, { address_detail: '' }, 1, false, '请填写详细地址'],
  [sent, { address_detail: '' }, 3, false, false],
  [sent, { house: '' }, 3, false, '请填写门牌号'],
  [sent, { house: '' }, 1, false, false],
])('%#: an address with %j', (from, change, dispatch, overseas, fault) => {
  expect(addressFault({ ...addressForm(from), ...change }, dispatch, overseas)).toBe(fault)
})

test('only city deliveries send the point, the house and the form of address', () => {
  const person = { id: 5, buyer_name: sent.buyer_name, buyer_mobile: sent.buyer_mobile }
  const regions = { province_code: 330000, city_code: 330100, area_code: 330108, country_code: '' }
  const address = { ...person, ...regions, address_detail: sent.address_detail }
  const city = { gender: 1, lng: 120.2, lat: 30.2, house: '6 幢' }
  // The country prefix and the spaces must be gone by the time the request is built.
  const copied = { ...sent, buyer_mobile: '+86 138 0013 8000' }
  expect(addressRequest(5, addressForm(copied), 3, false)).toEqual({ ...address, ...city })
  expect(addressRequest(5, addressForm(sent), 1, false)).toEqual({ ...address, gender: 0, lng: '', lat: '', house: '' })
  expect(addressRequest(5, addressForm(abroad), 1, true)).toMatchObject({
    country_code: 'NZ',
    province_code: '',
    city_code: '',
    area_code: '',
  })
})
