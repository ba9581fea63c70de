import { settleType } from '@/api/merch'
import type { MerchSettings, SettleFlag } from '@/api/merch'
import type { Application } from '@/api/rights'
import { is } from '@/utils/flags'

/** The page of an application under review, or that of a merchant. */
export type Host = 'apply' | 'detail'

interface Item {
  flag: SettleFlag
  text: string
  example: string
  /** the application without which it is not there */
  app?: Application
  /** stands in the settings of a merchant who is paid by flowing balance, too */
  flows?: true
  /** only once the merchant is admitted */
  later?: true
}

/** What is taken off or added while the shop takes the buyers' money. */
const shopItems: Item[] = [
  {
    flag: 'settle_commission',
    text: '扣除分销佣金金额',
    example: '如：订单金额100元，分销佣金10元。可结算金额为90元',
    flows: true,
  },
  {
    flag: 'settle_allpeopleextend',
    text: '扣除全民推广奖励金额',
    example: '如：订单金额100元，全民推广金额10元。可结算金额为90元',
    app: 'allpeopleextend',
    flows: true,
  },
  {
    flag: 'settle_commissionpush',
    text: '扣除推N返1佣金金额',
    example: '如：订单金额100元，分销直推金额10元。可结算金额为90元',
    app: 'commissionpush',
    flows: true,
  },
  {
    flag: 'settle_teambonus',
    text: '扣除团队分红金额',
    example: '如：订单金额100元，分红金额10元。可结算金额为90元',
  },
  {
    flag: 'settle_shareholder',
    text: '扣除股东分红金额',
    example: '如：订单金额100元，分红金额10元。可结算金额为90元',
  },
  {
    flag: 'settle_regionalagency',
    text: '扣除区域代理分红金额',
    example: '如：订单金额100元，分红金额10元。可结算金额为90元',
    app: 'regionalagency',
  },
  {
    flag: 'settle_confirm_pay',
    text: '扣除后台确认付款订单金额',
    example: '如：订单金额100元，买家并未支付，子商户在后台确认付款。可结算金额为0元',
    flows: true,
  },
  {
    flag: 'settle_cash_pay',
    text: '扣除货到付款订单金额',
    example: '如：订单金额100元，买家并未支付，支付方式为货到付款。可结算金额为0元',
    flows: true,
  },
  {
    flag: 'settle_credit_reduct',
    text: '添加积分抵扣金额',
    example: '如：积分抵扣10元，订单金额100元。可结算金额110元',
    flows: true,
  },
  {
    flag: 'settle_credit_exchange',
    text: '包含积分兑换金额',
    example: '如：买家购买积分商城商品，兑换积分10元，支付金额100元。可结算金额110元',
    flows: true,
  },
  {
    flag: 'settle_balance_pay',
    text: '包含余额支付金额',
    example: '如：订单金额100元，余额支付10元。可结算金额100元',
  },
  {
    flag: 'settle_booking_fail',
    text: '不包含预约过期未退款金额',
    example: '如：买家购买2个预约商品各100元，过期未使用且未退款1个，已使用1个，则可结算金额为100元',
    later: true,
  },
  {
    flag: 'settle_video_commerce',
    text: '扣除短视频带货奖金',
    example: '如：订单金额100元，带货奖金10元。可结算金额为90元',
    app: 'videocommerce',
    later: true,
  },
  {
    flag: 'settle_agent_shop',
    text: '扣除代理小店利润金额',
    example: '如：订单金额100元，小店利润10元。可结算金额为90元',
    later: true,
  },
  {
    flag: 'settle_commissionlink',
    text: '扣除销售激励助手奖励金额',
    example: '如：订单金额100元，分红金额10元。可结算金额为90元',
    later: true,
  },
]

/** The provider splits what was paid with it by itself: these say what else can be settled. */
const splitItems: Item[] = [
  {
    flag: 'settle_credit_reduct',
    text: '积分抵扣金额',
    example: '如：订单金额100元，积分抵扣10元，微信支付90元（自动分账）。可结算金额10元',
  },
  {
    flag: 'settle_credit_exchange',
    text: '积分商城兑换积分',
    example: '如：买家购买积分商城商品，兑换积分10元，微信支付90元（自动分账）。可结算金额10元',
  },
  {
    flag: 'settle_balance_pay',
    text: '余额支付金额',
    example: '如：订单金额100元，余额支付100元。可结算金额100元',
  },
]

const merchantItems: Item[] = [
  {
    flag: 'settle_credit_reduct',
    text: '添加积分抵扣金额',
    example: '如：积分抵扣10元，订单金额100元。可结算金额110元',
  },
  {
    flag: 'settle_credit_exchange',
    text: '包含积分兑换金额',
    example: '如：买家购买积分商城商品，兑换积分10元，支付金额100元。可结算金额110元',
  },
  {
    flag: 'settle_balance_pay',
    text: '包含余额支付金额',
    example: '如：订单金额100元，余额支付10元。可结算金额100元',
  },
]

export interface SettingsContext {
  host: Host
  hasApp: (application: Application) => boolean
  /** the platform can pay merchants by flowing balance */
  flows: boolean
}

/** The deductions that count for a merchant, by who takes the buyers' money. */
export function deductions(type: MerchSettings['settle_type'], { host, hasApp, flows }: SettingsContext): Item[] {
  if (is(type, settleType.platformSplit, settleType.providerSplit)) return splitItems
  if (is(type, settleType.merchant)) return merchantItems
  const flowing = is(type, settleType.balance)
  if (!is(type, settleType.shop) && !(flowing && flows)) return []
  return shopItems.filter(
    item => (!item.app || hasApp(item.app)) && (!flowing || item.flows) && (!item.later || host === 'detail'),
  )
}
