/*
 * Gathers the account areas in one list, which the list of all subsystems takes in flattened.
 */
import { account } from './account'
import { profile } from './profile'
import { qrLogin } from './qr-login'
import { recovery } from './recovery'
import { register } from './register'
import { shops } from './shops'
import type { Area } from '../routes'

export const accountAreas: Area[] = [account, qrLogin, recovery, register, profile, shops]
