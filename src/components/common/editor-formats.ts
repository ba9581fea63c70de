import type { Formats } from './tools'

const blocks = 'p, h1, h2, h3, h4, h5, h6, li, div, section, blockquote, td, th, pre'
const commands: Record<string, string> = {
  bold: 'bold',
  italic: 'italic',
  underline: 'underline',
  strike: 'strikeThrough',
  sub: 'subscript',
  super: 'superscript',
  ordered: 'insertOrderedList',
  bullet: 'insertUnorderedList',
  unchecked: 'insertUnorderedList',
}

/** A command of the browser's own. The standards call them outdated, and every browser has them. */
export function run(command: string, value?: string, styled = false) {
  document.execCommand('styleWithCSS', false, String(styled))
  document.execCommand(command, false, value)
}

const isOn = (name: string) => document.queryCommandState(commands[name]!) || undefined

type Styled = 'textAlign' | 'paddingLeft' | 'direction' | 'width' | 'height' | 'fontSize'

export function setStyle(element: HTMLElement, name: Styled, value: string) {
  element.style[name] = value
  if (!element.getAttribute('style')) element.removeAttribute('style')
}

/** "rgb(18, 161, 80)" as "#12A150". */
function hex(color: string) {
  const parts = /^rgb\((\d+), (\d+), (\d+)\)$/.exec(color)?.slice(1)
  return parts ? `#${parts.map(part => Number(part).toString(16).padStart(2, '0')).join('')}`.toUpperCase() : color
}

/** Moves parts of the text about, and leaves the same letters selected. */
export function moving(move: () => void) {
  const { anchorNode, anchorOffset, focusNode, focusOffset } = getSelection()!
  move()
  if (anchorNode?.isConnected && focusNode?.isConnected)
    getSelection()!.setBaseAndExtent(anchorNode, anchorOffset, focusNode, focusOffset)
}

/** The innermost blocks of the selection. */
function linesOf(root: HTMLElement): HTMLElement[] {
  const range = getSelection()!.getRangeAt(0)
  const found = () =>
    [...root.querySelectorAll<HTMLElement>(blocks)].filter(
      block => range.intersectsNode(block) && !block.querySelector(blocks),
    )
  if (!found().length) run('formatBlock', 'p')
  return found()
}

/** Makes a line a heading, with the alignment and whatever else it has. */
function renamed(line: HTMLElement, name: string) {
  if (!/^(p|h\d)$/i.test(line.tagName)) return run('formatBlock', name)
  const heading = document.createElement(name)
  for (const { name, value } of line.attributes) heading.setAttribute(name, value)
  moving(() => {
    heading.append(...line.childNodes)
    line.replaceWith(heading)
  })
}

function indent(line: HTMLElement, steps: number) {
  if (line.localName === 'li') return run(steps > 0 ? 'indent' : 'outdent')
  const wide = (parseFloat(line.style.paddingLeft) || 0) + 2 * steps
  setStyle(line, 'paddingLeft', wide > 0 ? `${wide}em` : '')
}

function align(line: HTMLElement, value: string) {
  setStyle(line, 'textAlign', value)
  // the text around it is aligned otherwise
  if (!value && !/^(start|left)$/.test(getComputedStyle(line).textAlign)) line.style.textAlign = 'left'
}

/** The browser knows seven sizes only: the largest marks what is to have the size that was chosen last. */
let size = ''

export function applySize(root: HTMLElement) {
  if (!size) return
  for (const piece of root.querySelectorAll<HTMLElement>('[style*="xxx-large"]')) piece.style.fontSize = size
}

const lineFormats: Record<string, (line: HTMLElement, value: string) => void> = {
  align,
  direction: (line, value) => setStyle(line, 'direction', value),
  header: (line, value) => renamed(line, `h${value}`),
  indent: (line, value) => indent(line, Number(value)),
}

function makeList(root: HTMLElement, kind: string) {
  run(commands[kind]!)
  // some browsers put a list into the paragraph that it was made of
  for (const list of root.querySelectorAll('p > ul, p > ol'))
    moving(() => list.parentElement!.replaceWith(...list.parentElement!.childNodes))
  for (const line of linesOf(root)) if (kind === 'unchecked' && line.localName === 'li') line.dataset.list = kind
}

/** Sets a format of the selection in the text. Marks and lists go on and off by themselves. */
export function applyFormat(root: HTMLElement, name: string, value: unknown) {
  const text = value ? String(value) : ''
  const command = commands[name === 'script' ? text : name]
  if (command) return run(command)
  if (name === 'list') return makeList(root, text)
  if (name === 'color') return run('foreColor', text, true)
  if (name === 'background') return run('hiliteColor', text || 'transparent', true)
  if (name !== 'size') return linesOf(root).forEach(line => lineFormats[name]?.(line, text))
  size = text
  run('fontSize', '7', true)
  applySize(root)
}

export function formatsAt(root: HTMLElement, node: Node): Formats {
  const at = node instanceof Element ? node : node.parentElement!
  const line = at.closest<HTMLElement>(blocks) ?? root
  const { textAlign, direction } = getComputedStyle(line)
  const own = (name: 'color' | 'backgroundColor') => {
    for (let one = at as HTMLElement; one !== root && root.contains(one); one = one.parentElement!)
      if (one.style[name]) return hex(one.style[name])
  }
  const list = at.closest<HTMLElement>('li')
  return {
    ...Object.fromEntries(['bold', 'italic', 'underline', 'strike'].map(name => [name, isOn(name)])),
    script: isOn('sub') ? 'sub' : isOn('super') && 'super',
    list: list && (list.dataset.list ?? (list.parentElement!.localName === 'ol' ? 'ordered' : 'bullet')),
    header: Number(/^h(\d)$/i.exec(line.tagName)?.[1]) || undefined,
    align: textAlign === 'start' ? 'left' : textAlign,
    direction: direction === 'rtl' ? direction : undefined,
    color: own('color'),
    background: own('backgroundColor'),
  }
}
