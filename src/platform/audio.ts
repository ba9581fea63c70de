export interface Clip {
  url: string
  /** stands in the system's media controls */
  name: string
}

export interface BackgroundAudioEvents {
  onEnded(): void
  /** the person or the system has stopped the player */
  onStop(): void
  /** 10001 system, 10002 network, 10003 file, 10004 format */
  onError(error: { errCode: number }): void
}

export interface BackgroundAudio {
  /** Plays a clip at once, in place of what was playing. */
  play(clip: Clip): void
}

let element: HTMLAudioElement | undefined

/** A browser may want a tap on the page before the first sound. */
async function start(audio: HTMLAudioElement) {
  try {
    await audio.play()
  } catch (error) {
    if ((error as Error).name !== 'NotAllowedError') return
    window.addEventListener('pointerup', () => audio.paused && !audio.ended && void start(audio), { once: true })
  }
}

/** The app's one player, which goes on in the background. Whoever takes it hears its events from then on. */
export function takeBackgroundAudio({ onEnded, onStop, onError }: BackgroundAudioEvents): BackgroundAudio {
  const audio = (element ??= new Audio())
  audio.onended = onEnded
  audio.onerror = () => {
    const { code = 0 } = audio.error ?? {}
    onError({ errCode: { 2: 10002, 3: 10004, 4: 10003 }[code] ?? 10001 })
  }
  // A phone call holds the player for a while: what is asked for within a second would only be paused again.
  audio.onpause = () => setTimeout(() => audio.paused && !audio.ended && !audio.error && onStop(), 1000)

  return {
    play({ url, name }) {
      if (!url) return
      audio.src = url
      if ('mediaSession' in navigator) navigator.mediaSession.metadata = new MediaMetadata({ title: name })
      void start(audio)
    },
  }
}

/** Plays a short sound once. A device that can't or may not play it now goes without. */
export function playSound(url: string) {
  if (url) new Audio(url).play().catch(() => {})
}

/** A code has been read. */
export const ding = '/static/voices/ding.mp3'

/** A player for the clips of one page. */
export function createPlayer(onEnded: () => void) {
  const audio = new Audio()
  audio.onended = audio.onerror = onEnded
  return {
    play(url: string) {
      audio.src = url
      void start(audio)
    },
    stop: () => audio.pause(),
  }
}
