import { expect, test } from '../app'

const png = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

test.beforeEach(async ({ app }) => {
  await app.open('/pages/examples?name=editor')
  await app.sees('云南小粒咖啡')
})

test('a description is edited and keeps what the editor can’t change', async ({ app, page, shop }) => {
  const before = (await app.screen.locator('pre').textContent())!
  await app.tap('商品详情')
  await app.screen.getByRole('button', { name: '保存' }).click()
  await expect(app.screen.locator('pre')).toHaveText(before)

  await app.tap('商品详情')
  const tool = (name: string) => app.screen.getByRole('toolbar').getByRole('button', { name, exact: true })
  await app.screen.locator('.ql-editor p').last().click()
  await page.keyboard.type('每袋 一勺')
  await tool('加粗').click()
  await expect(tool('加粗')).toHaveAttribute('aria-pressed', 'true')
  await page.keyboard.type('赠品')
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), tool('图片').click()])
  await chooser.setFiles([
    { name: '1.png', mimeType: 'image/png', buffer: png },
    { name: '2.png', mimeType: 'image/png', buffer: Buffer.from('no picture') },
  ])
  await expect(app.notice).toContainText('仅支持上传')
  await app.screen.getByRole('button', { name: '保存' }).click()

  const after = (await app.screen.locator('pre').textContent())!
  const [path] = [...shop.files.keys()]
  expect(after).toContain('<table border="1"><tbody><tr><td>净含量</td><td>454g</td></tr></tbody></table>')
  expect(after).toContain('<ul><li>中度烘焙</li><li>可选研磨</li></ul>')
  expect(after).toContain('<img src="demo/goods-10.svg" width="160">')
  expect(after).toMatch(new RegExp(`<p>每袋 一勺<strong>赠品</strong>(<strong>)?<img src="${path}">(</strong>)?</p>$`))
})

test('a colour is picked from the field, and a cancelled edit changes nothing', async ({ app, page }) => {
  const before = (await app.screen.locator('pre').textContent())!
  await app.tap('商品详情')
  await app.screen.locator('.ql-editor h2').click({ clickCount: 3 })
  await app.screen.getByRole('button', { name: '颜色', exact: true }).click()
  const sheet = page.getByRole('dialog')
  await sheet.locator('.hue').click()
  const { width } = (await sheet.locator('.field').boundingBox())!
  await sheet.locator('.field').click({ position: { x: width - 1, y: 1 } })
  const name = (await sheet.getByText(/^#/).textContent())!
  expect(name).toMatch(/^#0[0-3]F[C-F]F[A-F]$/)
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText(`颜色${name}`)
  await expect(app.screen.locator('.ql-editor h2 [style*="color"]')).toHaveText('云南小粒咖啡')
  await app.screen.getByRole('button', { name: '取消' }).click()
  await expect(app.screen.locator('pre')).toHaveText(before)
})

test('a long text keeps its limit and returns to its page', async ({ app, page }) => {
  await app.tap('发货内容')
  await expect(page).toHaveTitle('发货内容')
  await app.screen.getByPlaceholder('请填写发货物内容').pressSequentially('一二三四五六七八九十'.repeat(3))
  await app.sees('20/20')
  await app.tap('确定')
  await expect(app.screen.locator('.kx-cell').last()).toContainText('一二三四五六七八九十一二三四五六七八九十')
})

test('what is pasted brings no script along', async ({ app, page }) => {
  await app.tap('商品详情')
  await app.screen.locator('.ql-editor').evaluate(editor => {
    const clipboardData = new DataTransfer()
    const html = '<table><tr><td><img src="/none.png" onerror="window.broken = 1">价格表</td></tr></table>'
    clipboardData.setData('text/html', html)
    editor.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }))
  })
  await app.sees('价格表')
  await app.screen.getByRole('button', { name: '保存' }).click()
  await expect(app.screen.locator('pre')).toContainText('<img src="/none.png">价格表')
  expect(await page.evaluate(() => 'broken' in window)).toBe(false)
})
