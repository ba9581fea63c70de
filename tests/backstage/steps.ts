/*
 * Screen steps and stock preparation for tests to share. chooseMember finds its member through
 * search, then taps the mobile number itself, so the number has to be visible in the results.
 */
import type { Platform } from '../../demo/platform'
import type { App } from '../app'

export async function search(app: App, text: string) {
  const field = app.screen.getByRole('search').getByRole('textbox')
  await field.fill(text)
  await field.press('Enter')
}

export async function chooseMember(app: App, mobile: string) {
  await app.tap('选择会员信息')
  await app.isOn('pages/member/list')
  await search(app, mobile)
  await app.tap(mobile)
  await app.sees('修改会员信息')
}

/** Goods of which there is enough, whatever chance has left of them. */
export function stocked(shop: Platform, title: string) {
  // An unknown title makes the next line throw, as find then gives undefined.
  const goods = shop.shops[0]!.goods.find(one => one.title.startsWith(title))!
  goods.stock = 60
  goods.options.forEach(option => (option.stock = 30))
  return goods
}
