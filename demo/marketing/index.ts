/*
 * Gathers the marketing areas, with distributors ahead of the payouts whose seed reads them.
 */
import type { Area } from '../routes'
import { bonusPackets } from './bonuspacket'
import { distributors } from './distributors'
import { commissionPayouts } from './withdrawals'

export const marketingAreas: Area[] = [bonusPackets, distributors, commissionPayouts]
