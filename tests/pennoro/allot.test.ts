/*
 * Follows stock between two stores and the head office, through transfers and purchases that are
 * asked for, approved, sent, taken in or refused. The same paper is opened in turn as one side and
 * the other, since each side may take different steps. Stock is read before the goods move and
 * compared afterwards: it falls where goods leave and rises only where they are taken in. Some
 * tests lose an answer or move the paper on behind the page, to check that nothing is booked
 * twice.
 */
import { expect, test } from '../app'
import type { App } from '../app'
import { moveOn } from '../../demo/pennoro/allots'
import { card, chooseStore, scan, sharedGoods, step, stockOf, typeInto } from './steps'

const allot = '/shop/apps/pennoro/manage/allot'
const [riverside, west] = [1001, 1002]

/**
 * Expects a page with goods to pick, and finds them by title. Enter starts the search, and the
 * last tap returns to the paper with the goods on it.
 */
async function addGoods(app: App, title: string) {
  await app.tap('+手动添加商品')
  await app.screen.getByPlaceholder('搜索商品名称').fill(title)
  await app.screen.getByPlaceholder('搜索商品名称').press('Enter')
  await app.page.getByRole('checkbox', { name: title }).click()
  await app.tap('确认调拨')
}

test('a transfer is asked for and sent once, with fewer than were asked for', async ({ app, shop }) => {
  test.slow()
  const goods = sharedGoods(shop)
  // Read before anything moves, so the later checks are differences and don't depend on how much
  // the demo stores hold.
  const [from] = stockOf(shop, goods, riverside)
  const [to] = stockOf(shop, goods, west)

  await app.open('/pages/pennoro/index')
  await app.tap('门店调拨')
  await app.tap('创建调拨单')
  await app.tap('+手动添加商品')
  // Goods can't be picked before both stores are chosen, nor while both are the same, so the
  // button is tried in each of these states first.
  await expect(app.notice).toHaveText('请先选择调出和调入门店')
  await chooseStore(app, '调出门店', /滨江店/)
  await chooseStore(app, '调入门店', /滨江店/)
  await app.tap('+手动添加商品')
  await expect(app.notice).toHaveText('调出和调入门店不能相同')
  await chooseStore(app, '调入门店', /城西店/)
  await addGoods(app, goods.title)
  await expect(card(app, goods.title)).toContainText(`调出门店实际库存：${from}`)
  await typeInto(app, goods.title, '预计调拨数量', 4)
  // the head office's shelf, where codes are looked up, has the same goods under another id
  await scan(app, goods.product_sn)
  // The scan adds one to the 4 typed before: 4 + 1 = 5 on the same card, instead of a second card
  // for the other id.
  await expect(card(app, goods.title).getByLabel('预计调拨数量')).toHaveValue('5')
  shop.next(`POST ${allot}/create`, 'lose')
  await app.tap('发起调拨')
  await app.answer('确定')
  await expect(app.notice).toHaveText('调拨成功', app.search)
  await app.isOn('pages/pennoro/transfer/list')
  // The newest paper stands first, and it holds one line with the id of the shared goods.
  expect(shop.shops[0]!.allots[0]!.lines).toMatchObject([{ goods_id: goods.id, asked: 5 }])
  // what was posted is in no draft any more
  await app.tap('创建调拨单')
  await app.sees('请添加商品')
  await app.screen.getByRole('button', { name: '返回' }).click()
  await app.screen.getByRole('button', { name: '同意' }).first().click()
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  const [paper] = shop.shops[0]!.allots
  await expect.poll(() => paper!.status).toBe(1)

  await app.open(`/pages/pennoro/transfer/log?id=${paper!.id}`, { store: riverside })
  // A blank count is not taken as zero: the step is refused, and its dialog has to be closed
  // before the count can be corrected.
  await typeInto(app, goods.title, '实际调出数量', '')
  await step(app, '确认调出')
  await expect(app.notice).toHaveText('请填写实际调出数量')
  await app.page.getByRole('button', { name: '取消' }).click()
  await typeInto(app, goods.title, '实际调出数量', 3)
  shop.next(`POST ${allot}/audit`, 'lose')
  await step(app, '确认调出')
  await expect.poll(() => paper!.status).toBe(2)
  // Of 5 asked for, 3 leave. The answer to this step was lost, so a repeated booking would show
  // here as from - 6.
  expect(stockOf(shop, goods, riverside)[0]).toBe(from - 3)
  // The goods are on their way, so the receiving store has nothing more until it takes them in.
  expect(stockOf(shop, goods, west)[0]).toBe(to)

  await app.open('/pages/pennoro/transfer/list', { store: west })
  await app.tap('调拨中')
  await expect(card(app, '调出商品件数：3')).toHaveCount(1)
  await card(app, '调出商品件数：3').getByRole('button', { name: '确认入库' }).click()
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await app.tap('已完成')
  await expect(card(app, '调入商品件数：3')).toHaveCount(2)
  expect(stockOf(shop, goods, west)[0]).toBe(to + 3)

  await app.open('/pages/pennoro/warehousing/list', { store: west })
  await card(app, '调拨入库').first().getByRole('link').click()
  await app.sees('查看调拨单', '调拨完成')
})

test('a store orders from the head office and refuses the box at the door', async ({ app, shop }) => {
  const goods = sharedGoods(shop)
  // Without a store, stockOf reads the head office's shelf, which the purchase is served from.
  const [main] = stockOf(shop, goods)
  const [there] = stockOf(shop, goods, west)

  await app.open('/pages/pennoro/stock/list', { store: west })
  await app.tap('创建进货单')
  await app.sees(/城西店/)
  await app.tap('门店联系信息')
  await app.page.getByPlaceholder('请填写门店联系人').fill('夜班小李')
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await addGoods(app, goods.title)
  // whom somebody has typed outlasts the way to the goods
  await app.sees('夜班小李')
  await typeInto(app, goods.title, '预计发货数量', 6)
  await typeInto(app, goods.title, '单件采购金额', '12.5')
  await app.tap('申请进货')
  await app.answer('确定')
  await expect(app.notice).toHaveText('发货成功')
  const [paper] = shop.shops[0]!.allots
  await app.isOn('pages/pennoro/stock/list')
  // The store that placed the order gets no button to refuse it: that decision lies with the other
  // side.
  await expect(app.screen.getByRole('button', { name: '拒绝' })).toHaveCount(0)

  await app.open(`/pages/pennoro/stock/log?id=${paper!.id}`)
  // The head office may send fewer than were ordered, here 4 of 6, and its own stock falls by the
  // 4.
  await typeInto(app, goods.title, '实际发货数量', 4)
  await app.screen.getByRole('button', { name: '审核通过并发货' }).click()
  const sheet = app.page.getByRole('dialog')
  // The contact is blanked on purpose: sending must stop until one is filled in.
  await sheet.getByPlaceholder('请填写发货联系方式').fill('')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('请填写发货联系方式不能为空')
  await app.type(sheet.getByPlaceholder('请填写发货联系方式'), '13900000000')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => paper!.status).toBe(2)
  expect(stockOf(shop, goods)[0]).toBe(main - 4)

  await app.open(`/pages/pennoro/stock/log?id=${paper!.id}`, { store: west })
  await step(app, '拒绝入库')
  await expect(app.notice).toHaveText('请输入说明')
  await app.type(app.page.getByPlaceholder('请输入说明'), '外箱破损')
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect.poll(() => paper!.status).toBe(4)
  // The refusal brings the 4 back to the head office, main - 4 + 4 = main, and the store's stock
  // was never raised.
  expect([stockOf(shop, goods)[0], stockOf(shop, goods, west)[0]]).toEqual([main, there])

  await app.open(`/pages/pennoro/stock/log?id=${paper!.id}`, { store: west })
  await app.tap('查看说明')
  await expect(app.page.getByRole('dialog')).toContainText('外箱破损')
})

test('what the other end has refused meanwhile can’t be taken in', async ({ app, shop }) => {
  const place = shop.shops[0]!
  // A purchase that is already on its way, so the store is offered the button to take it in.
  const paper = place.allots.find(({ purchase, status }) => purchase && status === 2)!
  const moves = place.movements.length
  await app.open(`/pages/pennoro/stock/log?id=${paper.id}`, { store: west })
  await app.screen.getByRole('button', { name: '确认入库' }).click()
  // This happens after the dialog has opened, so the page still shows the old status when the
  // store confirms.
  moveOn(place, paper, 4, ['head', 'enter'], { remark: '发错货' })
  // Counted after the refusal, which books movements itself. The same number at the end proves
  // that the late confirmation booked nothing more.
  const back = place.movements.length
  expect(back).toBeGreaterThan(moves)
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('该单据的状态已变化，请刷新后查看')
  await app.sees('拒绝收货', '查看说明')
  await expect(app.screen.getByRole('button', { name: '确认入库' })).toHaveCount(0)
  expect(place.movements).toHaveLength(back)
})

test('a transfer whose answer was lost is found, also where the head office has approved it meanwhile', async ({
  app,
  shop,
}) => {
  const goods = sharedGoods(shop)
  // This is the shop's own list and not a copy, so the new paper turns up in it by itself.
  const { allots } = shop.shops[0]!
  const before = allots.length
  await app.open('/pages/pennoro/transfer/list', { store: riverside })
  await app.tap('创建调拨单')
  await chooseStore(app, '调入门店', /城西店/)
  await addGoods(app, goods.title)
  await typeInto(app, goods.title, '预计调拨数量', 2)
  await app.page.route(`**${allot}/create`, async call => {
    // The order matters: the shop first creates the paper, which makes it the first in the list,
    // then it is approved, and only then does the page see its request fail. The app has to
    // recognise its own paper although the status has moved on.
    await call.fetch()
    moveOn(shop.shops[0]!, allots[0]!, 1, ['head'])
    return call.abort()
  })
  await app.tap('发起调拨')
  await app.answer('确定')
  await expect(app.notice).toHaveText('调拨成功', app.search)
  // The paper was found and not posted again, so there is exactly one more than before.
  expect(allots).toHaveLength(before + 1)
})

test('a store’s own contact is there, though another store was chosen before the answer', async ({ app }) => {
  await app.open('/pages/pennoro/transfer/list', { store: riverside })
  // The delay keeps the first store's contact under way while another store is being chosen, so
  // the two overlap.
  await app.readsLate(600)
  await app.tap('创建调拨单')
  await chooseStore(app, '调入门店', /城西店/)
  // The check repeats until the request to fill in the contact is gone, so it waits for the late
  // answer.
  await expect(app.screen.getByRole('button', { name: '调出联系信息' })).not.toContainText('请填写')
})
