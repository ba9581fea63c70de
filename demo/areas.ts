import { accountAreas } from './account'
import { backstageAreas } from './backstage'
import { cashierAreas, counterGoodsAreas } from './cashier'
import { coreAreas } from './core'
import { customerAreas } from './customer'
import { catalogAreas, goodsAreas } from './goods'
import { liveAreas } from './live'
import { marketingAreas } from './marketing'
import { memberAreas, memberPastAreas } from './member'
import { merchantAreas, merchAreas } from './merch'
import { orderAreas } from './order'
import { books } from './order/books'
import { pennoroAreas } from './pennoro'
import { parcels } from './pennoro/parcels'
import { sortationAreas } from './sortation'
import { verifyAreas } from './verify'
import { workbenchAreas } from './workbench'
import type { Area } from './routes'

/** The subsystems in the order of seeding: one may use the records of those before it. */
export const areas: Area[] = [
  coreAreas,
  accountAreas,
  goodsAreas,
  merchantAreas,
  memberAreas,
  cashierAreas,
  orderAreas,
  verifyAreas,
  customerAreas,
  workbenchAreas,
  catalogAreas,
  memberPastAreas,
  backstageAreas,
  counterGoodsAreas,
  merchAreas,
  marketingAreas,
  liveAreas,
  sortationAreas,
  parcels,
  // all goods and orders are there: the books open, and stock documents go on from there
  books,
  pennoroAreas,
].flat()
