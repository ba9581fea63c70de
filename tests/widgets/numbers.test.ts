/*
 * Types into number, code and phone fields and checks both the text left in the field and the
 * value the page reports. The common theme is what becomes of the text already there: a new entry
 * or scan replaces it, while a second tap or a mouse drag must leave room for editing a part.
 */
import { expect, test } from '../app'

test('a number is what was typed, whatever stood there and whichever point the keyboard has', async ({ app, page }) => {
  await app.open('/pages/examples?name=form')
  const row = (title: string) => app.screen.locator('.kx-cell', { has: page.getByText(title, { exact: true }) })
  const price = row('售卖价格').getByRole('textbox')
  const stock = row('商品库存').getByRole('textbox')
  // A comma or a full-width point counts as a decimal point, so "1,2345" becomes 1.2345. With
  // exactly three digits behind it, as in "1,500", it could as well divide thousands, so the text
  // stays as typed.
  for (const [typed, read] of [
    ['12.5', '12.5'],
    ['7。5', '7.5'],
    ['6．5', '6.5'],
    ['5，5', '5.5'],
    ['4,5', '4.5'],
    ['1,2345', '1.2345'],
    ['.5', '0.5'],
    ['3.', '3'],
    ['1,500', '1,500'],
    ['5，000', '5，000'],
    ['-50', '-50'],
    ['1.2.3', '1.2.3'],
    ['', ''],
  ] as const) {
    await app.type(price, typed)
    // Moving on to the other field ends the entry of the price, and its value is read only after
    // that.
    await app.type(stock, '30')
    await expect(price, typed).toHaveValue(read)
    await expect(page.locator('.told')).toContainText(`"price":"${read}","stock":"30"`)
  }
})

test('the next scanned code stands in place of the one before', async ({ app, page }) => {
  // Acts like a scanner that types its code as keys and ends with Enter.
  const scan = (code: string) => page.keyboard.type(`${code}\n`)
  await app.open('/pages/examples?name=form')
  const code = app.screen.locator('[data-code]')
  await code.tap()
  await scan('6937488728651')
  // No tap comes in between, so the field itself must see to it that the second code is not added
  // to the first.
  await scan('6930438426812')
  await expect(code).toHaveValue('6930438426812')

  await app.open('/pages/examples?name=search')
  const search = app.screen.getByPlaceholder('搜索店铺')
  await search.tap()
  await scan('SN1')
  await scan('SN2')
  await app.sees('搜索：SN2')
  await app.screen.getByRole('button', { name: '清空' }).last().tap()
  // Clearing must leave the cursor in the search field, or this scan would go nowhere.
  await scan('SN3')
  await app.sees('搜索：SN3')
})

test('a phone number that lacks a digit gets it, and a whole one is written anew', async ({ app, page }) => {
  await app.open('/pages/member/create')
  const phone = app.screen.getByPlaceholder('请填写11位手机号码')
  // Ten digits are incomplete, so "5" is added as the eleventh. The number is whole then, and
  // "139" replaces it instead of being added.
  for (const [typed, now] of [
    ['1380000000', '1380000000'],
    ['5', '13800000005'],
    ['139', '139'],
  ] as const) {
    await app.type(phone, typed)
    await expect(phone).toHaveValue(now)
    // sooner it would be a double tap, which selects a word
    await page.waitForTimeout(600)
  }
})

test('a second tap sets the cursor, and a mouse may select a part', async ({ app, page }) => {
  await app.open('/pages/examples?name=form')
  const stock = app.screen
    .locator('.kx-cell', { has: page.getByText('商品库存', { exact: true }) })
    .getByRole('textbox')
  // Start and end are equal for a mere cursor, which gives an empty text.
  const selected = () =>
    stock.evaluate((field: HTMLInputElement) => field.value.slice(field.selectionStart!, field.selectionEnd!))
  await app.type(stock, '123456')
  // sooner it would be a double tap, which selects a word
  await page.waitForTimeout(600)
  await stock.tap()
  expect(await selected()).toBe('')

  // Leaves the field, so that the mouse press below is again the one that enters it.
  await stock.blur()
  const { x, y, width, height } = (await stock.boundingBox())!
  await page.mouse.move(x + width - 1, y + height / 2)
  await page.mouse.down()
  // Dragging 24 pixels to the left from the right edge covers some of the six digits; a field that
  // selected everything on entry would give all six.
  await page.mouse.move(x + width - 25, y + height / 2, { steps: 4 })
  await page.mouse.up()
  expect(await selected()).toMatch(/^\d{1,4}$/)
})
