import { computed, onScopeDispose, ref, watch } from 'vue'
import { balanceCancel, cancelOrder, memberCardCancel, qrcodeMemberCancel } from '@/api/cashier'
import { onAppReturn } from '@/composables/onAppReturn'
import { onReconnect } from '@/composables/onReconnect'
import { useBackClose } from '@/composables/useBackClose'
import { usePageTimers } from '@/composables/usePageTimers'
import { closeFeedback, closeNotice } from '@/platform/feedback'
import { currentRoute } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { showModal, showToast } from '@/utils/feedback'
import { scanText } from '@/utils/methods/scan'
import { useRouter } from '@/utils/router'
import { keyHere, openPaymentKey } from '@/utils/windows'
import { saleEnded } from './member'
import { createPayment } from './payment'
import type { Counter, Means, OpenPayment } from './payment'

export interface PaymentOptions extends Pick<Counter, 'open' | 'extra'> {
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

/** For ten minutes, as long as the same person works in the same place. */
async function linger(ask: () => Promise<boolean>) {
  const here = keyHere('')
  for (let left = 120; left > 0; left--) {
    await new Promise(resolve => setTimeout(resolve, 5000))
    if (here !== keyHere('') || (await ask())) return
  }
}

const tell = (content: string, icon?: 'success') =>
  showModal({ title: icon ? '' : '提示', content, icon, showCancel: false })

/**
 * The payment of a cashier's page. One that was open when the app closed is taken up again first: `free` tells when
 * the page may begin with its own.
 */
export function usePayment({ type, open, extra, due, done }: PaymentOptions) {
  const router = useRouter()
  const { every, after } = usePageTimers()
  const key = openPaymentKey('payment')
  const before = storage.get<OpenPayment>(key)
  const resumed = ref(!!before)

  /** The success page tells of a sale; the others stay open. */
  async function paid(order: number | string, { payment, due: amount }: OpenPayment) {
    // a question about the waiting may still be open
    closeFeedback()
    if (resumed.value) await tell(`刚才的收款已到账：￥${amount}`, 'success')
    if (payment.type !== 'order') return done?.()
    if (!payment.order_checkstand_type) saleEnded.emit()
    const target = { path: '/pages/cashier/reward', query: { id: order } }
    const settles = currentRoute() === 'pages/cashier/settlement'
    await (settles ? router.replace(target) : router.push(target))
    if (currentRoute() === 'pages/cashier/reward') return
    // its code can't be loaded now: the clerk hears of the money all the same
    await tell(`收款成功：￥${amount}`, 'success')
    if (settles) await router.back()
  }

  const payment = createPayment({
    type,
    open,
    extra,
    paid,
    every,
    after,
    cancel: cancelPayment,
    scan: () => scanText(),
    keep: now => storage.set(key, now),
    say: showToast,
    late: ({ due: amount }) => void tell(`刚才没有等到的收款已到账：￥${amount}，请在订单中核对`),
    linger: ask => void linger(ask),
    async agree(sum) {
      if (Number(sum) === Number(due())) return true
      const content = `应收金额是￥${sum}，不是￥${due()}。是否按￥${sum}收款？`
      return (await showModal({ title: '提示', content, confirmText: '继续收款' })).confirm
    },
    giveUp: async () => {
      const content = '平台没有取消这笔收款，目前也没有到账，客户仍可能付款。是否继续等待？'
      const answer = await showModal({ title: '提示', content, confirmText: '继续等待', cancelText: '不再等待' })
      return !answer.confirm
    },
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
  /** nobody leaves while money is on its way, unless the line is down: it is then settled when the counter opens again */
  const covered = computed(() => !free.value && !state.codes && !state.url && state.step !== 'change')
  // what the last payment was refused with says nothing about this one
  watch(covered, on => on && closeNotice())
  useBackClose(() => covered.value && !(state.cancelling && state.offline), payment.cancel)
  onAppReturn(payment.look)
  onReconnect(payment.look)
  onScopeDispose(payment.close)
  if (before) void payment.resume(before)

  return { ...payment, free, covered, resumed, entry, due, ask, enter }
}

export type PagePayment = ReturnType<typeof usePayment>
