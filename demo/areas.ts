import { accountAreas } from './account'
import { backstageAreas } from './backstage'
import { cashierAreas, counterGoodsAreas } from './cashier'
import { coreAreas } from './core'
import { customerAreas } from './customer'
import { catalogAreas, goodsAreas } from './goods'
import { memberAreas, memberPastAreas } from './member'
import { orderAreas } from './order'
import { verifyAreas } from './verify'
import { workbenchAreas } from './workbench'
import type { Area } from './routes'

/** The subsystems in the order of seeding: one may use the records of those before it. */
export const areas: Area[] = [
  coreAreas,
  accountAreas,
  goodsAreas,
  memberAreas,
  cashierAreas,
  orderAreas,
  verifyAreas,
  workbenchAreas,
  customerAreas,
  catalogAreas,
  memberPastAreas,
  backstageAreas,
  counterGoodsAreas,
].flat()
