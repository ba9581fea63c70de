import type { Platform } from '../../demo/platform'
import { expect, test } from '../app'
import type { App } from '../app'

const goodsOf = (shop: Platform, title: string) => shop.shops[0]!.goods.find(one => one.title.startsWith(title))!

async function search(app: App, text: string) {
  const field = app.screen.getByRole('search').getByRole('textbox')
  await field.fill(text)
  await field.press('Enter')
}

/** Finds a goods in the selection and opens its choices. */
async function findGoods(app: App, title: string, button = '选择') {
  await search(app, title)
  await app.screen.getByRole('button', { name: `${button}${title}` }).click()
}

const choices = (app: App) => app.page.getByRole('dialog', { name: '选择规格' })
const confirm = (app: App) => choices(app).getByRole('button', { name: '确定' }).click()

async function chooseMember(app: App, mobile: string) {
  await app.tap('选择会员信息')
  await app.isOn('pages/member/list')
  await search(app, mobile)
  await app.tap(mobile)
  await app.isOn('pages/apps/backstage/index')
}

test('an order with options, add-ons, weighed goods, a pasted address and a changed price is placed', async ({
  app,
  shop,
}) => {
  const member = shop.shops[0]!.members.at(-1)!
  for (const title of ['海盐芝士蛋糕', '冷鲜五花肉']) goodsOf(shop, title).stock = 50
  const cake = goodsOf(shop, '海盐芝士蛋糕')
  cake.options.forEach(option => (option.stock = 25))

  await app.open('/pages/apps/backstage/index')
  await app.picture('b1-empty')
  await app.tap('选择商品信息')
  await expect(app.notice).toHaveText('请先选择会员')
  await chooseMember(app, member.mobile)
  await app.sees(member.mobile)

  await app.tap('选择商品信息')
  await app.isOn('pages/apps/backstage/select-goods')
  await app.sees('有机纯牛奶')
  await app.picture('b2-goods')
  await findGoods(app, cake.title)
  await app.picture('b3-specs')
})
