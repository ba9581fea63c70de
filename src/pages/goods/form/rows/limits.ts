/*
 * Lays out how many of a goods one buyer may have and who may see or buy it. A wholesale goods
 * gets a single row for the levels that may buy. Other goods get amounts per order, one limit per
 * buyer whose rows come from perBuyer, and the permissions. The chosen kinds of buyer are kept in
 * `page.kinds`, apart from the goods, and each brings a row that edits its own list of ids on the
 * goods.
 */
import { goodsKind } from '@/api/order-codes'
import { cellOf } from '@/components/base/cells'
import { isType, restrictions } from '../model'
import type { FormGoods, Restriction } from '../model'
import { numbers } from './kinds'
import type { Cells, RowContext, Section } from './kinds'

/**
 * The order here is the order of the choices and of the rows below them. With level and card
 * chosen, two rows follow, which fill buy_perm_levelids and buy_perm_membercardids.
 */
const kinds: { id: Restriction; name: string }[] = [
  { id: 'level', name: '会员等级' },
  { id: 'label', name: '会员标签' },
  { id: 'card', name: '会员卡' },
  { id: 'portrait', name: '会员群体' },
  { id: 'commission', name: '分销等级' },
]

/**
 * Names the page's list from which each kind is chosen. The keys must match those of restrictions,
 * since both are looked up by the same id.
 */
const lists = {
  level: 'member_level',
  label: 'member_label_list',
  card: 'member_card_list',
  portrait: 'member_portrait_list',
  commission: 'commission_level_list',
} as const

/**
 * Every limit is a whole number. In the custom limit two of these cells read as one sentence: 7
 * and 2 mean at most 2 pieces every 7 days.
 */
const amount = (title: string, field: keyof FormGoods & string, unit = '件', placeholder = '') =>
  ({ title, field, input: 'whole', unit, placeholder }) as Cells[number]

/** What one buyer may have, by the kind of limit. */
const perBuyer: Record<number, Cells> = {
  1: [amount('永久限购', 'max_buy_total')],
  2: [
    amount('每天限购', 'max_buy_day'),
    amount('每周限购', 'max_buy_week'),
    amount('每月限购', 'max_buy_month'),
    amount('每年限购', 'max_buy_year'),
  ],
  3: [amount('每', 'max_buy_per_day', '天', '天数'), amount('限购', 'max_buy_per_day_num', '件', '数量')],
}

/** How many may be bought, and by whom. The page draws the two kinds of steps. */
export function limits({ page }: RowContext): Section {
  const { goods, wholesaler_goods } = page.form
  const title = '商品限购'
  // The levels belong to the wholesale record and not to the goods, so the cell is bound to that
  // record. It is locked while the page has no levels to offer.
  if (isType(goods, goodsKind.wholesale))
    return {
      title,
      cells: [
        cellOf(wholesaler_goods, {
          title: '批发等级购买权限',
          field: 'wholesaler_buy_perm_levelids',
          choices: page.levels,
          nameKey: 'title',
          multiple: true,
          search: true,
          locked: !page.levels,
        }),
      ],
    }
  return {
    title,
    cells: [
      {
        title: '单笔最少购买数量',
        field: 'min_buy',
        input: 'whole',
        unit: '件',
        notes: ['用户单次下单时最少购买的商品数量，超出库存，无法下单'],
      },
      { title: '调整购买数量', slot: 'steps', wide: true },
      !isType(goods, goodsKind.booking) && {
        title: '单笔最多购买数量',
        field: 'max_buy_once',
        input: 'whole',
        unit: '件',
        notes: ['用户单次下单时最多购买的商品数量，超出库存，无法下单'],
      },
      {
        title: '每人限购数量',
        field: 'is_buy_num_limit',
        choices: numbers('不限购', '永久限购', '周期限购', '自定义限购'),
        sheetTitle: '每人限购',
      },
      ...(perBuyer[Number(goods.is_buy_num_limit)] ?? []),
      {
        title: '浏览权限',
        field: 'browse_perm_levelids',
        choices: page.member_level,
        multiple: true,
        search: true,
        sheetTitle: '允许浏览的会员等级',
      },
      cellOf(page, { title: '购买权限', field: 'kinds', choices: kinds, multiple: true, sheetTitle: '购买限制' }),
      ...kinds
        .filter(kind => page.kinds.includes(kind.id))
        .map(({ id, name }): Cells[number] => ({
          title: `允许的${name}`,
          field: restrictions[id],
          choices: page[lists[id]],
          multiple: true,
          search: true,
          sheetTitle: `允许购买的${name}`,
        })),
    ],
  }
}
