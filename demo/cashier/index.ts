import type { Area } from '../routes'
import { counterCoupons } from './gifts'
import { counterGoods } from './goods'
import { counterMembers } from './members'
import { printers } from './printers'
import { shifts } from './shifts'
import { statements } from './statement'

export const cashierAreas: Area[] = [statements, counterMembers, counterCoupons, printers, shifts]
/** Seeded after the orders. */
export const counterGoodsAreas: Area[] = [counterGoods]
