import type { Area } from '../routes'

export const liveAreas: Area[] = []
