/*
 * Builds the inventory menu from one table of titles: keys the viewer may not see are dropped, and
 * the rest become entries in the order of the table.
 */
import { isOn } from '@/utils/flags'

const titles = {
  statistics: '库存统计',
  warehousing: '入库管理',
  outbound: '出库管理',
  breakage: '库存报损',
  stranded: '滞留库存',
  transfer: '门店调拨',
  stock: '门店进货',
  stocktaking: '库存盘点',
  inspection: '包裹验货',
}

export interface InventoryEntry {
  key: keyof typeof titles
  title: string
  path: string
}

/** What the inventory offers: merchants have no stores, and not every platform checks its packages. */
export function inventoryMenu(viewer: { merchant: boolean; stores: boolean; checksPackages: unknown }) {
  const hidden: string[] = [
    ...(viewer.merchant || !viewer.stores ? ['transfer', 'stock'] : []),
    ...(isOn(viewer.checksPackages) ? [] : ['inspection']),
  ]
  return Object.entries(titles)
    .filter(([key]) => !hidden.includes(key))
    .map(([key, title]) => {
      // The key is also the folder of the page, so renaming one in `titles` changes where its
      // entry leads.
      const page = key === 'inspection' ? 'index' : 'list'
      return { key, title, path: `/pages/pennoro/${key}/${page}` } as InventoryEntry
    })
}
