/*
 * Checks packages in a browser and holds the page's count against the demo shop's own. `parcel`
 * picks a package fit for checking, with its goods and units, and tests read stock from these live
 * objects or play a colleague by changing `found` and `checked`. A package is searched or scanned,
 * its pieces are checked, then it is finished, and stock moves at that last step. The demo data
 * must hold a package that meets the conditions.
 */
import { expect, test } from '../app'
import type { Platform } from '../../demo/platform'
import { hasOpenCase, parcelShelves, parcelsOf } from '../../demo/pennoro/parcels'
import type { Parcel } from '../../demo/pennoro/parcels'

const inspector = '/shop/apps/pennoro/manage/inspector'

/** A package that still lies in the house, and what is in it. */
function parcel({ shops: [shop] }: Platform, fits: (one: Parcel) => boolean = one => !one.order.store_id) {
  // of goods on two lines one more piece would be found
  const isPlain = ({ order: { order_goods } }: Parcel) =>
    new Set(order_goods.map(line => line.goods_id)).size === order_goods.length
  // An order with the same goods on two lines gives a set of 1 against 2 lines and is passed over.
  // `fits` replaces the default condition rather than adding to it, so a caller with its own must
  // ask for `store_id` again.
  const found = parcelsOf(shop!.orders).find(one => !one.one.checked && !hasOpenCase(one) && isPlain(one) && fits(one))!
  return { ...found, goods: parcelShelves(shop!, found) }
}

test('a package is checked piece by piece, by scan and by hand, and leaves', async ({ app, page, shop }) => {
  const { one, goods } = parcel(shop)
  const [first] = goods
  const { row, units } = first!
  const before = row.real_stock
  await app.open('/pages/pennoro/index')
  await app.tap('包裹验货')
  await app.tap('扫码查询包裹')
  await app.scan(one.express_sn)
  await app.sees(`运单号: ${one.express_sn}`)

  await app.tap('完成校验并出库')
  await expect(app.notice).toContainText('未校验')
  await app.tap('手动校验')
  await page.getByRole('button', { name: '校验', exact: true }).first().click()
  await expect(app.notice).toHaveText('校验成功')
  await app.isOn('pages/pennoro/inspection/check')
  const code = first!.goods.product_sn || first!.goods.goods_code
  // One piece was checked by hand, so the scans begin with the second. For 3 units `left` runs 2,
  // 1 and the card must say 2, then 3; for 1 unit nothing is scanned here.
  for (let left = units - 1; left > 0; left--) {
    await app.tap('扫码校验')
    await app.scan(code)
    await expect(app.screen.locator('article').first()).toContainText(new RegExp(`${units - left + 1}\\s*已校验`))
  }
  await app.sees('完成')
  // one more piece is none of this package's
  await app.tap('扫码校验')
  await app.scan(code)
  await expect(app.notice).toContainText('已全部校验')

  // Checking alone moves no stock. The finish does, by `units` and once, even with its answer
  // lost.
  expect(row.real_stock).toBe(before)
  shop.next(`POST ${inspector}/finish`, 'lose')
  await app.tap('完成校验并出库')
  await expect(app.notice).toHaveText('包裹验货完成', app.search)
  await app.isOn('pages/pennoro/inspection/index')
  expect(row.real_stock).toBe(before - units)
  await app.screen.getByPlaceholder('请输入运单号查询').fill(one.express_sn)
  await page.keyboard.press('Enter')
  await expect(app.notice).toHaveText('已验货完成')
})

test('a piece whose answer got lost: all are counted anew, on the page and by the shop', async ({ app, shop }) => {
  const { one, goods } = parcel(shop)
  const { units, goods: first } = goods[0]!
  await app.open(`/pages/pennoro/inspection/check?id=${one.id}`)
  const check = async () => {
    await app.tap('扫码校验')
    await app.scan(first.product_sn || first.goods_code)
  }
  // The shop may have counted this piece though the page heard nothing, so both start again from
  // nought. A leftover piece would make the last scan of the loop one too many.
  shop.next(`GET ${inspector}/inspector`, 'lose')
  await check()
  await app.answer('重新开始')
  for (let count = 1; count <= units; count++) {
    await check()
    await expect(app.screen.locator('article').first()).toContainText(new RegExp(`${count}\\s*已校验`))
  }
  await app.sees('完成')

  // one that never arrived is not told as done: the shop is asked again
  shop.next(`POST ${inspector}/finish`, 'drop')
  await app.tap('完成校验并出库')
  // Reads what the shop has recorded, not what the page shows; it is polled because the page looks
  // again in its own time.
  const looks = () => shop.calls.filter(({ route }) => route === `GET ${inspector}/manage-list`).length
  await expect.poll(looks).toBeGreaterThan(1)
})

test('a colleague opens the package too, which begins its count anew: the page says so, and so does it', async ({
  app,
  shop,
}) => {
  const { one, goods } = parcel(shop, ({ one, order }) => !order.store_id && !one.found)
  await app.open('/pages/pennoro/inspection/index')
  await app.tap('扫码查询包裹')
  await app.scan(one.express_sn)
  const checkAll = async () => {
    for (const { goods: piece, units } of goods)
      for (let count = 1; count <= units; count++) {
        await app.tap('扫码校验')
        await app.scan(piece.product_sn || piece.goods_code)
        await expect(app.screen.locator('article', { hasText: piece.title })).toContainText(
          new RegExp(`${count}\\s*已校验`),
        )
      }
  }
  await checkAll()
  // Plays the colleague's opening by putting a new, empty count in the shop. Keeping the reference
  // lets `toBe` show that the refused finish hasn't replaced it.
  const theirs = (one.found = {})
  await app.tap('完成校验并出库')
  await expect(app.page.getByRole('alertdialog')).toContainText('可能有同事也打开了该包裹')
  // whoever leaves it to the colleague takes nothing of that count
  expect(one.found).toBe(theirs)
  await app.answer('重新开始')
  await checkAll()
  // this time the colleague was faster
  one.checked = true
  await app.tap('完成校验并出库')
  await expect(app.notice).toHaveText('该包裹已验货完成')
  await app.isOn('pages/pennoro/inspection/index')
})

test('packages that can’t be checked say why, and who may not check them only sees them', async ({
  app,
  page,
  shop,
}) => {
  const open = parcelsOf(shop.shops[0]!.orders).find(hasOpenCase)!.one
  await app.open('/pages/pennoro/inspection/index')
  await app.sees('扫码查询包裹')
  const search = async (text: string) => {
    await app.screen.getByPlaceholder('请输入运单号查询').fill(text)
    await page.keyboard.press('Enter')
  }
  await search('YQ000')
  await expect(app.notice).toHaveText('运单号错误')
  await search(open.express_sn)
  await expect(app.notice).toHaveText('存在售后中的商品，暂时无法验货')
  await search('YQ')
  await app.sees(/共找到\d+个包裹/, '已验货完成', '售后处理中', '开始验货')

  const { one } = parcel(shop)
  // Rights are cut down to viewing before the page is opened again. The button is then missing
  // from the list, and the check page, opened directly by its path, refuses as well.
  shop.shops[0]!.staff.find(({ uid }) => uid === 1)!.perms = ['apps.index.view', 'pennoro.inspector.view']
  await app.open('/pages/pennoro/inspection/index')
  await search(one.express_sn)
  await app.sees('共找到1个包裹', one.express_sn)
  await expect(app.screen.getByText('开始验货')).toBeHidden()
  await app.open(`/pages/pennoro/inspection/check?id=${one.id}`)
  await expect(app.notice).toHaveText('您没有该操作的权限')
})
