import type { Area } from '../routes'

/** Who sells in the shop beside itself: seeded before the orders. */
export const merchantAreas: Area[] = []
/** What the merchants have earned: seeded after the orders. */
export const merchAreas: Area[] = []
