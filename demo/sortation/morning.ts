import { dispatchType } from '../../src/api/order-codes'
import { enterOrder } from '../order/books'
import { allow, createLine, payOrder, placeOrder } from '../order/order'
import type { Order } from '../order/order'
import { createRandom, day } from '../random'
import type { Area } from '../routes'
import type { Shop } from '../shop'
import { stage } from './lines'

/** Orders of last night that are picked this morning: a few customers with several each, in all ways of delivery. */
export function placeMorning(shop: Shop, count: number, maker = shop): Order[] {
  const { random } = maker
  const wares = shop.goods.filter(({ type, merch, status }) => [1, 18].includes(type) && !merch && status === 1)
  const customers = shop.members.slice(0, Math.max(2, Math.ceil(count / 4)))
  return Array.from({ length: count }, (_, at) => {
    const member = customers[at % customers.length]!
    const dispatch_type = [2, 1, 3, 2][at % 4]!
    const first = random.int(0, wares.length - 1)
    const chosen = Array.from({ length: 2 + (at % 3) }, (_, next) => wares[(first + next) % wares.length]!)
    const order = placeOrder(
      maker,
      chosen.map(goods => createLine(maker, goods, random.int(1, 4))),
      {
        dispatch_type,
        member_id: member.id,
        member_nickname: member.nickname,
        buyer_name: member.realname,
        buyer_mobile: member.mobile,
        ...(dispatch_type !== dispatchType.pickup && { address_info: { ...member.address } }),
        // every second pickup order waits at a store, the others at the shop's own points
        store_id:
          dispatch_type === dispatchType.pickup && at % 8 < 4 ? (shop.stores[at % shop.stores.length]?.id ?? 0) : 0,
        self_pickup_id: 1 + (at % 3 ? 0 : 1),
        order_type: dispatch_type === dispatchType.pickup && at % 8 >= 4 ? '6' : '0',
        expect_send_time: dispatch_type === dispatchType.express ? '' : `${day()} ${10 + (at % 8)}:00:00`,
        sortation_in_progress: stage.waiting,
      },
      Date.now() - (count - at) * 60000,
    )
    payOrder(order, '10', Date.now() - (count - at) * 60000 + 20000)
    allow(order)
    return enterOrder(shop, order)
  })
}

/** Small shops have their orders placed by whoever needs them. */
export const morning: Area = {
  seed(shop, size) {
    if (size !== 'large' || !shop.apps.sortation || !shop.stores.length) return
    // beside the shop's own numbers and chances, which stay as they are without these orders
    let id = shop.id * 10000 - 9000
    placeMorning(shop, 40, { ...shop, random: createRandom(shop.id + 15), nextId: () => ++id })
  },
}
