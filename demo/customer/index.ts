/*
 * Gathers the areas of the customer chat into one list; agents precedes chatSeed, whose seed reads
 * shop.agents.
 */
import { agents } from './agents'
import { chatLogin } from './login'
import { orderReminders } from './orders'
import { chatSeed } from './seed'
import { service } from './service'
import { sessions } from './sessions'
import { visitors } from './visitors'
import type { Area } from '../routes'

export const customerAreas: Area[] = [agents, chatSeed, orderReminders, chatLogin, sessions, service, visitors]
