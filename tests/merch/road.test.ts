/*
 * Walks one merchant through its whole life with the shop: application, admission, two sales, a
 * refused and a paid settlement, and at the end a promoter's reward. Two people take part, each
 * with an App in a browser context of their own but on the same shop: the owner, who decides, and
 * the florist, who asks for money. After the main steps the figures of the shop's overview are
 * read again and compared with the previous reading, so the steps depend on their order.
 */
import { createGoods } from '../../demo/goods/form'
import { applyToSell } from '../../demo/merch/applications'
import { goodsOf, soldBy } from '../../demo/merch/merchants'
import { withdrawReward } from '../../demo/merch/promoter'
import { enterOrder } from '../../demo/order/books'
import { createLine, finishOrder, payOrder, placeOrder, sendOrder } from '../../demo/order/order'
import { App, expect, test } from '../app'

/** What the shop's overview of its merchants says, by card. */
async function overview(app: App) {
  await app.open('/pages/apps/merch/index')
  // Waits for a digit before reading, because innerText takes whatever is there at that moment and
  // Number would turn an unfinished text into NaN or 0.
  const figure = async (card: string, label: string) => {
    const stat = app.screen.locator('section', { hasText: card }).locator('.stat', { hasText: label })
    await expect(stat.locator('strong')).toHaveText(/\d/)
    return Number(await stat.locator('strong').innerText())
  }
  return {
    applied: await figure('入驻审核', '待审核'),
    merchants: await figure('商户信息', '商户数量'),
    sold: await figure('交易信息', '支付金额'),
    due: await figure('交易信息', '待结算金额'),
    asked: await figure('交易信息', '待审核金额'),
    agreed: await figure('交易信息', '待打款金额'),
    paid: await figure('交易信息', '已打款金额'),
  }
}
type Overview = Awaited<ReturnType<typeof overview>>

/**
 * Waits until the sheet is gone, as the next call looks for a dialog by role alone and could
 * otherwise find the old one.
 */
async function choose({ page, screen }: App, cell: string, choice: string) {
  await screen.getByRole('button', { name: cell }).click()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('radio', { name: choice }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(sheet).toBeHidden()
}

/**
 * Fills in the form for a settlement and ends on the page of the new record. The card number is a
 * parameter because the first one is refused as too short and the second goes through.
 */
async function askForMoney(app: App, card: string) {
  await choose(app, '结算方式：', '银行卡')
  await choose(app, '选择银行：', '江南银行')
  await app.type(app.screen.getByPlaceholder('请输入银行卡号'), card)
  await app.type(app.screen.getByPlaceholder('请输入姓名'), '白露')
  await app.tap('提交审核')
  await app.answer('确定')
  await app.isOn('pages/merch/settlement/detail')
}

test('a flower shop is admitted, sells, and gets its money, and so does who has brought it', async ({
  app: owner,
  browser,
  contextOptions,
  page,
  server,
  shop,
}) => {
  test.slow()
  const place = shop.shops[0]!
  // A second context keeps the florist's session apart from the owner's, so both can stay signed
  // in side by side.
  const context = await browser.newContext(contextOptions)
  const florist = new App(await context.newPage(), shop, server.url)

  let last = await overview(owner)
  /** The overview has moved by this since the last step, and by nothing else. */
  async function moves(change: Partial<Overview>) {
    const now = await overview(owner)
    // Takes the difference for each figure as text with two decimals. A figure that the caller
    // doesn't name is expected to have moved by 0.00, so an unwanted side effect fails too.
    const moved = Object.entries(now).map(([key, value]) => [key, (value - last[key as keyof Overview]).toFixed(2)])
    const expected = Object.keys(now).map(key => [key, (change[key as keyof Overview] ?? 0).toFixed(2)])
    expect(Object.fromEntries(moved)).toEqual(Object.fromEntries(expected))
    last = now
  }

  const name = '白露 & 100%鲜花'
  applyToSell(place, place.members[3], { name, settle_commission: 0 })
  await moves({ applied: 1 })
  // Starts from the overview, where moves() has left the owner's page. first() is needed because
  // 待审核金额 matches as well.
  await owner.screen.locator('.stat', { hasText: '待审核' }).first().click()
  await owner.tap(`商户名称：${name}`)
  await owner.tap('开始审核')
  await owner.answer('确定')
  await owner.type(owner.screen.getByPlaceholder('请填写账号'), 'bailu')
  await owner.type(owner.screen.getByPlaceholder('请填写登录密码'), 'hua2027')
  await owner.tap('不限制')
  await owner.type(owner.screen.getByPlaceholder('请填写抽成比例'), '10')
  await owner.tap('审核通过')
  await owner.answer('确定')
  await owner.sees('查看商户信息')
  // the list behind no longer asks for what has just been done
  await page.goBack()
  await owner.isOn('pages/apps/merch/apply/list')
  await expect(owner.screen.getByText(`商户名称：${name}`)).toBeHidden()
  await moves({ applied: -1, merchants: 1 })

  // Relies on a newly admitted merchant being added at the end of the list.
  const merchant = place.merchants.at(-1)!
  const roses = createGoods(place, { title: '洛神玫瑰 20 枝', price: '60.00', stock: 50, merch: goodsOf(merchant, '') })
  place.goods.push(roses)
  // One and then two pieces at 60.00 make 60 + 120 = 180. Both orders are finished, so the whole
  // sum is due as well as sold.
  for (const units of [1, 2]) {
    const order = placeOrder(place, [createLine(place, roses, units)], soldBy(merchant))
    payOrder(order, '10')
    enterOrder(place, order)
    sendOrder(order)
    finishOrder(order)
  }
  await moves({ sold: 180, due: 180 })

  await florist.open('/pages/account/login', { as: '' })
  await florist.signIn('bailu@101', 'hua2027')
  await florist.tap('结算')
  await florist.tap('申请结算')
  await askForMoney(florist, '62220212')
  await florist.sees('180.00', '62220212')
  // Asking moves the sum from one figure to the other and creates nothing: 180 less is due, 180
  // more waits for review.
  await moves({ due: -180, asked: 180 })

  // The newest settlement stands first, so this is the one the florist has just asked for.
  const [wrong] = place.settlements
  await owner.open('/pages/apps/merch/settlement/list')
  await owner.tap(wrong!.withdraw_no)
  await owner.tap('全部拒绝')
  await owner.sees(name)
  await owner.type(owner.screen.getByPlaceholder('请填写拒绝原因'), '卡号少了几位')
  await owner.screen.getByRole('button', { name: '确定' }).click()
  await owner.answer('确定')
  await owner.sees('已拒绝')
  await page.goBack()
  await owner.isOn('pages/apps/merch/settlement/list')
  await expect(owner.screen.getByText(wrong!.withdraw_no)).toBeHidden()
  // A refusal gives the sum back, so that it is due again and can be asked for anew.
  await moves({ due: 180, asked: -180 })

  await florist.open(`/pages/merch/settlement/list?status=-1`, { as: 'bailu@101' })
  await florist.tap(wrong!.withdraw_no)
  await florist.sees('拒绝理由：卡号少了几位')
  await florist.tap('重新提交')
  await askForMoney(florist, '6222021202011234567')

  const [right] = place.settlements
  await owner.open('/pages/apps/merch/settlement/list')
  await owner.tap(right!.withdraw_no)
  await owner.tap('全部审核通过')
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await owner.sees('待打款')
  // Covers two steps at once, as the figures weren't read after the second request. That request
  // took 180 from due to asked; the approval took it out of asked again and agreed to 162, which
  // is 180 less the 10 percent share of 18.
  await moves({ due: -180, agreed: 162 })
  await owner.open(`/pages/apps/merch/settlement/detail?id=${right!.id}`)
  await owner.tap('手动处理')
  await expect(page.getByRole('dialog')).toContainText('￥162.00')
  // Even a double click may pay only once: the figures below must move by 162, not 324.
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).dblclick()
  await expect(page.getByRole('dialog')).toBeHidden()
  await owner.sees('已打款')
  await moves({ agreed: -162, paid: 162 })
  await florist.open('/pages/merch/settlement/list?status=2', { as: 'bailu@101' })
  await florist.sees(right!.withdraw_no)

  const member = place.members.find(({ promoter }) => promoter?.status === 0)!
  await owner.open('/pages/apps/merch/promoter/check')
  await owner.screen.locator('article', { hasText: member.mobile }).getByText('通过', { exact: true }).click()
  await owner.answer('确定')
  await expect(owner.screen.getByText(member.mobile)).toBeHidden()
  // Must come after the approval above, since the reward is asked for by someone who is now a
  // promoter.
  const reward = withdrawReward(place, member.id, { type: '0', amount: '20.00' })
  const balance = Number(member.balance)
  await owner.open('/pages/apps/merch/promoterApply/list')
  await owner.tap(reward.apply_no)
  await owner.tap('同意')
  await owner.answer('确定')
  await owner.tap('打款')
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).dblclick()
  await owner.sees('返回')
  // The double click on the payout may add 20 only once.
  expect(Number(member.balance)).toBeCloseTo(balance + 20, 2)
  await page.goBack()
  await owner.isOn('pages/apps/merch/promoterApply/list')
  // The list reached by going back must have dropped the paid request without being opened afresh.
  await expect(owner.screen.getByText(reward.apply_no)).toBeHidden()
  await context.close()
})
