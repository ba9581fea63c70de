/*
 * Follows delivery notes from the sorting to the pickup point, from the driver's side. Notes are
 * produced either by finishing an order through the platform's handler or directly by `sorted`,
 * and the pages then move them from status 0 (waiting) to 1 (on the way) and 2 (delivered). The
 * tests keep references to the live notes, so they can compare the page with the platform and
 * change a note while a question is open. Refused requests, lost answers and notes that appear
 * late are part of the path.
 */
import type { Platform } from '../../demo/platform'
import { moveOn, writeNotes } from '../../demo/sortation/delivery-notes'
import { placeMorning } from '../../demo/sortation/morning'
import { expect, test } from '../app'

const at = '/pages/apps/delivery'
const api = '/shop/apps/mttuan/manage'

/** What was sorted for the pickup points this morning: a note for each point. */
function sorted(shop: Platform) {
  const [first] = shop.shops
  // Each call places eight new orders, so calling `sorted` again gives a point a further note
  // instead of changing its first one.
  const orders = placeMorning(first!, 8).filter(order => order.dispatch_type === 2)
  // 2 is the state that finishing a sort leaves on an order. Setting it here skips the picking.
  for (const order of orders) order.sortation_in_progress = 2
  return writeNotes(first!, orders)
}

test('a driver takes the notes from the sorting, leaves, delivers and notes a remark', async ({ app, page, shop }) => {
  const [order] = placeMorning(shop.shops[0]!, 8).filter(one => one.dispatch_type === 2 && !one.store_id)
  // Every line is made complete before the finish request, and lines of type 18 need a weight
  // beside their count.
  for (const line of order!.order_goods)
    Object.assign(line, { sortation_count: line.total, sortation_weight_count: line.type === 18 ? '1.2' : 0 })
  const { id } = shop.openSession(1, 101)
  const query = { order_ids: [order!.id], creat_delivery_note: 1 }
  // Goes straight to the platform's handler with a session of its own, so the note comes from the
  // real finishing step and not from `sorted`.
  await shop.handle('POST /shop/apps/sortation/manage/index/finish', { query, headers: { 'session-id': id } })
  const [note] = shop.shops[0]!.deliveryNotes

  await app.open(`${at}/index`)
  await app.screen.locator('.loaded').getByRole('button', { name: '查看详情' }).click()
  const point = app.screen.locator('article').filter({ hasText: '开始配送' })
  // Refuses the next start request. The same question must then take a second answer, which goes
  // through and sets the note to 1.
  shop.next(`POST ${api}/path-manage/op`, { body: { error: 1, message: '系统繁忙' } })
  await point.getByRole('button', { name: '开始配送' }).click()
  await app.answer('确定')
  // a refusal leaves the question open
  await expect(app.notice).toHaveText('系统繁忙')
  await app.answer('确定')
  await expect(app.screen.getByRole('button', { name: '标记送达' })).toBeVisible()
  expect(note!.status).toBe(1)

  await app.tap('查看配货单')
  await app.isOn('pages/apps/delivery/order-details')
  // Kinds of goods are counted by order lines, not by pieces.
  await app.sees(note!.gen_num, `共${order!.order_goods.length}类货物`)
  await app.tap('共0条备注')
  await app.tap('添加备注')
  await app.type(page.getByPlaceholder('请填写备注内容'), '放在门岗，已电话通知')
  shop.next(`POST ${api}/delivery-note/remark`, 'lose')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('添加成功', app.search)
  await app.sees('共1条备注', '备注人：林晓', '放在门岗，已电话通知')
  // The answer to the remark was lost, yet the page reports success. One entry in the list shows
  // that the remark was not stored a second time.
  expect(note!.remarks).toHaveLength(1)

  await page.goBack()
  await app.sees('共1条备注')
  // Cancelling takes the load back to its start, so the button for starting has to return and work
  // again.
  await app.tap('取消配送')
  await app.answer('确定')
  await app.tap('开始配送')
  await app.answer('确定')
  await app.sees('标记送达')
  expect(note!.status).toBe(1)
  await page.goBack()
  await app.tap('标记送达')
  await app.answer('确定')
  // After delivery no button is left, so the same load cannot be marked again from this page.
  await expect(app.screen.getByRole('button', { name: '标记送达' })).toHaveCount(0)
  expect(note!.status).toBe(2)
})

test('a point with two notes leads to the list, and a note leaves its tab when it moves on', async ({ app, shop }) => {
  const names = sorted(shop).map(({ name }) => name)
  // The second batch is what gives the points two notes each. With a single note, the button would
  // lead to the note itself, as in the test before.
  sorted(shop)
  await app.open(`${at}/index`)
  await app.screen.locator('.loaded').getByRole('button', { name: '查看详情' }).first().click()
  await app.tap('查看配货单')
  await app.isOn('pages/apps/delivery/order')
  await expect(app.screen.getByRole('tab', { selected: true })).toHaveText('待配送')
  const point = await app.screen.getByRole('textbox').inputValue()
  // The list arrives with its search box already filled with the point, which is why it shows the
  // notes of that point alone.
  expect(names.some(name => name.includes(point))).toBe(true)
  const cards = app.screen.locator('article')
  await expect(cards).toHaveCount(2)
  await cards.first().getByRole('button', { name: '开始配送' }).click()
  await app.answer('确定')
  // The open tab holds notes that still wait, so starting one of the two leaves one card.
  await expect(cards).toHaveCount(1)

  // the bar replaces the page: back leaves the group's list
  await app.tap('统计')
  await app.isOn('pages/apps/delivery/statistics')
  await app.sees('今日待配货数据', '总配送货物件数')
  await app.page.goBack()
  await app.isOn('pages/apps/delivery/delivery-details')
})

test('a load that leaves for a point under its question is not delivered with the first one', async ({ app, shop }) => {
  const [first] = sorted(shop)
  moveOn(first!, 'start')
  await app.open(`${at}/index`)
  await app.screen.locator('.loaded').getByRole('button', { name: '查看详情' }).first().click()
  await app.tap('标记送达')
  // Created and started while the question is open. The driver was asked about the first note, so
  // the answer must not cover this one.
  const second = sorted(shop).find(({ point }) => point === first!.point)!
  moveOn(second, 'start')
  await app.answer('确定')
  await expect(app.notice).toHaveText('配货单已变更，请核对后再操作')
  // The refusal is complete: the first note stays on the way too, although the driver did confirm
  // it.
  expect([first!.status, second.status]).toEqual([1, 1])
  await app.tap('标记送达')
  await app.answer('确定')
  // The new question was asked with both notes known, so one answer delivers both.
  await expect.poll(() => [first!.status, second.status]).toEqual([2, 2])
})

test('a shop without deliveries can only look, and the platform refuses the rest', async ({ app, shop }) => {
  const [note] = sorted(shop)
  shop.shops[0]!.apps.mttuan_deliver = 0
  await app.open(`${at}/order`)
  await app.sees(note!.gen_num)
  // Hiding the button is half of the rule. The direct call below has to be refused by the platform
  // too, and the note stays at 0.
  await expect(app.screen.getByRole('button', { name: '开始配送' })).toHaveCount(0)
  const { id } = shop.openSession(1, 101)
  const query = { id: note!.id }
  const start = `POST ${api}/delivery-note/start-delivery`
  expect(await shop.handle(start, { query, headers: { 'session-id': id } })).toMatchObject({ error: 1 })
  expect(note!.status).toBe(0)
})
