import type { HttpCall, HttpReply } from './http'
import type { Place } from './places'
import type { SharedPage } from './share'

/**
 * What only a phone package supplies. It sets `window.shell` before the app starts; in a plain browser the
 * optional services are absent, and each caller shows the failure of a service that the device lacks.
 */
export interface Shell {
  /** the device platform as the server knows it */
  platform: 'android' | 'ios' | 'web'
  /** the installed package's version name */
  version: string
  /** device vendor, for the registration of push messages */
  vendor?: string
  /** height of the phone's status bar in CSS pixels */
  statusBarHeight: number
  /** leaves the privacy consent of the first launch to the app, and closes it when the person refuses */
  consent?: { quit: () => void }
  /** for a package that calls the platform's server from outside a browser page */
  http?: (call: HttpCall) => Promise<HttpReply>
  permissions?: Permissions
  /** the phone's own scanner: the code's text, or nothing when the person closed it */
  scan?: () => Promise<string | undefined>
  /** places a phone call; a browser hands the number to the phone itself */
  dial?: (number: string) => Promise<void>
  /** puts a picture into the phone's album */
  saveImage?: (picture: Blob) => Promise<void>
  /** keeps the screen on, or leaves it to the phone again; a browser has its own way */
  keepScreenOn?: (on: boolean) => Promise<void>
  maps?: Maps
  /** the phone's share menu asks the app what the page on screen offers */
  onShareMenu?: (answer: () => SharedPage | undefined) => void
  wechat?: WeChat
  apple?: Apple
  bluetooth?: Bluetooth
  live?: Live
  push?: Push
  badge?: Badge
  update?: PackageUpdate
}

/** Android's runtime permissions. The phone answers "held" for one that its system no longer knows. */
export interface Permissions {
  held(name: string): Promise<boolean>
  request(name: string): Promise<{ granted: string[]; deniedPresent: string[]; deniedAlways: string[] }>
  openSettings(): Promise<void>
}

export interface Maps {
  open(place: Place): Promise<void>
  /**
   * The phone's own view to choose a place, if it has one. It begins at the position of `start`, or else with a search
   * for its name, and answers nothing when the person leaves without a place.
   */
  choose?(start: Partial<Place>): Promise<Place | undefined>
}

export interface WeChat {
  login(): Promise<{ unionid: string; openid: string }>
  /** of the person whose login came before */
  userInfo(): Promise<{ nickName: string; avatarUrl: string }>
  /** to a chat that the person chooses */
  share(card: ShareCard): Promise<void>
  launchMiniProgram(program: { id: string; path?: string }): Promise<void>
}

export interface ShareCard {
  title: string
  summary?: string
  /** address of the card's picture */
  image: string
  /** the web page that the card opens; without one the picture itself is shared */
  href?: string
}

export interface Apple {
  login(): Promise<void>
  userInfo(): Promise<{ openId: string } & Record<string, unknown>>
}

export interface NearbyDevice {
  deviceId: string
  name: string
}

/** The Bluetooth LE central. Its events are listened to once for the run. */
export interface Bluetooth {
  onFound(listener: (device: NearbyDevice) => void): void
  /** also tells of a connection that broke */
  onConnection(listener: (state: { deviceId: string; connected: boolean }) => void): void
  /** a value as text, one character for each byte, and who sent it */
  onValue(listener: (text: string, deviceId: string) => void): void
  notify(deviceId: string, service: string, characteristic: string): Promise<void>
  /** fails while Bluetooth is off */
  open(): Promise<void>
  /**
   * Answers when the search has begun and before anything is found. `ended` tells that it has ended by itself. For one
   * device `only` nobody is asked anything: where that can't be, the search fails.
   */
  discover(only?: string): Promise<{ ended?: Promise<void> }>
  stop(): Promise<void>
  connect(device: NearbyDevice): Promise<void>
  disconnect(deviceId: string): Promise<void>
}

export type Side = 'front' | 'back'

/** How a live room is filmed. */
export interface Filming {
  resolution: 'SD' | 'HD' | 'FHD'
  /** 0 to 9 */
  beauty: number
  whiteness: number
  microphone: boolean
  /** the audience sees the picture as in a mirror */
  mirrored: boolean
}

export interface LiveEvents {
  /** kb a second that leave the phone */
  onSpeed(speed: number): void
  onState(code: number): void
  onError(code: number): void
}

/** Films with the phone's camera and sends the picture to a live room. */
export interface Live {
  /** a new listener takes over from the one before */
  listen(events: LiveEvents): void
  /** the person has refused the camera or the microphone to the app */
  isRefused(): Promise<boolean>
  /** shows the camera behind the app; where the phone can't, the app shows the browser's */
  preview?(on: boolean): Promise<void>
  /** fails when the picture can't be sent to this address */
  start(url: string, how: Filming): Promise<void>
  stop(): Promise<void>
  change(how: Filming): Promise<void>
  turn(side: Side): Promise<void>
  torch(on: boolean): Promise<void>
}

/** This device as the push service addresses it. */
export interface PushClient {
  /** the push service */
  id: string
  clientid: string
  [field: string]: unknown
}

export interface PushMessage {
  type: string
  title: string
  /** as the server sent it: a record or its JSON text */
  payload: unknown
}

export interface Push {
  /** identifies the push service */
  readonly id: string
  /** takes messages from now on, those sent while the phone was offline too, and leaves showing them to the app */
  enable(): void
  clientInfo(): Promise<PushClient>
  onClick(listener: (payload: unknown) => void): void
  onReceive(listener: (message: PushMessage) => void): void
  /** shows a notification; `cover` replaces the one before */
  createLocal(notification: { title: string; content: string; payload: string; cover: boolean }): void
}

/** The number at the app's icon. */
export interface Badge {
  get(): number
  set(count: number): void
}

/** Replaces the installed package by a newer one. */
export interface PackageUpdate {
  /** answers the HTTP status and the downloaded file; fails when nothing has come within the time limit */
  download(url: string, timeout: number): Promise<{ statusCode: number; file: string }>
  /** installs only a package whose signature belongs to the signer of the installed one, then restarts the app */
  install(file: string): Promise<void>
}

declare global {
  interface Window {
    shell?: Partial<Shell>
  }
}

export const shell: Shell = {
  platform: 'web',
  version: __APP_VERSION__,
  statusBarHeight: 0,
  ...window.shell,
}
