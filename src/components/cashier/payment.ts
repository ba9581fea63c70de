import { reactive } from 'vue'
import { codeQrcode, getStatus, payIndex } from '@/api/cashier'
import type { CashierPayType, CollectionQrCodes, Payment } from '@/api/cashier'
import type { Reply, Scalar } from '@/api/endpoint'
import { sumDecimals } from '@/utils/money'
import { isLost, sending } from '@/api/endpoint'
import { isRefused } from '@/utils/outcome'

/** The ways in which money comes over the counter, and what the server calls them. */
export const payTypes = {
  typed: 'scan',
  scan: 'scan',
  codes: 'pay_code',
  cash: 'cash',
  other: 'other',
  balance: 'balance',
  member: 'qrcode',
} satisfies Record<string, CashierPayType>

export type Means = keyof typeof payTypes

/** These are booked by the call itself: what it has not booked is not on its way. */
export const booked: Means[] = ['cash', 'other', 'balance']

/** A payment that has been asked for. It outlives the app, so that nobody has to guess what became of it. */
export interface OpenPayment {
  means: Means
  payment: Payment
  /** what is withdrawn by a cancel: the order, or the statement that was offered to its member */
  cancel_id: Scalar
  due: string
  cash: string
  /** the member who buys, or nobody */
  buyer?: Scalar
  /** its own call had no answer */
  doubtful?: boolean
  /** what is said once it is cancelled: a cancel without an answer is repeated until it has one */
  unwanted?: string
  cancelled?: boolean
}

/** What was opened to be paid; `url` is the picture of a code for the member's own phone. */
export interface Opened {
  id: Scalar
  cancel_id?: Scalar
  due: string
  url?: string
}

const isPaid = (reply: Awaited<ReturnType<typeof getStatus>>) => reply.error === 0 && Number(reply.data.status) > 0

/** What a payment needs of the page that it runs on. */
export interface Counter {
  type: Payment['type']
  open: (means: Means) => Promise<Reply<{ data: Opened }>>
  buyer?: () => Scalar | undefined
  /** Whether the order is for what and whom the page shows: asked once it exists, since nothing changes it then. */
  isAsShown?: (means: Means) => Promise<boolean>
  /** the page shows what is true by now: what is said of it */
  explain?: () => string | Promise<string>
  /** whether to go on when another sum has come out than the page shows */
  agree: (due: string) => boolean | Promise<boolean>
  /** fields that go with every call */
  extra?: (means: Means) => Partial<Payment>
  cancel: (open: OpenPayment) => Promise<Reply<object>>
  scan: () => Promise<string | undefined>
  /** remembers the open payment until it is called without one */
  keep: (open?: OpenPayment) => void
  every: (ms: number, run: () => void) => () => void
  after: (ms: number, run: () => void) => () => void
  /** the money is there; the payment stays busy until this has ended */
  paid: (order: Scalar, open: OpenPayment) => unknown
  say: (text: string) => void
  /** a customer paid what nobody waited for any more: whether somebody has read it */
  late: (open: OpenPayment) => boolean | Promise<boolean>
  /** asks now and then, also when the page has gone, until the answer is true */
  linger: (open: OpenPayment, ask: () => Promise<boolean>) => void
  /** the platform refuses to cancel what nobody has paid: whether to wait no longer */
  giveUp: () => Promise<boolean>
}

export type PayFlowState = 'ready' | 'creating' | 'scanning' | 'paying' | 'awaiting' | 'closing' | 'change' | 'paid'

const idle = () => ({
  step: 'ready' as PayFlowState,
  means: undefined as Means | undefined,
  due: '',
  /** to be handed back */
  change: '',
  codes: undefined as CollectionQrCodes | undefined,
  /** the code for the member's own phone */
  url: '',
  cancelling: false,
  /** it is called off, though the platform may not know yet */
  unwanted: false,
  /** the preparations take so long that one may give up */
  slow: false,
  /** why it can't be told at the moment whether the money came */
  problem: '',
  /** because no question is answered */
  offline: false,
  /** the platform itself said so: nobody can pay any more */
  refused: false,
})

const pollTime = 2000
/** Questions without an answer that may be under way: the others would hold the line that a cancel needs. */
const mostAsked = 3
/** How long the answer to a payment may take before the payment is asked for. */
const patience = 8000

/**
 * One payment at the counter, from the button to the money. A call without an answer may have taken money: the
 * payment then asks until it knows, and only what is known to be unpaid can be paid again.
 */
export function createPayment(counter: Counter) {
  const state = reactive(idle())
  let open: OpenPayment | undefined
  let closed = false
  let attempt = 0
  /** the customer's payment code lives only as long as its payment */
  let code = ''
  let refusals = 0
  let reached = true
  let [asked, asking, heard] = [0, 0, 0]
  let stopPoll = () => {}
  /** another window is at work on it, and alone may call it off */
  let busyElsewhere = false

  const isAsShown = async (means: Means) => !counter.isAsShown || counter.isAsShown(means)
  const isOver = (mine?: OpenPayment) => closed || open !== mine

  function end(text = '') {
    stopPoll()
    attempt++
    counter.keep()
    open = undefined
    code = ''
    refusals = 0
    Object.assign(state, idle())
    counter.say(text)
  }

  async function finish() {
    const mine = open
    if (!mine || state.step === 'paid') return
    state.step = 'paid'
    await counter.paid(mine.payment.order_id, mine)
    end()
  }

  function receive(money: Scalar = 0) {
    stopPoll()
    code = ''
    Object.assign(state, { codes: undefined, url: '', cancelling: false })
    if (!(Number(money) > 0)) return finish()
    state.step = 'change'
    state.change = String(money)
  }

  /** A question about a payment, with the code that belongs to it, as often as it is asked. */
  function questionAbout({ payment }: OpenPayment) {
    const payment_code = payment.pay_type === 'scan' ? code : ''
    return () => getStatus({ ...payment, payment_code }, false)
  }

  /** Asks once. Several questions may be under way: the first that hears of the money counts. */
  async function look(withdraws = true) {
    const mine = open
    if (!mine || state.step !== 'awaiting') return
    const number = ++asked
    asking++
    const reply = await questionAbout(mine)()
    asking--
    const paid = isPaid(reply)
    if (paid && mine.cancelled) {
      mine.cancelled = false
      return void counter.late(mine)
    }
    if (isOver(mine) || state.step !== 'awaiting') return
    if (number > heard) {
      heard = number
      reached = !isLost(reply)
      state.offline = !reached
      state.refused = isRefused(reply)
      state.problem = !reached ? '网络异常，恢复后会告诉您是否到账' : (reply.message ?? '')
    }
    if (withdraws && !paid && !isLost(reply) && mine.unwanted) return cancel(mine.unwanted)
    if (reply.error !== 0) return
    if (paid) {
      if (mine.means === 'member' && reply.data.id) mine.payment.order_id = reply.data.id
      const change = mine.doubtful && mine.cash ? sumDecimals(mine.cash, `-${mine.due}`) : 0
      return receive(change.toFixed(2))
    }
    if (withdraws && !busyElsewhere && mine.doubtful && booked.includes(mine.means))
      await cancel('网络曾中断，这笔款没有入账，请重新收款')
  }

  function wait() {
    state.step = 'awaiting'
    stopPoll()
    stopPoll = counter.every(pollTime, () => void (asking < mostAsked && look()))
  }

  async function cancel(success = '取消支付') {
    const mine = open
    // nothing has been asked of the customer yet
    if (state.step === 'creating') return end()
    if (!mine || state.step !== 'awaiting' || state.cancelling) return
    state.cancelling = state.unwanted = true
    mine.unwanted = success
    counter.keep(mine)
    const reply = await counter.cancel(mine)
    // the money may have come in the meantime
    if (isOver(mine) || state.step !== 'awaiting') return
    if (reply.error === 0) {
      mine.cancelled = true
      return end(success)
    }
    if (isRefused(reply)) {
      refusals++
      mine.unwanted = ''
      state.unwanted = false
      counter.keep(mine)
    } else state.offline = true
    await look(false)
    const waits = () => !isOver(mine) && state.step === 'awaiting'
    if (waits() && refusals > 1 && reached && (await counter.giveUp()) && waits()) return leave(mine)
    if (waits()) state.cancelling = false
  }

  /** The next customer's turn, though this one may still pay. */
  function leave(mine: OpenPayment) {
    follow(mine)
    end()
  }
  function follow(mine: OpenPayment) {
    const ask = questionAbout(mine)
    counter.linger(mine, async () => {
      const reply = await ask()
      return isPaid(reply) ? counter.late(mine) : isRefused(reply)
    })
  }

  async function doubt(mine: OpenPayment) {
    mine.doubtful = true
    counter.keep(mine)
    wait()
    await look()
  }

  async function pay(mine: OpenPayment) {
    state.step = 'paying'
    counter.keep(mine)
    const stopWaiting = counter.after(patience, () => void doubt(mine))
    // a refusal may come when the next customer is paying already
    const reply = await payIndex[sending]({ ...mine.payment, payment_code: code, cash_money: mine.cash })
    stopWaiting()
    if (isOver(mine) || (state.step !== 'paying' && state.step !== 'awaiting')) return
    if (reply.error === 0) {
      mine.payment.order_id = reply.data.order_id || mine.payment.order_id
      counter.keep(mine)
      return booked.includes(mine.means) ? receive(reply.data.money) : wait()
    }
    if (isRefused(reply)) return refuse(mine, reply.message)
    if (!mine.doubtful) await doubt(mine)
  }

  /** A browser may repeat a call by itself: what is refused may have been paid by the first one. */
  async function refuse(mine: OpenPayment, message?: string) {
    mine.doubtful = true
    state.step = 'awaiting'
    await look(false)
    if (isOver(mine) || state.step !== 'awaiting') return
    if (reached) end(message)
    else wait()
  }

  async function scan(mine: OpenPayment) {
    state.step = 'scanning'
    const text = await counter.scan()
    if (isOver(mine)) return
    if (text) {
      code = text
      return pay(mine)
    }
    await withdraw(mine)
  }

  /** Nothing has been asked of the customer yet. */
  async function withdraw(mine: OpenPayment, explain?: Counter['explain']) {
    state.step = 'closing'
    const { error } = await counter.cancel(mine)
    const text = (await explain?.()) ?? (error === 0 ? '取消支付' : '')
    if (!isOver(mine)) end(text)
  }

  async function showCodes(mine: OpenPayment) {
    const reply = await codeQrcode({ ...mine.payment })
    if (isOver(mine)) return
    if (reply.error !== 0) return end()
    state.codes = reply.data
    counter.keep(mine)
    wait()
  }

  async function start(means: Means, entry: { code?: string; cash?: string } = {}) {
    if (state.step !== 'ready') return
    Object.assign(state, { step: 'creating', means })
    const mineNow = ++attempt
    const isLeft = () => closed || mineNow !== attempt
    counter.after(patience, () => (state.slow = !isLeft() && state.step === 'creating'))
    const reply = await counter.open(means)
    if (reply.error !== 0) {
      if (isLeft()) return
      const isOutdated = isRefused(reply) && !(await isAsShown(means))
      const text = isOutdated ? await counter.explain?.() : ''
      return isLeft() ? undefined : end(text)
    }
    const { id, cancel_id = id, due, url = '' } = reply.data
    const payment: Payment = { order_id: id, type: counter.type, pay_type: payTypes[means], ...counter.extra?.(means) }
    const mine: OpenPayment = { means, payment, cancel_id, due, cash: entry.cash ?? '', buyer: counter.buyer?.() }
    if (isLeft()) {
      // called off before it was there: it would hold its goods and coupons. The next one takes its place by itself.
      if (state.step === 'ready') await counter.cancel(mine)
      return
    }
    open = mine
    state.due = due
    code = entry.code ?? ''
    // what a member pays alone is counted anew, and stands above the code
    const agreed = means === 'member' || (await counter.agree(due))
    if (isLeft()) return
    if (!agreed) return withdraw(mine)
    const isRight = await isAsShown(means)
    if (isLeft()) return
    if (!isRight) return withdraw(mine, counter.explain)
    if (means === 'scan') return scan(mine)
    if (means === 'codes') return showCodes(mine)
    if (means !== 'member') return pay(mine)
    state.url = url
    counter.keep(mine)
    wait()
  }

  /** Goes on with a payment that was open when the app closed; `left` ends once no other window works on it. */
  async function resume(before: OpenPayment, left: Promise<unknown> = Promise.resolve()) {
    if (state.step !== 'ready') return
    busyElsewhere = true
    void left.then(() => (busyElsewhere = false))
    open = { ...before, doubtful: true }
    Object.assign(state, { means: before.means, due: before.due, unwanted: !!before.unwanted })
    wait()
    await look()
  }

  /** The page has gone: the payment stays as it is, and is asked for when the counter opens again. */
  function close() {
    closed = true
    stopPoll()
    code = ''
  }

  return { state, start, resume, follow, look: () => look(), cancel: () => cancel(), finish, close }
}
