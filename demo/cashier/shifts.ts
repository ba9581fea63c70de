import { getShiftDetail, shiftOffDuty } from '../../src/api/cashier'
import type { ShiftReport } from '../../src/api/cashier'
import { money, moment } from '../random'
import { answers, number } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'

/** How the counter was paid, as the shift's report tells it apart. */
export type CounterPayment = 'wechat' | 'ali' | 'cash' | 'balance' | 'other'

/** Money that came in at the counter. */
export interface Taking {
  /** who stood there, and in which store; 0 is the shop itself */
  uid: number
  store_id: number
  kind: 'order' | 'recharge' | 'card'
  by: CounterPayment
  /** in cents */
  amount: number
  time: number
}

interface Shift {
  uid: number
  store_id: number
  start: number
  end?: number
  /** in which it was handed over */
  session?: string
}

declare module '../shop' {
  interface Shop {
    takings: Taking[]
    shifts: Shift[]
    /** what the receipt printers have printed */
    receipts: { printer_id: number; report: ShiftReport }[]
  }
}

/** Every payment at the counter comes through here, so that the shift's report holds it. */
export function takeMoney(shop: Shop, taking: Omit<Taking, 'time'>) {
  if (taking.amount) shop.takings.push({ ...taking, time: Date.now() })
}

const isAt =
  ({ account, store }: Call) =>
  (one: { uid: number; store_id: number }) =>
    one.uid === account.uid && one.store_id === (store?.id ?? 0)

/**
 * The shift of a person in one place. After a handover the next one shows with a new sign-in or the next money, and
 * holds all that was taken since.
 */
function shiftOf(call: Call): Shift {
  const { shop, session } = call
  const last = shop.shifts.filter(isAt(call)).at(-1)
  const takings = shop.takings.filter(isAt(call))
  const since = (time: number) => takings.some(taking => taking.time > time)
  if (last && (!last.end || (last.session === session.id && !since(last.end)))) return last
  const place = { uid: call.account.uid, store_id: call.store?.id ?? 0 }
  // a counter that nobody has looked at since it has opened may have sold past midnight
  const shift: Shift = { ...place, start: last?.end ?? new Date(takings[0]?.time ?? Date.now()).setHours(0, 0, 0, 0) }
  shop.shifts.push(shift)
  return shift
}

function hours(time: number) {
  const minutes = Math.floor(time / 60000)
  return `${Math.floor(minutes / 60)}小时${minutes % 60}分钟`
}

function report(call: Call): ShiftReport {
  const { shop, account } = call
  const { start, end = Date.now() } = shiftOf(call)
  const within = (time = 0) => time > start && time <= end
  const takings = shop.takings.filter(one => isAt(call)(one) && within(one.time))
  const sum = (pick: Partial<Taking>) =>
    takings
      .filter(one => (!pick.kind || one.kind === pick.kind) && (!pick.by || one.by === pick.by))
      .reduce((total, one) => total + one.amount, 0)
  const yuan = (amount: number) => money(amount / 100)
  const sales = shop.counterSales.filter(({ uid, order }) => isAt(call)({ uid, store_id: order.store_id }))
  const orders = sales.filter(({ paid }) => within(paid)).map(sale => sale.order)
  // also of what an earlier shift has sold
  const takenBack = sales.filter(sale => sale.refunds?.some(one => within(one.time)))
  const refunds = takenBack.flatMap(sale => sale.refunds!).filter(one => within(one.time))
  const refunded = refunds.reduce((total, one) => total + one.amount, 0)
  return {
    cashierName: account.username,
    cashierMobile: account.mobile,
    atWorkTime: moment(start),
    offDutyTime: moment(end),
    atWorkHours: hours(end - start),
    shopName: call.store?.store_name ?? shop.name,
    openingInfo: '09:00-21:00',
    shiftInfo: {
      all: yuan(sum({})),
      pay_order_count: orders.length,
      sale_goods_count: orders.flatMap(order => order.order_goods).reduce((total, line) => total + line.total, 0),
      card_price: yuan(sum({ kind: 'card' })),
      recharge_money_price: yuan(sum({ kind: 'recharge' })),
      refund_price: yuan(refunded),
      refund_order_count: takenBack.length,
      refund_goods_count: refunds.reduce((total, one) => total + one.units, 0),
      real_money: yuan(sum({}) - refunded),
    },
    payTypeInfo: {
      wechat: yuan(sum({ by: 'wechat' })),
      ali: yuan(sum({ by: 'ali' })),
      cash: yuan(sum({ by: 'cash' })),
      balance: yuan(sum({ by: 'balance' })),
      other: yuan(sum({ by: 'other' })),
    },
  }
}

export const shifts: Area = {
  seed(shop) {
    shop.takings = []
    shop.shifts = []
    shop.receipts = []
  },

  routes: [
    answers(getShiftDetail, call => ({ data: report(call) })),

    /** After a shift that is over, as when the sign-out behind it has failed, there is nothing left to end or print. */
    answers(shiftOffDuty, call => {
      const { shop, session, query } = call
      const shift = shiftOf(call)
      if (shift.end) return
      const printers = number(query.printer) ? shop.printers.filter(one => one.checkstandappStatus === '1') : []
      shop.receipts.push(...printers.map(({ id }) => ({ printer_id: Number(id), report: report(call) })))
      Object.assign(shift, { end: Date.now(), session: session.id })
    }),
  ],
}
