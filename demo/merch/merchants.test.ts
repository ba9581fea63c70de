/*
 * Checks whose stock a call means, for the owner, a store and a merchant. Each row goes through
 * callOf into holderOf and expects either an id or a refusal.
 */
import { expect, test } from 'vitest'
import { createPlatform } from '../platform'
import type { Call, Params } from '../routes'
import { holderOf } from './merchants'

/**
 * One platform serves all rows, which works because holderOf only reads.
 */
const platform = createPlatform()
const [shop] = platform.shops
/**
 * Builds just the parts of a call that holderOf reads, hence the cast. Without a store id, store
 * is undefined.
 */
const callOf = (as: string, query: Params, store?: number) =>
  ({
    shop,
    query,
    account: platform.accounts.find(one => one.account === as),
    store: shop!.stores.find(one => one.id === store),
  }) as Call

// A number is the expected holder, a string the expected error message. The merchant asking for
// 101, the shop's id, gets its own 90000.
test.each<[string, Params, number | string, store?: number]>([
  ['owner', { search_key: '0', search_id: '' }, 0],
  ['owner', { search_id: 101 }, 0],
  ['owner', { shop_id: '' }, 0],
  ['owner', { search_key: 'store_id', search_id: '1002' }, 1002],
  ['owner', { store_id: 1002 }, 1002],
  ['owner', { search_key: 'merch_id', search_id: 90001 }, 90001],
  ['owner', { search_key: 'merch_id', search_id: 1002 }, '商户不存在'],
  ['owner', {}, 1001, 1001],
  ['owner', { store_id: 1001 }, 1001, 1001],
  ['owner', { store_id: 1002 }, '您没有该商品库的权限', 1001],
  ['merchant', { search_key: 'merch_id', search_id: 101 }, 90000],
  ['merchant', { search_key: 'merch_id', search_id: 90001 }, '您没有该商品库的权限'],
])('%s asks for the stock of %o and means %s', (as, query, holder, store) => {
  const ask = () => holderOf(callOf(as, query, store))
  // toThrow has to make the call itself, so ask is passed uncalled.
  if (typeof holder === 'string') expect(ask).toThrow(holder)
  else expect(ask()).toBe(holder)
})
