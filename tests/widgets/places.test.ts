/*
 * Chooses a place in the dialog of the example page by search, by a click on the map, by the
 * device's position and by typed coordinates. The tests get the dialog from open and hand it to
 * name and confirm. The choice is read back on the page as a name followed by latitude and
 * longitude.
 */
import type { Locator } from '@playwright/test'
import { expect, test } from '../app'
import type { App } from '../app'

const here = { latitude: 30.2109, longitude: 120.2073 }

async function open(app: App): Promise<Locator> {
  await app.open('/pages/examples?name=phone')
  await app.tap('选择位置')
  return app.page.getByRole('dialog', { name: '选择位置' })
}

const name = (sheet: Locator) => sheet.getByPlaceholder('请输入地点名称')
const confirm = (sheet: Locator) => sheet.getByRole('button', { name: '确定' })

test('a place is found by its name, moved on the map, and the latest search counts', async ({ app, page }) => {
  const sheet = await open(app)
  await expect(confirm(sheet)).toBeDisabled()
  let answer = () => {}
  await page.route(/places\?keyword=%E6%B9%96/, async route => {
    // The answer for 湖 waits here until answer() is called, so it arrives after the one for 星光 and
    // would replace the newer list if it still counted.
    await new Promise<void>(resolve => (answer = resolve))
    await route.continue()
  })
  const asked = page.waitForRequest(/keyword=%E6%B9%96/)
  await name(sheet).fill('湖')
  await asked
  await name(sheet).fill('星光')
  await expect(sheet.getByRole('listitem')).toHaveText([/星光大道/])
  answer()
  // That nothing changes cannot be waited for, so the late answer gets 200 ms to do its harm
  // before the list is compared again.
  await page.waitForTimeout(200)
  await expect(sheet.getByRole('listitem')).toHaveText([/星光大道/])
  await sheet.getByRole('listitem').getByRole('button').click()
  await expect(name(sheet)).toHaveValue('星光大道')
  await expect(sheet.getByRole('listitem')).toHaveCount(0)

  // about 380 m to the west and 240 m to the south
  const map = sheet.getByRole('application', { name: '地图' })
  const { width, height } = (await map.boundingBox())!
  // The two distances come to about 2.4 m a pixel: 160 pixels left and 100 down from the middle.
  await map.click({ position: { x: width / 2 - 160, y: height / 2 + 100 } })
  await expect(name(sheet)).not.toHaveValue('星光大道')
  await expect(name(sheet)).toHaveValue('江南大道 228 号')
  // A name typed now replaces the found one but leaves the position from the map as it is.
  await name(sheet).fill('禾木生活')
  await confirm(sheet).click()
  await app.sees(/^禾木生活 30\.209\d*,120\.211\d*$/)
})

test('the phone’s position is brought to the map’s, and a denied one is told', async ({ app, page }) => {
  let sheet = await open(app)
  await sheet.getByRole('button', { name: '当前位置' }).click()
  await expect(app.notice).toHaveText('无法获取当前位置，请允许定位')
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation(here)
  sheet = await open(app)
  await sheet.getByRole('button', { name: '当前位置' }).click()
  await expect(name(sheet)).not.toHaveValue('')
  await confirm(sheet).click()
  // the mainland's maps show everything about 500 m to the east
  await app.sees(/ 30\.208\d*,120\.211\d*$/)
  await app.tap('选择位置')
  await page.goBack()
  await app.sees('未选择')
})

test('without a map the position is typed', async ({ app, page }) => {
  await page.route('**/demo/map/**', route => route.abort())
  await page.route('**/demo/places**', route => route.abort())
  const sheet = await open(app)
  await sheet.getByText('地图加载失败，点击重试').waitFor()
  await name(sheet).fill('天安门')
  await expect(sheet.getByRole('alert')).toHaveText('地点搜索失败，请检查网络后重试')
  // The comma typed here is the full-width one, and the result shows a plain one.
  await sheet.getByPlaceholder('纬度, 经度').fill('39.9101，116.4037')
  await confirm(sheet).click()
  await app.sees('天安门 39.9101,116.4037')
})
