import { expect } from '../app'
import type { App } from '../app'
import type { Goods } from '../../demo/goods/goods'
import { rowOf } from '../../demo/goods/stock'
import { enterOrder } from '../../demo/order/books'
import { createLine, payOrder, placeOrder } from '../../demo/order/order'
import type { Order } from '../../demo/order/order'
import type { Platform } from '../../demo/platform'

export const named = ({ shops }: Platform, title: string): Goods =>
  shops[0]!.goods.find(goods => goods.title.startsWith(title))!

/** A goods that each store sells from its own shelf. */
export const sharedGoods = ({ shops }: Platform): Goods =>
  shops[0]!.goods.find(({ id, type, options, merch }) => type === 1 && !options.length && !merch && id % 3 === 0)!

/** What a holder has of a goods: on the shelves and to sell. */
export function stockOf({ shops }: Platform, goods: Goods, holder = 0, option = 0): [real: number, sale: number] {
  const { real_stock, sale_stock } = rowOf(shops[0]!, goods, option, holder)!
  return [real_stock, sale_stock]
}

export const card = (app: App, title: string) => app.screen.locator('article').filter({ hasText: title })

export async function scan(app: App, code: string) {
  await app.tap('+扫条码添加商品')
  await app.scan(code)
}

export async function typeInto(app: App, title: string, field: string, text: string | number) {
  await app.type(card(app, title).getByLabel(field), text)
}

/** Names a store at one end of a transfer. */
export async function chooseStore(app: App, end: string, store: RegExp) {
  await app.tap(end)
  await app.page.getByRole('dialog').getByText(store).click()
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
}

/** Takes a step of a transfer or a purchase on its page. */
export async function step(app: App, button: string, remark = '') {
  await app.screen.getByRole('button', { name: button }).click()
  const sheet = app.page.getByRole('dialog')
  if (remark) await app.type(sheet.getByPlaceholder('请输入说明'), remark)
  await sheet.getByRole('button', { name: '确定' }).click()
}

/** Confirms the document and sees it done. */
export async function post(app: App, word: string) {
  await app.tap(`确认${word}`)
  await app.answer('确定')
  await expect(app.notice).toHaveText(`${word}成功`)
}

/** A paid order of some pieces; `change` says where it was placed. */
export function soldOrder({ shops }: Platform, goods: Goods, total: number, change: Partial<Order> = {}): Order {
  const shop = shops[0]!
  const order = enterOrder(shop, placeOrder(shop, [createLine(shop, goods, total)], change))
  payOrder(order)
  return order
}
