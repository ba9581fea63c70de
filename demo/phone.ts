import type { Shell } from '../src/platform/shell'

/**
 * A simulated phone: it fills the services that only a phone package has. Tests and the demo page drive it through
 * `window.phone`.
 */
const held = new Set<string>()

export const phone = {
  /** how the person answers the next permission dialogs */
  permission: 'granted' as 'granted' | 'deniedPresent' | 'deniedAlways',
  unionid: 'union-1',
}

const shell: Partial<Shell> = {
  platform: 'android',
  vendor: 'Demo',
  permissions: {
    held: async name => held.has(name),
    async request(name) {
      const answer = { granted: [] as string[], deniedPresent: [] as string[], deniedAlways: [] as string[] }
      answer[phone.permission].push(name)
      if (phone.permission === 'granted') held.add(name)
      return answer
    },
    openSettings: async () => {},
  },
  wechat: { login: async () => ({ unionid: phone.unionid, openid: `open-${phone.unionid}` }) },
  apple: { login: async () => {}, userInfo: async () => ({ openId: 'apple-1', fullName: '林晓' }) },
}

declare global {
  interface Window {
    phone: typeof phone
  }
}

window.phone = phone
window.shell = { ...shell, ...window.shell }
