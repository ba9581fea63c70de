/*
 * Checks the goods form's logic on plain data, from the server's reply to the body that is saved.
 * The cases build a page with readPage, mostly through complete, which adds what a goods needs to
 * pass check. They then spoil, change or encode that page and compare the outcome. Options come
 * from goodsEditUpdateOptions by way of update, and wholesale records are written by hand. Several
 * functions under test change the page or record they are given, so a case builds its own data
 * first and reads the result afterwards.
 */
import { expect, test } from 'vitest'
import type { GoodsEditReply, GoodsOption, GoodsSpec, WholesalerGoods } from '@/api/goods-form'
import { check, quantities } from './checks'
import { encode } from './encode'
import { readPage } from './load'
import type { GoodsPage, Opening } from './load'
import { goodsClosed } from './merge'
import { newGift } from './model'
import type { FormGoods } from './model'
import { combination, goodsEditUpdateOptions } from './options'
import { brokenOption } from './rows/option'
import { prepareRules, setStairs } from './wholesale'

/**
 * Mode 'add' makes readPage ignore nearly all of reply.goods, so cases about loaded goods must
 * override the mode with 'edit' or 'copy'.
 */
const opening: Opening = { id: '', mode: 'add', audit: '', merchOperator: false }
const reply = (goods: Partial<FormGoods> = {}, more: Partial<GoodsEditReply> = {}): GoodsEditReply => ({
  goods,
  dispatch_mode_info: { dispatch_mode: { express: 1, store: 0, selffetch: 0 } },
  default_dispatch_id: 8,
  ...more,
})

/** A goods that can be saved, changed by what a case is about. */
function complete(goods: Partial<FormGoods> = {}, page: Partial<GoodsPage> = {}): GoodsPage {
  // Page changes replace whole keys of the page, while goods changes are laid over the fill-ins
  // one field at a time. The page is read anew at each call, so a case may alter it without
  // touching another.
  const whole = { ...readPage(reply(), opening), ...page }
  Object.assign(whole.form.goods, { title: '牛奶', thumbs: ['a.png', 'b.png'], price: '12', stock: '5' }, goods)
  return whole
}

/**
 * A gift as the form holds it, with its picture in a list of paths. The server sends a bare path,
 * which readGifts wraps.
 */
const gift = {
  ...newGift(),
  thumb: [{ path: 'g.png' }],
  title: '茶',
  price: 1,
  merch_shop_id: 3,
  write_off_stores: [1],
}
/**
 * One level with its prices: a single record when the goods has no options, a list of rows by
 * option_id when it has. The price of the nth stair stands in starting_number_n.
 */
const wholesale = (rule: unknown, stair_set: unknown[] = [1]) =>
  ({ rule: [{ id: 1, title: '一级', rule }], stair_set }) as never

/**
 * Two specs of two values give four options. The last value has no title on purpose, to show that
 * titles are joined without a dangling plus sign.
 */
const specs: GoodsSpec[] = [
  {
    id: 1,
    title: '颜色',
    items: [
      { id: 11, title: '红' },
      { id: 12, title: '蓝' },
    ],
  },
  {
    id: 2,
    title: '尺寸',
    items: [
      { id: 21, title: 'S' },
      { id: 22, title: '' },
    ],
  },
]
const update = (old: GoodsOption[], from = specs, goods: Partial<FormGoods> = {}, rule?: never) =>
  goodsEditUpdateOptions({ ...complete().form.goods, id: 7, has_option: 1, ...goods }, old, from, rule)

test('a complete goods has nothing to mend', () => expect(check(complete())).toBeUndefined())

// The first case lacks both title and pictures yet expects the text about the title: check reports
// one fault, so its order counts. Numbers written as texts, such as type '3', must be judged like
// plain numbers.
test.each<[string, Partial<FormGoods>, Partial<GoodsPage>?]>([
  ['请填写商品名称', { title: '', thumbs: [] }],
  ['请上传商品图片', { thumbs: [] }],
  ['请上传轮播图片', { thumb_is_banner: '0', thumbs: ['a.png'] }],
  ['请填写售卖价格', { price: ' ' }],
  ['请填写商品库存', { stock: '' }],
  ['请选择卡密库', { type: '3', stock: '', virtual_card_id: 0 }],
  ['请选择下架时间', { auto_warehouse: 1 }],
  ['请选择押金类型', { cash_pledge_status: 1 }],
  ['请填写周期限购数量', { is_buy_num_limit: 2, max_buy_day: 0 }],
  ['请填写永久限购数量', { is_buy_num_limit: 1 }],
  ['请完整填写自定义限购', { is_buy_num_limit: 3, max_buy_per_day: 3 }],
  ['请填写计次时核销设置到期时间', { type: 7 }],
  ['请填写计次时核销设置的有效天数', { type: 7, valid_type: '1' }],
  ['请填写计次时核销设置的可使用次数', { type: 7, valid_type: 2, writeoff_times: 0 }],
  ['请填写计次时核销设置的购买说明信息', { type: 7, valid_type: 2, buy_notice: 1, buy_notice_title: '一' }],
  ['请填写计次时核销设置的核销说明信息', { type: 7, valid_type: 2, use_notice: 1 }],
  ['请选择物流支持', { dispatch_mode: { express: '0', store: 0, selffetch: 0 } }],
  ['请填写运费金额', { dispatch_type: '1' }],
  ['请选择运费模板', { dispatch_id: '0' }],
  ['请选择出售时间', { status: '4' }],
  ['请选择上架时间', { status: '3' }],
  ['礼包商品件数不能为空', { type: 13 }, { giftSetting: { buy_type: '1', refund_info: {} } as never }],
  ['请选择礼包商品图片', { type: 13 }, { gifts: [gift, newGift()].reverse() }],
  ['请填写礼包核销次数', { type: 13 }, { gifts: [{ ...gift, verification_num: '0' }] }],
  [
    '请填写礼包结算金额',
    { type: 13 },
    { gifts: [{ ...gift, key: '0', verification_num: 1, verification_interval_num: 0 }] },
  ],
  [
    '请选择礼包核销设置完整的有效期',
    { type: 13 },
    { gifts: [{ ...gift, verification_num: 1, verification_interval_num: 0 }] },
  ],
])('%s', (text, goods, page) => expect(check(complete(goods, page))?.text).toBe(text))

test('wholesale prices are complete for each stair, level and option; 0 is a price, a missing one is not', () => {
  const text = (has_option: number, rule: unknown, stairs?: unknown[]) => {
    const page = complete({ type: 8, has_option })
    page.form.wholesaler_goods = wholesale(rule, stairs)
    return check(page)?.text
  }
  expect(text(0, { starting_number_1: 0 })).toBeUndefined()
  // Two stairs need two prices, and starting_number_2 is missing.
  expect(text(0, { starting_number_1: 3 }, [1, 5])).toBe('请填写完整批发价设置')
  // With options the rule must be a list of rows; a single record counts as not set up yet.
  expect(text(1, { starting_number_1: 3 })).toBe('请进行批发设置')
  expect(text(1, [{ starting_number_1: 3 }, { starting_number_1: null }])).toBe('请填写完整批发价设置')
})

// With kind 0 the step counts from the minimum: 10 - 2 = 8 is no multiple of 3, while 8 - 2 = 6
// is. With kind 1 the maximum itself must be a multiple, so 9 passes and 10 doesn't. Without a
// minimum, 3 in steps of 2 passes under kind 0.
test.each([
  [2, 10, 3, 0, '的倍数'],
  [2, 8, 3, 0, undefined],
  [2, 9, 3, 1, undefined],
  [2, 10, 3, 1, '必须为 '],
  [5, 3, '', 0, '必须为大于'],
  ['', 3, 2, 0, undefined],
  ['', '', '6901234567892', 0, '数字太长'],
  ['', '', '1.5', 0, '请填写整数'],
])('from %s to %s in steps of %s, kind %s', (min_buy, max_buy_once, once_buy_num, once_buy_num_type, part) => {
  const text = quantities({ min_buy, max_buy_once, once_buy_num, once_buy_num_type })
  if (part) expect(text).toContain(part)
  else expect(text).toBeUndefined()
})

test('an option that is sold keeps a price and a stock, a new one may wait for them', () => {
  const context = { ...complete(), goods: complete().form.goods, can: () => true, hasApp: () => true }
  // known is “红+S” and gets id 5 below, which makes it a saved option; fresh keeps its empty id.
  // The fresh one stands first in the list, so a text naming “红+S” proves that its own gaps were
  // passed over.
  const [known, fresh] = update([]).options
  const fault = (change: object) => brokenOption([fresh!, { ...known!, id: 5, price: 9, ...change }], context)
  Object.assign(fresh!, { price: '', stock: '' })
  expect([{ price: '' }, { stock: ' ' }, { price: 0, stock: '0' }].map(fault)).toEqual([
    '请填写“红+S”的售卖价',
    '请填写“红+S”的库存',
    undefined,
  ])
})

test('gifts that two people have changed are nobody’s to put together', () => {
  const read = (...prices: number[]) => {
    // The picture goes back to a bare path here, because readGifts wraps it again.
    const list = prices.map(settlement_price => ({ ...gift, settlement_price, thumb: 'g.png' }))
    return readPage(reply({ type: 13 }, { giftpackage_goods: { list } } as never), opening)
  }
  const before = read(80, 100)
  // The arguments are what the server has now, what was read at opening, and one's own page. Both
  // sides differ from 80, 100 and from each other, so they clash.
  expect(goodsClosed(read(80, 60, 5), before, read(90, 100))).toMatch('礼包商品已被修改')
  // A change on one side alone is no clash.
  expect([goodsClosed(read(80, 60), before, before), goodsClosed(before, before, read(90, 100))]).toEqual([
    false,
    false,
  ])
  // one's own save, whose answer was lost
  const saved = { ...before, gifts: [...before.gifts.toReversed(), { ...gift, settlement_price: 5 }] }
  // Now and mine hold the same gifts in the same order, 100, 80, 5, and differ only in their keys,
  // which the comparison blanks.
  expect(goodsClosed(read(100, 80, 5), before, saved)).toBe(false)
})

test('amounts that were left empty are saved as 0, also where the options have their own', () => {
  const page = complete({ has_option: 1, price: '', stock: '', original_price: '' })
  // check itself writes the zeros into the page, so it has to stand first in this list: the prices
  // after it are read once it has run.
  expect([check(page), page.form.goods.price, page.form.goods.stock]).toEqual([undefined, '0', '0'])
})

test('the first spec varies slowest, and a spec without values leaves nothing to buy', () => {
  const { options } = update([])
  expect(options.map(option => [option.specs, option.title])).toEqual([
    ['11,21', '红+S'],
    ['11,22', '红'],
    ['12,21', '蓝+S'],
    ['12,22', '蓝'],
  ])
  // One empty list is enough to leave no combinations, whatever the other specs hold.
  expect([combination([]), combination([[{ id: 1, title: '' }], []])]).toEqual([[], []])
})

test('options keep their data while their key stays, and take new titles', () => {
  const old = update([]).options.map((option, index) => ({ ...option, id: index + 1, price: index + 10 }))
  const renamed: GoodsSpec[] = [
    {
      ...specs[0]!,
      items: [
        { id: 12, title: '天蓝' },
        { id: 13, title: '绿' },
      ],
    },
    specs[1]!,
  ]
  const { options } = update(old, renamed)
  // Value 12 keeps the keys '12,21' and '12,22', which were third and fourth, so ids 3 and 4 and
  // prices 12 and 13 stay. Value 13 is new and starts without an id, at price 0.
  expect(options.map(({ id, title, price }) => [id, title, price])).toEqual([
    [3, '天蓝+S', 12],
    [4, '天蓝', 13],
    ['', '绿+S', 0],
    ['', '绿', 0],
  ])
  // A third spec lengthens every key, '11,21' to '11,21,31', so no old option is found again.
  expect(update(old, [...specs, { id: 3, title: '', items: [{ id: 31, title: '' }] }]).options[0]!.price).toBe(0)
})

test('wholesale prices stay with their option, with and without an id of the server', () => {
  // The first option has the server's id 5, the second none. Their price rows are found by '5' and
  // by the specs key '12' respectively.
  const old = update([], [specs[0]!]).options.map((option, index) => (index ? option : { ...option, id: 5 }))
  const rows = [
    { option_id: '5', starting_number_1: '9', starting_number_2: 0 },
    { option_id: '12', starting_number_1: 8 },
  ]
  const items = [...specs[0]!.items, { id: 13, title: '绿' }]
  const result = update(old, [{ ...specs[0]!, items }], { type: 8 }, wholesale(rows, [1, 5])) as unknown as {
    wholesaler_goods: { rule: { rule: Record<string, unknown>[] }[] }
  }
  const prices = result.wholesaler_goods.rule[0]!.rule.map(row => [row.starting_number_1, row.starting_number_2])
  expect(prices).toEqual([
    ['9', ''],
    [8, ''],
    ['', ''],
  ])
})

test('a loaded goods is readable: the cover first, no zero limits, times to choose, one spec at least', () => {
  const page = readPage(
    reply({
      title: '茶',
      thumb: 'c.png',
      thumbs: ['d.png'],
      thumb_is_banner: '0',
      max_buy_once: '0',
      status: 1,
      sale_time: '0000-00-00 00:00:00',
      category_ids: [12, 34],
      buy_perm_labelids: [3],
      activity_goods: 1,
    }),
    { ...opening, id: 7, mode: 'copy' },
  )
  const { goods, specs } = page.form
  expect(goods).toMatchObject({
    title: '复制-茶',
    thumbs: ['c.png', 'd.png'],
    max_buy_once: '',
    status: '1',
    category_ids: '12,34',
    activity_goods: 0,
    dispatch_id: 8,
  })
  // The day depends on when the test runs, so only the shape and the midnight are checked.
  expect(goods.sale_time).toMatch(/^\d{4}-\d\d-\d\d 00:00:00$/)
  expect([page.kinds, specs.length, specs[0]!.items.length]).toEqual([['label'], 1, 1])
  // An empty list from the server stays empty; the starting row is for a reply without specs.
  expect(readPage(reply({}, { specs: [] }), opening).form.specs).toEqual([])
})

test('a store adds only what it may sell', () => {
  const page = readPage(reply({}, { has_timegoods: 1 }), { ...opening, storeTypes: ['7', 2, 8] })
  // '7' matches in spite of being a text, and 8 is left out because the reply doesn't switch
  // wholesale on. The order is that of the kinds on offer, not of storeTypes, and the first one is
  // preselected.
  expect([page.types.map(type => type.id), page.form.goods.type]).toEqual([[2, 7], 2])
})

test('an edited goods goes back with its ids, without the times and limits that don’t count', () => {
  const page = readPage(
    reply(
      { id: 7, has_option: 1, thumbs: ['a', 'b'], thumb_is_banner: '0', thumb: 'c', status: 1, buy_perm_levelids: [4] },
      { specs, options: update([]).options.map(option => ({ ...option, id: `9${option.specs}` })) },
    ),
    { ...opening, id: 7, mode: 'edit' },
  )
  // Switching a restriction off leaves its ids in the goods; encode must send an empty list for it
  // all the same.
  page.kinds = []
  const { goods_id, data } = encode(page)
  const goods = data.goods as Record<string, unknown>
  // Reading put the cover 'c' before 'a' and 'b', and encoding takes it off again.
  expect([goods_id, goods.thumb, goods.thumbs, goods.buy_perm_levelids]).toEqual([7, 'c', ['a', 'b'], []])
  expect(Object.keys(goods)).not.toEqual(expect.arrayContaining(['sale_time']))
  expect(JSON.parse(data.options_json)[0]).toMatchObject({ id: '911,21', specs: '11,21' })
})

test('a copy gets ids of its own, and its options’ keys follow them', () => {
  const page = readPage(reply({ id: 7, has_option: 1 }, { specs, options: update([]).options }), {
    ...opening,
    id: 7,
    mode: 'copy',
  })
  const { data, ...body } = encode(page)
  const copied = JSON.parse(data.specs_json) as GoodsSpec[]
  const options = JSON.parse(data.options_json) as GoodsOption[]
  expect(body).toEqual({ is_new_assistant: 1 })
  // The second option was '11,22': first value of the first spec, second value of the second.
  expect(options[1]!.specs).toBe(`${copied[0]!.items[0]!.id},${copied[1]!.items[1]!.id}`)
  // The server's ids are bare numbers in these specs and new ones are texts, so an unquoted digit
  // after "id" would betray an old id.
  expect(JSON.stringify([copied, options])).not.toMatch(/"id":\d/)
  expect(data.goods).not.toHaveProperty('id')
})

test('wholesale prices travel by option and level, or by level alone', () => {
  const rules = (has_option: number, rule: unknown) => {
    const page = complete({ type: 8, has_option, min_buy: 3 }, { has_wholesaler: true })
    page.form.wholesaler_goods = wholesale(rule)
    const { data } = encode(page)
    // The stairs set the least quantity of a wholesale goods, so min_buy is emptied.
    expect((data.goods as FormGoods).min_buy).toBe('')
    return JSON.parse((data.wholesaler_goods as unknown as { rule: string }).rule) as unknown
  }
  expect(rules(0, { starting_number_1: 2 })).toEqual({ level_1: { starting_number_1: 2 } })
  expect(rules(1, [{ option_id: '11,21', option_title: '红', starting_number_1: 2 }])).toEqual({
    '11,21': { level_1: { starting_number_1: 2 } },
  })
})

test('prices go with their stair, and a new stair has none', () => {
  const row = { starting_number_1: '28', starting_number_2: '26', starting_number_3: '9' }
  const prices = (rule: unknown, stairs: Parameters<typeof setStairs>[1]) => {
    const record = wholesale(rule, [10, 50]) as WholesalerGoods
    // The record is changed in place, so it is read after the call.
    setStairs(record, stairs)
    return [record.stair_set, record.rule[0]!.rule]
  }
  // was is the stair's former place, counted from 0: 50 was second, so its '26' moves to
  // starting_number_1.
  expect(prices(row, [{ from: '50', was: 1 }])).toEqual([['50'], { starting_number_1: '26' }])
  // The stair from 90 has no former place and stays empty. It must not pick up the leftover '9',
  // which belonged to no stair.
  expect(prices([{ option_id: 5, ...row }], [{ from: 10, was: 0 }, { from: 50, was: 1 }, { from: 90 }])).toEqual([
    [10, 50, 90],
    [{ option_id: 5, starting_number_1: '28', starting_number_2: '26', starting_number_3: '' }],
  ])
})

test('every level has prices to fill in, whatever the goods was before and whichever levels it knew', () => {
  const { form } = complete({ type: 8, has_option: 1 })
  form.options = update([], [specs[0]!]).options
  form.wholesaler_goods = wholesale({ starting_number_1: '3' })
  const levels = [
    { id: '1', title: '一级' },
    { id: 2, title: '二级' },
  ]
  // The rule is still a single record although the goods has options now, and level 2 is unknown
  // to it. Both levels get empty rows, and the old '3' is dropped.
  prepareRules(form, levels)
  const rows = [
    { option_id: '11', starting_number_1: '' },
    { option_id: '12', starting_number_1: '' },
  ]
  expect(form.wholesaler_goods.rule).toMatchObject([{ rule: rows }, { rule: rows }])
  form.goods.has_option = 0
  prepareRules(form, levels)
  expect(form.wholesaler_goods.rule.map(level => level.rule)).toEqual(Array(2).fill({ starting_number_1: '' }))
})

test('an empty list is no merchant and no supplier, and a goods without a word about its cover keeps it', () => {
  const page = readPage(
    reply({ thumbs: ['a', 'b'], thumb: 'a' }, { merch: [], supplier_goods: [], wholesaler_goods: [] } as never),
    {
      ...opening,
      id: 7,
      mode: 'edit',
    },
  )
  const { data } = encode(page)
  // The server sends an empty list where there is no record, which must not pass for a merchant or
  // supplier.
  expect([page.merch, page.supplier, data.supplier_goods]).toEqual([null, null, undefined])
  // The cover is among the pictures already, so it is neither added on reading nor taken off on
  // saving.
  expect(data.goods).toMatchObject({ thumb: 'a', thumbs: ['a', 'b'] })
})
