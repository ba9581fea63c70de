import { customer } from './customer'
import type { Area } from '../routes'

export const customerAreas: Area[] = [customer]
