/*
 * Sets a new password for somebody who cannot sign in. A recovery opens its own session, and the
 * person then proves the account either by a security question or by a code sent to a mobile or
 * email, which first takes a solved captcha. The recovery state lies on the session named by
 * query.session_id, while the captcha is checked on the session of the call. The last step proves
 * everything again, changes the password and deletes the recovery session.
 */
import { forgetVerifyCode, initForget, sendVerifyCode, setForgetPassword } from '../../src/api/account'
import { randomInt } from 'node:crypto'
import { captchaPicture, captchaText } from './captcha'
import { endSessions, hashPassword, passwordFits } from '../sessions'
import type { Account, Session } from '../sessions'
import { FileReply, answers, answersAt, refuse, text } from '../routes'
import type { Area, OpenCall } from '../routes'

/** What proves that an account is the person's own: the code that was sent there, while it holds. */
interface SentCode {
  code: string
  /**
   * Compared again when the code is typed, so a code sent to one address proves nothing about
   * another.
   */
  to: string
  until: number
}

declare module '../sessions' {
  interface Session {
    /** the picture that this session was shown last */
    captcha?: { text: string; until: number }
    /** the session is one for a forgotten password */
    recovery?: { sent?: SentCode; failures: number }
  }

  interface Account {
    /**
     * Milliseconds of the last code. It lies on the account and not on the session, so opening a
     * new recovery does not shorten the pause.
     */
    codeSentAt?: number
  }
}

export const questions = ['您的第一家店开在哪座城市？', '您的第一位店员叫什么名字？', '您最喜欢的一道菜是什么？']

const minute = 60000
const captchaLife = 5 * minute
const codeLife = 10 * minute
const pause = minute
/**
 * Wrong answers allowed in one recovery. After the fifth even a right one is refused.
 */
const tries = 5

const recoveryOf = ({ platform, query }: OpenCall) =>
  platform.sessions.get(text(query.session_id))?.recovery ?? refuse('找回密码已超时，请重新开始')

function checkCaptcha(session: Session, typed: string) {
  const { captcha } = session
  if (!captcha || captcha.until < Date.now()) refuse('图形验证码已失效，请重新输入')
  // The texts hold only digits and capitals, so 'ac3k' fits 'AC3K'.
  if (captcha.text === typed.trim().toUpperCase()) return
  // A wrong answer uses the picture up, and a new one has to be fetched. This must stand before
  // refuse, which ends the call.
  session.captcha = undefined
  refuse('图形验证码错误')
}

const ways = { mobile: '手机号', email: '邮箱' }

function accountAt({ platform, query }: OpenCall): Account {
  // Whatever is not 'email' counts as a mobile number.
  const way = query.type === 'email' ? 'email' : 'mobile'
  return platform.accounts.find(one => one[way] === text(query.account).trim()) ?? refuse(`该${ways[way]}未绑定帐号`)
}

/** The account that the seven fields of a recovery prove. */
function prove(call: OpenCall): Account {
  const { platform, query } = call
  const recovery = recoveryOf(call)
  if (recovery.failures >= tries) refuse('错误次数过多，请重新开始')
  // Only wrong answers and wrong codes go through here and are counted. A missing or expired code
  // is refused without using up a try.
  const fail = (message: string) => {
    recovery.failures++
    return refuse(message)
  }
  if (query.type === 'username') {
    const account = platform.accounts.find(one => one.account === text(query.account).trim())
    // Answers are kept as hashes, so the typed one is trimmed and hashed the same way. An unknown
    // name and a wrong answer share one message.
    const fits = account?.question === query.question && account?.answerHash === hashPassword(text(query.answer).trim())
    return account && fits ? account : fail('用户名或安全问题答案错误')
  }
  const { sent } = recovery
  if (!sent || sent.to !== text(query.account).trim()) refuse('请先获取验证码')
  if (sent.until < Date.now()) refuse('验证码已过期，请重新获取')
  return sent.code === text(query.verify_code).trim() ? accountAt(call) : fail('验证码错误')
}

export const recovery: Area = {
  open: [
    answers(initForget, ({ platform }) => {
      const session = platform.openSession()
      session.recovery = { failures: 0 }
      return { session_id: session.id, settings: { questions } }
    }),

    answersAt('GET /utility/captcha/get', ({ platform, query }) => {
      const session = platform.sessions.get(text(query['session-id'])) ?? refuse('会话不存在，请重试')
      // The session id came in the address of a GET request, so from now on signIn refuses this
      // session.
      session.exposed = true
      session.captcha = { text: captchaText(), until: Date.now() + captchaLife }
      return new FileReply('image/svg+xml', captchaPicture(session.captcha.text))
    }),

    answers(sendVerifyCode, call => {
      const recovery = recoveryOf(call)
      // Comes before the account is looked up, so whether an address is known is told only after a
      // solved captcha.
      checkCaptcha(call.session, text(call.query.captcha_code))
      const account = accountAt(call)
      // A code sent 20 seconds ago gives 60 - 20 = 40 seconds to wait. An account without one
      // counts from 0, which leaves a negative wait.
      const wait = (account.codeSentAt ?? 0) + pause - Date.now()
      if (wait > 0) refuse(`发送太频繁，请${Math.ceil(wait / 1000)}秒后再试`, -3)
      const to = text(call.query.account).trim()
      // The upper end is excluded, so the code has six digits and does not start with 0.
      const code = String(randomInt(100000, 1000000))
      account.codeSentAt = Date.now()
      // Replaces an earlier code, but the count of failures goes on.
      recovery.sent = { code, to, until: Date.now() + codeLife }
      call.platform.outbox.push({ to, text: `验证码 ${code}，10 分钟内有效，请勿告诉他人。` })
    }),

    answers(forgetVerifyCode, call => void prove(call)),

    answers(setForgetPassword, call => {
      const account = prove(call)
      const password = text(call.query.password)
      if (password.length < 6 || password.length > 20) refuse('请输入6-20位的密码')
      if (passwordFits(account, password)) refuse('新密码不能与原密码相同')
      account.passwordHash = hashPassword(password)
      endSessions(call.platform, session => session.uid === account.uid)
      // Without this the same code could set another password until it expired.
      call.platform.sessions.delete(text(call.query.session_id))
    }),
  ],
}
