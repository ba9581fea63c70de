import { adds, get, listed, post } from './endpoint'
import type { Of, Scalar } from './endpoint'

/** How far a delivery note has come. */
export const DeliveryNoteStatus = { waiting: '0', underWay: '1', delivered: '2' } as const

/** What waits for a pickup point on a route. */
export const RouteStoreStatus = { nothing: '-1', waiting: '0', underWay: '1' } as const

interface Load {
  /** pieces */
  goods_total?: Scalar
  /** kinds of goods */
  goods_num?: Scalar
  has_weight_goods?: Scalar
  /** kilograms */
  goods_weight?: Scalar
}

export interface DeliveryRoute extends Load {
  id: Scalar
  name: string
  /** there is something to deliver */
  delivery?: Scalar
  store_num?: Scalar
}

export interface DeliveryRouteDetail extends Load {
  name: string
  delivery?: Scalar
  store_count?: Scalar
}

export interface RoutePickupPoint extends Load {
  id: Scalar
  name: string
  status: Scalar
  info?: { address?: string; mobile?: string; lat?: Scalar; lng?: Scalar; title?: string } | null
  /** its notes on this route */
  delivery_note_id?: Scalar[] | null
}

export interface DeliveryStoreInfo {
  name?: string
  address?: string
  address_lat?: Scalar
  address_lng?: Scalar
  contact_phone?: string
}

export interface DeliveryNote {
  id: Scalar
  gen_num: string
  status: Scalar
  name: string
  storeInfo?: DeliveryStoreInfo | null
  /** pieces */
  goods_count?: Scalar
}

export interface DeliveryNoteGoods {
  id: Scalar
  thumb?: string
  title: string
  total?: Scalar
  unit?: string
  type?: Scalar
  distribution_weight_total?: Scalar
}

export interface DeliveryNoteDetail extends Omit<DeliveryNote, 'id'> {
  create_time?: string
  noteMap?: DeliveryNoteGoods[] | null
  /** kinds of goods */
  goods_style_count?: Scalar
  has_weight_goods?: Scalar
  distribution_weight_total?: Scalar
  remark_count?: Scalar
}

export interface DeliveryNoteRemark {
  id: number
  manager_name: string
  create_time: string
  remark: string
}

export interface DeliveryStatistic {
  key: string
  value: Scalar
  /** per cent against the period before, "0" or "-" */
  ratio?: Scalar
}

export interface DeliveryOverview {
  /** what is still to be delivered today */
  day?: { store?: Scalar; total?: Scalar; num?: Scalar; weight?: Scalar } | null
  statistics: DeliveryStatistic[]
}

const manage = '/shop/apps/mttuan/manage'
const paths = `${manage}/path-manage`
const notes = `${manage}/delivery-note`

export const pathManageList = get<{ list: DeliveryRoute[] }, { name?: string }>(`${paths}/list`, listed)
export const pathManageDetail = get<
  { info?: DeliveryRouteDetail | null; stores: RoutePickupPoint[] },
  Of & { status: Scalar }
>(`${paths}/detail`, { lists: ['stores'] })
/** Moves all notes of a pickup point on. */
export const pathManageOp = post<object, { path_id: Scalar; op: 'start' | 'cancel' | 'send'; id: Scalar }>(
  `${paths}/op`,
)
export const pathManageOverview = get<DeliveryOverview, { type: Scalar }>(`${paths}/overview`, {
  lists: ['statistics'],
})

export const deliveryList = get<{ list: DeliveryNote[] }, { status: Scalar; keywords?: string }>(
  `${paths}/delivery-list`,
  listed,
)
export const deliveryDetail = get<{ info: DeliveryNoteDetail }, Of>(`${paths}/deliver-detail`, { about: 'info' })
export const startDelivery = post<object, { id: Scalar }>(`${notes}/start-delivery`)
export const completeDelivery = post<object, { id: Scalar }>(`${notes}/complete-delivery`)
export const cancelDelivery = post<object, { id: Scalar }>(`${notes}/cancel-delivery`)

export const deliveryNoteRemarkList = get<{ list: DeliveryNoteRemark[] }, Of>(`${notes}/remark-list`, listed)
export const deliveryNoteRemarkAdd = adds<object, { id: Scalar; remark: string }>(`${notes}/remark`)
