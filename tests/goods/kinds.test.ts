/*
 * Takes goods of several types through the edit page and compares what a save leaves in the demo
 * platform's own records. A test holds a reference to an object under `shop.shops[0]`, opens the
 * page by that object's id, works the screen and reads the object again, so it sees what was
 * stored and not just what is displayed. Calls to be disturbed are armed with `shop.next` before
 * the step that makes them.
 */
import { expect, test } from '../app'
import type { App } from '../app'

const levels = 'GET /shop/apps/wholesaler/manage/level/get-simple-level'

/** Chooses from the sheet that a row opens. */
async function choose(app: App, row: string, name: string) {
  // `last()` takes the newest dialog if several are open; waiting for it to hide keeps the next
  // tap from landing on the closing sheet.
  await app.tap(row)
  const sheet = app.page.getByRole('dialog').last()
  await sheet.getByText(name, { exact: true }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(sheet).toBeHidden()
}

test('wholesale prices outlive a failed call, and move with their stair', async ({ app, page, shop }) => {
  const goods = shop.shops[0]!.goods.find(one => one.type === 8)!
  // Read before anything is edited. These are the second stair's prices, which must turn up as the
  // first stair's once stair 1 is deleted.
  const [one, other] = ['level_1', 'level_2'].map(level => goods.wholesale!.prices['']![level]!.starting_number_2)
  shop.next(levels, 'lose')
  await app.open(`/pages/goods/edit?id=${goods.id}`)
  await app.tap('阶梯设置')
  await page.getByRole('button', { name: '删除阶梯1' }).click()
  await page.getByRole('dialog', { name: '阶梯设置' }).getByRole('button', { name: '确定' }).click()
  // Armed a second time so that the price sheet also meets a failed call and has to offer 重新加载.
  shop.next(levels, 'lose')
  await app.tap('批发价设置')
  await app.tap('重新加载')
  await expect(app.screen.getByLabel('阶梯1批发单价').first()).toHaveValue(one as string)
  await app.tap('确定')
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  expect(goods.wholesale).toMatchObject({
    stairs: [50],
    prices: { '': { level_1: { starting_number_1: one }, level_2: { starting_number_1: other } } },
  })
})

test('one wholesale price is set for all levels and stairs', async ({ app, page, shop }) => {
  const goods = shop.shops[0]!.goods.find(one => one.type === 8)!
  await app.open(`/pages/goods/edit?id=${goods.id}`)
  await app.tap('批发价设置')
  await app.tap('批量设置')
  await app.type(page.getByPlaceholder('请填写数字'), '21.5')
  await page.getByRole('dialog', { name: '批量设置' }).getByRole('button', { name: '确定' }).click()
  await app.tap('确定')
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  // `toEqual` takes the whole table, so a level or stair that the batch left out would fail here.
  const row = { starting_number_1: '21.5', starting_number_2: '21.5' }
  expect(goods.wholesale!.prices).toEqual({ '': { level_1: row, level_2: row } })
})

test('a gift package keeps its new period and number of gifts, also where its record has gaps', async ({
  app,
  page,
  shop,
}) => {
  const goods = shop.shops[0]!.goods.find(one => one.type === 13)!
  const { setting, list } = goods.gifts!
  // Three years ahead keeps the period in the future whenever the test runs.
  const year = new Date().getFullYear() + 3
  Object.assign(setting, { refund_info: null, end_effective_time: `${year}-06-30 23:59:59` })
  await app.open(`/pages/goods/edit?id=${goods.id}`)
  await choose(app, '购买模式', '礼包商品任选')
  await app.type(page.getByPlaceholder('请填写礼包数'), '1')
  await app.tap('结束时间')
  const wheels = page.getByRole('dialog')
  // The month alone is turned: 06-30 23:59:59 has to become 07-30 23:59:59, with day and time
  // kept.
  await wheels.getByRole('button', { name: '07月' }).click()
  await wheels.getByRole('button', { name: '确定' }).click()
  await app.sees(`${year}-07-30 23:59:59`)
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  expect(goods.gifts).toMatchObject({
    setting: { end_effective_time: `${year}-07-30 23:59:59`, buy_type: '1', buy_type_num: '1' },
    list: list.map(({ title, thumb }) => ({ title, thumb })),
  })
})

test('pickup points can be left out, but not those of a supplier', async ({ app, shop }) => {
  const [place] = shop.shops
  place!.has_store = 0
  const [own, supplied] = ['植萃洗衣液', '新疆灰枣'].map(name => place!.goods.find(one => one.title.startsWith(name))!)
  await app.open(`/pages/goods/edit?id=${own!.id}`)
  await choose(app, '可用自提点', '部分不可用自提点')
  await app.tap('选择自提点')
  await app.isOn('pages/goods/select-store')
  await app.tap(/店自提点$/)
  await app.tap('确定')
  await app.sees('1个自提点')
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  expect(own!.more).toMatchObject({ selffetch_store_type: '2', selffetch_store_ids: [70000] })

  await app.open(`/pages/goods/edit?id=${supplied!.id}`)
  await app.tap('物流支持')
  // For a supplied goods the tap must open no sheet, and the pickup button is disabled.
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
  await expect(app.screen.getByRole('button', { name: '可用自提点' })).toBeDisabled()
})
