/*
 * Searches and filters an example list and reads the resulting query from the text the page
 * prints. What is typed, scanned or photographed ends up as keywords, while choices in the drawer
 * reach the query only when confirmed. Each test starts on the first tab.
 */
import { expect, test } from '../app'

test.beforeEach(async ({ app, shop }) => {
  // Has to be set before the page is opened, so that the page finds it when it loads.
  shop.shops[0]!.settings.has_tamsel = 1
  await app.open('/pages/examples?name=filters')
  await app.sees(/tab=1/)
})

test('what a list is searched for stands in its field, also when it was scanned', async ({ app, page }) => {
  const field = app.screen.getByRole('textbox').first()
  await app.tap('商品名称')
  await page.getByRole('dialog', { name: '请选择' }).getByText('条形码').click()
  await expect(field).toHaveAttribute('placeholder', '搜索条形码')
  // The blanks around the word must be gone from the query.
  await field.fill(' 牛奶 ')
  await field.press('Enter')
  await app.sees(/keywords=牛奶 tab=1 menu=sn/)

  await app.screen.getByRole('button', { name: '扫码' }).click()
  await app.scan('6901234567892')
  await app.sees(/keywords=6901234567892 /)
  await expect(field).toHaveValue('6901234567892')
  await app.screen.getByRole('button', { name: '清空' }).click()
  // A cleared search leaves the query altogether instead of staying in it as an empty value.
  await expect(app.screen.getByText(/keywords/)).toHaveCount(0)

  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    app.screen.getByRole('button', { name: '拍车牌' }).click(),
  ])
  // Any real picture will do, as the plate expected is the file's name.
  await chooser.setFiles({ name: '沪C51T88.png', mimeType: 'image/png', buffer: await page.screenshot() })
  await app.sees(/keywords=沪C51T88/)
  await expect(field).toHaveValue('沪C51T88')
})

test('filters wait for 确定, stay for the next tab, and can be reset', async ({ app, page }) => {
  const drawer = page.getByRole('dialog', { name: '筛选' })
  const open = () => app.screen.getByRole('button', { name: '筛选' }).click()
  await open()
  await drawer.getByText('类型').first().click()
  await expect(page.getByRole('radio', { name: '甲类' })).toBeChecked()
  await page.getByRole('radio', { name: '全部' }).click()
  await page.getByRole('dialog', { name: '选择类型' }).getByText('确定').click()
  await drawer.getByText('商品分类').click()
  await page.getByRole('checkbox', { name: '水果' }).click()
  await page.getByRole('dialog', { name: '选择分类' }).getByText('确定').click()
  await expect(drawer).toContainText('苹果/葡萄')
  await drawer.getByLabel('价格从').fill('9.9')
  // The drawer already holds other choices, yet the query still has the old kind.
  await expect(app.screen.getByText(/kind=0/).first()).toBeAttached()
  await drawer.getByText('确定').click()
  // "全部" makes kind empty, and ticking "水果" sends its two children, 2 and 3, which the drawer
  // shows as "苹果/葡萄".
  const filtered = /kind= labels= cate=2,3 .*price1=9.9/
  await app.sees(filtered)

  // what was typed counts, whether or not somebody has confirmed it
  await app.type(app.screen.getByRole('textbox').first(), '牛奶')
  await app.tap('已审核')
  await app.sees(/keywords=牛奶 tab=2/, filtered)
  await open()
  await drawer.getByText('重置').click()
  await expect(drawer).not.toContainText('苹果')
  await expect(drawer.getByLabel('价格从')).toHaveValue('')
  await drawer.getByText('确定').click()
  // Resetting brings back the starting value kind=0, not the empty one that means all.
  await app.sees(/tab=2 .*kind=0 labels= cate= /)
})
