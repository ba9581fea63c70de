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
} from '@/api/checkstand'
import type { Wallet } from '@/api/checkstand'
import type { Reply } from '@/api/endpoint'
import type { Scalar } from '@/api/goods-form'
import { isLost } from '@/api/endpoint'
import { ApiStatus } from '@/utils/request'

/** Asked for and not yet settled. It outlives the app; the customer's code is not part of it. */
export interface OpenCollection {
  order_id: Scalar
  pay_type: Wallet
  price: string
}

/** What a collection needs of its page. */
export interface CollectionPage {
  keep: (open?: OpenCollection) => void
  every: (ms: number, run: () => void) => () => void
  after: (ms: number, run: () => void) => () => void
  /** the money is there: the page gives way */
  paid: (price: string) => unknown
  /** told once nobody has paid for so long; settled when it was read */
  expired: () => Promise<unknown>
  say: (text: string) => void
}

const pollTime = 1000
const mostPolls = 30
/** How long the answer to a payment may take before the payment is asked for. */
const patience = 8000
const none = { coupon_id: 0, credit: 0, remove_zero: 0 } as const
const notSure = (reply: Reply<unknown>) => isLost(reply) || reply.error === ApiStatus.LEFT

/**
 * Collects one amount by the customer's payment code. Once the payment was sent, only the platform's word ends the
 * waiting: paid, or cancelled.
 */
export function createCollection(page: CollectionPage) {
  const state = reactive({
    step: 'ready' as 'ready' | 'working' | 'waiting' | 'paid',
    price: '',
    cancelling: false,
    offline: false,
  })
  let open: OpenCollection | undefined
  let closed = false
  let stopPoll = () => {}

  function end(text = '') {
    stopPoll()
    open = undefined
    page.keep()
    Object.assign(state, { step: 'ready', cancelling: false, offline: false })
    page.say(text)
  }

  /** After the money has come nothing is in the way of the success page: the platform only closes its books. */
  async function receive({ order_id, price }: OpenCollection) {
    stopPoll()
    Object.assign(state, { step: 'paid', cancelling: false })
    await checkstandPayConfirm({ ...none }, false)
    await checkstandPaySuccess({ order_id }, false)
    if (closed) return
    await page.paid(price)
    end()
  }

  /** Whether the money has come; it is then received. */
  async function look(): Promise<boolean> {
    const mine = open
    if (!mine || state.step !== 'waiting') return false
    const { order_id, pay_type } = mine
    const reply = await checkstandPayStatus({ order_id, pay_type, type: 'order' }, false)
    if (closed || open !== mine || state.step !== 'waiting') return false
    state.offline = isLost(reply)
    if (reply.error !== 0 || Number(reply.order?.status) !== collected) return false
    await receive(mine)
    return true
  }

  function wait() {
    state.step = 'waiting'
    stopPoll()
    let count = 0
    stopPoll = page.every(pollTime, () => {
      if (++count <= mostPolls) return void look()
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
    if (closed || !mine || state.step !== 'waiting' || state.cancelling) return
    state.cancelling = true
    stopPoll()
    const reply = await checkstandCancelOrder({ order_id: mine.order_id })
    // the money may have come in the meantime
    if (closed || open !== mine || state.step !== 'waiting') return
    state.cancelling = false
    if (reply.error === 0) return end('取消成功')
    if (!(await look()) && open === mine) wait()
  }

  async function pay(mine: OpenCollection, payment_code: string) {
    page.keep(mine)
    const stopWaiting = page.after(patience, wait)
    const { order_id, pay_type } = mine
    const reply = await checkstandPay({ order_id, pay_type, payment_code, type: 'order' })
    stopWaiting()
    if (closed || open !== mine || state.step === 'paid') return
    if (reply.error !== 0 && !notSure(reply)) return end()
    if (state.step !== 'waiting') wait()
  }

  async function start(price: string, code: string, pay_type: Wallet, memberId?: Scalar) {
    if (state.step !== 'ready') return
    Object.assign(state, { step: 'working', price })
    const steps = async (): Promise<Reply<{ data: { order: { id: Scalar; pay_price: Scalar } } }>> => {
      const added = await checkstandAddCollectionGoods({ price, from: 'assistant' })
      if (added.error !== 0) return added
      const bound = memberId ? await checkstandGetMember({ type: 'member', mobile: memberId }) : added
      return bound.error === 0 ? checkstandCreate({ ...none, gift_data: {} }) : bound
    }
    const created = await steps()
    if (closed) return
    if (created.error !== 0) return end()
    const { id: order_id, pay_price } = created.data.order
    open = { order_id, pay_type, price }
    if (Number(pay_price) !== 0) return pay(open, code)
    // nothing to be paid: the books have to close all the same
    const done = await checkstandPayConfirm({ ...none })
    if (done.error !== 0 || (await checkstandPaySuccess({ order_id })).error !== 0) return end()
    await page.paid(String(pay_price))
    end()
  }

  /** Goes on with what was open when the app closed. */
  async function resume(before: OpenCollection) {
    open = before
    state.price = before.price
    wait()
    await look()
  }

  function close() {
    closed = true
    stopPoll()
  }

  return { state, start, resume, look, cancel, close }
}
