export interface Camera {
  /** absent where the camera has no light */
  torch?: (on: boolean) => Promise<void>
  /** the phone may take it away, for another app for example */
  isOn(): boolean
  stop(): void
}

/** The light is not part of the standard types. */
type Light = { torch?: boolean }

/** Shows the camera at the phone's back or front in a video element. Fails with the browser's reason. */
export async function openCamera(video: HTMLVideoElement, side: 'back' | 'front' = 'back'): Promise<Camera> {
  if (!navigator.mediaDevices) throw new DOMException('no camera on an insecure page', 'NotFoundError')
  const stream = await navigator.mediaDevices.getUserMedia({
    audio: false,
    video: { facingMode: side === 'back' ? 'environment' : 'user', width: { ideal: 1280 }, height: { ideal: 720 } },
  })
  const track = stream.getVideoTracks()[0]!
  const stop = () => track.stop()
  try {
    video.srcObject = stream
    await video.play()
  } catch (error) {
    stop()
    throw error
  }
  const { torch } = (track.getCapabilities?.() ?? {}) as Light
  return {
    torch: torch ? on => track.applyConstraints({ advanced: [{ torch: on } as MediaTrackConstraintSet] }) : undefined,
    isOn: () => track.readyState === 'live',
    stop,
  }
}
