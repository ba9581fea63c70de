import type { Area } from '../routes'
import { bonusPackets } from './bonuspacket'

export const marketingAreas: Area[] = [bonusPackets]
