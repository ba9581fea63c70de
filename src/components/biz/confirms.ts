import type { Reply } from '@/api/endpoint'
import {
  orderBookeaseFinish,
  orderBookeaseService,
  orderBookingConfirmUse,
  orderBookingOnceConfirmUse,
  orderFinish,
  orderPay,
  orderRefundAndClose,
} from '@/api/order'

/** What the operator typed: only what the sheet asked for. */
export interface ConfirmFields {
  password?: string
  remark_close_saler?: string
}

export interface ConfirmTarget {
  id: number | string
  finishCode: string
}

export interface Confirm {
  /** the sheet's title begins with "手动" */
  manual: boolean
  /** takes the customer's order away */
  danger?: true
  send: (target: ConfirmTarget, fields: ConfirmFields) => Promise<Reply<object>>
}

const refund: Confirm['send'] = ({ id }, fields) => orderRefundAndClose({ id, ...fields })

/** The actions on an order, or on a booked service, that the operator confirms. */
export const confirms = {
  pay: { manual: true, send: ({ id }, fields) => orderPay({ id, ...fields }) },
  finish: { manual: true, send: ({ id }, fields) => orderFinish({ id, ...fields }) },
  confirmUse: { manual: true, send: ({ id }, fields) => orderBookingConfirmUse({ order_id: id, ...fields }) },
  refund: { manual: true, danger: true, send: refund },
  closeOrder: { manual: false, danger: true, send: refund },
  bookingOnceConfirm: {
    manual: true,
    send: ({ id, finishCode }, fields) =>
      orderBookingOnceConfirmUse({ order_id: id, finish_code: finishCode, ...fields }),
  },
  bookease1: { manual: false, send: ({ id }, fields) => orderBookeaseService({ id, ...fields }) },
  bookease2: { manual: false, send: ({ id }, fields) => orderBookeaseFinish({ id, ...fields }) },
} satisfies Record<string, Confirm>

export type ConfirmType = keyof typeof confirms
