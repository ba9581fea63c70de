/*
 * Collects the areas of the workbench in one list, so that whoever takes the list gets them all.
 */
import { business } from './business'
import { dashboard } from './dashboard'
import { message } from './message'
import { notice } from './notice'
import { site } from './site'
import { statistic } from './statistic'
import { voice } from './voice'
import type { Area } from '../routes'

export const workbenchAreas: Area[] = [site, business, message, notice, dashboard, statistic, voice]
