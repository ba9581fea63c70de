/*
 * Settles goods that buyers have returned and that wait to be dealt with. The waiting list is
 * worked out by strandedOf from the orders, not stored. Settling moves stock, files a paper and
 * lowers the returned quantity on the order line, so the next listing shows what is left. The
 * documents made this way are listed through documentList.
 */
import { getAwaitDisposeList, getAwaitList, postawaitEnter } from '../../src/api/pennoro'
import type { StrandedGoods } from '../../src/api/pennoro'
import { isWeighed } from '../goods/goods'
import { changeStock, exact, moved } from '../goods/stock'
import { holderOf } from '../merch/merchants'
import { answers, number, refuse, rows, text } from '../routes'
import type { Area } from '../routes'
import { documentList } from './documents'
import type { Typed } from './documents'
import { strandedOf } from './stranded'
import { describe, quantityOf } from './stock'

const { strandedIn: putBack, discarded } = moved

/** What came back from buyers is put on its shelf again, or thrown away. */
export const returns: Area = {
  routes: [
    answers(getAwaitList, call => {
      const { shop, query } = call
      const asked = text(query.keywords).trim()
      const found = strandedOf(shop, holderOf(call)).filter(
        ({ order, goods }) => order.order_no.includes(asked) || goods.title.includes(asked),
      )
      const page = rows(found, query)
      return {
        ...page,
        list: page.list.map((one): StrandedGoods => {
          const { title: goods_title, ...facts } = describe(call, one)
          const { order_no, id: order_id } = one.order
          // The id is the order line's, which the settling route looks up again.
          return {
            ...facts,
            ...{ id: one.line.id, goods_title, order_no, order_id },
            type: one.goods.type,
            stock: one.left,
          }
        }),
      }
    }),

    answers(getAwaitDisposeList, call => documentList(call, type => type === putBack || type === discarded)),

    answers(postawaitEnter, call => {
      const { shop, query } = call
      // One entry is settled per request; further ones are ignored.
      const [typed = {}] = (query.list ?? []) as Typed[]
      const { order, line, row, goods, left } =
        strandedOf(shop, holderOf(call)).find(one => text(one.line.id) === text(typed.id)) ??
        refuse('该滞留库存已处理，请刷新后查看')
      if (text(typed.stock).trim() === '') refuse('请填写数量')
      // For weighed goods this is in kilograms, like the limit it is compared with.
      const units = quantityOf(goods, typed.stock, typed.diy_unit)
      if (!units) refuse('数量需大于0')
      if (units > left) refuse(`滞留库存只有 ${left}${isWeighed(goods) ? '千克' : ''}`)

      // Any type other than 1 means disposal.
      const back = number(query.type) === 1
      const document_id = shop.nextId()
      const cause = { order_id: order.id, document_id }
      // what is thrown away has come back before
      changeStock(
        shop,
        row,
        units,
        back ? { ...cause, type: putBack } : { ...cause, type: moved.orderReturn, document_id: shop.nextId() },
      )
      // A disposal of 3 books 3 in and then 3 out, so the shelf ends where it began while both
      // movements stay on record. The return gets an id of its own; the paper belongs to the
      // disposal.
      if (!back) changeStock(shop, row, -units, { ...cause, type: discarded })
      shop.papers[document_id] = { remark: text(query.remark), lines: { [row.id]: { remark: text(typed.remark) } } }
      // Lowered in proportion: 4 returned with 4 left and 1 settled gives 4 × 3 / 4 = 3, and
      // settling all gives 0. left cannot be 0 here, since units is above 0 and not above left.
      line.returned = exact((line.returned! * (left - units)) / left)
    }),
  ],
}
