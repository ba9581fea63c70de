/*
 * Lists the merchants that a shop starts with, each paired with its goods as titles and prices.
 * Expiry times are counted from the day the module loads, and a negative number of days lies
 * ahead: `daysAgo(-275)` is still to come, while `daysAgo(8)` has passed. Between them the entries
 * cover different states, such as one with a sign-in, one that never expires and a lapsed one
 * without goods.
 */
import { daysAgo } from '../random'
import type { Merchant } from './merchants'

/**
 * Four fields are required; whatever else an entry leaves out has to be filled in by the code that
 * uses it.
 */
type Stall = Pick<Merchant, 'name' | 'desc' | 'contact_name' | 'category'> & Partial<Merchant>

/** Who sells in the shop from the start, and what. */
export const stalls: [merchant: Stall, goods: [title: string, price: number][]][] = [
  [
    {
      name: '果然鲜水果档',
      desc: '当季水果，现切现卖',
      category: '生鲜水果',
      contact_name: '程立新',
      uid: 5,
      account: 'merchant',
      plan_id: 1,
      plan_name: '旺铺年度套餐',
      expire_time: `${daysAgo(-275)} 23:59:59`,
      margin_money: '2000.00',
      margin_type: 1,
      merch_tags: [{ value: '产地直采' }, { value: '坏果包赔' }],
      group_ids: [1],
    },
    [
      ['麒麟西瓜 一个装', 29.9],
      ['无锡水蜜桃 8 只装', 45.8],
      ['库尔勒香梨 5 斤装', 32.5],
    ],
  ],
  [
    {
      name: '一亩田果园',
      desc: '当季水果，产地直发',
      category: '生鲜水果',
      contact_name: '田秀英',
      is_forever: 1,
      settle_type: 3,
      show_switch: 1,
      show_end_time: `${daysAgo(-20)} 18:00`,
      group_ids: [1, 2],
    },
    [
      ['烟台大樱桃 2 斤装', 88],
      ['富平吊柿饼 500g', 36.9],
    ],
  ],
  [
    {
      name: '老街豆腐坊',
      desc: '每天清晨现磨现做',
      category: '豆制品',
      contact_name: '倪国良',
      expire_time: `${daysAgo(-12)} 23:59:59`,
      margin_money: '1000.00',
      settle_type: 4,
    },
    [
      ['卤水老豆腐 500g', 6.5],
      ['手工千张 300g', 8.8],
    ],
  ],
  [
    {
      name: '阿婆腌菜铺',
      desc: '',
      category: '干货酱菜',
      contact_name: '沈阿珍',
      expire_time: `${daysAgo(8)} 23:59:59`,
      status: 0,
      group_ids: [2],
    },
    [],
  ],
]
