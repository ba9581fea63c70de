/*
 * Shows and saves what people tell about themselves, serves the terms of use and changes
 * passwords. One table of fields drives both reading and saving: the reply gives a value for each
 * entry, and a save picks out and checks the same entries. Saved values lie over those of the
 * account and do not replace them.
 */
import { accountAgreementGet, changePassword, profileGet, profileSet } from '../../src/api/account'
import type { ProfileEntry } from '../../src/api/account'
import { endSessions, hashPassword, passwordFits } from '../sessions'
import type { Account } from '../sessions'
import { FileReply, answers, answersAt, refuse, text } from '../routes'
import type { Area } from '../routes'

/**
 * Stays undefined until the first save; spreading it then adds nothing.
 */
declare module '../sessions' {
  interface Account {
    /** what the person has filled in, by field */
    profile?: Record<string, string>
  }
}

/**
 * An entry added here is shown, checked and saved without further code. The order also decides
 * which missing field is named first.
 */
const fields: ProfileEntry[] = [
  { field: 'contact_name', name: '联系人', required: 1 },
  { field: 'contact_mobile', name: '联系电话', required: 1 },
  { field: 'email', name: '电子邮箱' },
  { field: 'wechat', name: '微信号', diy_name: '工作微信' },
  { field: 'badge', name: '工牌号', diy: 1 },
]

/**
 * The saved profile comes last and wins, so after a save later changes to the account's own mobile
 * or email no longer show here. The name is cut at the first full-width bracket: 'A（B）' gives 'A'.
 */
const profileOf = ({ username, mobile, email, profile }: Account): Record<string, string> => ({
  contact_name: username.replace(/（.*/, ''),
  contact_mobile: mobile,
  email,
  ...profile,
})

const userTerms = `欢迎使用商家助手。
<b>一、帐号</b>
帐号由店铺管理员开通，仅限本人使用，请妥善保管登录密码。
<b>二、使用范围</b>
您只能在店铺授予的权限内查看和处理商品、订单与会员资料。
<b>三、责任</b>
因转借帐号或泄露密码造成的损失，由帐号使用人承担。`

const privacyTerms = `我们只收集完成工作所必需的信息。
<b>一、设备权限</b>
相机用于扫码和拍照，存储用于保存图片，蓝牙用于连接电子秤。拒绝授权不影响其他功能。
<b>二、会员资料</b>
会员的姓名、电话和消费记录仅用于为其提供服务，不会用于其他用途。`

/**
 * The terms go in unescaped because they carry their own bold tags, so only fixed texts belong
 * here. The pre-line style keeps their line breaks visible.
 */
const termsPage = (title: string, terms: string) =>
  new FileReply(
    'text/html; charset=utf-8',
    `<!doctype html><meta name="viewport" content="width=device-width"><title>${title}</title>
<body style="max-width:640px;margin:auto;padding:24px;font:16px/1.7 sans-serif;white-space:pre-line">${terms}`,
  )

export const profile: Area = {
  open: [
    answersAt('GET /shop/apps/manageapp/manage/agreement', () => termsPage('用户服务协议', userTerms)),
    answersAt('GET /shop/apps/manageapp/manage/privacy', () => termsPage('隐私政策', privacyTerms)),

    answers(accountAgreementGet, () => ({
      agreement: {
        user_title: '用户服务协议',
        user_content: userTerms,
        privacy_title: '隐私政策',
        privacy_content: privacyTerms,
      },
    })),
  ],

  signedIn: [
    answers(profileGet, ({ account }) => ({
      account: account.account,
      avatar: account.avatar,
      avatar_url: account.avatar && `/attachment/${account.avatar}`,
      profiles: fields.map(entry => ({ ...entry, value: profileOf(account)[entry.field] ?? '' })),
    })),

    answers(profileSet, ({ account, query }) => {
      // Either part may be missing. A field that stands in both takes its value from diy_profiles.
      const sent = { ...(query.profiles as object), ...(query.diy_profiles as object) } as Record<string, unknown>
      // Goes by the table and not by what was sent, so unknown fields are dropped. Trimming comes
      // first so that blanks alone count as missing below.
      const values = Object.fromEntries(fields.map(({ field }) => [field, text(sent[field]).trim()]))
      const missing = fields.find(({ field, required }) => required && !values[field])
      if (missing) refuse(`请输入${missing.name}`)
      if (!/^1\d{10}$/.test(values.contact_mobile!)) refuse('联系电话格式有误')
      // Written only after all checks. The account's own mobile stays as it was, so a new contact
      // number does not change where recovery codes go.
      Object.assign(account, { profile: values, avatar: text(query.avatar) })
    }),

    answers(changePassword, ({ platform, account, query }) => {
      const password = text(query.new_password)
      if (!passwordFits(account, query.original_password)) refuse('原密码错误')
      // Both ends are allowed, and the text is not trimmed, so blanks count.
      if (password.length < 6 || password.length > 20) refuse('请输入6-20位的密码')
      if (passwordFits(account, password)) refuse('新密码不能与原密码相同')
      account.passwordHash = hashPassword(password)
      // Ends all sessions of this person, the calling one included, so every phone has to sign in
      // with the new password.
      endSessions(platform, session => session.uid === account.uid)
    }),
  ],
}
