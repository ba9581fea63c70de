import { isOn } from '@/utils/flags'

export interface InventoryEntry {
  key: string
  title: string
  path: string
}

const entries: [key: string, title: string, path?: string][] = [
  ['statistics', '库存统计'],
  ['warehousing', '入库管理'],
  ['outbound', '出库管理'],
  ['breakage', '库存报损'],
  ['stranded', '滞留库存'],
  ['transfer', '门店调拨'],
  ['stock', '门店进货'],
  ['stocktaking', '库存盘点'],
  ['inspection', '包裹验货', 'index'],
]

/** What the inventory offers: merchants have no stores, and not every platform checks its packages. */
export function inventoryMenu(viewer: { merchant: boolean; stores: boolean; checksPackages: unknown }) {
  const hidden = [
    ...(viewer.merchant || !viewer.stores ? ['transfer', 'stock'] : []),
    ...(isOn(viewer.checksPackages) ? [] : ['inspection']),
  ]
  return entries
    .filter(([key]) => !hidden.includes(key))
    .map(([key, title, page = 'list']): InventoryEntry => ({ key, title, path: `/pages/pennoro/${key}/${page}` }))
}
