/*
 * Plays through what an app asks of a phone on one example page: calls, pictures, maps, sound and
 * a screen that stays on. The first test reads the calls off window.phone, while the others put
 * their own window.shell or browser objects in place. Those scripts are added before app.open,
 * because an init script runs when a document loads.
 */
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
  // The empty number and the missing picture leave no entry, so two services remain, in the order
  // of the taps that succeeded.
  await expect
    .poll(() => page.evaluate(() => window.phone.done.map(([service]) => service)))
    .toEqual(['saveImage', 'dial'])
})

test('a phone with a view of its own to choose places uses it', async ({ app, page }) => {
  await page.addInitScript(() => {
    const place = { latitude: 30.2084, longitude: 120.2119, name: '江南大道 228 号' }
    const opened: unknown[] = []
    Object.assign(window, { opened })
    window.shell = { maps: { choose: async () => place, open: async shown => void opened.push(shown) } }
  })
  await app.open(example)
  await app.tap('选择位置')
  await app.sees('江南大道 228 号')
  await app.tap('打开地图')
  await expect
    .poll(() => page.evaluate(() => 'opened' in window && window.opened))
    .toMatchObject([{ latitude: 30.2084 }])
})

test('a browser without the phone saves a picture as a download', async ({ app, page }) => {
  await page.addInitScript(() => (window.shell = { saveImage: undefined, permissions: undefined }))
  await app.open(example)
  // Waiting starts before the tap, since a download that began earlier would be missed.
  const download = page.waitForEvent('download')
  await app.tap('保存图片')
  expect((await download).suggestedFilename()).toBe('picture.svg')
})

test('a code read is heard, and the screen stays on while it is wanted', async ({ app, page }) => {
  await page.addInitScript(() => {
    const told: unknown[] = []
    // The real constructor is kept under another name, or the replacement would call itself
    // without end.
    const RealAudio = window.Audio
    window.Audio = function (url: string) {
      const audio = new RealAudio(url)
      audio.addEventListener('ended', () => told.push(audio.duration > 0.2))
      return audio
    } as unknown as typeof Audio
    const lock = { released: false, release: async () => void (told.push('off'), (lock.released = true)) }
    Object.defineProperty(navigator, 'wakeLock', {
      value: { request: async () => (told.push('on'), (lock.released = false), lock) },
    })
    Object.assign(window, { told, lock })
  })
  const told = () => page.evaluate(() => (window as unknown as { told: unknown[] }).told)
  await app.open(example)
  await app.tap('提示音')
  await expect.poll(told).toEqual([true])
  await app.tap('屏幕常亮')
  // the browser has let go while the app was hidden
  await page.evaluate(() => {
    ;(window as unknown as { lock: { released: boolean } }).lock.released = true
    document.dispatchEvent(new Event('visibilitychange'))
  })
  await app.tap('屏幕不再常亮')
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  // The trace is: sound played to its end, first lock, a second lock after the browser let go,
  // release. The last visibilitychange must add no further 'on'.
  await expect.poll(told).toEqual([true, 'on', 'on', 'off'])

  await app.tap('分享')
  await page.getByRole('dialog').getByText('复制链接').click()
  await expect(app.notice).toHaveText('复制链接失败')
})
