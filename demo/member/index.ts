import { choices } from './choices'
import { coupons } from './coupons'
import { ledger } from './ledger'
import { memberLists } from './list'
import { member } from './member'
import { memberPast } from './past'
import type { Area } from '../routes'

export const memberAreas: Area[] = [choices, member, memberLists, ledger, coupons]
/** Seeded after the orders. */
export const memberPastAreas: Area[] = [memberPast]
