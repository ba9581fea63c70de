/*
 * Reads codes with the scanner of the search example, with a camera and without one. The extended
 * test replaces the page fixture with a page from a browser of its own, whose simulated camera
 * plays a film of the code. Code and text are options, so a describe block can set them before the
 * film is made. The tests under base use the ordinary page and type the code instead.
 */
import { expect, test as base } from '../app'
import { film } from '../camera'

/** A phone whose camera looks at a printed code. */
const test = base.extend<{ code: Parameters<typeof film>[2]; text: string }>({
  code: ['QRCode', { option: true }],
  text: ['A1', { option: true }],
  async page({ playwright, launchOptions, viewport, code, text }, use, info) {
    const video = info.outputPath('camera.y4m')
    // The film has to be finished before the launch, because its path is a launch argument. For
    // the same reason a browser already running could not be given another code.
    await film(video, text, code)
    const browser = await playwright.chromium.launch({
      ...launchOptions,
      args: [
        '--use-fake-ui-for-media-stream',
        '--use-fake-device-for-media-stream',
        `--use-file-for-fake-video-capture=${video}`,
      ],
    })
    // use returns when the test is over, so the browser is closed after the last step and not
    // under it.
    await use(await browser.newPage({ viewport }))
    await browser.close()
  },
})

for (const [code, text] of [
  ['QRCode', 'https://shop.example/verify?finish_code=LB20240817&shop_id=101'],
  ['EAN13', '6901234567892'],
] as const)
  test.describe(code, () => {
    test.use({ code, text })

    test('the camera reads it without a further tap', async ({ app }) => {
      await app.open('/pages/examples?name=search')
      await app.screen.getByRole('button', { name: '扫码' }).click()
      await app.sees(`搜索：${text}`)
      await expect(app.page.getByRole('dialog')).toHaveCount(0)
      await expect(app.screen.getByRole('textbox').first()).toHaveValue(text)
    })
  })

test('a camera with a light offers it', async ({ app, page }) => {
  await page.addInitScript(() => {
    MediaStreamTrack.prototype.getCapabilities = () => ({ torch: true }) as MediaTrackCapabilities
    // The constraints go into the document's title, where the test can read them from outside the
    // page.
    MediaStreamTrack.prototype.applyConstraints = async wanted => {
      document.title = JSON.stringify(wanted)
    }
  })
  // A handler that neither answers nor aborts leaves these requests pending. The printed code is
  // then not read, and the scanner stays open long enough to use the light.
  await page.route('**/*.wasm', () => {})
  await app.open('/pages/examples?name=search')
  await app.screen.getByRole('button', { name: '扫码' }).click()
  const light = page.getByRole('button', { name: '手电筒' })
  await light.click()
  await expect(light).toHaveAttribute('aria-pressed', 'true')
  await expect(page).toHaveTitle('{"advanced":[{"torch":true}]}')
  await page.getByRole('button', { name: '关闭' }).click()
  await expect(app.notice).toHaveText('扫码失败')
})

base.describe('without a camera', () => {
  base.beforeEach(({ app }) => app.open('/pages/examples?name=search'))

  base('the code is typed; closing the scanner keeps the page', async ({ app, page }) => {
    const button = app.screen.getByRole('button', { name: '扫码' })
    await button.click()
    await app.scan(' 6901234567892 ')
    // The anchors in the pattern prove that the spaces typed around the code are gone.
    await app.sees(/^搜索：6901234567892$/)
    await app.screen.getByRole('textbox').first().fill(' 牛奶 ')
    await app.screen.getByRole('textbox').first().press('Enter')
    await app.sees(/^搜索：牛奶$/)
    await button.click()
    await page.getByPlaceholder('请输入编码').waitFor()
    await page.goBack()
    await expect(app.notice).toHaveText('扫码失败')
    await app.sees(/^搜索：牛奶$/)
  })

  base('a refused permission opens nothing, one refused for good leads to the settings', async ({ app, page }) => {
    const button = app.screen.getByRole('button', { name: '扫码' })
    await page.evaluate(() => (window.phone.permission = 'deniedPresent'))
    await button.click()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await page.evaluate(() => (window.phone.permission = 'deniedAlways'))
    await button.click()
    await expect(page.getByRole('alertdialog')).toContainText('获取相机权限失败，请手动打开授权')
    await app.answer('去设置')
    // Permission changes while the page is open, as it would in the settings, and the next tap
    // must notice it without a reload.
    await page.evaluate(() => (window.phone.permission = 'granted'))
    await button.click()
    await app.scan('A1')
    await app.sees('搜索：A1')
  })
})
