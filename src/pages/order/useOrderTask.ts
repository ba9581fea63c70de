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
 * Does what an order's action asks for. What needs a sheet is left in `sheet`, which `shown` opens. `after` follows each
 * answer: the order was changed, or refused, since someone else has changed it.
 */
export function useOrderTask(order: () => OrderRecord, after: () => unknown) {
  const router = useRouter()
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
  const settle = changeOrder(order, after)
  const change: MakeStep = step => heard(() => settle(step))

  /** what the person was told to hand over, where the order's card may not say it */
  let told: ReturnType<typeof duesOf> | undefined
  function goodsMoved({ order: { status, order_goods } }: OrderDetailReply) {
    const dues = duesOf(order_goods)
    // an order that has moved on is refused by the server, which says how it stands
    if (!order_goods || !sameId(status, order().status)) return undefined
    if (same(dues, told) || same(dues, duesOf(order().order_goods))) return undefined
    told = dues
    const left = order_goods.filter(line => Number(unitsDue(line)) > 0)
    return `商品已变更，请交付：${left.map(line => `${line.title} x${unitsDue(line)}`).join('、')}`
  }

  const ifSeen = (send: Send) => asSeen(() => orderDetail({ id: order().id }), goodsMoved, send)

  const sends: Record<Ask['send'], Send> = {
    fetch: () =>
      ifSeen(() => sendOrAsk(resendRules.skipWxappSync, extra => orderFetch({ id: order().id, ...extra }, false))),
    receive: () =>
      sendOrAsk(resendRules.skipWxappSync, extra =>
        orderSendAll({
          id: order().id,
          order_goods_id: order().order_goods?.map(line => line.id) ?? [],
          no_express: 1,
          isCity: 0,
          ...extra,
        }),
      ),
    accept: () => orderBookeaseConfirm({ order_id: order().id }),
  }
  const asking = useAction(({ send, title }: Ask & { title: string }) => change({ name: title, send: sends[send] }), {
    ask: task => task.ask,
    success: '操作成功',
  })

  const closing = useAction(
    (remark: string) => {
      reason.value = remark
      return change({ name: '关闭订单', send: () => orderClose({ id: order().id, remark }), ends: true })
    },
    {
      success: '操作成功',
      then: () => void (reason.value = ''),
    },
  )

  async function start(action: OrderAction) {
    const { disabled, task } = action
    if (disabled) await showModal({ title: '提示', content: disabled, showCancel: false })
    else if (task && 'page' in task) {
      if (!task.first || (await showModal(task.first)).confirm)
        await router.push({ path: task.page, query: task.query })
    } else if (task && 'ask' in task) await asking.run({ ...task, title: action.title })
    else if (task) {
      if ('sheet' in task && task.sheet === 'giftpackage') {
        const reply = await withLoading(orderGiftpackageCloseConfirm({ order_id: order().id }))
        if (reply.error !== 0) return
        giftpackage.value = reply
      }
      sheet.value = action
      shown.value = true
    }
  }

  return {
    start,
    busy: asking.busy,
    sheet,
    shown,
    change,
    handOver: (send: Send) => heard(() => ifSeen(send)),
    close: closing.run,
    reason,
    giftpackage,
  }
}
