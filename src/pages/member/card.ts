import type { Scalar } from '@/api/endpoint'
import type { MemberCardOption } from '@/api/member'
import type { HeldCard } from '@/api/member-detail'
import { isOn, isOne } from '@/utils/flags'

/** The price and the time of a card to choose from. */
export const optionText = ({ price, days, is_forever }: MemberCardOption, shown: Scalar = Number(price)) =>
  isOne(is_forever) ? `${shown}元/永久` : `${shown}元/${days}天`

/** The card that a member has, as the shop's staff read it. */
export function cardText({ name, price, is_forever, card_days, end_time, is_try }: HeldCard) {
  const terms = isOne(is_forever)
    ? `${price}元/永久有效`
    : `${isOn(is_try) ? '0' : price}元/${card_days}天，${end_time}到期`
  return `${name || ''} (${terms})`
}
