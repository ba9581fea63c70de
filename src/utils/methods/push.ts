import { toast } from '@/platform/feedback'
import { shell } from '@/platform/shell'
import { getGlobalStore } from '@/store'

/** The number at the app's icon. Only iOS tells the present one. */
export function setBadgeNumber(operation: 'change' | 'add' | 'minus', number = 0) {
  try {
    const present = shell.platform === 'ios' ? (shell.badge?.get() ?? 0) : 0
    const next = { change: number, add: present + 1, minus: present - 1 }[operation]
    shell.badge?.set(Math.max(next, 0))
  } catch (error) {
    console.error('set badge err', error)
  }
}

const load = () => import('./notifications')
let listening = false

/**
 * Notifications are for whoever is signed in on a phone: nobody else loads what follows them. The phone is heard at
 * once, as it may tell only at the start which notification has opened the app.
 */
export async function initPush() {
  const store = getGlobalStore()
  store.isPushOk = true
  const { push } = shell
  if (!push) return
  if (!listening) {
    const tellFailure = () => toast({ title: '页面加载失败，请检查网络后重试' })
    push.onClick(payload => void load().then(({ openNotification }) => openNotification(payload), tellFailure))
    push.onReceive(message => void load().then(({ announce }) => announce(push, message), console.error))
  }
  listening = true
  try {
    const { setPushToken } = await load()
    await setPushToken(push)
  } catch (error) {
    console.error('push client info get error:', error)
    // the next show of the app tries again
    store.isPushOk = false
  }
}
