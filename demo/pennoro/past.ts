import { rowOf } from '../goods/stock'
import { moment } from '../random'
import type { Area } from '../routes'
import { postCount } from './counts'
import { postDocument } from './documents'

/** What the staff have posted this morning. */
export const past: Area = {
  seed(shop) {
    if (!shop.apps.pennoro) return
    const titles = ['玻璃饭盒三件套', '一次性医用口罩']
    const goods = titles.flatMap(title => shop.goods.find(one => one.title.startsWith(title)) ?? [])
    const [boxes, masks] = goods.map(one => rowOf(shop, one)!)
    if (!boxes || !masks) return
    const ago = (minutes: number) => moment(Date.now() - minutes * 60000)
    const who = { uid: 1, user_name: '林晓（店主）', name: '林晓', mobile: '13800000001', remark: '货架抽盘' }

    shop.operator = who.user_name
    const arrived = [
      { id: boxes.id, stock: 24, price: '29.90', remark: '外箱有压痕' },
      { id: masks.id, stock: 40, price: '12.50' },
    ]
    postDocument(shop, 0, 1, arrived, '日用百货补货', ago(95))
    postDocument(shop, 0, 21, [{ id: masks.id, stock: 5 }], '门店员工领用', ago(70))
    postDocument(shop, 0, 24, [{ id: boxes.id, stock: 2, remark: '碎裂' }], '搬运破损', ago(42))
    const counted = [
      { id: boxes.id, stock: boxes.real_stock - 1 },
      { id: masks.id, stock: masks.real_stock },
    ]
    postCount(shop, 0, counted, who, ago(20))
    shop.operator = undefined
    const detergent = shop.goods.find(one => one.title.startsWith('植萃洗衣液'))
    if (detergent) detergent.bulky = true
  },
}
