/*
 * Serves the cashier's calls on a till: lines are added, changed and removed, totals are shown,
 * and statements are put aside and taken back. Handlers fetch the till's shared state through
 * tillOf or statementOf, which first drop lines that are no longer offered, and then change it in
 * place. An added line is read from the call, joined with one of the same goods and checked
 * against the stock before it is stored, so a refusal leaves the lines as they were. Held
 * statements move between till.held and till.sale together with their member.
 */
import {
  addCollectionGoods,
  addGoods as addGoodsEndpoint,
  changeStatements,
  delGoods,
  delStatements,
  delStatementsAll,
  discountsDetail,
  entryOrdersList,
  entryorders,
  getConfirm,
  getEntryOrdersCount,
  updateGoodsNum,
} from '../../src/api/cashier'
import type { HeldStatement, SettleOptions } from '../../src/api/cashier'
import { attachmentRoot } from '../core/attachment'
import { isWeighed } from '../goods/goods'
import { cents, money, moment } from '../random'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import { mergeAddOns, readAddOns } from './add-ons'
import { countStatement, discountRows, statementReply } from './count'
import { labelOf } from './goods'
import {
  atCounter,
  bindMember,
  checkStock,
  memberOf,
  newStatement,
  serviceType,
  sold,
  statementOf,
  tillOf,
  unitOf,
} from './till'
import type { Held, Statement, StatementLine } from './till'

const stale = '结算单已变更，请刷新后重试'

/**
 * Goods ids are compared as text, so the '12' of a query meets the stored 12.
 */
const isLine = (goods_id: unknown, option_id: unknown) => (line: StatementLine) =>
  text(line.goods_id) === text(goods_id) && line.option_id === number(option_id)

/**
 * Gives the statement's own object, not a copy: changeNumber writes into it, while delGoods and
 * addGoods tell it from other lines by identity.
 */
const lineOf = ({ lines }: Statement, { goodsId, optionId }: Call['query']) =>
  lines.find(isLine(goodsId, optionId)) ?? refuse('该商品已不在结算单中')

/** An empty text keeps the shop's price. */
function ownPrice(value: unknown): string {
  if (!text(value)) return ''
  const price = number(value, NaN)
  // Written as a negated comparison so that NaN, the fallback for what isn't a number, is refused
  // too; 'price < 0' would let it pass. 1000000 itself is still accepted.
  if (!(price >= 0) || price > 1000000) refuse('请输入正确的价格')
  return money(price)
}

/**
 * A collection has no shop price to fall back on, so zero is refused here although ownPrice
 * accepts it.
 */
function amountOf(value: unknown): string {
  const amount = ownPrice(value)
  return cents(amount) > 0 ? amount : refuse('请输入正确的收款金额')
}

/** What a scale has weighed comes by its label only: nobody knows what one more would weigh. */
function checkLabels({ shop }: Call, { goods_id, weights = [] }: StatementLine, more: boolean) {
  // Units without a label are filled in with weight 1 by readLine, so a different weight must have
  // come from a scale.
  const weighed = weights.some(weight => weight !== 1)
  if (more && weighed) refuse(`${find(shop.goods, goods_id).title}请扫描称重标签添加`)
}

/** A line as the app asks for it. */
function readLine(call: Call): StatementLine {
  const { shop, store, query } = call
  const { goods, option } = sold(shop, store, query.goodsId, query.optionId)
  const service = goods.type === serviceType
  // The type in the query also picks the statement in statementOf. Demanding that it agrees with
  // the goods keeps services out of the sale and ordinary goods out of the service statement.
  if (!atCounter(goods) || service !== !!text(query.order_checkstand_type)) refuse(`${goods.title}不能在收银台销售`)
  if (goods.options.length && !option) refuse('请选择商品规格')
  const total = unitOf(query.num)
  const label = labelOf(goods, query.productSn)
  // Weights hold one entry per unit: 3 units without a label give [1, 1, 1]. unitOf has already
  // refused zero and fractions, so total is a valid array length.
  return {
    ...{ goods_id: goods.id, option_id: option?.id ?? 0, total },
    own_price: ownPrice(query.changePrice),
    add_ons: readAddOns(goods, query.attach),
    ...(isWeighed(goods) && { weights: Array<number>(total).fill(label ?? 1) }),
  }
}

/** Units of the same goods stand on one line. */
function merge(line: StatementLine, more: StatementLine): StatementLine {
  // Totals and weights grow together: 2 units of [1, 1] joined by one of 0.4 give a total of 3 and
  // [1, 1, 0.4]. A newly set price wins; without one the earlier price stays.
  return {
    ...line,
    total: line.total + more.total,
    own_price: more.own_price || line.own_price,
    add_ons: mergeAddOns(line.add_ons, more.add_ons),
    ...(line.weights && { weights: [...line.weights, ...(more.weights ?? [])] }),
  }
}

/** Takes the place of the line that it names, or joins the one of its goods. */
function addGoods(call: Call) {
  const { query } = call
  const statement = statementOf(call)
  const replaced = number(query.isChangeGoods)
    ? lineOf(statement, { goodsId: query.delGoodsId, optionId: query.delOptionId })
    : undefined
  // A collection line carries an id of its own that belongs to no goods, so it is changed here,
  // before readLine would look those goods up.
  if (replaced?.collection) {
    const remark = text(query.collection_remark).slice(0, 100)
    return void Object.assign(replaced, { own_price: amountOf(query.changePrice), collection: { remark } })
  }
  const line = readLine(call)
  // a weighed unit keeps its weight when only its price or count changes
  if (replaced?.weights && line.weights) {
    checkLabels(call, replaced, line.total > replaced.total)
    // Weights carry over by position: [0.4, 0.6] cut to one unit becomes [0.4].
    line.weights = line.weights.map((weight, index) => replaced.weights![index] ?? weight)
  }
  // an abandoned sale of a service must not reach the next customer
  const rest = statement === tillOf(call).service ? [] : statement.lines.filter(one => one !== replaced)
  // The replaced line is already out of rest. Otherwise a change from 2 units to 3 would join the
  // line with itself and make 5.
  const same = rest.find(isLine(line.goods_id, line.option_id))
  const result = same ? merge(same, line) : line
  // Checks the joined line, not just what is added: with 4 in stock, 3 on the statement and 2 more
  // are refused.
  checkStock(call, result)
  // A joined line stays where its goods already stood; a replacement takes the place of the old
  // line, and anything else goes to the end.
  if (same) rest[rest.indexOf(same)] = result
  else rest.splice(replaced ? statement.lines.indexOf(replaced) : rest.length, 0, result)
  statement.lines = rest
}

function changeNumber(call: Call) {
  const line = lineOf(statementOf(call), call.query)
  const up = text(call.query.type) === 'inc'
  if (!up && line.total < 2) refuse('数量不能小于1')
  const weights = line.weights && (up ? [...line.weights, 1] : line.weights.slice(0, -1))
  // Works on a copy that is written back only after the checks, so a refusal changes nothing. A
  // new unit weighs 1, and taking one away drops the last weight.
  const changed = { ...line, total: line.total + (up ? 1 : -1), ...(weights && { weights }) }
  checkLabels(call, line, up)
  if (up) checkStock(call, changed)
  Object.assign(line, changed)
}

/** Puts the open statement aside with its member. */
function hold(call: Call) {
  const till = tillOf(call)
  // The copy takes the member along before bindMember clears it from the till. The latest held
  // statement stands first.
  till.held.unshift({ ...till.sale, member_id: till.member_id, held_time: moment() })
  till.sale = newStatement(call.shop)
  bindMember(till, 0)
}

function shownHeld(call: Call, held: Held): HeldStatement {
  const { shop, store, headers } = call
  const member = memberOf(shop, held)
  // Counts with the member held along with the statement, not the one now at the till, and without
  // settlement options. The due amount is in cents.
  const { due } = countStatement(call, { lines: held.lines, options: {} }, member)
  return {
    statements_no: held.no,
    member_id: held.member_id,
    member: member
      ? { nickname: member.nickname, avatar: member.avatar && attachmentRoot(headers) + member.avatar }
      : null,
    entry_orders_time: held.held_time,
    goods_data: held.lines.map(line => {
      if (line.collection) return { num: line.total, type: 'collection' }
      const { goods } = sold(shop, store, line.goods_id, line.option_id)
      return { thumb: attachmentRoot(headers) + goods.thumb, num: line.total, type: text(goods.type) }
    }),
    order_price: money(due / 100),
  }
}

export const statements: Area = {
  seed(shop) {
    shop.tills = []
    shop.counterSales = []
  },

  routes: [
    answers(getConfirm, call => {
      const statement = statementOf(call)
      const { is_settle, ...options } = call.query as Partial<SettleOptions> & { is_settle?: string }
      // The options stay on the statement for later counts such as discountsDetail; a call without
      // is_settle '1' clears them.
      statement.options = text(is_settle) === '1' ? options : {}
      return { data: statementReply(call, statement) }
    }),

    answers(discountsDetail, call => {
      const statement = statementOf(call)
      if (text(call.query.statements_no) !== statement.no) refuse(stale)
      return { data: { info: discountRows(countStatement(call, statement, memberOf(call.shop, tillOf(call)))) } }
    }),

    answers(addGoodsEndpoint, addGoods),

    answers(addCollectionGoods, call => {
      const { shop, query } = call
      // An id of its own keeps two collected amounts on separate lines and lets lineOf find each.
      statementOf(call).lines.push({
        ...{ goods_id: shop.nextId(), option_id: 0, total: 1, add_ons: [] },
        own_price: amountOf(query.price),
        collection: { remark: text(query.collection_remark).slice(0, 100) },
      })
    }),

    answers(updateGoodsNum, changeNumber),

    answers(delGoods, call => {
      const statement = statementOf(call)
      const line = lineOf(statement, call.query)
      statement.lines = statement.lines.filter(one => one !== line)
    }),

    answers(delStatements, call => {
      const till = tillOf(call)
      const no = text(call.query.statementsNo)
      if (no === till.sale.no) {
        till.sale = newStatement(call.shop)
        // The member stays bound for the next sale unless the call asks otherwise.
        if (number(call.query.delMember)) bindMember(till, 0)
      } else if (till.held.some(held => held.no === no)) till.held = till.held.filter(held => held.no !== no)
      else refuse(stale)
    }),

    answers(delStatementsAll, call => {
      tillOf(call).held = []
    }),

    answers(entryorders, call => {
      const { sale } = tillOf(call)
      if (text(call.query.statementsNo) !== sale.no) refuse(stale)
      if (!sale.lines.length) refuse('结算单无商品')
      hold(call)
    }),

    answers(getEntryOrdersCount, call => ({ data: { count: tillOf(call).held.length } })),

    answers(entryOrdersList, call => ({
      data: { list: tillOf(call).held.map(held => shownHeld(call, held)) },
    })),

    /** What is open is put aside first, or its lines would be lost. */
    answers(changeStatements, call => {
      const till = tillOf(call)
      const wanted = till.held.find(held => held.no === text(call.query.statementsNo)) ?? refuse('该挂单已被取走或删除')
      // An open sale without lines is simply dropped. hold may replace the held array, but its
      // objects stay the same, so the next filter still finds the wanted one.
      if (till.sale.lines.length) hold(call)
      till.held = till.held.filter(held => held !== wanted)
      till.sale = wanted
      // Must follow the change of sale: if the member differs, bindMember then clears verified on
      // the statement just taken back, and the code has to be shown again.
      bindMember(till, wanted.member_id)
    }),
  ],
}
