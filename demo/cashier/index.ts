/*
 * Gathers the counter's areas into two lists for whoever sets up a shop. The goods stand apart
 * because their seed has to run after the past orders exist; in the first list they could turn up
 * in orders made before them.
 */
import type { Area } from '../routes'
import { quickCollection } from './console'
import { customersAtTill } from './customers'
import { facepay } from './facepay'
import { counterCoupons } from './gifts'
import { counterGoods } from './goods'
import { counterMembers } from './members'
import { payments } from './payments'
import { printers } from './printers'
import { sales } from './sales'
import { memberServices } from './services'
import { settlement } from './settlement'
import { shifts } from './shifts'
import { statements } from './statement'

export const cashierAreas: Area[] = [
  statements,
  counterMembers,
  counterCoupons,
  printers,
  shifts,
  settlement,
  payments,
  sales,
  memberServices,
  quickCollection,
  facepay,
  customersAtTill,
]
/** Seeded after the orders. */
export const counterGoodsAreas: Area[] = [counterGoods]
