import {
  allotCreate,
  allotStatus,
  getAllotOne,
  getCheckDetail,
  getCheckList,
  getDeliveryList,
  getStockDetail,
  getStockList,
  getTransferList,
  movementType,
  setCheckAdd,
  setStockAdd,
  setStockBreakage,
  setStockDelivery,
} from '@/api/pennoro'
import type { DraftLine, Holder, PaperBody } from '@/api/pennoro'
import { extract } from '@/api/endpoint'
import type { Adds, Reply, Scalar } from '@/api/endpoint'
import { getGlobalStore } from '@/store'
import type { DraftKind } from '@/store/state'
import { isOn } from '@/utils/flags'
import type { PostedLine, SentGoods } from './posted'
import { countAsSeen, moveStock } from './shelf'
import type { ByShelf } from './shelf'

/** A document as it is sent, and what its list will show of it. */
export interface Posting {
  scope: Holder
  body: PaperBody
  /** between whom it moves goods */
  ends: Pick<PaperBody, 'store_out_id' | 'store_enter_id' | 'type'>
  lines: DraftLine[]
  /** of the lines what tells this document from another one */
  goods: SentGoods[]
  /** what was paid for it, where it says so */
  cost?: number
}

/** A document in its list; what that doesn't show is left out. */
export interface Posted {
  id: Scalar
  kinds?: Scalar
  pieces: Scalar
  cost?: Scalar
}

/** What moves stock: six kinds of documents are written on one page. */
export interface DocumentKind {
  draft: DraftKind
  /** what is done, and what the document is called */
  word: string
  paper: string
  quantity: { title: string; missing: string }
  /** of a piece, where one is paid */
  price?: 'price' | 'buy_price'
  /** weights are typed in a unit of one's choice */
  units: boolean
  /** it belongs to one holder of stock, whom its page names */
  owned: boolean
  button: string
  question: () => string
  success: string
  change: Adds<object, PaperBody>
  /** the name of the lines in what is sent, and what each of them says */
  list: 'stock_list' | 'goods_list'
  fields: (keyof DraftLine)[]
  /** posts it with an eye on the shelf */
  byShelf?: ByShelf
  /** the newest of their list, where a new one would stand */
  newest: (posting: Pick<Posting, 'scope' | 'ends'>) => Promise<Reply<{ list: Posted[] }>>
  /** what is in one of them */
  linesOf: (id: Scalar, ends: Posting['ends']) => Promise<Reply<{ lines: PostedLine[] }>>
}

const first = { page: 1, pagesize: 20 }
const all = { page: 1, pagesize: 99999, keywords: '' }

/** What follows from the word, or is the same for most. */
type Usual = 'paper' | 'quantity' | 'units' | 'owned' | 'button' | 'question' | 'success' | 'list'

const kind = (
  draft: DraftKind,
  word: string,
  change: DocumentKind['change'],
  own: Omit<DocumentKind, 'draft' | 'word' | 'change' | Usual> & Partial<Pick<DocumentKind, Usual>>,
): DocumentKind => ({
  draft,
  word,
  paper: `${word}单`,
  change,
  quantity: { title: `${word}数量`, missing: `请填写${word}数量` },
  units: true,
  owned: true,
  button: `确认${word}`,
  question: () => `您确认${word}吗？`,
  success: `${word}成功`,
  list: 'stock_list',
  ...own,
})
const stockDocuments =
  (list: typeof getStockList, type: number): DocumentKind['newest'] =>
  ({ scope }) =>
    extract(list({ ...first, stock_no: '', type, ...scope }), ({ list }) => ({
      list: list.map(({ id, goods_count, goods_num, buyer_price }) => ({
        ...{ id, kinds: goods_count, pieces: goods_num },
        cost: buyer_price,
      })),
    }))

const stockLines: DocumentKind['linesOf'] = id =>
  extract(getStockDetail({ ...all, id }), ({ list }) => ({
    lines: list.map(line => ({ ...line, quantity: line.change_stock })),
  }))

/**
 * Between stores; those of `type` 1 are purchases from the main shop. They are listed by how far they have come, and the
 * head office may have taken a new one further before anybody looks for it.
 */
const allotments: DocumentKind['newest'] = async ({ ends }) => {
  const lists = Object.values(allotStatus).map(status => getTransferList({ ...first, stock_no: '', status, ...ends }))
  const found: Posted[] = []
  for (const reply of await Promise.all(lists)) {
    if (reply.error !== 0) return reply
    found.push(...reply.list.map(({ id, goods_num }) => ({ id, pieces: goods_num })))
  }
  return { error: 0, list: found }
}
const allotLines: DocumentKind['linesOf'] = (id, { type }) =>
  extract(getAllotOne({ id, keywords: '', ...(isOn(type) && { type }) }), ({ allot_goods }) => ({
    lines: allot_goods.map(line => ({ ...line, quantity: line.allot_stock })),
  }))

export const inbound = kind('warehousing', '入库', setStockAdd, {
  price: 'price',
  fields: ['id', 'goods_id', 'price', 'stock', 'remark', 'diy_unit'],
  byShelf: moveStock('warehousing'),
  newest: stockDocuments(getStockList, movementType.inbound),
  linesOf: stockLines,
})

export const outbound = kind('outbound', '出库', setStockDelivery, {
  fields: ['id', 'goods_id', 'stock', 'remark', 'diy_unit'],
  byShelf: moveStock('outbound'),
  newest: stockDocuments(getDeliveryList, movementType.outbound),
  linesOf: stockLines,
})

export const breakage = kind('breakage', '报损', setStockBreakage, {
  fields: outbound.fields,
  byShelf: moveStock('breakage'),
  newest: stockDocuments(getDeliveryList, movementType.breakage),
  linesOf: stockLines,
})

export const stocktaking = kind('stocktaking', '盘点', setCheckAdd, {
  list: 'goods_list',
  fields: ['id', 'stock', 'remark', 'diy_unit'],
  byShelf: countAsSeen,
  newest: ({ scope }) =>
    extract(getCheckList({ ...first, stock_no: '', uid: '', ...scope }), ({ list }) => ({
      list: list.map(({ id, goods_num, new_num }) => ({ id, kinds: goods_num, pieces: new_num })),
    })),
  linesOf: id =>
    extract(getCheckDetail({ ...all, id }), ({ list }) => ({
      lines: list.map(line => ({ ...line, quantity: line.new_stock })),
    })),
})

export const transfer = kind('transfer', '调拨', allotCreate, {
  quantity: { title: '预计调拨数量', missing: '请填写调拨数量' },
  owned: false,
  button: '发起调拨',
  fields: ['goods_id', 'stock', 'option_id', 'cost_price', 'diy_unit'],
  newest: allotments,
  linesOf: allotLines,
})

/** A store buys from the main shop, or is sent goods by it. */
export const purchase = kind('transfer', '发货', allotCreate, {
  paper: '进货单',
  quantity: { title: '预计发货数量', missing: '请填写发货数量' },
  price: 'buy_price',
  units: false,
  owned: false,
  button: '申请进货',
  question: () => (isOn(getGlobalStore().isMultistore) ? '您确定申请进货吗？' : '您确认发货吗？'),
  fields: ['goods_id', 'stock', 'buy_price', 'option_id', 'cost_price'],
  newest: allotments,
  linesOf: allotLines,
})
