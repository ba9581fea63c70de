/*
 * Finds the first reason why a goods can't be saved. The rules are lists of pairs, a condition and
 * its text, built from the page's state, and check runs the lists that fit the kind of goods in
 * the order of the form. It mostly just reads, but the price step writes '0' into amounts left
 * empty, so checking changes the form. The rules for gifts and wholesale prices are exported and
 * work on those parts alone.
 */
import type { Scalar } from '@/api/endpoint'
import { goodsStatus } from '@/api/goods'
import { buyLimit, cardValidity, freightType, giftValidity, refundFee } from '@/api/goods-form'
import type { GiftPackageItem, StairPrices } from '@/api/goods-form'
import { goodsKind } from '@/api/order-codes'
import { numberFault } from '@/components/base/cells'
import { isAmount } from '@/utils'
import { firstBroken } from '@/utils/codes'
import { is } from '@/utils/flags'
import type { GoodsPage } from './load'
import { isType } from './model'
import { stairKey, stairsOf } from './options'

/** Why a goods can't be saved yet. Most texts are a toast, those of the quantities a dialog. */
export interface Broken {
  text: string
  /** the line under the name says it too */
  title?: boolean
  /**
   * Set by check for the fault from quantities alone.
   */
  dialog?: boolean
}

/**
 * True means broken. A list is built as a whole before its first broken rule is picked, so a later
 * condition is evaluated even when an earlier one has failed.
 */
type Rule = [broken: boolean, text: string]

/**
 * Spaces alone count as blank, but 0 doesn't: a price or a stock of 0 is a valid entry.
 */
const blank = (value: unknown) => String(value ?? '').trim() === ''
/** Missing, empty, 0 or off. */
const unset = (value: unknown) => !value || value === '0' || (Array.isArray(value) && !value.length)
/**
 * Compares as a number, so '0.00' is zero here, though unset would let it pass.
 */
const zero = (value: unknown) => value === '' || value == null || Number(value) === 0

const isGift = ({ form }: GoodsPage) => isType(form.goods, goodsKind.giftpackage)

/** A goods without options, and every gift package, has a price and a stock of its own. */
export const hasOwnPrice = (page: GoodsPage) => is(page.form.goods.has_option, 0) || isGift(page)

/** Amounts that nobody has typed count as 0, and stay so when a later rule stops the save. */
function fillAmounts(page: GoodsPage, ...keys: ('original_price' | 'cost_price' | 'stock' | 'price')[]) {
  // Writes into the form itself; a typed amount is left alone.
  for (const key of keys) if (blank(page.form.goods[key])) page.form.goods[key] = '0'
}

function price(page: GoodsPage): string | undefined {
  const { goods } = page.form
  // With options the amounts belong to the options, so nothing is demanded here.
  if (hasOwnPrice(page)) {
    if (blank(goods.price)) return '请填写售卖价格'
    fillAmounts(page, 'original_price', 'cost_price')
    // Goods of this kind need a card library instead of a typed stock.
    const card = isType(goods, goodsKind.cardSecret)
    if (!card && blank(goods.stock)) return '请填写商品库存'
    if (card && unset(goods.virtual_card_id)) return '请选择卡密库'
  }
  // Reached with an empty stock by card goods, and with an empty stock or price by goods whose
  // options carry them.
  fillAmounts(page, 'stock', 'price')
  return undefined
}

/**
 * Each rule asks first whether its setting is on, so an empty field under a setting that is off
 * never stops a save. The limit by period needs one of its four numbers, the custom limit both of
 * its own.
 */
const sale = ({ form: { goods } }: GoodsPage): Rule[] => [
  [is(goods.auto_warehouse, 1) && unset(goods.auto_warehouse_time), '请选择下架时间'],
  [is(goods.cash_pledge_status, 1) && unset(goods.cash_pledge_id), '请选择押金类型'],
  [
    is(goods.is_buy_num_limit, buyLimit.period) &&
      [goods.max_buy_day, goods.max_buy_week, goods.max_buy_year, goods.max_buy_month].every(zero),
    '请填写周期限购数量',
  ],
  [is(goods.is_buy_num_limit, buyLimit.ever) && zero(goods.max_buy_total), '请填写永久限购数量'],
  [
    is(goods.is_buy_num_limit, buyLimit.own) && (zero(goods.max_buy_per_day) || zero(goods.max_buy_per_day_num)),
    '请完整填写自定义限购',
  ],
]

/**
 * The days are wanted for every validity except a fixed date and no end. The number of uses is
 * asked for here only when the goods has no options.
 */
const timeCard = ({ form: { goods } }: GoodsPage): Rule[] => [
  [is(goods.valid_type, cardValidity.date) && unset(goods.valid_time), '请填写计次时核销设置到期时间'],
  [
    !is(goods.valid_type, cardValidity.date) && !is(goods.valid_type, cardValidity.always) && blank(goods.valid_days),
    '请填写计次时核销设置的有效天数',
  ],
  [
    is(goods.has_option, 0) &&
      is(goods.writeoff_type, 1) &&
      is(goods.writeoff_times_type, 1) &&
      unset(goods.writeoff_times),
    '请填写计次时核销设置的可使用次数',
  ],
  [
    is(goods.buy_notice, 1) && (!goods.buy_notice_title || !goods.buy_notice_content),
    '请填写计次时核销设置的购买说明信息',
  ],
  [
    is(goods.use_notice, 1) && (!goods.use_notice_title || !goods.use_notice_content),
    '请填写计次时核销设置的核销说明信息',
  ],
]

/** Each stair of each level has a price, and with options each option has it. */
export function wholesalePrices({ goods, wholesaler_goods }: GoodsPage['form']): string | undefined {
  const options = !is(goods.has_option, 0)
  for (const stair of stairsOf(wholesaler_goods))
    for (const { rule } of wholesaler_goods.rule) {
      // With options a level's rule must be a list with one row for each option. A single record
      // can't hold those prices, so the whole setting is asked for.
      if (options && !Array.isArray(rule)) return '请进行批发设置'
      // The single record of a goods without options is wrapped in a list, so that one test serves
      // both shapes.
      const rows: StairPrices[] = options ? (rule as StairPrices[]) : [rule as StairPrices]
      // A price that is missing altogether is tested as an empty text.
      if (!rows.every(row => isAmount(row?.[stairKey(stair)] ?? ''))) return '请填写完整批发价设置'
    }
  return undefined
}

/**
 * The number test comes last and skips blanks, because a blank that isn't allowed has its own text
 * above, and a new gift's blank settlement price is allowed.
 */
export const giftItem = (gift: GiftPackageItem): Rule[] => [
  [!gift.thumb?.[0]?.path, '请选择礼包商品图片'],
  [unset(gift.title), '请填写礼包商品名称'],
  [unset(gift.price), '请填写礼包商品价值'],
  [unset(gift.merch_shop_id), '请选择礼包所属商户'],
  [unset(gift.write_off_stores), '请选择礼包核销门店'],
  [zero(gift.verification_num), '请填写礼包核销次数'],
  [blank(gift.verification_interval_num), '请填写礼包核销间隔'],
  // a new gift may have none; of one that is sold its merchant would lose it
  [!!gift.key && blank(gift.settlement_price), '请填写礼包结算金额'],
  [
    [gift.price, gift.settlement_price, gift.verification_num, gift.verification_interval_num].some(
      value => !blank(value) && !isAmount(value),
    ),
    '礼包的金额和次数请填写数字',
  ],
]

/** The first thing that a list of gifts lacks. */
export const brokenGift = (gifts: GiftPackageItem[]) => firstBroken(gifts.flatMap(giftItem))

function giftPackage({ gifts, giftSetting: setting }: GoodsPage): Rule[] {
  // Only with this buy_type does the number of items matter, and it can't exceed the gifts on the
  // list: 3 of 2 gifts is refused.
  const some = is(setting.buy_type, 1)
  const { service_type, service, num, num_service } = setting.refund_info
  return [
    [some && unset(setting.buy_type_num), '礼包商品件数不能为空'],
    [some && Number(setting.buy_type_num) > gifts.length, '请正确输入礼包商品件数'],
    ...gifts.flatMap(giftItem),
    [
      is(setting.time_type, giftValidity.range) && (!setting.start_effective_time || !setting.end_effective_time),
      '请选择礼包核销设置完整的有效期',
    ],
    [is(setting.time_type, giftValidity.days) && blank(setting.day_effective_time), '请填写礼包核销设置的天数'],
    [
      is(setting.write_off_restrictions, 1) && blank(setting.daily_write_off_quantity),
      '请填写每日每单限核销礼包商品数',
    ],
    [is(setting.refund_status, 1) && unset(setting.refund_num), '请填写礼包核销设置的退款购买天数'],
    [is(service_type, refundFee.share) && unset(service), '请填写礼包核销设置的退款收取比例'],
    [is(service_type, refundFee.later) && (unset(num) || unset(num_service)), '请填写礼包核销设置的购买天数和收取比例'],
  ]
}

/**
 * A goods without dispatch_mode passes all three rules. The freight rules apply only when express
 * is on, so an old empty template doesn't matter to a goods that is just picked up.
 */
const delivery = ({ form: { goods } }: GoodsPage): Rule[] => {
  const modes = goods.dispatch_mode
  const express = is(modes?.express, 1)
  return [
    [!!modes && [modes.express, modes.store, modes.selffetch].every(unset), '请选择物流支持'],
    [express && is(goods.dispatch_type, freightType.amount) && blank(goods.dispatch_price), '请填写运费金额'],
    [express && is(goods.dispatch_type, freightType.template) && unset(goods.dispatch_id), '请选择运费模板'],
  ]
}

/**
 * A time is needed only for the status that uses it; encode leaves the time of any other status
 * out of the body.
 */
const shelf = ({ form }: GoodsPage): Rule[] => [
  [is(form.goods.status, goodsStatus.waiting) && unset(form.goods.sale_time), '请选择出售时间'],
  [is(form.goods.status, goodsStatus.timed) && unset(form.goods.putaway_time), '请选择上架时间'],
  [is(form.video_signal_switch, 1) && unset(form.video_signal_id), '请填写视频号id'],
  [is(form.video_signal_switch, 1) && unset(form.video_id), '请填写视频id'],
  [is(form.video_live_signal_switch, 1) && unset(form.video_live_signal_id), '请填写视频号id'],
]

/** The most that an order may hold can be reached from the least by the steps in which the quantity changes. */
export function quantities(
  goods: Partial<Record<'min_buy' | 'max_buy_once' | 'once_buy_num' | 'once_buy_num_type', Scalar>>,
): string | undefined {
  const { min_buy, max_buy_once, once_buy_num, once_buy_num_type } = goods
  const wrong = numberFault(goods, [{ title: '调整购买数量', field: 'once_buy_num', input: 'whole' }])
  // A badly typed step is reported even when a limit is blank. Without both limits there is
  // nothing to compare, so the result is whatever the step gave.
  if (wrong || blank(min_buy) || blank(max_buy_once)) return wrong
  const [least, most, step] = [Number(min_buy), Number(max_buy_once), Number(once_buy_num)]
  if (least > most) return '"单笔最多购买数量"必须为大于"单笔最少购买数量"'
  // Covers 0, a negative number and NaN, which leave no step to divide by.
  if (!(step > 0)) return undefined
  // Type 0 counts steps from the least: from 2 by 4, a most of 10 fits as 8 is divisible by 4,
  // while 9 leaves 3 and is refused.
  if (is(once_buy_num_type, 0) && (most - least) % step)
    return '"单笔最多购买数量"-"单笔最少购买数量"必须为"调整购买数量"的倍数'
  // Type 1 counts from nothing, so the most itself must be divisible: 10 by 4 leaves 2 and is
  // refused, 12 fits.
  if (is(once_buy_num_type, 1) && most % step) return '"单笔最多购买数量"必须为 "调整购买数量"的倍数'
  return undefined
}

/** Levels that never answered have left a new goods without a single price. */
const wholesale = ({ form, levels, has_wholesaler }: GoodsPage) =>
  has_wholesaler && !levels && !form.wholesaler_goods.rule.length ? '请进行批发设置' : wholesalePrices(form)

/** The first thing that keeps the goods from being saved, in the order of the form. */
export function check(page: GoodsPage): Broken | undefined {
  const { goods } = page.form
  // Stands apart from the chain below because only this fault is also shown under the name.
  if (blank(goods.title)) return { text: '请填写商品名称', title: true }
  const sells = isType(goods, goodsKind.physical, goodsKind.wholesale)
  // The chain stops at the first text, so its order decides what the user is told. Steps after
  // that one don't run, and the amounts are filled only once the pictures are in order.
  const text =
    firstBroken([
      [!goods.thumbs?.length, '请上传商品图片'],
      [is(goods.thumb_is_banner, 0) && goods.thumbs.length <= 1, '请上传轮播图片'],
    ]) ??
    price(page) ??
    firstBroken(sale(page)) ??
    (isType(goods, goodsKind.timeCard) ? firstBroken(timeCard(page)) : undefined) ??
    (isType(goods, goodsKind.wholesale) ? wholesale(page) : undefined) ??
    (isGift(page) ? firstBroken(giftPackage(page)) : undefined) ??
    (sells ? firstBroken(delivery(page)) : undefined) ??
    firstBroken(shelf(page))
  if (text) return { text }
  // Wholesale goods skip this, and encode sends their min_buy empty.
  const wrong = isType(goods, goodsKind.wholesale) ? undefined : quantities(goods)
  return wrong ? { text: wrong, dialog: true } : undefined
}
