import { getGlobalStore } from '@/store'
import { can } from './access'
import { isOn } from './flags'
import { useRouter } from './router'

/**
 * The page on which a goods is changed, whichever road leads to it; none for those who may only look. In a store, goods
 * that aren't known to be its own are the head office's: only what belongs to the store can be changed.
 */
export function goodsPage(id: number | string | undefined, own = false) {
  if (!can('goods_manage')) return undefined
  const page = isOn(getGlobalStore().isMultistore) && !own ? 'edit-store' : 'edit'
  return { path: `/pages/goods/${page}`, query: { id } }
}

export function openGoods(...goods: Parameters<typeof goodsPage>) {
  const page = goodsPage(...goods)
  if (page) void useRouter().push(page)
}
