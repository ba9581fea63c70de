import { refuse } from '../routes'
import type { Routes } from '../routes'
import { merchantOf } from './merchants'

/** Endpoints of the main shop, reading too: what is said of a merchant is not for merchants, nor for stores. */
export const headOffice = (routes: Routes, subject = '商户管理'): Routes =>
  routes.map(({ path, answer }) => ({
    path,
    answer: call => (merchantOf(call) || call.store ? refuse(`您没有${subject}的权限`) : answer(call)),
  }))
