/*
 * Links a WeChat or Apple account in two steps: the platform's login and profile are read first,
 * then an action sends them to the server. Both actions share the success text and the callback,
 * but only WeChat asks beforehand.
 */
import { accountAppleBind, accountWechatBind } from '@/api/account'
import { useAction } from '@/composables/useAction'
import { shell } from '@/platform/shell'
import { getGlobalStore } from '@/store'
import { showToast } from '@/utils/feedback'

const silent = () => undefined

/** Binds the phone's WeChat or Apple account to the one that is signed in; `done` follows a success. */
export function useBindings(uid: () => number, done: () => unknown) {
  const options = { success: '绑定成功', then: () => done() }

  const wechat = useAction(
    (unionid: string, openid: string, nickname: string, headimgurl: string) =>
      accountWechatBind({ uid: getGlobalStore().loginInfo.uid, unionid, openid, nickname, headimgurl }),
    { ...options, ask: (_unionid, _openid, nickname) => `确定要将该帐号绑定到'${nickname}'微信帐号上吗?` },
  )
  const apple = useAction((person: object) => accountAppleBind({ uid: uid(), apple_login_data: person }), options)

  return {
    async bindWechat() {
      // A missing shell part, a refused login or a failed profile all end as undefined, so nothing
      // is sent or said.
      const login = await shell.wechat?.login().catch(silent)
      const person = login && (await shell.wechat?.userInfo().catch(silent))
      if (person) await wechat.run(login.unionid, login.openid, person.nickName, person.avatarUrl)
    },

    async bindApple() {
      const opened = await shell.apple?.login().then(() => true, silent)
      if (!opened) return
      // `opened` is true only after a login through `shell.apple`, which makes the `!` hold.
      const person = await shell.apple!.userInfo().catch(silent)
      if (person) await apple.run({ ...person, user: person.openId })
      else showToast('苹果登录异常，请稍后...')
    },
  }
}
