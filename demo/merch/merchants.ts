import { createGoods } from '../goods/form'
import type { Goods } from '../goods/goods'
import type { Order } from '../order/order'
import { daysAgo, money } from '../random'
import { refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'

/** Somebody who sells in the shop beside the shop itself. */
export interface Merchant {
  shop_id: number
  name: string
  logo: string
  desc: string
  /** the account that works for it; 0 has none */
  uid: number
}

declare module '../shop' {
  interface Shop {
    merchants: Merchant[]
  }
}

const stalls: [name: string, desc: string, uid: number, goods: [title: string, price: number][]][] = [
  [
    '果然鲜水果档',
    '当季水果，现切现卖',
    5,
    [
      ['麒麟西瓜 一个装', 29.9],
      ['无锡水蜜桃 8 只装', 45.8],
      ['库尔勒香梨 5 斤装', 32.5],
    ],
  ],
  [
    '一亩田果园',
    '当季水果，产地直发',
    0,
    [
      ['烟台大樱桃 2 斤装', 88],
      ['富平吊柿饼 500g', 36.9],
    ],
  ],
  [
    '老街豆腐坊',
    '每天清晨现磨现做',
    0,
    [
      ['卤水老豆腐 500g', 6.5],
      ['手工千张 300g', 8.8],
    ],
  ],
]

/** Who sells in the shop, itself first, as lists offer them. */
export const sellersOf = ({ id, name, merchants }: Shop) => [
  { shop_id: id, name },
  ...merchants.map(({ shop_id, name }) => ({ shop_id, name })),
]

/** Marks a goods as the merchant's: passed (1), not yet judged (0) or refused (2) by the main shop. */
export const goodsOf = (
  { shop_id, name }: Merchant,
  audit_time: string,
  audit_status = 1,
  refuse_reason = '',
): Goods['merch'] => ({ shop_id, name, audit_status, audit_time, refuse_reason })

/** Whose an order is; without a merchant the shop's own. */
export const soldBy = (merchant?: Merchant): Pick<Order, 'merch' | 'merch_id'> => ({
  merch: merchant ? { name: merchant.name } : null,
  merch_id: merchant?.shop_id ?? 0,
})

/** The merchant whose session calls; undefined is the shop's own staff. */
export function merchantOf({ shop, account }: Pick<Call, 'shop' | 'account'>): Merchant | undefined {
  if (!account.is_merch) return undefined
  return shop.merchants.find(merchant => merchant.uid === account.uid) ?? refuse('您没有该店铺的权限')
}

/** Where the caller works: 0 is the shop itself, else a store's or a merchant's id. */
export const placeOf = (call: Pick<Call, 'shop' | 'account' | 'store'>) =>
  merchantOf(call)?.shop_id ?? call.store?.id ?? 0

/**
 * Whose stock a call means: 0 is the shop itself, else a store's or a merchant's id. A store and a merchant mean their
 * own, which a merchant may also call by the id of the shop, and reach nobody else's.
 */
export function holderOf(call: Call): number {
  const { shop, query } = call
  const own = placeOf(call)
  const asked = text(query.search_id) || text(query.store_id) || text(query.shop_id)
  if (!asked || asked === text(shop.id)) return own
  const ofStore = query.search_key === 'store_id' || (!query.search_id && !!query.store_id)
  const holders = ofStore ? shop.stores.map(({ id }) => id) : shop.merchants.map(({ shop_id }) => shop_id)
  const holder = holders.find(id => text(id) === asked) ?? refuse(ofStore ? '门店不存在' : '商户不存在')
  if (own && own !== holder) refuse('您没有该商品库的权限')
  return holder
}

export const merchants: Area = {
  seed(shop) {
    if (shop.id !== 101) {
      shop.merchants = []
      return
    }
    shop.merchants = stalls.map(([name, desc, uid], at) => ({
      shop_id: 90000 + at,
      name,
      logo: `demo/face-${at + 6}.svg`,
      desc,
      uid,
    }))
    shop.goods.push(
      ...shop.merchants.flatMap((merchant, stall) =>
        stalls[stall]![3].map(([title, price], at) => {
          const thumb = `demo/goods-${stall * 3 + at + 4}.svg`
          return createGoods(shop, {
            // beside the shop's own numbers, which stay as they are without merchants
            id: merchant.shop_id * 10 + at + 1,
            title,
            thumb,
            thumbs: [thumb],
            price: money(price),
            original_price: money(price * 1.2),
            cost_price: money(price * 0.7),
            member_price: money(price),
            stock: 40 + stall * 30 + at * 7,
            stock_warning: 10,
            goods_code: `M${merchant.shop_id}-${at + 1}`,
            create_time: `${daysAgo(90 - at)} 10:00:00`,
            merch: goodsOf(merchant, `${daysAgo(89 - at)} 15:30:00`),
          })
        }),
      ),
    )
  },
}
