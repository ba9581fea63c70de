/*
 * Keeps a log of picks for each shop and answers the route that searches it. noteSort adds a
 * record while a pick is being written, and the route filters, pages and labels the records when
 * they are read. The seed has to run before the first pick, as it creates the list.
 */
import { recordList } from '../../src/api/sortation'
import type { SortRecordRow } from '../../src/api/sortation'
import { isWeighed } from '../goods/goods'
import type { Order, OrderLine } from '../order/order'
import { moment } from '../random'
import { answers, number, rows, text } from '../routes'
import type { Area, Call } from '../routes'

/**
 * The label texts are left out because the route derives them from the codes when it answers.
 */
interface SortRecord extends Omit<SortRecordRow, 'type_text' | 'operation_type_text'> {
  order_id: number
  /** in which view it was picked */
  type: number
  operation_type: number
}

declare module '../shop' {
  interface Shop {
    /** newest first */
    sortRecords: SortRecord[]
  }
}

/**
 * The keys are the type a pick request sends; the list route also returns the whole table beside
 * the rows.
 */
const modes: Record<number, string> = { 1: '按订单分拣', 2: '按商品分拣', 3: '按客户分拣', 4: '按自提点分拣' }
const operations: Record<number, string> = { 1: '拣货', 2: '修改' }

/** Writes down who has picked what. */
export function noteSort(call: Call, order: Order, line: OrderLine, value: number, again: boolean) {
  const { shop, account, query } = call
  const weighed = isWeighed(line)
  // Added in front to keep the newest first. Goods names are copied, so a record does not depend
  // on the line later on. Either total or weight_total is filled, the other is blank.
  shop.sortRecords.unshift({
    id: shop.nextId(),
    order_id: order.id,
    order_no: order.order_no,
    thumb: line.thumb,
    goods_title: line.title,
    option_title: line.option_title,
    goods_type: line.type,
    total: weighed ? '' : value,
    diy_unit: line.diy_unit || '件',
    weight_total: weighed ? value : '',
    unit: line.unit,
    type: number(query.type, 1),
    operation_type: again ? 2 : 1,
    name: account.username,
    create_time: moment(),
  })
}

export const sortRecords: Area = {
  seed(shop) {
    shop.sortRecords = []
  },

  routes: [
    answers(recordList, ({ shop, orders, query }) => {
      // Limits the log to orders this call has been given; records of other orders stay hidden.
      const seen = new Set(orders.map(order => order.id))
      const has = (value: string, part: unknown) => value.includes(text(part).trim())
      // Times are compared as text. A blank end becomes '9', which sorts after a time that starts
      // with '2'.
      const page = rows(
        shop.sortRecords.filter(
          one =>
            seen.has(one.order_id) &&
            has(one.order_no, query.order_no) &&
            has(one.goods_title, query.goods_title) &&
            has(one.name, query.manager_name) &&
            (!text(query.type) || text(one.type) === text(query.type)) &&
            (!text(query.operation_type) || text(one.operation_type) === text(query.operation_type)) &&
            one.create_time >= text(query.create_time1) &&
            one.create_time <= (text(query.create_time2) || '9'),
        ),
        query,
      )
      const list = page.list.map(one => ({
        ...one,
        type_text: modes[one.type]!,
        operation_type_text: operations[one.operation_type]!,
      }))
      return { ...page, list, type: modes, operation_type: operations }
    }),
  ],
}
