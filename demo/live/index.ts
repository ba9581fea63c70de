/*
 * Joins the routes of rooms and audience into one list.
 */
import type { Area } from '../routes'
import { liveAudience } from './audience'
import { liveRooms } from './rooms'

export const liveAreas: Area[] = [liveRooms, liveAudience]
