import { forgetVerifyCode, initForget } from '@/api/account'
import type { RecoveryRecord } from '@/api/account'
import { useAction } from '@/composables/useAction'
import { useDetail } from '@/composables/useDetail'
import { getGlobalStore } from '@/store'
import { useRouter } from '@/utils/router'

/** A recovery of the server's, and the step that proves who asks for it. The new-password page sends the proof again. */
export function useRecovery() {
  const router = useRouter()
  const { detail: recovery, failed, reload } = useDetail(initForget, { stay: true })
  const verify = useAction((record: RecoveryRecord) => forgetVerifyCode(record), {
    then: () => router.push('/pages/account/forget/set-new-password'),
  })

  function prove(proof: Pick<RecoveryRecord, 'type' | 'account'> & Partial<RecoveryRecord>) {
    const none = { captcha_code: '', verify_code: '', question: '', answer: '' }
    const record = { session_id: recovery.value!.session_id, ...none, ...proof }
    getGlobalStore().forgetData = record
    return verify.run(record)
  }

  return { recovery, failed, reload, prove, busy: verify.busy }
}
