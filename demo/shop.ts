/*
 * Makes the shops that a demo platform starts with, each with its apps, stores and staff. The
 * plans are plain data; createShops copies them, adds the logo, the random source and the id
 * counter, and then lets the seeds put in the areas' records. A person's permissions stand in two
 * places, perms for the shop and stores for each store, and neither list follows from the other.
 */
import { rights } from '../src/api/rights'
import type { Application, Right } from '../src/api/rights'
import type { Size } from './routes'
import { createRandom } from './random'
import type { Random } from './random'

export interface Store {
  id: number
  store_name: string
  first_image: string
  is_store: number
  dispatch_mode: { express: number; store: number; selffetch: number }
  address: string
  mobile: string
}

/** What a person may do in a shop: dotted permission ids, and the same for each store that they may enter. */
export interface StaffRight {
  uid: number
  perms: readonly string[]
  /** may enter the shop itself, not only its stores */
  manager: boolean
  is_verification?: number
  /**
   * An empty list still names a store, but with no permissions in it, as 1003 does for uid 1 in
   * shop 101.
   */
  stores: Record<number, readonly string[]>
}

/** A shop and its records. Each area adds its own records to this interface and fills them in its `seed`. */
export interface Shop {
  id: number
  name: string
  logo: string
  /** the shop has several stores */
  open_store: number
  has_store: number
  goal: string
  /**
   * In the plans an application that is not enabled has no key here, rather than a 0.
   */
  apps: Record<string, number>
  stores: Store[]
  staff: StaffRight[]
  random: Random
  nextId: () => number
}

export const applications: Application[] = [
  'giftpackage',
  'timegoods',
  'dycoupon',
  'merch',
  'store',
  'mttuan',
  'mttuan_deliver',
  'facepay',
  'commission',
  'allpeopleextend',
  'commissionpush',
  'regionalagency',
  'videocommerce',
  'backstage',
  'bonuspacket',
  'pennoro',
  'deliverwater',
  'sortation',
  'checkstand',
  'checkstand_ass',
  'customer',
  'booking',
  'hotel',
  'bookease',
  'livestream',
  'membercard',
  'exchange',
  'channel_wechat',
  'channel_wxapp',
  'channel_wap',
  'channel_uapp',
]

/** What whoever works for a merchant may do. */
export const merchantPerms: Right[] = [
  'apps.index.view',
  'apps.index.manage-wxapp',
  'goods.view',
  'goods.manage',
  'order.view',
  'order.send',
  'order.close-and-refund',
  'merch.settlement.overview.view',
  'pennoro.goods.view',
]

const store = (id: number, store_name: string, address: string, express = 0): Store => ({
  id,
  store_name,
  first_image: `demo/store-${id}.svg`,
  is_store: 1,
  dispatch_mode: { express, store: 1, selffetch: 1 },
  address,
  mobile: `1380000${id}`,
})

const enabled = (ids: Application[]) => Object.fromEntries(ids.map(id => [id, 1]))

/**
 * Holds only what structuredClone can copy; it throws on functions, so nextId is added after the
 * copy.
 */
type Plan = Pick<Shop, 'id' | 'name' | 'goal' | 'open_store' | 'has_store' | 'apps' | 'stores' | 'staff'>

/**
 * rights and merchantPerms are put in by reference, and structuredClone keeps a list that is used
 * twice as one shared list within the copy. So give a person a new perms list rather than change
 * the old one in place, or others who have it change too.
 */
const plans: Plan[] = [
  {
    id: 101,
    name: '禾木生活超市',
    goal: '本月目标 30 万元，已完成 62%',
    open_store: 1,
    has_store: 1,
    apps: enabled(applications),
    stores: [
      store(1001, '禾木生活·滨江店', '滨江区江南大道 228 号', 1),
      store(1002, '禾木生活·城西店', '西湖区文二西路 716 号'),
      store(1003, '禾木生活·大学城店', '钱塘区学源街 68 号'),
    ],
    staff: [
      { uid: 1, perms: rights, manager: true, stores: { 1001: rights, 1002: rights, 1003: [] } },
      {
        uid: 2,
        perms: ['apps.index.view', 'apps.index.manage-wxapp', 'order.view', 'order.manage'],
        manager: false,
        is_verification: 1,
        stores: { 1001: ['apps.index.view', 'apps.index.manage-wxapp', 'order.view', 'order.manage'] },
      },
      {
        uid: 5,
        perms: merchantPerms,
        manager: true,
        stores: {},
      },
      { uid: 6, perms: ['apps.index.view', 'goods.view', 'member.list.view'], manager: true, stores: {} },
    ],
  },
  {
    id: 102,
    name: '拾光烘焙',
    goal: '坚持每日现烤',
    open_store: 0,
    has_store: 0,
    apps: enabled(['facepay', 'timegoods', 'giftpackage', 'checkstand', 'checkstand_ass', 'customer']),
    stores: [],
    staff: [
      { uid: 1, perms: rights, manager: true, stores: {} },
      {
        uid: 3,
        perms: ['apps.index.view', 'goods.view', 'order.view', 'member.list.view', 'checkstand.console.view'],
        manager: true,
        stores: {},
      },
    ],
  },
  {
    id: 103,
    name: '云栖书店',
    goal: '',
    open_store: 0,
    has_store: 0,
    apps: {},
    stores: [],
    staff: [{ uid: 1, perms: ['order.view'], manager: true, stores: {} }],
  },
  {
    id: 104,
    name: '驰诚汽车服务',
    goal: '',
    open_store: 1,
    has_store: 1,
    apps: enabled(applications),
    stores: [store(1041, '驰诚·钱江路店', '上城区钱江路 639 号'), store(1042, '驰诚·萧山店', '萧山区市心中路 288 号')],
    staff: [{ uid: 1, perms: rights, manager: true, stores: { 1041: rights, 1042: rights } }],
  },
]

export function createShops(seeds: ((shop: Shop, size: Size) => void)[], size: Size): Shop[] {
  // each platform changes records of its own
  return structuredClone(plans).map(plan => {
    // Shop 101 counts from 1010001 and shop 102 from 1020001. The ranges meet after 10,000 ids:
    // the next one in 101 would be 1020001 as well.
    let id = plan.id * 10000
    const base = { ...plan, logo: `demo/shop-${plan.id}.svg`, random: createRandom(plan.id), nextId: () => ++id }
    // The cast is early: the areas' fields are missing until their seeds have run.
    const shop = base as unknown as Shop
    // The seeds of a shop share its random and nextId, so their order and the number of ids they
    // take decide which ids later ones get.
    seeds.forEach(seed => seed(shop, size))
    return shop
  })
}
