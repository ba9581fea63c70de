import type { MessageSubject } from '@/api/message'
import { getGlobalStore } from '@/store'
import { isOn } from '@/utils/flags'
import { goodsPage } from '@/utils/open-goods'
import type { Target } from '@/utils/router'

/** The page where the matter of a message is handled; none for a plain text, or for what the person may not handle. */
export function pageOf(subject?: MessageSubject): Target | undefined {
  switch (subject?.type) {
    case 'goods':
      return goodsPage(subject.goods_id)
    case 'order':
      return { path: '/pages/order/detail', query: { id: subject.order_id } }
    case 'customer':
      // in a store nobody can answer: its members write to the shop
      if (isOn(getGlobalStore().isMultistore)) return undefined
      return { path: '/pages/apps/customer/chat', query: { id: subject.session_id } }
  }
  return undefined
}
