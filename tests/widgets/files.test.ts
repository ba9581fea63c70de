/*
 * Picks files through the real file picker and follows them to the server's store and back into
 * the page. The helper choose hands over the files, shop shows what arrived and can prepare a
 * failing answer for the next call, and the counter on the add button tells how many pictures
 * count as stored. Failed pictures stay in view with a button to try again, and the later tests
 * check that neither a sheet nor a form is saved while one is left.
 */
import type { Locator } from '@playwright/test'
import { expect, test } from '../app'

/**
 * A real picture, one pixel wide; the check of the natural width further down relies on that.
 */
const png = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)
/**
 * The type is image/png whatever the buffer holds, so a test can pass off other bytes as a
 * picture.
 */
const picture = (name: string, buffer = png) => ({ name, mimeType: 'image/png', buffer })
const upload = 'POST /utility/attachment/upload'

test.beforeEach(({ app }) => app.open('/pages/examples?name=files'))

/** Taps what opens the file picker and chooses these files. */
async function choose(button: Locator, ...files: ReturnType<typeof picture>[]) {
  // Listening starts together with the click, since a picker that opens before anyone waits for it
  // would be missed.
  const [chooser] = await Promise.all([button.page().waitForEvent('filechooser'), button.click()])
  await chooser.setFiles(files)
}

test('pictures are stored by the server and shown from there', async ({ app, page, shop }) => {
  const field = app.screen.locator('.kx-card').first()
  const add = field.getByRole('button', { name: '添加' })
  await choose(add, picture('1.png'), picture('2.png'))
  // The field starts with two pictures, so two more make four, and the first new one stands at
  // index 2 below.
  await expect(add).toContainText('4/9')
  // Comparing the whole list also proves that each picture was sent once and not twice.
  expect(shop.calls.filter(call => call.route === upload).map(call => call.query)).toEqual(
    Array(2).fill({ type: 'image', identity: '', is_orvt: '1', shop_id: '' }),
  )
  // Looked up by name, because the two uploads may be stored in either order.
  const [path, file] = [...shop.files].find(([, stored]) => stored.name === '1.png')!
  expect(file.bytes).toEqual(png)
  const shown = field.locator('img').nth(2)
  // The address must be that of the server, not a local preview of the picked file.
  await expect(shown).toHaveAttribute('src', `${app.url}/attachment/${path}`)
  expect(await shown.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(1)

  // Replacing leaves the count at four, so the deletion that follows brings it to three.
  await choose(field.getByText('替换').first(), picture('3.png'))
  await expect(field.locator('img').first()).toHaveAttribute('src', /3\.png$/)
  await field.getByRole('button', { name: '删除' }).first().click()
  await expect(add).toContainText('3/9')

  await field.getByRole('button', { name: '预览' }).first().click()
  await expect(page.getByRole('button', { name: '关闭' })).toBeVisible()
  // Going back must close the preview only; the last line checks that the page beneath is still
  // the same.
  await page.goBack()
  await expect(page.getByRole('button', { name: '关闭' })).toHaveCount(0)
  await app.isOn('pages/examples')
})

test('beside a small picture each button answers for itself', async ({ app, page }) => {
  const field = app.screen.locator('.small').first()
  await choose(field.getByText('替换'), picture('1.png'))
  await expect(field.locator('img')).toHaveAttribute('src', /images.*1\.png$/)
  await field.getByRole('button', { name: '预览' }).click()
  await page.getByRole('button', { name: '关闭' }).click()
  await field.getByRole('button', { name: '删除' }).click()
  await expect(field.locator('img')).toHaveCount(0)
})

test('of pictures picked together those that fail say why, and are tried again', async ({ app, shop }) => {
  const field = app.screen.locator('.kx-card').first()
  const add = field.getByRole('button', { name: '添加' })
  const again = field.getByRole('button', { name: '重新上传' })
  // A failure has three marks: the notice, a count of stored pictures that leaves the failed one
  // out, and one button per failed picture to try again.
  const outcome = async (text: string | RegExp, stored: string, lost: number) => {
    await expect(app.notice).toHaveText(text)
    await expect(add).toContainText(stored)
    await expect(again).toHaveCount(lost)
  }
  await choose(add, picture('1.png'), picture('2.png', Buffer.from('no picture')))
  await outcome(/仅支持上传 jpg、png、gif/, '3/9', 1)
  // Begins as a true PNG and has 10 MB of zeros behind it, so it is over the limit by the size of
  // the small picture and only its size can be the objection.
  await choose(add, picture('3.png', Buffer.concat([png, Buffer.alloc(10 * 1024 * 1024)])))
  await outcome('文件不能超过 10MB', '3/9', 2)
  // The failed pictures stand behind the stored ones, so deleting the last one twice removes both
  // and leaves the three good ones.
  await field.getByRole('button', { name: '删除' }).last().click()
  await field.getByRole('button', { name: '删除' }).last().click()
  await expect(again).toHaveCount(0)

  // The body is HTML, so the message shown cannot be taken from the answer and has to follow from
  // the status.
  shop.next(upload, { status: 413, body: '<h1>413</h1>' })
  await choose(add, picture('1.png'))
  await outcome('文件太大，无法上传', '3/9', 1)
  shop.next(upload, 'drop')
  // A second failure must not add a second entry: one picture stays lost until the next try
  // succeeds.
  await again.click()
  await outcome('网络异常，请检查您的网络环境', '3/9', 1)
  await again.click()
  await expect(add).toContainText('4/9')
  await expect(again).toHaveCount(0)
})

test('after long questions for permissions a fresh tap opens the picker', async ({ app, page }) => {
  await page.evaluate(() => {
    // the test's own looks at the page would count as taps
    let tapped = 0
    // Listens in the capture phase, so the time of the tap is noted before the button's own
    // handler runs.
    document.addEventListener('click', () => (tapped = Date.now()), true)
    // Makes a tap count for 800 milliseconds only, instead of as long as the browser would grant.
    Object.defineProperty(navigator, 'userActivation', { get: () => ({ isActive: Date.now() - tapped < 800 }) })
    const permissions = window.shell!.permissions!
    const { request } = permissions
    permissions.request = async name => {
      // One question delayed by 500 milliseconds still fits into the 800 of a tap, but two do not.
      // The page then has to ask for a fresh tap in a dialog.
      await new Promise(resolve => setTimeout(resolve, 500))
      return request(name)
    }
  })
  await app.screen.getByRole('button', { name: '添加' }).first().click()
  const go = page.getByRole('alertdialog').getByRole('button', { name: '选择图片' })
  await go.waitFor()
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), go.click()])
  await chooser.setFiles([picture('1.png')])
  await app.sees('3/9')
})

test('a plate is read from a photo', async ({ app, shop }) => {
  const button = app.screen.getByText('识别车牌')
  // The pictures of this test have the same bytes; only the file name differs, and the expected
  // plate is that name.
  await choose(button, picture('沪C51T88.png'))
  await app.sees('识别车牌：沪C51T88')
  await choose(button, picture('blurred.png'))
  await expect(app.page.getByRole('alertdialog')).toContainText('未识别到车牌')
  await app.answer('确定')
  shop.next('POST /shop/manage/member/index/ocr-plate-number', 'drop')
  await choose(button, picture('1.png'))
  await expect(app.page.getByRole('alertdialog')).toContainText('网络异常')
  // The failure is told in the dialog alone, not a second time as a notice.
  await expect(app.notice).toHaveCount(0)
})

test('a sheet for pictures stays open for one that could not be stored', async ({ app, shop }) => {
  await app.open('/pages/examples?name=edit')
  await app.tap('照片')
  const sheet = app.page.getByRole('dialog', { name: '修改照片' })
  await choose(sheet.getByRole('button', { name: '添加' }), picture('1.png'))
  shop.next(upload, 'drop')
  await choose(sheet.getByRole('button', { name: '添加' }), picture('2.png'))
  await expect(sheet.getByText('上传失败')).toBeVisible()
  // Confirming must be refused while a failed picture is left, or it would be lost without a word.
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('有文件上传失败，请重新上传或删除')
  await expect(sheet).toBeVisible()
})

test('nothing is saved without a picture that could not be stored', async ({ app, shop }) => {
  await app.open('/pages/member/create')
  await app.type(app.screen.getByPlaceholder('请填写11位手机号码'), '15988887777')
  for (const field of ['登录密码', '确认登录密码'])
    await app.type(app.screen.getByRole('textbox', { name: field, exact: true }), 'abc1234')
  shop.next(upload, 'drop')
  await choose(app.screen.getByRole('button', { name: '添加' }), picture('1.png'))
  await app.sees('上传失败')
  await app.tap('立即创建')
  await expect(app.notice).toHaveText('有文件上传失败，请重新上传或删除')
  await app.screen.getByRole('button', { name: '重新上传' }).click()
  // Waits for the second upload to get through; submitting sooner could be refused again.
  await expect(app.screen.getByText('上传失败')).toBeHidden()
  await app.tap('立即创建')
  await expect(app.page.getByRole('alertdialog')).toContainText('会员创建成功')
  // The member is sent with the stored path of the one picture, as a list.
  expect(shop.calls.find(call => call.route.endsWith('/add-member'))!.query.avatar).toEqual([
    expect.stringMatching(/1\.png$/),
  ])
})
