/** The way to a place in a text, by the numbers of the children on it. */
type Way = number[]

interface State {
  content: DocumentFragment
  caret?: Way
}

/** Letters that follow each other this fast (ms) are taken back together. */
const pause = 800
const most = 100

/** What a text was before each change, its pictures and formats too, which the browser's own history leaves out. */
export function createHistory(root: HTMLElement) {
  let past: State[] = []
  let future: State[] = []
  let now = read()
  let typedAt = 0

  function caretOf(): Way | undefined {
    const { focusNode, focusOffset = 0 } = getSelection() ?? {}
    if (!focusNode || !root.contains(focusNode)) return undefined
    const way = [focusOffset]
    for (let node: Node = focusNode; node !== root; node = node.parentNode!)
      way.unshift([...node.parentNode!.childNodes].indexOf(node as ChildNode))
    return way
  }

  function read(): State {
    const range = document.createRange()
    range.selectNodeContents(root)
    return { content: range.cloneContents(), caret: caretOf() }
  }

  function show(state: State) {
    now = state
    typedAt = 0
    root.replaceChildren(state.content.cloneNode(true))
    if (!state.caret) return
    const offset = state.caret.at(-1)!
    const node = state.caret.slice(0, -1).reduce<Node>((parent, at) => parent.childNodes[at]!, root)
    getSelection()!.collapse(node, offset)
  }

  /** One step: from a list of states to the one before. */
  function step(from: State[], to: State[]): boolean {
    const state = from.pop()
    if (!state) return false
    to.push(now)
    show(state)
    return true
  }

  return {
    start() {
      past = []
      future = []
      now = read()
    },
    note(typing: boolean) {
      const time = Date.now()
      if (!typing || time - typedAt > pause) past.push(now)
      typedAt = typing ? time : 0
      past = past.slice(-most)
      future = []
      now = read()
    },
    undo: () => step(past, future),
    redo: () => step(future, past),
  }
}
