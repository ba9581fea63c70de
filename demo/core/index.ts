/*
 * Gathers the areas of settings, regions and attachments in one list.
 */
import { attachment } from './attachment'
import { regions } from './regions'
import { settings } from './settings'
import type { Area } from '../routes'

export const coreAreas: Area[] = [settings, regions, attachment]
