/*
 * Checks what a card, a gift and an order's cards show, and how many uses or which gift may be
 * taken. Most tests are tables whose last columns hold the expected text or result. The texts are
 * compared literally, so a change of wording in the code has to be repeated here.
 */
import { expect, test } from 'vitest'
import type { GiftpackageItem, OrderDetailReply, TimeGoodsCard } from '@/api/order-detail'
import { cardsLeft, cardTexts, takeUses } from './time-cards'
import { giftFault, giftState } from './gifts'

/**
 * Only times limits takeUses, here to 2; used_times and original_times feed the text alone.
 */
const card = (change: Partial<TimeGoodsCard> = {}) =>
  ({
    is_limit_times: 1,
    times: 2,
    writeoff_times_type: 1,
    used_times: 8,
    original_times: 10,
    time_space: 0,
    effective_time: '2027-01-01',
    ...change,
  }) as TimeGoodsCard

test.each([
  ['2.7', card(), { count: 2 }],
  ['5', card(), { count: 2, fault: '超过核销次数' }],
  ['5', card({ is_limit_times: 0 }), { count: 5 }],
  ['', card(), { count: 0 }],
])('%j uses of a card', (typed, of, taken) => expect(takeUses(of, typed)).toEqual(taken))

test('a card tells its uses and the time between them', () => {
  expect(cardTexts(card())).toEqual(['次数：8次/10次 间隔：不限', '到期时间：2027-01-01'])
  // writeoff_times_type decides the text, while takeUses reads is_limit_times, still 1 here.
  const daily = card({ writeoff_times_type: 0, time_space: 1, cycle_time_type: 1 })
  expect(cardTexts(daily)[0]).toBe('次数：不限次数 间隔：1天')
})

test.each([
  [{ infinite: 0, surplus: 0, original: 10 }, '剩0次/共10次'],
  [{ infinite: 1, surplus: 0, original: 0 }, '不限次数'],
  [undefined, ''],
])('cards with %j have left: %s', (statistics, text) =>
  expect(cardsLeft({ time_goods_card: { list: [], statistics } } as unknown as OrderDetailReply)).toBe(text),
)

// Where usable is undefined the key is left out, so only the text is checked.
test.each([
  [0, '未核销', true],
  [1, '已核销', undefined],
  [2, '部分核销', true],
  [3, '已过期', undefined],
])('a gift in state %i is %s', (status, text, usable) =>
  expect(giftState({ status } as GiftpackageItem)).toMatchObject({ text, ...(usable && { usable }) }),
)

test.each([
  [0, 1, '该礼品没有到核销时间'],
  ['0', 2, undefined],
  ['1', 2, '该礼品已退款或正在售后，不能核销'],
  [2, 1, '该礼品已退款或正在售后，不能核销'],
])('a gift with after-sale state %j and time type %i: %s', (refund, time_type, fault) => {
  const gift = { time_type, start_effective_time: '2027-05-01 00:00:00' } as GiftpackageItem
  // Months count from zero: this is 30 April, a day before the start.
  expect(giftFault(gift, refund, new Date(2027, 3, 30))).toBe(fault)
})
