/*
 * Records counts of the shelves and sets the stock to what was counted. `postCount` checks all
 * lines, then writes each with its old and new amount and changes the shelf by the difference.
 * Sums, values and signs are not stored but worked out from those lines by `summary` and
 * `difference` when a count is shown. Prepared sheets are lists of words that pick the shelves to
 * count; opening one gives the matching goods with empty amounts. Counts and sheets belong to a
 * holder, and `holderOf` is asked about it before they are shown.
 */
import { getAheadDetails, getAheadList, getCheckDetail, getCheckList, setCheckAdd } from '../../src/api/pennoro'
import type { CountDocument, CountLine } from '../../src/api/pennoro'
import { changeStock, exact, moved } from '../goods/stock'
import { holderOf } from '../merch/merchants'
import { money, moment } from '../random'
import { answers, find, refuse, rows, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import type { Typed } from './documents'
import {
  costOf,
  describe,
  findShelved,
  isNamed,
  isWithin,
  numberOf,
  ownerQuery,
  quantityOf,
  shelfIndex,
  shelvesOf,
  stockGoods,
  warehouseOf,
} from './stock'

/** A count of the shelves: also what was as it should be stands in it. */
interface Count {
  id: number
  holder: number
  uid: number
  user_name: string
  name: string
  mobile: string
  remark: string
  create_time: string
  /**
   * Both amounts are kept as they were at the count, while the goods are found again through
   * `row_id`, so every row named here must still be in the shelf index.
   */
  lines: { row_id: number; old_stock: number; new_stock: number; remark: string }[]
}

declare module '../shop' {
  interface Shop {
    /** newest first */
    counts: Count[]
    /** what the back office wants counted; all of a holder's shelves where no words are given */
    countSheets: { id: number; name: string; holder: number; words: string[]; create_time: string }[]
  }
}

type Difference = Pick<CountLine, 'type' | 'check_num'>
/**
 * Splits a signed change into a direction and an amount without sign: 1 for more, 2 for less, 0
 * for none. A change of -3 becomes type 2 with 3.
 */
const difference = (change: number): Difference => ({
  type: Math.sign(change) === -1 ? 2 : Math.sign(change),
  check_num: Math.abs(exact(change)),
})

/**
 * Callers that have the shelf index already pass it in, so a list of counts builds it once and not
 * for each count.
 */
function summary(shop: Shop, count: Count, shelves = shelfIndex(shop)): CountDocument {
  const { lines, holder } = count
  const sum = (each: (line: Count['lines'][number]) => number) =>
    exact(lines.reduce((total, line) => total + each(line), 0))
  // Gains and losses offset each other, at the costs that hold now. Two more at 3 and one less at
  // 10 give 6 - 10 = -4: the amount is up by 1 while the value is down, hence a type of its own
  // for the price.
  const price = sum(({ row_id, old_stock, new_stock }) => (new_stock - old_stock) * costOf(shelves.get(row_id)!))
  const [old_new, new_num] = [sum(line => line.old_stock), sum(line => line.new_stock)]
  const { id, name, mobile, user_name, remark, create_time } = count
  return {
    ...{ id, name, mobile, user_name, remark, create_time, old_new, new_num },
    stock_no: numberOf(count),
    warehouse: warehouseOf(shop, holder),
    goods_num: lines.length,
    ...difference(new_num - old_new),
    price_type: difference(price).type,
    check_price: money(Math.abs(price)),
  }
}

type Counter = Pick<Count, 'uid' | 'user_name' | 'name' | 'mobile' | 'remark'>

/** What was counted is what there is from now on; orders that wait to be sent have to be left. */
export function postCount(shop: Shop, holder: number, typed: Typed[], who: Counter, create_time = moment()) {
  if (!typed.length) refuse('请添加商品')
  const shelved = findShelved(shop, holder)
  // Every line is looked up and checked before any stock changes, so one refusal leaves all
  // shelves untouched.
  const counted = typed.map(line => {
    const { row, goods } = shelved(line.id)
    const units = quantityOf(goods, line.stock, line.diy_unit)
    // What is on the shelf but no longer for sale is already promised to buyers: with 10 there and
    // 7 for sale, 3 are due, and a count of 2 is refused.
    const due = exact(row.real_stock - row.sale_stock)
    if (units < due) refuse(`“${goods.title}”有 ${due} 件已售待发货，盘点数量不能更少`)
    return { row, units, remark: text(line.remark) }
  })
  // The count is made first, with no lines, because the stock changes below need its id as their
  // document.
  const count: Count = { id: shop.nextId(), holder, ...who, create_time, lines: [] }
  for (const { row, units, remark } of counted) {
    // The old amount has to be noted before `changeStock` runs on the row. A line without a
    // difference is noted too, and goes down as a surplus of 0.
    count.lines.push({ row_id: row.id, old_stock: row.real_stock, new_stock: units, remark })
    const change = exact(units - row.real_stock)
    changeStock(shop, row, change, {
      type: change < 0 ? moved.shortage : moved.surplus,
      document_id: count.id,
      time: create_time,
    })
  }
  shop.counts.unshift(count)
}

function reach(call: Call) {
  const count = find(call.shop.counts, call.query.id, '盘点单不存在')
  // The holder comes from the count, not from the request, and the result is dropped: the call
  // matters just for what `holderOf` may refuse.
  holderOf({ ...call, query: ownerQuery(call.shop, count.holder) })
  return count
}

const sheets = (call: Call) => call.shop.countSheets.filter(({ holder }) => holder === holderOf(call))

export const counts: Area = {
  seed(shop) {
    shop.counts = []
    const create_time = moment()
    shop.countSheets =
      shop.id === 101
        ? [
            { id: shop.nextId(), name: '烘焙柜每日盘点', holder: 0, words: ['吐司', '蛋糕', '千层'], create_time },
            { id: shop.nextId(), name: '生鲜称重盘点', holder: 0, words: ['葡萄', '苹果', '五花肉'], create_time },
            { id: shop.nextId(), name: '滨江店饮品盘点', holder: 1001, words: ['牛奶', '矿泉水'], create_time },
          ]
        : []
  },
  routes: [
    answers(getCheckList, call => {
      const { shop, query } = call
      const holder = holderOf(call)
      const own = shop.counts.filter(count => count.holder === holder)
      const wanted = text(query.stock_no).trim()
      const shelves = shelfIndex(shop)
      // The user and the dates are checked on the raw count; the search words have to wait for
      // `summary`, which makes the document number. They may match that number or the user's name.
      const found = own
        .filter(
          ({ uid, create_time }) => (!text(query.uid) || text(uid) === text(query.uid)) && isWithin(create_time, query),
        )
        .map(count => summary(shop, count, shelves))
        .filter(({ stock_no, user_name }) => stock_no.includes(wanted) || user_name.includes(wanted))
      // Taken from all counts of the holder, not from those found, so the choice of users doesn't
      // shrink with the filter. The map keeps one entry for each uid.
      const users = new Map(own.map(({ uid, user_name }) => [uid, user_name]))
      return { user_list: [...users].map(([uid, name]) => ({ uid, name })), ...rows(found, query) }
    }),

    answers(getCheckDetail, call => {
      const { shop, query } = call
      const count = reach(call)
      const shelves = shelfIndex(shop)
      // Words narrow the lines shown, while `info` still sums up the whole count.
      const found = count.lines.filter(({ row_id }) => isNamed(shelves.get(row_id)!, query.keywords))
      const page = rows(found, query)
      return {
        info: summary(shop, count, shelves),
        ...page,
        list: page.list.map(({ row_id, old_stock, new_stock, remark }): CountLine => {
          const shelved = shelves.get(row_id)!
          const change = new_stock - old_stock
          return {
            ...describe(call, shelved),
            ...{ id: row_id, old_stock, new_stock, remark },
            ...difference(change),
            check_price: money(Math.abs(change) * costOf(shelved)),
          }
        }),
      }
    }),

    answers(setCheckAdd, call => {
      const { shop, query, account } = call
      postCount(shop, holderOf(call), (query.goods_list ?? []) as Typed[], {
        uid: account.uid,
        user_name: account.username,
        name: text(query.name),
        mobile: text(query.mobile),
        remark: text(query.remark),
      })
    }),

    answers(getAheadList, call => {
      const found = sheets(call).filter(({ name }) => name.includes(text(call.query.name)))
      const page = rows(found, call.query)
      // Sends no words or holder, just what the list needs; the goods are worked out when a sheet
      // is opened.
      return { ...page, list: page.list.map(({ id, name, create_time }) => ({ id, name, create_time })) }
    }),

    answers(getAheadDetails, call => {
      const { holder, words } = find(call.shop.countSheets, call.query.id, '预设盘点单不存在')
      holderOf({ ...call, query: ownerQuery(call.shop, holder) })
      // One fitting word is enough, and a shelf that fits several still appears once, since the
      // filter runs over shelves and not over words.
      const wanted = shelvesOf(call.shop.goods, holder).filter(one => words.some(word => isNamed(one, word)))
      return { data: { goods_list: wanted.map(one => ({ ...stockGoods(call, one), stock: '', remark: '' })) } }
    }),
  ],
}
