import type { CategoryNode, Named } from '../../src/api/goods-form'
import { goodsKind } from '../../src/api/order-codes'
import { createRandom, daysAgo, money } from '../random'
import type { Random } from '../random'
import type { Area } from '../routes'

/** A goods of the shop. An area with fields of its own adds them to this interface, as to `Shop`. */
export interface Goods {
  id: number
  title: string
  thumb: string
  /** of its first option, where it has some */
  price: string
  original_price: string
  cost_price: string
  /** what members pay of the price; without it as much as everybody */
  member_share?: number
  type: number
  /** 1 on sale, 2 hidden, 3 shelved at a set time, 4 waits for its sale time, 0 warehouse, -1 recycle bin */
  status: number
  unit: string
  /** what the shop itself has to sell, of all options together */
  stock: number
  stock_warning: number
  sales: number
  goods_code: string
  /** the barcode */
  product_sn: string
  /** pictures, the first is `thumb` */
  thumbs: string[]
  category_ids: number[]
  group_ids: number[]
  label_ids: number[]
  /** what there is to choose, and each choice as it is sold */
  specs: Spec[]
  options: Option[]
  create_time: string
}

export interface Spec {
  id: number
  title: string
  items: { id: number; title: string }[]
}

export interface Option {
  id: number
  title: string
  /** the ids of its items, joined by "," */
  specs: string
  price: string
  cost_price: string
  stock: number
  goods_code: string
  product_sn: string
}

declare module '../shop' {
  interface Shop {
    goods: Goods[]
    /** deleted for good: no list offers them, but their orders and what lies on the shelves go on */
    deletedGoods: Goods[]
    categories: CategoryNode[]
    goodsGroups: Named[]
    goodsLabels: Named[]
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

/** Three levels, and the goods that stand in each by their place on the shelf. */
const places: Record<string, Record<string, Record<string, number[]>>> = {
  食品饮料: { 粮油乳品: { 牛奶: [0], 米面: [2] }, 饮品: { 饮用水: [1, 13], 咖啡茶叶: [9, 15] } },
  生鲜: { 水果: { 时令水果: [3, 4] }, 肉禽蛋: { 猪肉: [5] } },
  烘焙: { 面包: { 吐司: [6] }, 蛋糕: { 生日蛋糕: [7], 小蛋糕: [8] } },
  家居日用: { 餐厨: { 保鲜收纳: [10] }, 清洁护理: { 衣物清洁: [11], 健康防护: [12] } },
  服务与虚拟: {
    到店服务: { 理疗: [14], 上门服务: [16], 场地酒店: [17, 18] },
    虚拟商品: { 充值: [19, 20], 课程: [21] },
  },
}

type Branch = { [title: string]: Branch } | number[]

/** The tree of the categories; `stand` hears which goods stand in a category and those above it. */
function grow(
  branch: Branch,
  parent: number,
  stand: (at: number, ids: number[]) => void,
  path: number[],
): CategoryNode[] {
  if (Array.isArray(branch)) {
    branch.forEach(at => stand(at, path))
    return []
  }
  return Object.entries(branch).map(([title, below], index) => {
    const id = parent * 10 + index + 1
    return { id, title, parent_id: path.at(-1) ?? 0, children: grow(below, id, stand, [...path, id]) }
  })
}

/** A small and a large pack of the goods, which share its stock. */
function packs({ id, price, stock }: Pick<Goods, 'id' | 'price' | 'stock'>, random: Random) {
  const items = ['标准装', '家庭装'].map((title, index) => ({ id: id * 10 + index + 1, title }))
  const specs: Spec[] = [{ id: id * 10, title: '包装', items }]
  const options = items.map((item, index): Option => {
    const own = Number(price) * (index ? 1.9 : 1)
    return {
      id: item.id,
      title: item.title,
      specs: String(item.id),
      price: money(own),
      cost_price: money(own * 0.6),
      stock: index ? Math.floor(stock / 3) : Math.ceil((stock * 2) / 3),
      goods_code: `H${id}-${index + 1}`,
      product_sn: `69${random.digits(11)}`,
    }
  })
  return { specs, options }
}

const named = (names: string[]): Named[] => names.map((name, index) => ({ id: index + 1, name }))

/** Sold by weight, and counted in kilograms. */
export const isWeighed = ({ type }: { type: number | string }) => type === goodsKind.weighed

export const goods: Area = {
  seed(shop) {
    // what is not on the price tag leaves the rest of the shop as it was
    const random = createRandom(shop.id + 7)
    const standing: number[][] = []
    shop.categories = grow(places, 0, (at, ids) => (standing[at] = ids), [])
    shop.goodsGroups = named(['新品上市', '店长推荐', '清仓特惠'])
    shop.goodsLabels = named(['七天无理由', '正品保证', '当日送达'])
    shop.deletedGoods = []
    shop.goods = shelf.map(([title, price, type = 1, unit = '件'], index) => {
      const id = shop.nextId()
      const thumb = `demo/goods-${index + 1}.svg`
      const sold = { id, price: money(price), stock: shop.random.int(0, 300) }
      return {
        ...sold,
        title,
        thumb,
        original_price: money(price * 1.2),
        cost_price: money(price * 0.6),
        member_share: 0.95,
        type,
        status: 1,
        unit,
        stock_warning: 10,
        sales: 0,
        goods_code: `H${id}`,
        product_sn: `69${random.digits(11)}`,
        thumbs: [thumb, `demo/goods-${((index + 1) % shelf.length) + 1}.svg`],
        category_ids: standing[index] ?? [],
        group_ids: [random.int(1, 3)],
        label_ids: type === 1 ? [1, 2] : [],
        // food and drink come in two packs
        ...(type === 1 && index < 9 ? packs(sold, random) : { specs: [], options: [] }),
        create_time: `${daysAgo(400 - index * 10)} 09:00:00`,
        more: {},
        stockRows: [],
      }
    })
  },
}
