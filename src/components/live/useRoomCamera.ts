import { onScopeDispose, ref, watch } from 'vue'
import type { ShallowRef } from 'vue'
import { createPusher, isFilmingRefused, openPermissionSettings, pusherCode } from '@/platform/pusher'
import { showToast } from '@/utils/feedback'
import { filmingOf } from './room'
import type { LiveRoom } from './room'

/** What the control bar changes: a value of the room, or a switch that turns to its other side. */
export type Control = 'beauty' | 'whiteness' | 'mode' | 'speed' | 'enableMic' | 'torch' | 'device' | 'remoteMirror'

/** The camera of a live room, filming as the room says. */
export function useRoomCamera(
  room: LiveRoom,
  video: Readonly<ShallowRef<HTMLVideoElement | null>>,
  onBroken: () => void,
) {
  const refused = ref(false)
  /** the stream has broken off, and nothing has left the phone since */
  const broken = ref(false)
  const pusher = createPusher(() => video.value, {
    onSpeed(speed) {
      room.netSpeed = speed
      if (speed > 0) broken.value = false
    },
    onState(code) {
      if (code !== pusherCode.badAddress) return
      broken.value = true
      showToast('推流地址异常，请检查后重试')
      onBroken()
    },
    onError(code) {
      if (code === pusherCode.noCamera || code === pusherCode.noMicrophone) refused.value = true
    },
  })
  onScopeDispose(pusher.close)

  watch(
    () => filmingOf(room),
    (how, before) => {
      if (JSON.stringify(how) !== JSON.stringify(before)) pusher.change(how).catch(console.warn)
    },
  )

  /** Shows the camera, unless the person has refused it. */
  async function show() {
    refused.value = false
    if (await isFilmingRefused()) refused.value = true
    await pusher.show()
  }

  /** What the phone can't do stays as it is. */
  async function control(key: Control, value?: number) {
    if (key === 'beauty' || key === 'whiteness' || key === 'mode') room[key] = value ?? room[key]
    else if (key === 'device') {
      const side = room.device === 'front' ? 'back' : 'front'
      const turned = await pusher.turn(side).then(
        () => true,
        () => false,
      )
      if (turned) Object.assign(room, { device: side, remoteMirror: side === 'front', torch: false })
    } else if (key === 'torch') {
      const on = !room.torch
      await pusher.torch(on).then(
        () => (room.torch = on),
        () => {},
      )
    } else room[key] = !room[key]
  }

  return {
    refused,
    broken,
    show,
    control,
    start() {
      broken.value = false
      return pusher.start(room.push_url, filmingOf(room))
    },
    stop: pusher.stop,
    /** Leads to the phone's settings; a browser asks again. */
    async askAgain() {
      await openPermissionSettings()
      await show()
    },
  }
}
