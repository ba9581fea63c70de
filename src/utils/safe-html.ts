import purify from 'dompurify'

/**
 * Left out beside scripts: what sends something, what styles the whole page, and attributes that reach elements
 * outside the text, by their id or over the page.
 */
const limits = {
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog'],
  FORBID_ATTR: ['id', 'for', 'popover', 'popovertarget', 'popovertargetaction', 'command', 'commandfor'],
  ADD_ATTR: ['target'],
}

/** The name of a picture would stand in place of one of the window's own fields; those of maps and anchors reach nothing. */
purify.addHook('uponSanitizeAttribute', (element, attribute) => {
  if (attribute.attrName === 'name' && !/^(map|a)$/i.test(element.nodeName)) attribute.keepAttr = false
})

/** HTML without whatever could run, send something or change the page around it. */
export const safeHtml = (html: string): string => purify.sanitize(html, limits)

/** The same for a text that is stored: embedded players stay, which only the customers' pages load. */
export function storedHtml(html: string): string {
  const players = {
    ADD_TAGS: ['iframe'],
    ADD_ATTR: [...limits.ADD_ATTR, 'allowfullscreen', 'frameborder', 'scrolling'],
  }
  const root = document.createElement('template')
  root.innerHTML = purify.sanitize(html, { ...limits, ...players })
  const foreign = /^(https?:)?\/\//i
  for (const player of root.content.querySelectorAll('iframe'))
    if (!foreign.test(player.getAttribute('src') ?? '')) player.remove()
  return root.innerHTML
}
