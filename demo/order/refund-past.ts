/*
 * Turns a table of short stories into order kinds, each with an after-sale case that has already
 * come to a certain state. A story says what order it needs, what the buyer asks for and which
 * moves follow; the hook at the end opens the case on that order and plays the moves in turn.
 * Their sequence matters, since several of the functions behind them go by the status that the
 * move before has left.
 */
import type { Kind } from './past'
import { buyerMoves, deny, invite, openCase, refund, reship, withdraw } from './refund-case'
import type { AfterSale, Wish } from './refund-case'
import type { Shop } from '../shop'

type Move = (one: AfterSale, when: number, shop: Shop) => void

interface Story extends Wish, Pick<Kind, 'goods' | 'pay_type'> {
  stage: Kind['stages'][number]
  moves?: Move[]
  change?: Kind['change']
  gone?: boolean
}

/**
 * A case can be denied only in status 0 or 4, so this comes first in a story or right after the
 * buyer has sent the goods back.
 */
const refuseIt: Move = (one, when) => deny(one, '商品完好，不符合售后条件', when)
const takeBack: Move = (one, when) => withdraw(one, when)
const agree: Move = (one, when) => invite(one, '浙江省杭州市滨江区江南大道 228 号 售后仓', when)
/**
 * Its effect depends on the status: from 3 the goods go back, from 5 the new ones arrive. So
 * agree, buyer, send, buyer takes an exchange through 0, 3, 4, 5 and 1.
 */
const buyer: Move = (one, when, shop) => buyerMoves(shop, one, when)
const send: Move = (one, when) => reship(one, '云雀快递', `YQ${one.id}`, when)
/**
 * Without an amount the refund is the full apply_price, which is refused for a case with a
 * service_price above zero.
 */
const pay: Move = (one, when, shop) => refund(shop, one, undefined, when)
/** A refund that the payment service has not carried out yet. */
const begin: Move = one => void Object.assign(one, { status: '3', step: '2', step2_time: one.step1_time })

const broken = {
  reason: '商品破损',
  content: '收到时外包装破损，商品有裂痕',
  images: ['demo/goods-8.svg', 'demo/goods-11.svg'],
}
const late = { reason: '不想要了', content: '还没发货的话请尽快退款' }
const wrong = { reason: '发错商品', content: '规格和下单的不一样，想换一件', images: ['demo/goods-9.svg'] }

/** A case in each state that it can be in, and those with rules of their own. */
const stories: Story[] = [
  { stage: 'paid', type: '1', ...late },
  { stage: 'paid', type: '1', moves: [refuseIt] },
  { stage: 'paid', type: '1', moves: [takeBack] },
  { stage: 'paid', type: '1', moves: [begin] },
  { stage: 'finished', type: '1', moves: [pay], freight: true, change: { dispatch_price: '5.00' }, ...broken },
  { stage: 'paid', type: '1', whole: true, change: { dispatch_price: '8.00' }, ...late },
  { stage: 'paid', type: '1', gone: true, ...late },
  { stage: 'sent', type: '2', ...broken },
  { stage: 'sent', type: '2', moves: [refuseIt], ...broken },
  { stage: 'sent', type: '2', moves: [takeBack] },
  { stage: 'sent', type: '2', moves: [agree], ...broken },
  { stage: 'finished', type: '2', moves: [agree, buyer], ...broken },
  { stage: 'finished', type: '2', moves: [agree, buyer, refuseIt] },
  { stage: 'finished', type: '2', moves: [agree, buyer, pay], ...broken },
  { stage: 'sent', type: '3', ...wrong },
  { stage: 'sent', type: '3', moves: [refuseIt] },
  { stage: 'sent', type: '3', moves: [takeBack] },
  { stage: 'finished', type: '3', moves: [agree], ...wrong },
  { stage: 'finished', type: '3', moves: [agree, buyer], ...wrong },
  { stage: 'finished', type: '3', moves: [agree, buyer, send], ...wrong },
  { stage: 'finished', type: '3', moves: [agree, buyer, send, buyer], ...wrong },

  { stage: 'sent', type: '2', pay_type: '3', ...broken },
  { stage: 'finished', type: '2', moves: [agree, buyer], change: { is_carrier_order: 1 }, ...broken },
  { stage: 'finished', type: '3', change: { is_carrier_order: 1 }, ...wrong },
  { stage: 'paid', type: '1', change: { order_type: '30' }, ...late },
  { stage: 'paid', type: '1', change: { order_type: '5', deposit_is_pay: 1, balance_payment_is_pay: 1 }, ...late },
  { stage: 'paid', type: '1', goods: 13, change: { type: '13', giftpackage_order: { time_type: 0, list: [] } } },
]

export const afterSaleKinds: Kind[] = stories.map(
  ({ stage, goods, pay_type, change = {}, moves = [], gone, ...wish }) => ({
    stages: [stage],
    goods,
    pay_type,
    change,
    then(order, shop) {
      const last = new Date((order.finish_time || order.send_time || order.pay_time).replace(' ', 'T')).getTime()
      // No move lies in the future: if the order finished 30 hours ago, the case opens 28 hours
      // ago, its first move falls 10 hours ago and later ones take the present time.
      const after = (hours: number) => Math.min(Date.now(), last + hours * 3600000)
      const one = openCase(shop, order, wish, after(2))
      if (gone) one.goods_gone = true
      moves.forEach((move, index) => move(one, after(20 * (index + 1)), shop))
    },
  }),
)
