/*
 * Follows a clerk at the verification desk: a code is entered, its order opens, and the handover
 * is confirmed, refused, repeated or completed with weights, staff or empty buckets. Apart from
 * the last test they begin with `find`, which returns the order as the platform holds it. A test
 * can therefore change that order behind the page's back and read from it afterwards what the
 * handover did. Where it matters how often something was sent or booked, the tests look at the log
 * of calls or at the recorded write-offs.
 */
import { expect, test } from '../app'
import type { App } from '../app'
import type { Platform } from '../../demo/platform'
import { writeOffsOf } from '../../demo/verify/histories'

const finish = 'POST /shop/manage/order/verify/finish'

/** Opens the order of a sample code from the desk. */
async function find(app: App, { shops }: Platform, kind: string, note = '') {
  const shop = shops[0]!
  // Samples can share a kind, and the note tells them apart. An empty note is contained in any
  // text, so without one the first sample of the kind is taken.
  const { code } = shop.sampleCodes.find(one => one.kind === kind && one.note.includes(note))!
  await app.open('/pages/verify/index')
  await app.screen.getByPlaceholder('请输入核销码').fill(code)
  await app.tap('提交核销码')
  await app.isOn('pages/verify/confirm-order')
  // This is the shop's own object and not a copy, so it shows the new status as soon as the
  // platform sets it.
  return { code, shop, order: shop.orders.find(one => one.finish_code === code)! }
}

/**
 * Searches the whole log, so a request sent twice shows up as two entries.
 */
const sent = ({ calls }: Platform, route = finish) => calls.filter(call => call.route === route).map(call => call.query)

test('weighed goods are handed over with the weights that were typed', async ({ app, shop }) => {
  const { code, order } = await find(app, shop, '称重商品')
  const [grapes, apples] = await app.screen.getByLabel('自提重量').all()
  // A negative weight turns into 0 when the field is left. An emptied field goes back to its last
  // value instead, 0.6 below, so leaving it blank doesn't mean 0.
  await app.type(apples!, '-3')
  await apples!.blur()
  await expect(app.notice).toHaveText('最少填写0')
  await expect(apples!).toHaveValue('0')
  await app.type(grapes!, '0.6')
  await app.sees('预计应退差价：15.84元')
  await app.type(grapes!, '')
  await grapes!.blur()
  await expect(grapes!).toHaveValue('0.6')

  // Two quick clicks must lead to one question and, as the log shows below, to one request.
  await app.screen.getByRole('button', { name: '确认提货' }).dblclick()
  await app.answer('确定')
  const told = app.page.getByRole('alertdialog')
  await expect(told).toContainText(`核销成功！核销码：${code}`)
  // Safari breaks after no sign by itself
  expect(await told.innerHTML()).toContain('！<wbr>')
  // There is nothing left to decide after a success, so the message can just be acknowledged, and
  // that leads back to the desk.
  await expect(app.page.getByRole('button', { name: '取消' })).toHaveCount(0)
  await app.answer('确定')
  await app.isOn('pages/verify/index')
  const [line, other] = order.order_goods
  // The weights are keyed by the id of the order line, and the 0 is sent like any other weight and
  // not left out.
  expect(sent(shop)).toEqual([
    {
      finish_code: code,
      order_id: order.id,
      not_synchronize_wxapp: 0,
      order_goods_weight: { [line!.id]: 0.6, [other!.id]: 0 },
    },
  ])
  expect(order.status).toBe('3')
})

test('an order that the mini program can’t be told of is confirmed once more', async ({ app, shop }) => {
  const { order } = await find(app, shop, '自提订单', '微信')
  await app.tap('确认提货')
  await app.answer('确定')
  // Going on without the mini program leads to a second confirmation. The request is then repeated
  // with `not_synchronize_wxapp` at 1 instead of 0, and this one completes the order.
  await app.answer('继续发货')
  await expect(app.page.getByRole('alertdialog')).toContainText('您确认提货吗？')
  await app.answer('确定')
  await expect(app.page.getByRole('alertdialog')).toContainText('核销成功')
  expect(sent(shop).map(query => query.not_synchronize_wxapp)).toEqual([0, 1])
  expect(order.status).toBe('3')
})

test('after a lost connection the clerk learns whether the write-off counted', async ({ app, shop }) => {
  const { order } = await find(app, shop, '预约到店')
  // Here the write-off doesn't take effect; further down it does, but its answer is lost. To the
  // page both look like a broken connection, and it has to find out which it was: failure now,
  // success later.
  shop.next('POST /shop/apps/booking/manage/index/finish-mobile', 'drop')
  await app.screen.getByRole('button', { name: '减少' }).click()
  await app.tap('确认到店')
  await app.answer('确定')
  await app.later(soon => soon(app.page.getByRole('alertdialog')).toContainText('没有成功'))
  await app.answer('确定')
  shop.next('POST /shop/apps/booking/manage/index/finish-mobile', 'lose')
  await app.tap('确认到店')
  await app.answer('确定')
  await expect(app.page.getByRole('alertdialog')).toContainText('核销成功')
  expect(order.booking_info?.code_count).toBe(1)
  // Two tries leave one write-off: the first booked nothing, and the lost answer of the second
  // didn't lead to another.
  expect(writeOffsOf(shop.shops[0]!, 'bookingGoods').filter(one => one.of === order)).toHaveLength(1)
})

test('a code that another clerk has just used is refused', async ({ app, shop }) => {
  const { order } = await find(app, shop, '自提订单')
  // Set after the page has loaded the order, so the button is still offered and the refusal has to
  // come from the platform. The clerk stays on the page, and no write-off is recorded.
  order.status = '3'
  await app.tap('确认提货')
  await app.answer('确定')
  await expect(app.notice).toContainText('核销')
  await app.isOn('pages/verify/confirm-order')
  expect(writeOffsOf(shop.shops[0]!, 'selffetch').filter(one => one.of === order)).toHaveLength(0)
})

test('an expired booking says so', async ({ app, shop }) => {
  await find(app, shop, '预约到店', '过期')
  // An expired booking can still be opened and confirmed; it is refused after the clerk has
  // answered the question.
  await app.tap('确认到店')
  await app.answer('确定')
  await expect(app.notice).toHaveText('预约码已过期')
})

test('a booked service gets another of the staff', async ({ app, shop, page }) => {
  const { order } = await find(app, shop, '预约服务')
  await app.tap('服务人员：')
  const sheet = page.getByRole('dialog')
  // Confirming without a choice gives a notice and leaves the sheet open for the search that
  // follows.
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('请选择人员')
  await sheet.getByPlaceholder('人员姓名').fill('师傅')
  await sheet.getByPlaceholder('人员姓名').press('Enter')
  await expect(sheet.getByRole('radio')).toHaveCount(2)
  await sheet.getByRole('radio', { name: '李师傅' }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(sheet).toBeHidden()
  await app.sees('李师傅')
  expect(order.bookease_specific?.account?.name).toBe('李师傅')
})

test('missing buckets are settled before the water is handed over', async ({ app, shop, page }) => {
  const { order } = await find(app, shop, '送水订单', '应还空桶 2')
  await app.tap('确认提货')
  const sheet = page.getByRole('dialog')
  // 3 is more than the 2 buckets due, so the sheet refuses it and stays open for another number.
  await app.type(sheet.getByPlaceholder('请输入'), '3')
  await sheet.getByText('确认取桶').click()
  await expect(app.notice).toHaveText('实际取桶数量不得大于应还空桶数')
  // An empty field counts as 0 returned, as the stored count shows at the end. Both buckets are
  // then missing, and the sheet names ¥60 for them.
  await app.type(sheet.getByPlaceholder('请输入'), '')
  // The same tap is used twice. The first brings up the missing buckets; the second follows at
  // once and must leave that question standing instead of answering it.
  const tap = await app.finger(sheet.getByText('确认取桶'))
  await tap()
  await expect(sheet).toContainText('¥60')
  // nobody has read yet what is missing
  await tap()
  await expect(sheet).toContainText('是否需要补桶？')
  await sheet.getByText('操作').click()
  await page.getByRole('radio', { name: '无需补桶，订单完成' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await sheet.getByText('确认取桶').click()
  await app.answer('确定')
  await app.isOn('pages/verify/index')
  // 0 buckets came back, and finishing without replacing them is stored as 0 too.
  expect(order.deliver_water).toMatchObject({ retrieve_bucket_count: 0, retrieve_bucket_operate: 0 })
  expect(order.status).toBe('3')
})

test('water delivered in the city asks for the login password', async ({ app, shop, page }) => {
  const { order } = await find(app, shop, '送水订单', '同城')
  await app.tap('确认提货')
  await page.getByText('确认取桶').click()
  const password = page.getByPlaceholder('请输入系统登录密码')
  // An empty password and a wrong one each get their own notice, and the dialog stays open both
  // times, so the next try needs no new start.
  await page.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('请输入系统登录密码')
  await password.fill('wrong')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('登录密码错误')
  await password.fill('demo123')
  await page.getByRole('button', { name: '确定' }).click()
  await app.isOn('pages/verify/index')
  expect(order.status).toBe('3')
})

test('a page without its order goes back to the desk', async ({ app, page }) => {
  await app.open('/pages/verify/index')
  await app.isOn('pages/verify/index')
  // The address carries a code, but no order was opened from the desk before, so the page has
  // nothing to confirm.
  await page.evaluate(() => (location.hash = '#/pages/verify/confirm-order?finish_code=1'))
  await app.isOn('pages/verify/index')
})
