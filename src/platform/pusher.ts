import { openCamera } from './camera'
import type { Camera } from './camera'
import { shell } from './shell'
import type { Filming, LiveEvents, Side } from './shell'

/** What the phone tells of a stream. */
export const pusherCode = { badAddress: -1307, noCamera: 10001, noMicrophone: 10002 } as const

/**
 * Shows the camera to the person who holds the phone, and sends its picture to a live room. Only a phone package sends;
 * a browser shows. The steps take turns: two that open a camera at once would leave one running.
 */
export function createPusher(video: () => HTMLVideoElement | null, events: LiveEvents) {
  const { live } = shell
  let side: Side = 'front'
  let camera: Camera | undefined
  let sending = false
  let closed = false
  let queue: Promise<unknown> = Promise.resolve()
  live?.listen(events)

  function inTurn<T>(step: () => Promise<T>): Promise<T> {
    const turn = queue.then(step)
    queue = turn.catch(() => {})
    return turn
  }

  async function show() {
    if (closed || camera?.isOn()) return
    if (live?.preview) return live.preview(true)
    const element = video()
    if (!element) return
    try {
      camera = await openCamera(element, side)
    } catch (error) {
      console.warn('camera', error)
      // one that is missing is no refusal
      if ((error as Error).name === 'NotAllowedError') events.onError(pusherCode.noCamera)
    }
  }

  async function hide() {
    camera?.stop()
    camera = undefined
    await live?.preview?.(false)
  }

  async function end() {
    if (sending) await live?.stop().catch((error: unknown) => console.warn('live', error))
    sending = false
  }

  return {
    preview: () => inTurn(show),
    start: (url: string, how: Filming) =>
      inTurn(async () => {
        if (closed || !live) throw new Error('nothing here sends a picture')
        await live.start(url, how)
        sending = true
      }),
    /** Ends the sending and shows the camera again, or ends that too. */
    stop: (showOn = true) =>
      inTurn(async () => {
        await end()
        await (showOn ? show() : hide())
      }),
    change: (how: Filming) => inTurn(async () => live?.change(how)),
    turn: (to: Side) =>
      inTurn(async () => {
        await live?.turn(to)
        side = to
        if (!camera) return
        camera.stop()
        await show()
      }),
    torch: (on: boolean) =>
      inTurn(async () => {
        if (live) return live.torch(on)
        if (!camera?.torch) throw new Error('the camera has no light')
        await camera.torch(on)
      }),
    close() {
      closed = true
      return inTurn(async () => {
        await end()
        await hide()
      })
    },
  }
}

/** Whether the phone knows of a refusal; a browser tells it when its camera is opened. */
export const isFilmingRefused = async () => !!(await shell.live?.isRefused())

/** Where a refusal can be taken back; a browser has no such page. */
export const openPermissionSettings = async () => shell.permissions?.openSettings()
