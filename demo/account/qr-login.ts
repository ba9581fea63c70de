/*
 * Lets a signed-in phone answer for a page on another screen. Both meet in platform.qrLogins,
 * where a token is absent, waiting with undefined as its value, or taken with the uid of the
 * person. The page shows the token as a code and reloads itself every two seconds; once the phone
 * has written its uid, the next reload finds the account and shows the name.
 */
import { accountQrscanLogin } from '../../src/api/account'
import { randomBytes } from 'node:crypto'
import { toString } from 'qrcode'
import { FileReply, answers, answersAt, originOf, refuse, text } from '../routes'
import type { Area } from '../routes'

const page = (title: string, content: string, next: string) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width" />
<meta http-equiv="refresh" content="2;url=?token=${next}" />
<title>业务端登录</title>
<style>
  body { display: grid; min-height: 90vh; place-content: center; justify-items: center; background: #f4f5f8; color: #1d2129; font: 16px/1.6 system-ui, sans-serif; }
  svg { width: 240px; border-radius: 12px; }
  p { max-width: 90vw; overflow-wrap: anywhere; color: #868f9c; font-size: 13px; text-align: center; }
</style>
<h1>${title}</h1>
${content}
</html>`

/** The shop's back office: its sign-in page shows a code and waits for a phone that is signed in. */
export const qrLogin: Area = {
  open: [
    answersAt('GET /shop/apps/manageapp/manage/qrcode-login', async ({ platform, headers, query }) => {
      // The address carries the token behind KXW, while the map holds it bare.
      const known = text(query.token).replace('KXW', '')
      const account = platform.accounts.find(one => one.uid === platform.qrLogins.get(known))
      if (account) return new FileReply('text/html; charset=utf-8', page(`${account.username} 已登录`, '', ''))
      // A waiting token is kept, so the code stays the same over reloads while somebody scans it.
      // A token the map does not know is replaced by a fresh one of 24 hex digits, so a visitor
      // cannot choose one. It takes has, since get gives undefined for waiting and unknown tokens
      // alike.
      const token = platform.qrLogins.has(known) ? known : randomBytes(12).toString('hex')
      platform.qrLogins.set(token, undefined)
      const address = `${originOf(headers)}/shop/apps/manageapp/manage/qrcode-login?token=KXW${token}`
      const code = await toString(address, { type: 'svg', margin: 2 })
      return new FileReply('text/html; charset=utf-8', page('扫码登录', `${code}<p>${address}</p>`, `KXW${token}`))
    }),
  ],

  signedIn: [
    answers(accountQrscanLogin, ({ platform, account, query }) => {
      // Has to arrive without the KXW prefix, which is not removed here.
      const token = text(query.code)
      // Refuses unknown tokens and those that already hold a uid, so the first phone to confirm a
      // code keeps it.
      if (!platform.qrLogins.has(token) || platform.qrLogins.get(token)) refuse('二维码已失效，请刷新后重新扫描')
      platform.qrLogins.set(token, account.uid)
    }),
  ],
}
