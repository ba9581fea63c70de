/*
 * Sells the member bound to the till what is no goods: balance, points and member cards. A balance
 * recharge and a card each open a payment whose check can still refuse and whose book changes the
 * member and records the taking for the shift. Points are credited at once, without a payment.
 * Amounts are cents in payments and takings, but yuan in the purse, hence the divisions by 100.
 */
import {
  balanceCancel,
  getBalance,
  getMemberCardInfo,
  getMemberCardPay,
  memberCardCancel,
  memberCardCreateOrder,
  rechargeBalance,
  rechargeCredit,
} from '../../src/api/cashier'
import type { CashierCardInfo, PaySetting, RechargeRewardRule } from '../../src/api/cashier'
import { giveCoupon } from '../member/coupons'
import { changePurse } from '../member/ledger'
import type { LedgerKind } from '../member/ledger'
import type { Member } from '../member/member'
import { cents, daysAgo, money } from '../random'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import { cancelPayment, openPayment, paymentOf } from './payments'
import { paySetting } from './settlement'
import { takeMoney } from './shifts'
import type { CounterPayment } from './shifts'
import { memberOf, tillOf } from './till'

const gone = '会员不存在或已被删除'
/**
 * Without a member at the till the request ends here, so callers can rely on having one.
 */
const memberAt = (call: Call): Member => memberOf(call.shop, tillOf(call)) ?? refuse('请先选择会员')

const rules: RechargeRewardRule[] = [
  { single_rechage: '100', rules: { credit: 50 } },
  { single_rechage: '500', rules: { credit: 300, balance: '20.00', coupon: [{ type: '0', amount: '20.00' }] } },
]
const levelRules: RechargeRewardRule[] = [{ single_rechage: '300', rules: { credit: 100 } }]

/**
 * The last rule that fits wins, so a list has to ascend by its yuan threshold. Tiers don't add up:
 * 600 yuan is 60000 cents and earns the 500 tier alone, and below the first threshold the result
 * is undefined.
 */
const reached = (list: RechargeRewardRule[], amount: number) =>
  list.findLast(({ single_rechage }) => number(single_rechage) * 100 <= amount)?.rules

/**
 * The ledger's name for each way to pay. The type asks for an entry for balance too, though a
 * recharge refuses to be paid that way.
 */
const recharged: Record<CounterPayment, LedgerKind> = {
  wechat: 'wechat',
  ali: 'alipay',
  cash: 'manual',
  other: 'manual',
  balance: 'manual',
}

/** What a recharge brings the member beside its amount. */
function reward(shop: Shop, member: Member, amount: number, by: string) {
  const gift = { kind: 'gift', by, remark: '充值奖励' } as const
  // The two lists are judged apart and both may give: 300 yuan earns 50 points from the first and
  // 100 from the second.
  for (const earned of [reached(rules, amount), reached(levelRules, amount)]) {
    if (number(earned?.credit)) changePurse(shop, member, 'credit', earned!.credit, gift)
    if (number(earned?.balance)) changePurse(shop, member, 'balance', earned!.balance, gift)
    if (earned?.coupon) giveCoupon(shop, member.id, shop.couponStock[0]!, { from_text: '充值赠送' })
  }
}

/** A card as it is held: until its last day, or for good. */
function cardInfo(shop: Shop, member: Member): CashierCardInfo {
  // A member without a card is shown the shop's first one, as the offer to buy.
  const card = find(shop.memberCards, member.card?.card_id ?? shop.memberCards[0]!.id)
  return {
    id: card.id,
    name: card.name,
    description: '全场会员价，生日双倍积分',
    has_card: member.card ? 1 : 0,
    is_forever: member.card && !member.card.end_time ? 1 : 0,
    time: member.card?.end_time ?? '',
    options: card.option.map(({ id, price, days }, index) => ({
      id,
      price: text(price),
      name: days ? `${days}天` : '永久',
      first_price: index ? '' : '9.90',
    })),
  }
}

/**
 * The explicit undefined overrides the spread value, so the member's code is not offered for
 * recharges and cards.
 */
const balanceOff: PaySetting = { ...paySetting, member_code: undefined }

/** What the counter does for the member that is bound to it: money, points and cards. */
export const memberServices: Area = {
  routes: [
    answers(getBalance, () => ({
      data: { payment: balanceOff, activity_rules: rules, member_level_recharge: levelRules },
    })),

    answers(rechargeBalance, call => {
      const { shop, store, account, query } = call
      const member = memberAt(call)
      const amount = cents(text(query.balance))
      // The pattern refuses signs, exponents and a third decimal; the amount check is still needed
      // for 0 and 0.00, which match it.
      if (!/^\d+(\.\d{1,2})?$/.test(text(query.balance)) || amount <= 0) refuse('请输入正确的充值金额')
      const { id } = openPayment(call, {
        type: 'recharge',
        due: amount,
        check(by) {
          if (by === 'balance') refuse('余额充值不能使用余额支付')
          // Looks the member up again, as they may have been deleted since the payment was opened.
          find(shop.members, member.id, gone)
        },
        book(by) {
          const how = { kind: recharged[by], by: account.username, remark: '收银台充值' }
          changePurse(shop, member, 'balance', amount / 100, how)
          takeMoney(shop, { uid: account.uid, store_id: store?.id ?? 0, kind: 'recharge', by, amount })
          // Comes after the taking and adds none itself: gifts reach the purse but don't count as
          // money received in the shift.
          reward(shop, member, amount, account.username)
        },
      })
      return { data: { id, pay_price: money(amount / 100) } }
    }),

    answers(balanceCancel, call => cancelPayment(paymentOf(call, 'recharge'))),

    answers(rechargeCredit, call => {
      const { shop, account, query } = call
      const credit = text(query.credit)
      const member = memberAt(call)
      // Whole points from 1 up, without leading zeros; this also keeps a negative entry from
      // taking points away.
      if (!/^[1-9]\d*$/.test(credit)) refuse('请输入正确的积分数量')
      changePurse(shop, member, 'credit', credit, { kind: 'manual', by: account.username, remark: '收银台充值' })
    }),

    answers(getMemberCardInfo, call => ({ data: cardInfo(call.shop, memberAt(call)) })),
    answers(getMemberCardPay, () => ({ data: { payment: { ...balanceOff, balance: { type: '1', rate: '0' } } } })),

    answers(memberCardCreateOrder, call => {
      const { shop, store, account, query } = call
      const member = memberAt(call)
      const info = cardInfo(shop, member)
      if (info.has_card) refuse('该会员已开通会员卡')
      const card = find(shop.memberCards, query.card_id, '会员卡不存在')
      const option = find(info.options, query.card_option, '请选择规格')
      // The options of cardInfo carry no days, so the term is read from the card itself.
      const { days } = find(card.option, option.id)
      // The introductory price goes first where there is one: the first option costs 9.90, thus
      // 990 cents, whatever its regular price.
      const due = cents(option.first_price || option.price)
      const { id } = openPayment(call, {
        type: 'card',
        due,
        // The test above ran when the order was made. A second open payment may have brought the
        // member a card since, which book would overwrite.
        check: () => find(shop.members, member.id, gone).card && refuse('该会员已开通会员卡'),
        book(by) {
          if (by === 'balance') changePurse(shop, member, 'balance', -due / 100, { kind: 'pay', remark: card.name })
          // A negative count of days ago lies ahead, and the card lasts to the end of that day.
          // Without days the end stays empty, which cardInfo reads as forever.
          const end_time = days ? `${daysAgo(-days)} 23:59:59` : ''
          member.card = { card_id: Number(card.id), option_id: Number(option.id), end_time }
          takeMoney(shop, { uid: account.uid, store_id: store?.id ?? 0, kind: 'card', by, amount: due })
        },
      })
      return { data: { id, pay_price: money(due / 100) } }
    }),

    answers(memberCardCancel, call => cancelPayment(paymentOf(call, 'card'))),
  ],
}
