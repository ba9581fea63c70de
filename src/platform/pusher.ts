import { openCamera } from './camera'
import type { Camera } from './camera'
import { shell } from './shell'
import type { Filming, LiveEvents, Side } from './shell'

/** What the phone tells of a stream. */
export const pusherCode = { badAddress: -1307, noCamera: 10001, noMicrophone: 10002 } as const

/** Steps that take turns, whatever becomes of each. */
function turns() {
  let last: Promise<unknown> = Promise.resolve()
  return <T>(step: () => Promise<T>): Promise<T> => {
    const turn = last.then(step)
    last = turn.catch(() => {})
    return turn
  }
}

/** A phone that doesn't answer holds nobody up. */
function inTime(ms: number, step: Promise<void>) {
  const limit = new Promise<never>((_, reject) => setTimeout(reject, ms, new Error('timeout')))
  return Promise.race([step, limit])
}

/**
 * Shows the camera to the person who holds the phone, and sends its picture to a live room. Only a phone package sends;
 * a browser shows. Two steps that open a camera at once would leave one running.
 */
export function createPusher(video: () => HTMLVideoElement | null, events: LiveEvents) {
  const { live } = shell
  const withPhone = turns()
  const withVideo = turns()
  let side: Side = 'front'
  let camera: Camera | undefined
  let sending = false
  let closed = false
  live?.listen(events)

  async function open() {
    const element = video()
    if (closed || !element) return
    // a phone stops the picture while another app is in front
    if (camera?.isOn()) return void element.play().catch(() => {})
    try {
      camera = await openCamera(element, side)
    } catch (error) {
      console.warn('camera', error)
      // one that is missing is no refusal
      if ((error as Error).name === 'NotAllowedError') events.onError(pusherCode.noCamera)
    }
  }

  async function release() {
    camera?.stop()
    camera = undefined
  }

  const show = () => (live?.preview ? withPhone(() => live.preview!(true)) : withVideo(open))
  const hide = () => (live?.preview ? withPhone(() => live.preview!(false)) : withVideo(release))

  async function end() {
    if (sending && live) await inTime(5000, live.stop()).catch((error: unknown) => console.warn('live', error))
    sending = false
  }

  return {
    show,
    start: (url: string, how: Filming) =>
      withPhone(async () => {
        if (closed || !live) throw new Error('nothing here sends a picture')
        // also one that comes about too late is ended again
        sending = true
        await inTime(20000, live.start(url, how))
      }),
    /** Ends the sending; from then on the camera is shown, or rests. */
    async stop(showOn = true) {
      await withPhone(end)
      void (showOn ? show() : hide())
    },
    change: (how: Filming) => withPhone(async () => live?.change(how)),
    async turn(to: Side) {
      await withPhone(async () => live?.turn(to))
      side = to
      if (live?.preview) return
      await withVideo(release)
      await show()
    },
    torch: (on: boolean) =>
      withPhone(async () => {
        if (live) return live.torch(on)
        if (!camera?.torch) throw new Error('the camera has no light')
        await camera.torch(on)
      }),
    close() {
      closed = true
      void withPhone(end)
      void hide()
    },
  }
}

/** Whether the phone knows of a refusal; a browser tells it when its camera is opened. */
export const isFilmingRefused = async () => !!(await shell.live?.isRefused())

/** Where a refusal can be taken back; a browser has no such page. */
export const openPermissionSettings = async () => shell.permissions?.openSettings()
