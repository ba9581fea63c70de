/*
 * Lists the shops and stores a person works in, moves the session between them and tells the
 * client what is allowed there. Access rests on the person's entry in shop.staff: its perms hold
 * for the shop, and its stores map a store id to the permissions in that store. The switches check
 * that entry before they write shopId or storeId on the session.
 */
import { getQrcode, shopGetList, shopGetStoreList, shopSwitch, storeSwitch } from '../../src/api/shop'
import { getAppPerms, getPerms, getStorePermsInfo } from '../../src/api/core'
import { qrAddress } from '../pictures'
import { siteOf } from '../workbench/site'
import { answers, find, refuse, rows, text } from '../routes'
import type { Area } from '../routes'
import type { Shop, Store } from '../shop'

/**
 * Turns ['a', 'b'] into { a: true, b: true }. An undefined list, as when no store is chosen, gives
 * an empty object.
 */
const flags = (ids: readonly string[] = []) => Object.fromEntries(ids.map(id => [id, true]))
/**
 * Gives the staff entry or ends the call, so callers may use the result without a check of their
 * own.
 */
export const rightOf = (shop: Shop, uid: number) =>
  shop.staff.find(right => right.uid === uid) ?? refuse('您没有该店铺的权限')

/** What the shop lets a store do. */
export const powerOf = (store?: Store) =>
  store
    ? {
        'goods.sale.switch': 1,
        'goods.create': 1,
        'goods.type': [1, 2, 18],
        'order.price.change': 1,
        'order.confirm.payment': 1,
        'order.refund': store.id === 1002 ? 0 : 1,
        'member.balance.recharge': 1,
        'member.credit.recharge': 1,
        'member.coupon.send': 1,
      }
    : {}

export const shops: Area = {
  signedIn: [
    answers(shopGetList, ({ platform, account, query }) => {
      // Only shops with the person on their staff are listed; the keywords narrow these by name.
      const own = platform.shops.filter(
        shop => shop.staff.some(right => right.uid === account.uid) && shop.name.includes(text(query.keywords)),
      )
      return rows(
        own.map(({ id, name, logo, open_store, has_store }) => ({
          id,
          name,
          logo: `/attachment/${logo}`,
          // a merchant works in the shop itself
          open_store: account.is_merch ? 0 : open_store,
          has_store: account.is_merch ? 0 : has_store,
        })),
        query,
      )
    }),

    answers(shopGetStoreList, ({ platform, account, query }) => {
      const shop = platform.shops.find(one => String(one.id) === text(query.shop_id)) ?? refuse('店铺不存在')
      const right = rightOf(shop, account.uid)
      // The key alone decides: a store with an empty list of permissions is still the person's
      // own. The keys of stores are texts, but the in operator takes a numeric id as well.
      const own = shop.stores.filter(store => store.id in right.stores && store.store_name.includes(text(query.name)))
      return {
        manager: right.manager,
        shop: { id: shop.id, name: shop.name, logo: `/attachment/${shop.logo}` },
        store: rows(
          own.map(store => ({ ...store })),
          query,
        ),
      }
    }),

    answers(shopSwitch, ({ platform, session, account, query }) => {
      const shop = platform.shops.find(one => String(one.id) === text(query.id)) ?? refuse('店铺不存在')
      // Refuses people who are not on the staff before the session is touched, so a failed switch
      // leaves them where they were.
      const { is_verification = 0 } = rightOf(shop, account.uid)
      // The store is cleared along with the change, since the old one belongs to the shop just
      // left.
      Object.assign(session, { shopId: shop.id, storeId: undefined })
      return { is_verification }
    }),
  ],

  routes: [
    answers(storeSwitch, ({ session, account, shop, query }) => {
      const store = shop.stores.find(one => String(one.id) === text(query.id)) ?? refuse('门店不存在')
      // Being on the shop's staff is not enough; the entry must also name this store.
      if (!(store.id in rightOf(shop, account.uid).stores)) refuse('您没有该门店的权限')
      session.storeId = store.id
      return { store: { ...store } }
    }),

    answers(getQrcode, ({ shop, headers, query }) => {
      const { id } = find(shop.stores, query.id, '门店不存在')
      // One address per store, given both as a link and as a QR code.
      const wap_url = `${siteOf(headers.host)}pages/store?id=${id}`
      return { data: { wap_url, qrcode_url: qrAddress(wap_url), wxapp_qrcode_url: qrAddress(`wxapp-store-${id}`) } }
    }),

    answers(getAppPerms, ({ shop }) => ({ list: shop.apps })),

    answers(getPerms, ({ shop, store, account }) => {
      const right = rightOf(shop, account.uid)
      // Shop and store permissions are sent apart. Without a chosen store the second object is
      // empty.
      return { prems: flags(right.perms), store_perms: flags(store && right.stores[store.id]) }
    }),

    answers(getStorePermsInfo, ({ store }) => ({ power: powerOf(store) })),
  ],
}
