import { shallowRef } from 'vue'
import { addOverlay } from './overlays'

export type MediaKind = 'image' | 'video'

export interface MediaItem {
  url: string
  type?: MediaKind
}

/** The pictures and videos that fill the screen, and the one to begin with. */
export const preview = shallowRef<{ items: MediaItem[]; current: number; close: () => void }>()

export function previewMedia(items: MediaItem[], current = 0) {
  preview.value?.close()
  const close = () => {
    removeOverlay()
    preview.value = undefined
  }
  const removeOverlay = addOverlay(close)
  preview.value = { items, current, close }
}
