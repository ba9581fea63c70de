/*
 * Keeps the opening hours of the shop and those of its merchants as two records on the shop, and
 * lets each be read and saved. Seeding creates both, and after that the routes hand them out or
 * replace them. A save builds the whole record from the query, so nothing of the earlier one is
 * carried over.
 */
import {
  settingCommonBaseGet,
  settingCommonBaseSet,
  settingCommonMerchBaseGet,
  settingCommonMerchBaseSet,
} from '../../src/api/setting'
import type { BusinessStatus } from '../../src/api/setting'
import { answers, number, refuse, text } from '../routes'
import type { Area, Params } from '../routes'

declare module '../shop' {
  interface Shop {
    /** whether the mall is open: the shop's own and the merchant's */
    business: Record<'base' | 'merch', BusinessStatus>
  }
}

const status = (type: 0 | 1): BusinessStatus => ({
  shop_opening_status: 1,
  shop_opening_type: type,
  shop_opening_time: '08:00:00',
  shop_closing_time: '22:00:00',
  shop_opening_access: 1,
  closing_instructions: '',
  shop_gray_status: 0,
})

/**
 * Hours need two digits and seconds may be left out: 08:00 and 22:00:00 pass, 8:00 and 24:00 do
 * not.
 */
const timeOfDay = /^([01]\d|2[0-3]):[0-5]\d(:[0-5]\d)?$/

function readStatus(query: Params): BusinessStatus {
  const times = [text(query.shop_opening_time), text(query.shop_closing_time)] as const
  // The times matter only when the type is nonzero. With type 0 they are stored as they were sent,
  // even if they are no times of day.
  if (number(query.shop_opening_type) && !times.every(time => timeOfDay.test(time))) refuse('请填写正确的营业时间')
  return {
    shop_opening_status: number(query.shop_opening_status) ? 1 : 0,
    shop_opening_type: number(query.shop_opening_type) ? 1 : 0,
    shop_opening_time: times[0],
    shop_closing_time: times[1],
    shop_opening_access: number(query.shop_opening_access) ? 1 : 0,
    closing_instructions: text(query.closing_instructions),
    shop_gray_status: number(query.shop_gray_status),
  }
}

export const business: Area = {
  seed(shop) {
    shop.business = { base: status(1), merch: status(0) }
  },

  routes: [
    answers(settingCommonBaseGet, ({ shop }) => shop.business.base),
    answers(settingCommonMerchBaseGet, ({ shop }) => ({ base: shop.business.merch })),
    answers(settingCommonBaseSet, ({ shop, query }) => {
      shop.business.base = readStatus(query)
    }),
    answers(settingCommonMerchBaseSet, ({ shop, query }) => {
      shop.business.merch = readStatus(query)
    }),
  ],
}
