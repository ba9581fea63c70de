/*
 * Checks a change of a member's login and payment passwords and shapes it for sending. The same
 * two switches steer the check and the request, so text under a switch that is off can neither
 * raise a fault nor go out.
 */
import { firstBroken } from '@/utils/codes'

/** The member's own new passwords; each counts only while its switch is on. */
export const passwordForm = () => ({
  changesLogin: false,
  login: '',
  loginAgain: '',
  changesPay: false,
  pay: '',
  payAgain: '',
})

export type PasswordForm = ReturnType<typeof passwordForm>

/**
 * Digits only, six or more: "12345a" fails here, though a login password of that length would
 * pass.
 */
const isPin = (text: string) => /^\d{6,}$/.test(text)

/**
 * Each password is compared with its confirmation only after both are long enough, so the more
 * basic fault is told first.
 */
export const passwordFault = ({ changesLogin, login, loginAgain, changesPay, pay, payAgain }: PasswordForm) =>
  firstBroken([
    [!changesLogin && !changesPay, '请先选择修改的密码类型'],
    [changesLogin && login.length < 6, '请输入6位及以上的登录密码'],
    [changesLogin && loginAgain.length < 6, '请输入确认登录密码'],
    [changesLogin && login !== loginAgain, '两次登录密码输入不一致'],
    [changesPay && !isPin(pay), '请输入6位及以上的余额支付密码'],
    [changesPay && !isPin(payAgain), '请输入6位及以上的确认余额支付密码'],
    [changesPay && pay !== payAgain, '两次余额支付密码输入不一致'],
  ])

/** What is switched off goes empty, whatever was typed. */
export const passwordRequest = (form: PasswordForm) => ({
  change_login_password: form.changesLogin ? 1 : 0,
  change_pay_password: form.changesPay ? 1 : 0,
  login_password: form.changesLogin ? form.login : '',
  confirm_login_password: form.changesLogin ? form.loginAgain : '',
  pay_password: form.changesPay ? form.pay : '',
  confirm_pay_password: form.changesPay ? form.payAgain : '',
})
