/*
 * Tells the counter what it can sell: paged lists of goods and services, the details of one, and
 * what a scanned code stands for. Lists and scans start from offered, which applies the store's
 * own view, and lists and details share goodsRow. The scale label functions are a pair: one writes
 * the weight into a barcode, the other reads it back. The seed adds goods that exercise options,
 * add-ons and shared barcodes.
 */
import { cashierGoodsList, getGoodsDetail, getGoodsListService, getProductsnList } from '../../src/api/cashier'
import type { CashierGoodsDetail, CashierGoodsRow, ProductSnMatch } from '../../src/api/cashier'
import { attachmentRoot } from '../core/attachment'
import { createGoods } from '../goods/form'
import { isWeighed } from '../goods/goods'
import type { Goods, Option } from '../goods/goods'
import { inStore } from '../goods/store'
import { money } from '../random'
import { answers, refuse, rows, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import { addOnsOf, cakeAddOns, drinkAddOns } from './add-ons'
import { atCounter, serviceType, sold } from './till'

/** A scale's label: 21, the end of the goods' id, the grams and a check digit. */
export const scaleLabel = ({ id }: Pick<Goods, 'id'>, kilograms: number) =>
  `21${String(id).slice(-5).padStart(5, '0')}${String(Math.round(kilograms * 1000)).padStart(5, '0')}0`

/** The kilograms on a scale's label of this goods. */
export function labelOf(of: Goods, code: unknown): number | undefined {
  // Goods 1234 at 1.25 kg has the label 2101234012500: 21, 01234, 01250 and a last digit. Reading
  // it compares 01234 with the end of the id and turns 01250 into 1.25. Any last digit is
  // accepted. A code of another shape leaves both parts undefined, so the answer is undefined too.
  const [, goods, grams] = /^21(\d{5})(\d{5})\d$/.exec(text(code)) ?? []
  return isWeighed(of) && goods === String(of.id).slice(-5).padStart(5, '0') ? Number(grams) / 1000 : undefined
}

/**
 * The store's version replaces the shop's before the filter, so atCounter judges what this store
 * has.
 */
const offered = ({ shop, store }: Call) =>
  shop.goods.map(goods => (store ? inStore(store, goods).goods : goods)).filter(atCounter)

/**
 * Codes of the goods and of its options, without the blank ones.
 */
const codesOf = (goods: Goods) =>
  [goods, ...goods.options].flatMap(one => [one.product_sn, one.goods_code]).filter(Boolean)

function goodsRow(goods: Goods, { headers }: Call): CashierGoodsRow {
  // Math.min of nothing is Infinity, so goods without options use their own price as both ends of
  // the range.
  const prices = goods.options.map(option => Number(option.price))
  return {
    id: goods.id,
    title: goods.title,
    thumb: attachmentRoot(headers) + goods.thumb,
    stock: goods.stock,
    has_option: goods.options.length ? '1' : '0',
    price: goods.price,
    min_price: money(prices.length ? Math.min(...prices) : Number(goods.price)),
    max_price: money(prices.length ? Math.max(...prices) : Number(goods.price)),
  }
}

function list(call: Call, wanted: (goods: Goods) => boolean) {
  const words = text(call.query.keywords).trim()
  // No words means everything wanted. A title may match in part, a code only as a whole.
  const found = offered(call).filter(
    goods => wanted(goods) && (!words || goods.title.includes(words) || codesOf(goods).includes(words)),
  )
  const page = rows(found, call.query)
  return { data: { list: page.list.map(goods => goodsRow(goods, call)), count: page.count } }
}

function detail(call: Call): CashierGoodsDetail {
  // Option 0 asks for the goods without a choice. This path doesn't pass through offered, so
  // atCounter is checked on the next line.
  const { goods } = sold(call.shop, call.store, call.query.goodsId, 0)
  if (!atCounter(goods)) refuse(`${goods.title}已下架`)
  // Each item lists the hidden choices it is part of: "11,23" stands under both 11 and 23. The ids
  // are split before they are compared, or item 1 would be found in 11.
  return {
    ...goodsRow(goods, call),
    specs: goods.specs.map(({ title, items }) => ({
      title,
      items: items.map(item => ({ ...item, is_hidden: 0, hidden_option: hiddenWith(goods, item.id) })),
    })),
    option: goods.options.map(({ id, specs, stock, price, goods_code, product_sn }) => ({
      ...{ id, specs, stock, price, goods_code, product_sn },
    })),
    additional_specs: addOnsOf(goods),
    goods_code: goods.goods_code,
    product_sn: goods.product_sn,
  }
}

/** The choices with an item that the shop doesn't offer. */
const hiddenWith = (goods: Goods, item: number) =>
  ((goods.more.hidden_options ?? []) as string[]).filter(one => one.split(',').includes(String(item)))

/**
 * Here has_option says whether this match is an option, while in goodsRow it says whether the
 * goods has any. The id is the option's if there is one, else the goods'.
 */
function match(goods: Goods, option: Option | undefined, call: Call): ProductSnMatch {
  return {
    id: option?.id ?? goods.id,
    goods_id: goods.id,
    option_id: option?.id ?? 0,
    has_option: option ? '1' : '0',
    additional_specs: addOnsOf(goods),
    thumb: attachmentRoot(call.headers) + goods.thumb,
    title: goods.title,
    option_title: option?.title ?? '',
  }
}

/** A drink in two sizes, hot or cold: one choice is sold out, another is not offered. */
function coffee(shop: Shop): Goods {
  const spec = (title: string, names: string[]) => ({
    id: shop.nextId(),
    title,
    items: names.map(name => ({ id: shop.nextId(), title: name })),
  })
  const specs = [spec('温度', ['热', '冰']), spec('杯型', ['中杯', '大杯', '超大杯'])]
  const [warmth, sizes] = [specs[0]!.items, specs[1]!.items]
  // The specs string names the warmth item first, then the size; the hidden choice below must be
  // written in the same order. A cold large cup costs 18 + 3 + 1 = 22 and has no stock.
  const options = warmth.flatMap((warm, at) =>
    sizes.map((size, index): Option => ({
      id: shop.nextId(),
      title: `${warm.title} ${size.title}`,
      specs: `${warm.id},${size.id}`,
      price: money(18 + index * 3 + at),
      cost_price: money(6 + index),
      stock: at === 1 && index === 1 ? 0 : 20 + index,
      goods_code: '',
      product_sn: `6970000${String(shop.id)}${at}${index}0`,
    })),
  )
  // The stock is the sum over the options: 63 hot and 42 cold make 105. The add-ons are cloned, so
  // a change to these goods doesn't reach the shared list.
  return createGoods(shop, {
    title: '现煮拿铁',
    thumb: 'demo/goods-10.svg',
    thumbs: ['demo/goods-10.svg'],
    price: options[0]!.price,
    member_share: 0.95,
    original_price: options[0]!.price,
    cost_price: '6.00',
    unit: '杯',
    stock: options.reduce((sum, option) => sum + option.stock, 0),
    specs,
    options,
    more: { additional_specs: structuredClone(drinkAddOns), hidden_options: [`${warmth[0]!.id},${sizes[2]!.id}`] },
  })
}

export const counterGoods: Area = {
  /** After the past orders: nobody has bought these yet. */
  seed(shop) {
    if (!shop.apps.checkstand_ass) return
    shop.goods.push(coffee(shop))
    const cake = shop.goods.find(goods => goods.title.startsWith('海盐芝士蛋糕'))
    if (cake) cake.more.additional_specs = structuredClone(cakeAddOns)
    // the baker prints one barcode on both packs
    const bread = shop.goods.find(goods => goods.title.startsWith('手工全麦吐司'))
    // One scan of this code then finds each of the options, and the counter gets several matches
    // to choose from.
    bread?.options.forEach(option => (option.product_sn = bread.product_sn))
  },

  routes: [
    answers(cashierGoodsList, call => list(call, goods => goods.type !== serviceType)),
    answers(getGoodsListService, call => list(call, goods => goods.type === serviceType)),
    answers(getGoodsDetail, call => ({ data: detail(call) })),

    answers(getProductsnList, call => {
      const code = text(call.query.productSn).trim()
      const found = offered(call)
        .filter(goods => goods.type !== serviceType)
        .flatMap(goods => {
          // A scale label is tried before the barcodes. A weight of 0 is falsy and doesn't count
          // as a label.
          if (labelOf(goods, code)) return [match(goods, undefined, call)]
          // The check for an empty code matters: goods with a blank product_sn would otherwise
          // match an empty scan.
          if (!goods.options.length) return code && goods.product_sn === code ? [match(goods, undefined, call)] : []
          // Goods with options are found by the options' barcodes, not by their own.
          return goods.options
            .filter(option => code && option.product_sn === code)
            .map(option => match(goods, option, call))
        })
      return { data: { list: found.length ? found : refuse(`没有找到条码为 ${code} 的商品`) } }
    }),
  ],
}
