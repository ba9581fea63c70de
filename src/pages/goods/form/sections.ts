/*
 * Puts the sections of the goods form in order, in an upper and a lower half. Each builder gets
 * the same row context and may return undefined when it has nothing for these goods; the filter
 * then removes the gap, so the position of a section in the result is not fixed and must not be
 * relied on.
 */
import { isType } from './model'
import { logistics } from './rows/dispatch'
import type { RowContext, Section } from './rows/kinds'
import { limits } from './rows/limits'
import { giftPackage, wholesale } from './rows/packages'
import { addOns, basics, deposit, kindOfGoods, names, prices } from './rows/sell'
import { details, others, promotion, state } from './rows/state'
import { timeCard } from './rows/timecard'
import { goodsKind } from '@/api/order-codes'

export const upper = (context: RowContext, more: boolean) =>
  [
    kindOfGoods(context),
    names(context, more),
    basics(context),
    prices(context),
    deposit(context),
    addOns(context),
  ].filter(section => !!section)

/** What only goods of one kind have. */
function ofKind(context: RowContext, inStore: boolean): Section | undefined {
  const { goods } = context.page.form
  if (isType(goods, goodsKind.timeCard)) return timeCard(context, inStore)
  if (isType(goods, goodsKind.giftpackage)) return giftPackage(context)
  // Goods of any other kind have no section of their own, and the lower half then begins with
  // logistics.
  return isType(goods, goodsKind.wholesale) ? wholesale(context) : undefined
}

export const lower = (context: RowContext, inStore: boolean) =>
  [
    ofKind(context, inStore),
    logistics(context),
    state(context),
    details(context),
    limits(context),
    promotion(context),
    others(context),
  ].filter(section => !!section)
