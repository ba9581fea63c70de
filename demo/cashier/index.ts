import { cashier } from './cashier'
import type { Area } from '../routes'

export const cashierAreas: Area[] = [cashier]
