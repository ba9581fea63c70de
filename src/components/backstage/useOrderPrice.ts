import { computed, ref, shallowRef, watch } from 'vue'
import type { Ref } from 'vue'
import type { BackstageCalculateResult, BackstageOrderParams, SelectedGoodsEntry } from '@/api/backstage'
import type { Reply, Scalar } from '@/api/endpoint'
import type { MemberRecord } from '@/api/member'
import { showToast, withLoading } from '@/utils/feedback'
import { is } from '@/utils/flags'
import {
  chosenAddress,
  emptyForm,
  fullName,
  goesNowhere,
  goodsLines,
  lineOf,
  namedLines,
  readOrder,
  takePrices,
  withdrawnText,
} from './order'
import type { OrderForm, PricedOrder } from './order'

type Change = Partial<BackstageOrderParams>

/** What parts an order that staff place from one that a Douyin coupon pays for. */
export interface OrderFamily {
  calculate: (params: BackstageOrderParams) => Promise<Reply<BackstageCalculateResult>>
  /** how the goods leave the shop unless the clerk says otherwise */
  dispatch: (first?: SelectedGoodsEntry) => number
  /** the freight can be changed, and follows the way that the clerk has chosen */
  freight: boolean
  /** the folder of its pages for goods and pickup points */
  folder: string
  /** the coupon, with every price but the partial ones, and with the order */
  coupon?: (submits: boolean) => object
  dyId?: () => Scalar
}

interface Chosen {
  member: Ref<MemberRecord | undefined>
  entries: Ref<SelectedGoodsEntry[]>
  /** the entries are things, and not one of the goods that go nowhere */
  things: () => boolean
}

/**
 * What the server makes of the chosen goods, and what the clerk fills in. The newest calculation counts, whatever
 * answers last. While one has failed there is no order to submit: `retry` makes it again.
 */
export function useOrderPrice(family: OrderFamily, { member, entries, things }: Chosen) {
  const order = ref<PricedOrder>()
  const form = ref<OrderForm>(emptyForm(family.dispatch()))
  /** 1 prices by what the member is entitled to, until the clerk changes a price */
  const benefit = ref<0 | 1>(0)
  /** the rows take no other quantity after a failure */
  const locked = ref(false)
  const running = ref(0)
  const failed = shallowRef<() => Promise<unknown>>()
  const failedPart = shallowRef<() => Promise<unknown>>()
  const retry = computed(() => failed.value ?? failedPart.value)
  /** there is no order yet to go on with */
  const busy = computed(() => running.value > 0 && !(order.value && !retry.value))

  const base = () => ({
    source: 'backstage' as const,
    member_id: member.value?.id ?? '',
    member_discount_type: benefit.value,
  })

  /** The order as it stands, with what the clerk has filled in. */
  function standing(change: Change): BackstageOrderParams {
    const { goods_info, member_id, home } = order.value!
    const { dispatch_type, address_id, buyer_name, buyer_mobile, address_detail } = form.value
    return {
      ...base(),
      dispatch_type,
      address_id,
      goods_info,
      member_id,
      address_info: { ...home, address: address_detail },
      buyer_name,
      buyer_mobile,
      ...change,
    }
  }

  /** Freight is for where the goods go: the chosen region, or else the address that the server knows. */
  const destination = () =>
    form.value.region.length
      ? chosenAddress(form.value, order.value!.card)
      : { ...order.value!.home, address: form.value.address_detail }

  /** Every full price ends those before it. */
  let turn = 0
  /** Partial ones only follow each other. */
  let partial = 0
  /** The order was priced before the latest change of its goods: until it is priced anew, nothing else in it counts. */
  let stale = false
  /** Typed while the goods were being priced, or had not been: it counts after that. */
  let typedFreight: string | undefined

  async function whileBusy<T>(run: () => Promise<T>): Promise<T> {
    running.value++
    try {
      return await run()
    } finally {
      running.value--
    }
  }

  async function price(
    params: BackstageOrderParams,
    sent: { goods_id: Scalar; name: string }[],
    again: () => Promise<unknown>,
  ): Promise<PricedOrder | undefined> {
    const mine = ++turn
    // until the answer is there, the order on screen is not the one that was priced
    failed.value = again
    const reply = await withLoading(family.calculate(params))
    if (mine !== turn) return undefined
    if (reply.error === 0) {
      failed.value = failedPart.value = undefined
      locked.value = false
      const priced = readOrder(reply)
      takePrices(entries.value, priced.goods_info)
      if (priced.dispatch_message) showToast(priced.dispatch_message)
      return priced
    }
    if (reply.error === -2) showToast(withdrawnText(reply.message, sent))
    else locked.value = true
    return undefined
  }

  /** Prices some changed amounts of the order; nothing else in it moves. */
  const reprice = (change: Change = {}, typing = false): Promise<boolean> =>
    whileBusy(async () => {
      const [mine, at] = [++partial, turn]
      const current = order.value!
      const reply = await family.calculate({
        ...base(),
        dispatch_type: form.value.dispatch_type,
        goods_info: current.goods_info,
        dispatch_price: current.dispatch_price,
        ...(family.freight && { calculate_dispatch: 1 }),
        ...change,
      })
      if (mine !== partial || at !== turn || order.value !== current) return false
      failedPart.value = reply.error === 0 ? undefined : () => reprice(change)
      if (reply.error !== 0) return false
      const { goods_info, pay_price, goods_price, goods_attach_price, dispatch_price, cash_pledge } = reply.order
      Object.assign(current, { pay_price, goods_price, goods_attach_price })
      if (goods_info) current.goods_info = Object.values(goods_info)
      // what is being typed stays as it is
      if (!typing) current.dispatch_price = dispatch_price
      if (cash_pledge) current.cash_pledge = cash_pledge
      return true
    })

  const freshFreight = (): Change => ({
    calculate_dispatch: 1,
    refresh_dispatch_price: 1,
    dispatch_price: undefined,
    address_info: destination(),
  })

  /** Puts the prices that were agreed on into the order; whether there are any. */
  function takeDeals() {
    entries.value.forEach((entry, at) => {
      const line = lineOf(order.value!.goods_info, entry, at)
      if (line && entry.agreed !== undefined) line.price = entry.agreed
    })
    return entries.value.some(({ agreed }) => agreed !== undefined)
  }

  /** Prices the goods from the start. `keeps` leaves the way to the buyer as the clerk has chosen it. */
  const calculate = (keeps = false): Promise<boolean> =>
    whileBusy(async () => {
      const chosen = entries.value
      if (!chosen.length) {
        showToast('请选择商品')
        return false
      }
      stale = true
      const dispatch_type = family.dispatch(chosen[0])
      if (!keeps) form.value.dispatch_type = dispatch_type
      const priced = await price(
        {
          ...base(),
          dispatch_type,
          goods_info: goodsLines(chosen, things()),
          refresh_dispatch_price: 1,
          ...family.coupon?.(false),
        },
        chosen.map(entry => ({ goods_id: entry.goods_id, name: fullName(entry) })),
        () => calculate(keeps),
      )
      if (!priced) return false
      stale = false
      order.value = priced
      const isAgreed = takeDeals()
      if (typedFreight !== undefined) return typeFreight(typedFreight)
      // the price was for the usual way, and for where the member lives
      if (family.freight && (!is(form.value.dispatch_type, dispatch_type) || form.value.region.length))
        return reprice(freshFreight())
      return !isAgreed || reprice({ calculate_dispatch: 1 })
    })

  /** Prices the order as it stands. */
  const calculateStanding = (change: Change, again: () => Promise<unknown>) =>
    price(standing({ ...change, ...family.coupon?.(false) }), namedLines(order.value!.goods_info), again)

  const applyBenefit = (): Promise<unknown> =>
    whileBusy(async () => {
      benefit.value = 1
      entries.value.forEach(entry => (entry.agreed = undefined))
      if (!order.value || stale) return calculate(!!order.value)
      const priced = await calculateStanding({ dispatch_price: order.value.dispatch_price }, applyBenefit)
      if (!priced) return
      order.value = priced
      // typed since
      if (takeDeals()) await reprice({ calculate_dispatch: 1 })
    })

  const changeDispatch = (dispatch_type: Scalar): Promise<unknown> =>
    whileBusy(async () => {
      form.value = emptyForm(dispatch_type)
      typedFreight = undefined
      if (stale) return calculate(true)
      order.value!.home = chosenAddress(form.value, order.value!.card)
      const own: Change = family.freight ? {} : { dispatch_price: order.value!.dispatch_price, calculate_dispatch: 0 }
      const priced = await calculateStanding(own, () => changeDispatch(dispatch_type))
      if (!priced) return
      order.value!.dispatch_price = priced.dispatch_price
      await reprice()
    })

  const refreshFreight = (): Promise<unknown> =>
    whileBusy(async () => {
      if (stale && !(await calculate(true))) return
      const priced = await calculateStanding(freshFreight(), refreshFreight)
      if (!priced) return
      order.value!.dispatch_price = priced.dispatch_price
      await reprice(freshFreight())
    })

  async function typeFreight(text: string): Promise<boolean> {
    order.value!.dispatch_price = text
    typedFreight = stale ? text : undefined
    if (!stale) return reprice({}, true)
    return busy.value || calculate(true)
  }

  function changePrice(index: number, deal: number) {
    const entry = entries.value[index]
    if (!entry) return
    entry.agreed = entry.total = Math.max(deal, 0)
    benefit.value = 0
    if (order.value && !stale) void (takeDeals() && reprice({ calculate_dispatch: 1 }))
    else if (!busy.value) void calculate(!!order.value)
  }

  function clearOrder() {
    turn++
    stale = false
    benefit.value = 0
    order.value = undefined
    failed.value = failedPart.value = undefined
    form.value = emptyForm(family.dispatch())
    typedFreight = undefined
  }

  /** Ends once what was typed last is priced too. */
  async function priced(): Promise<Reply<object>> {
    if (running.value) await new Promise(resolve => void watch(() => !running.value, resolve, { once: true }))
    return retry.value ? {} : { error: 0 }
  }

  /** What goes out when the clerk is done. */
  function submission(): BackstageOrderParams {
    const { dispatch_price, card } = order.value!
    return standing({
      dispatch_price,
      ...(!goesNowhere(order.value!) && { address_info: chosenAddress(form.value, card) }),
      ...(!family.freight && { calculate_dispatch: 0 }),
      ...family.coupon?.(true),
    })
  }

  function tellWithdrawn({ error, message }: { error?: number; message?: string }) {
    if (error === -2) showToast(withdrawnText(message, namedLines(order.value!.goods_info)))
  }

  return {
    order,
    form,
    locked,
    busy,
    retry,
    calculate,
    applyBenefit,
    changeDispatch,
    refreshFreight,
    typeFreight,
    changePrice,
    clearOrder,
    priced,
    submission,
    tellWithdrawn,
  }
}
