/*
 * Gathers the areas of the app; past posts documents while seeding, so documents, which creates
 * shop.papers, has to be seeded before it.
 */
import type { Area } from '../routes'
import { allots } from './allots'
import { counts } from './counts'
import { documents } from './documents'
import { inspection } from './inspection'
import { past } from './past'
import { returns } from './returns'
import { stock } from './stock'

export const pennoroAreas: Area[] = [stock, documents, counts, inspection, returns, allots, past]
