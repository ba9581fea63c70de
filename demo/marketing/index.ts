import type { Area } from '../routes'

export const marketingAreas: Area[] = []
