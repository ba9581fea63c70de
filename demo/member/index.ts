import { choices } from './choices'
import { coupons } from './coupons'
import { member } from './member'
import type { Area } from '../routes'

export const memberAreas: Area[] = [choices, member, coupons]
