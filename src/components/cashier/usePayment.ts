import { computed, onScopeDispose, ref, watch } from 'vue'
import type { Scalar } from '@/api/endpoint'
import { balanceCancel, cancelOrder, memberCardCancel, qrcodeMemberCancel } from '@/api/cashier'
import { onAppReturn } from '@/composables/onAppReturn'
import { onReconnect } from '@/composables/onReconnect'
import { useBackClose } from '@/composables/useBackClose'
import { usePageTimers } from '@/composables/usePageTimers'
import { closeFeedback, closeNotice } from '@/platform/feedback'
import { currentRoute, onPageShow } from '@/platform/pages'
import { alone, storage } from '@/platform/storage'
import { showToast } from '@/utils/feedback'
import { scanText } from '@/utils/methods/scan'
import { useRouter } from '@/utils/router'
import { openPaymentKey } from '@/utils/windows'
import { agrees, givesUp, tellFormer, tellLate, tellPaid } from './dialogs'
import { leftOf } from './left'
import { releaseMember, saleEnded } from './member'
import { createPayment } from './payment'
import type { Counter, Means, OpenPayment } from './payment'

export interface PaymentOptions extends Pick<Counter, 'open' | 'buyer' | 'extra' | 'isAsShown' | 'explain'> {
  type: Counter['type']
  /** what the cash sheet asks for */
  due: () => string
  /** the money has come, and the page stays open for the next customer */
  done?: () => unknown
}

function cancelPayment({ means, cancel_id, payment }: OpenPayment) {
  const { type, order_checkstand_type } = payment
  const own = order_checkstand_type === undefined ? {} : { order_checkstand_type }
  if (means === 'member') return qrcodeMemberCancel({ statementsNo: String(cancel_id), ...own })
  return { order: cancelOrder, recharge: balanceCancel, card: memberCardCancel }[type]({ order_id: cancel_id, ...own })
}

/** In this time nobody else is served, on another phone either. */
const moment = 10000

/** The next customer is another one, who may have come already if the money took its time. */
function endSale({ payment, buyer }: OpenPayment, tookLong: boolean) {
  if (payment.type !== 'order') return
  void releaseMember(tookLong ? { only: buyer ?? '' } : {})
  if (!payment.order_checkstand_type) saleEnded.emit()
}

const left = leftOf<OpenPayment>('payments', ({ payment }) => payment.order_id)

/**
 * The payment of a cashier's page. One that was left open is taken up again first: `free` tells when the page may begin
 * with its own.
 */
export function usePayment({ type, open, due, done, ...ofPage }: PaymentOptions) {
  const router = useRouter()
  const { every, after } = usePageTimers()
  let began = 0
  const key = openPaymentKey('payment')
  const resumed = ref(false)

  /** The success page tells of a sale; the others stay open. */
  async function paid(order: Scalar, open: OpenPayment) {
    const { payment, due: amount } = open
    // a question about the waiting may still be open
    closeFeedback()
    if (resumed.value) await tellFormer(amount)
    if (payment.type !== 'order') return done?.()
    endSale(open, resumed.value || performance.now() - began > moment)
    const target = { path: '/pages/cashier/reward', query: { id: order } }
    const settles = currentRoute() === 'pages/cashier/settlement'
    await (settles ? router.replace(target) : router.push(target))
    if (currentRoute() === 'pages/cashier/reward') return
    // its code can't be loaded now: the clerk hears of the money all the same
    await tellPaid(amount)
    storage.remove(key)
    if (settles) await router.back()
  }

  const payment = createPayment({
    type,
    open(means) {
      began = performance.now()
      return open(means)
    },
    ...ofPage,
    paid,
    every,
    after,
    cancel: cancelPayment,
    scan: () => scanText(),
    keep: now => storage.set(key, now),
    say: showToast,
    late(open) {
      endSale(open, true)
      return tellLate(open.due)
    },
    linger: (open, ask) => void left.follow(open, ask),
    agree: sum => Number(sum) === Number(due()) || agrees(sum, due()),
    giveUp: givesUp,
  })
  const { state } = payment

  /** "typed" and "cash" are asked for in a sheet first. */
  const entry = ref<'' | 'typed' | 'cash'>('')
  function ask(means: Means) {
    if (state.step !== 'ready') return
    if (means === 'typed' || means === 'cash') entry.value = means
    else void payment.start(means)
  }
  function enter(typed: string) {
    const means = entry.value
    entry.value = ''
    if (means) void payment.start(means, means === 'cash' ? { cash: typed } : { code: typed })
  }

  const free = computed(() => state.step === 'ready')
  watch(free, now => now && (resumed.value = false))
  /** Other windows leave it alone as long as this one is at it. */
  let letGo = () => {}
  watch(free, now => {
    letGo()
    if (now) return
    const ended = new Promise<void>(done => (letGo = done))
    void alone(key, () => ended)
  })
  onScopeDispose(() => letGo())
  /** nobody leaves while money is on its way, unless the line is down: it is then settled when the counter opens again */
  const covered = computed(() => !free.value && !state.codes && !state.url && state.step !== 'change')
  // what the last payment was refused with says nothing about this one
  watch(covered, on => on && closeNotice())
  useBackClose(() => covered.value && !(state.unwanted && state.offline), payment.cancel)
  onAppReturn(payment.look)
  onReconnect(payment.look)
  onScopeDispose(payment.close)

  function takeUp() {
    const before = storage.get<OpenPayment>(key)
    if (!before || !free.value) return
    resumed.value = true
    void payment.resume(
      before,
      alone(key, async () => {}),
    )
  }
  takeUp()
  // a page above may have left one behind
  onPageShow(takeUp)
  left.all().forEach(payment.follow)

  return { ...payment, free, covered, resumed, entry, due, ask, enter }
}

export type PagePayment = ReturnType<typeof usePayment>
