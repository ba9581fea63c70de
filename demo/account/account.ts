/*
 * Signs people in and out, ties WeChat and Apple identities to their accounts and registers the
 * phones that get notifications. A password, an Apple id or a WeChat id leads to an account, and
 * signIn writes its uid on the session, which is what being signed in means here. The bind calls
 * store the same identity fields that the sign-in calls later search by, so one identity may stand
 * on one account only. Sign-out ends just the session that asked for it.
 */
import {
  accountAppleBind,
  accountGetLoginUser,
  accountWechatBind,
  pushTokenSet,
  uappCheckUpdate,
} from '../../src/api/account'
import { accountLoginInit, accountLoginOut, accountLoginPost, wechatLoginApp } from '../../src/api/account-login'
import { endSessions, passwordFits } from '../sessions'
import type { Account, Session } from '../sessions'
import { answers, answersAt, refuse, text } from '../routes'
import type { Area } from '../routes'

/**
 * Adds the field to the type only. It is optional, so accounts start without a list and the code
 * below has to cope with that.
 */
declare module '../sessions' {
  interface Account {
    /** the phones that get this person's notifications */
    devices?: { app_token: string; app_device: string }[]
  }
}

/** Signs a person in on a session that nobody else can know. */
function signIn(session: Session, { uid, username, is_merch }: Account) {
  // A session becomes exposed when its id travels in the address of a captcha picture. Such a
  // session may still serve a recovery, but nobody signs in on it.
  if (!session.id || session.exposed) refuse('会话不存在，请重试')
  // This has to come before the next check, which would otherwise swallow it. With uid 5 on the
  // session, account 5 hears that it is signed in already, and account 7 that the current one must
  // sign out first.
  if (session.uid === uid) refuse('该帐号已经登录', -3)
  if (session.uid) refuse('请先退出当前帐号')
  session.uid = uid
  return { uid, username, is_merch }
}

export const account: Area = {
  open: [
    answersAt('GET /shop/api/site/account/login/get-sessionid', ({ platform }) => ({
      session_id: platform.openSession().id,
    })),

    answers(accountLoginInit, () => ({
      agreement: { status: 1, user_title: '用户服务协议', privacy_title: '隐私政策' },
      wechat_login: 1,
      apple_login: 1,
    })),

    answers(accountLoginPost, ({ platform, session, query }) => {
      const user = (query.apple_login_data as { user?: string } | undefined)?.user || undefined
      const apple = Number(query.is_apple_login) === 1
      const found = platform.accounts.find(one => (apple ? one.apple_openid === user : one.account === query.account))
      // An unknown account and a wrong password get the same message, so the reply does not tell
      // which accounts exist.
      if (!found || (!apple && !passwordFits(found, query.password))) refuse('帐号或密码错误')
      return signIn(session, found)
    }),

    answers(wechatLoginApp, ({ platform, session, query }) => {
      const found = platform.accounts.find(one => one.open_unionid === query.unionid)
      if (!found) refuse('该微信尚未绑定帐号')
      return signIn(session, found)
    }),

    answers(uappCheckUpdate, () => ({ has_new_version: 0, update_download_url: '' })),
  ],

  signedIn: [
    answers(pushTokenSet, ({ platform, account, query }) => {
      const device = { app_token: text(query.app_token), app_device: text(query.app_device) }
      if (!device.app_token) refuse('缺少推送标识')
      // A phone belongs to one person at a time. If token T stands under one account and another
      // person registers it, the first list loses it and the second gains it. The caller's own old
      // entry goes too, so registering twice leaves no duplicate.
      for (const one of platform.accounts)
        one.devices = one.devices?.filter(({ app_token }) => app_token !== device.app_token)
      // Has to follow the loop, which would throw the new entry out again.
      account.devices = [...(account.devices ?? []), device]
    }),

    answers(accountLoginOut, ({ platform, session }) => endSessions(platform, one => one === session)),
  ],

  routes: [
    answers(accountGetLoginUser, ({ account, shop }) => {
      // Picks the fields by name, so the password hash and the device list stay out of the reply.
      const { uid, username, avatar, open_unionid, open_nickname, apple_openid, apple_account, apple_unionid } = account
      // The last spread adds the quota only where the shop has has_tamsel set; spreading a false
      // or undefined value adds nothing.
      return {
        ...{ uid, username, avatar, open_unionid, open_nickname, apple_openid, apple_account, apple_unionid },
        app_wechat_login: 1,
        app_apple_login: 1,
        ...(shop.settings.has_tamsel && shop.vehicleQuota),
      }
    }),

    answers(accountWechatBind, ({ platform, account, query }) => {
      const open_unionid = text(query.unionid) || refuse('微信授权失败，请重试')
      // Leaving out the caller's own account lets a person bind the same WeChat again, for
      // instance to renew the nickname.
      if (platform.accounts.some(one => one !== account && one.open_unionid === open_unionid))
        refuse('该微信已绑定其他帐号')
      Object.assign(account, { open_unionid, open_nickname: text(query.nickname) })
    }),

    answers(accountAppleBind, ({ platform, account, query }) => {
      const { user = '', email = '' } = (query.apple_login_data ?? {}) as Record<string, string>
      if (!user) refuse('苹果授权失败，请重试')
      if (platform.accounts.some(one => one !== account && one.apple_openid === user))
        refuse('该Apple帐号已绑定其他帐号')
      // The one id fills both apple_openid and apple_unionid; sign-in searches by apple_openid.
      Object.assign(account, { apple_openid: user, apple_unionid: user, apple_account: email })
    }),
  ],
}
