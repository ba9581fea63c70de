/*
 * Gives one goods two hundred options and checks that the edit page renders a small part of them,
 * while the last can still be reached, priced and saved.
 */
import { expect, test } from '../app'

test('two hundred options open at once, and each can be reached and typed into', async ({ app, shop }) => {
  const goods = shop.shops[0]!.goods.find(one => one.options.length)!
  const [spec] = goods.specs
  const item = (index: number) => ({ id: 500000 + index, title: `${index + 1} 号` })
  goods.specs = [{ ...spec!, items: Array.from({ length: 200 }, (_, index) => item(index)) }]
  // An option's `specs` is the id of its item as text, so both arrays are replaced together and
  // before the page reads them.
  goods.options = goods.specs[0]!.items.map(({ id, title }) => ({ ...goods.options[0]!, id, title, specs: String(id) }))
  await app.open(`/pages/goods/edit?id=${goods.id}`)
  await app.tap('子规格详情')
  await app.sees('1 号')
  expect(await app.screen.getByPlaceholder('请填写售卖价').count()).toBeLessThan(30)
  const last = app.screen.getByText('200 号', { exact: true })
  const scroller = app.screen.locator('[data-scroller]').last()
  // The last row does not exist until the scroller gets there, so scrolling is repeated.
  await expect(async () => {
    await scroller.evaluate(element => element.scrollTo(0, element.scrollHeight))
    await expect(last).toBeVisible({ timeout: 100 })
  }).toPass({ intervals: [50] })
  await last.locator('xpath=following::input[@placeholder="请填写售卖价"]').first().fill('77')
  await app.tap('确定')
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  expect([goods.options.at(-1)!.price, goods.options.length]).toEqual(['77.00', 200])
})
