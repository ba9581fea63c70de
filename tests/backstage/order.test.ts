/*
 * Places orders on a member's behalf and compares the page's sums with the order that the platform
 * records. Most tests start from begin, which leaves one piece priced on the page, go through
 * pickUp so that no address or freight is needed, and end with submit. Faults are set on the
 * platform with shop.next, or a call is held back with page.route, just before the step that they
 * are to hit. After an order is placed, the dialog's 确定 opens it and 取消 stays on an emptied form.
 */
import type { Platform } from '../../demo/platform'
import { expect, test } from '../app'
import type { App } from '../app'
import { chooseMember, search, stocked } from './steps'

/** Finds a goods in the selection and opens its choices. */
async function findGoods(app: App, title: string, button = '选择') {
  await search(app, title)
  await app.screen.getByRole('button', { name: `${button}${title}` }).click()
}

const choices = (app: App) => app.page.getByRole('dialog', { name: '选择规格' })
/**
 * Takes the choices as they stand, so whatever is not preset must be picked before.
 */
const confirm = (app: App) => choices(app).getByRole('button', { name: '确定' }).click()

test('an order with options, add-ons, weighed goods, a pasted address and a changed price is placed', async ({
  app,
  shop,
}) => {
  const [place] = shop.shops
  const member = place!.members.at(-1)!
  const cake = stocked(shop, '海盐芝士蛋糕')
  const coffee = stocked(shop, '现煮拿铁')
  const meat = stocked(shop, '冷鲜五花肉')

  await app.open('/pages/apps/backstage/index')
  await app.tap('选择商品信息')
  // The member comes first: without one the tap only gives this notice and the selection doesn't
  // open.
  await expect(app.notice).toHaveText('请先选择会员')
  await chooseMember(app, member.mobile)
  await app.tap('选择商品信息')
  await app.isOn('pages/apps/backstage/select-goods')

  await findGoods(app, cake.title)
  await choices(app).getByRole('radio', { name: '家庭装' }).click()
  await choices(app).getByRole('radio', { name: '礼盒' }).click()
  await confirm(app)
  await findGoods(app, coffee.title)
  await choices(app).getByRole('radio', { name: '冰' }).click()
  await expect(choices(app).getByRole('radio', { name: '中杯' })).toBeChecked()
  await confirm(app)
  // The refused choice leaves the sheet open with the ice still picked, so only the missing option
  // has to be added.
  await expect(app.notice).toHaveText('请选择必选项')
  await choices(app).getByRole('radio', { name: '少糖' }).click()
  const coconut = choices(app).getByRole('group', { name: '椰果' })
  await coconut.getByRole('button', { name: '增加' }).click()
  await coconut.getByRole('button', { name: '增加' }).click()
  await confirm(app)
  await findGoods(app, meat.title)
  await choices(app).getByRole('button', { name: '增加', exact: true }).click()
  await confirm(app)
  // Pieces are counted, not kinds: one cake, one coffee and two of the meat.
  await app.tap('确认选择(4)')

  await app.isOn('pages/apps/backstage/index')
  await app.screen.getByPlaceholder('收货人姓名').fill('旧名字')
  const pasted = app.screen.getByPlaceholder(/粘贴或输入整段地址/)
  await pasted.fill('张三，13800138000，火星基地一号')
  await app.tap('识别')
  await expect(app.notice).toHaveText('未识别到省市区，请检查地址')
  // A text without a known region fills in nothing, not even the name that could be read from it.
  await expect(app.screen.getByPlaceholder('收货人姓名')).toHaveValue('旧名字')
  await pasted.fill('张三，13800138000，山东省青岛市市南区香港中路 12 号 3 单元')
  await app.tap('识别')
  await expect(app.screen.getByPlaceholder('收货人姓名')).toHaveValue('张三')
  await app.sees('山东省/青岛市/市南区')

  // the freight to the new address, and a price that was agreed on
  await app.tap('重新计算运费')
  await expect(app.screen.getByLabel('运费')).toHaveValue('15.00')
  const price = app.screen.getByPlaceholder('成交价').first()
  await app.type(price, '200')
  await price.blur()
  // The 200 replaces the cake's own price, 73.6 is the meat twice at 36.8, and 15 is the freight.
  // Together with the extras and the coffee that makes 324.60.
  const due = 200 + 12 + 19 + 5 + 73.6 + 15
  await app.sees(`￥${due.toFixed(2)}`)
  await expect(price).toHaveValue('200')
  await app.tap('提交订单')
  await app.answer('确定')

  await app.isOn('pages/order/detail')
  const order = place!.orders[0]!
  expect(order).toMatchObject({
    member_id: member.id,
    create_from_text: '代客下单',
    pay_type_text: '后台确认',
    buyer_name: '张三',
    address_info: { province: '山东省', city: '青岛市', area: '市南区', detail: '香港中路 12 号 3 单元' },
    pay_price: due.toFixed(2),
  })
  expect(coffee.stock).toBe(59)
  // The form behind the placed order is empty again, so going back can't submit the same order a
  // second time.
  await app.page.goBack()
  await app.sees('选择会员信息')

  await app.page.goto(`${app.url}/#/pages/order/list`)
  await app.sees(order.order_no)
  await expect(app.screen.getByRole('article').first()).toContainText('现煮拿铁')
})

/** A member's order of one goods, priced and ready for its address. */
async function begin(app: App, shop: Platform, title = '玻璃饭盒') {
  const [place] = shop.shops
  const member = place!.members.at(-1)!
  const goods = stocked(shop, title)
  await app.open('/pages/apps/backstage/index')
  await chooseMember(app, member.mobile)
  await app.tap('选择商品信息')
  await findGoods(app, goods.title)
  await confirm(app)
  await app.tap('确认选择(1)')
  await app.sees('提交订单')
  // A function, so that each call looks at the orders of that moment. Filtering by create_from and
  // member leaves out orders that the platform had from elsewhere.
  const placed = () => place!.orders.filter(order => order.create_from === 5 && order.member_id === member.id)
  return { goods, member, placed }
}

async function pickUp(app: App) {
  await app.tap('物流方式:')
  const sheet = app.page.getByRole('dialog', { name: '物流支持' })
  await sheet.getByRole('radio', { name: '上门自提' }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await app.screen.getByPlaceholder('联系人姓名').fill('李四')
  await app.screen.getByPlaceholder('手机号').fill('13900139000')
  await app.tap('自提点:')
  await app.tap('禾木生活·城西店')
  await app.tap('确定')
  // The pick-up point is chosen on another page. Callers go on with the form, so it must be back
  // on screen first.
  await app.isOn('pages/apps/backstage/index')
}

const submit = (app: App) => app.screen.getByRole('button', { name: '提交订单' }).click()

test('the order keeps what was filled in on the way to its other pages and back', async ({ app, shop }) => {
  const { placed, goods } = await begin(app, shop)
  await pickUp(app)
  await app.sees('禾木生活·城西店')
  await expect(app.screen.getByPlaceholder('联系人姓名')).toHaveValue('李四')

  // another quantity keeps the way to the buyer, and its freight
  await app.screen.getByRole('button', { name: '增加' }).click()
  // Two pieces at 59.90 and no freight, since the order is still picked up.
  await app.sees('￥119.80', '上门自提')

  // more of the same goods, chosen and left by the back key
  await app.tap('修改商品')
  await findGoods(app, goods.title)
  await confirm(app)
  await app.page.goBack()
  // The selection adds to the order: two pieces and one more make three, though the back key was
  // used and not the confirming button.
  await expect(app.screen.getByLabel('数量')).toHaveValue('3')
  await expect(app.screen.getByPlaceholder('收货人姓名')).toHaveValue('李四')
  // Changed goods put the order back to delivery: 3 × 59.90 is 179.70, and the freight of 10 comes
  // on top. The name stays, now as that of the recipient.
  await app.sees('￥189.70')

  // Chosen once more because the way fell back to delivery. The order is then placed at 179.70
  // without freight.
  await pickUp(app)
  await submit(app)
  await app.answer('取消')
  await app.sees('选择会员信息')
  expect(placed()).toMatchObject([{ store_id: 1002, buyer_name: '李四', pay_price: '179.70', status: '1.5' }])
})

test('a member pays by level, until a price is agreed on', async ({ app, shop }) => {
  // Set before the page opens, so that the member is already on this level when chosen.
  shop.shops[0]!.members.at(-1)!.level_id = 2
  const { placed, member } = await begin(app, shop, '冷鲜五花肉')
  const price = app.screen.getByPlaceholder('成交价')
  await app.type(price, '20')
  await price.blur()
  // nobody has agreed on it with somebody else
  for (const { mobile } of [shop.shops[0]!.members[0]!, member]) {
    await app.tap('修改会员信息')
    await search(app, mobile)
    await app.tap(mobile)
    // The 20 is dropped with the first change and does not return with the second. The loop ends
    // on the member with the level, whom the discount below needs.
    await expect(price).toHaveValue('36.8')
  }
  await pickUp(app)
  await app.tap('计算优惠')
  await app.answer('确定')
  // The level's discount comes only when asked for: 36.8 × 0.9 is 33.12.
  await expect(price).toHaveValue('33.12')
  await app.sees('￥33.12')
  await app.type(price, '')
  await price.blur()
  // An emptied field is no agreed price, so the calculated one returns.
  await expect(price).toHaveValue('33.12')
  await app.type(price, '30.005')
  await price.blur()
  // Half a cent is rounded up, and the order is placed with the rounded price.
  await expect(price).toHaveValue('30.01')
  await app.sees('￥30.01')
  await submit(app)
  await app.answer('取消')
  expect(placed()[0]!.pay_price).toBe('30.01')
})

test('what is typed while the goods are still being priced, or could not be, is what was agreed on', async ({
  app,
  page,
  shop,
}) => {
  const { placed } = await begin(app, shop)
  const [quantity, price, freight] = [
    app.screen.getByLabel('数量'),
    app.screen.getByPlaceholder('成交价'),
    app.screen.getByLabel('运费'),
  ]
  let answer = () => {}
  // Holds only the next pricing, the one for three pieces, until answer is called. Later ones pass
  // because of times.
  await page.route('**/index/calculate', route => void (answer = () => void route.continue()), { times: 1 })
  await app.type(quantity, '3')
  await price.tap()
  await page.keyboard.type('100')
  await price.blur()
  // Released only after the 100 has been typed, so the older result arrives on top of a newer
  // entry.
  answer()
  // The agreed price covers the whole line, while 10 a piece comes on top: 100 + 3 × 10 + 10
  // freight.
  await app.sees('￥140.00')
  await expect(price).toHaveValue('100')

  // the line is down for the next one
  shop.next('POST /shop/apps/backstage/manage/index/calculate', 'drop')
  await app.screen.getByRole('button', { name: '增加' }).click()
  // The button to price again shows that the failed call is over. Typing earlier could mix with
  // it.
  await expect(app.screen.getByRole('button', { name: '开始结算' })).toBeEnabled()
  await app.type(freight, '5')
  // The new quantity has dropped the 100: 4 × 59.90 + 5. Entering the freight was enough to have
  // the goods priced again.
  await app.sees('￥244.60')
  await app.type(price, '66')
  await price.blur()
  await app.sees('￥111.00')
  await expect(freight).toHaveValue('5.00')

  await pickUp(app)
  await submit(app)
  await app.answer('取消')
  // Picking up takes the 5 of freight off the 111: 66 + 4 × 10 remain.
  expect(placed()).toMatchObject([{ pay_price: '106.00', order_goods: [{ total: 4 }] }])
})

test('a late price does not replace the newer one', async ({ app, page, shop }) => {
  await begin(app, shop)
  let answer = () => {}
  // The pricing for a freight of 5 is held, and the one for 30 overtakes it: 59.90 + 30 is 89.90.
  await page.route('**/index/calculate', route => void (answer = () => void route.continue()), { times: 1 })
  const freight = app.screen.getByLabel('运费')
  await app.type(freight, '5')
  await app.type(freight, '30')
  await app.sees('￥89.90')
  // The wait begins before the release, or the response could be over before anybody listens.
  const late = page.waitForResponse('**/index/calculate')
  answer()
  await late
  // Gives the app time to draw a wrong sum. Checked at once, the old text would pass in either
  // case.
  await page.waitForTimeout(100)
  await app.sees('￥89.90')
  await expect(freight).toHaveValue('30')
})

test('the second of two quick taps leaves the next goods in the order', async ({ app, page, shop }) => {
  await begin(app, shop)
  await app.tap('修改商品')
  const milk = stocked(shop, '有机纯牛奶')
  await findGoods(app, milk.title)
  await confirm(app)
  await app.tap('确认选择(2)')
  const remove = app.screen.getByRole('button', { name: '移除' })
  await expect(remove).toHaveCount(2)
  // The spot is measured once and both taps go there. After the first removal the next goods may
  // have moved under the finger, which a fresh lookup of the button would not show.
  const tap = await app.finger(remove.first())
  await tap()
  await page.waitForTimeout(150)
  await tap()
  await app.sees(milk.title)
  await expect(remove).toHaveCount(1)
})

test('an order is placed with the sum that stands on its page', async ({ app, page, shop }) => {
  const { placed } = await begin(app, shop)
  await pickUp(app)
  // Measured before the typing, so that the tap can follow the last key at once and is itself what
  // ends the entry.
  const tap = await app.finger(app.screen.getByRole('button', { name: '提交订单' }))
  await app.type(app.screen.getByPlaceholder('成交价'), '8')
  await tap()
  // 8 for the line and 10 for the piece make 18. The sum differs from the one on the page at the
  // tap, so nothing is sent until a second press.
  await expect(app.notice).toHaveText('订单金额已变为￥18.00，请核对后再提交')
  await app.sees('￥18.00')
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  expect(placed()).toEqual([])
  await submit(app)
  await app.answer('取消')
  expect(placed()).toMatchObject([{ pay_price: '18.00' }])
})

test('an order is not placed as it was before a change that could not be priced', async ({ app, shop }) => {
  const { placed } = await begin(app, shop)
  await pickUp(app)
  shop.next('POST /shop/apps/backstage/manage/index/calculate', 'drop')
  await app.screen.getByRole('button', { name: '增加' }).click()
  // The failed pricing leaves this button in place of the submitting one. Pressing it prices both
  // pieces: 2 × 59.90.
  await app.screen.getByRole('button', { name: '开始结算' }).click()
  await app.sees('￥119.80')
  await submit(app)
  await app.answer('取消')
  expect(placed()).toMatchObject([{ pay_price: '119.80', order_goods: [{ total: 2 }] }])
})

test('goods that were withdrawn meanwhile are named, and the order goes on without them', async ({ app, shop }) => {
  const { goods, placed } = await begin(app, shop)
  await pickUp(app)
  // Changed in the platform behind the app's back, after the goods were priced, so that only the
  // submission can find out.
  goods.status = 0
  await submit(app)
  await expect(app.notice).toHaveText(`${goods.title}商品已下架`)
  expect(placed()).toEqual([])
  await app.tap('修改商品')
  await app.isOn('pages/apps/backstage/select-goods')
  await app.page.goBack()
  // Coming back prices the goods again, which brings the same notice without a submission.
  await expect(app.notice).toHaveText(`${goods.title}商品已下架`)
  // what can't be priced can't be ordered
  await expect(app.screen.getByRole('button', { name: '开始结算' })).toBeEnabled()
  await app.tap('移除')
  await app.sees('选择商品信息', '请先选择会员及商品')
})

test('an address out of a member’s book brings its freight, and goes with the member', async ({ app, shop }) => {
  const { member } = await begin(app, shop)
  // Puts the member's address in the region that costs 15 instead of 10, so the freight tells
  // which address was used.
  Object.assign(member.address, { province: '山东省', city: '青岛市', area: '市南区', detail: '香港中路 12 号' })
  const [name, phone, place, freight] = [
    app.screen.getByPlaceholder('收货人姓名'),
    app.screen.getByPlaceholder('手机号', { exact: true }),
    app.screen.getByPlaceholder('详细地址'),
    app.screen.getByLabel('运费'),
  ]
  await app.tap('+ 选择用户地址')
  const book = app.page.getByRole('dialog', { name: '选择地址' })
  await book.getByRole('radio', { name: '香港中路' }).click()
  await book.getByRole('button', { name: '确定' }).click()
  await app.tap('重新计算运费')
  await expect(freight).toHaveValue('15.00')
  await app.screen.getByRole('button', { name: '增加' }).click()
  // A new quantity keeps the freight of the address: 2 × 59.90 + 15.
  await app.sees('￥134.80')
  await expect(freight).toHaveValue('15.00')

  // what was typed is nobody's
  await app.type(phone, '+86 0571-88886666-801')
  // The country code is cut off, while the area code and the extension stay.
  await expect(phone).toHaveValue('0571-88886666-801')
  await app.tap('修改会员信息')
  await search(app, shop.shops[0]!.members[0]!.mobile)
  await app.tap(shop.shops[0]!.members[0]!.mobile)
  // What came out of the book leaves with its member, and the freight returns to 10. The phone was
  // typed over by hand and therefore stays.
  await expect(freight).toHaveValue('10.00')
  await expect(name).toHaveValue('')
  await expect(place).toHaveValue('')
  await expect(phone).toHaveValue('0571-88886666-801')
  await expect(app.screen.getByText('山东省/青岛市/市南区')).toHaveCount(0)
})

test('an order that the app was closed upon is told when its page opens again', async ({ app, page, shop }) => {
  const { placed, member } = await begin(app, shop)
  await pickUp(app)
  // The server places the order, but the page never gets an answer.
  await page.route('**/index/submit', route => void route.fetch())
  await submit(app)
  // Reloading before the order is recorded could cut the call off, and there would be no success
  // to tell.
  await expect.poll(placed).toHaveLength(1)
  await page.reload()
  await expect(page.getByRole('alertdialog')).toContainText(
    `上次的“会员 ${member.id} 的订单（1种商品，￥${placed()[0]!.pay_price}）”已经成功。`,
  )
  await app.answer('确定')
  await app.sees('选择会员信息')
})

test('an order whose answer was lost is placed once', async ({ app, shop }) => {
  const { placed } = await begin(app, shop)
  await pickUp(app)
  const route = 'POST /shop/apps/backstage/manage/index/submit'
  shop.next(route, 'drop')
  await submit(app)
  // The app keeps looking for the order for a while before it gives up, so its clock is run ahead.
  await app.later(soon => soon(app.page.getByRole('alertdialog')).toContainText('没有成功'))
  await app.answer('确定')
  expect(placed()).toEqual([])
  // 'drop' above kept the call from being carried out; 'lose' withholds only the answer. The app
  // must find the placed order by itself and report success.
  shop.next(route, 'lose')
  await submit(app)
  await expect(app.page.getByRole('alertdialog')).toContainText('下单成功')
  await app.answer('确定')
  await app.isOn('pages/order/detail')
  await app.sees(placed()[0]!.order_no)
  // Two submissions, one order: the first left nothing behind and the second was not repeated.
  expect(placed()).toHaveLength(1)
})
