import { computed } from 'vue'
import type { Scalar } from '@/api/endpoint'
import { holderKey } from '@/api/pennoro'
import type { Holder, InventoryScope } from '@/api/pennoro'
import { useGlobalStore } from '@/store'
import { isOn, sameId } from '@/utils/flags'

const kinds = { [holderKey.store]: '多门店', [holderKey.merchant]: '多商户' }

/** Whose stock the inventory works on: a store's and a merchant's people always on their own. */
export function useInventoryScope() {
  const store = useGlobalStore()

  /** the main shop's people choose */
  const free = computed(() => !isOn(store.isMerch) && !isOn(store.isMultistore))

  const scope = computed((): InventoryScope => {
    const { isMerch, isMultistore, shopId, shopName, storeId, storeName, pennoro } = store
    if (isOn(isMerch)) return { search_key: holderKey.merchant, search_id: shopId, search_name: shopName }
    if (isOn(isMultistore)) return { search_key: holderKey.store, search_id: storeId, search_name: storeName }
    const { search_key, search_id, search_name } = pennoro
    return { search_key, search_id, search_name }
  })

  const label = computed(() => {
    const { search_key, search_name } = scope.value
    // a merchant's name comes with the workbench, which a reload may not have seen yet
    return search_key === holderKey.shop ? '主商城' : [kinds[search_key], search_name].filter(Boolean).join('-')
  })

  /** what lists and lookups ask for; it stays the same object until another holder is meant */
  const query = computed((before?: Holder): Holder => {
    const { search_key, search_id } = scope.value
    const isSame = before?.search_key === search_key && sameId(before.search_id, search_id)
    return isSame ? before : { search_key, search_id }
  })

  /** `store_id` or `shop_id`, as posted documents name their holder */
  const owner = computed(() => {
    const { search_key, search_id } = scope.value
    return search_key === holderKey.store ? { store_id: search_id } : { shop_id: search_id }
  })

  /** whether it is this store, or the head office where none is named */
  const isOf = (store_id?: Scalar) => {
    const { search_key, search_id } = scope.value
    if (store_id === undefined) return search_key === holderKey.shop
    return search_key === holderKey.store && sameId(search_id, store_id)
  }

  const choose = (next: InventoryScope) => void Object.assign(store.pennoro, next)

  return { free, label, query, owner, isOf, choose }
}

export const mainShop: InventoryScope = { search_key: holderKey.shop, search_id: '', search_name: '' }

/** Where a package comes from: the main shop's has no store. */
export interface PackageScope {
  search_id: Scalar
  shop_id: Scalar
  package_id?: Scalar
}

/** What a lookup among a package's goods asks for. */
export const packageScope = ({ search_id, shop_id, package_id }: PackageScope) => ({
  ...(isOn(search_id) ? { search_key: holderKey.store, search_id } : { search_id: shop_id }),
  ...(package_id && { package_id }),
})
