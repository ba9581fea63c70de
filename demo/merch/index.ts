import type { Area } from '../routes'
import { applications } from './applications'
import { manage } from './manage'
import { merchants } from './merchants'

/** Who sells in the shop beside itself: seeded before the orders. */
export const merchantAreas: Area[] = [merchants]
/** What the merchants have earned: seeded after the orders. */
export const merchAreas: Area[] = [applications, manage]
