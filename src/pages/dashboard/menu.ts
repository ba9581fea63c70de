/*
 * Decides which entries the workbench and its cashier card offer. Both lists are built as tables
 * of tuples whose last member says whether the entry shows, then mapped to objects with full page
 * paths. `dashboardMenu` weighs rights, applications and the viewer's role and returns hidden
 * entries too, marked as such. `cashierStrip` looks at the cashier's options and the printer flag
 * and returns just the visible ones.
 */
import type { CashierOptions } from '@/api/cashier'
import type { Application } from '@/api/rights'
import type { ManageApp } from '@/store/state'
import type { Permission, PermissionMap, PermissionMaps } from '@/utils/access'
import { isOn, isOne } from '@/utils/flags'
import type { MenuIcon } from './looks'

/** Who looks at the workbench, and what the shop has switched on. */
export interface Viewer {
  perms: PermissionMap
  apps: PermissionMaps['app_perms']
  merchant: boolean
  inStore: boolean
  /** the shop's own edition, which adds the points red envelope */
  custom: boolean
  /**
   * Titles for the backstage, pennoro and livestream entries, which have no fixed one in the
   * table.
   */
  names: ManageApp['icons_name']
}

export interface DashboardMenuItem {
  title: string
  icon: MenuIcon
  path: string
  visible: boolean
}

/**
 * Either of the two rights is enough.
 */
export const mayVerify = (perms: PermissionMap) =>
  isOn(perms['apps_index_manage-wxapp']) || isOn(perms['apps_manageapp_manage-app'])

/** The function menu: an entry that a person may not use is hidden, never greyed. */
export function dashboardMenu({ perms, apps, merchant, inStore, custom, names }: Viewer): DashboardMenuItem[] {
  const can = (permission: Permission) => isOn(perms[permission])
  const app = (id: Application) => isOn(apps[id])
  // A merchant is shut out here and so is a store; entries closed to one of them alone test that
  // flag themselves.
  const shopOnly = !merchant && !inStore
  // One right whose key starts with `pennoro` will do, but its flag must be exactly `true`: 1 or
  // '1' doesn't count here. The application must be on as well.
  const inventory = Object.entries(perms).some(([key, flag]) => key.startsWith('pennoro') && flag === true)

  const entries: [title: string | undefined, icon: MenuIcon, path: string, visible: boolean][] = [
    ['核销', 'icon_verify', 'verify/index', mayVerify(perms)],
    ['会员概况', 'icon_member_index', 'member/index', can('member_list_view') && shopOnly],
    ['全部会员', 'icon_member_list', 'member/list', can('member_list_view') && !merchant],
    ['商品管理', 'icon_goods_list', 'goods/list', can('goods_view')],
    ['订单概况', 'icon_order_index', 'order/index', can('order_view') && !inStore],
    ['订单管理', 'icon_order_list', 'order/list', can('order_view')],
    ['售后订单', 'icon_order_refund', 'order/refund', can('order_view')],
    ['数据统计', 'icon_statistic', 'statistic/index', can('statistics_index_view')],
    ['收款码', 'icon_facepay', 'apps/facepay/index', app('facepay')],
    ['分销管理', 'icon_commission', 'apps/commission/index', app('commission') && shopOnly],
    [names.icon_backstage, 'icon_backstage', 'apps/backstage/index', app('backstage') && shopOnly],
    ['积分红包', 'icon_integralRedEnvelope', 'integralRedEnvelope/list', custom && app('bonuspacket') && shopOnly],
    [names.icon_pennoro, 'icon_pennoro', 'pennoro/index', app('pennoro') && inventory],
    ['商户管理', 'icon_merch', 'apps/merch/index', app('merch') && shopOnly],
    ['分账提现', 'icon_withdraw', 'apps/merch/withdraw/index', app('merch') && shopOnly],
    ['推广员管理', 'icon_promoter', 'apps/merch/promoter/list', app('merch') && shopOnly],
    [
      '结算',
      'icon_settlement',
      'merch/settlement/index',
      can('merch_settlement_overview_view') && app('merch') && merchant && !inStore,
    ],
    ['押金退还', 'icon_deliverwater', 'apps/deliverwater/deposit', app('deliverwater')],
    ['分拣', 'icon_sortation', 'apps/sortation/index', app('sortation') && can('sortation_manage')],
    ['团购配货', 'icon_delivery', 'apps/delivery/index', app('mttuan') && can('mttuan_manage')],
    [names.icon_livestream, 'icon_livestream', 'livestream/list', true],
  ]
  // Nothing is filtered out, so whoever draws the menu must heed `visible`. A name that is
  // undefined becomes an empty title.
  return entries.map(([title = '', icon, path, visible]) => ({ title, icon, path: `/pages/${path}`, visible }))
}

export interface CashierEntry {
  title: string
  icon: 'plate' | 'balance' | 'points' | 'times' | 'coupon' | 'card' | 'printer'
  /**
   * `cashierStrip` sets this on each of its entries and leaves `run` out.
   */
  path?: string
  /** what a tap does where it opens no page */
  run?: () => unknown
}

/** The strip of the cashier card. */
export function cashierStrip(options: CashierOptions | null | undefined, hasPrinter: unknown): CashierEntry[] {
  // Without options both groups are empty, which leaves the printer as the only possible entry.
  const { member_service: service = {}, mis_entity_goods: goods = {} } = options ?? {}
  // Both recharge entries open the same page and differ in `type`: 1 for the balance, 2 for the
  // points.
  const entries: [title: string, icon: CashierEntry['icon'], path: string, visible: boolean][] = [
    ['余额充值', 'balance', 'recharge?type=1', isOne(service.balance_recharge)],
    ['积分充值', 'points', 'recharge?type=2', isOne(service.integral_recharge)],
    ['计次时', 'times', 'serviceGoods?goodsType=7', isOne(goods.timegoods)],
    ['送优惠券', 'coupon', 'coupon', isOne(service.coupon_send)],
    ['开会员卡', 'card', 'card', isOne(service.membercard)],
    ['打印机', 'printer', 'printer', isOn(hasPrinter)],
  ]
  // The flag is dropped after filtering, so the order of the table is the order on the card.
  return entries
    .filter(([, , , visible]) => visible)
    .map(([title, icon, path]) => ({ title, icon, path: `/pages/cashier/${path}` }))
}
