import { openCamera } from './camera'
import type { Camera } from './camera'
import { unlessGivenUp } from './http'
import { shell } from './shell'
import type { Filming, LiveEvents, Side } from './shell'
import { turns } from './turns'

/** What the phone tells of a stream. */
export const pusherCode = { badAddress: -1307, noCamera: 10001, noMicrophone: 10002 } as const

const warn = (error: unknown) => console.warn('live', error)

/**
 * Shows the camera to the person who holds the phone, and sends its picture to a live room. Only a phone package sends;
 * a browser shows. Two steps that open a camera at once would leave one running.
 */
export function createPusher(video: () => HTMLVideoElement | null, events: LiveEvents) {
  const { live } = shell
  const withPhone = turns(5000)
  // a person may take their time to allow the camera
  const withVideo = turns()
  let side: Side = 'front'
  let camera: Camera | undefined
  let sending = false
  /** the person is to see the camera: the latest wish holds, whatever was still under way */
  let shown = false
  let wanted: Filming | undefined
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

  const settle = () =>
    (live?.preview ? withPhone(() => live.preview!(shown)) : withVideo(() => (shown ? open() : release()))).catch(warn)

  function show(on = true) {
    shown = on
    return settle()
  }

  const end = () =>
    withPhone(async () => {
      if (!sending) return
      sending = false
      await live?.stop()
    }).catch(warn)

  return {
    show,
    start: (url: string, how: Filming) =>
      unlessGivenUp(
        withPhone(async () => {
          if (closed || !live) throw new Error('nothing here sends a picture')
          // also one that comes about too late is ended again
          sending = true
          await live.start(url, how)
        }, 20000),
      ),
    /** Ends the sending; from then on the camera is shown, or rests. */
    async stop(showOn = true) {
      shown = showOn
      await end()
      void settle()
    },
    change(how: Filming) {
      wanted = how
      return withPhone(async () => {
        if (how === wanted) await live?.change(how)
      })
    },
    async turn(to: Side) {
      await withPhone(async () => live?.turn(to))
      side = to
      if (live?.preview) return
      await withVideo(release)
      await settle()
    },
    torch: (on: boolean) =>
      withPhone(async () => {
        if (live) return live.torch(on)
        if (!camera?.torch) throw new Error('the camera has no light')
        await camera.torch(on)
      }),
    close() {
      closed = true
      void end()
      void show(false)
    },
  }
}

/** Whether the phone knows of a refusal; a browser tells it when its camera is opened. */
export const isFilmingRefused = async () => !!(await shell.live?.isRefused())

/** Where a refusal can be taken back; a browser has no such page. */
export const openPermissionSettings = async () => shell.permissions?.openSettings()
