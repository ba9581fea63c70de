import type { Area } from '../routes'
import { counts } from './counts'
import { documents } from './documents'
import { past } from './past'
import { stock } from './stock'

export const pennoroAreas: Area[] = [stock, documents, counts, past]
