import type { Area } from '../routes'
import { applications } from './applications'
import { manage } from './manage'
import { merchants } from './merchants'
import { promoterPayouts } from './promoter'
import { settlement } from './settlement'
import { settlementApply } from './settlement-apply'
import { settlementPast } from './settlement-past'
import { split } from './split'

/** Who sells in the shop beside itself: seeded before the orders. */
export const merchantAreas: Area[] = [merchants]
/** What the merchants have earned: seeded after the orders. */
export const merchAreas: Area[] = [
  applications,
  manage,
  settlementPast,
  settlement,
  settlementApply,
  split,
  promoterPayouts,
]
