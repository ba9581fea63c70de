/*
 * Prices what staff order for a member and shapes the result for the page. quote checks the member
 * and the goods, lets lineOf price each sent line with its add-ons and deposit, then adds freight
 * and sums up in cents. orderReply turns such a quote into the reply, with amounts in yuan.
 * Nothing here changes the shop, so a quote can be repeated freely, and whoever places the order
 * has to book the stock.
 */
import type { AttachChoice, BackstageGoodsLine, BackstageOrder } from '../../src/api/backstage'
import type { AttachGroup, DispatchModes } from '../../src/api/goods'
import { addOnsOf } from '../cashier/add-ons'
import { isWeighed } from '../goods/goods'
import type { Goods, Option } from '../goods/goods'
import { shelved } from '../goods/manage'
import type { Member } from '../member/member'
import { cents, money } from '../random'
import { find, number, refuse, text } from '../routes'
import type { Call, Params } from '../routes'
import type { Shop } from '../shop'

/** Things that are carried or fetched; all else goes nowhere. */
const isThing = (goods: Goods) => goods.type === 1 || isWeighed(goods)

/** The goods' add-ons as its form keeps them, and as the counter sells them too. */
export const groupsOf = (goods: Goods): AttachGroup[] =>
  addOnsOf(goods).map(group => ({ ...group, id: group.attach_id }))

/**
 * The modes are strings, so readers convert them with Number before testing them.
 */
const anyWay: DispatchModes = { express: '1', store: '1', selffetch: '1' }
const noWay: DispatchModes = { express: '0', store: '0', selffetch: '0' }

/** How a goods reaches the buyer. */
export const modesOf = (goods: Goods) =>
  isThing(goods) ? ((goods.more.dispatch_mode ?? anyWay) as DispatchModes) : noWay

export interface PricedLine {
  goods: Goods
  option?: Option
  total: number
  attach: AttachChoice[]
  /** in cents, of the whole line: as it is sold to everybody, and to this member */
  original: number
  /**
   * Equals original when no price was typed and no level discount applies; a typed price may also
   * lie above it.
   */
  deal: number
  /** what comes beside the goods: its add-ons and its deposit */
  attached: number
  pledged: number
}

/**
 * goods is the sum of the lines' deals; pay adds add-ons, deposits and freight to it.
 */
export interface Quote {
  member: Member
  lines: PricedLine[]
  kind: number
  /**
   * 0 when the first goods is nothing that is carried or fetched.
   */
  dispatch: number
  /** in cents */
  goods: number
  attach: number
  freight: number
  /**
   * One entry for each line with a deposit, its price already in yuan.
   */
  pledges: { name: string; payPrice: string }[]
  /** in cents */
  pay: number
  /**
   * Empty unless the address lies out of reach. It doesn't stop a calculation, only a submission.
   */
  message: string
}

/** Each level takes five per cent off. */
const shareOf = ({ level_id }: Member) => 1 - level_id * 0.05

/** The add-ons as the shop sells them today, whatever was sent about them. */
function attachOf(goods: Goods, sent: unknown, units: number): AttachChoice[] {
  // Add-ons arrive as JSON text or as a ready list. Empty text is read as an empty list, because
  // JSON.parse would throw on it.
  const list = (typeof sent === 'string' ? JSON.parse(sent || '[]') : (sent ?? [])) as AttachChoice[]
  const groups = groupsOf(goods)
  return list.map(choice => {
    const group = groups.find(one => text(one.attach_id) === text(choice.attach_id)) ?? refuse('附加商品已下架')
    const item = find(group.items, choice.attach_item_id, '附加商品已下架')
    const total = Math.max(number(choice.total, 1), 1)
    // With increase_type set, the number chosen holds for the whole line; otherwise it is for each
    // unit. Choosing 2 with 3 units gives 2 in the first case and 6 in the second.
    const buy_total = Number(group.increase_type) ? total : total * units
    // Stock is compared with what the whole line takes, and only for items whose stock_type is 0.
    if (!Number(item.stock_type ?? 1) && buy_total > Number(item.stock)) refuse(`${item.name}库存不足`)
    const { increase_type, multi, quantity_type } = group
    const { id: attach_item_id, name, price } = item
    return {
      attach_id: choice.attach_id,
      attach_item_id,
      name,
      price,
      total,
      buy_total,
      increase_type,
      multi,
      quantity_type,
    }
  })
}

function lineOf(shop: Shop, member: Member, sent: Params, benefit: boolean): PricedLine {
  const goods = find(shop.goods, sent.goods_id)
  // Compared as text, since sent ids may be strings while the shop's are numbers.
  const option = goods.options.find(one => text(one.id) === text(sent.option_id))
  // Goods without options go on with no option, and their own price and stock are used below.
  if (goods.options.length && !option) refuse(`${goods.title}的规格已不存在`)
  const total = number(sent.total)
  if (!Number.isInteger(total) || total < 1) refuse('商品数量不正确')
  if (total > (option ?? goods).stock) refuse(`${goods.title}库存不足`)
  const original = cents((option ?? goods).price) * total
  // -1 stands for no price sent, so that a typed 0 still counts and makes the line free.
  const typed = number(sent.price, -1)
  // A typed price is in yuan for the whole line, and the level discount takes precedence over it.
  // Three units at 12.50 come to 3750; at level 2 the share is 0.9 and the deal 3375, while a
  // typed 30 gives 3000.
  const deal = benefit ? Math.round(original * shareOf(member)) : typed < 0 ? original : Math.round(typed * 100)
  const attach = attachOf(goods, sent.attach, total)
  // buy_total already includes the units where it should, so it isn't multiplied by total again.
  const attached = attach.reduce((sum, { price, buy_total }) => sum + cents(price) * buy_total, 0)
  // A deposit of 10 yuan for each unit: two units give 2000 cents.
  const pledged = Number(goods.more.cash_pledge_status) ? total * 1000 : 0
  return { goods, option, total, original, deal, attach, attached, pledged }
}

/** The region in which the shop lies is cheap to reach, and riders go no further than the town. */
function freightOf(dispatch: number, { province_code, city_code }: Params) {
  const near = text(province_code) === '330000'
  // Riders cost the same everywhere. Without a city code the message stays empty, so a price can
  // be shown before an address is chosen.
  if (dispatch === 3)
    return { freight: 600, message: text(city_code) && text(city_code) !== '330100' ? '该地址超出同城配送范围' : '' }
  // Express costs 8 yuan in the near province, 15 in another one and 10 while no province is
  // given; other ways cost nothing.
  return { freight: dispatch === 1 ? (near ? 800 : text(province_code) ? 1500 : 1000) : 0, message: '' }
}

/** What the order costs. A Douyin coupon covers its goods, and leaves add-ons and deposits to be paid. */
export function quote({ shop, query }: Call, covered = false): Quote {
  const member = find(shop.members, query.member_id, '会员不存在')
  const sent = (query.goods_info ?? []) as Params[]
  if (!sent.length) refuse('请选择商品')
  // Collected before any line is priced, so that one refusal names all the goods that are gone,
  // their ids joined by commas.
  const gone = sent.filter(line => !shop.goods.some(one => text(one.id) === text(line.goods_id) && shelved(one)))
  if (gone.length) refuse(gone.map(line => text(line.goods_id)).join(), -2)

  const lines = sent.map(line => lineOf(shop, member, line, Number(query.member_discount_type) === 1))
  // The first line decides kind and dispatch for the whole order.
  const first = lines[0]!.goods
  // Goods without a merchant match each other through undefined. Submission relies on this check,
  // as it takes the merchant from the first line alone.
  if (lines.some(line => line.goods.merch?.shop_id !== first.merch?.shop_id)) refuse('不同商户的商品请分开下单')
  const dispatch = isThing(first) ? number(query.dispatch_type) : 0
  const { freight: usual, message } = freightOf(dispatch, (query.address_info ?? {}) as Params)
  // A sent freight stands until the page asks for a fresh one.
  const keeps = !Number(query.refresh_dispatch_price) && query.dispatch_price !== undefined
  // Without dispatch a sent freight is ignored, and usual is 0.
  const freight = dispatch && keeps ? Math.round(number(query.dispatch_price) * 100) : usual
  if (freight < 0) refuse('运费不正确')
  const sum = (of: 'deal' | 'attached' | 'pledged') => lines.reduce((total, line) => total + line[of], 0)
  const [goods, attach] = [sum('deal'), sum('attached')]
  const pledges = lines
    .filter(({ pledged }) => pledged)
    .map(({ pledged }) => ({ name: '餐具押金', payPrice: money(pledged / 100) }))
  // Only the amount to pay leaves out covered goods; the quote's goods keeps their value, which
  // submission records. Goods of 3000, add-ons of 500 and a deposit of 1000 without freight come
  // to 1500 instead of 4500.
  const pay = (covered ? 0 : goods) + attach + sum('pledged') + freight
  return {
    member,
    lines,
    kind: isWeighed(first) ? 1 : first.type,
    dispatch,
    goods,
    attach,
    freight,
    pledges,
    pay,
    message,
  }
}

/**
 * price is the deal of the whole line in yuan, the same measure in which lineOf reads a sent
 * price, whereas price_unit is the listed price of one.
 */
const lineReply = ({ goods, option, total, deal, attach }: PricedLine): BackstageGoodsLine & Params => ({
  goods_id: goods.id,
  option_id: option?.id ?? 0,
  total,
  price_unit: (option ?? goods).price,
  price: deal / 100,
  title: goods.title,
  option_title: option?.title ?? '',
  thumb: goods.thumb,
  type: goods.type,
  attach,
  auto_delivery: Number(goods.more.auto_delivery ?? 1),
})

/** The modes that all of the goods share. */
function modesReply(lines: PricedLine[]): DispatchModes {
  // Uses the same modesOf test as the submission, so a mode shown as 0 here is refused there.
  const shared = (mode: keyof DispatchModes) => (lines.every(line => Number(modesOf(line.goods)[mode])) ? 1 : 0)
  return { express: shared('express'), store: shared('store'), selffetch: shared('selffetch') }
}

export function orderReply({ shop }: Call, one: Quote): BackstageOrder {
  // The page expects some fields keyed by shop id, even though there is just one shop.
  const byShop = <T>(value: T) => ({ [shop.id]: value })
  return {
    shop_ids: [shop.id],
    type: one.kind,
    member_id: one.member.id,
    goods_info: one.lines.map(lineReply),
    card: '',
    goods_price: money(one.goods / 100),
    goods_attach_price: money(one.attach / 100),
    dispatch_price: money(one.freight / 100),
    pay_price: money(one.pay / 100),
    cash_pledge: one.pledges,
    dispatch_message: one.message,
    dispatch_mode: byShop(modesReply(one.lines)) as never,
    dispatch_type: byShop(one.dispatch),
    default_dispatch_mode: byShop('express'),
    buyer_name: byShop(one.member.realname),
    buyer_mobile: byShop(one.member.mobile),
    is_invoice_support: byShop(0),
  }
}
