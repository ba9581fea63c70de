/*
 * Takes a bucket deposit from the application to the refund. An application starts at status 0, is
 * approved to 1, goes to 4 when the buckets are collected, and ends at 2 or 3; it can be refused
 * with -1 from 0 or 1. Each route first fetches the refund through the visible orders and checks
 * its status, so a step can't be repeated or skipped. The money is booked on the water order, and
 * for type 0 also on the member's balance. New applications come from applyForDeposit, which the
 * seed uses as well.
 */
import {
  deliverwaterDispose,
  deliverwaterRefundDetail,
  deliverwaterRefundList,
  deliverwaterRetrieveBucket,
} from '../../src/api/deposit'
import type { DepositRefundRecord } from '../../src/api/deposit'
import { goodsKind } from '../../src/api/order-codes'
import { changePurse } from '../member/ledger'
import type { Member } from '../member/member'
import { enterOrder } from '../order/books'
import { createLine, finishOrder, payOrder, placeOrder } from '../order/order'
import type { Order } from '../order/order'
import { noteBack } from '../order/refund-money'
import { cents, createRandom, money, moment } from '../random'
import { answers, find, number, refuse, rows, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'

/** A member wants the deposit back that was paid with an order of water. */
export interface DepositRefund extends Omit<DepositRefundRecord, 'status' | 'member' | 'bucket'> {
  id: number
  /**
   * 0 applied, 1 approved, 4 buckets collected, 2 paid, 3 settled without a booking to the
   * balance, -1 refused.
   */
  status: string
  /**
   * The shop's own order object: it decides who sees the refund, and the money given back is noted
   * on it.
   */
  order: Order
  member: Member
  /**
   * The most buckets that collect accepts; apply_price limits the amount in the same way.
   */
  bucket_count: number
  apply_price: string
}

declare module '../shop' {
  interface Shop {
    /** newest first */
    depositRefunds: DepositRefund[]
  }
}

/**
 * The deposit for one bucket, so an application for 10 buckets asks for 300.
 */
const price = 30
const hour = 3600000

/** Has a member who keeps so many buckets give them back, and ask for their deposit. */
export function applyForDeposit(
  shop: Shop,
  member: Member,
  bucket_count: number,
  { type = '0', applied = Date.now(), maker = shop }: { type?: string; applied?: number; maker?: Shop } = {},
): DepositRefund {
  // The shop must have goods of this kind, as the order line is made from the first one found.
  const water = shop.goods.find(goods => goods.type === goodsKind.waterTicket)!
  // Dates the water order ten days before the application and finishes it five hours after its
  // purchase, so the deposit belongs to an order that is already paid and finished.
  const bought = applied - 240 * hour
  // The maker supplies ids and random values, while the finished order and the refund are entered
  // in the shop. The two are the same unless the caller passes another maker.
  const order = placeOrder(
    maker,
    [createLine(maker, water, bucket_count)],
    {
      type: '21',
      order_type: '35',
      dispatch_type: 3,
      member_id: member.id,
      member_nickname: member.nickname,
      buyer_name: member.realname,
      buyer_mobile: member.mobile,
      address_info: { ...member.address },
      deliver_water: {
        sale_type: 'online',
        bucket: { title: '18.9L 水桶', price: money(price), thumb: 'demo/goods-14.svg' },
        member_need_bucket: bucket_count,
        deliver_water_bucket_price: money(bucket_count * price),
        need_layer: 0,
        layer_floor: 0,
        deliver_water_layer_price: '0.00',
        bucket_count: 0,
      },
    },
    bought,
  )
  payOrder(order, '10', bought)
  finishOrder(order, bought + 5 * hour)
  enterOrder(shop, order)

  const { province, city, area, detail, lat, lng } = member.address
  const refund: DepositRefund = {
    id: maker.nextId(),
    status: '0',
    type,
    order,
    member,
    bucket_count,
    apply_price: money(bucket_count * price),
    ...(['2', '3'].includes(type) && { realname: member.realname }),
    ...(type === '2' && { alipay: member.mobile }),
    ...(type === '3' && { bank_name: '江南银行杭州滨江支行', bank_card: `6222 0219 0045 ${member.mobile.slice(-4)}` }),
    address_detail: [province, city, area, detail].join(''),
    address_name: member.realname,
    address_mobile: member.mobile,
    address_lat: String(lat),
    address_lng: String(lng),
    apply_time: moment(applied),
  }
  // Goes to the front, so callers that add several have to begin with the oldest.
  shop.depositRefunds.unshift(refund)
  return refund
}

/**
 * Takes the order and the member out of the reply and sends just the bucket and three member
 * fields in their place; realname becomes realName.
 */
function record({ order, member, ...refund }: DepositRefund): DepositRefundRecord {
  const { nickname, realname, mobile } = member
  return { ...refund, bucket: order.deliver_water!.bucket, member: { nickname, realName: realname, mobile } }
}

/** A store answers for the orders that it has delivered. */
function refundsOf({ shop, orders }: Call) {
  const seen = new Set(orders)
  return shop.depositRefunds.filter(({ order }) => seen.has(order))
}

/**
 * The status check is what keeps a deposit from being paid twice: once it is 2 or 3, no step
 * accepts it any more.
 */
function refundThatIs(call: Call, ...states: string[]) {
  const refund = find(refundsOf(call), call.query.id, '退款申请不存在')
  if (!states.includes(refund.status)) refuse('申请状态已变更，请刷新后再操作')
  return refund
}

/** The deposit was paid with the order's water. */
const noteDeposit = ({ order, final_price }: DepositRefund) =>
  noteBack(order, order.order_goods[0]!, cents(text(final_price)))

/** To the balance the money flows at once; other payees get it by their own ways. */
function pay(shop: Shop, refund: DepositRefund, by: string) {
  const { member, type, final_price } = refund
  // the shop's own purse and the WeChat wallet go with the member
  if (['0', '1'].includes(text(type)) && !shop.members.includes(member)) refuse('会员已被删除，请线下打款后手动处理')
  // Comes after the member check, so a refusal leaves no entry on the order.
  noteDeposit(refund)
  // Only type 0 is booked to the balance, and an amount of zero makes no ledger entry.
  if (type === '0' && number(final_price)) changePurse(shop, member, 'balance', final_price, { kind: 'deposit', by })
}

/**
 * Gives the fields to merge into the refund. A step that refuses does so before its result is
 * merged, so the status stays as it was.
 */
type Step = (refund: DepositRefund, call: Call) => object

/** What each target status needs, and what comes with it. */
const disposals: Record<string, { from: string[]; step: Step }> = {
  1: { from: ['0'], step: () => ({ check_time: moment() }) },
  '-1': {
    from: ['0', '1'],
    // The reason is measured without outer blanks and must have 1 to 255 characters.
    step(_, { query }) {
      const deny_remark = text(query.deny_remark).trim()
      if (!deny_remark) refuse('请输入拒绝原因')
      if (deny_remark.length > 255) refuse('拒绝原因最多255字')
      return { deny_remark, refuse_time: moment() }
    },
  },
  2: {
    from: ['4'],
    step(refund, { shop, account }) {
      pay(shop, refund, account.username)
      return { pay_time: moment() }
    },
  },
  3: {
    from: ['4'],
    // Notes the money on the order but leaves the balance alone and doesn't ask whether the member
    // still exists. This is the way left when status 2 is refused for a deleted member.
    step(refund) {
      noteDeposit(refund)
      return { pay_time: moment() }
    },
  },
}

/**
 * Checks everything before the one assignment, so a refused call changes nothing. The count may be
 * 0 but not above the number applied for.
 */
function collect(refund: DepositRefund, { final_bucket_count, final_price, ...notes }: Record<string, unknown>) {
  const count = number(final_bucket_count)
  if (!Number.isInteger(count) || count < 0 || count > refund.bucket_count) refuse('实际取桶数的数量不得大于申请数')
  const amount = text(final_price)
  // Accepts 240, 240.5 and 240.55; an empty text, a sign or a third decimal is refused.
  if (!/^\d+(\.\d{1,2})?$/.test(amount)) refuse('退款金额不正确')
  // Compares in cents, so 300.01 against 300.00 is too much while an equal amount passes.
  if (cents(amount) > cents(refund.apply_price)) refuse('退款金额不能大于申请金额')
  const thumbs = notes.retrieve_bucket_thumbs
  Object.assign(refund, {
    status: '4',
    final_bucket_count: count,
    final_price: money(Number(amount)),
    retrieve_bucket_describe: text(notes.retrieve_bucket_describe),
    retrieve_bucket_thumbs: Array.isArray(thumbs) ? thumbs : [],
    retrieve_bucket_time: moment(),
  })
}

/**
 * One application in each state, and some more that wait. None went to a balance: the members’ ledgers have no entry for it.
 */
function seedRefunds(shop: Shop) {
  let id = shop.id * 10000 - 5000
  // A shallow copy that shares the shop's lists but has its own random source and ids, so what is
  // made with it doesn't use up the shop's. For shop 101 the ids start at 1005001.
  const maker = { ...shop, random: createRandom(shop.id + 16), nextId: () => ++id }
  const states = ['2', '-1', '3', '4', '1', '4', '0', '1', '0', '0', '0']
  states.forEach((status, at) => {
    // The eleven applications run from 99 hours ago to 9 hours ago, oldest first. The latest step
    // is set 5 hours after applying, so no time lies in the future.
    const applied = Date.now() - (states.length - at) * 9 * hour
    const count = 1 + ((at * 3) % 10)
    // Reaches up to index 40, so the shop needs at least 41 members.
    const member = shop.members[10 + at * 3]!
    const refund = applyForDeposit(shop, member, count, { type: String((at + 1) % 4), applied, maker })
    const later = (hours: number) => moment(applied + hours * hour)
    refund.status = status
    if (status === '0') return
    if (status === '-1')
      return Object.assign(refund, { refuse_time: later(1), deny_remark: '空桶不是本店的，请联系原商家退还' })
    refund.check_time = later(1)
    if (status === '1') return
    // Up to two buckets are missing, but at least one comes back. The third application has 7 and
    // returns 5, so 150 is refunded and a remark explains the gap.
    const back = Math.max(1, count - (at % 3))
    collect(refund, {
      final_bucket_count: back,
      final_price: money(back * price),
      retrieve_bucket_describe: back < count ? '有破损，不退押金' : '',
      retrieve_bucket_thumbs: ['demo/goods-14.svg'],
    })
    // collect has just set status 4 and the present time, so both are overwritten with the seeded
    // values.
    Object.assign(refund, { status, retrieve_bucket_time: later(4), ...(status !== '4' && { pay_time: later(5) }) })
    // Calls noteDeposit directly instead of pay, which keeps the seeded refunds out of the
    // balances.
    if (status !== '4') noteDeposit(refund)
  })
}

export const deposits: Area = {
  seed(shop, size) {
    shop.depositRefunds = []
    if (size === 'large' && shop.apps.deliverwater) seedRefunds(shop)
  },

  routes: [
    answers(deliverwaterRefundList, call => {
      const { query } = call
      const status = text(query.status)
      const wanted = text(query.merch_keywords).trim()
      // Asking for 2 also finds 3, so both ways of settling appear together. An empty status finds
      // every state.
      const states = status === '2' ? ['2', '3'] : [status]
      const found = refundsOf(call).filter(
        ({ status: is, member: { nickname, mobile, id } }) =>
          (!status || states.includes(is)) &&
          (!wanted || [nickname, mobile, text(id)].some(one => one.includes(wanted))),
      )
      const page = rows(found, query)
      return { ...page, list: page.list.map(record) }
    }),

    answers(deliverwaterRefundDetail, call => ({
      data: record(find(refundsOf(call), call.query.id, '退款申请不存在')),
    })),

    answers(deliverwaterDispose, call => {
      const status = text(call.query.status)
      // Looks for an own key, so inherited names such as constructor are refused like unknown
      // statuses.
      const { from, step } = (Object.hasOwn(disposals, status) && disposals[status]) || refuse('操作类型不正确')
      const refund = refundThatIs(call, ...from)
      // The step runs first and the status is written with its result, so a refused payment leaves
      // the refund at 4.
      Object.assign(refund, step(refund, call), { status })
    }),

    answers(deliverwaterRetrieveBucket, call => collect(refundThatIs(call, '1'), call.query)),
  ],
}
