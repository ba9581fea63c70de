/*
 * Turns a merchant's settings into an editable form, into sections of cells, and back into a
 * record to save. settingsForm comes first: it unpacks the flags for hidden parts and ways of
 * payment into lists, which the cells then edit. savedRecord writes those lists back into the
 * flags, so between the two calls the lists are what counts and the flags may be out of date.
 * Checking for faults uses the same cell builders as drawing, so a row that isn't drawn isn't
 * checked either.
 */
import { settle_type, settleType } from '@/api/merch'
import type { MerchHideInfo, MerchRecord, MerchSettings } from '@/api/merch'
import { cellOf, numberFault } from '@/components/base/cells'
import type { AnyCell, CellList } from '@/components/base/cells'
import { deepClone } from '@/utils'
import { choicesOf, labelOf } from '@/utils/codes'
import { is, isOn, isOne } from '@/utils/flags'
import { deductions } from './deductions'
import type { SettingsContext } from './deductions'
import { readList } from './person'

/**
 * The position is the stored code: 2, the last, hides chosen parts. The order must not change.
 */
const hideTypes = ['展示全部信息', '隐藏全部信息', '隐藏部分信息']
/**
 * The flags of single parts matter under this type alone; both drawing and saving ask here.
 */
const hidesParts = ({ merch_hide_info }: { merch_hide_info: MerchHideInfo }) => is(merch_hide_info.type, 2)
/**
 * Position is the code again: 1 means own settings, the value on which the extra rows depend.
 */
const ownSettings = ['系统默认', '自定义']

/**
 * The keys are the flag names inside `merch_hide_info`, and the list of choices is made from them.
 * A part added here is offered, read and saved without further change.
 */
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

/**
 * Here the keys are fields of the record itself, not of a nested object.
 */
const methods = { withdraw_wechat: '微信钱包', withdraw_alipay: '支付宝', withdraw_bank: '银行卡' }
type Method = keyof typeof methods

/** A record as it is edited: what is hidden, and how the merchant is paid, are lists beside their flags. */
export interface SettingsForm<T extends MerchSettings = MerchSettings> {
  /**
   * Unlike in the raw record, banks are a real list and the hide info is present, so cells can
   * bind to them directly.
   */
  record: T & { withdraw_banks: { name: string }[]; merch_hide_info: MerchHideInfo }
  hidden: Part[]
  paidBy: Method[]
}

/**
 * Object.keys is typed as plain strings. The cast holds because it is used on the constant tables
 * above, which have no other keys.
 */
const keysOf = <Key extends string>(names: Record<Key, string>) => Object.keys(names) as Key[]

/**
 * Passing `type` opens the record under another way of settlement than its own. The copy is
 * shallow: a `merch_hide_info` that came with the record remains the same object.
 */
export function settingsForm<T extends MerchSettings>(record: T, type = record.settle_type): SettingsForm<T> {
  // Without hide info the merchant counts as showing everything, type 0.
  const hides = (record.merch_hide_info ?? { type: 0 }) as MerchHideInfo
  return {
    record: { ...record, settle_type: type, merch_hide_info: hides, withdraw_banks: readList(record.withdraw_banks) },
    hidden: (Object.keys(hides) as Part[]).filter(part => part in parts && isOne(hides[part])),
    paidBy: keysOf(methods).filter(method => isOne(record[method])),
  }
}

/** The whole record as it is saved: a copy with the two lists back in their flags. */
export function savedRecord<T extends MerchRecord>({ record, hidden, paidBy }: SettingsForm<T>) {
  // A deep copy, because the next lines write into the nested hide info and the open form must not
  // change while it is saved.
  const copy = deepClone(record)
  // With `hidden` as ['info'], info becomes 1 and the other six parts 0. Under types 0 and 1 the
  // flags stay as they came, so an earlier choice survives.
  if (hidesParts(copy)) for (const part of keysOf(parts)) copy.merch_hide_info[part] = hidden.includes(part) ? 1 : 0
  // Writes 0 for a way that isn't chosen, even if the record had no such field before.
  for (const method of keysOf(methods)) Object.assign(copy, { [method]: paidBy.includes(method) ? 1 : 0 })
  return copy
}

/**
 * Used for the wording of the deductions too, not just for the split rows.
 */
export const splitsMoney = ({ settle_type: type }: MerchSettings) =>
  is(type, settleType.platformSplit, settleType.providerSplit)

/**
 * `as const` keeps this a pair of literals; as a plain array it would be typed number[].
 */
const onOff = [1, 0] as const

/**
 * Rows that don't apply are `false`. The percentage is left out where the merchant type settles,
 * and the provider's split adds the special account and its largest ratio, which reads "30.00%"
 * or, if unknown, "-%".
 */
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

/**
 * Mixes plain cells on the record with cells bound elsewhere: the ways of payment belong to the
 * form, and each bank name to its own bank object, so that typing changes the right one.
 */
function payout(form: SettingsForm): (CellList<MerchSettings>[number] | AnyCell)[] {
  const { record, paidBy } = form
  // Under the system's default there is nothing to set, and an old `withdraw_limit` isn't checked
  // for faults.
  if (!isOne(record.withdraw_type)) return []
  return [
    { title: '自动打款：', field: 'auto_remit', switch: onOff },
    { title: '最低结算额度：', field: 'withdraw_limit', input: 'whole', unit: '元' },
    cellOf(form, {
      title: '提现方式：',
      field: 'paidBy',
      choices: choicesOf(methods),
      multiple: true,
      sheetTitle: '提现方式',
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
    sheetTitle: title,
    shown: names[Number(of[field] ?? 0)] ?? names.at(-1),
  })

/** The settings of a merchant, section by section. */
export function settingsSections(form: SettingsForm, context: SettingsContext) {
  const { record, hidden } = form
  const unit = splitsMoney(record) ? '子商户可结算' : '子商户结算金额'
  // Two sections bear the title 结算设置, one for deductions and one for payouts, so a title can't
  // serve as a unique key. A way of settlement without deductions leaves its section with no
  // cells.
  const sections: { title: string; cells: (CellList<MerchSettings>[number] | AnyCell)[] }[] = [
    {
      title: '店铺前台',
      cells: [
        choice(record.merch_hide_info, '子商户营业信息', 'type', hideTypes),
        hidesParts(record) &&
          cellOf(form, {
            title: '隐藏信息：',
            field: 'hidden',
            choices: choicesOf(parts),
            multiple: true,
            sheetTitle: '隐藏信息',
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
export const settingsFault = (form: SettingsForm, read?: SettingsForm) =>
  numberFault(form.record, [...method(form.record), ...payout(form)], read)

/** Somebody who is paid by flowing balance needs a member to get it. */
export const lacksMember = ({ settle_type: type, credit_member_id }: MerchSettings) =>
  is(type, settleType.balance) && !isOn(credit_member_id)

/**
 * Shared with the settlement review, which shows the same text without a cancel button.
 */
export const memberMissing = {
  title: '当前子商户未绑定“结算会员账户”',
  content: '子商户未绑定“结算会员账户”时，无法进行结算，请尽快绑定“结算会员账户”',
}
