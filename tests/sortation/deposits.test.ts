/*
 * Takes the return of water buckets from application to payment, with money checked on the
 * member's balance. The status of an application runs from '0' (to be reviewed) over '1' (buckets
 * to be collected) and '4' (to be paid) to '3' (paid), or to '-1' when it is refused. Tests that
 * start in the middle set the status and the counted figures directly on the object that `apply`
 * returns. Several change that object again after the page has read it, to prove that an old page
 * neither pays nor overwrites newer figures.
 */
import type { Platform } from '../../demo/platform'
import { applyForDeposit } from '../../demo/sortation/deposits'
import { expect, test } from '../app'

const at = '/pages/apps/deliverwater'
const api = '/shop/apps/deliverwater/manage/deposit'

function apply({ shops: [first] }: Platform, count = 10) {
  // The member is the shop's own object, so its balance moves when the platform pays.
  const member = first!.members[20]!
  // `before` is a number taken at the time of the application. Tests compare against it because
  // `member.balance` itself changes later.
  return { member, refund: applyForDeposit(first!, member, count), before: Number(member.balance) }
}

test('ten buckets come back, eight are sound, and the deposit is paid for eight, once', async ({ app, page, shop }) => {
  const { member, refund, before } = apply(shop)
  await app.open(`${at}/deposit`)
  await app.tap('同意')
  await app.answer('确定')
  await app.tap('已取桶')
  const [count, price] = ['实际取桶个数：', '实际退款金额：'].map(name => page.getByRole('textbox', { name }))
  await expect(count!).toHaveValue('10')
  const take = page.getByRole('button', { name: '确认取桶' })
  // One more than the ten applied for. The count is checked before anything is sent.
  await app.type(count!, 11)
  await take.click()
  await expect(app.notice).toHaveText('实际取桶数的数量不得大于申请数')
  await app.type(count!, 8)
  await take.click()
  // Fewer buckets do not lower the price by themselves: eight are counted while the full ￥300.00
  // still stands, so the page asks first.
  await expect(page.getByRole('alertdialog')).toContainText('实际取桶8个，少于申请的10个，仍退款￥300.00吗？')
  await app.answer('取消')
  await app.type(price!, '')
  await take.click()
  await expect(app.notice).toHaveText('请输入正确的退款金额')
  // One yuan over the amount applied for. At 30 a bucket, the eight sound ones come to the 240
  // entered further down.
  await app.type(price!, 301)
  await take.click()
  await expect(app.notice).toHaveText('退款金额不能大于申请金额')
  // None of the refusals, nor the cancelled question, resets the count.
  await expect(count!).toHaveValue('8')
  await app.type(price!, 240)
  shop.next(`POST ${api}/retrieve-bucket`, 'lose')
  await take.click()
  await app.isOn('pages/apps/deliverwater/deposit')
  expect([refund.final_bucket_count, refund.final_price]).toEqual([8, '240.00'])

  await app.sees('￥240.00')
  shop.next(`POST ${api}/dispose`, 'lose')
  await app.tap('打款')
  await app.answer('确定')
  await expect(app.notice).toHaveText('操作成功', app.search)
  await app.sees('已打款')
  // Without `exact`, a button whose name merely contains these two characters would be counted as
  // well.
  await expect(app.screen.getByRole('button', { name: '打款', exact: true })).toHaveCount(0)
  expect(Number(member.balance) - before).toBeCloseTo(240)
  // The order keeps its refunded amount in cents, so 240.00 yuan is 24000.
  expect(refund.order.refunded).toBe(24000)
  // The answer to the payment was lost, and still a single request went out. The success notice
  // therefore cannot come from sending the payment again.
  expect(shop.calls.filter(({ route, query }) => route.endsWith('/dispose') && query.status === 2)).toHaveLength(1)
})

test('a deposit that a colleague has paid, or changed, is not paid from an old page', async ({ app, shop }) => {
  const { member, refund, before } = apply(shop)
  // Puts the application straight into the state that counting eight buckets leaves behind, ready
  // to be paid.
  Object.assign(refund, { status: '4', final_bucket_count: 8, final_price: '240.00' })
  await app.open(`${at}/depositDetail?id=${refund.id}`)
  await app.sees('待打款', '240.00元')
  // The page still shows 240.00 now. Its payment has to be refused, and the page has to show the
  // new sum after that.
  refund.final_price = '210.00'
  await app.tap('打款')
  await app.answer('确定')
  await expect(app.notice).toHaveText('打款信息已变更，请核对后再打款')
  await app.sees('210.00元')
  expect(Number(member.balance)).toBe(before)
  // Paid elsewhere in the meantime: the page must say so, show the time of payment and leave the
  // balance as it was.
  refund.status = '3'
  await app.tap('打款')
  await app.answer('确定')
  await expect(app.notice).toHaveText('已经打款，无需再次操作')
  await app.sees('打款时间：')
  expect(Number(member.balance)).toBe(before)
})

test('a deposit that was paid by hand moves no money, and goes to the account that the page shows', async ({
  app,
  shop,
}) => {
  const { member, refund, before } = apply(shop)
  Object.assign(refund, { status: '4', final_bucket_count: 8, final_price: '240.00' })
  Object.assign(refund, { type: '2', realname: '林晓', alipay: '13800000001' })
  await app.open(`${at}/depositDetail?id=${refund.id}`)
  await app.sees('13800000001')
  // The account changes after the page has shown the first one. Marking this as paid would confirm
  // money sent to an account that is no longer the right one.
  refund.alipay = '13800000002'
  await app.tap('手动处理')
  await app.answer('确定')
  await expect(app.notice).toHaveText('打款信息已变更，请核对后再打款')
  await app.sees('13800000002')
  expect(refund.status).toBe('4')
  // Type '0' is tried as well, after a reload so that the page knows it. Handling by hand closes
  // the application, and the balance does not move.
  refund.type = '0'
  await app.page.reload()
  await app.tap('手动处理')
  await app.answer('确定')
  await app.sees('打款时间：')
  expect([refund.status, Number(member.balance)]).toEqual(['3', before])
})

test('buckets that a colleague has counted meanwhile show as they were counted', async ({ app, shop }) => {
  const { refund } = apply(shop)
  refund.status = '1'
  await app.open(`${at}/bucketDetail?id=${refund.id}`)
  await app.sees('确认取桶')
  // A colleague has counted seven while this form is open, so its own figures must not replace 7
  // and 210.00.
  Object.assign(refund, { status: '4', final_bucket_count: 7, final_price: '210.00' })
  await app.tap('确认取桶')
  await expect(app.notice).toHaveText('申请状态已变更，请刷新后再操作')
  await app.sees('7桶', '210.00元')
  // Once the count is known from elsewhere the form gives way to plain figures, with no field left
  // to edit.
  await expect(app.screen.getByRole('textbox')).toHaveCount(0)
})

test('a clerk collects buckets, and is offered no refund; one that was refused meanwhile says so', async ({
  app,
  shop,
}) => {
  const { refund } = apply(shop)
  await app.open(`${at}/deposit?status=0`, { as: 'clerk' })
  await app.sees('查看')
  // The pattern is anchored to match the two actions as whole texts, so a longer label that
  // contains one of them does not count.
  await expect(app.screen.getByText(/^(同意|拒绝)$/)).toHaveCount(0)
  refund.status = '1'
  await app.tap('待取桶')
  await app.tap('已取桶')
  await app.sees('确认取桶')
  // This time the application ends while the clerk is at the form. The page has to show the reason
  // in place of the fields.
  Object.assign(refund, { status: '-1', deny_remark: '不是本店的桶' })
  await app.tap('确认取桶')
  await expect(app.notice).toHaveText('申请状态已变更，请刷新后再操作')
  await app.sees('不是本店的桶')
  await expect(app.screen.getByRole('textbox')).toHaveCount(0)
})

test('an application is refused with a reason', async ({ app, page, shop }) => {
  const { refund } = apply(shop)
  await app.open(`${at}/deposit?status=0`)
  await expect(app.screen.getByRole('tab', { selected: true })).toHaveText('待审核')
  await app.tap('拒绝')
  const confirm = page.getByRole('button', { name: '确定' })
  // Confirming without a reason sends nothing through: the status is still '0' afterwards.
  await confirm.click()
  await expect(app.notice).toHaveText('请输入拒绝原因')
  expect(refund.status).toBe('0')
  await app.type(page.getByPlaceholder('审核拒绝原因(最多输入255字)'), '不是本店的桶')
  await confirm.click()
  // The list shows applications under review, so the refused one disappears from it and is looked
  // up under "无效" next.
  await app.sees('暂无相关数据')
  expect([refund.status, refund.deny_remark]).toEqual(['-1', '不是本店的桶'])
  await app.tap('无效')
  await app.tap('查看')
  await app.sees('取消原因：', '不是本店的桶', '取消时间：')
})

test('a deposit is paid with the sum of its question, also where the list shows another one by the answer', async ({
  app,
  page,
  shop,
}) => {
  const { member, refund, before } = apply(shop)
  Object.assign(refund, { status: '4', final_bucket_count: 8, final_price: '240.00' })
  await app.open(`${at}/deposit?status=4`)
  await app.tap('查看')
  await app.sees('240.00元')
  // the list reads its rows anew, and takes its time
  let letGo = () => {}
  // The executor runs at once, so `letGo` already releases the promise when the route below starts
  // waiting for it.
  const held = new Promise<void>(resolve => (letGo = resolve))
  await page.route(`**${api}/list*`, async route => {
    await held
    await route.continue()
  })
  // The new reading of the list is held back, so the question is opened from the old row with
  // ￥240.00.
  await page.goBack()
  await app.tap('打款')
  const dialog = page.getByRole('alertdialog')
  await expect(dialog).toContainText('￥240.00')
  // Changed before the reading is let go, so the list behind the open question gets ￥210.00.
  refund.final_price = '210.00'
  letGo()
  await app.sees('￥210.00')
  // The answer belongs to the 240.00 that was asked about. Sending the list's newer sum instead
  // would pay an amount nobody had confirmed.
  await app.answer('确定')
  await expect(app.notice).toHaveText('打款信息已变更，请核对后再打款')
  expect(Number(member.balance)).toBe(before)

  await app.tap('打款')
  await expect(dialog).toContainText('￥210.00')
  // A double click must pay once: the balance rises by 210, where two payments would make it 420.
  await dialog.getByRole('button', { name: '确定' }).dblclick()
  await expect(app.notice).toHaveText('操作成功')
  await expect.poll(() => Number(member.balance) - before).toBeCloseTo(210)
})
