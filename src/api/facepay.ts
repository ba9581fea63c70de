import { adds, post } from './endpoint'
import type { Scalar } from './endpoint'

/** A code of the shop's own, which customers scan to pay it. */
export interface FacepayCode {
  id: Scalar
  /** the address of its picture */
  qrcode: string
}

/** By the channel in which a customer pays; a channel may have none. */
export type FacepayCodes = Partial<Record<'wxapp' | 'wap', FacepayCode | null>>

const api = '/shop/apps/facepay/manage'

export const facePayInit = post<{ codes?: FacepayCodes }>(`${api}/helper/init`)
/** Each reset makes the printed codes worthless. */
export const facePayReset = adds<object, { id: Scalar }>(`${api}/code/reset`)
export const facePayDelete = adds<object, { id: Scalar }>(`${api}/code/delete`)
