/*
 * Describes where a sorted order goes and when, once for a card in a list and once for the order's
 * own page. Both read the same record and choose rows by its dispatch type; receiver and pickup
 * number are shared between them.
 */
import type { SortDelivery } from '@/api/sortation'
import { dispatchType } from '@/api/order-codes'
import type { RowList } from '@/components/base/InfoRows.vue'
import { labelOf } from '@/utils/codes'
import { is } from '@/utils/flags'

export const wayOf = ({ dispatch_type }: Pick<SortDelivery, 'dispatch_type'>) =>
  labelOf({ 1: '快递发货', 2: '到店自提', 3: '同城配送' }, dispatch_type)

/**
 * Number 7 gives "#7". Without one the text is empty, which leaves the row to its `empty` setting.
 */
const numberOf = ({ gen_num }: SortDelivery) => (gen_num ? `#${gen_num}` : '')

function receiver(order: SortDelivery): RowList {
  const { buyer_name, buyer_mobile, address_country, address_province, address_city, address_area, address_detail } =
    order
  // Name and phone are filtered before joining, so a missing one leaves no stray space. The
  // address needs no filter: join turns undefined parts into nothing.
  return [
    { label: '收件信息：', value: [buyer_name, buyer_mobile].filter(Boolean).join(' ') },
    {
      label: '收货地址：',
      value: [address_country, address_province, address_city, address_area, address_detail].join(''),
      long: true,
    },
  ]
}

/** Where an order goes and when, in a list's card. */
export function cardRows(order: SortDelivery): RowList {
  const { dispatch_type, expect_send_time, self_pickup_name } = order
  // Pickup returns early, since nobody is to be sent an address.
  if (is(dispatch_type, dispatchType.pickup))
    return [
      { label: '自提点：', value: self_pickup_name, empty: '-' },
      { label: '自提时间：', value: expect_send_time },
      { label: '取单号：', value: numberOf(order), empty: '-' },
    ]
  // Express shows the receiver alone; time and number are added for city delivery.
  return [
    ...receiver(order),
    ...(is(dispatch_type, dispatchType.city)
      ? [
          { label: '配送时间：', value: expect_send_time },
          { label: '取单号：', value: numberOf(order) },
        ]
      : []),
  ]
}

/** The same on the order's own page, which says what is missing. */
export function detailRows(order: SortDelivery): RowList {
  const { dispatch_type, expect_send_time, self_pickup_name } = order
  const picksUp = is(dispatch_type, dispatchType.pickup)
  // Unlike the card, this asks for "not express", so an unknown dispatch type also gets time and
  // number rows. The time row serves both ways, with its label changed for pickup.
  return [
    ...(picksUp ? [] : receiver(order)),
    !is(dispatch_type, dispatchType.express) && {
      label: picksUp ? '自提时间：' : '配送时间：',
      value: expect_send_time,
      empty: '-',
    },
    !is(dispatch_type, dispatchType.express) && { label: '取单号：', value: numberOf(order), empty: '-' },
    picksUp && { label: '自提点：', value: self_pickup_name, empty: '-' },
  ]
}
