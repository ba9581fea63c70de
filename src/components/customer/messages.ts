import { chatSide } from '@/api/customer'
import type { ChatGoods, ChatMessage, ChatOrder, CustomerSettingsRecord, OrderAccess } from '@/api/customer'
import { isOne, sameId } from '@/utils/flags'
import { baseURL } from '@/utils/host'

const previews: Record<string, string> = {
  goods: '[商品]',
  order: '[订单]',
  coupon: '[优惠券]',
  image: '[图片]',
  voice: '[语音]',
}

/** A message in short, for the lists of sessions. */
export const previewOf = ({ msg_type, body, message = '' }: ChatMessage) =>
  msg_type === 'text' ? String(body.text ?? '') : (previews[msg_type] ?? message)

const wechatMedia = /^https?:\/\/mmbiz\.(qpic|qlogo)\.cn\//

/**
 * The address of a picture or clip of the chat. WeChat shows its own pictures to nobody but the platform, which
 * fetches them.
 */
export function chatMedia(path: string | undefined, { attachment_root = '' }: Partial<CustomerSettingsRecord>): string {
  if (!path) return ''
  if (wechatMedia.test(path))
    return `${baseURL}shop/apps/allnet/wechat/manage/account/get-qr-code?img_url=${encodeURIComponent(path)}`
  return /https?:\/\/|^\//.test(path) ? path : attachment_root + path
}

/** Who stands beside a message: the shop speaks for its automatic answers. */
export function senderOf({ is_robot, nickname = '', avatar }: ChatMessage, settings: Partial<CustomerSettingsRecord>) {
  const { name = '', logo } = settings.shop ?? {}
  return isOne(is_robot)
    ? { nickname: name, avatar: chatMedia(logo, settings) }
    : { nickname, avatar: chatMedia(avatar, settings) }
}

/** A row of the page: a message, or a time or notice that exists only here. */
export interface ChatRow extends ChatMessage {
  /** "order" is no message but an order's own record */
  type?: string
  /** stays when the server has given the message its id */
  key?: string
  /** an own message on its way, or one that has not arrived; without a mark it has */
  state?: 'sending' | 'failed'
  /** taken back before it was known whether it has arrived */
  withdrawn?: true
  /** it goes out through the WeChat official account too */
  isMirrored?: boolean
  /** nobody knows whether it went out there */
  isUnsure?: boolean
  /** a picture that is not stored yet, and its address on this device */
  file?: File
  picture?: string
  /** a coupon that the member has been given, whatever became of its message */
  granted?: boolean
}

/** Rows in pages, the newest page first; inside of a page the oldest row is the first. */
export interface RowPage {
  page: number
  rows: ChatRow[]
  stale: boolean
}

const pageSize = 30
let lastLocal = 0

/** An id that no stored message has. */
export const localId = () => `local_message_${(lastLocal = Math.max(Math.floor(Date.now() / 1000), lastLocal + 1))}`

const localRow = (msg_type: 'time' | 'tip', text: string): ChatRow => ({
  id: localId(),
  session_id: '',
  msg_type,
  body: { text },
})

export const isStored = ({ id, create_time }: ChatRow) => !!create_time && !String(id).startsWith('local_message_')

const allRows = (pages: RowPage[]) => [...pages].reverse().flatMap(({ rows }) => rows)
export const findRow = (pages: RowPage[], id: string) => allRows(pages).find(row => sameId(row.id, id))

const gap = 60000
const clock = (now: Date) => [now.getHours(), now.getMinutes()].map(part => String(part).padStart(2, '0')).join(':')

function putRows(pages: RowPage[], ...rows: ChatRow[]) {
  // a page that has grown long gives way to a new one, so that a day's talk scrolls as lightly as its start
  if (!pages[0] || pages[0].rows.length >= pageSize)
    pages.unshift({ page: (pages[0]?.page ?? 1) - 1, rows, stale: false })
  else pages[0].rows.push(...rows)
}

/** Adds a row at the end, after a time row when the one before is from long ago. */
export function addRow(pages: RowPage[], row: ChatRow, now = new Date()) {
  const last = pages[0]?.rows.at(-1)
  const time = row.create_time ?? now.getTime() / 1000
  if (last?.create_time && time - last.create_time > gap) putRows(pages, localRow('time', clock(now)), row)
  else putRows(pages, row)
}

export const addNotice = (pages: RowPage[], text: string) => addRow(pages, localRow('tip', text))

/** Puts an older page in front, without the messages that are there already. */
export function addOlder(pages: RowPage[], messages: ChatMessage[]) {
  const known = new Set(allRows(pages).map(row => String(row.id)))
  const rows = messages.filter(message => !known.has(String(message.id)))
  if (rows.length) pages.push({ page: (pages.at(-1)?.page ?? 0) + 1, rows, stale: false })
}

/** Takes a row away, and the time just above it. What it answers puts them back. */
export function removeRow(pages: RowPage[], id: string): () => void {
  for (const { rows } of pages) {
    const at = rows.findIndex(row => sameId(row.id, id))
    if (at < 0) continue
    const from = rows[at - 1]?.msg_type === 'time' ? at - 1 : at
    const taken = rows.splice(from, at - from + 1)
    return () => void rows.splice(from, 0, ...taken)
  }
  return () => {}
}

/** What tells a message's content from others; the server may have added to a record. */
function contentOf({ msg_type, body }: ChatMessage) {
  const value = body[msg_type]
  if (!value || typeof value !== 'object') return String(value ?? '')
  const { id, order_no, title } = value as Record<string, unknown>
  return String(id ?? order_no ?? title ?? '')
}

/** Whether a stored message is what this client has sent in a row. */
export const isTwin = (row: ChatRow, stored: ChatMessage) =>
  sameId(stored.client_session_id ?? row.client_session_id, row.client_session_id) &&
  row.msg_type === stored.msg_type &&
  contentOf(row) === contentOf(stored)

export const idsOf = (pages: RowPage[]) => new Set(allRows(pages).map(row => String(row.id)))

/**
 * Brings the rows into step with the latest ones that the server has stored, after the connection was lost: what was
 * withdrawn goes, and what was missed comes in front of all that the page has learnt since. `before` are the ids that
 * were on the page when it lost touch. It answers the rows that came in.
 */
export function catchUp(pages: RowPage[], stored: ChatRow[], before: Set<string>): ChatRow[] {
  const from = Number(stored[0]?.create_time ?? Infinity)
  const ids = new Set(stored.map(message => String(message.id)))
  allRows(pages)
    .filter(({ id }) => before.has(String(id)) && !ids.has(String(id)))
    .filter(row => isStored(row) && row.create_time! > from)
    .forEach(row => removeRow(pages, row.id))

  const missed = stored.filter(message => !findRow(pages, message.id))
  const last = allRows(pages).findLastIndex(({ id, key }) => before.has(String(id)) || before.has(String(key)))
  const since = missed.length ? allRows(pages).slice(last + 1) : []
  since.forEach(row => removeRow(pages, row.id))
  while (pages.length > 1 && !pages[0]!.rows.length) pages.shift()
  for (const row of [...missed, ...since]) putRows(pages, row)
  return missed
}

/**
 * A message as the page needs it: one without a content is empty, and the server writes numbers as texts. Times and
 * notices are the page's own: nobody else speaks with the app's voice.
 */
export const whole = (message: ChatMessage): ChatMessage => ({
  ...message,
  msg_type: ['time', 'tip'].includes(message.msg_type) ? 'text' : message.msg_type,
  client_type: Number(message.client_type),
  body: message.body ?? {},
})

/** The last text that the member wrote. */
export const lastQuestion = (pages: RowPage[]) =>
  String(
    allRows(pages).findLast(row => row.client_type === chatSide.member && row.msg_type === 'text')?.body.text ?? '',
  )

/** "￥12.50": the decimals only where there are any. */
export const cardPrice = ({ price1 = '', price2 }: ChatGoods) =>
  `￥${price1}${Number(price2) > 0 ? `.${String(price2)}` : ''}`

/** An order as its card shows it. One that was sent from where the member came in lies inside of that record. */
export function orderCard(order: ChatOrder & { order?: OrderAccess }): ChatOrder {
  const { order: inner } = order
  if (!inner) return order
  const [goods] = inner.goods_info ?? []
  const [price1, price2] = String(goods?.price ?? '').split('.')
  return { order_no: inner.order_no, title: goods?.title ?? order.title, thumb: goods?.thumb, price1, price2 }
}
