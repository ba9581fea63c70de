/*
 * Hands the desk's seed and routes on as areas.
 */
import { verify } from './verify'
import type { Area } from '../routes'

export const verifyAreas: Area[] = [verify]
