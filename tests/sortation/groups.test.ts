/*
 * Covers sorting in groups: by customer, by pickup point and by goods. The tests place orders in
 * the demo shop, bend them into one group, then pick and finish them on the pages. Success is read
 * from the `sortation_count` of the lines and the `sortation_in_progress` of the orders, not just
 * from the screen. Much of it concerns timing: picks by a colleague, orders that arrive under an
 * open question, and answers that are lost. An action may cover what the page had shown when it
 * was asked for, and nothing that came later.
 */
import type { Platform } from '../../demo/platform'
import { placeMorning } from '../../demo/sortation/morning'
import { expect, test } from '../app'

const at = '/pages/apps/sortation'
const api = '/shop/apps/sortation/manage'

/** Orders of one customer only. */
function ofOne(shop: Platform, count: number) {
  const orders = placeMorning(shop.shops[0]!, count)
  const { member_id } = orders[0]!
  // All orders get the member of the first one, so the customer pages show them as one group.
  for (const order of orders) order.member_id = member_id
  return { orders, member_id }
}

test('all of a customer is picked, beyond what was scrolled to, and finished', async ({ app, shop }) => {
  const { orders } = ofOne(shop, 14)
  // The last of the fourteen orders may hold no line of type 18, hence the two checks on `weighed`
  // below.
  const weighed = orders[13]!.order_goods.find(line => line.type === 18)
  await app.open(`${at}/membersort/list`)
  await app.tap('开始分拣')
  await app.tap('按订单')
  await app.tap('优先显示未完成的订单')
  const card = app.screen.locator('.bundle').first()
  await card.getByRole('button', { name: '全部拣完' }).click()
  await app.answer('确定')
  await expect(card.getByRole('button', { name: '拣货完成' })).toHaveCount(0)
  await app.sees('拣货完成')
  // a colleague weighs a line that is not on screen
  if (weighed) Object.assign(weighed, { sortation_count: weighed.total, sortation_weight_count: '0.9' })
  const footer = app.screen.locator('.kx-footer')
  await footer.getByRole('button', { name: '全部拣完' }).click()
  await app.answer('确定')
  await expect(footer.getByRole('button', { name: /完成分拣/ })).toBeEnabled()
  // Checks the visible cards. The next expectation goes through all fourteen orders in the shop,
  // whether or not they were scrolled into view.
  await expect(app.screen.getByRole('button', { name: '拣货完成' })).toHaveCount(0)
  expect(orders.every(order => order.order_goods.every(line => line.sortation_count === line.total))).toBe(true)
  // Picking everything must leave a line alone that a colleague has already weighed, or the real
  // weight would be replaced.
  if (weighed) expect(weighed.sortation_weight_count).toBe('0.9')

  await app.tap('按商品')
  await app.sees('优先显示未完成的商品')
  await footer.getByRole('button', { name: /完成分拣/ }).click()
  await app.answer('确定')
  await app.isOn('pages/apps/sortation/membersort/list')
  // The set folds fourteen values into one, so a single order with another state makes this fail.
  expect(new Set(orders.map(order => order.sortation_in_progress))).toEqual(new Set([2]))
  await expect(app.screen.getByText(orders[0]!.member_nickname)).toBeHidden()
})

// The suffix of the test name also switches the second run: where it is filled in, the option for
// unfinished orders is turned on.
for (const note of ['', ', also while unfinished orders stand first'])
  test(`two colleagues pick one customer: each pick shows what the other has done${note}`, async ({ app, shop }) => {
    const { orders, member_id } = ofOne(shop, 2)
    const [first, second] = orders[0]!.order_goods
    await app.open(`${at}/membersort/detail?memberId=${member_id}`)
    await app.tap('按订单')
    if (note) await app.tap('优先显示未完成的订单')
    const lineOf = (title: string) => app.screen.locator('.pick').filter({ hasText: title }).first()
    await lineOf(first!.title).waitFor()
    const { id } = shop.openSession(1, 101)
    // The colleague's pick goes through the platform's handler with its own session. The page is
    // not told, which the next expectation confirms.
    await shop.handle(`POST ${api}/index/execute`, {
      query: {
        data: { order_id: orders[0]!.id, order_goods_id: second!.id, total: second!.total, weight_total: '0.8' },
        type: 1,
      },
      headers: { 'session-id': id },
    })
    await expect(lineOf(second!.title)).not.toContainText('已完成')
    await lineOf(first!.title).getByRole('button', { name: '拣货完成' }).click()
    // The page's own pick brings the whole state up to date, so the colleague's line changes
    // together with the tapped one.
    await expect(lineOf(second!.title)).toContainText('已完成')
    await expect(lineOf(first!.title)).toContainText('已完成')

    // a pick that has counted shows, whatever became of its answer
    const [third] = orders[1]!.order_goods
    // The same title may stand in both orders. `last` reaches for the lower card, while `lineOf`
    // takes the first match.
    const last = app.screen.locator('.pick').filter({ hasText: third!.title }).last()
    shop.next(`POST ${api}/index/execute`, 'lose')
    await last.getByRole('button', { name: '拣货完成' }).click()
    await expect(last).toContainText('已完成')
    // The shop confirms that the pick was stored although its answer was lost.
    expect(third!.sortation_count).toBe(third!.total)
  })

test('with the unfinished ones first all are shown, and what comes in later is not counted as picked', async ({
  app,
  shop,
}) => {
  const { orders, member_id } = ofOne(shop, 12)
  await app.open(`${at}/membersort/detail?memberId=${member_id}`)
  await app.tap('按订单')
  await app.tap('优先显示未完成的订单')
  const cards = app.screen.locator('.bundle')
  await expect(cards).toHaveCount(12)

  // Placed after the page has read its twelve orders, so the page does not know it when everything
  // is picked.
  const late = placeMorning(shop.shops[0]!, 1)[0]!
  late.member_id = member_id
  const pickAll = async () => {
    await app.screen.locator('.kx-footer').getByRole('button', { name: '全部拣完' }).click()
    await app.answer('确定')
  }
  await pickAll()
  await expect(app.notice).toHaveText('有新订单，请核对后再操作')
  await app.sees(late.order_no)
  // The refusal is for the whole group: not even the twelve known orders have been started.
  expect(orders.some(order => order.sortation_in_progress)).toBe(false)
  await pickAll()
  // The back reference demands the same number on both sides, so the late order has to be picked
  // as well after the second, informed question.
  await app.sees(/完成分拣\((\d+)\/\1\)/)
})

test('an order that comes in under the question of a goods is not counted as picked', async ({ app, page, shop }) => {
  const { orders, member_id } = ofOne(shop, 3)
  const [ware] = orders[0]!.order_goods
  // Every order gets one line of the same goods, so the page shows a single card with a line for
  // each order. Adding the index keeps the line ids apart, and type 1 makes them countable without
  // a weight.
  orders.forEach((order, at) => (order.order_goods = [{ ...ware!, id: ware!.id + at, type: 1 }]))
  // Taken out of the shop before the page opens, which leaves two lines on the card. `splice`
  // returns an array, spread back in below.
  const late = shop.shops[0]!.orders.splice(shop.shops[0]!.orders.indexOf(orders[0]!), 1)
  await app.open(`${at}/membersort/detail?memberId=${member_id}`)
  const card = app.screen.locator('.bundle')
  await expect(card.locator('.pick')).toHaveCount(2)
  let answer = () => {}
  // Holds the next reading of the goods: the handler returns without continuing the request and
  // keeps the way to do so in `answer`. Later readings pass freely.
  await page.route('**/member/detail-goods*', route => void (answer = () => void route.continue()), { times: 1 })
  await card.getByRole('button', { name: '拣货完成' }).first().click()
  // The question opens while the reading after the first pick is still held, so it is asked about
  // the two known lines.
  await card.getByRole('button', { name: '全部拣完' }).click()
  await page.getByRole('alertdialog').waitFor()
  // Put back before the reading is let go, so the third line appears beneath the open question.
  shop.shops[0]!.orders.push(...late)
  answer()
  await expect(card.locator('.pick')).toHaveCount(3)
  await app.answer('确定')
  await expect(card.getByRole('button', { name: '拣货完成' })).toHaveCount(1)
  // The first order came back late and stays at 0. The other two are picked in full: one by its
  // own button, one by the answer to the question.
  expect(orders.map(order => order.order_goods[0]!.sortation_count ?? 0)).toEqual([0, ware!.total, ware!.total])
})

test('a community point is finished with its delivery notes once, though the answer was lost', async ({
  app,
  shop,
}) => {
  const orders = placeMorning(shop.shops[0]!, 8).filter(one => one.dispatch_type === 2 && !one.store_id)
  const point = orders[0]!.self_pickup_id
  // A point can have several orders, and finishing it must reach all of them.
  const mine = orders.filter(one => one.self_pickup_id === point)
  await app.open(`${at}/selfsort/detail?selfPickupId=${point}&storeId=0`)
  const footer = app.screen.locator('.kx-footer')
  await footer.getByRole('button', { name: '全部拣完' }).click()
  await app.answer('确定')
  shop.next(`POST ${api}/index/finish`, 'lose')
  await footer.getByRole('button', { name: /完成分拣/ }).click()
  await app.answer('完成并生成配货单')
  await expect(app.notice).toHaveText('操作成功', app.search)
  // One request despite the lost answer. A second finish could write delivery notes for the same
  // orders again.
  expect(shop.calls.filter(call => call.route.endsWith('/index/finish'))).toHaveLength(1)
  // For every order of the point, 2 marks the finished sort and 1 the delivery note that was asked
  // for in the answer.
  expect(mine.map(one => [one.sortation_in_progress, one.delivery_note])).toEqual(mine.map(() => [2, 1]))
})

test('goods are picked for every order that waits for them, and the records tell who did it', async ({
  app,
  page,
  shop,
}) => {
  const { orders } = ofOne(shop, 12)
  const { goods_id, option_id, title } = orders[0]!.order_goods[0]!
  const lines = orders.flatMap(one => one.order_goods).filter(one => one.goods_id === goods_id)
  // Gives all lines of these goods one option, so that they count as one kind on the page and the
  // list says "1款".
  for (const line of lines) Object.assign(line, { option_id })
  await app.open(`${at}/goodsort/list`)
  await app.screen.getByRole('textbox').fill(title)
  await page.keyboard.press('Enter')
  await app.sees('待分拣：1款')
  await app.tap('开始分拣')
  await app.sees(`订单量：${lines.length}`)
  await app.tap('全部拣完')
  await app.answer('确定')
  await expect(app.screen.getByRole('button', { name: '拣货完成' })).toHaveCount(0)
  expect(lines.every(line => line.sortation_count === line.total)).toBe(true)
  await page.goBack()
  await app.sees('待分拣：0款')

  await app.open(`${at}/record`)
  await app.tap('订单编号')
  await page.getByRole('button', { name: '分拣人' }).click()
  await app.screen.getByRole('textbox').fill('林晓')
  await page.keyboard.press('Enter')
  // Calls are kept in order, so the last one holds the search that the page has just sent.
  const search = () => shop.calls.findLast(call => call.route.endsWith('/log/list'))!.query
  // Having switched from the order number to the person, the search must carry its text in that
  // one field.
  await expect.poll(search).toMatchObject({ manager_name: '林晓', order_no: '', goods_title: '' })
  await app.sees('按商品分拣', `订单编号：${orders[0]!.order_no}`)
})
