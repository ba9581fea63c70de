/*
 * Holds what the order list page needs around its request: the tabs and search menus, the empty
 * filters, the parameters built from a search, and the rows made from the reply. A search starts
 * from emptyFilters, is changed through the cells of filterCells, whose field names are keys of
 * those filters, and is flattened by orderQuery. The lists of choices come partly from the
 * server's reply and partly from tables here, so the cells can be built before there is a reply.
 * The functions keep no state and leave their arguments unchanged.
 */
import type { OrderListReply, OrderRecord } from '@/api/order'
import { goodsKind } from '@/api/order-codes'
import type { FilterCell, FilterChoice, FilterValues } from '@/components/base/filters'
import { choicesOf } from '@/utils/codes'
import { monthDay } from '@/utils/dates'
import { is } from '@/utils/flags'

export const orderListTabs = [
  { value: '', title: '全部' },
  { value: '0', title: '待付款' },
  { value: '1', title: '待发货' },
  { value: '2', title: '待收货' },
  { value: '3', title: '已完成' },
  { value: '-1', title: '已关闭' },
]

/** The after-sale list has one endpoint; its tabs are the state of the orders' after-sale cases. */
export const refundTabs = [
  { value: 1, title: '售后中' },
  { value: 2, title: '售后完成' },
  { value: '0', title: '未售后' },
]

/**
 * Each type is the menu that orderQuery branches on. A type it doesn't know would send its
 * keywords nowhere.
 */
export const searchMenus = [
  { type: 'order_no', value: '订单编号' },
  { type: 'express_sn', value: '物流单号' },
  { type: 'member_nickname', value: '会员昵称' },
  { type: 'buyer_name', value: '收货人姓名' },
  { type: 'buyer_mobile', value: '收货人手机号' },
  { type: 'goods_title', value: '商品名称' },
]

/** The tab on which the list opens. */
export function firstTab({ type = '', facepay_code_id, tab = '' }: Record<string, string | undefined>) {
  // Words a link may use for a tab; each value has to be one of orderListTabs.
  const named: Record<string, string> = { pay: '0', express: '1', receive: '2', finish: '3', cancel: '-1' }
  // An unknown or absent type gives undefined here and falls through; with a facepay_code_id the
  // list then opens on the finished orders, otherwise on the tab asked for.
  const wanted = named[type] ?? (facepay_code_id ? '3' : tab)
  // A tab that doesn't exist falls back to '', all orders.
  return orderListTabs.some(({ value }) => value === wanted) ? wanted : ''
}

/**
 * The keys are also the names of the request parameters, since orderQuery spreads the filters.
 * time_type and property start with a real choice instead of ''.
 */
export const emptyFilters = {
  order_type: '',
  time_type: 'create_time',
  time1: '',
  time2: '',
  goods_type: '',
  goods_title: '',
  dispatch_type: '',
  is_refund: '',
  pay_type: '',
  create_from: '',
  property: '0',
  shop_id: '',
}

export interface OrderSearch {
  filters: typeof emptyFilters
  keywords: string
  /** what the keywords are looked for in */
  menu: string
  member_id?: string
  facepay_code_id?: string
}

/** `OrderListQuery`: the server has a parameter of its own for each kind of keyword. */
export function orderQuery({ filters, keywords, menu, member_id = '', facepay_code_id = '' }: OrderSearch) {
  const { time1, time2 } = filters
  // The three menus that look for a person; their keywords go out as member_keywords.
  const ofMember = ['member_nickname', 'buyer_name', 'buyer_mobile'].includes(menu)
  const ofOrder = menu === 'order_no' || menu === 'express_sn'
  // The spread comes first so that the keys below win. For 'goods_title' with '米', goods_title is
  // '米' whatever the filter says, while keywords stays '' and keywords_type 'order_no'.
  return {
    ...filters,
    status: '',
    'time[0]': time1,
    'time[1]': time2,
    keywords: ofOrder ? keywords : '',
    keywords_type: ofOrder ? menu : 'order_no',
    member_keywords: ofMember ? keywords : '',
    member_keywords_type: ofMember ? menu : '',
    goods_title: menu === 'goods_title' ? keywords : filters.goods_title,
    member_id,
    facepay_code_id,
  }
}

/**
 * Puts a choice with an empty id in front, by which the filter is taken back to its value in
 * emptyFilters.
 */
const choices = (names: Record<string, string>): FilterChoice[] => [{ id: '', name: '全部' }, ...choicesOf(names)]

const channels = choices({
  0: '公众号',
  1: '微信小程序',
  2: 'H5/WAP',
  3: 'APP',
  4: 'PC',
  5: '代客下单',
  6: '收银台',
  7: '百度小程序',
  9: '抖音小程序',
})
/** These are written in small letters once they are chosen. */
const smallChannels: Record<string, string> = { 2: 'h5/wap', 3: 'app', 4: 'pc' }

/**
 * The server calls the id of a choice key; the other fields pass through. A missing list gives no
 * choices.
 */
const sent = (list: OrderListReply['pay_type_list'] = []): FilterChoice[] =>
  list.map(({ key, ...choice }) => ({ ...choice, id: key }))

/**
 * The ids are the values of time_type: they decide which moment time1 and time2 are compared with.
 */
const timeKinds: FilterChoice[] = [
  { id: 'create_time', name: '下单时间' },
  { id: 'pay_time', name: '支付时间' },
  { id: 'send_time', name: '发货时间' },
  { id: 'finish_time', name: '完成时间' },
]

interface CellOptions {
  /** the after-sale list has tabs for the state of the cases */
  isRefund?: boolean
  /** orders of one application only */
  source?: string
  /** the chosen channel */
  channel?: FilterValues[string]
}

export function filterCells(
  reply: OrderListReply | undefined,
  { isRefund, source = '', channel }: CellOptions,
): FilterCell<typeof emptyFilters>[] {
  // For these two sources the cells for goods type, delivery type and after-sale state are left
  // out.
  const narrow = source === 'hotel' || source === 'knowledge'
  // The first merchant of the reply gets the main shop's tag, so the order in which they are sent
  // matters.
  const merchants = (reply?.merch_list ?? []).map(({ shop_id, name }, index) => ({
    id: shop_id,
    name,
    tag: index ? '' : '主商城',
  }))
  // A cell that doesn't apply stands as false, which keeps the order of the others readable in one
  // place.
  const cells: (FilterCell<typeof emptyFilters> | false)[] = [
    { title: '订单类型', field: 'order_type', choices: sent(reply?.order_type_list) },
    {
      title: '下单时间',
      from: 'time1',
      until: 'time2',
      kinds: { field: 'time_type', choices: timeKinds },
      quick: true,
    },
    !narrow && { title: '商品类型', field: 'goods_type', choices: sent(reply?.goods_type_list) },
    { title: '商品标题', field: 'goods_title', input: 'text', placeholder: '请输入商品标题' },
    !narrow && {
      title: '配送类型',
      field: 'dispatch_type',
      choices: choices({ 1: '快递', 2: '自提', 3: '同城配送' }),
    },
    !narrow &&
      !isRefund && {
        title: '售后状态',
        field: 'is_refund',
        choices: choices({ 0: '未售后', 1: '售后中', 2: '售后完成' }),
      },
    { title: '支付方式', field: 'pay_type', choices: sent(reply?.pay_type_list) },
    { title: '订单来源', field: 'create_from', choices: channels, shown: smallChannels[String(channel)] },
    {
      title: '订单属性',
      field: 'property',
      choices: [
        { id: '0', name: '全部订单' },
        { id: '1', name: '商城订单' },
        { id: '2', name: '带货订单' },
      ],
    },
    { title: '订单商户', field: 'shop_id', choices: [{ id: '', name: '全部' }, ...merchants], tagKey: 'tag' },
  ]
  // Takes out the false entries, so that callers get cells only.
  return cells.filter(cell => !!cell)
}

/** A row as the card shows it: its units counted, and the stay on every line of a hotel order. */
export function listRow(order: OrderRecord): OrderRecord {
  // The default makes an order without lines count 0 units instead of failing.
  const { order_goods = [], intake_start_date, intake_end_date } = order
  // False for anything but a room order; otherwise a text such as '入住：12月30日 - 01月02日'.
  const stay = is(order.type, goodsKind.room) && `入住：${monthDay(intake_start_date)} - ${monthDay(intake_end_date)}`
  // Order and changed lines are copies. Number keeps totals sent as strings from being joined: 1
  // and '2' make 3.
  return {
    ...order,
    goods_count: order_goods.reduce((sum, line) => sum + Number(line.total), 0),
    order_goods: stay ? order_goods.map(line => ({ ...line, option_title: stay })) : order_goods,
  }
}
