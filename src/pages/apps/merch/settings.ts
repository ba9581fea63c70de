import { settle_type, settleType } from '@/api/merch'
import type { MerchHideInfo, MerchRecord, MerchSettings, SettleFlag } from '@/api/merch'
import { cellOf, numberFault } from '@/components/base/cells'
import type { AnyCell, CellList } from '@/components/base/cells'
import { deepClone } from '@/utils'
import { choicesOf, labelOf } from '@/utils/codes'
import { is, isOn, isOne } from '@/utils/flags'
import { readList } from './person'

/** The page of an application under review, or that of a merchant. */
export type Host = 'apply' | 'detail'

const hideTypes = ['展示全部信息', '隐藏全部信息', '隐藏部分信息']
const ownSettings = ['系统默认', '自定义']

const parts = {
  info: '商户简介',
  address: '商户地址',
  phone: '客服电话',
  license: '营业执照',
  brand: '品牌信息',
  certificate: '证照',
  time: '入驻时间',
}
type Part = keyof typeof parts

const methods = { withdraw_wechat: '微信钱包', withdraw_alipay: '支付宝', withdraw_bank: '银行卡' }
type Method = keyof typeof methods

/** A record as it is edited: what is hidden, and how the merchant is paid, are lists beside their flags. */
export interface SettingsForm<T extends MerchSettings = MerchSettings> {
  record: T & { withdraw_banks: { name: string }[]; merch_hide_info: MerchHideInfo }
  hidden: Part[]
  paidBy: Method[]
}

const keysOf = <Key extends string>(names: Record<Key, string>) => Object.keys(names) as Key[]

export function settingsForm<T extends MerchSettings>(record: T, type = record.settle_type): SettingsForm<T> {
  const hides = (record.merch_hide_info ?? { type: 0 }) as MerchHideInfo
  return {
    record: { ...record, settle_type: type, merch_hide_info: hides, withdraw_banks: readList(record.withdraw_banks) },
    hidden: (Object.keys(hides) as Part[]).filter(part => part in parts && isOne(hides[part])),
    paidBy: keysOf(methods).filter(method => isOne(record[method])),
  }
}

/** The whole record as it is saved: a copy with the two lists back in their flags. */
export function savedRecord<T extends MerchRecord>({ record, hidden, paidBy }: SettingsForm<T>) {
  const copy = deepClone(record)
  if (is(copy.merch_hide_info.type, 2))
    for (const part of keysOf(parts)) copy.merch_hide_info[part] = hidden.includes(part) ? 1 : 0
  for (const method of keysOf(methods)) Object.assign(copy, { [method]: paidBy.includes(method) ? 1 : 0 })
  return copy
}

interface Item {
  flag: SettleFlag
  text: string
  example: string
  /** the application without which it is not there */
  app?: string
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
  hasApp: (application: string) => boolean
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

export const splitsMoney = ({ settle_type: type }: MerchSettings) =>
  is(type, settleType.platformSplit, settleType.providerSplit)

const onOff = [1, 0] as const

function method(record: MerchSettings): CellList<MerchSettings> {
  const provider = is(record.settle_type, settleType.providerSplit)
  return [
    { title: '结算方式：', shown: labelOf(settle_type, record.settle_type) },
    !is(record.settle_type, settleType.merchant) && {
      title: '抽成比例：',
      field: 'settle_percent',
      input: 'decimal',
      placeholder: '请填写抽成比例',
      unit: '%',
    },
    provider && {
      title: '子商户特约商户号：',
      field: 'special_merchant_account',
      input: 'text',
      placeholder: '请填写特约商户号',
    },
    provider && { title: '允许分账最大比例：', shown: `${record.special_merchant_pro || '-'}%`, side: 'ratio' },
    splitsMoney(record) && { title: '是否允许子商户编辑商品结算价：', field: 'settle_calculation', switch: [1, 2] },
  ]
}

function payout(form: SettingsForm): (CellList<MerchSettings>[number] | AnyCell)[] {
  const { record, paidBy } = form
  if (!isOne(record.withdraw_type)) return []
  return [
    { title: '自动打款：', field: 'auto_remit', switch: onOff },
    { title: '最低结算额度：', field: 'withdraw_limit', input: 'whole', unit: '元' },
    cellOf(form, {
      title: '提现方式：',
      field: 'paidBy',
      choices: choicesOf(methods),
      multiple: true,
      ask: '提现方式',
      none: '无',
    }),
    ...(paidBy.includes('withdraw_bank')
      ? [
          { title: '支持银行卡：', shown: '' },
          ...record.withdraw_banks.map(bank =>
            cellOf(bank, { title: '', field: 'name', input: 'text', placeholder: '请填写银行名称', side: 'bank' }),
          ),
          { title: '', slot: 'add' },
        ]
      : []),
  ]
}

/** A choice whose last name stands for any other code too. */
const choice = <T extends object>(of: T, title: string, field: keyof T & string, names: string[]) =>
  cellOf(of, {
    title: `${title}：`,
    field,
    choices: choicesOf(names),
    ask: title,
    shown: names[Number(of[field] ?? 0)] ?? names.at(-1),
  })

/** The settings of a merchant, section by section. */
export function settingsSections(form: SettingsForm, context: SettingsContext) {
  const { record, hidden } = form
  const unit = splitsMoney(record) ? '子商户可结算' : '子商户结算金额'
  const sections: { title: string; cells: (CellList<MerchSettings>[number] | AnyCell)[] }[] = [
    {
      title: '店铺前台',
      cells: [
        choice(record.merch_hide_info, '子商户营业信息', 'type', hideTypes),
        is(record.merch_hide_info.type, 2) &&
          cellOf(form, {
            title: '隐藏信息：',
            field: 'hidden',
            choices: choicesOf(parts),
            multiple: true,
            ask: '隐藏信息',
            shown: hidden.map(part => parts[part]).join('/') || '无',
          }),
      ],
    },
    { title: '结算方式', cells: method(record) },
    {
      title: '结算设置',
      cells: deductions(record.settle_type, context).map(({ flag, text, example }) => ({
        title: unit,
        tick: text,
        field: flag,
        switch: onOff,
        notes: [example],
      })),
    },
    {
      title: '审核设置',
      cells: [
        choice(record, '审核设置', 'check_type', ownSettings),
        isOne(record.check_type) && { title: '商品审核：', field: 'check_goods', switch: onOff },
        isOne(record.check_type) && { title: '结算审核：', field: 'check_settle', switch: onOff },
      ],
    },
    { title: '结算设置', cells: [choice(record, '结算设置', 'withdraw_type', ownSettings), ...payout(form)] },
  ]
  return sections
}

/** The first number among the settings that is none. */
export const settingsFault = (form: SettingsForm) => numberFault(form.record, [...method(form.record), ...payout(form)])

/** Somebody who is paid by flowing balance needs a member to get it. */
export const lacksMember = ({ settle_type: type, credit_member_id }: MerchSettings) =>
  is(type, settleType.balance) && !isOn(credit_member_id)

export const memberMissing = {
  title: '当前子商户未绑定“结算会员账户”',
  content: '子商户未绑定“结算会员账户”时，无法进行结算，请尽快绑定“结算会员账户”',
}
