/**
 * What lies above a page (sheets, pickers, dialogs) in the order of opening: the back key closes the top one
 * before it leaves the page, and Escape does so too. An overlay of a page that is covered by another one does not count.
 */
interface Overlay {
  close: () => void
  shown: () => boolean
}

const overlays: Overlay[] = []

export function addOverlay(close: () => void, shown = () => true): () => void {
  const overlay = { close, shown }
  overlays.push(overlay)
  return () => {
    const at = overlays.indexOf(overlay)
    if (at >= 0) overlays.splice(at, 1)
  }
}

export function closeTopOverlay(): boolean {
  const top = overlays.findLast(overlay => overlay.shown())
  top?.close()
  return !!top
}

addEventListener('keydown', ({ key, isComposing }) => {
  if (key === 'Escape' && !isComposing) closeTopOverlay()
})
