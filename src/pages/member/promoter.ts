/*
 * Turns a member's promoter record into what can be shown and done about it. The status code is
 * reduced to one of three states, and that state selects both the text and the list of actions.
 * The rows of figures are read straight from the record, whatever its state.
 */
import { promoterChangeEnable, promoterChangeStatus, promoterManual } from '@/api/member-detail'
import type { MemberDetailRecord, PromoterRecord } from '@/api/member-detail'
import { promoterStatus } from '@/api/merch-promoter'
import type { RowList } from '@/components/base/InfoRows.vue'
import { is, isOn } from '@/utils/flags'
import { payAmount } from '@/utils/money'
import type { Act } from './actions'

export type PromoterState = 'promoter' | 'applied' | 'none'

/** A record that has not come yet says nothing. */
export function promoterState(promoter?: PromoterRecord): PromoterState | undefined {
  // `??` replaces only null and undefined, so a status of 0 still goes on to the comparisons.
  const status = promoter?.status ?? ''
  // This has to come before the comparisons, or an empty status would end up as "none", like any
  // unknown code.
  if (status === '') return undefined
  if (is(status, promoterStatus.accepted)) return 'promoter'
  return is(status, promoterStatus.waiting) ? 'applied' : 'none'
}

/**
 * Keyed by the state type, so a new state won't compile until it has a text here and actions
 * below.
 */
export const promoterTexts: Record<PromoterState, string> = {
  promoter: '',
  applied: '推广员资格审核中',
  none: '该会员不是多商户推广员，可设为推广员',
}

export const promoterRows = (one: PromoterRecord): RowList => [
  { label: '邀请入驻商户', value: one.invite_merch_count, empty: '-' },
  { label: '累计入驻奖励', value: payAmount(one.settle_money) },
  { label: '累计业绩提成', value: payAmount(one.divide_money) },
  { label: '待入账金额', value: payAmount(one.wait_withdraw_money) },
  { label: '已提现金额', value: payAmount(one.withdraw_money) },
  { label: '成为推广员时间', value: one.become_time, empty: '-' },
  { label: '邀请码', value: one.invite_code, empty: '-' },
  { label: '业绩提成比例', value: `${one.achievement_prize_propo ?? 0}%` },
  { label: '商户入驻奖励', value: payAmount(one.prize_package_fixed) },
]

/** Some are done at once, others on a page that asks for a reason. */
export type PromoterAct = { title: string; danger?: boolean } & (Act | { path: string })

/**
 * All three lists are built on each call, but no request goes out until a `send` is called.
 */
export function promoterActs(promoter: PromoterRecord, member: Pick<MemberDetailRecord, 'id' | 'nickname'>) {
  const { id: member_id, nickname = '' } = member
  const disabled = isOn(promoter.disable)
  const word = disabled ? '启用' : '禁用'
  const acts: Record<PromoterState, PromoterAct[]> = {
    promoter: [
      { title: '解除推广员资格', danger: true, path: '/pages/member/promoter-relieve' },
      {
        title: word,
        ask: `是否${word}推广员${nickname}？`,
        // One flag chooses both the word and the code: a disabled promoter is asked about "启用" and
        // sent "0", an active one about "禁用" and sent "1".
        send: () => promoterChangeEnable({ member_id, disable: disabled ? '0' : '1' }),
      },
    ],
    applied: [
      { title: '审核拒绝', danger: true, path: '/pages/member/promoter-refuse' },
      {
        title: '审核通过',
        ask: `确定审核通过${nickname}的推广员申请吗？`,
        send: () => promoterChangeStatus({ member_id, status: '1' }),
      },
    ],
    none: [{ title: '设置推广员', ask: '您确定要设为推广员吗？', send: () => promoterManual({ member_id }) }],
  }
  // Where the state is undefined, as for an empty status, the actions are those of "none".
  return acts[promoterState(promoter) ?? 'none']
}
