import { workStatus } from '@/api/customer'
import type { WorkStatus } from '@/api/customer'
import { getGlobalStore } from '@/store'
import { CUSTOMER, customerSocket } from '@/utils/socket/CustomerSocket'
import { askChat } from './commands'

/** The agent's choice of this run; none was made while it is empty. */
export type Choice = 'online' | 'busy' | 'leave'

export const statusOf: Record<Choice, WorkStatus> = {
  online: workStatus.online,
  busy: workStatus.busy,
  leave: workStatus.offline,
}

export function keepStatus(work_status: WorkStatus, manual = true) {
  const store = getGlobalStore()
  store.customerInfo = { ...store.customerInfo, work_status, ...(manual && { manual_work_status: work_status }) }
}

/** Tells the server; the status holds once it has answered. */
export async function sendWorkStatus(status: WorkStatus, syncOffline = false, quiet = false): Promise<boolean> {
  const { clientSessionId: client_session_id } = customerSocket
  const content = { work_status: status, client_session_id, sync_offline: syncOffline ? '1' : '0' }
  const reply = await askChat('set_work_status', content, { quiet })
  if (reply.error === 0) keepStatus(status)
  return reply.error === 0
}

/**
 * The agent's wish, or what happened elsewhere. Who leaves hangs up once the server knows. Without a connection the
 * next login tells the server; a refused wish is dropped.
 */
export async function chooseStatus(choice: Choice, syncOffline = false): Promise<boolean> {
  const store = getGlobalStore()
  const before = store.customerManualClick
  store.customerManualClick = choice
  if (!store.serverConnected) return true
  const isSent = await sendWorkStatus(statusOf[choice], syncOffline)
  if (!isSent && store.serverConnected) store.customerManualClick = before
  else if (choice === 'leave') customerSocket.close(CUSTOMER)
  return isSent
}
