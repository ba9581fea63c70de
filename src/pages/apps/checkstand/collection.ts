import { reactive } from 'vue'
import {
  checkstandAddCollectionGoods,
  checkstandCancelOrder,
  checkstandCreate,
  checkstandGetMember,
  checkstandPay,
  checkstandPayConfirm,
  checkstandPayStatus,
  checkstandPaySuccess,
  collected,
  withdrawn,
} from '@/api/checkstand'
import type { Wallet } from '@/api/checkstand'
import type { Reply, Scalar } from '@/api/endpoint'
import { isLost, sending } from '@/api/endpoint'
import { isRefused } from '@/utils/outcome'

/** Asked for and not yet settled. It outlives the app; the customer's code is not part of it. */
export interface OpenCollection {
  order_id: Scalar
  pay_type: Wallet
  price: string
  /** the clerk has cancelled it, and the platform has not answered yet */
  unwanted?: boolean
}

/** What a collection needs of its page. */
export interface CollectionPage {
  keep: (open?: OpenCollection) => void
  every: (ms: number, run: () => void) => () => void
  after: (ms: number, run: () => void) => () => void
  /** whether to go on when another sum has come out than was typed */
  agree: (price: string) => Promise<boolean>
  /** the money is there: the page gives way */
  paid: (price: string) => unknown
  /** told once nobody has paid for so long; settled when it was read */
  expired: () => Promise<unknown>
  /** whether to wait no longer for what the platform refuses to cancel again and again */
  giveUp: () => Promise<boolean>
  /** a customer paid what nobody waited for any more: whether somebody has read it */
  late: (price: string) => Promise<boolean>
  /** asks now and then, also when the page has gone, until the answer is true */
  linger: (open: OpenCollection, ask: () => Promise<boolean>) => void
  say: (text: string) => void
}

const pollTime = 1000
const mostPolls = 30
/** Questions without an answer that may be under way: the others would hold the line that a cancel needs. */
const mostAsked = 3
/** How long the answer to a payment may take before the payment is asked for. */
const patience = 8000
const none = { coupon_id: 0, credit: 0, remove_zero: 0 } as const
const askFor = ({ order_id, pay_type }: OpenCollection) =>
  checkstandPayStatus({ order_id, pay_type, type: 'order' }, false)
const statusOf = (reply: Awaited<ReturnType<typeof askFor>>) => (reply.error === 0 ? Number(reply.order?.status) : 0)
/** What the platform does after the money has come. It would close the next amount too, which waits for it. */
let closing: Promise<unknown> = Promise.resolve()

const idle = () => ({
  step: 'ready' as 'ready' | 'working' | 'waiting' | 'paid',
  cancelling: false,
  /** it was open when the app closed: another customer may stand there by now */
  resumed: false,
  /** it is called off, though the platform doesn't know yet */
  unwanted: false,
  offline: false,
  /** why it can't be told at the moment whether the money came */
  problem: '',
  /** the preparations take so long that one may give up */
  slow: false,
})

/**
 * Collects one amount by the customer's payment code. Once the payment was sent, only the platform's word ends the
 * waiting: paid, or cancelled.
 */
export function createCollection(page: CollectionPage) {
  const state = reactive({ ...idle(), price: '' })
  let attempt = 0
  let asking = 0
  /** the platform has not answered yet, or no longer answers */
  let silent = true
  let open: OpenCollection | undefined
  /** how often the platform has refused to cancel it */
  let refusals = 0
  let closed = false
  let stopPoll = () => {}

  function end(text = '') {
    stopPoll()
    attempt++
    open = undefined
    refusals = 0
    page.keep()
    Object.assign(state, idle())
    page.say(text)
  }

  /** After the money has come nothing is in the way of the success page. */
  async function receive({ order_id, price }: OpenCollection) {
    stopPoll()
    Object.assign(state, { step: 'paid', cancelling: false })
    closing = checkstandPayConfirm({ ...none }, false).then(() => checkstandPaySuccess({ order_id }, false))
    await page.paid(price)
    end()
  }

  /** Whether the money has come; it is then received. */
  async function look(): Promise<boolean> {
    const mine = open
    if (!mine || state.step !== 'waiting') return false
    asking++
    const reply = await askFor(mine)
    asking--
    if (closed || open !== mine || state.step !== 'waiting') return false
    silent = state.offline = isLost(reply)
    state.problem = isRefused(reply) ? (reply.message ?? '') : ''
    const status = statusOf(reply)
    if (status === collected) {
      await receive(mine)
      return true
    }
    if (status === withdrawn) {
      end(mine.unwanted ? '取消成功' : '收款已被取消')
      return false
    }
    if (mine.unwanted && !state.offline) void cancel()
    return false
  }

  function wait() {
    state.step = 'waiting'
    stopPoll()
    silent = true
    let count = 1
    stopPoll = page.every(pollTime, () => {
      // while nobody knows, it hasn't failed
      if (!silent) count++
      if (count <= mostPolls) return void (asking < mostAsked && look())
      stopPoll()
      void expire()
    })
  }

  async function expire() {
    const mine = open
    await page.expired()
    if (open === mine) await cancel()
  }

  async function cancel() {
    const mine = open
    // nothing has been asked of the customer yet
    if (state.step === 'working' && !mine) return end()
    if (closed || !mine || state.step !== 'waiting' || state.cancelling) return
    state.cancelling = mine.unwanted = true
    page.keep(mine)
    stopPoll()
    const reply = await checkstandCancelOrder({ order_id: mine.order_id })
    // the money may have come in the meantime
    if (closed || open !== mine || state.step !== 'waiting') return
    state.cancelling = false
    if (reply.error === 0) return end('取消成功')
    const isUnheard = isLost(reply)
    mine.unwanted = false
    state.unwanted = state.offline = isUnheard
    if ((await look()) || open !== mine) return
    mine.unwanted = isUnheard
    page.keep(mine)
    wait()
    if (isUnheard || ++refusals < 2 || state.offline) return
    // it may be paid while the question is open
    if (!(await page.giveUp()) || open !== mine || state.step !== 'waiting') return
    follow(mine)
    end()
  }

  /** The next customer's turn, though this one may still pay. */
  function follow(mine: OpenCollection) {
    page.linger(mine, async () => {
      const status = statusOf(await askFor(mine))
      return status === collected ? page.late(mine.price) : status === withdrawn
    })
  }

  async function pay(mine: OpenCollection, payment_code: string) {
    page.keep(mine)
    const stopWaiting = page.after(patience, wait)
    const { order_id, pay_type } = mine
    const reply = await checkstandPay[sending]({ order_id, pay_type, payment_code, type: 'order' })
    stopWaiting()
    if (closed || open !== mine || state.step === 'paid') return
    if (state.step !== 'waiting') wait()
    if (!isRefused(reply)) return
    // a browser may repeat a call by itself: what is refused may have been paid by the first one
    if (!(await look()) && open === mine && !state.offline) end(reply.message)
  }

  async function start(price: string, code: string, pay_type: Wallet, memberId?: Scalar) {
    if (state.step !== 'ready') return
    Object.assign(state, { step: 'working', price })
    const number = ++attempt
    const isLeft = () => closed || number !== attempt
    page.after(patience, () => (state.slow = !isLeft() && !open))
    const calls: (() => Promise<Reply<object>>)[] = [
      () => checkstandAddCollectionGoods({ price, from: 'assistant' }),
      ...(memberId ? [() => checkstandGetMember({ type: 'member', mobile: memberId })] : []),
    ]
    await closing
    for (const call of calls) {
      if (isLeft()) return
      if ((await call()).error !== 0) return isLeft() ? undefined : end()
    }
    if (isLeft()) return
    const created = await checkstandCreate({ ...none, gift_data: {} })
    if (created.error !== 0) return isLeft() ? undefined : end()
    const { order } = created.data
    if (!isLeft()) return collect(order, { price, code, pay_type, isLeft })
    // called off before it was there; the next one takes its place by itself
    if (state.step === 'ready') void checkstandCancelOrder({ order_id: order.id }, false)
  }

  interface Typed {
    price: string
    code: string
    pay_type: Wallet
    isLeft: () => boolean
  }

  async function collect(order: { id: Scalar; pay_price: Scalar }, { price, code, pay_type, isLeft }: Typed) {
    const { id: order_id } = order
    const pay_price = String(order.pay_price)
    if (Number(pay_price) === 0) {
      // nothing to be paid: the books have to close all the same
      const done = await checkstandPayConfirm({ ...none })
      if (done.error !== 0 || (await checkstandPaySuccess({ order_id })).error !== 0) return end()
      await page.paid(pay_price)
      return end()
    }
    const isTyped = Number(pay_price) === Number(price)
    if (!isTyped && !(await page.agree(pay_price))) {
      void checkstandCancelOrder({ order_id }, false)
      return isLeft() ? undefined : end()
    }
    if (isLeft()) return
    open = { order_id, pay_type, price: isTyped ? price : pay_price }
    state.price = open.price
    await pay(open, code)
  }

  /** Goes on with what was open when the app closed. */
  async function resume(before: OpenCollection) {
    open = before
    Object.assign(state, { price: before.price, unwanted: !!before.unwanted, resumed: true })
    wait()
    await look()
  }

  function close() {
    closed = true
    stopPoll()
  }

  return { state, start, resume, follow, look, cancel, close }
}
