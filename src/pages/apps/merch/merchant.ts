/*
 * Prepares an admitted merchant for its page: `readMerchant` makes the form that is edited, and
 * three functions lay the record out as rows about the shop, the terms and the contact. Rows that
 * can be changed call `open` with the name of their editor, which leaves it to the page to show
 * the sheet. Rows with a `slot` leave their drawing to the page as well. The small helpers settle
 * what counts as unset, disabled or still held.
 */
import type { Success } from '@/api/endpoint'
import { MerchStatusCodes, noExpiry, noShowEnd } from '@/api/merch'
import type { MerchDetailRecord, MerchDetailReply } from '@/api/merch'
import type { InfoRow, RowList } from '@/components/base/InfoRows.vue'
import { labelOf } from '@/utils/codes'
import { is, isOn, isOne } from '@/utils/flags'
import { answerRows, readList, regionText } from './person'
import { settingsForm } from './settings'
import type { SettingsForm } from './settings'

export type MerchantForm = SettingsForm<MerchDetailRecord>

/** The record as its tabs edit it; what belongs to it stands beside it in the reply, or comes as JSON. */
export const readMerchant = ({ data, formData, group_select }: Success<MerchDetailReply>): MerchantForm =>
  settingsForm(
    {
      ...data,
      merch_tags: readList(data.merch_tags),
      sales: readList(data.sales),
      apps: readList(data.apps),
      group_ids: readList(group_select).map(String),
    },
    formData?.settle_type,
  )

/** The fields that are changed one at a time, each in a sheet of its own. */
export type Editor = 'tags' | 'show' | 'expiry' | 'margin' | 'status' | 'special' | 'account' | 'password'
/**
 * The row functions get this from the page and call it only on a tap.
 */
type Open = (editor: Editor) => void

/**
 * A certain date stands for "not set" in the record. It is treated like a missing time and gives
 * an empty text, which `shopRows` turns into 未开启 for the end of the show.
 */
const shownTime = (time: string | undefined, unset: string) => (!time || time === unset ? '' : time)
export const showEnd = ({ show_end_time }: MerchDetailRecord) => shownTime(show_end_time, noShowEnd)
/**
 * Goes by the date alone and does not look at `is_forever`.
 */
export const expiry = ({ expire_time }: MerchDetailRecord) => shownTime(expire_time, noExpiry)

/**
 * Adds the colon to the label and lets an empty value show as nothing. `more` is spread last, so a
 * caller can override any of these.
 */
const row = (label: string, value: InfoRow['value'], more: Partial<InfoRow> = {}): InfoRow => ({
  label: `${label}：`,
  value,
  empty: '',
  ...more,
})

/** What the merchant is to buyers. */
export const shopRows = (record: MerchDetailRecord, open: Open): RowList => [
  row('商户名称', record.name),
  row('商户LOGO', '', { slot: 'logo' }),
  row('主营类目', record.category),
  row('商户简介', record.desc || '--'),
  row('商户标签', '', { slot: 'tags', onTap: () => open('tags') }),
  row('会场结束时间', showEnd(record) || '未开启', { onTap: () => open('show') }),
  row('商户地区', regionText(record) || '--'),
  row('详细地址', record.address || '--'),
]

/**
 * Only 0 means disabled. `termRows` builds on this and shows every other status with the text for
 * 1.
 */
export const isDisabled = ({ status }: Pick<MerchDetailRecord, 'status'>) => is(status, 0)

/** What holds between the merchant and the shop. */
export const termRows = (record: MerchDetailRecord, open: Open): RowList => [
  row('入驻时间', record.check_time),
  row('购买套餐', record.plan_name || '-'),
  row('到期时间', isOne(record.is_forever) ? '永久' : record.expire_time, { onTap: () => open('expiry') }),
  row('保证金', `￥${record.margin_money ?? ''}`),
  row('缴纳状态', labelOf(MerchStatusCodes.margin_type, isOne(record.margin_type) ? 1 : 0), {
    // The value above is brought down to 1 or 0 first, so a missing or unexpected `margin_type`
    // still finds a text, that of 0.
    onTap: () => open('margin'),
  }),
  row('商户状态', labelOf(MerchStatusCodes.status, isDisabled(record) ? 0 : 1), { onTap: () => open('status') }),
  row('特约商户号', record.special_merchant_account || '-', { onTap: () => open('special') }),
  row('允许分账最大比例', record.special_merchant_pro || '-', { slot: 'ratio' }),
]

/** Who stands behind the merchant, and how it signs in. */
export function contactRows(
  record: MerchDetailRecord,
  member: MerchDetailReply['member'],
  { open, shopId, address }: { open: Open; shopId: number | string; address: string },
): RowList {
  // No member means that the merchant was not created from a member's application but added in the
  // back office. A member without nickname or mobile shows "--" in its place, as in "--(--)".
  const applicant = member ? `${member.nickname || '--'}(${member.mobile || '--'})` : '后台手动添加'
  // The account is shown with the shop behind it: "anna" in shop 5 reads anna@5. The password is
  // replaced by a mask of fixed length, which tells only that one is set. The answers from the
  // application come last, as their number varies.
  return [
    row('邀请人', record.promoter_name || '-'),
    row('邀请人手机号', record.promoter_phone || '-'),
    row('申请会员信息', applicant),
    row('账号', `${record.account ?? ''}@${shopId}`, { onTap: () => open('account') }),
    row('密码', record.password ? '*********' : '未设置', { slot: 'password' }),
    row('登录地址', address, { slot: 'address' }),
    row('联系人姓名', record.contact_name),
    row('联系方式', record.contact_tel),
    ...answerRows(readList(record.fields)),
  ]
}

/** A merchant whose margin the shop still holds. */
export const holdsMargin = ({ margin_type, margin_money, margin_refund_id }: MerchDetailRecord) =>
  isOne(margin_type) && Number(margin_money) > 0 && !isOn(margin_refund_id)
