/** Everything that the platform knows to allow a person, as it writes it. A new right is a line here. */
export const rights = [
  'apps.index.view',
  'apps.manageapp.view',
  'apps.index.manage-wxapp',
  'apps.manageapp.manage-app',
  'goods.view',
  'goods.manage',
  'goods.costview',
  'goods.costmanage',
  'merch.goods.view',
  'merch.goods.manage',
  'member.list.view',
  'member.list.manage',
  'member.recharge.balance',
  'member.recharge.credit',
  'order.view',
  'order.overview.view',
  'order.manage',
  'order.send',
  'order.close',
  'order.change-price',
  'order.close-and-refund',
  'statistics.index.view',
  'statistics.trade.view',
  'statistics.goods.view',
  'statistics.member.view',
  'checkstand.console.view',
  'sortation.manage',
  'mttuan.manage',
  'merch.index.view',
  'merch.index.manage',
  'merch.index.delete',
  'merch.settlement.overview.view',
  'pennoro.goods.view',
  'pennoro.inspector.view',
  'pennoro.inspector.manage',
] as const

export type Right = (typeof rights)[number]

/** What a shop lets its stores do. */
export type StorePower =
  | 'goods.create'
  | 'goods.type'
  | 'goods.sale.switch'
  | 'order.price.change'
  | 'order.confirm.payment'
  | 'order.refund'
  | 'member.balance.recharge'
  | 'member.credit.recharge'
  | 'member.coupon.send'

/** What a shop may have switched on, as the platform writes it. */
export type Application =
  | 'allpeopleextend'
  | 'backstage'
  | 'bonuspacket'
  | 'bookease'
  | 'booking'
  | 'channel_baidu'
  | 'channel_dyapp'
  | 'channel_uapp'
  | 'channel_wap'
  | 'channel_wechat'
  | 'channel_wxapp'
  | 'checkstand'
  | 'checkstand_ass'
  | 'commission'
  | 'commissionpush'
  | 'customer'
  | 'deliverwater'
  | 'diyunit'
  | 'dycoupon'
  | 'entrust_merch'
  | 'exchange'
  | 'facepay'
  | 'giftpackage'
  | 'hotel'
  | 'livestream'
  | 'membercard'
  | 'merch'
  | 'mttuan'
  | 'mttuan_deliver'
  | 'pc'
  | 'pennoro'
  | 'pospal'
  | 'regionalagency'
  | 'sortation'
  | 'store'
  | 'timegoods'
  | 'videocommerce'
