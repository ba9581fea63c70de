import { computed, ref, shallowRef } from 'vue'
import type { BackstageCalculateResult, BackstageOrderParams, SelectedGoodsEntry } from '@/api/backstage'
import type { Reply } from '@/api/endpoint'
import type { Scalar } from '@/api/goods-form'
import type { MemberRecord } from '@/api/member'
import { useHandOff } from '@/composables/useHandOff'
import { onPageShow } from '@/platform/pages'
import { showToast, withLoading } from '@/utils/feedback'
import { is } from '@/utils/flags'
import { useRouter } from '@/utils/router'
import {
  chosenAddress,
  emptyForm,
  fullName,
  goesNowhere,
  goodsLines,
  lineTotal,
  namedLines,
  readOrder,
  takePrices,
  withdrawnText,
} from './order'
import type { OrderForm, PricedOrder } from './order'
import './hand-offs'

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

/**
 * An order on its way: member, goods, the server's price, and what the clerk fills in. The newest calculation counts,
 * whatever answers last. While the last one has failed there is no order to submit: `retry` makes it again.
 */
export function useAssistedOrder(family: OrderFamily) {
  const router = useRouter()
  const { give, onAnswer } = useHandOff()

  const member = shallowRef<MemberRecord>()
  const goods = ref<SelectedGoodsEntry[]>([])
  const virtual = ref<SelectedGoodsEntry[]>([])
  const entries = computed(() => (virtual.value.length ? virtual.value : goods.value))
  const order = ref<PricedOrder>()
  const form = ref<OrderForm>(emptyForm(family.dispatch()))
  /** 1 prices by what the member is entitled to, until the clerk changes a price */
  const benefit = ref<0 | 1>(0)
  /** the rows take no other quantity after a failure */
  const locked = ref(false)
  const retry = shallowRef<() => Promise<unknown>>()
  const running = ref(0)
  const busy = computed(() => running.value > 0)

  const settled = computed(() => !!member.value && entries.value.length > 0)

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
    retry.value = again
    const reply = await withLoading(family.calculate(params))
    if (mine !== turn) return undefined
    if (reply.error === 0) {
      retry.value = undefined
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
  async function reprice(change: Change = {}, typing = false): Promise<boolean> {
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
    retry.value = reply.error === 0 ? undefined : () => reprice(change)
    if (reply.error !== 0) return false
    const { goods_info, pay_price, goods_price, goods_attach_price, dispatch_price, cash_pledge } = reply.order
    Object.assign(current, { goods_info, pay_price, goods_price, goods_attach_price })
    // what is being typed stays as it is
    if (!typing) current.dispatch_price = dispatch_price
    if (cash_pledge) current.cash_pledge = cash_pledge
    return true
  }

  const freshFreight = (): Change => ({
    calculate_dispatch: 1,
    refresh_dispatch_price: 1,
    dispatch_price: undefined,
    address_info: destination(),
  })

  /** Prices the goods from the start. `keeps` leaves the way to the buyer as the clerk has chosen it. */
  const calculate = (keeps = false): Promise<boolean> =>
    whileBusy(async () => {
      const chosen = entries.value
      if (!chosen.length) {
        showToast('请选择商品')
        return false
      }
      const dispatch_type = family.dispatch(chosen[0])
      if (!keeps) form.value.dispatch_type = dispatch_type
      const priced = await price(
        {
          ...base(),
          dispatch_type,
          goods_info: goodsLines(chosen, !virtual.value.length),
          refresh_dispatch_price: 1,
          ...family.coupon?.(false),
        },
        chosen.map(entry => ({ goods_id: entry.goods_id, name: fullName(entry) })),
        () => calculate(keeps),
      )
      if (!priced) return false
      order.value = priced
      // the price was for the usual way
      if (family.freight && !is(form.value.dispatch_type, dispatch_type)) return reprice(freshFreight())
      return true
    })

  /** Prices the order as it stands. */
  const calculateStanding = (change: Change, again: () => Promise<unknown>) =>
    price(standing({ ...change, ...family.coupon?.(false) }), namedLines(order.value!.goods_info), again)

  const applyBenefit = (): Promise<unknown> =>
    whileBusy(async () => {
      benefit.value = 1
      if (!order.value) return calculate()
      const priced = await calculateStanding({ dispatch_price: order.value!.dispatch_price }, applyBenefit)
      if (priced) order.value = priced
    })

  const changeDispatch = (dispatch_type: Scalar): Promise<unknown> =>
    whileBusy(async () => {
      form.value = emptyForm(dispatch_type)
      order.value!.home = chosenAddress(form.value, order.value!.card)
      const own: Change = family.freight ? {} : { dispatch_price: order.value!.dispatch_price, calculate_dispatch: 0 }
      const priced = await calculateStanding(own, () => changeDispatch(dispatch_type))
      if (!priced) return
      order.value!.dispatch_price = priced.dispatch_price
      await reprice()
    })

  const refreshFreight = (): Promise<unknown> =>
    whileBusy(async () => {
      const priced = await calculateStanding(freshFreight(), refreshFreight)
      if (!priced) return
      order.value!.dispatch_price = priced.dispatch_price
      await reprice(freshFreight())
    })

  function typeFreight(text: string) {
    order.value!.dispatch_price = text
    void reprice({}, true)
  }

  function changePrice(index: number, deal: number) {
    const line = order.value?.goods_info[index]
    if (!line) return
    line.price = entries.value[index]!.total = Math.max(deal, 0)
    benefit.value = 0
    void reprice({ calculate_dispatch: 1 })
  }

  function changeQuantity(index: number, quantity: number) {
    const entry = entries.value[index]
    if (locked.value || !entry || entry.quantity === quantity) return
    entry.quantity = quantity
    entry.total = lineTotal(entry.price, quantity)
    void calculate(true)
  }

  function clearOrder() {
    turn++
    order.value = undefined
    retry.value = undefined
    form.value = emptyForm(family.dispatch())
  }

  function remove(index: number) {
    const list = entries.value
    list.splice(index, 1)
    const more = list.length > 0
    if (!more) clearOrder()
    if (entries.value.length || !family.freight) void calculate(more)
  }

  function clear() {
    goods.value = []
    virtual.value = []
    member.value = undefined
    clearOrder()
  }

  const withMember = (open: (member: MemberRecord) => unknown) =>
    member.value ? void open(member.value) : showToast('请先选择会员')

  const chooseMember = () => void router.push({ path: '/pages/member/list', query: { action: 'backstage' } })

  const chooseGoods = () =>
    withMember(chosen => {
      give('pickGoods', {
        goodsList: goods.value,
        virtualGoodList: virtual.value,
        member: chosen,
        ...(family.dyId && { dyId: family.dyId() }),
      })
      return router.push(`${family.folder}/select-goods`)
    })

  const chooseStore = () =>
    withMember(({ id }) =>
      router.push({
        path: `${family.folder}/select-store`,
        query: { member_id: id, store_id: form.value.address_id },
      }),
    )

  let tookStore = false
  onAnswer({
    selectMember(answer) {
      member.value = answer.member
    },
    selectGoods({ goodsList, virtualGoodList }) {
      goods.value = goodsList
      virtual.value = virtualGoodList
    },
    selectStore({ storeId, storeName }) {
      Object.assign(form.value, { address_id: storeId, store_name: storeName })
      tookStore = true
    },
  })
  onPageShow(() => {
    locked.value = false
    if (!tookStore && entries.value.length) void calculate()
    tookStore = false
  })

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
    member,
    goods,
    virtual,
    entries,
    order,
    form,
    locked,
    busy,
    settled,
    retry,
    calculate,
    applyBenefit,
    changeDispatch,
    refreshFreight,
    typeFreight,
    changePrice,
    changeQuantity,
    remove,
    clear,
    chooseMember,
    chooseGoods,
    chooseStore,
    submission,
    tellWithdrawn,
  }
}

export type AssistedOrder = ReturnType<typeof useAssistedOrder>
