import { computed, reactive } from 'vue'
import { discountsDetail, getCheckstandAssSet, getConfirm, getPaySetting, selectorGuide } from '@/api/cashier'
import type { CashierOptions, CashierStatement, DiscountDetailRow, PaySetting } from '@/api/cashier'
import { isLost } from '@/api/endpoint'
import type { Scalar } from '@/api/endpoint'
import type { Means } from '@/components/cashier/payment'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast, withLoading } from '@/utils/feedback'
import { firstMethod, isChosen, isEmpty, isSameSale } from './settle'
import type { CouponChoice } from './settle'

/** A platform may count otherwise while an order holds a coupon or the last piece: it then compares before the order. */
let comparesFirst = false

const flag = (on: boolean) => (on ? '1' : '0')

/**
 * The choices of a settlement. The server counts: after each change it is asked for the statement again, and what it
 * answers is shown. A settlement that was opened for one type of goods names it in every call.
 */
export function useSettlement(goodsType: string) {
  const own = goodsType ? { order_checkstand_type: goodsType } : {}
  const { backAfter } = usePageTimers()

  const sale = reactive({
    basic: {} as CashierOptions,
    payment: {} as PaySetting,
    paymentType: '' as keyof PaySetting | '',
    /** what the chosen way of paying adds, and what the amount was counted with: none when nothing is left to pay */
    rate: '' as Scalar,
    checkstandRate: '' as Scalar,
    isBalance: false,
    isCredit: false,
    removeZero: false,
    selfCouponId: [] as CouponChoice,
    /** the chip that was tapped, and what it takes off */
    quickIndex: -1,
    quickPaymentDiscountType: '' as Scalar,
    quickPaymentDiscountCount: '' as Scalar,
    guide: undefined as { id: Scalar; name: string } | undefined,
    /** absent until the first count */
    statement: undefined as CashierStatement | undefined,
    /** these stay when a later count doesn't name them */
    current_coupon: undefined as CashierStatement['order']['current_coupon'],
    activityCredit: undefined as CashierStatement['order']['activity_credit'],
    discountList: [] as DiscountDetailRow[],
    /** counts that are under way, or have failed: nobody pays what they would change */
    counts: 0,
  })
  const order = computed(() => sale.statement?.order)
  const isFree = computed(() => !Number(order.value?.pay_price))

  const settleOptions = (checkstandRate = sale.checkstandRate) => ({
    remove_zero: flag(sale.removeZero),
    credit: flag(sale.isCredit),
    balanceMixPay: flag(sale.isBalance),
    coupon_id: sale.selfCouponId,
    quickPaymentDiscountType: sale.quickPaymentDiscountType,
    quickPaymentDiscountCount: sale.quickPaymentDiscountCount,
    checkstandRate,
    ...own,
  })

  let latest = 0

  const ask = (rate?: Scalar) => getConfirm({ ...settleOptions(rate), is_settle: '1' })
  /** The page covers itself until its first count. */
  const covered = <T>(call: Promise<T>) => (sale.statement ? withLoading(call) : call)

  /** Where nothing is left to pay, a way of paying neither adds nor takes off: it is counted once more without. */
  async function count() {
    const { rate } = sale
    const reply = await ask(rate)
    if (reply.error !== 0 || Number(reply.data.order.pay_price)) return { reply, rate }
    return { reply: Number(rate) ? await ask('') : reply, rate: '' }
  }

  /** Takes the choices over and has the server count with them. */
  async function recompute(change: Partial<typeof sale> = {}) {
    Object.assign(sale, change)
    const mine = ++latest
    const wanted = sale.selfCouponId
    sale.counts++
    const { reply, rate } = await covered(count())
    if (mine === latest && reply.error !== 0) return backAfter(1000)
    sale.counts--
    if (mine !== latest || reply.error !== 0) return
    const { order: now, statements_no } = reply.data
    if (!sale.statement && isEmpty(reply.data)) {
      showToast('结算单无商品')
      return backAfter(1000)
    }
    sale.checkstandRate = rate
    sale.statement = reply.data
    sale.selfCouponId = now.coupon_id ?? []
    if (wanted !== '-1' && wanted.some(id => !isChosen(sale.selfCouponId, { id })))
      showToast(`所选优惠券已不可用，现在应收￥${now.pay_price}`)
    sale.current_coupon = now.current_coupon ?? sale.current_coupon
    sale.activityCredit = now.activity_credit ?? sale.activityCredit
    const details = await discountsDetail({ statements_no, ...own })
    if (mine === latest && details.error === 0) sale.discountList = details.data.info
  }

  let answered = false
  /** Whether the shop still counts what the page shows, for whom it shows. */
  async function isAsShown(): Promise<boolean> {
    const [shown, mine] = [sale.statement, latest]
    const reply = await ask()
    answered = !isLost(reply)
    return !!shown && mine === latest && reply.error === 0 && isSameSale(shown, reply.data)
  }

  /** Shows what the shop counts now: what is to be said where that is another sale than the page has shown. */
  async function renew(): Promise<string | undefined> {
    const shown = sale.statement
    await recompute()
    const now = sale.statement
    // it has failed, and the shop has said why
    if (sale.counts) return ''
    if (!shown || !now || isSameSale(shown, now)) return undefined
    if (!isEmpty(now)) return `结算单有变动，现在应收￥${now.order.pay_price}，请核对后再收款`
    void backAfter(1000)
    return '结算单无商品'
  }

  /** Why nothing was taken. */
  async function explain(): Promise<string> {
    const news = answered && (await renew())
    if (news) return news
    comparesFirst ||= answered
    return '还没有收款，请重试'
  }

  /** Which ways of paying there are depends on the balance; the first one is chosen. */
  async function readPayment(isBalance: boolean) {
    sale.counts++
    const reply = await covered(getPaySetting({ is_balance: flag(isBalance), ...own }))
    sale.counts--
    if (reply.error !== 0) return sale.statement ? undefined : backAfter(1000)
    const method = firstMethod(reply.data)
    if (!method) {
      showToast('暂无可用的支付方式')
      return backAfter(1000)
    }
    const rate = method === 'balance' ? 0 : String(reply.data[method]!.rate)
    await recompute({ payment: reply.data, isBalance, paymentType: method, rate })
  }

  async function readGuide() {
    const reply = await selectorGuide({ ...own })
    if (reply.error === 0) sale.guide = reply.data.list?.[0]
  }

  async function load() {
    const reply = await getCheckstandAssSet({ ...own })
    if (reply.error !== 0) return backAfter(1000)
    sale.basic = reply.settings?.checkstand_ass_basic ?? {}
    void readGuide()
    await readPayment(false)
  }

  const choose = (paymentType: keyof PaySetting) =>
    recompute({ paymentType, rate: paymentType === 'member_code' ? '' : (sale.payment[paymentType]?.rate ?? '') })

  const chips = computed(() => sale.basic.quick_payment_discount ?? [])

  /** A discount of the cashier's own comes with its amount. Tapped again, a chip takes its discount back. */
  function discount(index: number, amount?: string) {
    const chip = chips.value[index]
    if (!chip || index === sale.quickIndex)
      return recompute({ quickIndex: -1, quickPaymentDiscountType: '', quickPaymentDiscountCount: '' })
    return recompute({
      quickIndex: index,
      quickPaymentDiscountType: amount === undefined ? chip.type : 1,
      quickPaymentDiscountCount: amount ?? chip.count,
    })
  }

  return {
    sale,
    order,
    isFree,
    own,
    chips,
    settleOptions,
    load,
    recompute,
    isAsShown,
    renew,
    explain,
    comparesFirst: (means: Means) => comparesFirst || means === 'member',
    readPayment,
    readGuide,
    choose,
    discount,
  }
}
