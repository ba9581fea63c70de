import { expect, test } from '../app'

const example = '/pages/examples?name=phone'

test('the phone calls, saves and shows places, and a failure is told', async ({ app, page }) => {
  await app.open(example)
  await app.tap('拨打空号码')
  await expect(app.notice).toHaveText('联系失败')
  await app.tap('保存不存在的图片')
  await expect(app.notice).toHaveText('下载图片失败')
  await app.tap('保存图片')
  await expect(app.notice).toHaveText('保存成功')
  await app.tap('拨打电话')
  await app.tap('选择位置')
  await app.sees('江南大道 228 号')
  await app.tap('打开地图')
  await expect
    .poll(() => page.evaluate(() => window.phone.done.map(([service]) => service)))
    .toEqual(['saveImage', 'dial', 'openMap'])
})

test('a browser without the phone saves a download, and asks for a place by name and position', async ({
  app,
  page,
}) => {
  await page.addInitScript(() => (window.shell = { maps: undefined, saveImage: undefined, permissions: undefined }))
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 39.9087, longitude: 116.3975 })
  await app.open(example)
  const download = page.waitForEvent('download')
  await app.tap('保存图片')
  expect((await download).suggestedFilename()).toBe('picture.svg')

  await app.tap('选择位置')
  const sheet = page.getByRole('dialog', { name: '选择位置' })
  await sheet.getByPlaceholder('请输入地点名称').fill('天安门')
  await expect(sheet.getByRole('button', { name: '确定' })).toBeDisabled()
  await sheet.getByRole('button', { name: '当前位置' }).click()
  // the map's own coordinates lie about 600 m to the east
  await expect(sheet.getByPlaceholder('纬度, 经度')).toHaveValue('39.91010, 116.40374')
  await sheet.getByRole('button', { name: '确定' }).click()
  await app.sees(/^天安门 39\.91/)
  await app.tap('选择位置')
  await page.goBack()
  await app.sees('未选择')
})
