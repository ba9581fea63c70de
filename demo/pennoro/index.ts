import type { Area } from '../routes'

export const pennoroAreas: Area[] = []
