import { money } from '../random'
import type { Area } from '../routes'

export interface Goods {
  id: number
  title: string
  thumb: string
  price: string
  /** goods type; 18 is sold by weight */
  type: number
  unit: string
  stock: number
  sales: number
}

declare module '../shop' {
  interface Shop {
    goods: Goods[]
  }
}

/** Title, price, type and unit; the picture is drawn from the title. */
const shelf: [title: string, price: number, type?: number, unit?: string][] = [
  ['有机纯牛奶 250ml×12', 59.9],
  ['山泉矿泉水 550ml×24', 36],
  ['东北五常大米 5kg', 69.8],
  ['阳光玫瑰葡萄', 19.8, 18, 'kg'],
  ['红富士苹果', 9.9, 18, 'kg'],
  ['冷鲜五花肉', 36.8, 18, 'kg'],
  ['手工全麦吐司', 18],
  ['海盐芝士蛋糕 6 寸', 128],
  ['抹茶千层', 32],
  ['云南小粒咖啡豆 454g', 78],
  ['玻璃饭盒三件套', 49.9],
  ['植萃洗衣液 2kg', 39.9],
  ['一次性医用口罩 50 只', 25],
  ['桶装饮用水 18.9L', 22, 22, '桶'],
  ['推拿体验 10 次卡', 399, 7],
  ['春茶礼盒', 268, 13],
  ['空调清洗', 99, 19],
  ['网球场预约', 80, 9],
  ['江景大床房', 328, 10, '间'],
  ['影视会员月卡', 25, 2],
  ['游戏点卡 100 点', 10, 3],
  ['家庭烘焙线上课', 39, 14],
]

export const goods: Area = {
  seed(shop) {
    shop.goods = shelf.map(([title, price, type = 1, unit = '件'], index) => ({
      id: shop.nextId(),
      title,
      thumb: `demo/goods-${index + 1}.svg`,
      price: money(price),
      type,
      unit,
      stock: shop.random.int(0, 300),
      sales: 0,
    }))
  },
}
