/**
 * Safari keeps the system's text size from a page's styles, but draws one font in it: 17 px unless somebody wants it
 * larger or smaller.
 */
export function readTextSize() {
  if (!CSS.supports('font', '-apple-system-body')) return
  const sample = document.createElement('span')
  sample.style.font = '-apple-system-body'
  document.body.append(sample)
  const size = parseFloat(getComputedStyle(sample).fontSize)
  sample.remove()
  document.documentElement.style.setProperty('--system-text', String(size / 17))
}
