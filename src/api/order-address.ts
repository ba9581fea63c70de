type Code = number | string

/** Where an order goes; an overseas address has a country in place of the three regions. */
export interface OrderAddress {
  buyer_name: string
  buyer_mobile: string
  address_country?: string
  address_country_code?: Code
  address_province_code?: Code
  address_city_code?: Code
  address_area_code?: Code
  address_detail: string
  /** of the receiver: 1 is a woman. This and what follows belong to city deliveries. */
  gender?: number | string
  lng?: number | string
  lat?: number | string
  house?: string
}

/** Every field is always there. */
export interface AddressRequest {
  id: Code
  buyer_name: string
  buyer_mobile: string
  address_detail: string
  gender: number
  lng: number | string
  lat: number | string
  house: string
  country_code: Code
  province_code: Code
  city_code: Code
  area_code: Code
}

/** The parts of an address that was one text. */
export interface AddressParts {
  province_code: Code
  city_code: Code
  area_code: Code
  street: string
}
