/*
 * Builds the sections that say what is sold and for how much, from the kind and names of the goods
 * to price, stock, deposit and added specs. Each builder turns the row context into a section of
 * cells; those that do not fit every kind of goods return undefined, which the caller has to drop.
 * Two flags of the page recur throughout: carrier and supply lock cells or take them away, and
 * carrier also adds notes that say what may be changed. The price section is put together from two
 * helpers, one for what is bought and one for the goods' own price and stock.
 */
import { goodsKind } from '@/api/order-codes'
import { cellOf } from '@/components/base/cells'
import type { FormCell } from '@/components/base/cells'
import { is } from '@/utils/flags'
import { hasOwnPrice } from '../checks'
import { typeName } from '../load'
import type { FormGoods } from '../model'
import { isType } from '../model'
import { flagNames, shownSwitch, texts } from './kinds'
import type { Cells, RowContext, Section } from './kinds'

/** Kinds of member prices in the order in which they are named. */
export const memberPrices = {
  commission_goods_price: '分销商价',
  member_card_custom_price: '会员卡价',
  member_card_price: '会员卡折扣',
  member_price: '会员价',
  member_discount: '会员等级折扣',
}

/**
 * Tells two empty cases apart: without flags the goods take no part (不参与), while flags for which
 * flagNames yields an empty text give 无.
 */
export const memberPriceText = (flags: FormGoods['join_member_discount'] | undefined) =>
  flags ? flagNames(memberPrices, flags) || '无' : '不参与'

/**
 * The ids are the values kept in thumb_video_ratio and do not follow the order of display: 3:4
 * comes second but has id 3. Reorder the entries freely, but keep each id with its name.
 */
export const ratios = [
  { id: 0, name: '1:1' },
  { id: 3, name: '3:4' },
  { id: 1, name: '4:3' },
  { id: 2, name: '16:9' },
]

/**
 * The kind can be chosen only while the page has no id. Once there is one, the cell has no field
 * and merely shows the name of the kind.
 */
export const kindOfGoods = ({ page }: RowContext): Section => ({
  cells: [
    page.id
      ? { title: '商品类型', shown: typeName(page.form.goods) }
      : { title: '商品类型', field: 'type', choices: page.types, shown: typeName(page.form.goods), search: false },
  ],
})

/** Names, with the lines that a carried goods adds; the page draws the name itself. */
export function names({ page: { carrier } }: RowContext, more: boolean): Section {
  // Gives a list in either case, with the text for carried goods and the falsy flag itself
  // otherwise, so it can be passed straight on as notes.
  const hint = (what: string) => [carrier && `带货商品，可自定义${what}`]
  return {
    cells: [
      { title: '', slot: 'name', wide: true, notes: hint('商品名称') },
      more && {
        title: '',
        field: 'sub_title',
        input: 'long',
        max: 90,
        placeholder: '请填写副标题(最多90字)',
        notes: hint('副标题'),
      },
      more && {
        title: '',
        field: 'short_title',
        input: 'text',
        max: 20,
        placeholder: '请填写短标题(最多20字）',
        notes: hint('短标题'),
      },
      more && {
        title: '',
        field: 'title_tag',
        input: 'text',
        max: 4,
        placeholder: '请填写标题标签(最多4字）',
        side: 'color',
      },
    ],
  }
}

/**
 * Describes pictures, categories, groups and labels. On a page with merch set, the titles of the
 * main mall's fields get a prefix and the merchant's own values are added beside them for reading:
 * its category cell is locked, and its groups and labels are plain text without a field.
 */
export function basics({ page }: RowContext): Section {
  const { carrier, merch, merchOperator } = page
  const own = merch ? '主商城' : ''
  const hint = (what: string) => [carrier && `带货商品，可自定义${what}`]
  // Ids are compared as strings, so 3 matches '3'. The names come in the order of the list, not of
  // the ids: with 1 named A and 2 named B, the ids [2, 1] give A/B. Missing ids, or ids that match
  // nothing, give 未设置.
  const named = (list: { id: unknown; name: string }[], ids: unknown) =>
    list
      .filter(one => (ids as unknown[] | undefined)?.some(id => String(id) === String(one.id)))
      .map(one => one.name)
      .join('/') || '未设置'
  const { goods } = page.form
  // An operator of a merchant edits two trees, its own categories and those of the main mall.
  // Everyone else edits category_ids alone, and a page with merch adds the merchant's categories
  // as a locked cell.
  const categories: Cells = merchOperator
    ? [
        { title: '商品分类', field: 'category_ids', choices: page.cate_list, tree: true, sheetTitle: '选择分类' },
        {
          title: '主商城商品分类',
          field: 'parent_category_ids',
          choices: page.parent_cate_list,
          tree: true,
          sheetTitle: '选择分类',
        },
      ]
    : [
        { title: `${own}商品分类`, field: 'category_ids', choices: page.cate_list, tree: true, sheetTitle: '选择分类' },
        !!merch && {
          title: '子商户商品分类',
          field: 'merch_category_ids',
          choices: page.merch_cate_list,
          tree: true,
          locked: true,
          none: '未设置',
        },
      ]
  // The ratio cell falls back to 1:1 when thumb_video_ratio matches no id, so goods without a
  // stored ratio still show one.
  return {
    title: '基本信息',
    cells: [
      {
        title: '商品图片',
        star: true,
        slot: 'thumbs',
        wide: true,
        notes: [
          '第一张作用于商城列表、分享头图；其他图片为详情轮播图片 建议尺寸：750*750像素, 最多上传11张。',
          ...hint('商品主图'),
        ],
      },
      { title: '首图视频/封面图', slot: 'video', wide: true, notes: hint('首图视频及封面图') },
      {
        title: '图片/视频比例',
        field: 'thumb_video_ratio',
        choices: ratios,
        shown: ratios.find(ratio => is(goods.thumb_video_ratio, ratio.id))?.name ?? '1:1',
      },
      ...categories,
      {
        title: `${own}商品分组`,
        field: 'group_ids',
        choices: page.group_list,
        multiple: true,
        all: true,
        search: true,
        sheetTitle: '商品分组',
      },
      !!merch && { title: '子商户商品分组', shown: named(page.merch_group_list, goods.merch_group_ids) },
      {
        title: `${own}商品支持`,
        field: 'label_ids',
        choices: page.label_list,
        multiple: true,
        search: true,
        sheetTitle: '商品支持',
      },
      !!merch && { title: '子商户商品支持', shown: named(page.merch_label_list, goods.merch_label_ids) },
      { title: '单列商品图片', slot: 'single', wide: true, notes: hint('单列商品图片') },
    ],
  }
}

const buyTypes = texts('全部礼包', '礼包商品任选')

/** What is bought: gifts, options, or the goods as it is. */
function bought({ page, open }: RowContext): Cells {
  const { goods } = page.form
  // Goods in an activity and carried goods mark their spec cells as quiet; the cells keep their
  // open handler all the same.
  const quiet = is(goods.activity_goods, 1) || page.carrier
  if (!isType(goods, goodsKind.giftpackage))
    return [
      {
        title: '规格类型',
        shown: is(goods.has_option, 0) ? '单规格' : '多规格',
        open: () => open('specs'),
        quiet,
        notes: [page.carrier && '带货商品，不支持调整规格类型'],
      },
      is(goods.has_option, 1) && { title: '子规格详情', shown: '设置价格、库存', open: () => open('options'), quiet },
    ]
  // A gift package has no specs. It shows how many gifts it holds, and asks for a number of pieces
  // only when buy_type is 1, the mode in which the buyer picks among the gifts.
  return [
    { title: '礼包商品', shown: `共 ${page.gifts.length} 件`, open: () => open('gifts') },
    cellOf(page.giftSetting, { title: '购买模式', star: true, field: 'buy_type', choices: buyTypes }),
    is(page.giftSetting.buy_type, 1) &&
      cellOf(page.giftSetting, {
        title: '礼包件数',
        star: true,
        field: 'buy_type_num',
        input: 'whole',
        unit: '件',
        placeholder: '请填写礼包数',
        notes: ['选择礼包商品任选几件时，会员下单时可自主选择礼包。'],
      }),
  ]
}

/**
 * Gives the price and stock cells of goods that are priced as a whole; prices adds them only when
 * hasOwnPrice agrees. Rights, the kind of goods and the origin of the goods each change single
 * cells, so the conditions below are kept apart.
 */
function ownPrice({ page, can, hasApp }: RowContext): Cells {
  const { goods } = page.form
  const { carrier, supply, supplier } = page
  // Carried and supplied goods both have stock and codes locked. The selling price is not bound to
  // this: it is locked by activity_goods alone.
  const fixed = carrier || supply
  // Explains a lock for carried goods only; supplied goods get the same locks without a note.
  const keeps = (what: string) => carrier && `带货商品，不支持调整${what}`
  // Viewing and changing the cost are separate rights. With the view right alone the field is
  // shown locked; without it the cell has no field and shows **** for goods with an id and 0 for
  // new ones, so the real cost is not put into the cell.
  const cost: FormCell<FormGoods> = can('goods_costview')
    ? {
        title: '成本价',
        field: 'cost_price',
        input: 'decimal',
        unit: '元',
        placeholder: '请填写成本价',
        locked: !can('goods_costmanage'),
      }
    : { title: '成本价', shown: page.id ? '****' : '0' }
  // Card goods choose a card library where other goods enter a stock number; the two cells never
  // appear together.
  const card = isType(goods, goodsKind.cardSecret)
  // A barcode is asked for here only for physical or wholesale goods without options. Where the
  // cell is left out, its note for carried goods moves to the goods code cell, so the text is
  // shown once in either case.
  const barcode = is(goods.has_option, 0) && isType(goods, goodsKind.physical, goodsKind.wholesale)
  return [
    {
      title: '售卖价格',
      star: true,
      field: 'price',
      input: 'decimal',
      unit: '元',
      placeholder: '请填写售卖价格',
      locked: is(goods.activity_goods, 1),
    },
    {
      title: '划线价格',
      field: 'original_price',
      input: 'decimal',
      unit: '元',
      placeholder: '请填写划线价格',
      notes: [
        carrier &&
          !!supplier &&
          `供货价：￥${supplier.supplier_price} 建议零售价：￥${supplier.suggest_price_start} ~ ￥${supplier.suggest_price_end}`,
        '商品没有优惠的情况下，划线价在商品详情会以划线形式显示',
      ],
    },
    { ...cost, notes: ['成本价将不会对用户展示，仅在订单导出时，可导出该价格，便于商家统计使用'] },
    hasApp('diyunit') && {
      title: '商品单位',
      field: 'diy_unit_id',
      choices: page.diy_unit_list,
      sheetTitle: '商品单位模板',
      none: '请选择商品单位模板',
    },
    card
      ? {
          title: '卡密库',
          star: true,
          field: 'virtual_card_id',
          choices: page.virtual_list,
          search: true,
          none: '请选择卡密库',
        }
      : {
          title: '商品库存',
          star: true,
          field: 'stock',
          input: 'whole',
          counted: true,
          placeholder: '请填写商品库存',
          locked: fixed || is(goods.is_pennoro_open, 1),
          notes: [keeps('商品库存')],
        },
    !carrier && { title: '库存预警', field: 'stock_warning', input: 'whole', placeholder: '请填写库存预警' },
    {
      title: '商品编码',
      field: 'goods_code',
      input: 'text',
      placeholder: '请填写商品编码',
      scan: true,
      locked: fixed,
      notes: [keeps('商品编码'), !barcode && keeps('商品条形码')],
    },
    barcode && {
      title: '商品条形码',
      field: 'product_sn',
      input: 'text',
      placeholder: '请填写商品条形码',
      scan: true,
      locked: fixed,
      notes: [keeps('商品条形码')],
    },
  ]
}

export function prices(context: RowContext): Section | undefined {
  const { page, open } = context
  const { goods } = page.form
  // Bookings and services have no price section at all. The goods code of a booking, which would
  // be missing with it, is offered by others in the state rows.
  if (isType(goods, goodsKind.booking, goodsKind.service)) return undefined
  return {
    title: '价格/库存',
    cells: [
      ...bought(context),
      ...(hasOwnPrice(page) ? ownPrice(context) : []),
      {
        title: '虚拟销量',
        field: 'virtual_sales',
        input: 'whole',
        unit: '件',
        placeholder: '请填写虚拟销量',
        notes: ['虚拟销量不计入商品数据统计'],
      },
      !!goods.join_member_discount &&
        !isType(goods, goodsKind.wholesale) && {
          title: '会员权益',
          shown: memberPriceText(goods.join_member_discount),
          // Member prices are edited in a view of their own; the cell sums up which kinds are on.
          // It is left out while join_member_discount is falsy and for wholesale goods.
          open: () => open('memberPrice'),
        },
      shownSwitch('详情显示库存', 'stock_hide'),
      shownSwitch('详情显示销量', 'sales_hide'),
    ],
  }
}

export function deposit({ page }: RowContext): Section | undefined {
  const { goods } = page.form
  // One failing condition drops the whole section: the page must have has_cash, must not belong to
  // a merchant or its operator, and the goods must not be a service.
  if (!page.has_cash || page.merch || page.merchOperator || isType(goods, goodsKind.service)) return undefined
  return {
    title: '押金',
    cells: [
      { title: '押金', field: 'cash_pledge_status', switch: [1, 0] },
      is(goods.cash_pledge_status, 1) && { title: '押金类型', field: 'cash_pledge_id', choices: page.deposits },
    ],
  }
}

export function addOns({ page, open }: RowContext): Section | undefined {
  const { goods } = page.form
  if (isType(goods, goodsKind.service) || page.supply) return undefined
  // A missing list and an empty one both count as not set up.
  const shown = goods.additional_specs?.length ? '已配置' : '未配置'
  return { title: '附加规格', cells: [{ title: '附加规格', shown, open: () => open('attach') }] }
}
