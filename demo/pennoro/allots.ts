/*
 * Moves stock between stores, or from the main shop to a store, by documents that both ends act
 * on. `askFor` writes down what is wanted without touching a shelf, and `moveOn` carries the
 * document along the table of moves, checking its status and the caller's side. When the goods
 * leave, `dispatch` takes them from the sender; later `put` adds them to the receiver or gives
 * them back. The calls at the end read requests, work out which sides the caller stands for, and
 * show a document just to those who have one.
 */
import { allotCreate, getAllotOne, getTransferList, setAllotAudit } from '../../src/api/pennoro'
import type { AllotDetail, AllotDocument } from '../../src/api/pennoro'
import { isWeighed } from '../goods/goods'
import { changeStock, exact, goodsEver, moved, rowOf } from '../goods/stock'
import { keepOwn } from '../goods/store'
import { moment } from '../random'
import { answers, find, number, refuse, rows, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import type { Shop } from '../shop'
import { describe, isNamed, isWithin, numberOf, quantityOf, warehouseOf } from './stock'
import type { Shelved } from './stock'

interface AllotLine {
  id: number
  goods_id: number
  option_id: number
  /** as the shelves count it: asked for, and really sent */
  asked: number
  /**
   * Stays 0 until the goods leave, and may then differ from `asked`; arrival and return both go by
   * this amount.
   */
  sent: number
  buy_price: string
}

/** Goods on their way from one shelf to another: between stores, or from the main shop to a store that buys them. */
interface Allot {
  id: number
  purchase: boolean
  /** 0 asked, 1 approved, 2 sent, 3 received, 4 refused */
  status: number
  /** stores; the main shop, which sends a purchase, is 0 */
  out: number
  enter: number
  out_name: string
  out_mobile: string
  enter_name: string
  enter_mobile: string
  remark: string
  lines: AllotLine[]
  /**
   * In the order they happened: each step is added at the end.
   */
  steps: { step_text: string; name: string; create_time: string; remark: string }[]
  create_time: string
  finish_time: string
}

declare module '../shop' {
  interface Shop {
    /** newest first */
    allots: Allot[]
  }
}

type Side = 'head' | 'out' | 'enter'

/** Who may move a document on, from where to where, and what its way then says. */
const moves: Record<'transfer' | 'purchase', [from: number, to: number, by: Side, step: string][]> = {
  transfer: [
    [0, 1, 'head', '审核通过'],
    [0, 4, 'head', '审核拒绝'],
    [1, 2, 'out', '门店调拨'],
    [1, 4, 'out', '拒绝调出'],
    [2, 3, 'enter', '调拨完成'],
    [2, 4, 'enter', '拒绝入库'],
  ],
  purchase: [
    [0, 1, 'head', '总部发货'],
    [0, 4, 'head', '审核拒绝'],
    [2, 3, 'enter', '进货完成'],
    [2, 4, 'enter', '拒绝收货'],
  ],
}

/** What the sender loses, the receiver gets, and the sender has back. */
const movements = {
  transfer: { out: moved.transferOut, enter: moved.transferIn, back: moved.transferBack },
  purchase: { out: moved.purchaseOut, enter: moved.purchaseIn, back: moved.purchaseBack },
}

/**
 * The answer is a key into both `moves` and `movements`, so the two tables must keep the same
 * names.
 */
const kindOf = ({ purchase }: Allot) => (purchase ? 'purchase' : 'transfer')

/**
 * Looks up one line's goods on the shelf of the given holder, a store's id or 0 for the main shop.
 * It refuses when the goods or the row can't be found; `option` is undefined when none of the
 * goods' options has the line's id.
 */
function shelf(shop: Shop, { goods_id, option_id }: AllotLine, holder: number): Shelved {
  const goods = goodsEver(shop, goods_id) ?? refuse('商品不存在或已被删除')
  const row = rowOf(shop, goods, option_id, holder) ?? refuse(`“${goods.title}”没有库存`)
  return { goods, row, option: goods.options.find(({ id }) => id === option_id) }
}

const note = (shop: Shop, allot: Allot, step_text: string, remark: string, time: string) =>
  allot.steps.push({ step_text, name: shop.operator ?? '系统', create_time: time, remark })

/**
 * Values as a request brings them, hence `unknown`: they go through `number`, `text` or
 * `quantityOf` before use.
 */
type Typed = Partial<
  Record<'id' | 'goods_id' | 'option_id' | 'stock' | 'allot_stock' | 'buy_price' | 'diy_unit', unknown>
>

/** Asks for goods; nothing moves yet. */
export function askFor(
  shop: Shop,
  typed: Typed[],
  paper: Pick<Allot, 'purchase' | 'out' | 'enter'> & Partial<Allot>,
  time = moment(),
): Allot {
  if (!typed.length) refuse('请添加商品')
  // Lines are built in full before the document is stored, so a refusal on a later line leaves no
  // half-made document behind.
  const lines = typed.map((line): AllotLine => {
    const goods = goodsEver(shop, number(line.goods_id)) ?? refuse('商品不存在或已被删除')
    const asked = quantityOf(goods, line.stock, line.diy_unit)
    if (!asked) refuse(`“${goods.title}”的数量需大于0`)
    const ids = { id: shop.nextId(), goods_id: goods.id, option_id: number(line.option_id) }
    return { ...ids, asked, sent: 0, buy_price: text(line.buy_price) }
  })
  const people = { out_name: '', out_mobile: '', enter_name: '', enter_mobile: '' }
  const fresh = { id: shop.nextId(), status: 0, remark: '', steps: [], create_time: time, finish_time: '' }
  // Later spreads win: `paper` may replace the defaults, status and contacts included, but `lines`
  // comes last and is always the list built above.
  const allot: Allot = { ...fresh, ...people, ...paper, lines }
  note(shop, allot, paper.purchase ? '申请进货' : '发起调拨', '', time)
  shop.allots.unshift(allot)
  return allot
}

/** The goods leave the sender with the quantities that are really sent. */
function dispatch(shop: Shop, allot: Allot, typed: Typed[], time: string) {
  // Each line of the document needs an entry with its id, even one that sends nothing. An empty
  // quantity is passed on as NaN rather than as empty text, while a typed '0' stays a real zero.
  const units = allot.lines.map(line => {
    const sent = find(typed as (Typed & { id: number })[], line.id, '请填写实际调出数量')
    const { goods, row } = shelf(shop, line, allot.out)
    const amount = quantityOf(goods, text(sent.allot_stock) || NaN, sent.diy_unit)
    return { line, goods, row, amount, price: text(sent.buy_price) }
  })
  // Single lines may send zero, but not all of them.
  if (units.every(({ amount }) => !amount)) refuse('没有要发出的商品')
  // Two lines can draw on the same row, so their amounts are added up first: with 5 for sale,
  // lines of 3 and 4 each look possible, yet 7 is refused. The whole check runs before the first
  // change, so a refusal leaves the stock as it was.
  for (const { row, goods } of units) {
    const taken = units.filter(one => one.row === row).reduce((sum, { amount }) => sum + amount, 0)
    if (taken > row.sale_stock) refuse(`“${goods.title}”库存不足，可调出 ${row.sale_stock}`)
  }
  for (const { line, row, amount, price } of units) {
    changeStock(shop, row, -amount, { type: movements[kindOf(allot)].out, document_id: allot.id, time })
    // An empty price spreads to nothing, which keeps the price written when the goods were asked
    // for.
    Object.assign(line, { sent: amount, ...(price && { buy_price: price }) })
  }
}

/** What is under way arrives, or goes back. */
function put(shop: Shop, allot: Allot, side: 'enter' | 'back', time: string) {
  const holder = side === 'enter' ? allot.enter : allot.out
  // Undefined when the holder is the main shop, as 0 is not a store's id; `keepOwn` is then passed
  // over.
  const store = shop.stores.find(({ id }) => id === holder)
  const lines = allot.lines.flatMap(line => {
    const { row, goods } = shelf(shop, line, holder)
    if (side === 'enter' && store && line.sent) keepOwn(store, goods)
    changeStock(shop, row, line.sent, { type: movements[kindOf(allot)][side], document_id: allot.id, time })
    // `flatMap` takes off one level of array, so the pair is wrapped once more to come out whole
    // for `Object.fromEntries`. `paid` is sent times price: 3 at 12.50 gives 37.5.
    return [[row.id, { remark: '', price: line.buy_price, paid: line.sent * number(line.buy_price) }] as const]
  })
  // Papers are written for purchases that arrive, under the document's id; transfers and returned
  // goods get none.
  if (side === 'enter' && allot.purchase)
    shop.papers[allot.id] = { remark: allot.remark, lines: Object.fromEntries(lines) }
}

interface Verdict {
  remark?: string
  goods_list?: Typed[]
  out_name?: string
  out_mobile?: string
}

/** Moves a document on, or refuses: both ends may be at it. */
export function moveOn(shop: Shop, allot: Allot, to: number, by: Side[], verdict: Verdict = {}, time = moment()) {
  // A move has to start from the present status, so when both ends act at once, the second finds
  // no matching row and is refused. NaN as a target matches nothing either.
  const move = moves[kindOf(allot)].find(([from, next]) => from === allot.status && next === to)
  if (!move) refuse('该单据的状态已变化，请刷新后查看')
  const [from, , side, step] = move
  if (!by.includes(side)) refuse('您没有该操作的权限')
  const { remark = '', goods_list = [], ...people } = verdict
  if (to === 4 && !remark) refuse('请输入说明')

  // A transfer is approved first and leaves at 2. A purchase leaves with the approval itself,
  // asked for as 0 to 1 but stored as 2, which is why its table has no move from 1.
  const leaves = allot.purchase ? from === 0 && to === 1 : to === 2
  // Stock comes before the status: `dispatch` may still refuse, and the document must then stay
  // where it was.
  if (leaves) dispatch(shop, allot, goods_list, time)
  if (to === 3) put(shop, allot, 'enter', time)
  // A refusal at 0 or 1 has nothing to give back, since no goods have left yet.
  if (to === 4 && from === 2) put(shop, allot, 'back', time)
  // With a purchase, the sender's contact may come with the verdict, as the main shop fills it in
  // on sending.
  if (leaves && allot.purchase) Object.assign(allot, people)
  allot.status = leaves ? 2 : to
  // Covers both ends of the way, received (3) and refused (4).
  if (to > 2) allot.finish_time = time
  note(shop, allot, step, remark, time)
}

const noMerchants = ({ account }: Call) => account.is_merch && refuse('您没有该操作的权限')

/** The head office stands for each side; a store for its own. */
function sidesOf({ store }: Call, { out, enter }: Allot): Side[] {
  // Without a store the caller gets all three sides. A store gets the side where its id stands,
  // and an empty list when it has no part in the document, which hides it in `seen`.
  if (!store) return ['head', 'out', 'enter']
  return [...(store.id === out ? (['out'] as const) : []), ...(store.id === enter ? (['enter'] as const) : [])]
}

const isPurchase = ({ query }: Call) => number(query.type) === 1

const seen = (call: Call) =>
  call.shop.allots.filter(one => one.purchase === isPurchase(call) && sidesOf(call, one).length > 0)

const storeName = (shop: Shop, id: number) => (id ? warehouseOf(shop, id) : '总部')
const total = ({ lines }: Allot, amount: 'asked' | 'sent') => exact(lines.reduce((sum, line) => sum + line[amount], 0))
const stockNo = ({ id, create_time }: Allot) => numberOf({ id, document_id: id, create_time })

const summary = ({ shop, store }: Call, allot: Allot): AllotDocument => {
  const { id, out, enter, create_time, finish_time, status } = allot
  // Nothing counts as received before status 3, so goods under way show in `out_num` while
  // `enter_num` is still 0.
  const sent = total(allot, 'sent')
  return {
    ...{ id, create_time, finish_time, store_out_id: out, store_enter_id: enter },
    stock_no: stockNo(allot),
    act_type: store?.id === out && sent ? '1' : '',
    change_stock: sent,
    goods_num: total(allot, 'asked'),
    out_num: sent,
    enter_num: status === 3 ? sent : 0,
    out_name: storeName(shop, out),
    enter_name: storeName(shop, enter),
  }
}

function detail(call: Call): AllotDetail {
  const { shop, query } = call
  // Searching among the visible documents makes another store's document look as if it did not
  // exist.
  const allot = find(seen(call), query.id, '单据不存在')
  const { id, status, out, enter, out_name, out_mobile, enter_name, enter_mobile, remark, steps } = allot
  // Lines are described from the sender's shelf, whoever looks. At status 1 each line that isn't
  // weighed also carries the asked amount as `stock`, ready for sending.
  return {
    allot: {
      ...{ id, status, out_name, out_mobile, enter_name, enter_mobile, remark },
      ...{ store_out_id: out, store_out_name: storeName(shop, out) },
      ...{ store_enter_id: enter, store_enter_name: storeName(shop, enter) },
    },
    allot_goods: allot.lines
      .map(line => ({ line, shelved: shelf(shop, line, out) }))
      .filter(({ shelved }) => isNamed(shelved, query.keywords))
      .map(({ line, shelved }) => ({
        ...describe(call, shelved),
        ...{ id: line.id, kx_id: shelved.row.id, type: shelved.goods.type, real_stock: shelved.row.real_stock },
        // what the head office has sent takes the place of what the store had asked for
        allot_stock: (allot.purchase && line.sent) || line.asked,
        ...{ allot_real_stock: line.sent, buy_price: line.buy_price },
        ...(status === 1 && !isWeighed(shelved.goods) && { stock: line.asked }),
      })),
    allot_step: steps,
    shop: { contact_name: '林晓', contact_phone: '13800000001' },
  }
}

function create(call: Call) {
  const { shop, query, store } = call
  noMerchants(call)
  const purchase = isPurchase(call)
  // A purchase always comes from the main shop, so a sender in the request is ignored.
  const [out, enter] = [purchase ? 0 : number(query.store_out_id), number(query.store_enter_id)]
  const known = (id: number) => shop.stores.some(one => one.id === id)
  if (purchase && !known(enter)) refuse('请先选择进货门店')
  if (!purchase && !(known(out) && known(enter))) refuse('请先选择调出和调入门店')
  if (out === enter) refuse('调出和调入门店不能相同')
  // A store may ask for goods for itself or give away its own, but not order another store to
  // send: it must be the receiver of a purchase and the sender of a transfer.
  if (store && store.id !== (purchase ? enter : out)) refuse(purchase ? '只能为本门店进货' : '只能从本门店调出商品')
  const people = ['out_name', 'out_mobile', 'enter_name', 'enter_mobile', 'remark'].map(key => [key, text(query[key])])
  askFor(shop, (query.stock_list ?? []) as Typed[], { purchase, out, enter, ...Object.fromEntries(people) })
}

function audit(call: Call) {
  const { shop, query } = call
  noMerchants(call)
  // The id may come alone or in a list; of a list, the first is taken.
  const [id] = [query.id].flat()
  const allot = find(seen(call), id, '单据不存在')
  const { remark, goods_list, out_name, out_mobile } = query as Params & Verdict
  // The contact is passed on just when a name was given; otherwise the empty fields would
  // overwrite those on the document.
  const people = out_name ? { out_name, out_mobile } : {}
  moveOn(shop, allot, number(query.status, NaN), sidesOf(call, allot), { remark, goods_list, ...people })
}

export const allots: Area = {
  seed(shop) {
    shop.allots = []
  },
  routes: [
    answers(getTransferList, call => {
      const { shop, query } = call
      noMerchants(call)
      // An empty filter fits every document; store ids are compared as text.
      const fits = (wanted: unknown, id: number) => !text(wanted) || text(wanted) === text(id)
      const found = seen(call).filter(
        one =>
          one.status === number(query.status) &&
          fits(query.store_out_id, one.out) &&
          fits(query.store_enter_id, one.enter) &&
          stockNo(one).includes(text(query.stock_no).trim()) &&
          isWithin(one.create_time, query),
      )
      const page = rows(found, query)
      return {
        ...page,
        list: page.list.map(one => summary(call, one)),
        store_open: shop.apps.store ? 1 : 0,
        store_list: shop.stores.map(({ id, store_name }) => ({ id, store_name })),
      }
    }),
    answers(getAllotOne, detail),
    answers(allotCreate, create),
    answers(setAllotAudit, audit),
  ],
}
