/*
 * Plays a whole shift in one browser: ten customers with different goods and ways of paying, then
 * the handover with its report. The steps share one till, one member and one set of codes, and
 * they run in order, as the member's balance goes from 80.00 to 0.00, 520.00 and 222.00. Small
 * helpers do the recurring taps, and each step has to leave the counter ready for the next. The
 * expected totals come from the orders the platform kept.
 */
import { counterCodes } from '../../demo/cashier/codes'
import { sum } from '../../demo/random'
import { expect, test } from '../app'
import { atTill } from './till'

test('ten customers are served, and the shift’s report agrees with their orders', async ({
  app,
  page,
  shop,
  context,
}) => {
  // Ten customers need far longer than one ordinary test, while a single action may still take no
  // more than 15 seconds.
  test.setTimeout(240000)
  page.setDefaultTimeout(15000)
  const till = await atTill(shop)
  const place = till.shop
  // Stock is raised to at least 20 and never lowered, so no step fails because the demo data
  // happened to have too little.
  for (const goods of place.goods) {
    goods.stock = Math.max(goods.stock, 20)
    for (const option of goods.options) option.stock = Math.max(option.stock, 20)
  }
  const [member] = place.members
  // Fixed figures for the member, as later steps count on exact balances; without credit, level or
  // card nothing else from the member's side should alter the prices.
  Object.assign(member!, { balance: '80.00', credit: 0, level_id: 0, card: undefined })
  const codes = counterCodes(place)
  // Takes the first code of a kind whose note contains the given text; an empty note matches all,
  // so the first of that kind is used.
  const codeOf = (kind: string, note = '') => codes.find(one => one.kind === kind && one.note.includes(note))!.code
  const [wechat, alipay] = [codeOf('微信付款码', '到账'), codeOf('支付宝付款码')]

  const button = (name: string | RegExp) => app.screen.getByRole('button', { name })
  const sheet = (name: string) => page.getByRole('dialog', { name })
  const confirm = (name: string) => sheet(name).getByRole('button', { name: '确定' }).click()

  async function settle() {
    await button(/^结算/).click()
    await app.isOn('pages/cashier/settlement')
  }
  // Waits for the reward page and leaves it by the button; back is where the app should then be,
  // which for a service is the service page.
  async function paid(back = 'pages/cashier/index') {
    await app.isOn('pages/cashier/reward')
    await button(/^继续收款/).click()
    await app.isOn(back)
  }
  async function scanCode(code: string) {
    await button('扫码').click()
    await app.scan(code)
  }
  // Serves the settlement and the recharge alike, as both offer the same cash sheet.
  async function cash(amount: string) {
    await app.tap(/^现金支付/)
    await button('付款').click()
    await sheet('现金支付').getByPlaceholder('请输入收款金额').fill(amount)
    await confirm('现金支付')
  }
  // Expects exactly one item afterwards, so the statement has to be empty before.
  async function collect(amount: string) {
    await button('直接收款').click()
    await sheet('直接收款').getByPlaceholder('请输入收款金额').fill(amount)
    await confirm('直接收款')
    await app.sees('结算(1件)')
  }
  async function bind() {
    await app.screen.locator('.member-bar .member').click()
    await button('扫码会员').click()
    await app.scan(codeOf('会员码'))
    await button('确定选择').click()
    await app.sees(member!.nickname)
  }

  await test.step('goods with specs, by the code on the phone', async () => {
    await app.open()
    await button('收银').click()
    await button('搜索商品').click()
    await page.getByPlaceholder('输入商品名称/条形码/编码').fill('纯牛奶')
    await page.getByPlaceholder('输入商品名称/条形码/编码').press('Enter')
    await app.tap(/有机纯牛奶/)
    await page.getByRole('group', { name: '包装' }).getByText('家庭装').click()
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
    await expect(app.notice).toHaveText('添加成功')
    await page.goBack()
    await settle()
    await scanCode(wechat)
    await paid()
  })

  await test.step('weighed goods, in cash with change', async () => {
    await button('扫码添加商品').click()
    await app.scan(codeOf('称重标签'))
    await app.sees('1.236kg')
    await settle()
    // More than the goods cost, so the sheet with the change comes up and has to be closed before
    // the reward page can be left.
    await cash('100')
    await expect(sheet('支付成功')).toContainText('找零')
    await sheet('支付成功').getByRole('button', { name: '关闭' }).click()
    await paid()
  })

  await test.step('an amount without goods, by the shop’s code', async () => {
    await collect('20')
    await settle()
    await app.tap('出示收款码')
    await button('出示二维码').click()
    // The picture's decoded source names the address to pay at, between qr- and .svg; a second
    // page opens it and plays the customer's phone.
    const picture = decodeURIComponent((await page.getByRole('img', { name: '收款码' }).getAttribute('src'))!)
    const customer = await context.newPage()
    await customer.goto(/qr-(.+)\.svg/.exec(picture)![1]!)
    await customer.getByRole('button', { name: '确认付款' }).click()
    await customer.getByText('付款成功').waitFor()
    await customer.close()
    await paid()
  })

  await test.step('one is put aside, and taken up after the next', async () => {
    await collect('66')
    await button('挂单').click()
    await app.sees('取单(1)')
    await button('扫码添加商品').click()
    await app.scan(codeOf('商品条码', '咖啡豆'))
    // One item, not two: the 66 put aside no longer belongs to this statement.
    await app.sees('结算(1件)')
    await settle()
    // the customer's first code has run out
    await scanCode(codeOf('微信付款码', '被拒绝'))
    await expect(app.notice).toHaveText('付款码已失效，请客户刷新后重试')
    await scanCode(alipay)
    await paid()

    await app.tap('取单(1)')
    await sheet('取单').getByRole('button', { name: '取单', exact: true }).click()
    await app.sees('结算(1件)')
    await settle()
    await app.tap(/^其他线下方式/)
    await button('付款').click()
    await paid()
  })

  await test.step('a member’s balance and a payment code together', async () => {
    await bind()
    await collect('120')
    await settle()
    await page.getByRole('switch', { name: '使用余额' }).click()
    // The balance of 80.00 covers part of the 120.00, and 40.00 is left for the payment code.
    await expect(app.screen.locator('.due')).toContainText('￥40.00')
    // Using the balance asks for the member's code first; the payment code is scanned after that.
    await button('扫码').click()
    await page.getByRole('button', { name: '开始验证' }).click()
    await app.scan(codeOf('会员码'))
    await expect(app.notice).toHaveText('验证成功')
    await scanCode(wechat)
    await paid()
    expect(member!.balance).toBe('0.00')
  })

  await test.step('a recharge with its reward, and a member card from the new balance', async () => {
    await page.goBack()
    await app.tap('余额充值')
    await bind()
    await page.getByPlaceholder('请输入充值金额').fill('500')
    await app.sees('20.00余额')
    await cash('500')
    await expect(app.notice).toHaveText('支付成功')
    // 500.00 paid in and 20.00 as reward, on a balance the step before had brought to 0.00.
    expect(member!.balance).toBe('520.00')

    await page.goBack()
    await app.tap('开会员卡')
    await app.tap('365天')
    await app.tap('余额支付')
    await button('付款').click()
    await app.sees('已开通会员卡')
    // The card costs 298.00, so 520.00 becomes 222.00.
    expect(member!.balance).toBe('222.00')
    await page.goBack()
  })

  await test.step('a service for its member', async () => {
    await app.tap('计次时')
    await app.tap(/推拿体验/)
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
    await app.isOn('pages/cashier/settlement')
    await scanCode(alipay)
    await paid('pages/cashier/serviceGoods')
    expect(place.timeCards.at(-1)!.member_id).toBe(member!.id)
    await page.goBack()
  })

  await test.step('an amount, without any statement', async () => {
    await button('更多功能').click()
    await page.getByRole('button', { name: '直接收款' }).first().click()
    await app.isOn('pages/apps/checkstand/index')
    await button('9').click()
    await button('收款').click()
    await app.answer('跳过')
    await app.scan(wechat)
    await app.sees('收款成功')
    await page.goBack()
  })

  // Eight of the ten customers made orders; the recharge and the member card are counted apart
  // from them.
  const sold = till.sold()
  expect(sold).toHaveLength(8)
  expect(sold.every(order => place.orders.includes(order))).toBe(true)
  const orders = sum(sold.map(order => order.pay_price))
  await button('交接班').click()
  const row = (label: string) => app.screen.locator('.kx-cell').filter({ hasText: label })
  // The total adds the 500.00 paid for the recharge and the 298.00 for the card to the orders. The
  // reward of 20.00 is not turnover and is left out.
  await expect(row('总交易额')).toContainText(sum([orders, '500.00', '298.00']))
  await expect(row('支付订单数')).toContainText('8')
  await expect(row('余额充值金额')).toContainText('500.00')
  await expect(row('会员卡交易额')).toContainText('298.00')
  await button('立即交接班').click()
  await app.answer('确定')
  await app.isOn('pages/account/login')
})
