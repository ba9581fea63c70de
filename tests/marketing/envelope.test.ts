/*
 * Takes the pages of the points envelopes from the empty form to the shared link, and then through
 * activities that begin, answers that get lost and channels that fail to load. The tests type into
 * the form and compare the result with the envelopes array of the demo shop, where a new one
 * stands first. Moving a start_time to 2020 in that array is how an activity begins while a page
 * is open. Outcomes queued with shop.next must be set before the page sends the request they are
 * meant for.
 */
import { expect, test } from '../app'
import type { App } from '../app'

const field = (app: App, name: string) => app.screen.getByLabel(name)
const row = (app: App, name: string) => app.screen.getByRole('button', { name })

test('an envelope is made, changed while it runs, and its link is shared', async ({ app, shop, page }) => {
  const { envelopes } = shop.shops[0]!
  await app.open('/pages/integralRedEnvelope/list')
  await app.tap('+创建新活动')
  await app.sees('创建活动', 'H5/微信公众号/微信小程序/APP')
  // The form is saved empty first: it has to stay open and name what is missing, and the values
  // are typed only then.
  await app.tap('保存')
  await expect(app.notice).toHaveText('请填写红包个数')
  await app.type(field(app, '红包个数'), 100)
  await app.type(field(app, '发放总额度'), 5000)
  await app.type(field(app, '红包标题'), '积分雨')
  await app.tap('保存')
  await app.isOn('pages/integralRedEnvelope/list')
  const made = envelopes[0]!
  // All four channels are chosen without a tap, and the count is kept as the text '100' although a
  // number was typed.
  expect(made).toMatchObject({ client_type: ['wap', 'wechat', 'wxapp', 'uapp'], rules: { red_count: '100' } })
  await expect(row(app, made.title)).toContainText('未开始')

  // Only the leading digits, the year, are replaced: '2027-03-01 08:00:00' becomes '2020-03-01
  // 08:00:00'. The activity is running from then on, and opening it again shows the rules locked.
  made.start_time = made.start_time.replace(/^\d+/, '2020')
  await row(app, made.title).click()
  await page.getByText('编辑', { exact: true }).click()
  await expect(field(app, '红包个数')).toHaveAttribute('readonly')
  await app.type(field(app, '红包副标题'), '手慢无')
  await app.tap('活动渠道')
  // The channel was on, so this click takes 'wechat' out and leaves three of the four. A channel
  // that the shop does not have stays disabled beside it.
  await page.getByRole('dialog').getByText('微信公众号').click()
  await expect(page.getByRole('dialog').getByText('百度小程序')).toBeDisabled()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await app.tap('保存')
  await app.isOn('pages/integralRedEnvelope/list')
  // The subtitle may change while the activity runs, and the count has to come through the save as
  // it was.
  expect(made).toMatchObject({
    client_type: ['wap', 'wxapp', 'uapp'],
    rules: { red_sub_title: '手慢无', red_count: '100' },
  })

  await row(app, made.title).click()
  await page.getByText('推广链接', { exact: true }).click()
  await app.sees('H5链接', `pages/sales/integralredenvelope/index?id=${made.id}`)
  // No code is offered for a channel that the activity does not have.
  await expect(app.screen.getByText('百度小程序二维码')).toHaveCount(0)
  await app.screen.getByRole('button', { name: '保存图片' }).first().click()
  await expect(app.notice).toHaveText('保存成功')
  // The shared link is opened as it stands on the page, and what it leads to has to bear the title
  // typed at the beginning.
  const link = await app.screen.getByText('/api/demo/envelope').textContent()
  await page.goto(link!)
  await expect(page.getByRole('heading')).toHaveText('积分雨')
})

test('an activity that began while it was changed keeps what people have seen', async ({ app, shop }) => {
  // One that has not begun, so that its rules can still be typed over when the page opens.
  const activity = shop.shops[0]!.envelopes.find(one => Date.parse(one.start_time) > Date.now())!
  const { red_count } = activity.rules
  await app.open(`/pages/integralRedEnvelope/edit?id=${activity.id}`)
  await app.type(field(app, '红包个数'), 999)
  await app.type(field(app, '红包副标题'), '手慢无')
  // The activity begins after the form was read. The first save is therefore refused, the 999
  // gives way to the stored count, and the field locks.
  activity.start_time = activity.start_time.replace(/^\d+/, '2020')
  await app.tap('保存')
  await expect(app.notice).toHaveText('活动已开始，开始时间和红包规则不能修改')
  await expect(field(app, '红包个数')).toHaveAttribute('readonly')
  await expect(field(app, '红包个数')).toHaveValue(red_count)
  await app.sees(activity.start_time)
  // The second save goes through with the subtitle that was typed before the refusal; nobody has
  // to type it again.
  await app.tap('保存')
  await expect.poll(() => activity.rules).toMatchObject({ red_count, red_sub_title: '手慢无' })
})

test('a new envelope whose answer was lost is made once, and one that never arrived is not told as saved', async ({
  app,
  shop,
  page,
}) => {
  // Triples the time limit of this test, which has to sit through a request that gets no answer.
  test.slow()
  const { envelopes } = shop.shops[0]!
  const add = 'POST /shop/apps/bonuspacket/manage/add'
  await app.open('/pages/integralRedEnvelope/edit')
  await app.type(field(app, '红包个数'), 10)
  await app.type(field(app, '发放总额度'), 100)
  await app.type(field(app, '红包标题'), '一次')
  // With 'drop' nothing is made in the shop, unlike 'lose', where only the answer is missing.
  shop.next(add, 'drop')
  await app.tap('保存')
  // The colleague's envelope may appear only after the request has gone out, otherwise the page
  // could have known of it beforehand.
  await expect.poll(() => shop.calls.some(({ route }) => route === add)).toBe(true)
  // a colleague makes one in the same moment, and leaves it the name that the form gives to all of this day
  const title = await field(app, '活动标题').inputValue()
  // Same title, other id. A page that looked for its envelope by title alone would take this one
  // for its own and report a save that never happened.
  envelopes.unshift({ ...envelopes[0]!, id: 990, title })
  await app.later(soon => soon(page.getByRole('alertdialog')).toContainText('没有成功'))
  await app.answer('确定')

  // Counted with the colleague's envelope in it, so the growth by one below is the envelope of
  // this form alone.
  const before = envelopes.length
  shop.next(add, 'lose')
  await app.tap('保存')
  // Leaving the form is the sign that the page found out about the envelope despite the lost
  // answer. A second one would make the growth 2.
  await expect(app.screen).not.toHaveAttribute('data-route', 'pages/integralRedEnvelope/edit', app.search)
  expect(envelopes).toHaveLength(before + 1)
})

test('channels that could not be read can be asked for again, and nothing is saved without them', async ({
  app,
  shop,
}) => {
  // The channels are read with GET from the same path that saves with POST, so the method in the
  // route decides which of the two fails.
  shop.next('GET /shop/apps/bonuspacket/manage/add', { body: { error: 1, message: '系统繁忙' } })
  await app.open('/pages/integralRedEnvelope/edit')
  await app.tap('保存')
  await expect(app.notice).toHaveText('请选择活动渠道')
  // Asking again loads the channels in place, and the default choice of all four is there as in a
  // fresh form.
  await app.tap('重新加载')
  await app.sees('H5/微信公众号/微信小程序/APP')
})
