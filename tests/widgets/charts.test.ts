/*
 * Taps and drags on drawn charts and reads the text that appears in answer. Since a canvas has no
 * elements to click, the helpers aim at the centre of a chart's box, and the drag goes through
 * Chrome's own touch protocol.
 */
import { expect, test } from '../app'

test('a chart tells a value on touch, scrolls to earlier days, and says when it is empty', async ({ app, page }) => {
  await app.open('/pages/examples?name=charts')
  const centre = async (id: string) => {
    const box = (await app.screen.locator(id).boundingBox())!
    return { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  }
  const tap = async (id: string) => {
    const { x, y } = await centre(id)
    await page.touchscreen.tap(x, y)
  }
  await expect(app.screen.locator('#scrolling canvas')).toBeVisible()

  await tap('#chart')
  await expect(app.screen.locator('#chart')).toContainText('1-4付款订单22')

  await tap('#scrolling')
  await expect(app.screen.locator('#scrolling')).toContainText('1-28成交额10637.50')
  const touch = await page.context().newCDPSession(page)
  const { x, y } = await centre('#scrolling')
  // The touchEnd entry has no distance, so it sends an empty list of points. The finger ends 120
  // pixels to the right, so the same tap that told 1-28 must now tell 1-25 or 1-26.
  for (const [type, distance] of [['touchStart', 0], ['touchMove', 60], ['touchMove', 120], ['touchEnd']] as const)
    await touch.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: distance === undefined ? [] : [{ x: x + distance, y }],
    })
  await tap('#scrolling')
  await expect(app.screen.locator('#scrolling')).toContainText(/1-2[56]成交额/)

  await app.tap('清空')
  await app.sees('暂无数据')
})
