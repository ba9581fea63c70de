/*
 * Supplies the choices that surround a goods, from wholesale levels and add-ons to parameter
 * templates and pick-up places. The seed puts levels and add-ons into the shop, where the routes
 * and the goods form read them, so it has to run before any request. `formLists` mixes lists kept
 * in the shop with fixed ones that exist only in its reply.
 */
import {
  editGoodsParams,
  editGoodsStoreList,
  getAttachList,
  getStoreSelectList,
  wholesalerLevelSimpleList,
} from '../../src/api/goods'
import type { GoodsEditReply, Named, WholesalerLevel } from '../../src/api/goods-form'
import type { AttachGroup } from '../../src/api/goods'
import { sellersOf } from '../merch/merchants'
import { answers, find, rows, text } from '../routes'
import type { Area, Call } from '../routes'

declare module '../shop' {
  interface Shop {
    wholesalerLevels: WholesalerLevel[]
    addOns: AttachGroup[]
  }
}

/**
 * Ids are positions counted from 1, so a name put in between shifts those after it. The default
 * dispatch id 1, for one, means the first name of its list.
 */
const named = (...names: string[]): Named[] => names.map((name, index) => ({ id: index + 1, name }))

const templates = [
  { id: 1, name: '食品参数', type: 0 },
  { id: 2, name: '规格填写', type: 2 },
]
/**
 * Keyed by the ids in `templates`. Each template needs an entry here, even an empty one, because
 * the route maps over the rows without asking whether there are any.
 */
const templateRows: Record<number, [name: string, value: string][]> = {
  1: [
    ['保质期', '12 个月'],
    ['储存方式', '阴凉干燥处'],
  ],
  2: [
    ['产地', ''],
    ['净含量', ''],
  ],
}

/** Places where goods are fetched or used: the shop's own stores, and a merchant's counters. */
function places({ shop, query }: Call) {
  // Compared as text, since the query may carry the id as a string.
  const ofMerchant = shop.merchants.find(merchant => text(merchant.shop_id) === text(query.shop_id))
  const stores = shop.stores.map(({ id, store_name: name, address }) => ({ id, name, address }))
  // Two counters for the merchant, or two for each store if no merchant matches. The ids leave
  // room for ten under each base: the second counter of the second store gets 7000 * 10 + 1 * 2 +
  // 1 = 70003, and the first of merchant 812 gets 8120.
  const counters = (ofMerchant ? [ofMerchant.name] : stores.map(store => store.name)).flatMap((name, index) =>
    ['自提点', '社区代收点'].map((kind, at) => ({
      id: (ofMerchant?.shop_id ?? 7000) * 10 + index * 2 + at,
      name: `${name}${kind}`,
      address: '工作日 9:00 至 21:00',
    })),
  )
  const all = Number(query.is_store) ? stores : counters
  return rows(
    all.filter(place => place.name.includes(text(query.keyword))),
    query,
  )
}

/** What a goods' form offers to choose from. */
export function formLists({ shop, account }: Call): Partial<GoodsEditReply> {
  // An app that the shop doesn't list counts as switched off. The wholesale flag follows the
  // `merch` app. The shop's own lists are passed on as they are, not copied, so a caller must not
  // change them.
  return {
    cate_list: shop.categories,
    parent_cate_list: account.is_merch ? shop.categories : [],
    group_list: shop.goodsGroups,
    label_list: shop.goodsLabels,
    dispatch_list: named('全国包邮模板', '按重量计费', '同城免运费'),
    merch_dispatch_list: named('商户包邮模板', '商户按件计费'),
    diy_unit_list: [
      { id: 1, name: '按箱', unit: '箱' },
      { id: 2, name: '按袋', unit: '袋' },
    ],
    params_template: templates,
    virtual_list: named('视频会员卡密', '游戏点卡卡密'),
    member_level: shop.memberLevels,
    member_card_list: shop.memberCards.map(({ id, name }) => ({ id, name })),
    member_portrait_list: named('高消费人群', '沉睡会员'),
    member_label_list: shop.memberTags,
    commission_level_list: shop.agentLevels,
    poster_list: named('节日海报', '新品海报'),
    form_list: named('定制信息', '健康申报'),
    cash_pledge_list: { list: named('水桶押金', '餐具押金') },
    merch_list: sellersOf(shop),
    school_list: [],
    has_form: 1,
    has_giftpackage: shop.apps.giftpackage ?? 0,
    has_cash: 1,
    has_wholesaler: shop.apps.merch ?? 0,
    has_timegoods: shop.apps.timegoods ?? 0,
    has_store: shop.has_store,
    has_teambonus_range_bonus: 1,
    is_support_virtual: 1,
    default_dispatch_id: 1,
  }
}

export const goodsLists: Area = {
  seed(shop) {
    // These ids return in the keys of the wholesale prices, as "level_1" and "level_2".
    shop.wholesalerLevels = [
      { id: 1, title: '普通批发商' },
      { id: 2, title: '金牌批发商' },
    ]
    const item = (id: number, name: string, price: string) => ({ id, name, price })
    // The order matters: `goodsChoice` takes the first group as the wrapping and the second as the
    // cold one, and presets item 12.
    shop.addOns = [
      { id: 1, name: '包装', items: [item(11, '礼盒', '5.00'), item(12, '手提袋', '0.00'), item(13, '贺卡', '2.00')] },
      { id: 2, name: '保鲜', items: [item(21, '冰袋', '1.50'), item(22, '保温箱', '6.00')] },
    ]
  },
  routes: [
    answers(wholesalerLevelSimpleList, ({ shop }) => ({ data: shop.wholesalerLevels })),
    answers(getAttachList, ({ shop }) => ({ list: shop.addOns })),
    answers(editGoodsParams, ({ query }) => {
      const { id } = find(templates, query.id, '参数模板不存在')
      return {
        data: {
          text: templateRows[id]!.map(([param_name, param_value], key) => ({
            param_name,
            param_value,
            type: '0',
            key,
          })),
        },
      }
    }),
    answers(editGoodsStoreList, places),
    answers(getStoreSelectList, places),
  ],
}
