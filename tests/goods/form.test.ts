/*
 * Fills the goods form as a seller does and checks what ends up in the demo shop. Slow uploads,
 * lost answers and stock changes by others are staged between opening and saving, so the order of
 * those steps matters: the form has to be loaded before the shop's data is changed. After 'lose' a
 * request has taken effect without the page hearing of it, which is why the tests count or compare
 * the goods afterwards.
 */
import { goodsReply } from '../../demo/goods/form'
import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import type { App } from '../app'

const png = Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex')

/** Gives the form its first picture. */
async function addPicture(page: Page, app: App) {
  const chooser = page.waitForEvent('filechooser')
  await app.screen.getByRole('button', { name: '添加' }).first().click()
  const album = page.getByRole('dialog').getByText('从相册选择')
  // isVisible answers at once instead of waiting, so the sheet is used if it is there, and
  // otherwise the button is expected to have opened the chooser directly.
  if (await album.isVisible().catch(() => false)) await album.click()
  await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer: png })
  await expect(app.screen.getByRole('button', { name: '预览' })).toBeVisible()
}

test('a goods with two specs is created, sold under its options’ prices, copied, and leaves for good', async ({
  app,
  page,
  shop,
}) => {
  const goods = () => shop.shops[0]!.goods
  const before = goods().length
  await app.open('/pages/goods/list')
  await app.screen.getByRole('button', { name: '添加商品' }).click()

  await app.tap('保存')
  await expect(app.notice).toHaveText('请填写商品名称')
  await app.type(app.screen.getByLabel('商品名称'), '云南小粒咖啡\n')
  await addPicture(page, app)
  await app.tap('规格类型')
  await app.isOn('pages/goods/edit-specs')
  await app.screen.getByRole('switch', { name: '多规格' }).click()
  const names = app.screen.getByLabel('规格名称')
  const items = app.screen.getByLabel('规格项名称')
  await names.first().fill('研磨')
  await items.first().fill('豆')
  await app.tap('+添加子规格')
  await items.last().fill('粉')
  await app.tap(/\+添加规格/)
  await app.tap('确定')
  await expect(app.notice).toHaveText('请填写规格名称')
  await names.last().fill('重量')
  for (const name of ['100g', '250g', '1kg']) {
    // last() is looked up anew on each use, so it means the newest spec's button here and, after
    // the click, the newest item.
    await app.screen.getByText('+添加子规格').last().click()
    await items.last().fill(name)
  }
  await app.tap('确定')

  await app.tap('子规格详情')
  await app.sees('豆+100g', '粉+1kg')
  const prices = app.screen.getByPlaceholder('请填写售卖价')
  // Two by three items give six rows, with the first spec changing slowest: index 3 is 粉+100g and
  // gets 19.
  for (const [index, price] of ['18', '39.9', '128', '19', '41', '130'].entries()) await prices.nth(index).fill(price)
  await app.screen.getByPlaceholder('请填写库存', { exact: true }).first().fill('7')
  await app.tap('确定')

  shop.next('POST /shop/manage/goods/add', 'lose')
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  // the form stays for a moment, and would add the goods again for whoever comes back to it
  const details = app.screen.getByRole('button', { name: '商品详情' })
  // The button may already be gone with the form, so a failed press is ignored; what counts is
  // that the list opens next.
  await details.press('Enter', { timeout: 1000 }).catch(() => {})
  await app.isOn('pages/goods/list')
  await app.sees('云南小粒咖啡')
  expect(goods()).toHaveLength(before + 1)
  const created = goods().at(-1)!
  expect(created.title).toBe('云南小粒咖啡')
  expect(created.options.map(option => [option.title, option.price, option.stock])).toEqual([
    ['豆+100g', '18.00', 7],
    ['豆+250g', '39.90', 0],
    ['豆+1kg', '128.00', 0],
    ['粉+100g', '19.00', 0],
    ['粉+250g', '41.00', 0],
    ['粉+1kg', '130.00', 0],
  ])

  // saved once more without a change it is the same goods
  const kept = structuredClone(goodsReply(shop.shops[0]!, created))
  await app.tap('云南小粒咖啡')
  await app.tap('保存')
  await app.isOn('pages/goods/list')
  // kept is a clone, so a save that altered the goods could not alter the copy along with it.
  expect(goodsReply(shop.shops[0]!, created)).toEqual(kept)

  const act = async (name: string) => {
    await app.screen.getByRole('article').first().getByRole('button', { name: '更多操作' }).click()
    await page.getByRole('dialog').getByText(name, { exact: true }).click()
    await app.answer('确定')
    await expect(app.notice).toHaveText('操作成功')
  }
  // The order is needed: 下架 moves the goods to 仓库中, 删除 there moves it to 回收站, and only deleting it
  // from there takes it off the shop's list.
  await act('下架')
  await app.tap('仓库中')
  await act('删除')
  await app.tap('回收站')
  shop.next('POST /shop/manage/goods/change-real-delete', 'lose')
  await act('删除')
  expect(goods()).toHaveLength(before)
})

test('a goods and its description are saved with the pictures that are still on their way', async ({
  app,
  page,
  shop,
}) => {
  const goods = shop.shops[0]!.goods.find(one => one.title === '植萃洗衣液 2kg')!
  const count = goods.thumbs.length
  let arrive = () => {}
  await page.route('**/utility/attachment/upload', async route => {
    // Each upload puts its own release into arrive and stops here before the server gets it.
    await new Promise<void>(resolve => (arrive = resolve))
    await route.continue()
  })
  const pickAndSave = async (button: string) => {
    const chooser = page.waitForEvent('filechooser')
    await app.screen.getByRole('button', { name: button }).first().click()
    await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer: png })
    await expect(app.notice).toHaveText('正在上传')
    const save = app.screen.getByText('保存', { exact: true })
    // a finger doesn't wait for the picture
    await save.click({ force: true })
    // The first tap comes while the upload is held. Half a second gives it time to act too early,
    // before the picture is let through and 保存 is tapped again.
    await page.waitForTimeout(500)
    arrive()
    await save.click()
  }
  await app.open(`/pages/goods/edit?id=${goods.id}`)
  await app.screen.getByRole('button', { name: '商品详情' }).click()
  await app.isOn('pages/common/editor')
  await pickAndSave('图片')
  await app.isOn('pages/goods/edit')
  await pickAndSave('添加')
  await expect(app.notice).toHaveText('保存成功')
  expect(goods.thumbs).toHaveLength(count + 1)
  expect(goods.more.content).toContain('<img src="images/')
})

test('a sold out goods is copied once, also when the answer is lost', async ({ app, page, shop }) => {
  const { goods } = shop.shops[0]!
  const known = goods.find(one => one.title === '植萃洗衣液 2kg')!
  known.stock = 0
  const before = goods.length
  await app.open(`/pages/goods/edit?id=${known.id}&type=copy`)
  // a page that opens slowly comes over the saved form
  let open = () => {}
  const opens = new Promise<void>(resolve => (open = resolve))
  // Holding back the editor's script lets the save finish before the page that was opened earlier
  // can appear.
  await page.route('**/assets/editor-*.js', route => opens.then(() => route.continue()))
  await app.screen.getByRole('button', { name: '商品详情' }).click()
  shop.next('POST /shop/manage/goods/add', 'lose')
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  open()
  await app.isOn('pages/common/editor')
  await expect(app.notice).toHaveCount(0)
  await page.goBack()
  await app.isOn('pages/dashboard/index')
  // slice(before) leaves what was added here: a single copy, though the answer to the save was
  // lost.
  expect(goods.slice(before).map(one => one.title)).toEqual(['复制-植萃洗衣液 2kg'])
})

test('what came in and what colleagues changed while the form was open stays, and a typed stock is asked about', async ({
  app,
  page,
  shop,
}) => {
  const goods = shop.shops[0]!.goods.find(one => one.title === '植萃洗衣液 2kg')!
  goods.stock = 21
  const open = async () => {
    await app.open(`/pages/goods/edit?id=${goods.id}`)
    // Waits until the form has its data; a change made to the shop before that would simply be
    // loaded with it.
    await expect(app.screen.getByLabel('商品名称')).toHaveValue(/植萃洗衣液/)
  }
  await open()
  await app.type(app.screen.getByLabel('商品名称'), '新')
  Object.assign(goods, { stock: 71, status: 2 })
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  // The title comes from the form, stock 71 and status 2 from the shop: fields nobody touched in
  // the form aren't written back with their old values.
  expect(goods).toMatchObject({ title: expect.stringContaining('新'), stock: 71, status: 2 })

  await open()
  const stock = app.screen.locator('.kx-cell', { hasText: '库存' }).first().getByRole('textbox')
  await app.type(stock, 30)
  goods.stock = 70
  await app.tap('保存')
  // The form was loaded with 71, the shop is at 70 by now, and 30 was typed.
  await expect(page.getByRole('alertdialog')).toContainText('库存已由71变为70，您填写的是30。仍按您填写的保存吗？')
  await app.answer('返回修改')
  expect(goods.stock).toBe(70)
  await expect(stock).toHaveValue('30')
  // Being asked once is enough: this save goes through with no further question, though 30 still
  // differs from 70.
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  expect(goods.stock).toBe(30)
})

test('a goods is added where the platform writes an empty list as null', async ({ app, shop }) => {
  const [goods] = shop.shops[0]!.goods
  await app.open(`/pages/goods/edit?id=${goods!.id}&type=copy`)
  // The list is null here instead of an empty array, and saving the copy has to bear that.
  shop.next('GET /shop/manage/goods/list', { body: { error: 0, list: null, count: 0 } })
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
})

test('an endless stock, of which pieces were sold, is saved as it is, and a scanned code is not', async ({
  app,
  shop,
}) => {
  const goods = shop.shops[0]!.goods.find(one => one.title === '植萃洗衣液 2kg')!
  goods.stock = 99999996
  await app.open(`/pages/goods/edit?id=${goods.id}`)
  await app.type(app.screen.getByLabel('商品名称'), '新')
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  expect(goods).toMatchObject({ title: '植萃洗衣液 2kg新', stock: 99999996 })

  await app.open(`/pages/goods/edit?id=${goods.id}`)
  // This number has eight digits like the stock above and is even smaller, but it was entered in
  // the form and is refused.
  await app.screen.locator('.kx-cell', { hasText: '商品库存' }).getByRole('textbox').fill('69374887')
  await app.tap('保存')
  await expect(app.notice).toHaveText('"商品库存"的数字太长，请检查')
})

test('specs are changed again after the answer to a save was lost', async ({ app, shop }) => {
  const goods = shop.shops[0]!.goods.find(one => one.specs.length === 1)!
  const items = app.screen.getByLabel('规格项名称')
  await app.open(`/pages/goods/edit?id=${goods.id}`)
  await app.tap('规格类型')
  await app.tap('+添加子规格')
  await app.type(items.last(), '试用装')
  await app.tap('确定')
  shop.next('POST /shop/manage/goods/edit', 'lose')
  await app.tap('保存')
  await expect(app.notice).toContainText('网络异常')
  await app.tap('规格类型')
  // Typed behind 试用装, which the lost save had already stored, so the next save has to rename that
  // item.
  await app.type(items.last(), '(新)')
  await app.tap('确定')
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  expect(goods.specs[0]!.items.at(-1)!.title).toBe('试用装(新)')
})
