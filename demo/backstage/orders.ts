/*
 * Serves the pages on which staff order for a member: goods, their options, a price calculation,
 * pickup points and the submission. Calculation and submission both price the request through
 * quote, so the same request on the same shop data comes to the same amounts. Submission then
 * works out the delivery, places the order, takes counted add-ons from stock, marks the order paid
 * and enters it in the shop's books. Refusals over price or delivery come before the order is
 * placed.
 */
import {
  backstageGetGoods,
  backstageGetGoodsOption,
  backstageGetStore,
  backstagePostCalculate,
  backstagePostSubmit,
} from '../../src/api/backstage'
import type { GoodsOptionReply } from '../../src/api/backstage'
import type { AttachGroup } from '../../src/api/goods'
import { attachmentRoot } from '../core/attachment'
import type { Goods } from '../goods/goods'
import { matches, picture, shelved } from '../goods/manage'
import { soldBy } from '../merch/merchants'
import { regionTable } from '../core/regions'
import { checkShelves, enterOrder } from '../order/books'
import { createLine, finishOrder, payOrder, placeOrder } from '../order/order'
import type { Order } from '../order/order'
import { money } from '../random'
import { answers, find, refuse, rows, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import { regionCodes } from './address'
import { groupsOf, modesOf, orderReply, quote } from './price'
import type { PricedLine, Quote } from './price'

/**
 * Optional, because orders placed elsewhere, such as a quick collection at the cashier, set no
 * deposits.
 */
declare module '../order/order' {
  interface Order {
    cash_pledge?: Quote['pledges']
  }
}

/** Kinds that staff can order for a member. */
const kinds = [1, 2, 3, 7, 13, 18]

/**
 * Goods without a merchant pass the audit check, as a missing status counts as 1. A caller can
 * narrow the list with offered; left out, it lets everything through.
 */
export function goodsRows(call: Call, offered: (goods: Goods) => boolean = () => true) {
  const { shop, query } = call
  const found = shop.goods.filter(
    one =>
      kinds.includes(one.type) &&
      shelved(one) &&
      (one.merch?.audit_status ?? 1) === 1 &&
      offered(one) &&
      matches(one, query, shop.id),
  )
  const page = rows(found, query)
  return {
    ...page,
    list: page.list.map(one => ({
      id: one.id,
      title: one.title,
      thumb: picture(one.thumb, call),
      type: text(one.type),
      has_option: one.options.length ? '1' : '0',
      is_carrier_goods: one.supplier === 'carrier',
      price: one.price,
      sales: one.sales,
      stock: text(one.stock),
      ...(one.merch && { merch: { name: one.merch.name } }),
      dispatch_mode: modesOf(one),
      additional_specs: groupsOf(one),
    })),
    group_list: shop.goodsGroups,
    category_list: shop.categories,
  }
}

/** The first option that can be had is chosen in advance. */
function optionReply({ shop, query }: Call): GoodsOptionReply {
  const { id: goods_id, specs, options, thumb, more } = find(shop.goods, query.goods_id, '商品不存在或已被删除')
  if (!options.length) refuse('该商品没有规格')
  // Each entry is a whole combination, its item ids joined by commas, in the same form as an
  // option's specs.
  const hidden = (more.hidden_options ?? []) as string[]
  // Falls back to the first option when all are sold out or hidden, so the page still gets a
  // choice. The refusal above guarantees that there is a first one.
  const free = options.find(one => one.stock > 0 && !hidden.includes(one.specs)) ?? options[0]!
  // Ids are compared whole after the split: "11,21" is found for item 11 but not for item 1. With
  // a single spec a combination is just one id, which is why h_option can turn it into a number
  // only in that case.
  const hiddenWith = (item: number) => hidden.filter(one => one.split(',').includes(text(item)))
  return {
    specs: specs.map(spec => ({
      ...spec,
      items: spec.items.map(item => ({
        ...item,
        spec_id: spec.id,
        hidden_option: hiddenWith(item.id),
        h_option: specs.length === 1 ? hiddenWith(item.id).map(Number) : [],
      })),
    })),
    option: options.map(({ id, specs: items, title, price, stock }) => ({
      ...{ id, goods_id, specs: items, title, price, stock, thumb },
    })),
    default_options: free.specs,
  }
}

/**
 * Prices the request without placing anything. The street detail is set apart because regionCodes
 * gets only the rest of the address, and is put back beside the codes.
 */
export const calculate = (call: Call, covered = false) => {
  const one = quote(call, covered)
  const { detail: address, ...home } = one.member.address
  return { order: orderReply(call, one), address: { ...regionCodes(home), address } }
}

/** Who gets the goods, and where: what a real shop needs to hand them over. */
function deliveryOf({ shop, query }: Call, { kind, dispatch, lines, message }: Quote): Partial<Order> {
  // Trimmed, so that a field of blanks counts as missing.
  const given = (name: string) => text(query[name]).trim()
  // Goods of kind 2 have no dispatch of their own (quote sets 0), so their setting 3 is what sends
  // the buyer to a store.
  const atStore = dispatch === 2 || (kind === 2 && Number(lines[0]!.goods.more.auto_delivery) === 3)
  if (kind === 1 && !dispatch) refuse('请选择物流方式')
  // Dispatch 0 finds no mode, which skips the check below. The cast only quiets the index type;
  // the value can be any of the three.
  const mode = { 1: 'express', 2: 'selffetch', 3: 'store' }[dispatch] as 'express' | undefined
  // One line that lacks the mode is enough to refuse the order. Number is needed because the modes
  // are strings, and "0" would count as true.
  if (mode && lines.some(line => !Number(modesOf(line.goods)[mode]))) refuse('商品不支持该物流方式')
  if ((kind === 1 || kind === 13 || atStore) && (!given('buyer_name') || !given('buyer_mobile'))) refuse('请填写收货人')
  const buyer = { buyer_name: given('buyer_name'), buyer_mobile: given('buyer_mobile') }
  if (atStore) {
    // For pickup, address_id carries the id of a store.
    const store = shop.stores.find(one => text(one.id) === given('address_id')) ?? refuse('请选择自提点')
    return { ...buyer, dispatch_type: 2, store_id: store.id }
  }
  // What is neither carried nor fetched needs no region, so it leaves before the address checks.
  if (!dispatch) return { ...buyer, dispatch_type: 1, address_info: undefined }
  const to = (query.address_info ?? {}) as Params
  const [province, city, area] = ['province_code', 'city_code', 'area_code'].map(name => text(to[name]))
  const { provinces, citys, areas } = regionTable
  // Cities are keyed by province code and areas by city code; the optional chaining turns an
  // unknown code into an undefined name instead of an exception.
  const names = { province: provinces[province!], city: citys[province!]?.[city!], area: areas[city!]?.[area!] }
  if (!names.area) refuse('地区不正确')
  if (!text(to.address).trim()) refuse('请填写详细地址')
  // quote only reports this message, so that a price can still be shown for such an address; the
  // order itself stops here.
  if (message) refuse(message)
  return {
    ...buyer,
    dispatch_type: dispatch,
    address_info: { ...names, detail: text(to.address) } as Order['address_info'],
  }
}

/**
 * The unit price stays the listed one and agreed, in cents for the whole line, goes into
 * price_change. Two units at 10.00 agreed at 18.00 give 1800 - 2000 = -200, a change of minus 2
 * yuan.
 */
function soldLine(call: Call, { goods, option, total, attach, ...line }: PricedLine, agreed: number) {
  return {
    ...createLine(call.shop, goods, total),
    option_id: option?.id ?? 0,
    option_title: option?.title ?? '',
    price_unit: (option ?? goods).price,
    price_change: money(agreed / 100),
    added_price: money((line.attached + line.pledged) / 100),
    attach_order_info: attach.map(({ attach_item_id, name, price, buy_total }) => ({
      id: Number(attach_item_id),
      attach_item_info: { name, price },
      buy_count: buy_total,
    })),
  }
}

/** The order stands at once as paid: nobody pays in the app for what staff have agreed with the member. */
export function submit(call: Call, covered = false): Order {
  const { shop, store, query } = call
  const one = quote(call, covered)
  // Must come before placeOrder, so that a refused address or pickup point leaves no order behind.
  const delivery = deliveryOf(call, one)
  const { lines, member, kind, goods } = one
  const original = lines.reduce((sum, line) => sum + line.original, 0)
  // The level discount is booked once: either as member_discount on the order or, for typed
  // prices, as a change on each line. At level 2, goods of 20.00 have a deal of 18.00, so
  // member_discount is 2 yuan and the lines' changes are 0.
  const benefit = Number(query.member_discount_type) === 1
  // The delivery is spread last, so the store picked for pickup replaces the store of the call.
  const order = placeOrder(
    shop,
    // what a member has for its level is a discount, no agreed price
    lines.map(line => soldLine(call, line, benefit ? 0 : line.deal - line.original)),
    {
      type: text(kind),
      create_from: 5,
      store_id: store?.id ?? 0,
      ...soldBy(shop.merchants.find(({ shop_id }) => shop_id === lines[0]!.goods.merch?.shop_id)),
      member_id: member.id,
      member_nickname: member.nickname,
      auto_delivery: text(lines[0]!.goods.more.auto_delivery ?? 1),
      dispatch_price: money(one.freight / 100),
      cash_pledge: one.pledges,
      extra_price_package: {
        ...(benefit && goods < original && { member_discount: money((original - goods) / 100) }),
        ...(covered && { dycoupon_exchange_price: money(goods / 100) }),
      },
      ...delivery,
    },
  )
  checkShelves(shop, order)
  for (const { goods: sold, attach } of lines)
    for (const { attach_item_id, buy_total } of attach) {
      // Read from the goods itself and not through groupsOf, which builds new items: lowering the
      // stock of those would be lost.
      const groups = (sold.more.additional_specs ?? []) as AttachGroup[]
      const item = groups.flatMap(group => group.items).find(one => text(one.id) === text(attach_item_id))
      // Only stock_type 0 is counted, and a missing type means uncounted. buy_total already covers
      // all units of the line.
      if (item && !Number(item.stock_type ?? 1)) item.stock = Number(item.stock) - buy_total
    }
  payOrder(order)
  // A missing auto_delivery was set to 1 above, so kind 2 goods without the setting are finished
  // at once too.
  if (kind === 2 && order.auto_delivery === '1') finishOrder(order)
  return enterOrder(shop, order)
}

export const pickupPoints = ({ shop, query, headers }: Call) => {
  // Looked up only to refuse an unknown member; the list is the same for everybody.
  find(shop.members, query.member_id, '会员不存在')
  const list = shop.stores.map(({ id, store_name: name, first_image, address }) => ({
    id,
    name,
    logo: attachmentRoot(headers) + first_image,
    address,
  }))
  return { list }
}

export const backstage: Area = {
  seed(shop) {
    // Hides the imported find inside seed. The goods must already be seeded, since a title that
    // isn't found makes the lines below throw.
    const find = (title: string) => shop.goods.find(one => one.title.startsWith(title))!
    // cream does not travel
    find('抹茶千层').more.dispatch_mode = { express: '0', store: '1', selffetch: '1' }
    // Switches on the deposit that lineOf charges for each unit.
    Object.assign(find('玻璃饭盒').more, { cash_pledge_status: 1, cash_pledge_id: 2 })
  },

  routes: [
    answers(backstageGetGoods, call => goodsRows(call)),
    answers(backstageGetGoodsOption, optionReply),
    answers(backstagePostCalculate, call => calculate(call)),
    answers(backstagePostSubmit, call => ({ order: { id: submit(call).id } })),
    answers(backstageGetStore, pickupPoints),
  ],
}
