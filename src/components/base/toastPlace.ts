import type { StyleValue } from 'vue'

/** What stays at the end of the page on screen: its buttons, its menu or a keypad. */
const pageFoot = () =>
  document
    .elementsFromPoint(innerWidth / 2, innerHeight - 2)
    .find(one => one.matches('.page *') && (one.matches('footer') || getComputedStyle(one).position === 'sticky'))

/** The field that is typed into. */
const typedField = () => (document.activeElement?.matches('input, textarea') ? [document.activeElement] : [])

/** What is to be seen meanwhile: that field, and the page's own buttons. */
function inUse(): DOMRect[] {
  return [...typedField(), ...document.querySelectorAll('.kx-btn:not(.small, article *, [inert] *)')].map(one =>
    one.getBoundingClientRect(),
  )
}

/**
 * Where a toast stands: below what it is about, above the page's own end. With a sheet or the keyboard open, or about to
 * be, it stands above them, clear of what is in use there.
 */
export function toastPlace(covered: boolean): StyleValue {
  const unit = parseFloat(getComputedStyle(document.documentElement).fontSize)
  const used = inUse()
  const isFree = (top: number) => used.every(one => !one.height || one.bottom < top || one.top > top + unit)

  const foot = pageFoot()?.getBoundingClientRect().height ?? 0
  const bottom = Math.max(2.4 * unit, foot + 0.24 * unit)
  if (!covered && !typedField().length && isFree(innerHeight - bottom - unit)) return { bottom: `${bottom}px` }
  const places = [0.27, 0.36, 0.18, 0.1].map(part => part * innerHeight)
  return { top: `${places.find(isFree) ?? places.at(-1)}px` }
}
