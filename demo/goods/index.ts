/*
 * Gathers the areas that deal with goods into two lists, which keeps `catalog` apart for its later
 * seeding.
 */
import type { Area } from '../routes'
import { goodsAudit } from './audit'
import { catalog } from './catalog'
import { goods } from './goods'
import { goodsLists } from './lists'
import { manage } from './manage'
import { storeGoods } from './store'

export const goodsAreas: Area[] = [goods, goodsLists, manage, storeGoods, goodsAudit]
/** Seeded after the orders. */
export const catalogAreas: Area[] = [catalog]
