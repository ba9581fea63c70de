/*
 * Turns a merchant record into what the app receives, and a submitted form back into the record.
 * sentRecord blanks the internal fields and packs some lists as JSON; saveMerchant reads each
 * field with a fitting reader and gathers the results before it touches the merchant.
 */
import { number, refuse, text } from '../routes'
import type { Call } from '../routes'
import type { Merchant } from './merchants'
import { merchantSettings } from './settings'
import type { MerchantSettings } from './settings'
import { passwordMark, setSignIn } from './sign-in'

/** A merchant or an application as the app gets it: some lists come as JSON. */
export const sentRecord = (merchant: Merchant) => ({
  ...merchant,
  ...{ uid: undefined, passwordHash: undefined, remarks: undefined },
  password: passwordMark(merchant),
  withdraw_banks: JSON.stringify(merchant.withdraw_banks),
  business_license: JSON.stringify(merchant.business_license),
  sales: '[]',
  apps: '[]',
})

/** A list as it is, or as JSON. */
function readList<T>(value: unknown): T[] {
  // An empty string and anything that is neither string nor array become an empty list.
  if (typeof value !== 'string') return Array.isArray(value) ? value : []
  return value ? (JSON.parse(value) as T[]) : []
}

const flags = (value: unknown) =>
  Object.fromEntries(Object.entries(value ?? {}).map(([part, flag]) => [part, number(flag)]))

const percent = (value: unknown) => {
  // NaN fails both comparisons, so what is not a number is refused along with 100.5 or -1.
  const share = number(value, NaN)
  return share >= 0 && share <= 100 ? text(value) : refuse('抽成比例应为 0 到 100 之间的数字')
}
/**
 * An empty limit passes; "12.5" does not, because of the point.
 */
const limit = (value: unknown) => (/^\d*$/.test(text(value)) ? text(value) : refuse('最低结算额度应为整数'))

const readers: { [Field in keyof MerchantSettings]?: (value: unknown) => unknown } = {
  merch_hide_info: flags,
  withdraw_banks: value => readList<{ name: string }>(value).filter(({ name }) => name.trim()),
  settle_percent: percent,
  withdraw_limit: limit,
}

/** Takes what may be set out of a whole record; its state, margin and application stay. */
export function saveMerchant({ platform, shop, query }: Call, merchant: Merchant) {
  // Values wait here until every check has passed, so a refusal halfway leaves the merchant
  // unchanged.
  const next: Record<string, unknown> = {}
  for (const [field, value] of Object.entries(merchantSettings())) {
    // the payment provider alone tells the ratio
    if (!(field in query) || field === 'special_merchant_pro') continue
    // Without a reader of its own, a field follows the type of its default value: number or text.
    const read = readers[field as keyof MerchantSettings] ?? (typeof value === 'number' ? number : text)
    next[field] = read(query[field])
  }
  for (const field of ['expire_time', 'show_end_time']) if (query[field]) next[field] = text(query[field])
  for (const field of ['is_forever', 'show_switch']) if (field in query) next[field] = number(query[field])
  if ('merch_tags' in query) next.merch_tags = readList(query.merch_tags)
  if ('group_ids' in query) next.group_ids = readList(query.group_ids).map(Number)
  // A merchant without a plan needs an end date unless it runs forever.
  if (!merchant.plan_id && !number(query.is_forever) && !text(query.expire_time)) refuse('请选择到期时间')
  // Comes before the assignment, so if the sign-in is refused none of the other fields are saved.
  // A blank password is passed as undefined.
  setSignIn(platform, shop, merchant, text(query.account), text(query.password) || undefined)
  Object.assign(merchant, next)
}
