import { allotStatus } from '@/api/pennoro'
import type { AllotDocument } from '@/api/pennoro'
import type { RowList } from '@/components/base/InfoRows.vue'
import { tabsOf } from '@/utils/codes'
import { row } from './rows'

const { asked, approved, sent, received, refused } = allotStatus

/** Who moves a document on: the head office always may, a store for its own end. */
type Side = 'head' | 'out' | 'enter'

/** A step that a document may take from where it stands. */
export interface AllotAction {
  at: number
  /** what is posted, and where it leads to when that is another status */
  posts: number
  leads?: number
  by: Side
  /** the button on the document, and the one in the list where it is offered there too */
  text: string
  listText?: string
  /** the question above the explanation */
  title: string
  caution?: string
}

/** A transfer between two stores, or a store's purchase from the head office. */
export interface AllotKind {
  path: 'transfer' | 'stock'
  /** what each call says of it */
  params: { type?: 1 }
  paper: string
  tabs: { value: string; title: string }[]
  actions: AllotAction[]
  /** the steps after the first one, and how many are done in each status */
  plan: string[]
  reached: Record<number, number>
  /** the quantity that the sender types */
  quantity: { title: string; missing: string }
  rows: (paper: AllotDocument, status: number) => RowList
}

export const transfers: AllotKind = {
  path: 'transfer',
  params: {},
  paper: '调拨单',
  tabs: tabsOf({
    [asked]: '审核中',
    [approved]: '待调出',
    [sent]: '调拨中',
    [received]: '已完成',
    [refused]: '调拨失败',
  }),
  actions: [
    {
      at: asked,
      posts: refused,
      by: 'head',
      text: '审核拒绝',
      listText: '拒绝',
      title: '您确定拒绝该笔调拨单申请吗？',
    },
    {
      at: asked,
      posts: approved,
      by: 'head',
      text: '审核通过',
      listText: '同意',
      title: '您确定通过该笔调拨单申请吗？',
    },
    {
      at: approved,
      posts: refused,
      by: 'out',
      text: '拒绝调出',
      listText: '拒绝调出',
      title: '您确定拒绝此次调拨吗？',
    },
    { at: approved, posts: sent, by: 'out', text: '确认调出', title: '您确定调出该批商品吗？' },
    {
      at: sent,
      posts: refused,
      by: 'enter',
      text: '拒绝入库',
      listText: '拒绝入库',
      title: '您确定拒绝入库该批商品吗？',
      caution: '拒绝后，库存将返还至调出门店，请谨慎操作。',
    },
    {
      at: sent,
      posts: received,
      by: 'enter',
      text: '确认入库',
      listText: '确认入库',
      title: '您确定入库该批商品吗？',
    },
  ],
  plan: ['审核通过', '门店调拨', '调拨完成'],
  reached: { [asked]: 1, [approved]: 2, [sent]: 3, [received]: 4 },
  quantity: { title: '实际调出数量', missing: '请填写实际调出数量' },
  rows: (paper, status) => [
    row('调入门店：', paper.enter_name),
    row('调出门店：', paper.out_name),
    row('申请商品数：', paper.goods_num),
    status === sent && row('调出商品件数：', paper.out_num),
    status === received && row('调入商品件数：', paper.enter_num),
    row('申请时间：', paper.create_time),
    status === refused && row('完成时间：', paper.finish_time),
  ],
}

/** The head office approves and sends in one step. */
export const purchases: AllotKind = {
  path: 'stock',
  params: { type: 1 },
  paper: '进货单',
  tabs: tabsOf({ [asked]: '审核中', [sent]: '待收货', [received]: '已完成', [refused]: '进货失败' }),
  actions: [
    {
      at: asked,
      posts: refused,
      by: 'head',
      text: '审核拒绝',
      listText: '拒绝',
      title: '您确定拒绝该笔进货单申请吗？',
    },
    {
      at: asked,
      posts: approved,
      leads: sent,
      by: 'head',
      text: '审核通过并发货',
      title: '您确定发货该批商品吗？',
    },
    {
      at: sent,
      posts: refused,
      by: 'enter',
      text: '拒绝入库',
      listText: '拒绝收货',
      title: '您确定拒绝入库该批商品吗？',
      caution: '拒绝后，库存将返还至总部，请谨慎操作。',
    },
    {
      at: sent,
      posts: received,
      by: 'enter',
      text: '确认入库',
      listText: '确认收货',
      title: '您确定入库该批商品吗？',
    },
  ],
  plan: ['总部发货', '进货完成'],
  reached: { [asked]: 1, [sent]: 2, [received]: 3 },
  quantity: { title: '实际发货数量', missing: '请填写实际发货数量' },
  rows: (paper, status) => [
    row('进货门店：', paper.enter_name),
    row('申请商品数：', paper.goods_num),
    status === received && row('实际发货商品件数：', paper.out_num),
    status === received && row('入库商品件数：', paper.enter_num),
    row('申请时间：', paper.create_time),
    status >= received && row('完成时间：', paper.finish_time),
  ],
}
