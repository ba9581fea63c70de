import { shell } from './shell'

let wanted = false
let lock: WakeLockSentinel | undefined

/** The browser lets go of the screen whenever the app is hidden. */
async function hold() {
  if (!wanted || document.hidden || (lock && !lock.released)) return
  try {
    lock = await navigator.wakeLock?.request('screen')
    if (!wanted) await lock?.release()
  } catch (error) {
    console.warn('wake lock', error)
  }
}

/** Keeps the screen on, or leaves it to the device again. A device that can't do it turns it off as ever. */
export async function keepScreenOn(on = true) {
  if (shell.keepScreenOn) return shell.keepScreenOn(on)
  wanted = on
  document.removeEventListener('visibilitychange', hold)
  if (on) {
    document.addEventListener('visibilitychange', hold)
    await hold()
  } else {
    await lock?.release()
  }
}
