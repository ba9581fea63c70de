import { onPageShow } from '@/platform/pages'

let saves = 0

/** A goods was saved on a page above the list. */
export const goodsSaved = () => saves++

/** Renews a list when it comes back on screen after a goods was saved; any other return leaves it alone. */
export function onGoodsSaved(renew: () => void) {
  let seen = saves
  onPageShow(() => {
    if (seen === saves) return
    seen = saves
    renew()
  })
}
