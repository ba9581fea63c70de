/*
 * Feeds HTML into a source field, opens it in the rich text editor, changes it by keyboard, tool
 * or paste, and compares the source field after saving. That field is both the way in and the way
 * out, so a test needs no look inside the editor to judge the result. Each test starts on a
 * freshly opened example page. The long plain text near the end has a page of its own and is read
 * back from its cell.
 */
import { expect, test } from '../app'
import type { App } from '../app'

/**
 * Real picture bytes, used both for uploads and as the answer to the picture addresses in the
 * texts.
 */
const png = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

test.beforeEach(async ({ app }) => {
  await app.open('/pages/examples?name=editor')
  await app.sees('云南小粒咖啡')
})

const source = (app: App) => app.screen.getByLabel('HTML')
const area = (app: App) => app.screen.getByRole('textbox', { name: '内容' })
/**
 * The exact name keeps a tool from matching another whose label merely contains it.
 */
const tool = (app: App, name: string) => app.screen.getByRole('toolbar').getByRole('button', { name, exact: true })

/** Opens a text in the editor and puts the caret behind the first "甲". */
async function edit(app: App, html: string) {
  await source(app).fill(html)
  await app.tap('商品详情')
  // The caret is set by script because a click could land anywhere in texts of such different
  // shape. Focus comes first, so that the selection is made in an editor that already has it.
  await area(app).evaluate(root => {
    root.focus()
    const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
    while (walker.nextNode()) {
      const at = walker.currentNode.textContent!.indexOf('甲')
      // The offset is the one behind the letter: in "甲报告" it is 1, so typing "乙" gives "甲乙报告".
      // Returning here leaves later text nodes alone.
      if (at >= 0) return getSelection()!.collapse(walker.currentNode, at + 1)
    }
  })
}

const save = (app: App) => app.screen.getByRole('button', { name: '保存' }).click()

/** What a text is after one letter was typed in it: the same with that letter, or cleaned. */
const texts: [name: string, html: string, cleaned?: string][] = [
  [
    'pictures',
    '<p>甲</p><p><img src="a.jpg" style="width:100%;display:block" alt=""><img src="b.jpg" width="160"></p>',
  ],
  [
    'boxes within boxes',
    '<section style="padding: 10px; border: 1px solid #eee; background: #fafafa"><section style="display:flex"><p style="letter-spacing:2px;line-height:1.75em">甲<span style="color: rgb(18, 161, 80);font-size:20px"><strong>高山</strong>豆</span></p></section></section>',
  ],
  [
    'a table',
    '<table border="1" style="border-collapse:collapse"><tbody><tr><th colspan="2" style="background:#f5f5f5">甲</th></tr><tr><td width="30%">净含量</td><td>454g</td></tr></tbody></table>',
  ],
  [
    'lists',
    '<ul style="list-style:square"><li style="text-align:center">甲<ol start="3"><li>细</li></ol></li></ul>\n<ol><li><p>一</p></li></ol>',
  ],
  [
    'links',
    '<p><a href="https://example.com/?a=1&amp;b=2" target="_blank" title="报告">甲报告</a>&nbsp;<a href="/pages/goods?id=3">商品</a></p>',
  ],
  [
    'videos',
    '<p>甲</p><video src="https://example.com/1.mp4" poster="a.jpg" controls="" width="100%"></video><p><iframe src="https://example.com/player?vid=1" frameborder="0" allowfullscreen="" height="300"></iframe></p>',
  ],
  ['bare text', '甲<br>第二行 &amp; <b>粗</b><hr><font color="#ff0000">红</font>'],
  [
    'an image map',
    '<p>甲<img src="a.jpg" usemap="#m"></p><map name="m"><area shape="rect" coords="0,0,9,9" href="/a"></map>',
  ],
  ['an empty line at the end', '<p>甲</p><p><br></p>'],
  [
    'scripts',
    '<p onclick="window.broken=1">甲</p><script>window.broken=1</script><img src="x.jpg" onerror="window.broken=1"><a href="javascript:window.broken=1">看</a><svg><a href="javascript:window.broken=1"><text>看</text></a></svg>',
    '<p>甲乙</p><img src="x.jpg"><a>看</a><svg><a><text>看</text></a></svg>',
  ],
  [
    'a form and a style in a table',
    '<table><tbody><tr><td>甲<style>button{display:none}</style><form action="https://example.com/"><input type="password"><button popovertarget="x">登录</button></form></td></tr></tbody></table>',
    '<table><tbody><tr><td>甲乙登录</td></tr></tbody></table>',
  ],
  [
    'what reaches out of the text',
    '<p id="page-1" popover="auto">甲</p><label for="uses">点</label><img src="x.jpg" name="navigation"><iframe src="javascript:window.broken=1"></iframe><iframe src="/pay"></iframe><iframe srcdoc="&lt;script&gt;top.broken=1&lt;/script&gt;"></iframe>',
    '<p>甲乙</p><label>点</label><img src="x.jpg">',
  ],
  [
    'a forged mark of a video',
    '<p>甲<span data-player="&lt;img src=x onerror=window.broken=1&gt;">看</span></p>',
    '<p>甲乙<img src="x"></p>',
  ],
]

test('a text differs in the typed letter only, and brings nothing harmful along', async ({ app, page }) => {
  // Answers the addresses used in the texts with the small picture, so the result does not depend
  // on the network. The last pattern is for the picture with the bare source "x" in the forged
  // video mark.
  await page.route(/example\.com|\.jpg|\/x$/, route => route.fulfill({ contentType: 'image/png', body: png }))
  for (const [name, html, cleaned] of texts) {
    await edit(app, html)
    // Puts the letter in as one input without key presses, much as an input method does.
    await page.keyboard.insertText('乙')
    await save(app)
    // With a string as its pattern, replace changes the first match only, which is the place where
    // the caret was put. Texts with a third entry must come back as that entry, the typed letter
    // included. The name is passed along so that a failure tells which text it was.
    await expect(source(app), name).toHaveValue(cleaned ?? html.replace('甲', '甲乙'))
  }
  // The scripts, handlers and links in the texts would set this flag. The loop does not open the
  // page anew, so one look at the end covers the texts before it.
  expect(await page.evaluate(() => 'broken' in window)).toBe(false)
})

test('a description is written with pictures and formats, and changes are taken back', async ({ app, page, shop }) => {
  const before = await source(app).inputValue()
  await app.tap('商品详情')
  // Saving without a change must give the very same source, so opening the editor alone does not
  // rewrite a description.
  await save(app)
  await expect(source(app)).toHaveValue(before)

  await app.tap('商品详情')
  // The line typed here must come out as a new paragraph behind everything that stood in the text
  // before.
  await area(app).locator('p').last().click()
  await page.keyboard.type('每袋 一勺')
  await tool(app, '加粗').click()
  // Waits until the format is on, since letters typed sooner could still come out plain.
  await expect(tool(app, '加粗')).toHaveAttribute('aria-pressed', 'true')
  await page.keyboard.type('赠品')
  // The wait for the file picker has to begin before the click, or the event could pass unnoticed.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), tool(app, '图片').click()])
  // Two files claim to be PNG, but the second holds plain text. It must cause the notice without
  // keeping the first out of the description.
  await chooser.setFiles([
    { name: '1.png', mimeType: 'image/png', buffer: png },
    { name: '2.png', mimeType: 'image/png', buffer: Buffer.from('no picture') },
  ])
  await expect(app.notice).toContainText('仅支持上传')
  await save(app)
  const [path] = [...shop.files.keys()]
  const after = await source(app).inputValue()
  expect(after.slice(0, before.length)).toBe(before)
  // The bold mark may close before the picture or after it; both are accepted, but the picture
  // must carry the path under which the server stored it.
  expect(after.slice(before.length)).toMatch(new RegExp(`^<p>每袋 一勺<b>赠品(</b>)?<img src="${path}">(</b>)?</p>$`))
})

test('a colour is picked from the field, and a cancelled edit changes nothing', async ({ app, page }) => {
  const before = await source(app).inputValue()
  await app.tap('商品详情')
  // Three clicks select the whole heading, so the colour has something to apply to.
  await area(app).locator('h2').click({ clickCount: 3 })
  await tool(app, '颜色').click()
  const sheet = page.getByRole('dialog')
  await sheet.locator('.hue').click()
  const { width } = (await sheet.locator('.field').boundingBox())!
  // The middle of the hue strip gives cyan, and the top right corner of the field its full
  // strength. One pixel of distance from the edge costs a little, hence red 00 to 03, green FC to
  // FF and blue FA to FF.
  await sheet.locator('.field').click({ position: { x: width - 1, y: 1 } })
  const name = (await sheet.getByText(/^#/).textContent())!
  expect(name).toMatch(/^#0[0-3]F[C-F]F[A-F]$/)
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText(`颜色${name}`)
  await expect(area(app).locator('h2 [style*="color"]')).toHaveText('云南小粒咖啡')
  // it slides away with a "取消" of its own
  await expect(sheet).toHaveCount(0)
  await app.screen.getByRole('button', { name: '取消' }).click()
  await expect(source(app)).toHaveValue(before)
})

test('a long text keeps its limit and returns to its page', async ({ app, page }) => {
  await app.tap('发货内容')
  await expect(page).toHaveTitle('发货内容')
  // Thirty characters are typed and only the first twenty are kept, which is why the cell later
  // shows the ten characters twice.
  await app.screen.getByPlaceholder('请填写发货物内容').pressSequentially('一二三四五六七八九十'.repeat(3))
  await app.sees('20/20')
  await app.tap('确定')
  await expect(app.screen.locator('.kx-cell').last()).toContainText('一二三四五六七八九十一二三四五六七八九十')
})

test('what is pasted keeps plain formats and brings no script along', async ({ app, page }) => {
  await edit(app, '<p>甲</p>')
  await area(app).evaluate(editor => {
    // Builds the clipboard by hand and sends the paste event itself, so the test needs no access
    // to the system clipboard.
    const clipboardData = new DataTransfer()
    const html = `<meta charset="utf-8"><!--StartFragment--><h1 class="title" id="top" style="position: fixed; color: red">价格表</h1>
      <table class="grid"><tr><td data-id="3"><img src="https://example.com/none.png" onerror="window.broken = 1">九元</td></tr></table>
      <img src="file:///C:/1.png"><!--EndFragment-->`
    clipboardData.setData('text/html', html)
    editor.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }))
  })
  // The pasted text has to be in the editor before saving, or the source would be read without it.
  await expect(area(app)).toContainText('九元')
  await save(app)
  const html = await source(app).inputValue()
  // The table cell and the web picture survive, the picture without its error handler. The
  // attributes, the fixed position and the picture from a local disk must be gone.
  expect(html).toContain('<td><img src="https://example.com/none.png">九元</td>')
  expect(html).not.toMatch(/class|id=|fixed|onerror|file:|meta/)
  expect(await page.evaluate(() => 'broken' in window)).toBe(false)
})
