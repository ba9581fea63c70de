/*
 * Gathers the member address, backstage and Douyin areas into one list.
 */
import type { Area } from '../routes'
import { memberAddresses } from './address'
import { douyin } from './douyin'
import { backstage } from './orders'

export const backstageAreas: Area[] = [memberAddresses, backstage, douyin]
