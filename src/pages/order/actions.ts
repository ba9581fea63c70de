/*
 * Decides which buttons an order shows and what a tap on each does, without sending or opening
 * anything itself. The viewer's permission maps are first reduced to a few rights; these, the
 * flags on the order and the shop's switches feed a list of rules, and the rules that hold yield
 * the actions. An action carries its task as plain data, a page, a dialog or a sheet, for the
 * caller to carry out. The order of the rules matters twice: it is the order on screen, and within
 * a nested list it decides which rule wins.
 */
import type { OrderRecord } from '@/api/order'
import {
  courierState,
  createFrom,
  dispatchType,
  goodsKind,
  keepsMoney,
  orderStatus,
  orderType,
  payType,
  sorting,
} from '@/api/order-codes'
import type { ModalOptions } from '@/platform/feedback'
import type { PermissionMaps } from '@/utils/access'
import { monthDay } from '@/utils/dates'
import { is as isCode, isOn, isOne } from '@/utils/flags'

/** Who looks at orders, and where. */
export interface OrderPlace {
  perms: Pick<PermissionMaps, 'user_perms' | 'store_perms'>
  inStore: boolean
}

/**
 * In a store `order_manage` stands in for both `order_send` and `order_change-price`, and
 * `storeMay` can then still withhold prices, payments and refunds. Outside a store `storeMay` is
 * true, so the store's map has no say. A refund needs `order_close-and-refund` in both places.
 */
export function orderRights({ perms, inStore }: OrderPlace) {
  const may = (key: 'manage' | 'send' | 'close' | 'change-price' | 'close-and-refund') =>
    isOn(perms.user_perms[`order_${key}`])
  /** what the shop has left to the store */
  const storeMay = (key: 'price_change' | 'confirm_payment' | 'refund') =>
    !inStore || isOn(perms.store_perms[`order_${key}`])
  return {
    manage: may('manage'),
    close: may('close'),
    send: may(inStore ? 'manage' : 'send'),
    price: may(inStore ? 'manage' : 'change-price') && storeMay('price_change'),
    confirmPayment: may('manage') && storeMay('confirm_payment'),
    /** pays money back */
    refund: may('close-and-refund') && storeMay('refund'),
    /** more than to look at them */
    change: Object.entries(perms.user_perms).some(
      ([key, flag]) => key.startsWith('order_') && !key.endsWith('_view') && isOn(flag),
    ),
  }
}

/** Who looks at the order, where, and what the shop has switched on. */
export interface OrderViewer extends OrderPlace {
  /**
   * The switches must be one to count, so a viewer built without them can neither confirm payments
   * nor refund.
   */
  confirmPay?: number
  refund?: number
  singleRefund?: number
  /**
   * Only handed on to the page for weighed goods, as 0 when absent; no rule depends on it.
   */
  refundOrSupplement?: number
}

/** What the confirm sheet shows and asks. */
export interface OrderConfirm {
  type: 'pay' | 'finish' | 'confirmUse' | 'refund' | 'closeOrder'
  message: string
  /**
   * True for payments, receipt, check-in, use and the refund of a pickup; false for the other
   * refunds and for cancelling.
   */
  password: boolean
  /**
   * Set for refunds of orders that are paid or finished, together with the title of the remark;
   * the refund of a pickup leaves both out.
   */
  hasRemark?: boolean
  remarkTitle?: string
}

/** What a tap does: it opens a page, at times after a `first` question, or it asks in a dialog or a sheet and sends. */
export type OrderTask =
  | { page: string; query: Record<string, unknown>; first?: ModalOptions }
  | { confirm: OrderConfirm }
  | { ask: ModalOptions; send: 'fetch' | 'receive' | 'accept' }
  | { sheet: 'close' | 'bucket' | 'giftpackage' }

export interface OrderAction {
  title: string
  /** what moves the order on, against what stops or changes it */
  main?: boolean
  badge?: number
  /** looks out of use; a tap tells this reason */
  disabled?: string
  task?: OrderTask
}

/** Gives the money back, or closes the order. */
export function takesBack({ task }: OrderAction): boolean {
  // Disabled actions have no task and so don't count, even when their title is 退款.
  if (!task) return false
  if ('confirm' in task) return ['refund', 'closeOrder'].includes(task.confirm.type)
  // The sheets 'close' and 'giftpackage' count, the return of buckets doesn't. Pages and `ask`
  // dialogs give false. A new kind of sheet would count as taking back unless it is excluded here.
  return 'sheet' in task && task.sheet !== 'bucket'
}

interface Rule {
  /**
   * Worked out for every rule while the list is built, so it must cope with any order; `action`
   * runs only for a rule that is chosen.
   */
  when: boolean
  action: () => OrderAction
}

const page = (name: string, query: Record<string, unknown>) => ({ page: `/pages/order/${name}`, query })

/** Accepting a hotel order: the nights are its lines. */
function stayQuestion({ intake_start_date, intake_end_date, order_goods = [] }: OrderRecord): ModalOptions {
  // An order with three lines, the first with a total of 2, reads as 3晚 and two rooms. Without
  // lines both figures are 0.
  const stay = `${monthDay(intake_start_date)} - ${monthDay(intake_end_date)}`
  return {
    title: '确认接单',
    content: `入住时间： ${stay}     ${order_goods.length}晚\n房间数：${order_goods[0]?.total ?? 0}`,
    confirmText: '确认接单',
  }
}

/**
 * The actions that an order allows, in the order of their display. Of the rules in a list of their own only the first
 * that holds counts.
 */
export function orderActions(order: OrderRecord, viewer: OrderViewer): OrderAction[] {
  const { id, order_no, deliver_water: water, groups_success: group } = order
  const may = orderRights(viewer)
  const is = (field: keyof OrderRecord, ...codes: (number | string)[]) => isCode(order[field], ...codes)

  const payable = isOne(order.pay_able)
  const sendable = isOne(order.send_able)
  const fetchable = isOne(order.selffetch_able)
  // A sent order whose flag is 0 can still be confirmed, but one without the flag can't. Check-in
  // and gift packages look at the flag itself and so need a real 1.
  const receivable = isOne(order.receive_able) || (is('receive_able', 0) && is('status', orderStatus.sent))

  // `groups_success` has three outcomes: off or absent means no group, 1 a formed one, and any
  // other value that is on, such as 2, one still waiting for members. Exactly one of these three
  // constants is true.
  const noGroup = !isOn(group)
  const formed = isOne(group)
  const unformed = !noGroup && !formed
  // Once a courier platform is involved the ordinary send buttons go. Status 1 brings a disabled
  // one instead, status 2 none at all.
  const atCourier = is('dispatch_type', dispatchType.city) && isOn(order.city_distribution_status)
  // Neither a merchant's order nor one that a supplying shop sends out.
  const own = !order.merch && !isOn(order.is_carrier_order)
  // A count that isn't a number becomes NaN, which fails both `!buckets` being false and `buckets
  // > 0`, so such water is handled like water without buckets.
  const buckets = is('type', goodsKind.water) && water ? Number(water.bucket_count) : 0
  const refundOn = isOne(viewer.refund) && !isOn(order.is_supplier_order)

  // `main` is true unless told otherwise; refunds and cancelling pass false, since they don't move
  // the order on.
  const confirm = (title: string, confirm: OrderConfirm, main = true): OrderAction => ({
    title,
    main,
    task: { confirm },
  })
  // Returns a function, as a rule's `action` must be one; `refund` and `grouping` work the same
  // way.
  const pay = (title: string) => () =>
    confirm(title, { type: 'pay', message: '确保买家已经付款，并且与买家协商完毕确认付款', password: true })
  const send = (): OrderAction => ({
    title: '确认发货',
    main: true,
    task: page('send', {
      id,
      order_no,
      type: order.type,
      is_retry: order.city_distribution_is_sent,
      is_visul_gift: order.is_visul_gift,
    }),
  })
  // Virtual goods of a formed group meet both rules of their list. This one stands first there, so
  // that 确认发货 appears once and leads to the page for virtual goods.
  const sendVirtual = (): OrderAction => ({
    title: is('type', goodsKind.room) ? '接单' : '确认发货',
    main: true,
    task: page('send-virtual', { id, order_no, type: order.type }),
  })
  // `options` is spread last, which lets the refund of a pickup turn the password on over the
  // default here.
  const refund = (title: string, options: Partial<OrderConfirm>) => () => {
    const message = is('type', goodsKind.room) ? '确认拒绝后，订单关闭，钱款原路退回给买家' : '是否退款并关闭订单'
    return confirm(title, { type: 'refund', message, password: false, ...options }, false)
  }
  // Has a reason but no task. Its rules stand before the real refunds in their lists: an unformed
  // lucky group would otherwise match those too and get a working refund button.
  const grouping = (title: string) => () => ({ title, disabled: '正在团购中，禁止退款操作' })

  // Lone rules are independent and may show side by side: a hotel room gets both 确认接单 and 确认发货.
  // Rules that would give two competing buttons for one step belong in a nested list, the narrower
  // one first.
  const rules: (Rule | Rule[])[] = [
    {
      when: may.close && isOne(order.close_able),
      action: () => ({ title: '关闭', task: { sheet: 'close' } }),
    },
    {
      when: may.manage,
      action: () => ({ title: '备注', badge: Number(order.remark_num) || 0, task: page('remark', { id }) }),
    },
    {
      when: isOn(viewer.perms.user_perms.sortation_manage) && is('sortation_in_progress', ...sorting.unfinished),
      // The path is written out because `page` only reaches below /pages/order/.
      action: () => ({
        title: '去分拣',
        task: {
          page: '/pages/apps/sortation/ordersort/list',
          query: { order_no: order.order_no, status: order.sortation_in_progress },
        },
      }),
    },
    {
      when:
        may.price &&
        isOne(order.change_price_able) &&
        !is('order_type', orderType.presale) &&
        !is('type', goodsKind.service) &&
        !order.merch &&
        !is('create_from', createFrom.cashier) &&
        !isOn(order.is_supplier_order) &&
        !is('pay_type', payType.transfer),
      action: () => ({ title: '改价', task: page('change-price', { id }) }),
    },

    {
      when:
        may.confirmPayment &&
        payable &&
        !is('order_type', orderType.presale) &&
        !is('create_from', createFrom.cashier) &&
        isOne(viewer.confirmPay) &&
        !isOn(order.is_supplier_order),
      action: pay('确认付款'),
    },
    {
      when: may.manage && payable && is('order_type', orderType.presale) && is('deposit_is_pay', 0),
      action: pay('支付定金'),
    },
    {
      when:
        may.manage &&
        payable &&
        is('order_type', orderType.presale) &&
        is('deposit_is_pay', 1) &&
        is('balance_payment_is_pay', 0) &&
        isOne(order.can_pay_balance),
      action: pay('支付尾款'),
    },

    {
      when: may.send && sendable && is('type', goodsKind.room),
      action: () => ({ title: '确认接单', main: true, task: { ask: stayQuestion(order), send: 'receive' } }),
    },
    [
      {
        when: may.send && is('status', orderStatus.paid) && is('order_type', orderType.service),
        // Goes by the paid status and not by `send_able`, unlike the hotel order above, and sends
        // 'accept' where that one sends 'receive'.
        action: () => ({
          title: '确认接单',
          main: true,
          task: { ask: { title: '', content: '确定为其接单吗？', confirmText: '确定接单' }, send: 'accept' },
        }),
      },
      {
        when:
          may.send &&
          sendable &&
          !is('type', goodsKind.virtual, goodsKind.giftpackage, goodsKind.service) &&
          noGroup &&
          !atCourier &&
          !isOn(order.is_carrier_order),
        action: send,
      },
    ],
    { when: may.send && sendable && is('type', goodsKind.virtual) && noGroup && own, action: sendVirtual },
    [
      {
        when: may.send && sendable && is('type', goodsKind.virtual) && formed && !atCourier && own,
        action: sendVirtual,
      },
      { when: may.send && sendable && !is('type', goodsKind.giftpackage) && formed && !atCourier && own, action: send },
    ],
    {
      when: may.send && sendable && !is('type', goodsKind.giftpackage) && unformed && !atCourier && own,
      // Takes the place of the send button while the group is incomplete, so the viewer learns why
      // nothing can be sent yet.
      action: () => ({
        title: '确认发货',
        main: true,
        disabled: `${is('order_type', orderType.luckyGroup) ? '团购' : '拼团'}订单未成团`,
      }),
    },
    {
      when:
        may.send &&
        sendable &&
        is('dispatch_type', dispatchType.city) &&
        is('city_distribution_status', courierState.asked) &&
        !is('type', goodsKind.giftpackage) &&
        own,
      action: () => ({
        title: '确认发货',
        main: true,
        disabled: '第三方平台未接单，请等待第三方平台返回结果后操作',
      }),
    },

    [
      {
        when:
          may.refund &&
          is('order_type', orderType.luckyGroup) &&
          sendable &&
          unformed &&
          !atCourier &&
          !is('type', goodsKind.giftpackage) &&
          own,
        action: grouping('退款'),
      },
      {
        when:
          may.refund &&
          is('status', orderStatus.paid) &&
          !is('pay_type', payType.onDelivery) &&
          is('order_type', orderType.room) &&
          refundOn,
        action: refund('拒绝', { hasRemark: true, remarkTitle: '拒绝原因' }),
      },
      {
        when:
          may.refund &&
          (is('status', orderStatus.paid) ||
            (is('status', orderStatus.finished) && is('order_type', orderType.knowledge))) &&
          !is('pay_type', ...keepsMoney.unsent) &&
          !is('order_type', orderType.exchange) &&
          refundOn &&
          !is('type', goodsKind.giftpackage),
        action: refund('退款', { hasRemark: true, remarkTitle: '关闭原因' }),
      },
    ],

    {
      when: may.manage && isOne(order.receive_able) && is('type', goodsKind.room),
      action: () =>
        confirm('确认入住', {
          type: 'finish',
          message: '请确认买家已到店入住，入住成功后，订单变为已完成状态。',
          password: true,
        }),
    },
    [
      {
        when:
          may.refund &&
          is('type', goodsKind.giftpackage) &&
          (isOne(order.receive_able) || (is('order_type', orderType.group) && is('status', orderStatus.paid))),
        // A gift package has a sheet of its own, and the general refund rules for paid orders
        // exclude it.
        action: () => ({ title: '退款并关闭', task: { sheet: 'giftpackage' } }),
      },
      {
        when:
          may.manage &&
          receivable &&
          !is('type', goodsKind.booking, goodsKind.room, goodsKind.giftpackage, goodsKind.service) &&
          !buckets,
        action: () => {
          // With cash on delivery the buyer pays on receipt, so title and message speak of the
          // money instead of the goods.
          const title = is('pay_type', payType.onDelivery) ? '确认收款' : '确认收货'
          const message = `确保买家已经收到您的商品，并且与买家协商完毕提前${title}`
          return confirm(title, { type: 'finish', message, password: true })
        },
      },
    ],
    {
      when: may.manage && (receivable || (fetchable && noGroup)) && buckets > 0,
      // Replaces both the receipt and the pickup button, which require that there are no buckets.
      // With two buckets a city delivery reads 确认还桶并送达, a pickup 确认还桶并取货.
      action: () => ({
        title: is('dispatch_type', dispatchType.city) ? '确认还桶并送达' : '确认还桶并取货',
        main: true,
        task: { sheet: 'bucket' },
      }),
    },
    {
      when: may.manage && fetchable && !unformed && !buckets,
      action: () => {
        const title = is('type', goodsKind.virtual) ? '确认核销' : '确认自提'
        const ask = { title: '提示', content: `是否${title}?` }
        // Weighed goods need their own page, so the question only comes first there; otherwise a
        // yes sends the request directly.
        const task: OrderTask = isOn(order.has_weight_goods)
          ? { ...page('selfetch', { id, order_no, refundOrSupplement: viewer.refundOrSupplement ?? 0 }), first: ask }
          : { ask, send: 'fetch' }
        return { title, main: true, task }
      },
    },
    [
      {
        when:
          may.refund &&
          is('order_type', orderType.luckyGroup) &&
          unformed &&
          is('status', orderStatus.atCounter) &&
          fetchable &&
          isOne(viewer.refund) &&
          !is('pay_type', ...keepsMoney.atCounter),
        action: grouping('退款并关闭'),
      },
      {
        when:
          may.refund &&
          is('status', orderStatus.atCounter) &&
          !is('pay_type', ...keepsMoney.atCounter) &&
          (fetchable || is('sortation_in_progress', ...sorting.refundable)) &&
          isOne(viewer.refund) &&
          !is('order_type', orderType.water),
        action: refund('退款并关闭', { password: true }),
      },
    ],
    {
      when: may.send && is('type', goodsKind.booking) && is('status', orderStatus.sent),
      action: () => confirm('确认使用', { type: 'confirmUse', message: '已于买家协商完毕，确认使用', password: true }),
    },
    {
      when: may.close && is('type', goodsKind.water) && is('status', orderStatus.sent, orderStatus.atCounter),
      // Water's way out at the counter, where the refund rule above excludes its order type; it
      // goes by the right to close, not the one to refund.
      action: () => confirm('取消订单', { type: 'closeOrder', message: '是否取消订单', password: false }, false),
    },
  ]

  // Wrapping and flattening turns a lone rule into a list of one, so both forms go through the
  // same search. Where no rule holds, the empty array adds nothing to the result.
  return rules.flatMap(
    rule =>
      [rule]
        .flat()
        .find(one => one.when)
        ?.action() ?? [],
  )
}

/** What stands behind "更多操作"; without entries there is no such link. */
export function moreOrderActions(order: OrderRecord, viewer: OrderViewer): OrderAction[] {
  const { id, order_no } = order
  const single =
    orderRights(viewer).refund &&
    isOne(order.can_refund_once) &&
    !isCode(order.order_type, orderType.videoShop) &&
    isOne(viewer.singleRefund)
  // Comes before the list is built, so these orders lose the refund details as well, whatever
  // `single` says.
  if (isCode(order.order_type, orderType.collectionCode)) return []
  return [
    { title: '退款明细', task: page('refund-list', { id }) },
    ...(single ? [{ title: '逐一退款', task: page('refund-single', { id, order_no }) }] : []),
  ]
}
