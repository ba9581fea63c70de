/*
 * Moves an order's delivery address between the server's record, an editable form and the request
 * that saves it. addressForm fills the form, addressFault names the first gap in it, and
 * addressRequest builds the payload. The form keeps domestic and overseas regions apart, and the
 * overseas flag given to the last two decides which of them counts. addressRequest relies on a
 * form that addressFault has found complete.
 */
import type { AddressRequest, OrderAddress } from '@/api/order-address'
import { dispatchType } from '@/api/order-codes'
import { contactNumber } from '@/components/base/cells'
import { isBlank, isOne } from '@/utils/flags'

type Code = number | string

export interface AddressForm {
  buyer_name: string
  buyer_mobile: string
  /** province, city and district */
  address: Code[]
  /** the one country */
  oversea: Code[]
  address_detail: string
  house: string
  gender: number
  lng: Code
  lat: Code
}

export const regionModes = [
  { id: 0, name: '中国' },
  { id: 1, name: '海外' },
]

export const genders = [
  { id: 0, name: '先生' },
  { id: 1, name: '女士' },
]

export function addressForm(sent: OrderAddress): AddressForm {
  // These defaults replace undefined only; a null in the record would go on into the form.
  const { buyer_name = '', buyer_mobile = '', address_detail = '', house = '', lng = '', lat = '' } = sent
  const regions = [sent.address_province_code, sent.address_city_code, sent.address_area_code]
  return {
    buyer_name,
    buyer_mobile,
    address: sent.address_country ? [] : regions.map(code => code ?? ''),
    oversea: sent.address_country ? [sent.address_country_code ?? ''] : [],
    address_detail,
    house,
    gender: isOne(sent.gender) ? 1 : 0,
    lng,
    lat,
  }
}

/** The first field that is still to be filled in. */
export function addressFault(form: AddressForm, dispatch: number, overseas: boolean) {
  if (isBlank(form.buyer_name)) return '请填写收件人姓名'
  if (isBlank(form.buyer_mobile)) return '请填写手机号码'
  if (overseas && !form.oversea[0]) return '请选择国家'
  // Checks the three levels by index and not by length, so an empty list and ['1', '2', ''] both
  // fail.
  if (!overseas && ![0, 1, 2].every(level => form.address[level])) return '请选择省市区'
  if (dispatch === dispatchType.express && isBlank(form.address_detail)) return '请填写详细地址'
  // Yields false and not undefined when nothing is missing, so callers should test the result for
  // truthiness.
  return dispatch === dispatchType.city && isBlank(form.house) && '请填写门牌号'
}

export function addressRequest(id: Code, form: AddressForm, dispatch: number, overseas: boolean): AddressRequest {
  const { buyer_name, buyer_mobile, address_detail, gender, lng, lat, house } = form
  // Overseas, the empty list lets all three defaults apply, so region codes still held in the form
  // are not sent.
  const [province_code = '', city_code = '', area_code = ''] = overseas ? [] : form.address
  return {
    id,
    buyer_name,
    buyer_mobile: contactNumber(String(buyer_mobile ?? '')),
    address_detail,
    ...(dispatch === dispatchType.city ? { gender, lng, lat, house } : { gender: 0, lng: '', lat: '', house: '' }),
    country_code: overseas ? form.oversea[0]! : '',
    province_code,
    city_code,
    area_code,
  }
}
