import type { SharedPage } from '../src/platform/share'
import type { LiveEvents, NearbyDevice, PushMessage, Shell } from '../src/platform/shell'

/**
 * A simulated phone: it fills the services that only a phone package has. Tests and the demo page drive it through
 * `window.phone`.
 */
const held = new Set<string>()

/** A scale that is found, and tells what lies on it once it is asked to. */
export const demoScale: NearbyDevice = { deviceId: 'scale-1', name: '演示电子秤' }

/** People weigh one thing after the other; a test says itself what lies on the scale. */
const weights = ['0.520kg', '1.050kg', '0.985kg', '2.130kg']
let weighing: ReturnType<typeof setInterval> | undefined
function weighOn() {
  clearInterval(weighing)
  let at = 0
  if (!navigator.webdriver) weighing = setInterval(() => scale.weigh(`ST,NT,+  ${weights[at++ % 4]}\r\n`), 4000)
}

/** The phone's Bluetooth: a test says what happens to it. */
interface Bluetooth {
  on: boolean
  nearby: NearbyDevice[]
  /** takes no connection */
  busy: boolean
  found: (device: NearbyDevice) => void
  linked: (state: { deviceId: string; connected: boolean }) => void
  weigh: (frame: string, deviceId?: string) => void
}
const quiet = () => {}
const scale: Bluetooth = { on: true, nearby: [demoScale], busy: false, found: quiet, linked: quiet, weigh: quiet }

/** A stream that is sent is as fast as people know it; a test says itself what the phone tells of it. */
let speeds: ReturnType<typeof setInterval> | undefined
function streamOn() {
  clearInterval(speeds)
  if (!navigator.webdriver) speeds = setInterval(() => phone.live.onSpeed(1100 + Math.round(Math.random() * 300)), 2000)
}

export const phone = {
  scale,
  live: { onSpeed: quiet, onState: quiet, onError: quiet } as LiveEvents,
  /** how the person answers the next permission dialogs */
  permission: 'granted' as 'granted' | 'deniedPresent' | 'deniedAlways',
  unionid: 'union-1',
  nickName: '微信用户',
  /** at the app's icon */
  badge: 0,
  /** the person taps a notification */
  tapNotification: undefined as ((payload: unknown) => void) | undefined,
  /** a message arrives while the app is in front */
  receive: undefined as ((message: PushMessage) => void) | undefined,
  /** what the page on screen offers to the share menu */
  sharedPage: (): SharedPage | undefined => undefined,
  /** what the app had the phone do, oldest first */
  done: [] as [service: string, what: unknown][],
}

const does =
  (service: string) =>
  async (what: unknown): Promise<void> =>
    void phone.done.push([service, what])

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
  onShareMenu: answer => (phone.sharedPage = answer),
  dial: does('dial'),
  saveImage: does('saveImage'),
  maps: { open: does('openMap') },
  wechat: {
    login: async () => ({ unionid: phone.unionid, openid: `open-${phone.unionid}` }),
    userInfo: async () => ({ nickName: phone.nickName, avatarUrl: '/attachment/demo/face-1.svg' }),
    share: does('share'),
    launchMiniProgram: does('miniProgram'),
  },
  bluetooth: {
    onFound: listener => (scale.found = listener),
    onConnection: listener => (scale.linked = listener),
    onValue: listener => (scale.weigh = (text, deviceId = demoScale.deviceId) => listener(text, deviceId)),
    notify: async () => weighOn(),
    async open() {
      if (!scale.on) throw new Error('bluetooth is off')
    },
    async discover() {
      setTimeout(() => scale.nearby.forEach(device => scale.found(device)), 300)
      return {}
    },
    stop: async () => {},
    async connect({ deviceId }) {
      await new Promise(resolve => setTimeout(resolve, 300))
      if (scale.busy) throw new Error('connection failed')
      scale.linked({ deviceId, connected: true })
    },
    async disconnect(deviceId) {
      clearInterval(weighing)
      scale.linked({ deviceId, connected: false })
    },
  },
  live: {
    listen: events => void (phone.live = events),
    isRefused: async () => phone.permission === 'deniedAlways',
    async start(url) {
      phone.done.push(['startLive', url])
      streamOn()
    },
    async stop() {
      phone.done.push(['stopLive', ''])
      clearInterval(speeds)
    },
    change: does('changeLive'),
    turn: does('turnCamera'),
    torch: does('torch'),
  },
  push: {
    id: 'demo-push',
    enable: () => {},
    clientInfo: async () => ({ id: 'demo-push', clientid: 'device-1' }),
    onClick: listener => (phone.tapNotification = listener),
    onReceive: listener => (phone.receive = listener),
    createLocal: does('notification'),
  },
  badge: { get: () => phone.badge, set: count => (phone.badge = count) },
  update: { download: async url => ({ statusCode: 200, file: url }), install: does('install') },
  apple: { login: async () => {}, userInfo: async () => ({ openId: 'apple-1', fullName: '林晓' }) },
}

declare global {
  interface Window {
    phone: typeof phone
  }
}

window.phone = phone
window.shell = { ...shell, ...window.shell }
