import type { FailureCode, Reply } from '@/api/endpoint'
import { toast } from '@/platform/feedback'
import { failureText, showModal } from './feedback'

interface ResendRule {
  code: FailureCode
  /** what the repeated call sends besides */
  flag: Record<string, 1>
  confirmText?: string
  /** a question of the app's own in place of the server's text */
  content?: string
  /** how long the text of a refusal stays readable */
  duration?: number
}

/** Codes with which the server asks a question instead of refusing. */
export const resendRules = {
  /** the code belongs to another shop or store */
  verifyOther: { code: -9999, flag: { other: 1 }, confirmText: '继续核销', duration: 2500 },
  /** the shipment can't be told to the WeChat mini program */
  skipWxappSync: { code: 820000, flag: { not_synchronize_wxapp: 1 }, confirmText: '继续发货' },
  refundGoodsGone: { code: 910000, flag: { still: 1 }, content: '商品或商品规格已不存在，确定继续吗？' },
} satisfies Record<string, ResendRule>

/**
 * Sends, and when the server answers the rule's code asks the person and sends again with the rule's flag. The call
 * has its own toast off, since the question shows the server's text; any other refusal is shown here.
 */
export async function sendOrAsk<T>(
  rule: ResendRule,
  send: (extra: Record<string, 1>) => Promise<Reply<T>>,
  extra: Record<string, 1> = {},
): Promise<Reply<T>> {
  const reply = await send(extra)
  if (reply.error === 0) return reply
  if (reply.error !== rule.code) {
    toast({ title: failureText(reply), duration: rule.duration ?? 3000 })
    return reply
  }
  const { content = reply.message, confirmText } = rule
  const { confirm } = await showModal({ title: '提示', content, confirmText })
  return confirm ? sendOrAsk(rule, send, { ...extra, ...rule.flag }) : reply
}
