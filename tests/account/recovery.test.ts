/*
 * Follows the ways to a new password: a code sent to phone or email, and the security question.
 * Both lead to the page that sets the password, which cannot be entered without one of these
 * proofs. The tests read from the platform what a person would read elsewhere, the captcha text
 * from `shop.sessions` and the sent code from `shop.outbox`. They also rewrite its timestamps
 * instead of waiting for limits to pass.
 */
import type { Page } from '@playwright/test'
import type { Platform } from '../../demo/platform'
import { expect, test } from '../app'

const start = '/pages/account/forget/index'
const nobody = { as: '', shop: 0 }

/** What a person reads in the picture: the one shown last. */
async function readCaptcha(page: Page, shop: Platform) {
  const picture = page.getByRole('img', { name: '图形验证码' })
  // A natural width above 0 means that the picture has loaded, so the platform has already drawn a
  // captcha for this session. Reading the session earlier could find none.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
  // The picture's address carries the session id, and that id is the key to the captcha text on
  // the platform.
  const id = new URL((await picture.getAttribute('src'))!).searchParams.get('session-id')!
  return shop.sessions.get(id)!.captcha!.text
}

test('a code sent to the phone gives a new password', async ({ app, page, shop }) => {
  // The clock must be installed before the page opens, so that the countdown's timers run on it
  // and can be advanced by the test.
  await page.clock.install()
  await app.open('/pages/account/login', nobody)
  await app.tap('忘记密码')
  await app.tap('手机号验证')
  const captcha = page.getByPlaceholder('请输入图形验证码')
  // Matches on 获取 alone because the caption changes from 获取验证码 to a countdown that still contains
  // these characters.
  const send = app.screen.getByRole('button', { name: /获取/ })

  await app.tap('获取验证码')
  await expect(app.notice).toHaveText('请输入手机号')
  await page.getByPlaceholder('请输入手机号').fill('13800000001')
  await app.tap('获取验证码')
  await expect(app.notice).toHaveText('请输入图形验证码')

  const first = await readCaptcha(page, shop)
  await captcha.fill('11111')
  await app.tap('获取验证码')
  await expect(app.notice).toHaveText('图形验证码错误')
  await expect(captcha).toHaveValue('')
  // A wrong answer uses up the captcha. The new picture takes a moment to load, hence the poll
  // until its text differs from the first.
  await expect.poll(() => readCaptcha(page, shop)).not.toBe(first)

  // Typing the text in lower case must be accepted, so letter case does not count.
  await captcha.fill((await readCaptcha(page, shop)).toLowerCase())
  await app.tap('获取验证码')
  await expect.poll(() => shop.outbox.length).toBe(1)
  await expect(send).toBeDisabled()
  // Fires the timers of one second at once, which brings the countdown to 59 without a real wait.
  await page.clock.runFor(1000)
  await expect(send).toHaveText('59(s)后重新获取')

  const code = /\d{6}/.exec(shop.outbox[0]!.text)![0]
  const typed = page.getByPlaceholder('请输入验证码')
  // The wrong guess switches to 654321 should the sent code happen to be 123456, so it can never
  // be right by chance.
  await typed.fill(code === '123456' ? '654321' : '123456')
  await app.tap('下一步')
  await expect(app.notice).toHaveText('验证码错误')
  await typed.fill(code)
  await app.tap('下一步')

  await app.isOn('pages/account/forget/set-new-password')
  await page.getByPlaceholder('请输入6-20位新密码').fill('new-secret')
  await page.getByPlaceholder('请确认新密码').fill('new-secrets')
  await app.tap('立即修改')
  await expect(app.notice).toHaveText('两次密码输入的不一致')
  await page.getByPlaceholder('请确认新密码').fill('new-secret')
  await app.tap('立即修改')
  await app.isOn('pages/account/login')
  await expect(app.notice).toHaveText('修改成功，请重新登录')

  await app.screen.getByPlaceholder('请输入登录帐号').fill('owner')
  await app.screen.getByPlaceholder('请输入登录密码').fill('new-secret')
  await app.screen.getByRole('checkbox').check()
  await app.tap('立即登录')
  await app.isOn('pages/shop/list')
})

test('a code that comes too soon keeps the captcha, an expired one asks for another', async ({ app, page, shop }) => {
  await app.open(`/pages/account/forget/mobile-or-email?type=email`, nobody)
  await page.getByPlaceholder('请输入邮箱').fill('clerk@demo.test')
  const captcha = page.getByPlaceholder('请输入图形验证码')
  const text = await readCaptcha(page, shop)
  await captcha.fill(text)
  // Pretends that this account was sent a code just now, which makes the next request too early.
  // The captcha must stay in its field, as it can still be used once the wait is over.
  shop.accounts[1]!.codeSentAt = Date.now()
  await app.tap('获取验证码')
  await expect(app.notice).toHaveText(/发送太频繁，请\d+秒后再试/)
  await expect(captcha).toHaveValue(text)

  // Moves the last sending far into the past, so the same captcha now gets a code sent.
  shop.accounts[1]!.codeSentAt = 0
  await app.tap('获取验证码')
  await expect.poll(() => shop.outbox.length).toBe(1)
  // Makes the code that was just sent expire at once. The loop visits the sessions because the
  // test does not know which one holds it.
  for (const { recovery } of shop.sessions.values()) if (recovery?.sent) recovery.sent.until = 0
  await page.getByPlaceholder('请输入验证码').fill(/\d{6}/.exec(shop.outbox[0]!.text)![0])
  await app.tap('下一步')
  await expect(app.notice).toHaveText('验证码已过期，请重新获取')

  await app.screen.getByRole('button', { name: '清空' }).click()
  for (const field of await app.screen.getByRole('textbox').all()) await expect(field).toHaveValue('')
})

test('the answer to the security question gives a new password', async ({ app, page, shop }) => {
  // The page's first request gets an HTML error page instead of JSON. It has to offer a reload,
  // and the form must work after it.
  shop.next('GET /api/site/account/forget', { status: 502, body: '<h1>Bad Gateway</h1>' })
  await app.open('/pages/account/forget/question', nobody)
  await app.tap('重新加载')
  const next = app.screen.getByRole('button', { name: '下一步' })
  await expect(next).toBeDisabled()
  await page.getByPlaceholder('请输入用户名').fill('clerk')
  await page.getByPlaceholder('请输入安全提示答案').fill('杭州')
  // The answer typed above is right, but it belongs to the first question. Choosing the other one
  // must therefore be refused, and going back to the first must succeed without retyping.
  await app.tap('您的第一家店开在哪座城市？')
  await page.getByRole('dialog').getByText('您最喜欢的一道菜是什么？').click()
  await next.click()
  await expect(app.notice).toHaveText('用户名或安全问题答案错误')
  await app.tap('您最喜欢的一道菜是什么？')
  await page.getByRole('dialog').getByText('您的第一家店开在哪座城市？').click()
  await next.click()
  await app.isOn('pages/account/forget/set-new-password')

  // nobody can ask whether it counted: the way on is to sign in with it
  await page.getByPlaceholder('请输入6-20位新密码').fill('new-secret')
  await page.getByPlaceholder('请确认新密码').fill('new-secret')
  shop.next('POST /api/site/account/forget/post', 'lose')
  await app.tap('立即修改')
  await expect(page.getByRole('alertdialog')).toContainText('新密码可能已经生效')
  // The platform did store the password although its reply was lost, so signing in with the new
  // one has to work.
  await app.answer('去登录')
  await app.signIn('clerk', 'new-secret')
  await app.isOn('pages/shop/store-list')
})

test('without a proof there is no new password', async ({ app }) => {
  await app.open('/pages/account/forget/set-new-password', nobody)
  // `isOn` takes a page without the leading slash, which `slice(1)` removes.
  await app.isOn(start.slice(1))
})
