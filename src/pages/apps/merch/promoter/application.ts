/*
 * Handles a member's application to become a promoter: deciding on it, and laying it out for
 * reading. The verdict is sent through useOnce, which is also given a way to look the member up
 * and compare the status found with the one sent. The other functions are pure and turn the
 * application into label and value rows, its free answers apart from its fixed fields.
 */
import { promoterInfo } from '@/api/member-detail'
import { checkStatus, promoterStatus } from '@/api/merch-promoter'
import type { PromoterApplication } from '@/api/merch-promoter'
import type { InfoRow, RowList } from '@/components/base/InfoRows.vue'
import { useOnce } from '@/composables/useOnce'
import { is, isOne } from '@/utils/flags'

/**
 * Narrows the status to the two verdicts; note that one is a string and the other a number.
 */
type Verdict = Parameters<typeof checkStatus>[0] & { status: '1' | -1 }

/** Takes a member on as promoter, or refuses it. After a lost answer the member tells what has become of it. */
export const useVerdict = () =>
  useOnce((verdict: Verdict) => checkStatus(verdict), {
    name: ({ member_id, status }) =>
      `会员 ${member_id} 的${status === promoterStatus.refused ? '审核拒绝' : '审核通过'}`,
    // Reads the member rather than the application, since the verdict changes the member's status.
    look: ({ member_id }) => promoterInfo({ id: member_id }),
    made: (_, { data }, { status }) => is(data.status, status),
  })

export interface Answer {
  label: string
  value: string | number
}

/** The answers of the application in their order. */
export const answersOf = ({ apply_data }: PromoterApplication): Answer[] =>
  Object.entries(apply_data ?? {}).map(([label, value]) => ({ label, value: value as string | number }))

/**
 * An unanswered question keeps its row, with an empty text in place of a value.
 */
export const answerRows = (answers: Answer[]): InfoRow[] =>
  answers.map(({ label, value }) => ({ label: `${label}：`, value, empty: '' }))

/**
 * `||` rather than `??`, so an empty nickname also gives way to the real name.
 */
export const applicantName = ({ nickname, realname }: PromoterApplication) => nickname || realname || '-'

export function applicationRows(one: PromoterApplication): RowList {
  // Counts only where `is_root` isn't set: such a record shows "-" as its state, whatever its
  // status.
  const waits = is(one.status, promoterStatus.waiting)
  return [
    { label: '分销等级：', value: one.agent_level_name, empty: '-' },
    { label: '订单：', value: one.buy_count },
    { label: '消费金额：', value: one.buy_money },
    { label: '注册时间：', value: one.member_create_time, empty: '-' },
    { label: '申请时间：', value: one.apply_time, empty: '-' },
    { label: '申请状态：', value: isOne(one.is_root) ? '-' : waits ? '待审核' : '已拒绝' },
    is(one.status, promoterStatus.refused) && {
      label: '拒绝原因：',
      value: one.refuse_cause,
      tone: 'danger',
      empty: '',
    },
  ]
}
