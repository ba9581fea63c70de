/*
 * Joins the areas around orders into the single array `orderAreas`, so that whoever wants them all
 * imports one name; an area added to this folder belongs to it only once it is listed there.
 */
import { orderAddress } from './address'
import { orderCards } from './cards'
import { orderDetail } from './detail'
import { orderList } from './list'
import { orderOp } from './op'
import { orderOverview } from './overview'
import { orderPackage } from './package'
import { orderPrice } from './price'
import { afterSale } from './refund'
import { singleRefund } from './refund-single'
import { remark } from './remark'
import { service } from './service'
import type { Area } from '../routes'

export const orderAreas: Area[] = [
  afterSale,
  singleRefund,
  orderList,
  orderDetail,
  orderCards,
  service,
  orderPrice,
  remark,
  orderOp,
  orderPackage,
  orderAddress,
  orderOverview,
]
