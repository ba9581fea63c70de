/**
 * An iPhone enlarges the page at a tap into a field with small text, and leaves it so. With this limit it doesn't, and
 * two fingers still do; other phones would forbid them too.
 */
export function keepSize() {
  if (!CSS.supports('-webkit-touch-callout', 'none')) return
  document.querySelector<HTMLMetaElement>('meta[name=viewport]')!.content += ', maximum-scale=1'
}

/** Safari shows what is pressed only on a page that listens for touches. */
export function showPressed() {
  document.addEventListener('touchstart', () => {}, { passive: true })
}
