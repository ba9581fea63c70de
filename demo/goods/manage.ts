/*
 * Answers the requests that list, edit, price, shelve and delete goods, for the main shop, a
 * merchant or a store. `ownGoods` decides which goods an account may change, and `reach` picks one
 * of them for the single actions. In a store the head office's goods keep their own record: status
 * goes to `setShelf` and prices and stock to `changeInStore`. Saving a form is left to
 * `saveGoods`, and a merchant's save then renews the goods' audit entry.
 */
import {
  getGoodDetail,
  goodsAddPost,
  goodsBatchSet,
  goodsChangeOnSaleAndStock,
  goodsDelete,
  goodsEditPost,
  goodsGeneralize,
  goodsList,
  goodsRealDelete,
  goodsRestore,
  goodsStoreGeneralize,
  goodsTab,
  storeGoodsList,
  supplierGoodSync,
} from '../../src/api/goods'
import { attachmentRoot } from '../core/attachment'
import { goodsOf, merchantOf, sellersOf } from '../merch/merchants'
import { qrAddress } from '../pictures'
import { rightsOf } from '../rights'
import { money, moment } from '../random'
import { answers, find, number, refuse, rows, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import { siteOf } from '../workbench/site'
import { createGoods, goodsData, goodsReply, saveGoods } from './form'
import type { Goods, Option } from './goods'
import { formLists } from './lists'
import { levelStock } from './stock'
import { changeInStore, inStore, setShelf, soldIn } from './store'

const types: Record<string, string> = {
  1: '实体商品',
  2: '虚拟商品',
  3: '卡密商品',
  7: '计次时商品',
  8: '批发商品',
  9: '预约商品',
  13: '礼包商品',
  18: '称重商品',
  19: '预约服务',
}

export const shelved = ({ status }: Goods) => status >= 1 && status <= 3

/** What stands under each tab of the list. */
export const tabs: Record<string, (goods: Goods) => boolean> = {
  // This tab and tab 3 split the shelved goods by stock, so each of them stands in exactly one of
  // the two. Tab 5 cuts across both.
  1: goods => shelved(goods) && goods.stock > 0,
  4: goods => goods.status === 4,
  3: goods => shelved(goods) && goods.stock <= 0,
  '-2': goods => goods.status === 0,
  // The limit itself counts as low, and so does an empty shelf: with a warning at 10, stocks of 10
  // and 0 are both in.
  5: goods => shelved(goods) && goods.stock <= goods.stock_warning,
  '-1': goods => goods.status === -1,
}

/** A merchant sees its own goods, the main shop all that it has passed. */
const ownGoods = (call: Pick<Call, 'shop' | 'account'>) => {
  // A goods without `merch` is the shop's own. It counts as passed for the main shop, and no
  // merchant sees it. A merchant sees its goods in every audit state, while the main shop loses
  // sight of one as soon as it waits for audit again.
  const merchant = merchantOf(call)
  return call.shop.goods.filter(({ merch }) =>
    merchant ? merch?.shop_id === merchant.shop_id : (merch?.audit_status ?? 1) === 1,
  )
}

/** What has to be bought in soon. */
export const shortGoods = (call: Pick<Call, 'shop' | 'account'>) => ownGoods(call).filter(tabs[goodsTab.low]!)

/**
 * Both bounds are included, and without an upper one there is no limit. The brackets are part of
 * the query's key, as in "prices[0]".
 */
const within = (value: number, query: Params, name: string) =>
  value >= number(query[`${name}[0]`]) && value <= number(query[`${name}[1]`], Infinity)

/**
 * No wanted ids means no restriction; otherwise one hit is enough, so "1,3" finds a goods that is
 * only in group 3.
 */
const any = (ids: number[], wanted: unknown) => {
  const list = text(wanted).split(',').filter(Boolean)
  return !list.length || list.some(id => ids.includes(Number(id)))
}

/** What a query asks for, whatever its state. */
export function matches(goods: Goods, query: Params, shopId: number) {
  // A title may match in part, but a code has to be typed in full. The codes of the options count
  // too, so scanning one pack finds its goods.
  const codes = [goods.goods_code, goods.product_sn, ...goods.options.flatMap(one => [one.goods_code, one.product_sn])]
  const word = text(query.title)
  return (
    (!word || goods.title.includes(word) || codes.includes(word)) &&
    (!text(query.type) || text(goods.type) === text(query.type)) &&
    any(goods.group_ids, query.group_ids) &&
    any(goods.category_ids, query.category_ids) &&
    any(goods.label_ids, query.label_ids) &&
    (!text(query.shop_id) || text(goods.merch?.shop_id ?? shopId) === text(query.shop_id)) &&
    within(Number(goods.price), query, 'prices') &&
    within(goods.sales, query, 'sales')
  )
}

/**
 * A missing or unknown status falls back to tab 1.
 */
const fits = (goods: Goods, query: Params, shopId: number) =>
  (tabs[text(query.status)] ?? tabs[1]!)(goods) && matches(goods, query, shopId)

/**
 * A full web address stays as it is; a relative path is put behind the attachment root for this
 * request.
 */
export const picture = (thumb: string, { headers }: Call) =>
  /^https?:/.test(thumb) ? thumb : attachmentRoot(headers) + thumb

/**
 * The row that both lists share. Flags go out as 0 or 1, and `selling_type` reads as '0' until a
 * form has saved one.
 */
const record = (goods: Goods, call: Call) => ({
  id: goods.id,
  title: goods.title,
  thumb: picture(goods.thumb, call),
  type: goods.type,
  status: goods.status,
  price: goods.price,
  has_option: goods.options.length ? 1 : 0,
  stock: goods.stock,
  sales_count: goods.sales,
  unit: goods.unit,
  diy_unit: '',
  selling_type: text(goods.more.selling_type ?? '0'),
  is_carrier_goods: goods.supplier === 'carrier' ? 1 : 0,
  merch: goods.merch ? { name: goods.merch.name } : null,
})

/** Merchants' goods whose audit has come to this; a merchant's own. */
export function audited(call: Call, status: number) {
  // The shop's own goods have no `merch` and so match no status. Unlike `ownGoods`, this lets the
  // main shop see goods that wait or were refused.
  const merchant = merchantOf(call)
  return call.shop.goods.filter(
    ({ merch }) => merch?.audit_status === status && (!merchant || merch.shop_id === merchant.shop_id),
  )
}

export function auditCounts(call: Call) {
  const waiting = (status: number) => audited(call, status).length
  return call.account.is_merch
    ? { merch_audit_goods: { audit_goods: waiting(0), audit_refuse_goods: waiting(2) }, merch_audit_goods_count: 0 }
    : { merch_audit_goods_count: waiting(0) }
}

/**
 * Looks only among `ownGoods`, so a goods of somebody else is reported as missing.
 */
const reach = (call: Call) => find(ownGoods(call), call.query.goods_ids ?? call.query.goods_id, '商品不存在或已被删除')

/** In a store the head office's goods are only shown or hidden. */
const headOffices = ({ store }: Call, { store_id }: Goods) => !!store && !store_id

function setStatus(call: Call, from: number[], status: number) {
  // `from` holds the states that may lead to the new one. It is not consulted for head office
  // goods in a store, where only the store's shelf changes and the goods stays as it is for
  // everybody else.
  const goods = reach(call)
  if (headOffices(call, goods)) {
    if (status < 0) refuse('门店不能删除总店商品')
    if (!rightsOf(call).storeCan('goods.sale.switch')) refuse('您没有该操作的权限')
    return void setShelf(call.store!, goods, status)
  }
  // Catches a list that is out of date: a goods that already went to the warehouse can't be sent
  // there a second time.
  if (!from.includes(goods.status)) refuse('商品状态已变更，请刷新后重试')
  goods.status = status
}

type Amount = 'price' | 'original_price' | 'cost_price'
/** A change of many goods, as the list sends it. */
type Batch = Record<
  'update_type' | 'stock' | `price${'' | '_exp' | '_type' | '_from' | '_op' | '_unit' | '_tail'}`,
  string
>

/** The yuan that a formula gives, rounded as it asks. */
function newPrice(one: Partial<Record<Amount, string>>, batch: Batch): string {
  // `price_from` names the amount to start from, and `price_type`, used by the caller, the one
  // that is written. Adding 10 percent to 59.90 gives 65.89; tail 1 makes it 65.8, tail 2 65, tail
  // 4 65.9 and tail 5 66. With "equal" the amount is taken as it is, without the tail.
  const amount = Number(batch.price)
  if (batch.price_exp === 'equal') return money(amount)
  // An option has no original price, so a formula based on that starts from the option's price.
  const from = Number(one[batch.price_from as Amount] ?? one.price)
  // A percentage is a share of the start price when adding or subtracting, but a plain factor when
  // multiplying or dividing: 10 percent of 59.90 is 5.99, and the factor is 0.1.
  const by = batch.price_unit === 'percent' ? (from * amount) / 100 : amount
  const rate = batch.price_unit === 'percent' ? amount / 100 : amount
  // All four results are worked out before one is picked. A rate of 0 gives NaN for the division,
  // which is refused only if the division was asked for.
  const result = { add: from + by, minus: from - by, times: from * rate, divide: rate ? from / rate : NaN }[
    batch.price_op
  ]!
  if (!Number.isFinite(result)) refuse('除数不能为0')
  // The tail is an index, so the order counts: unchanged, cut to tenths, cut to whole yuan, then
  // rounded to hundredths, tenths and whole yuan.
  const rounded = [
    result,
    Math.floor(result * 10) / 10,
    Math.floor(result),
    Math.round(result * 100) / 100,
    Math.round(result * 10) / 10,
    Math.round(result),
  ][Number(batch.price_tail)]!
  return money(rounded)
}

function changeMany(call: Call) {
  const { type, ids, add_ids } = JSON.parse(text(call.query.data)) as { type: string; ids: Batch; add_ids: number[] }
  const chosen = ownGoods(call).filter(goods => add_ids.map(Number).includes(goods.id))
  // Ids that the account can't reach make the two lengths differ. So does an id sent twice, as a
  // goods is chosen only once.
  if (chosen.length !== add_ids.length) refuse('商品不存在或已被删除')
  // Works in two passes: the new values are computed and checked for all goods, and only then are
  // they written. A refusal at the third goods thus leaves the first two unchanged. Goods with
  // options are changed through their options alone, so the caller has to bring the goods itself
  // in line afterwards.
  const each = (change: (one: Goods | Option) => Partial<Goods>) => {
    const inStores = chosen.filter(goods => headOffices(call, goods))
    const changes = chosen
      .filter(goods => !inStores.includes(goods))
      .flatMap((goods): (Goods | Option)[] => (goods.options.length ? goods.options : [goods]))
      .map((one): (() => unknown) => {
        const next = change(one)
        if (Object.values(next).some(value => Number(value) < 0)) refuse('修改后的价格或库存不能小于0')
        return () => Object.assign(one, next)
      })
    // Has to come before the loop below, which runs these changes together with the others.
    changes.push(...inStores.map(goods => changeInStore(call.shop, call.store!, goods, change)))
    changes.forEach(apply => apply())
  }
  if (type === 'update_stock') {
    const by = number(ids.stock, NaN)
    if (!Number.isInteger(by)) refuse('请输入正确的库存')
    // From a stock of 20, a 5 gives 5, 25 or 15. It applies to each option by itself, so setting
    // two options to 5 makes 10 for the goods.
    each(({ stock }) => ({ stock: { to: by, add: stock + by, minus: stock - by }[ids.update_type] }))
    // Follows `each`, because the sum is only right once the options are written.
    for (const goods of chosen) {
      if (goods.options.length) goods.stock = goods.options.reduce((sum, option) => sum + option.stock, 0)
      levelStock(call.shop, goods)
    }
  } else {
    if (!Number.isFinite(number(ids.price, NaN))) refuse('请输入正确的金额')
    // Cost prices need a right of their own; the other amounts don't.
    if (ids.price_type === 'cost_price' && !rightsOf(call).can('goods.costmanage')) refuse('您没有修改成本价的权限')
    each(one => ({ [ids.price_type]: newPrice(one, ids) }))
    // A goods carries the price of its first option, which has to be copied anew after the options
    // changed.
    for (const goods of chosen) if (goods.options[0]) goods.price = goods.options[0].price
  }
}

/** What a merchant changes goes through the main shop's audit again. */
function submitted(call: Call, goods: Goods) {
  // An edit by the main shop leaves `merch` alone, so a goods that has been passed stays passed.
  const merchant = merchantOf(call)
  if (merchant) goods.merch = goodsOf(merchant, moment(), 0)
}

export const manage: Area = {
  routes: [
    answers(goodsList, call => {
      const { shop, query, account } = call
      const page = rows(
        ownGoods(call)
          .filter(goods => fits(goods, query, shop.id))
          .sort((one, other) => other.id - one.id),
        query,
      )
      // Rows are built for the current page only. The audit counts ignore the query, so they stay
      // the same under every filter.
      return {
        ...page,
        list: page.list.map(goods => record(goods, call)),
        type: types,
        group: shop.goodsGroups,
        cate: shop.categories,
        label: shop.goodsLabels,
        merch_list: account.is_merch ? [] : sellersOf(shop),
        ...auditCounts(call),
      }
    }),

    answers(storeGoodsList, call => {
      const { shop, store, query } = call
      if (!store) refuse('请先选择门店')
      // The tests before `inStore` read the head office's record; the filters and the sorting
      // after it work on the goods that it returns for this store.
      const own = shop.goods
        .filter(goods => (goods.merch?.audit_status ?? 1) === 1 && goods.status !== -1 && soldIn(store, goods))
        .map(goods => inStore(store, goods))
        .filter(({ goods, self }) => !text(query.is_self_goods) || text(query.is_self_goods) === text(self) || !goods)
        .filter(({ goods }) => fits(goods, { ...query, label_ids: '' }, shop.id))
        .sort((one, other) => other.goods.id - one.goods.id)
      const page = rows(own, query)
      return {
        ...page,
        list: page.list.map(({ goods, own: { price_type, stock_type }, self }) => ({
          ...record(goods, call),
          is_self_goods: self,
          is_supply_goods: goods.supplier === 'supply' ? 1 : 0,
          show_store_price: 1,
          price_type,
          stock_type,
        })),
        type: types,
        group_list: shop.goodsGroups,
        category_list: shop.categories,
      }
    }),

    answers(goodsBatchSet, changeMany),
    answers(goodsChangeOnSaleAndStock, call => {
      // Outside a store's shelf, a goods that waits for its sale time (4) is in neither list, so
      // both directions refuse it.
      const on = number(call.query.status)
      setStatus(call, on ? [0] : [1, 2, 3], on ? 1 : 0)
    }),
    answers(goodsDelete, call => setStatus(call, [0, 1, 2, 3, 4], -1)),
    answers(goodsRestore, call => setStatus(call, [-1], 0)),
    answers(goodsRealDelete, call => {
      const goods = reach(call)
      // Final deletion takes two steps: first the recycle bin, then this. The record moves to
      // `deletedGoods` instead of vanishing.
      if (goods.status !== -1) refuse('只能彻底删除回收站中的商品')
      call.shop.goods.splice(call.shop.goods.indexOf(goods), 1)
      call.shop.deletedGoods.push(goods)
    }),

    answers(goodsGeneralize, ({ shop, query, headers }) => {
      const { id } = find(shop.goods, query.id, '商品不存在或已被删除')
      const goods_url = `${siteOf(headers.host)}pages/goods?id=${id}`
      return { goods_url, wx_app_qrcode: '', buy_qrcode: qrAddress(goods_url), shop_name: shop.name }
    }),
    answers(goodsStoreGeneralize, ({ shop, query, headers }) => {
      const { id } = find(shop.goods, query.goods_id, '商品不存在或已被删除')
      const wap_url = `${siteOf(headers.host)}pages/goods?id=${id}&store=${text(query.id)}`
      return { data: { wap_url, wxapp_qrcode_url: `http://${headers.host}${qrAddress(`wxapp-goods-${id}`)}` } }
    }),

    answers(getGoodDetail, call => {
      const { shop, query } = call
      const lists = {
        ...formLists(call),
        dispatch_mode_info: { dispatch_mode: { express: 1, store: 0, selffetch: 1 } },
      }
      // Without an id the form is for a new goods and gets just the lists to choose from.
      if (!text(query.goods_id)) return { goods: { poster_id: '-1' }, ...lists }
      const goods = find(shop.goods, query.goods_id, '商品不存在或已被删除')
      const modes = goods.more.dispatch_mode ?? lists.dispatch_mode_info.dispatch_mode
      const { merch } = goods
      // The order of the spreads decides: the goods' own fields win over the lists, and its saved
      // dispatch modes replace the default ones. Supplier and merchant blocks appear only where
      // the goods has one.
      return {
        ...lists,
        ...goodsReply(shop, goods),
        dispatch_mode_info: { dispatch_mode: modes },
        is_carrier_goods: goods.supplier === 'carrier' ? 1 : 0,
        is_supply_goods: goods.supplier === 'supply' ? 1 : 0,
        ...(goods.supplier && {
          supplier_data: { shop_name: '绿源供应链', contacts_name: '周先生', contacts_mobile: '13900001111' },
        }),
        ...(merch && {
          merch: { shop_id: merch.shop_id, name: merch.name, audit_time: merch.audit_time },
          merch_goods_audit: { audit_time: merch.audit_time, refuse_reason: merch.refuse_reason },
          check_goods: merch.audit_status === 1 ? 0 : 1,
        }),
      }
    }),

    answers(goodsEditPost, call => {
      const goods = reach(call)
      if (headOffices(call, goods)) refuse('门店不能修改总店商品，请编辑门店价格和库存')
      if ([9, 19].includes(goods.type)) refuse('预约商品请到PC端编辑')
      saveGoods(call.shop, goods, goodsData(call.query))
      // Comes after the save, so a form that is refused doesn't send the goods back to audit.
      submitted(call, goods)
    }),
    answers(goodsAddPost, call => {
      // The store's id marks the goods as its own, so `headOffices` lets the store edit it in full
      // later.
      const goods = createGoods(call.shop, { store_id: call.store?.id })
      submitted(call, goods)
      saveGoods(call.shop, goods, goodsData(call.query))
      // Added only after the save has gone through, so a refused form leaves no half-filled goods
      // in the list.
      call.shop.goods.push(goods)
      return { goods_id: goods.id }
    }),
    answers(supplierGoodSync, call => {
      if (reach(call).supplier !== 'carrier') refuse('该商品不是带货商品')
    }),
  ],
}
