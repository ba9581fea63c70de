import { ref, shallowRef } from 'vue'
import type { Reply } from '@/api/endpoint'
import {
  orderBookeaseConfirm,
  orderClose,
  orderDetail,
  orderFetch,
  orderGiftpackageCloseConfirm,
  orderSendAll,
} from '@/api/order'
import type { GiftpackageCount, OrderGoodsLine, OrderRecord } from '@/api/order'
import type { OrderDetailReply } from '@/api/order-detail'
import { useAction } from '@/composables/useAction'
import type { ModalOptions } from '@/platform/feedback'
import { byId, same } from '@/utils/changes'
import { showModal, withLoading } from '@/utils/feedback'
import { sameId } from '@/utils/flags'
import { resendRules, sendOrAsk } from '@/utils/resend'
import { useRouter } from '@/utils/router'
import { asSeen } from '@/utils/seen'
import { unitsDue } from '@/utils/weighed'
import type { OrderAction, OrderTask } from './actions'
import { changeOrder } from './outcome'
import type { MakeStep } from './outcome'

type Send = () => Promise<Reply<object>>
type Ask = Extract<OrderTask, { ask: object }>

const duesOf = (lines: OrderGoodsLine[] = []) => byId(lines, unitsDue)

/**
 * Does what an order's action asks for. All orders of a page have one of these, so that an open sheet stays where it is
 * while their list moves. What needs a sheet is left in `sheet`, which `shown` opens. `after` follows each answer: the
 * order was changed, or refused, since someone else has changed it.
 */
export function useOrderTask(after: () => unknown) {
  const router = useRouter()
  /** as it stood at the tap, or in the text that told of a change since */
  const order = shallowRef<OrderRecord>()
  const sheet = shallowRef<OrderAction>()
  const shown = ref(false)
  const giftpackage = shallowRef<GiftpackageCount>()
  /** a reason that the server refused is there again when the sheet opens */
  const reason = ref('')

  async function heard(send: Send) {
    const reply = await send()
    if (reply.error !== undefined) after()
    return reply
  }
  const settle = changeOrder(() => order.value!, after)
  const change: MakeStep = step => heard(() => settle(step))

  /** what the person was told to hand over, where the order's card may not say it */
  let told: ReturnType<typeof duesOf> | undefined
  function ifSeen({ id, status, order_goods: known }: OrderRecord, send: Send) {
    function goodsMoved({ order: now }: OrderDetailReply) {
      const dues = duesOf(now.order_goods)
      // an order that has moved on is refused by the server, which says how it stands
      if (!now.order_goods || !sameId(now.status, status)) return undefined
      if (same(dues, told) || same(dues, duesOf(known))) return undefined
      told = dues
      const left = now.order_goods.filter(line => Number(unitsDue(line)) > 0)
      return `商品已变更，请交付：${left.map(line => `${line.title} x${unitsDue(line)}`).join('、')}`
    }
    return asSeen(() => orderDetail({ id }), goodsMoved, send)
  }

  const sends: Record<Ask['send'], (of: OrderRecord) => Promise<Reply<object>>> = {
    fetch: of =>
      ifSeen(of, () => sendOrAsk(resendRules.skipWxappSync, extra => orderFetch({ id: of.id, ...extra }, false))),
    receive: ({ id, order_goods = [] }) =>
      sendOrAsk(resendRules.skipWxappSync, extra =>
        orderSendAll({ id, order_goods_id: order_goods.map(line => line.id), no_express: 1, isCity: 0, ...extra }),
      ),
    accept: ({ id }) => orderBookeaseConfirm({ order_id: id }),
  }
  /** A list has several orders of which the same could be asked. */
  const named = (ask: ModalOptions) => ({
    ...ask,
    content: [ask.content, `订单 ${order.value!.order_no}`].filter(Boolean).join('\n'),
  })
  const asking = useAction(
    ({ send, title }: Ask & { title: string }) => change({ name: title, send: () => sends[send](order.value!) }),
    {
      ask: ({ ask }) => named(ask),
      success: '操作成功',
    },
  )

  const closing = useAction(
    (remark: string) => {
      reason.value = remark
      const { id } = order.value!
      return change({ name: '关闭订单', send: () => orderClose({ id, remark }), ends: true })
    },
    {
      success: '操作成功',
      then: () => void (reason.value = ''),
    },
  )

  async function start(of: OrderRecord, action: OrderAction) {
    const { disabled, task } = action
    if (asking.busy.value) return
    if (!sameId(of.id, order.value?.id)) reason.value = ''
    order.value = of
    if (disabled) await showModal({ title: '提示', content: disabled, showCancel: false })
    else if (task && 'page' in task) {
      if (!task.first || (await showModal(named(task.first))).confirm)
        await router.push({ path: task.page, query: task.query })
    } else if (task && 'ask' in task) await asking.run({ ...task, title: action.title })
    else if (task) {
      if ('sheet' in task && task.sheet === 'giftpackage') {
        const reply = await withLoading(orderGiftpackageCloseConfirm({ order_id: of.id }))
        if (reply.error !== 0) return
        giftpackage.value = reply
      }
      sheet.value = action
      shown.value = true
    }
  }

  /** Someone else may have done what an open sheet asks about: the order's card tells what it allows by now. */
  function heed({ id }: OrderRecord, actions: OrderAction[]) {
    if (sameId(id, order.value?.id) && !actions.some(({ title }) => title === sheet.value?.title)) shown.value = false
  }

  return {
    order,
    sheet,
    shown,
    giftpackage,
    reason,
    start,
    heed,
    after,
    change,
    handOver: (of: OrderRecord, send: Send) => heard(() => ifSeen(of, send)),
    close: closing.run,
  }
}

export type OrderTasks = ReturnType<typeof useOrderTask>
