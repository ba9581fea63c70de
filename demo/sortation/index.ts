import type { Area } from '../routes'

export const sortationAreas: Area[] = []
