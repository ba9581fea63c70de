import { getGlobalStore } from '@/store'
import { permissions } from '@/utils/access'
import { isOn } from '@/utils/flags'
import { orderRights } from './actions'

/** What the person may do with orders here. */
export const myOrderRights = () => orderRights({ perms: permissions, inStore: isOn(getGlobalStore().isMultistore) })
