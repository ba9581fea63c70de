/*
 * Gathers the member areas into two lists, split by whether their seeds need the orders to exist.
 */
import { memberAgents } from './agents'
import { belongings } from './belongings'
import { memberChanges } from './changes'
import { choices } from './choices'
import { coupons } from './coupons'
import { memberCreation } from './create'
import { memberDetails } from './detail'
import { memberForms } from './forms'
import { giftCards } from './gift-cards'
import { ledger } from './ledger'
import { memberLists } from './list'
import { member } from './member'
import { memberOverview } from './overview'
import { memberPast } from './past'
import { promoters } from './promoters'
import { timeCards } from './time-cards'
import { vehicles } from './vehicles'
import type { Area } from '../routes'

/**
 * Order matters wherever seeds run in turn: memberForms and giftCards read shop.members, so the
 * members must come earlier, and ledger and coupons start with empty lists that would wipe entries
 * made before them.
 */
export const memberAreas: Area[] = [
  choices,
  member,
  memberLists,
  memberDetails,
  memberChanges,
  memberForms,
  memberAgents,
  memberCreation,
  ledger,
  coupons,
  giftCards,
  timeCards,
  vehicles,
  promoters,
  memberOverview,
]
/** Seeded after the orders. */
export const memberPastAreas: Area[] = [belongings, memberPast]
