/*
 * Plays whole tasks with the keyboard alone and checks where the focus stands afterwards. One
 * helper walks to a control with Tab, the other does the same and then sends Enter, and the tests
 * chain these two over locators for the screen, the open sheet and its wheels. Results are read
 * from the page, from the calls the demo shop has recorded or from the shop's own order object, so
 * a test sees what the keys caused as well as that they worked.
 */
import type { Locator, Page } from '@playwright/test'
import { placeMorning } from '../../demo/sortation/morning'
import { expect, test } from '../app'

const hasFocus = (element: Element) => element === document.activeElement

/** Goes to a control with the Tab key alone. */
async function reach(page: Page, control: Locator) {
  // a sheet that is closing still has a button of the same name
  await expect(control).toHaveCount(1)
  // The focus is asked for before each Tab, so a control that already has it costs no key press.
  // The cap of 60 ends a walk that never arrives, and the assertion after the loop then reports
  // the control that was missed.
  for (let stops = 0; stops < 60 && !(await control.evaluate(hasFocus)); stops++) await page.keyboard.press('Tab')
  await expect(control).toBeFocused()
}

/** Presses a control, once what has just appeared may be read. */
async function press(page: Page, control: Locator) {
  await reach(page, control)
  // This wait stands after the walk and directly before Enter, so a surface that appeared during
  // the tabbing is waited for too.
  await page.waitForFunction(() => !document.querySelector('[data-surface=new]'))
  await page.keyboard.press('Enter')
}

test('by keys alone orders are found by their day, and one gets another district', async ({ app, page, shop }) => {
  const order = shop.shops[0]!.orders.find(one => one.dispatch_type === 1 && one.status === '1')!
  const button = (name: string) => app.screen.getByRole('button', { name, exact: true })
  // Looked up anew at each use, so it means the last dialog at that moment: the wheels while they
  // lie over the filter, and the filter again once they have closed.
  const sheet = page.getByRole('dialog').last()
  const wheel = (row: RegExp) => sheet.getByRole('button', { name: row }).and(page.locator('[aria-current]'))

  await app.open('/pages/order/list')
  await press(page, button('筛选'))
  await press(page, button('请选择开始时间'))
  await reach(page, wheel(/年$/))
  // Read before ArrowUp moves the wheel, because the expected start is counted from it: if the
  // wheel stands at 2024, the query must contain 2023-.
  const year = parseInt(await wheel(/年$/).innerText())
  await page.keyboard.press('ArrowUp')
  await reach(page, wheel(/月$/))
  await press(page, sheet.getByRole('button', { name: '确定' }))
  await expect(sheet).toHaveAccessibleName('筛选')
  await press(page, button('确定'))
  await expect.poll(() => JSON.stringify(shop.calls.at(-1)?.query)).toContain(`${year - 1}-`)

  await app.open(`/pages/order/edit-address?id=${order.id}&dispatch_type=1`)
  await press(page, app.screen.getByLabel('省市区：'))
  // The pattern fits any current row that has text, so first() is what picks the province out of
  // the wheels.
  const province = wheel(/./).first()
  await reach(page, province)
  await page.keyboard.press('ArrowDown')
  // Waits until the wheel has moved on. innerText reads just once and could otherwise still return
  // the province the order has now.
  await expect(province).not.toHaveText(order.address_info!.province!)
  const chosen = await province.innerText()
  await press(page, sheet.getByRole('button', { name: '确定' }))
  await press(page, button('确定修改'))
  await expect.poll(() => order.address_info!.province).toBe(chosen)
})

test('the Tab key stays within a question, and its button has the focus again after a cancel', async ({
  app,
  page,
}) => {
  await app.open('/pages/mine/index')
  const signOut = app.screen.getByRole('button', { name: '退出登录' })
  await press(page, signOut)
  await expect(page.getByRole('alertdialog')).toBeFocused()
  for (let stops = 0; stops < 6; stops++) {
    await page.keyboard.press('Tab')
    // closest gives null when neither the focused element nor anything around it is a page, so
    // this fails as soon as Tab slips out of the question to the page beneath.
    expect(await page.evaluate(() => document.activeElement!.closest('.page'))).toBeNull()
  }
  await press(page, page.getByRole('button', { name: '取消' }))
  await expect(signOut).toBeFocused()
})

test('who comes back from a page goes on where they were', async ({ app, page }) => {
  await app.open('/pages/order/list')
  const order = app.screen.getByRole('article').nth(1).getByRole('link')
  await press(page, order)
  await expect(app.screen).toBeFocused()
  await page.goBack()
  // The locator is looked up again after the step back, so the link may be a new element as long
  // as it is the one in the second article.
  await expect(order).toBeFocused()
})

test('whoever picks by keys goes on from the row whose button has gone', async ({ app, page, shop }) => {
  const order = placeMorning(shop.shops[0]!, 4).find(one => one.dispatch_type === 1)!
  await app.open(`/pages/apps/sortation/ordersort/detail?id=${order.id}`)
  const row = app.screen.locator('.pick').first()
  await press(page, row.getByRole('button', { name: '拣货完成' }))
  await expect(row).toContainText('已完成')
  // The pressed button is no longer there to hold the focus, so the row is asked instead. contains
  // is also true for the row itself.
  await expect.poll(() => row.evaluate(element => element.contains(document.activeElement))).toBe(true)
})

test('whoever searches by keys in a sheet goes on from the sheet', async ({ app, page, shop }) => {
  await app.open('/pages/cashier/coupon')
  await press(page, app.screen.getByRole('button', { name: '请选择会员' }).first())
  const sheet = page.getByRole('dialog', { name: '选择会员' })
  // The keys go to whatever has the focus, so this step relies on the opened sheet having put it
  // where the number belongs.
  await page.keyboard.type(shop.shops[0]!.members[0]!.mobile)
  await press(page, sheet.getByRole('button', { name: '搜索会员' }))
  await app.sees('确定选择')
  await expect(sheet).toBeFocused()
})
