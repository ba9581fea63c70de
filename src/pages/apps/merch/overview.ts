/*
 * Turns the counts and amounts of two merchant dashboards into cards for a stat grid. The shop's
 * overview is written out as a literal list, in which permission checks leave out whole cards and
 * a figure may lead to a list that is already filtered. The page of a single merchant maps a
 * constant table of labels and keys instead. Both pass their values through the same fallback, so
 * a missing field shows a dash and the card keeps its shape.
 */
import type { Scalar } from '@/api/endpoint'
import type { MerchDashboardData, MerchDetailDashboardData } from '@/api/merch'
import type { Stat } from '@/components/base/StatGrid.vue'
import type { Permission } from '@/utils/access'

/** A figure, and the list in which its work is done. */
export interface Figure extends Stat {
  /**
   * A figure built without this target is marked `still` by overviewCards.
   */
  to?: { path: string; query?: Record<string, string> }
}

export interface FigureCard {
  title?: string
  columns: number
  items: Figure[]
}

/**
 * `??` replaces null and undefined alone, so a count of 0 stays 0 and isn't mistaken for missing
 * data.
 */
const shown = (value: Scalar | null | undefined) => value ?? '-'
const apply = (check_status: string) => ({ path: '/pages/apps/merch/apply/list', query: { check_status } })
const settlements = (status: string) => ({ path: '/pages/apps/merch/settlement/list', query: { status } })
/**
 * Both filters are in the query even when empty: merchants('1', '') leads to the enabled merchants
 * with `expire_status` left blank.
 */
const merchants = (status: string, expire_status: string) => ({
  path: '/pages/apps/merch/manage/list',
  query: { status, expire_status },
})

/** What the mall's merchants sell and are owed, and first of all what waits for the shop. */
export function overviewCards(data: MerchDashboardData = {}, can: (permission: Permission) => boolean): FigureCard[] {
  // `more` is spread last, so whatever a card passes wins over the defaults, `still` included. The
  // key is checked against the dashboard's type, so a misspelt field fails to compile.
  const figure = (label: string, key: keyof MerchDashboardData, more: Partial<Figure> = {}): Figure => ({
    key,
    label,
    value: shown(data[key]),
    still: !more.to,
    ...more,
  })
  // A second count in small print under a figure: with 3 disabled merchants the note reads "禁用：3",
  // and without the field "禁用：-".
  const note = (label: string, key: keyof MerchDashboardData) => `${label}：${shown(data[key])}`
  const seesMerchants = can('merch_index_view')

  // A card the user may not see stands here as `false`, which keeps the order of the others.
  // Withdrawals, trade and orders ask for no permission, so a user with neither of the two rights
  // still gets these three cards.
  const cards: (FigureCard | false)[] = [
    seesMerchants && {
      title: '入驻审核',
      columns: 2,
      items: [
        figure('待审核', 'merch_check_count', { tone: 'primary', to: apply('0') }),
        figure('审核中', 'merch_checking_count', { tone: 'danger', to: apply('1') }),
      ],
    },
    {
      title: '提现审核',
      columns: 2,
      items: [
        figure('待审核', 'withdraw_check_count', { tone: 'primary', to: settlements('0') }),
        figure('待打款', 'withdraw_agree_count', { to: settlements('1') }),
      ],
    },
    can('merch_goods_view') && {
      title: '商品审核',
      columns: 2,
      items: [figure('待审核', 'goods_check_count', { tone: 'primary', to: { path: '/pages/goods/check-list' } })],
    },
    seesMerchants && {
      title: '商户信息',
      columns: 3,
      items: [
        figure('商户数量', 'merch_count', { to: merchants('', '') }),
        figure('启用', 'enable_merch_count', { note: note('禁用', 'disable_merch_count'), to: merchants('1', '') }),
        figure('即将过期', 'expire_merch_count', {
          note: note('已过期', 'overdue_merch_count'),
          to: merchants('', '2'),
        }),
        figure('全部商品', 'goods_count'),
        figure('出售中', 'sell_goods_count', { note: note('已售罄', 'sold_out_goods_count') }),
      ],
    },
    {
      title: '交易信息',
      columns: 2,
      items: [
        figure('支付金额', 'pay_price', { tone: 'danger' }),
        figure('待结算金额', 'can_withdraw_price'),
        figure('待审核金额', 'withdraw_price'),
        figure('待打款金额', 'withdraw_remit_price'),
        figure('已打款金额', 'remit_price'),
      ],
    },
    {
      title: '订单信息',
      columns: 3,
      items: [
        figure('全部订单', 'all_order_count'),
        figure('待付款', 'pay_order_count'),
        figure('待发货', 'express_order_count'),
        figure('售后订单', 'refund_order_count'),
        figure('售后中', 'refunding_order_count'),
        figure('售后完成', 'refund_finish_order_count'),
      ],
    },
  ]
  // Drops the `false` entries; callers can count on getting real cards only.
  return cards.filter(card => !!card)
}

/**
 * A tuple keeps the table below short. The optional third entry colours the figure.
 */
type Tile = [label: string, key: keyof MerchDetailDashboardData, tone?: Figure['tone']]

/** One merchant's figures. The server calls the warehouse and the recycle bin by each other's names. */
const merchantTiles: Record<string, Tile[]> = {
  交易数据: [
    ['支付金额', 'pay_price', 'danger'],
    ['可结算金额', 'can_withdraw_price'],
    ['结算中金额', 'withdraw_price'],
    ['已打款金额', 'remit_price'],
  ],
  商品数据: [
    ['待审核', 'goods_check_count'],
    ['审核未通过', 'refused_check_count'],
    ['全部商品', 'goods_count'],
    ['待出售', 'will_sell_goods_count'],
    ['出售中', 'sell_goods_count'],
    ['已售罄', 'sold_out_goods_count'],
    ['仓库中', 'recylebin_goods_count'],
    ['回收站', 'warehouse_goods_count'],
  ],
  订单数据: [
    ['售后中', 'refunding_order_count'],
    ['售后完成', 'refund_finish_order_count'],
    ['全部订单', 'all_order_count'],
    ['待付款', 'pay_order_count'],
    ['待发货', 'express_order_count'],
    ['待收货', 'receive_order_count'],
    ['已完成', 'finish_order_count'],
    ['已关闭', 'close_order_count'],
  ],
}

/**
 * Cards and tiles come out in the order of the table. Four tiles, as in 交易数据, are set in 2
 * columns; the eight of 商品数据 in 3.
 */
export const merchantCards = (data: MerchDetailDashboardData = {}): FigureCard[] =>
  Object.entries(merchantTiles).map(([title, tiles]) => ({
    title,
    columns: tiles.length > 4 ? 3 : 2,
    items: tiles.map(([label, key, tone]) => ({ key, label, tone, value: shown(data[key]) })),
  }))
