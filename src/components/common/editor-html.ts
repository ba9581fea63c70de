import { storedHtml } from '@/utils/safe-html'

export function contentOf(html: string): DocumentFragment {
  return Object.assign(document.createElement('template'), { innerHTML: storedHtml(html) }).content
}

export function htmlOf(content: Node): string {
  const root = document.createElement('template')
  root.content.append(content)
  return root.innerHTML
}

/** A text to edit. Embedded players aren't loaded meanwhile: a mark stands in the place of each. */
export function editable(html: string): DocumentFragment {
  const content = contentOf(html)
  for (const player of content.querySelectorAll('iframe')) {
    const mark = Object.assign(document.createElement('span'), { textContent: '▶ 视频', contentEditable: 'false' })
    mark.dataset.player = player.outerHTML
    player.replaceWith(mark)
  }
  return content
}

/** The edited text as it is stored. */
export function edited(content: DocumentFragment): string {
  for (const mark of content.querySelectorAll<HTMLElement>('[data-player]'))
    mark.replaceWith(contentOf(mark.dataset.player!))
  return storedHtml(htmlOf(content))
}

const pastedStyles = [
  ...['color', 'background-color', 'font-size', 'font-weight', 'font-style', 'text-decoration-line', 'text-align'],
  ...['line-height', 'text-indent', 'vertical-align', 'width', 'max-width', 'border', 'padding'],
]
const layout = /^(class|role|(data|aria)-.*)$/
/** Other pictures lie on the device that they were copied on. */
const onTheWeb = /^(https?:)?\/\//i

/** What comes from another page: its text, pictures and plain formats, without its layout. */
export function pasted(html: string): string {
  const content = contentOf(html)
  for (const element of content.querySelectorAll<HTMLElement>('*')) {
    for (const name of element.getAttributeNames()) if (layout.test(name)) element.removeAttribute(name)
    if (element.localName === 'img' && !onTheWeb.test(element.getAttribute('src') ?? '')) element.remove()
    if (!element.hasAttribute('style')) continue
    const styles = pastedStyles.map(name => [name, element.style.getPropertyValue(name)] as const)
    element.removeAttribute('style')
    for (const [name, value] of styles) if (value) element.style.setProperty(name, value)
  }
  return htmlOf(content)
}
