import Quill, { Delta, Parchment } from 'quill/core'
import { BlockEmbed } from 'quill/blots/block'
import { AlignStyle } from 'quill/formats/align'
import { BackgroundStyle } from 'quill/formats/background'
import Blockquote from 'quill/formats/blockquote'
import Bold from 'quill/formats/bold'
import { ColorStyle } from 'quill/formats/color'
import { DirectionStyle } from 'quill/formats/direction'
import Header from 'quill/formats/header'
import Image from 'quill/formats/image'
import Italic from 'quill/formats/italic'
import Link from 'quill/formats/link'
import List from 'quill/formats/list'
import Script from 'quill/formats/script'
import Strike from 'quill/formats/strike'
import Underline from 'quill/formats/underline'
import 'quill/dist/quill.core.css'
import purify from 'dompurify'

const { Scope, StyleAttributor } = Parchment

class Divider extends BlockEmbed {
  static override blotName = 'divider'
  static override tagName = 'HR'
}

/** What the editor can't change stays whole: tables, videos and embedded players. */
class Kept extends BlockEmbed {
  static override blotName = 'kept'
  static override tagName = 'DIV'
  static override className = 'kept'

  static override create(html: string) {
    const node = super.create() as HTMLElement
    node.contentEditable = 'false'
    node.dataset.html = purify.sanitize(html, { ADD_TAGS: ['iframe'], ADD_ATTR: ['allowfullscreen', 'frameborder'] })
    if (/^<iframe/i.test(html)) node.textContent = '▶ 视频'
    else node.innerHTML = purify.sanitize(html)
    return node
  }

  static override value(node: HTMLElement) {
    return node.dataset.html
  }

  html() {
    return (this.domNode as HTMLElement).dataset.html ?? ''
  }
}

/** Steps of two letters; a list shows them as lists within lists. */
class Indent extends StyleAttributor {
  override add(node: HTMLElement, value: string | number) {
    const level = /^[+-]/.test(String(value)) ? (this.value(node) ?? 0) + Number(value) : Number(value)
    if (level > 0) return super.add(node, `${level * 2}em`)
    this.remove(node)
    return true
  }

  override value(node: HTMLElement) {
    return Number(/^(\d+)em$/.exec(super.value(node))?.[1]) / 2 || undefined
  }
}

const style = (name: string, property: string, scope = Scope.BLOCK) => new StyleAttributor(name, property, { scope })

Quill.register({
  'formats/bold': Bold,
  'formats/italic': Italic,
  'formats/underline': Underline,
  'formats/strike': Strike,
  'formats/script': Script,
  'formats/link': Link,
  'formats/image': Image,
  'formats/header': Header,
  'formats/list': List,
  'formats/blockquote': Blockquote,
  'formats/indent': new Indent('indent', 'padding-left', { scope: Scope.BLOCK }),
  'formats/divider': Divider,
  'formats/kept': Kept,
  'formats/align': AlignStyle,
  'formats/direction': DirectionStyle,
  'formats/color': ColorStyle,
  'formats/background': BackgroundStyle,
  'formats/size': style('size', 'font-size', Scope.INLINE),
  'formats/font': style('font', 'font-family', Scope.INLINE),
  'formats/line': style('line', 'line-height'),
})

export type Editor = Quill

export interface EditorOptions {
  placeholder: string
  /** pictures that were pasted or dropped */
  onFiles: (files: File[]) => void
}

export function createEditor(root: HTMLElement, { placeholder, onFiles }: EditorOptions): Editor {
  return new Quill(root, {
    placeholder,
    modules: {
      clipboard: {
        matchers: [
          ['table, video, audio, iframe', (node: Element) => new Delta().insert({ kept: node.outerHTML })],
          ['hr', () => new Delta().insert({ divider: true })],
        ],
      },
      uploader: { handler: (_: unknown, files: File[]) => onFiles(files) },
    },
  })
}

export function showHtml(editor: Editor, html: string) {
  const contents = editor.clipboard.convert({ html })
  // There is a line to write on below a table at the end.
  if (typeof contents.ops.at(-1)?.insert === 'object') contents.insert('\n')
  editor.setContents(contents, 'silent')
  editor.history.clear()
}

/** The contents as HTML that looks the same outside the editor: single blanks stay breakable. */
export const htmlOf = (editor: Editor) =>
  editor
    .getSemanticHTML()
    .replace(/(&nbsp;)+/g, blanks => (blanks === '&nbsp;' ? ' ' : blanks))
    .replace(/<p><\/p>/g, '<p><br></p>')
    .replace(/(<p><br><\/p>)$/, '')

/** Sets the width of a picture in the text, or takes the picture out. */
export function changePicture(editor: Editor, picture: HTMLImageElement, width: string | false | 'gone') {
  const blot = Quill.find(picture)
  if (!blot || blot instanceof Quill) return
  const at = editor.getIndex(blot)
  if (width === 'gone') editor.deleteText(at, 1, 'user')
  else editor.formatText(at, 1, { width, height: false }, 'user')
}
