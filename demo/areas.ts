import { account } from './account'
import { business } from './business'
import { cashier } from './cashier'
import { customer } from './customer'
import { attachment } from './attachment'
import { dashboard } from './dashboard'
import { goods } from './goods'
import { member } from './member'
import { message } from './message'
import { notice } from './notice'
import { orderAddress } from './order-address'
import { orderCards } from './order-cards'
import { orderDetail } from './order-detail'
import { orderList } from './order-list'
import { orderOp } from './order-op'
import { orderPackage } from './order-package'
import { orderPrice } from './order-price'
import { orderOverview } from './order-overview'
import { profile } from './profile'
import { qrLogin } from './qr-login'
import { recovery } from './recovery'
import { afterSale } from './refund'
import { singleRefund } from './refund-single'
import { regions } from './regions'
import { register } from './register'
import { remark } from './remark'
import type { Area } from './routes'
import { service } from './service'
import { settings } from './settings'
import { shops } from './shops'
import { site } from './site'
import { statistic } from './statistic'
import { verify } from './verify'
import { voice } from './voice'

/** In the order of seeding: an area may use the records of those before it. */
export const areas: Area[] = [
  settings,
  regions,
  attachment,
  site,
  account,
  qrLogin,
  recovery,
  register,
  profile,
  shops,
  business,
  goods,
  member,
  cashier,
  afterSale,
  singleRefund,
  orderList,
  verify,
  orderDetail,
  orderCards,
  service,
  orderPrice,
  remark,
  orderOp,
  orderPackage,
  orderAddress,
  message,
  notice,
  dashboard,
  statistic,
  orderOverview,
  customer,
  voice,
]
