/** A line whose price staff may change. */
export interface PriceLine {
  id: number
  thumb: string
  title: string
  price_unit: string
  unit: string
  total: number
  /** the line's amount as it stands */
  price: string
  /** the same before any change by staff */
  price_original: string
  price_change: string | number
}

export interface PriceForm {
  order: {
    id: number
    dispatch_price: string
    /** of the whole order with its freight, before any change */
    original_price: string
    original_dispatch_price: string
  }
  order_goods: PriceLine[]
}

export interface PriceRequest {
  id: number
  dispatch_price: string
  total_price: string
  change_items: { id: number; price_change: string }[]
}

export interface PriceChange {
  id: number
  /** who changed it */
  name: string
  create_time: string
  before_price: string
  after_price: string
  change_price: string
}
