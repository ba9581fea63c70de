/*
 * Lists the cards of one member that can still be used, a page at a time. usableCards checks and
 * sorts on each call against the current time, so a card drops out once it ends, runs out of times
 * or has its order undone.
 */
import { timeGoodMemberCardList } from '../../src/api/member-assets'
import type { MemberTimeCard } from '../../src/api/member-assets'
import { isUndone } from '../order/refund-money'
import { moment } from '../random'
import { answers, number, rows, text } from '../routes'
import type { Area } from '../routes'
import type { Shop } from '../shop'

/** A member's cards that can still be written off, the one that ends first on top. */
export const usableCards = (shop: Shop, member_id: unknown) =>
  shop.timeCards
    .filter(
      card =>
        text(card.member_id) === text(member_id) &&
        !isUndone(card.order) &&
        card.effective_time > moment() &&
        (!card.is_limit_times || card.times > 0),
    )
    .sort((one, other) => one.effective_time.localeCompare(other.effective_time))

export const timeCards: Area = {
  routes: [
    answers(timeGoodMemberCardList, ({ shop, query }) => {
      // Picks the fields to send, so the order behind a card stays out of the answer; its code
      // goes out as write_off_code.
      const cards = usableCards(shop, query.member_id).map(
        ({ image, name, effective_time, is_limit_times, times, code }): MemberTimeCard => ({
          image,
          name,
          effective_time,
          is_limit_times,
          times,
          write_off_code: code,
        }),
      )
      // The page number is added to what rows returns, and is 1 when the query names none.
      return { ...rows(cards, query), page: number(query.page, 1) }
    }),
  ],
}
