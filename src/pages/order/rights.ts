import { getGlobalStore } from '@/store'
import { permissions } from '@/utils/access'
import type { PermissionMaps } from '@/utils/access'
import { isOn } from '@/utils/flags'

/** Who looks at orders, and where. */
export interface OrderPlace {
  perms: Pick<PermissionMaps, 'user_perms' | 'store_perms'>
  inStore: boolean
}

export function orderRights({ perms, inStore }: OrderPlace) {
  const may = (key: string) => isOn(perms.user_perms[`order_${key}`])
  /** what the shop has left to the store */
  const storeMay = (key: string) => !inStore || isOn(perms.store_perms[`order_${key}`])
  return {
    manage: may('manage'),
    close: may('close'),
    send: may(inStore ? 'manage' : 'send'),
    price: may(inStore ? 'manage' : 'change-price') && storeMay('price_change'),
    confirmPayment: may('manage') && storeMay('confirm_payment'),
    /** pays money back */
    refund: may('close-and-refund') && storeMay('refund'),
    /** more than to look at them */
    change: Object.keys(perms.user_perms).some(key => /^order_(?!view$)/.test(key) && isOn(perms.user_perms[key])),
  }
}

/** What the person may do with orders here. */
export const myOrderRights = () => orderRights({ perms: permissions, inStore: isOn(getGlobalStore().isMultistore) })
