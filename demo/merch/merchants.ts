import type { MerchFormField } from '../../src/api/merch'
import { createGoods } from '../goods/form'
import type { Goods } from '../goods/goods'
import type { Order } from '../order/order'
import { daysAgo, moment, money } from '../random'
import { refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import { merchantSettings } from './settings'
import type { MerchantSettings } from './settings'
import { stalls } from './stalls'

/** Somebody who sells in the shop beside the shop itself, or has applied to. */
export interface Merchant extends MerchantSettings {
  /** of the application, and then of the merchant */
  id: number
  /** whose goods and orders are its own */
  shop_id: number
  /** how far the application has come: `applyStatus` of the app */
  check_status: number
  name: string
  logo: string
  desc: string
  category: string
  contact_name: string
  contact_tel: string
  address_province: string
  address_city: string
  address_area: string
  address: string
  /** its answers in the form of the application */
  fields: MerchFormField[]
  /** pictures of its licence */
  business_license: string[]
  /** the member who applied, and the one who brought it; 0 is nobody */
  member_id: number
  promoter_id: number
  create_time: string
  check_time: string
  refuse_reason: string
  /** the plan that it has bought; 0 is none */
  plan_id: number
  plan_name: string
  is_forever: number
  expire_time: string
  /** 1 enabled, 0 disabled */
  status: number
  margin_money: string
  /** 1 has paid it */
  margin_type: number
  margin_refund_id: number
  merch_tags: { value: string }[]
  group_ids: number[]
  show_switch: number
  show_end_time: string
  /** the account that works for it; 0 has none */
  uid: number
  /** its sign-in; until it is admitted the password waits here */
  account: string
  passwordHash: string
  /** what the shop has noted of it, the newest first */
  remarks: string[]
}

declare module '../shop' {
  interface Shop {
    /** those who have been admitted */
    merchants: Merchant[]
    /** those who still wait, and those who were refused */
    merchApplications: Merchant[]
  }
}

/** A merchant as it has just applied. */
export const newMerchant = (fields: Pick<Merchant, 'id' | 'shop_id' | 'name'> & Partial<Merchant>): Merchant => ({
  ...merchantSettings(),
  check_status: 0,
  logo: '',
  desc: '',
  category: '',
  contact_name: '',
  contact_tel: '',
  address_province: '浙江省',
  address_city: '杭州市',
  address_area: '',
  address: '',
  fields: [],
  business_license: [],
  member_id: 0,
  promoter_id: 0,
  create_time: moment(),
  check_time: '',
  refuse_reason: '',
  plan_id: 0,
  plan_name: '',
  is_forever: 0,
  expire_time: noExpiry,
  status: 1,
  margin_money: '0.00',
  margin_type: 0,
  margin_refund_id: 0,
  merch_tags: [],
  group_ids: [],
  show_switch: 0,
  show_end_time: noShowEnd,
  uid: 0,
  account: '',
  passwordHash: '',
  remarks: [],
  ...fields,
})

const noExpiry = '0000-00-00 00:00:00'
const noShowEnd = '0000-00-00 00:00'

/** How long its service still runs: 1 as usual, 2 ends soon, 3 has ended. */
export function termOf({ is_forever, expire_time }: Merchant) {
  if (is_forever || expire_time === noExpiry || expire_time > `${daysAgo(-30)} 23:59:59`) return 1
  return expire_time < moment() ? 3 : 2
}

/** Whether it stands in the venue: 1 not there, 2 was, 3 is. */
export function showOf({ show_switch, show_end_time }: Merchant) {
  if (!show_switch) return 1
  return show_end_time < moment() ? 2 : 3
}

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
  const merchant = shop.merchants.find(one => one.uid === account.uid) ?? refuse('您没有该店铺的权限')
  return merchant.status ? merchant : refuse('该商户已被禁用')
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
    shop.merchants = []
    shop.merchApplications = []
    if (shop.id !== 101) return
    shop.merchants = stalls.map(([stall], at) =>
      newMerchant({
        id: 9100 + at,
        shop_id: 90000 + at,
        check_status: 2,
        logo: `demo/face-${at + 6}.svg`,
        contact_tel: `1395710000${at}`,
        address_area: '西湖区',
        address: `文一路 ${100 + at * 38} 号农贸市场 ${at + 1} 区`,
        create_time: `${daysAgo(92)} 09:${10 + at}:00`,
        check_time: `${daysAgo(91)} 16:${10 + at}:00`,
        ...stall,
      }),
    )
    shop.goods.push(
      ...shop.merchants.flatMap((merchant, stall) =>
        stalls[stall]![1].map(([title, price], at) => {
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
            stock: 40 + stall * 30 + at * 7,
            stock_warning: 10,
            goods_code: `M${merchant.shop_id}-${at + 1}`,
            product_sn: `69${merchant.shop_id}${String(at + 1).padStart(6, '0')}`,
            create_time: `${daysAgo(90 - at)} 10:00:00`,
            merch: goodsOf(merchant, `${daysAgo(89 - at)} 15:30:00`),
          })
        }),
      ),
    )
  },
}
