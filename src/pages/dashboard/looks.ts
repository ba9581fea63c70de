/*
 * Ties every icon name of the function menu to a drawing and a hue. The table is checked with
 * `satisfies`, which tests each pair yet keeps the exact keys, and the type of permitted names is
 * taken from those keys. The menu's entries are typed with it, so a new entry needs its pair here
 * first. Hues need not be unique: `icon_verify` and `icon_order_list` share 218.
 */
import type { Component } from 'vue'
import Backstage from '~icons/ri/user-received-2-fill'
import Commission from '~icons/ri/share-circle-fill'
import Delivery from '~icons/ri/truck-fill'
import Facepay from '~icons/ri/qr-code-fill'
import Goods from '~icons/ri/shopping-bag-3-fill'
import Live from '~icons/ri/live-fill'
import Member from '~icons/ri/vip-crown-fill'
import Members from '~icons/ri/group-fill'
import Merch from '~icons/ri/building-4-fill'
import Order from '~icons/ri/file-chart-fill'
import Orders from '~icons/ri/file-list-3-fill'
import Pennoro from '~icons/ri/archive-fill'
import Promoter from '~icons/ri/user-star-fill'
import RedEnvelope from '~icons/ri/red-packet-fill'
import Refund from '~icons/ri/customer-service-fill'
import Settlement from '~icons/ri/bill-fill'
import Sortation from '~icons/ri/scales-3-fill'
import Statistic from '~icons/ri/bar-chart-box-fill'
import Verify from '~icons/ri/qr-scan-2-line'
import Water from '~icons/ri/drop-fill'
import Withdraw from '~icons/ri/hand-coin-fill'

/** Each entry's drawing and its place on the colour wheel. */
export const looks = {
  icon_verify: [Verify, 218],
  icon_member_index: [Member, 35],
  icon_member_list: [Members, 24],
  icon_goods_list: [Goods, 160],
  icon_order_index: [Order, 262],
  icon_order_list: [Orders, 218],
  icon_order_refund: [Refund, 350],
  icon_statistic: [Statistic, 190],
  icon_facepay: [Facepay, 145],
  icon_commission: [Commission, 300],
  icon_backstage: [Backstage, 245],
  icon_integralRedEnvelope: [RedEnvelope, 5],
  icon_pennoro: [Pennoro, 205],
  icon_merch: [Merch, 225],
  icon_withdraw: [Withdraw, 40],
  icon_promoter: [Promoter, 285],
  icon_settlement: [Settlement, 170],
  icon_deliverwater: [Water, 200],
  icon_sortation: [Sortation, 130],
  icon_delivery: [Delivery, 28],
  icon_livestream: [Live, 335],
} satisfies Record<string, [icon: Component, hue: number]>

/**
 * Were the table annotated as a `Record<string, …>` instead, this would widen to `string` and a
 * misspelt icon in the menu would compile.
 */
export type MenuIcon = keyof typeof looks
