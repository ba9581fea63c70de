/*
 * Works the goods list, its review pages and the store's own price page as head office, clerk,
 * merchant and store. Tests keep references to objects in `shop`, so price, stock and status are
 * read from the platform itself, next to what the cards show. Trouble is made in two ways:
 * `shop.next` disturbs a coming call, and a direct change to the platform's data plays what
 * somebody else did meanwhile. Either must be in place before the tap that is to meet it.
 */
import type { Goods } from '../../demo/goods/goods'
import { expect, test } from '../app'

const batch = 'POST /shop/manage/goods/batch/set'

test('many goods get new prices at once, none below zero, and once only when the answer is lost', async ({
  app,
  shop,
}) => {
  const { goods } = shop.shops[0]!
  const [one, other] = ['云南鲜花饼', '新疆灰枣 500g'].map(title => goods.find(one => one.title === title)!)
  await app.open('/pages/goods/list')
  await app.tap('批量操作')
  await app.tap('修改价格')
  await expect(app.notice).toHaveText('请选择商品')
  await app.screen.getByRole('checkbox', { name: one!.title }).click()
  await app.screen.getByRole('checkbox', { name: other!.title }).click()
  await app.tap('修改价格')
  const sheet = app.page.getByRole('dialog', { name: '修改价格' })
  // The choices open as a second dialog above the price sheet, hence `last()`, while `sheet` stays
  // bound to its name. `exact` tells the row 修改价格： from the heading without the colon.
  const choose = async (row: string, name: string) => {
    await sheet.getByText(row, { exact: true }).click()
    const choices = app.page.getByRole('dialog').last()
    await choices.getByText(name, { exact: true }).click()
    await choices.getByRole('button', { name: '确定' }).click()
  }
  await choose('修改价格：', '公式计算')
  await choose('运算', '-')
  await sheet.getByPlaceholder('请填写').fill('30')
  await sheet.getByRole('button', { name: '确定' }).click()
  // 36.50 − 30 would do, but 24.90 − 30 is −5.10. One bad result refuses the whole batch, so the
  // first price must stay as well.
  await expect(app.notice).toHaveText('修改后的价格或库存不能小于0')
  expect([one!.price, other!.price]).toEqual(['36.50', '24.90'])

  await choose('单位', '%')
  await choose('精度处理：', '四舍五入到角')
  // The server does the work and its answer is lost. A relative change must not be applied again
  // on a retry: 36.50 less 30% is 25.55, rounded to 25.60, and a second round would give 17.90.
  // Likewise 24.90 becomes 17.43 and then 17.40.
  shop.next(batch, 'lose')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('操作成功')
  expect([one!.price, other!.price]).toEqual(['25.60', '17.40'])
  await expect(app.screen.getByRole('article').filter({ hasText: one!.title })).toContainText('25.60')
})

test('only goods that are ticked now are changed, and only by who may manage them', async ({ app, page, shop }) => {
  const { goods } = shop.shops[0]!
  const [one, other] = ['云南鲜花饼', '新疆灰枣 500g'].map(title => goods.find(one => one.title === title)!)
  const before = one!.stock
  await app.open('/pages/goods/list')
  await app.tap('批量操作')
  await app.screen.getByRole('checkbox', { name: one!.title }).click()
  // Cancelling must forget the ticks. The first goods was ticked before it, so the sheet below has
  // to count 1件商品 and the stock of that goods has to stay at `before`.
  await app.tap('取消批量')
  await app.tap('批量操作')
  await app.screen.getByRole('checkbox', { name: other!.title }).click()
  await app.tap('修改库存')
  await app.type(page.getByPlaceholder('请填写目标数值'), '5')
  await page.getByRole('dialog', { name: '修改库存（1件商品）' }).getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('操作成功')
  expect([one!.stock, other!.stock]).toEqual([before, 5])

  // what a colleague has deleted leaves the list, and holds nobody up
  await app.tap('批量操作')
  await app.screen.getByRole('checkbox', { name: one!.title }).click()
  await app.screen.getByRole('checkbox', { name: other!.title }).click()
  // Removed after it was ticked, so the page still sends its id and the first attempt is refused.
  goods.splice(goods.indexOf(one!), 1)
  await app.tap('修改库存')
  await app.type(page.getByPlaceholder('请填写目标数值'), '7')
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('商品不存在或已被删除')
  // The sheet stays open with the 7 in it and now counts one goods less; confirming again is
  // enough.
  await page.getByRole('dialog', { name: '修改库存（1件商品）' }).getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('操作成功')
  expect(other!.stock).toBe(7)

  await app.open('/pages/goods/list', { as: 'clerk' })
  // Waits for a loaded list first, since the absence of 批量操作 would prove nothing on an empty page.
  await app.sees(other!.title)
  await expect(app.screen.getByText('批量操作')).toHaveCount(0)
})

test('with 全选 each goods of a long list is changed, wherever it has moved since it was read', async ({
  app,
  page,
  shop,
}) => {
  const [place] = shop.shops
  const known = place!.goods.find(one => one.title === '云南鲜花饼')!
  const added: Goods[] = []
  // Keeps the same object in `added` and in the shop, so the final check reads stored prices. The
  // deep clone gives each copy its own nested data, and `nextId` its own id.
  function add(title: string) {
    added.push({ ...structuredClone(known), id: place!.nextId(), title })
    place!.goods.push(added.at(-1)!)
  }
  for (let at = 0; at < 90; at++) add(`饼 ${at}`)
  await app.open('/pages/goods/list')
  const list = app.screen.locator('.virtual-list')
  await app.sees('饼 89')
  // The list is virtual and loads further as it is scrolled, so scrolling is repeated until the
  // end mark shows.
  await expect(async () => {
    await list.evaluate(element => element.scrollTo(0, element.scrollHeight))
    await expect(app.screen.getByText('已经到底了')).toBeVisible({ timeout: 300 })
  }).toPass()
  await list.evaluate(element => element.scrollTo(0, 0))
  // These three exist on the server before the page knows of them. They push what was read down by
  // three places, so 饼 89 goes from first to fourth.
  for (const title of ['新一', '新二', '新三']) add(title)
  // The page still shows 饼 89 first, as the last one it has read. Once off the shelf it is no
  // longer among the goods that 全选 takes.
  await app.screen.getByRole('article').first().getByRole('button', { name: '更多操作' }).click()
  await page.getByRole('dialog').getByText('下架', { exact: true }).click()
  await app.answer('确定')
  await expect(app.notice).toHaveText('操作成功')

  await app.tap('批量操作')
  await app.tap('全选')
  // After 全选 this tap takes the tick away, so 新二 must keep its price.
  await app.screen.getByRole('checkbox', { name: '新二' }).click()
  await app.tap('修改价格')
  await app.type(page.getByPlaceholder('请填写'), '88')
  await page.getByRole('dialog', { name: '修改价格' }).getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('操作成功')
  // the one that left the shelf has its own price too
  expect(added.filter(one => one.price !== '88.00').map(one => one.title)).toEqual(['饼 89', '新二'])
})

test('a store changes its own price, not the head office’s', async ({ app, page, shop }) => {
  const goods = shop.shops[0]!.goods.find(one => one.title === '植萃洗衣液 2kg')!
  // A locator is looked up when it is used, so it can be made before the page is open.
  const row = app.screen.getByRole('article').filter({ hasText: goods.title })
  await app.open('/pages/goods/list', { store: 1001 })
  await app.tap('批量操作')
  await row.getByRole('checkbox').click()
  await app.tap('修改价格')
  await app.type(page.getByPlaceholder('请填写'), '33.5')
  shop.next(batch, 'lose')
  await page.getByRole('dialog', { name: '修改价格' }).getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('操作成功')
  await expect(row).toContainText('33.50')
  // The card shows the store's 33.50 while the shared record keeps 39.90: the batch call wrote to
  // the store's own price, even with its answer lost.
  expect(goods.price).toBe('39.90')
})

test('a merchant’s goods is refused, mended and accepted', async ({ app, page, shop }) => {
  const { goods } = shop.shops[0]!
  const fruit = goods.find(one => one.title === '智利车厘子 JJ 级')!
  const judge = async (name: string) => {
    // `fruit.title` is read at the time of the call, so the second `judge` finds the card under
    // the name the merchant has given it since.
    await app.screen.getByRole('article').filter({ hasText: fruit.title }).getByRole('button', { name: '操作' }).click()
    await page.getByRole('dialog').getByText(name, { exact: true }).click()
    await app.isOn('pages/goods/check')
  }
  await app.open('/pages/goods/list')
  await app.tap('当前共有2个子商户商品需要您审核')
  await judge('拒绝')
  await app.tap('确定')
  await expect(app.notice).toHaveText('请填写拒绝原因')
  await app.screen.getByPlaceholder('请输入拒绝原因').fill('请写明产地')
  await app.tap('确定')
  await app.answer('确定')
  await app.isOn('pages/goods/check-list')
  await expect(app.screen.getByText(fruit.title)).toBeHidden()
  // Going back must bring a fresh count, 1 where 2 stood before.
  await page.goBack()
  await app.sees('当前共有1个子商户商品需要您审核')

  await app.open('/pages/goods/merch-check-list', { as: 'merchant' })
  await app.tap('审核未通过')
  await app.sees('拒绝原因:请写明产地')
  await app.tap(fruit.title)
  await app.isOn('pages/goods/edit')
  await app.sees('请写明产地')
  await app.screen.getByLabel('商品名称').fill('智利车厘子 JJ 级 产地直发')
  await app.tap('重新提交审核')
  await app.answer('确定')
  await app.isOn('pages/goods/merch-check-list')

  await app.open('/pages/goods/check-list')
  await judge('审核通过')
  // the merchant goes on with it
  fruit.price = '999.00'
  await app.tap('确定')
  await app.answer('确定')
  // The page still holds the price it read on opening. Approval is refused until the new one has
  // been shown, so nobody accepts a price they have not seen; the second 确定 then goes through.
  await expect(app.notice).toHaveText('商品的名称或价格已变更，请核对后再审核')
  await app.sees('￥999.00')
  await app.tap('确定')
  await app.answer('确定')
  await app.isOn('pages/goods/check-list')
  expect(fruit).toMatchObject({ title: '智利车厘子 JJ 级 产地直发', merch: { audit_status: 1 } })
})

test('a store sets its own price, and keeps what it typed when half of it is refused', async ({ app, shop }) => {
  const [place] = shop.shops
  // It needs options, because the page has a price and a stock field for them; `first()` below
  // takes the first option's.
  const goods = place!.goods.find(one => one.id % 3 === 0 && one.options.length && one.type === 1 && one.status === 1)!
  await app.open(`/pages/goods/edit-store?id=${goods.id}`, { store: 1001 })
  const price = app.screen.getByLabel('独立价格').first()
  const stock = app.screen.getByLabel('独立库存').first()
  await price.fill('')
  await app.tap('保存')
  await expect(app.notice).toHaveText('请填写完整独立价格')
  await price.fill('21.5')
  await stock.fill('40')
  shop.next('POST /shop/apps/store/store/goods/save', { body: { error: 1, message: '门店已停业' } })
  await app.tap('保存')
  await expect(app.notice).toHaveText('门店已停业')
  // A refusal by the server must not reload the form over what was typed.
  await expect(price).toHaveValue('21.5')
  // the 40 are one's own by now, and no colleague's
  await stock.fill('41')
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  expect(place!.stores[0]!.goods![goods.id]!.self_price).toBe('21.50')
})

test('a goods that a store adds is its own: it opens in full, and no other store sells it', async ({ app, shop }) => {
  const known = shop.shops[0]!.goods.find(one => one.title === '植萃洗衣液 2kg')!
  // `type=copy` opens the form filled from the known goods, and saving adds a new one whose title
  // starts with 复制-.
  await app.open(`/pages/goods/edit?id=${known.id}&type=copy`, { store: 1001 })
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  await app.open('/pages/goods/list', { store: 1001 })
  await app.sees('门店创建')
  await app.tap(`复制-${known.title}`)
  await app.isOn('pages/goods/edit')
  await app.open('/pages/goods/list', { store: 1002 })
  // The shared goods proves that the other store's list has loaded before the copy is looked for
  // in vain.
  await app.sees(known.title)
  await expect(app.screen.getByText(`复制-${known.title}`)).toHaveCount(0)
})

test('a goods that stays on its shelf is not told as taken off, however its id is written', async ({
  app,
  page,
  shop,
}) => {
  const one = shop.shops[0]!.goods.find(goods => goods.title === '云南鲜花饼')!
  await app.open('/pages/goods/list')
  const card = app.screen.getByRole('article').filter({ hasText: one.title })
  await card.getByRole('button', { name: '更多操作' }).click()
  await page.getByText('下架', { exact: true }).click()
  // The change never takes effect, so the goods is still on its shelf.
  shop.next('POST /shop/manage/goods/change-on-sale-and-stock', 'drop')
  // The list then gives the id as text where the page knows a number. A strict comparison would
  // miss the goods, take it for gone and report success.
  shop.next('GET /shop/manage/goods/list', { body: { error: 0, list: [{ ...one, id: String(one.id) }], count: 1 } })
  await app.answer('确定')
  await app.later(soon => soon(page.getByRole('alertdialog')).toContainText('没有成功'))
})

test('a goods is taken off its shelf from its own sheet, wherever the list has moved or lost it', async ({
  app,
  page,
  shop,
}) => {
  const { goods } = shop.shops[0]!
  await app.open('/pages/goods/list')
  const cards = app.screen.getByRole('article')
  const openSheet = (title: string) =>
    cards.filter({ hasText: title }).getByRole('button', { name: '更多操作' }).click()
  // The sheet is found by the title it was opened for, so this works after the card itself has
  // left the list.
  async function takeOff(title: string, told = '操作成功') {
    await page.getByRole('dialog', { name: title }).getByText('下架', { exact: true }).click()
    await app.answer('确定')
    await expect(app.notice).toHaveText(told)
  }
  // In the order of the list: when one leaves, the next moves into its place, which is where a
  // sheet bound to a position would strike.
  const [first, second, third, fourth] = ['现煮拿铁', '新疆灰枣 500g', '云南鲜花饼', '奉节脐橙礼盒'] as const
  const stateOf = (title: string) => goods.find(one => one.title === title)!.status

  await app.sees(first)
  // the list takes its time
  const answers: (() => void)[] = []
  // Set up after the first read, so it holds back later list requests. Each waits in `answers`
  // until the test lets it go on.
  await page.route('**/goods/list*', route => void answers.push(() => void route.continue()))
  await openSheet(first)
  await takeOff(first)
  await openSheet(second)
  // The list without the first goods arrives while the second one's sheet is open, and everything
  // moves up by one.
  answers.shift()!()
  await expect(cards.filter({ hasText: first })).toHaveCount(0)
  await takeOff(second)
  expect([second, third].map(stateOf)).toEqual([0, 1])

  await openSheet(third)
  // Somebody else takes it off while its sheet is open. The refreshed list drops the card, the
  // sheet remains, and its action must be refused without touching the fourth goods.
  goods.find(one => one.title === third)!.status = 0
  answers.shift()!()
  await expect(cards.filter({ hasText: third })).toHaveCount(0)
  await takeOff(third, '商品状态已变更，请刷新后重试')
  expect(stateOf(fourth)).toBe(1)
})
