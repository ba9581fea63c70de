// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { PricePackage, SettlementRecord } from '@/api/merch-settlement'
import type { InfoRow, RowList } from '@/components/base/InfoRows.vue'
import { breakdownRows, payeeRows, readSettlement, settlementFigures } from './breakdown'
import type { BreakdownVariant, SettlementKind } from './breakdown'

/**
 * Rows that are left out are false and get dropped here. Trimming lets a row without a value read
 * as its label alone.
 */
const texts = (rows: RowList) =>
  rows.filter((row): row is InfoRow => !!row).map(({ label, value }) => `${label} ${value ?? ''}`.trim())
const rowsOf = (prices: PricePackage, kind: SettlementKind = 'goods', variant: BreakdownVariant = 'review') =>
  texts(breakdownRows(prices, kind, variant))

/**
 * These rows are written as 0 even when no price is given, because their kind is 'fixed'. The
 * variant 'application' shares the list of 'review'.
 */
const fixed = {
  review: [
    '抽成商品总计 0',
    '抽成商品订单金额 0',
    '抽成商品可结算金额 0',
    '自定义结算价商品结算金额 0',
    '可结算运费总金额 0',
    '可结算总金额 0',
  ],
  merchant: ['商品总计 0', '商品订单金额 0', '商品可结算金额 0'],
}

test('an empty breakdown shows what is always there', () => {
  expect(rowsOf({})).toEqual(fixed.review)
  expect(rowsOf({}, 'goods', 'application')).toEqual(fixed.review)
  expect(rowsOf({}, 'goods', 'merchant')).toEqual(fixed.merchant)
})

// A case gives prices and the one row they add, or undefined for none. The text "0.00" counts as a
// sum while the number 0 doesn't, and 0.1 + 0.2 has to come out as 0.30. The points deduction
// keeps its label but is read from another key for 'application'.
test.each<[PricePackage, string | undefined, BreakdownVariant?]>([
  [{ coupon: '0.00' }, '优惠券 0.00'],
  [{ coupon: 0 }, undefined],
  [{ coupon: '3.00' }, '优惠券 - 3.00'],
  [{ change_price: -5 }, '改价 - 5'],
  [{ change_price: '5.00' }, '改价 + 5.00'],
  [{ member_price: 3 }, '会员价 - 3'],
  [{ member_price: '-3.00' }, '会员价 + 3.00'],
  [{ active: 0.1, full: 0.2 }, '活动优惠 - 0.30'],
  [{ active: 1, discount: '0.5' }, '活动优惠 - 1.5'],
  [{ credit: 2 }, '积分抵扣 - 2'],
  [{ credit: 2 }, undefined, 'application'],
  [{ orginal_credit_reduct: 2 }, '积分抵扣 - 2', 'application'],
  [{ credit_reduct: 2 }, '积分抵扣 + 2'],
  [{ balance_pay: '0.00' }, '余额支付 - 0.00'],
  [{ sharing: 4 }, '分账金额 - 4', 'application'],
  [{ commissionpush: 4 }, '推N返1佣金 - 4', 'application'],
  [{ booking_cancel: 4 }, undefined, 'merchant'],
])('%o adds the row %s', (prices, row, variant = 'review') => {
  // Taking away the zero rows leaves what the price has added. A fixed row whose sum had changed
  // would be left over as well and fail the case.
  const always = variant === 'merchant' ? fixed.merchant : fixed.review
  expect(rowsOf(prices, 'goods', variant).filter(one => !always.includes(one))).toEqual(row ? [row] : [])
})

test('orders of the points mall have a breakdown of their own', () => {
  expect(rowsOf({ pay_price: 10 }, 'credit')).toEqual([
    '积分商城',
    '支付金额 10',
    '商品订单金额 10',
    '积分商城可结算金额 0',
  ])
  // The order amount is calculated from 10.00 + 5.00, so it is the number 15 and has no decimals,
  // while sums that are only passed through keep theirs.
  expect(rowsOf({ pay_price: '10.00', credit_exchange_price: '5.00', expected_withdraw: '10.00' }, 'credit')).toEqual([
    '积分商城',
    '支付金额 10.00',
    '商品订单金额 15',
    '积分兑换金额 - 5.00',
    '积分商城可结算金额 10.00',
  ])
})

/**
 * The defaults stand before the spread, so a case can override the status. The prices may also be
 * an empty array.
 */
const settlement = (info: Partial<SettlementRecord>, price_package: PricePackage | [] = {}) =>
  readSettlement({
    info: { id: 1, withdraw_no: 'JS1', withdraw_status: 0, ...info },
    order: { price_package },
  })

test('a settlement is read with its codes', () => {
  // The code '-3' counts as passed, and the 1 has to stand in the record as well as in the status.
  expect(settlement({ withdraw_status: '-3', withdraw_order_type: '1' })).toMatchObject({
    status: 1,
    kind: 'goods',
    record: { withdraw_status: 1 },
  })
  expect(settlement({ withdraw_order_type: 2 }).kind).toBe('credit')
  expect(settlement({ withdraw_order_type: 3 }).kind).toBe('timing')
})

// The 95 comes from the prices, the other sums from the record. At status 1 the merchant still
// reads the figures of a waiting settlement, and 7 is a status that has none.
test.each<[status: number, variant: BreakdownVariant, figures: string[]]>([
  [0, 'review', ['结算申请金额 100', '预计打款 95']],
  [1, 'review', ['审核通过金额 90', '结算申请金额 100', '待打款金额 85']],
  [1, 'merchant', ['结算申请金额 100', '预计打款 95']],
  [2, 'merchant', ['审核通过金额 90', '结算申请金额 100', '打款金额 85', '抽成金额 5']],
  [-1, 'merchant', ['结算申请金额 100']],
  [7, 'merchant', []],
])('status %s shows a %s its sums', (withdraw_status, variant, figures) => {
  const sums = { withdraw_price: 100, agree_price: 90, wait_withdraw_price: 85, cate_price: 5 }
  const one = settlement({ withdraw_status, ...sums }, { can_withdraw: 95 })
  expect(settlementFigures(one, variant).map(({ label, value }) => `${label} ${value}`)).toEqual(figures)
})

// Codes come as numbers and as texts. The 5 matches no known way, which leaves two labels without
// a value and no account.
test.each<[Partial<SettlementRecord>, rows: string[], named?: boolean]>([
  [
    { withdraw_type: 1, card_type: 1, name: '程立新', bank_name: '江南银行', card_no: '6222' },
    ['结算方式： 银行卡', '银行卡类型： 个人', '收款人： 程立新', '收款银行： 江南银行', '收款账号： 6222'],
  ],
  [
    {
      withdraw_type: '1',
      card_type: '2',
      name: '果然鲜',
      bank_name: '江南银行',
      bank_address: '文三支行',
      card_no: '1',
    },
    [
      '结算方式： 银行卡',
      '银行卡类型： 对公账户',
      '开户名称： 果然鲜',
      '收款银行： 江南银行',
      '收款银行全称： 文三支行',
      '收款账号： 1',
    ],
  ],
  [{ withdraw_type: 2, member: { nickname: '小满' } }, ['结算方式： 微信钱包', '收款人： 小满', '姓名：'], true],
  [{ withdraw_type: 3, name: '程', alipay: 'a@b.c' }, ['结算方式： 支付宝', '收款人： 程', '收款账号： a@b.c']],
  [{ withdraw_type: 5 }, ['结算方式：', '收款人：']],
])('%o is paid so', (info, rows, named = false) => {
  // The first two rows, 结算单号 and 结算状态, are there for a merchant whatever the way of payment. The
  // false ones are gone before the slice counts.
  expect(texts(payeeRows(settlement(info), 'merchant', named)).slice(2)).toEqual(rows)
})
