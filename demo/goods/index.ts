import { goods } from './goods'
import type { Area } from '../routes'

export const goodsAreas: Area[] = [goods]
