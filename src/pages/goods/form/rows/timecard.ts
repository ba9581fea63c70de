/*
 * Builds the section that sets how a card with limited uses is valid, used up and refunded, and
 * the help texts that explain its terms. The section is joined from smaller lists of cells for
 * validity, uses, places and notices; a part that does not apply returns an empty list, so
 * spreading it adds nothing. Within a part, an earlier choice decides which later cells are asked
 * for, and the values are read from the form at each call.
 */
import { cardValidity, pauseUnit } from '@/api/goods-form'
import { is } from '@/utils/flags'
import { chosen, numbers, texts } from './kinds'
import type { Cells, RowContext, Section } from './kinds'

const stores = texts('所有门店', '部分门店')
const enabled = texts('不启用', '启用')

/** How long the card is valid, and what becomes of the goods at its end. */
function validity({ page: { form } }: RowContext): Cells {
  const { goods } = form
  // A fixed date brings two cells, the date itself and what happens to the goods after it. A
  // number of days brings the day count instead, and permanent validity brings neither.
  const fixed = is(goods.valid_type, cardValidity.date)
  // Uses valid_type as an index: '0' gives 到期时间, '1' gives 付款成功后n天有效. For '2' the list has no
  // entry, so the text after ?? is taken, as it is when the value is undefined.
  const shown = ['到期时间', '付款成功后n天有效'][Number(goods.valid_type)] ?? '付款成功后长期有效'
  return [
    { title: '有效期', field: 'valid_type', choices: texts('到期时间', '付款后n天有效', '付款后永久有效'), shown },
    fixed && { title: '到期时间', star: true, field: 'valid_time', time: 'minute', end: true },
    fixed && { title: '商品到期后', field: 'expire_goods', choices: texts('停止售卖', '正常售卖', '自动下架') },
    is(goods.valid_type, cardValidity.days) && {
      title: '付款成功后',
      star: true,
      field: 'valid_days',
      input: 'whole',
      placeholder: '天数',
      unit: '天有效',
    },
  ]
}

/** Uses of a card and the time between them; with options each option has its own. */
function uses({ page: { form } }: RowContext): Cells {
  const { goods } = form
  // Goods with options keep these values on each option, so the section shows none of them.
  if (!is(goods.has_option, 0)) return []
  // The number of uses matters only when writeoff_type is 1. The pause between uses is offered in
  // both modes, and its unit follows cycle_time_type: hours for pauseUnit.hour, days otherwise.
  const counted = is(goods.writeoff_type, 1)
  return [
    counted && { title: '核销次数', field: 'writeoff_times_type', choices: numbers('不限次数', '限制次数') },
    counted &&
      is(goods.writeoff_times_type, 1) && {
        title: '可使用',
        star: true,
        field: 'writeoff_times',
        input: 'whole',
        placeholder: '次数',
        unit: '次（不可设为0）',
      },
    { title: '核销间隔', field: 'cycle_time_type', choices: numbers('小时', '自然日') },
    {
      title: '间隔时间',
      field: 'time_space',
      input: 'whole',
      unit: is(goods.cycle_time_type, pauseUnit.hour) ? '小时' : '天',
    },
  ]
}

/** Where the card can be used: a shop without stores names places, one with stores may let cards cross them. */
function places({ page, open }: RowContext, inStore: boolean): Cells {
  const { goods } = page.form
  // The order of the tests counts. Merchant pages and forms within a store get no places, whatever
  // the shop has.
  if (page.merch || inStore) return []
  // A shop without stores chooses among places of its own through shop_store_type and
  // shop_store_data; the cells below use store_type and store_data, so the two lists are not mixed
  // up.
  if (!page.has_store)
    return [
      { title: '适用门店', field: 'shop_store_type', choices: stores },
      is(goods.shop_store_type, 1) && {
        title: '选择门店',
        shown: chosen(goods.shop_store_data, '个门店'),
        open: () => open('shop_store_data'),
      },
    ]
  // Tested after has_store on purpose of order: an operator in a shop without stores still gets
  // the cells above, and only the crossing of stores is withheld.
  if (page.merchOperator) return []
  // Two steps narrow the stores: crossing must be on before store_type is offered, and store_type
  // must be 1 before stores can be picked. With crossing off, an old store_type of 1 shows
  // nothing.
  const crosses = is(goods.store_cross_store, 1)
  return [
    { title: '跨店核销', field: 'store_cross_store', choices: enabled },
    crosses && { title: '核销门店', field: 'store_type', choices: stores, sheetTitle: '适用门店' },
    crosses &&
      is(goods.store_type, 1) && {
        title: '选择门店',
        shown: chosen(goods.store_data, '个门店'),
        open: () => open('store_data'),
      },
  ]
}

/** A text for buyers, with a title of its own. */
const notice = (
  { page: { form } }: RowContext,
  name: string,
  key: 'buy_notice' | 'use_notice',
  content = `${name}内容`,
): Cells => [
  { title: name, field: key, choices: enabled },
  is(form.goods[key], 1) && {
    title: `${name}标题`,
    star: true,
    field: `${key}_title`,
    input: 'text',
    max: 10,
    placeholder: `${name}标题（最多10字）`,
  },
  is(form.goods[key], 1) && {
    title: content,
    star: true,
    field: `${key}_content`,
    input: 'long',
    max: 2000,
    placeholder: `请填写${name}内容（最多2000字）`,
  },
]

export function timeCard(context: RowContext, inStore: boolean): Section {
  const { page } = context
  // Both modes of use are fixed once the page is in edit mode; the other cells of the section stay
  // open.
  const locked = page.mode === 'edit'
  // The second notice passes its own title for the content cell, while the first takes the default
  // made from its name. Placeholders are built from the name in both.
  return {
    title: '核销设置',
    cells: [
      { title: '核销模式', field: 'writeoff_type', choices: texts('按订单核销', '按商品次数核销'), locked },
      { title: '商品核销方式', field: 'goods_writeoff_type', choices: texts('单卡模式', '多卡模式'), locked },
      ...validity(context),
      ...uses(context),
      ...places(context, inStore),
      {
        title: '计次卡过期后',
        field: 'expire_refund',
        choices: texts('不退款', '退还未使用全部实付款'),
      },
      is(page.form.goods.expire_refund, 1) && {
        title: '退还比例',
        star: true,
        field: 'expire_refund_percent',
        input: 'whole',
        most: 100,
        placeholder: '比例',
        unit: '%（不可设为0）',
      },
      ...notice(context, '购买说明', 'buy_notice'),
      ...notice(context, '核销说明', 'use_notice', '核销说明内容（最多2000字）'),
    ],
  }
}

/** What the words of this section mean. */
export const timeCardHelp = (crosses: boolean) => [
  {
    title: '核销模式',
    lines: [
      '按订单核销：一个订单只能核销一次。',
      '按商品核销次数：一个订单可以核销多次，根据购买商品 可核销次数进行多次核销。',
    ],
  },
  {
    title: '商品核销方式',
    lines: [
      '单卡模式：一单购买多件商品时，生成一张核销卡，核销次数为【商品数量*商品核销次数】',
      '多卡模式：一单购买多件商品，生成多个核销卡，按单个商品进行核销。',
    ],
  },
  ...(crosses
    ? [
        {
          title: '跨店核销',
          lines: [
            '开启跨店核销后，从A店铺购买的商品，可以去B店铺进行核销使用，商品订单归属A店铺',
            '开启跨店核销时，建议多门店库存模式为统一库存。',
          ],
        },
      ]
    : []),
  {
    title: '计次卡过期后退款',
    lines: [
      '说明：“单卡多次核销”情况下，仅按过期次数退款实付款；“不限次数”使用1次后则不会触发退款；当单次实付款金额不足0.01元时，不会进行退款。',
    ],
  },
]
