/*
 * Describes the basic data of a member as lists of cells, for a page that may edit them or only
 * show them. Passing `links` is what makes the difference: with it, rows get handlers that open a
 * sheet or an editor; without it, those handlers are undefined. The member, agent and trade
 * records are only read, and missing values are replaced by a placeholder text.
 */
import type { AgentRecord, MemberDetailRecord, TradeReply } from '@/api/member-detail'
import type { CellList } from '@/components/base/cells'
import { labelOf } from '@/utils/codes'
import { copyText } from '@/utils/feedback'
import { isOn, isOne } from '@/utils/flags'
import { cardText } from './card'

/** The sheets that the page keeps for its tabs and its header. */
export type SheetKey =
  | 'recharge'
  | 'password'
  | 'delete'
  | 'mobile'
  | 'level'
  | 'cardSend'
  | 'cardRelieve'
  | 'tag'
  | 'agentLevel'
  | 'agentUpgrade'
  | 'plate'

export type EditedField = 'remark' | 'realname' | 'sex'

/**
 * The keys match EditedField, so a field passed to `links.edit` finds its editor here. The values
 * 1 and 2 for sex are the codes that profileCells turns into 男 and 女.
 */
export const editors = {
  remark: { type: 'textarea', title: '会员备注', placeholder: '请填写会员备注' },
  realname: { type: 'text', title: '真实姓名', placeholder: '请填写真实姓名' },
  sex: {
    type: 'radio',
    title: '性别',
    placeholder: '请选择性别',
    list: [
      { title: '男', value: 1 },
      { title: '女', value: 2 },
    ],
  },
}

/** Where the rows lead. Without them they are only read. */
export interface Links {
  open: (sheet: SheetKey) => unknown
  parent: () => unknown
  edit: (field: EditedField) => unknown
}

/**
 * Uses || and not ??, because an empty list joins to '', which should read 暂无 just as a missing
 * list does.
 */
const joined = (list?: { name: string }[]) => list?.map(one => one.name).join('/') || '暂无'

/**
 * Both flags have to be on; otherwise the card row and its action disappear together.
 */
const hasCards = (member: MemberDetailRecord) => isOn(member.member_card_plugin) && isOn(member.member_card_power)

/** A card on trial makes room for a real one. */
export function cardAction(member: MemberDetailRecord): { title: string; sheet: SheetKey } | undefined {
  if (!hasCards(member)) return undefined
  // No card, or one with is_try on, leads to 发卡; a held card with is_try off leads to 解除.
  const held = member.member_card_info
  return held && !isOne(held.is_try) ? { title: '解除', sheet: 'cardRelieve' } : { title: '发卡', sheet: 'cardSend' }
}

/**
 * The birthday is the only value that a cell edits directly through `field`; the others are shown
 * as text and changed through `links`.
 */
type Born = { birthday: string }

/**
 * `trade` may still be missing, in which case the two times read "-". The mobile row has only a
 * slot and no text of its own.
 */
export const standingCells = (member: MemberDetailRecord, trade?: TradeReply, links?: Links): CellList<Born> => [
  { title: '手机号', slot: 'mobile' },
  { title: '会员等级', shown: member.level_name || '默认会员', open: links && (() => links.open('level')) },
  hasCards(member) && {
    title: '会员卡',
    shown: member.member_card_info ? cardText(member.member_card_info) : '',
    none: '暂无',
    side: links && 'card',
  },
  { title: '会员标签', shown: joined(member.tags), open: links && (() => links.open('tag')) },
  { title: '会员群体', shown: joined(member.portrait) },
  { title: '注册时间', shown: member.create_time || '-' },
  { title: '最近浏览时间', shown: trade?.last_view_time || '-' },
  { title: '最近下单时间', shown: trade?.last_order_time || '-' },
]

/**
 * Copying the OPENID needs no links, so it works in the read-only view too; with an empty openid
 * the spread adds nothing and the row stays plain. The birthday switches between an editable cell
 * and plain text.
 */
export const profileCells = (member: MemberDetailRecord, agent: AgentRecord, links?: Links): CellList<Born> => {
  // Gives a handler, or undefined without links, so each editable row can be written the same way
  // in both views.
  const edits = (field: EditedField) => links && (() => links.edit(field))
  return [
    { title: '性别', shown: labelOf({ 1: '男', 2: '女' }, member.sex, '未知'), open: edits('sex') },
    { title: '真实姓名', shown: member.realname || '暂无', open: edits('realname') },
    {
      title: 'OPENID',
      shown: member.openid || '暂无',
      ...(member.openid && { side: 'copy', quiet: true, open: () => copyText(member.openid!) }),
    },
    links
      ? { title: '生日', field: 'birthday', time: 'birthday', placeholder: '暂无' }
      : { title: '生日', shown: member.birthday || '暂无' },
    { title: '默认收货地址', shown: member.default_address || '-' },
    { title: '邀请人', shown: member.inviter || '无' },
    { title: '邀请人数', shown: `${member.invitee_num ?? '-'}人` },
    { title: '上级分销商', shown: agent.agent_nickname || '-', open: links?.parent },
    { title: '备注', shown: member.remark ? '已填写' : '未填写', open: edits('remark') },
  ]
}
