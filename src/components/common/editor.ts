import { applyFormat, applySize, formatsAt, moving, run, setStyle } from './editor-formats'
import { editable, edited, pasted } from './editor-html'
import { createHistory } from './editor-history'

export type Editor = ReturnType<typeof createEditor>

export interface EditorOptions {
  /** pictures that were pasted or dropped */
  onFiles: (files: File[]) => void
  onChange: () => void
  /** the caret has moved, or the formats at it are others */
  onCaret: () => void
}

const visible = 'img, video, audio, table, hr, li, svg, [style*="background"], [data-player]'
const untidy = 'span:is([style*="font-size: inherit"], [style*="font-size: revert"])'
/**
 * Edits a text in its place: whatever nobody touches stays as it came, also what no tool here can make. The text is
 * what `root` holds.
 */
export function createEditor(root: HTMLElement, { onFiles, onChange, onCaret }: EditorOptions) {
  /** the last selection in the text: dialogs and the colour field take the focus away */
  let range = document.createRange()
  /** a line to write on that the text came without */
  let lineAdded = false
  let cameUntidy = false
  /** a tool is at work: its change counts once, at its end */
  let working = false
  const history = createHistory(root)

  const isBlank = () => !root.textContent!.trim() && !root.querySelector(visible)

  function addLine() {
    root.insertAdjacentHTML('beforeend', '<p><br></p>')
    lineAdded = true
  }

  function show(html: string) {
    root.replaceChildren(editable(html))
    lineAdded = false
    cameUntidy = !!root.querySelector(untidy)
    if (isBlank() || root.lastElementChild?.matches('table, hr, video, [data-player]')) addLine()
    range.selectNodeContents(root.lastElementChild ?? root)
    range.collapse()
    root.classList.toggle('blank', isBlank())
    history.start()
  }

  function changed(typing = false) {
    tidy()
    root.classList.toggle('blank', isBlank())
    history.note(typing)
    onChange()
    onCaret()
  }

  /** Gives the text the focus with its last selection. */
  function select() {
    root.focus({ preventScroll: true })
    const selection = getSelection()!
    selection.removeAllRanges()
    selection.addRange(range)
  }

  const readCaret = () => {
    const selection = getSelection()
    if (!selection?.rangeCount || !root.contains(selection.anchorNode)) return
    range = selection.getRangeAt(0)
    onCaret()
  }
  document.addEventListener('selectionchange', readCaret)

  /** Where two lines become one some browsers write down what the app's own styles say. */
  function tidy() {
    if (cameUntidy) return
    for (const piece of root.querySelectorAll<HTMLElement>(untidy)) {
      setStyle(piece, 'fontSize', '')
      if (!piece.attributes.length) moving(() => piece.replaceWith(...piece.childNodes))
    }
  }

  root.contentEditable = 'true'
  document.execCommand('defaultParagraphSeparator', false, 'p')

  root.addEventListener('input', event => {
    if (working) return
    const { isComposing, inputType } = event as InputEvent
    if (!root.firstChild && !isComposing) {
      addLine()
      getSelection()!.collapse(root.firstChild)
    }
    applySize(root)
    changed(inputType === 'insertText' || isComposing)
  })
  root.addEventListener('keydown', event => {
    if (!(event.ctrlKey || event.metaKey) || event.key.toLowerCase() !== 'z') return
    event.preventDefault()
    travel(event.shiftKey ? 'redo' : 'undo')
  })

  function take(event: Event, data: DataTransfer | null) {
    event.preventDefault()
    const html = data?.getData('text/html')
    if (html) run('insertHTML', pasted(html))
    else if (data?.files.length) onFiles([...data.files].filter(file => file.type.startsWith('image/')))
    else run('insertText', data?.getData('text/plain'))
  }
  root.addEventListener('paste', event => take(event, event.clipboardData))
  root.addEventListener('drop', event => {
    const caret = document.caretRangeFromPoint?.(event.clientX, event.clientY)
    if (caret && root.contains(caret.startContainer)) range = caret
    select()
    take(event, event.dataTransfer)
  })

  function travel(way: 'undo' | 'redo') {
    if (!history[way]()) return
    root.classList.toggle('blank', isBlank())
    onChange()
    readCaret()
  }

  /** A change by a tool: to the last selection, and one step of the history. */
  const change =
    <A extends unknown[]>(apply: (...values: A) => unknown) =>
    (...values: A) => {
      select()
      working = true
      apply(...values)
      working = false
      changed()
    }

  return {
    /** shows another text, which can't be undone */
    show,
    html() {
      if (isBlank()) return ''
      const copy = document.createRange()
      copy.selectNodeContents(root)
      const html = edited(copy.cloneContents())
      return lineAdded ? html.replace(/<p><br><\/p>$/, '') : html
    },
    text: () => root.innerText,
    formats: () => formatsAt(root, range.startContainer),
    format: change((name: string, value: unknown) => applyFormat(root, name, value)),
    removeFormats: change(() => run('removeFormat')),
    clear: change(() => {
      root.replaceChildren()
      addLine()
      getSelection()!.collapse(root.firstChild)
    }),
    insertText: change((text: string) => run('insertText', text)),
    insertPicture: change((source: string) => run('insertImage', source)),
    insertDivider: change(() => {
      run('insertHorizontalRule')
      if (root.lastElementChild?.localName === 'hr') addLine()
    }),
    /** sets the width of a picture, false for its own, or takes it out */
    changePicture(picture: HTMLImageElement, width: string | false | 'gone') {
      if (width === 'gone') picture.remove()
      else {
        for (const name of ['width', 'height']) picture.removeAttribute(name)
        setStyle(picture, 'width', width || '')
        setStyle(picture, 'height', width ? 'auto' : '')
      }
      changed()
    },
    undo: () => travel('undo'),
    redo: () => travel('redo'),
    end: () => document.removeEventListener('selectionchange', readCaret),
  }
}
