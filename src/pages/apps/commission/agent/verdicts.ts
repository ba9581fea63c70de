import { CommissionAgentStatus, memberAgentChangeStatus, memberAgentDelete } from '@/api/commission'
import type { CommissionAgentRecord } from '@/api/commission'
import type { Reply } from '@/api/endpoint'
import { memberDetail } from '@/api/member-detail'
import type { Action } from '@/components/base/ActionBar.vue'
import { useOnce } from '@/composables/useOnce'
import { is } from '@/utils/flags'

const { approved, refused } = CommissionAgentStatus

type Applicant = Pick<CommissionAgentRecord, 'member_id' | 'nickname' | 'mobile'>

/** The answers to an application. After a lost one the member tells what has become of it. */
export function agentVerdicts({ member_id = '', nickname, mobile }: Applicant): Action[] {
  // the question lies between the cards
  const about = (question: string) => `${question}\n${nickname || mobile || ''}`.trim()
  const judge = (name: string, change: () => Promise<Reply<object>>, made: (status: unknown) => boolean) =>
    useOnce(change, {
      name: () => name,
      about: `会员 ${member_id}`,
      look: () => memberDetail({ id: member_id }),
      made: (_, { data }) => made(data.commission?.status),
    })
  const change = (name: string, status: 1 | -1) =>
    judge(
      name,
      () => memberAgentChangeStatus({ member_id, status }),
      now => is(now, status),
    )
  return [
    {
      text: '删除',
      look: 'danger',
      ask: about('您确定要删除分销商吗?'),
      send: judge(
        '删除',
        () => memberAgentDelete({ member_id }),
        // none at all, or the number 0: the text "0" is an application
        now => (now ?? 0) === 0,
      ),
    },
    { text: '拒绝', look: 'danger', ask: about('您确定要取消审核吗?'), send: change('拒绝', refused) },
    { text: '审核通过', ask: about('您确定要通过审核吗?'), send: change('审核通过', approved) },
  ]
}
