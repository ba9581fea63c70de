/*
 * Seeds a shop with sample stock documents, a stock count and transfers, all dated some minutes
 * before the present. It goes through the same functions that post real documents, so shelves,
 * movements and papers agree. The main shop's documents come first, then the count, which reads
 * the stock they leave, and last the transfers between stores.
 */
import { moved, rowOf } from '../goods/stock'
import type { StockRow } from '../goods/stock'
import { moment } from '../random'
import type { Area } from '../routes'
import type { Shop } from '../shop'
import { askFor, moveOn } from './allots'
import { postCount } from './counts'
import { postDocument } from './documents'

/** Goods between the stores and the main shop, one document at each step of its way. */
function seedAllots(shop: Shop, [boxes, masks]: [StockRow, StockRow], ago: (minutes: number) => string) {
  const [riverside, west] = shop.stores
  // Transfers need two stores; with fewer there are none.
  if (!west) return
  const lines = (...rows: [StockRow, number][]) =>
    rows.map(([{ goods_id, option_id }, stock]) => ({ goods_id, option_id, stock, buy_price: '18.00' }))
  const [from, to] = [riverside!, west]
  const people = { out_name: '周凯', out_mobile: from.mobile, enter_name: '许静', enter_mobile: to.mobile }
  const between = { purchase: false, out: from.id, enter: to.id, ...people }
  // Out is 0, the main shop's holder number, in contrast to the transfer between two stores above.
  const bought = { purchase: true, out: 0, enter: to.id, enter_name: '许静', enter_mobile: to.mobile }
  // Sends exactly what was asked for on each line.
  const sent = ({ lines }: { lines: { id: number; asked: number }[] }) => ({
    goods_list: lines.map(({ id, asked }) => ({ id, allot_stock: asked })),
  })
  const all: Parameters<typeof moveOn>[3] = ['head', 'out', 'enter']

  // This one is taken through three steps, at 290, 240 and 150 minutes ago. Those below stop
  // earlier, so that requests at different stages can be seen.
  const arrived = askFor(shop, lines([masks, 3]), between, ago(300))
  moveOn(shop, arrived, 1, all, {}, ago(290))
  moveOn(shop, arrived, 2, all, sent(arrived), ago(240))
  moveOn(shop, arrived, 3, all, {}, ago(150))
  const shipped = askFor(shop, lines([boxes, 4], [masks, 6]), bought, ago(130))
  const contact = { out_name: '林晓', out_mobile: '13800000001' }
  // The purchase gives its quantities at step 1, while the transfer above gives them at step 2.
  moveOn(shop, shipped, 1, all, { ...sent(shipped), ...contact }, ago(100))
  moveOn(shop, askFor(shop, lines([masks, 2]), between, ago(66)), 1, all, {}, ago(50))
  // The last two are asked for and not moved on.
  askFor(shop, lines([boxes, 2]), { ...between, remark: '周末促销备货' }, ago(28))
  askFor(shop, lines([boxes, 5], [masks, 8]), bought, ago(12))
}

/** What the staff have posted this morning. */
export const past: Area = {
  seed(shop) {
    if (!shop.apps.pennoro) return
    const titles = ['玻璃饭盒三件套', '一次性医用口罩']
    // A title that is not found is left out, so the array gets shorter, masks is undefined and the
    // seed stops below.
    const goods = titles.flatMap(title => shop.goods.find(one => one.title.startsWith(title)) ?? [])
    const [boxes, masks] = goods.map(one => rowOf(shop, one)!)
    if (!boxes || !masks) return
    const ago = (minutes: number) => moment(Date.now() - minutes * 60000)
    const who = { uid: 1, user_name: '林晓（店主）', name: '林晓', mobile: '13800000001', remark: '货架抽盘' }

    // Set while the documents are posted and cleared afterwards, so the name does not stay on the
    // shop.
    shop.operator = who.user_name
    const arrived = [
      { id: boxes.id, stock: 24, price: '29.90', remark: '外箱有压痕' },
      { id: masks.id, stock: 40, price: '12.50' },
    ]
    postDocument(shop, 0, moved.inbound, arrived, '日用百货补货', ago(95))
    postDocument(shop, 0, moved.outbound, [{ id: masks.id, stock: 5 }], '门店员工领用', ago(70))
    postDocument(shop, 0, moved.breakage, [{ id: boxes.id, stock: 2, remark: '碎裂' }], '搬运破损', ago(42))
    // Built after the three documents, as it reads the stock they have left: boxes are counted one
    // short and masks as expected.
    const counted = [
      { id: boxes.id, stock: boxes.real_stock - 1 },
      { id: masks.id, stock: masks.real_stock },
    ]
    postCount(shop, 0, counted, who, ago(20))
    if (shop.stores.length) seedAllots(shop, [boxes, masks], ago)
    shop.operator = undefined
    const detergent = shop.goods.find(one => one.title.startsWith('植萃洗衣液'))
    // Makes stockGoods report size_type 1 for it.
    if (detergent) detergent.bulky = true
  },
}
