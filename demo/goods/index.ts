import { goods } from './goods'
import { stock } from './stock'
import type { Area } from '../routes'

export const goodsAreas: Area[] = [goods, stock]
