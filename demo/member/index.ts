import { member } from './member'
import type { Area } from '../routes'

export const memberAreas: Area[] = [member]
