import { checkPassword } from '../order/op'
import { moment } from '../random'
import { find, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Promoter } from './member'

declare module './member' {
  interface Promoter {
    /** why the application was refused, or the status ended */
    cause?: string
  }
}

function promoterOf({ shop, query }: Call, ...statuses: number[]): Promoter {
  const { promoter } = find(shop.members, query.member_id, '会员不存在')
  return promoter && statuses.includes(promoter.status) ? promoter : refuse('该会员的推广员状态已变更，请刷新后查看')
}

/** How a member becomes one who brings merchants, and stops being one. */
export const promoters: Area = {
  routes: {
    'POST /shop/apps/merch/manage/promoter/change-status': call => {
      const status = number(call.query.status)
      const promoter = promoterOf(call, 0)
      if (status === 1) return void Object.assign(promoter, { status, become_time: moment() })
      if (status !== -1) refuse('审核状态不正确')
      Object.assign(promoter, { status, cause: text(call.query.refuse_cause).trim() || refuse('请填写拒绝原因') })
    },

    'POST /shop/apps/merch/manage/promoter/relieve-promoter': call => {
      const promoter = promoterOf(call, 1)
      checkPassword(call)
      Object.assign(promoter, { status: -1, cause: text(call.query.relieve_cause).trim() || refuse('请填写解除原因') })
    },
  },
}
