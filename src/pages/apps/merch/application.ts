/*
 * Carries a merchant's application from the reply into an editable form and back into the record
 * that is saved. `readApplication` evens out the fields for editing, `admissionFault` checks the
 * form before admission, and `savedApplication` strips what a bought plan decides. The row
 * functions show the same record for reading only.
 */
import { applyStatus, check_status, noExpiry, settleType } from '@/api/merch'
import type { MerchApplicationRecord, MerchRecord } from '@/api/merch'
import type { Scalar, Success } from '@/api/endpoint'
import type { RowList } from '@/components/base/InfoRows.vue'
import { firstBroken, labelOf } from '@/utils/codes'
import { is, isOn, isOne } from '@/utils/flags'
import { answerRows, personText, pictureRow, readList, regionText } from './person'
import { savedRecord, settingsFault, settingsForm } from './settings'
import type { SettingsForm } from './settings'

/**
 * Other than in the record, the password is a required text here, so `readApplication` fills a
 * missing one with an empty text.
 */
export type ApplicationForm = SettingsForm<MerchApplicationRecord & { password: string }>

export function readApplication({
  data,
  settle_settings,
}: Success<{ data: MerchApplicationRecord; settle_settings?: { settle_type?: Scalar } }>): ApplicationForm {
  const { is_forever, expire_time = '' } = data
  // Endless service comes either as a flag or as a set date that stands for no end. Both leave the
  // time empty in the form, so that this date is not shown as a real one.
  const endless = isOne(is_forever) || expire_time === noExpiry
  return settingsForm(
    {
      ...data,
      password: data.password ?? '',
      expire_time: endless ? '' : expire_time,
      business_license: readList(data.business_license),
    },
    settle_settings?.settle_type,
  )
}

/** Who applies, and how far the application has come. */
export const applicantRows = (record: MerchApplicationRecord): RowList => [
  { label: '邀请人：', value: record.promoter_name, empty: '' },
  { label: '申请会员信息：', value: personText(record) },
  { label: '审核状态：', value: labelOf(check_status, record.check_status), empty: '', tone: 'danger' },
  { label: '申请时间：', value: record.create_time, empty: '' },
  { label: '购买套餐：', value: record.plan_name || '-' },
]

/** What the applicant has filled in. */
export const applicationRows = (record: MerchApplicationRecord): RowList => [
  { label: '联系人姓名：', value: record.contact_name, empty: '' },
  { label: '联系电话：', value: record.contact_tel, empty: '' },
  { label: '商户名称：', value: record.name },
  { label: '商户简介：', value: record.desc, empty: '' },
  { label: '商户类目：', value: record.category },
  { label: '商户地区：', value: regionText(record) },
  { label: '详细地址：', value: record.address },
  ...answerRows(readList(record.fields)),
  pictureRow('营业执照：', readList(record.business_license)),
]

/** What an applicant still lacks to be admitted, as the first text that says so. */
export function admissionFault(form: ApplicationForm): string | undefined {
  // The fields checked by name are taken out; `record` keeps the rest, among them the two about
  // the special merchant.
  const { account, password, plan_id, is_forever, expire_time, settle_type, ...record } = form.record
  // The number and ratio of the special merchant are demanded just for this way of settling.
  const provider = is(settle_type, settleType.providerSplit)
  // The order decides which text is shown: with account and password both missing, it is 请填写账号. A
  // time is demanded only if there is neither a plan nor endless service. A ratio of 0 or "0.00"
  // counts as not yet looked up. `settingsFault` has its say once all of these hold.
  return (
    firstBroken([
      [!account, '请填写账号'],
      [!password, '请填写登录密码'],
      [!isOn(plan_id) && !isOne(is_forever) && !expire_time, '请选择到期时间'],
      [provider && !record.special_merchant_account, '请填写子商户特约商户号'],
      [provider && is(record.special_merchant_pro, '0.00', 0), '请先查询分账最大比例'],
    ]) ?? settingsFault(form)
  )
}

/** The record as it is saved: a plan that was bought fixes the time of service. */
export function savedApplication(form: ApplicationForm): MerchRecord {
  // The type is widened by `plan_id`, which `MerchRecord` does not declare, so that the plan can
  // be read below.
  const record: MerchRecord & { plan_id?: Scalar } = savedRecord(form)
  // With a plan, time and endless flag are removed altogether rather than sent empty. Without one,
  // they go along as the form has them.
  if (isOn(record.plan_id)) {
    delete record.expire_time
    delete record.is_forever
  }
  return record
}

export const isUnderReview = (record: MerchApplicationRecord) => is(record.check_status, applyStatus.checking)
