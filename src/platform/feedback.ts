import { computed, reactive, shallowRef } from 'vue'
import { preview } from './preview'
import { addOverlay } from './overlays'
import { placeAnswer } from './places'
import { scanAnswer } from './scanner'

/** The one notice on screen: a toast or the loading indicator. Each replaces the other. */
export interface Notice {
  kind: 'toast' | 'loading'
  title: string
  icon: 'none' | 'success'
  /**
   * takes the taps meanwhile; that of a page that opens leaves its bar free, that of an action takes the back key too,
   * so that nobody is elsewhere when its answer comes
   */
  mask: boolean | 'page' | 'action'
  /** what a failed call has to say */
  fault?: 'read' | 'change'
  /** it has covered the page for so long that one may stop waiting */
  long?: boolean
  /** ms until then */
  patience?: number
}

export interface ModalOptions {
  title?: string
  content?: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
  confirmColor?: string
  /** a third button, which confirms in another way */
  otherText?: string
  /** stands in the title's place */
  icon?: 'success'
}

export interface ModalAnswer {
  confirm: boolean
  cancel: boolean
  /** confirmed by the third button */
  other?: boolean
}

export interface OpenModal extends ModalOptions {
  answer: (confirm: boolean, other?: boolean) => void
  /** the back key answers nothing */
  close: () => void
}

export interface ActionItem {
  name: string
  /** takes something away */
  danger?: boolean
}

export interface OpenActionSheet {
  title: string
  items: ActionItem[]
  choose: (index?: number) => void
}

export const notice = shallowRef<Notice>()
/** Dialogs queue up: the first one is on screen. */
export const modals = reactive<OpenModal[]>([])
export const actionSheets = reactive<OpenActionSheet[]>([])
/** Something fills the screen or asks: the pages below wait for it. */
export const dialogAbove = computed(
  () => !!(modals.length || actionSheets.length || placeAnswer.value || scanAnswer.value || preview.value),
)
/** Says over the page what a permission is for while the phone's system asks for it. */
export const explanation = shallowRef<{ title: string; describe: string }>()

let timer: ReturnType<typeof setTimeout> | undefined
/** When somebody last touched the screen or a key: what comes of itself afterwards leaves a text that is being read. */
let touched = 0
let shownAt = 0
for (const event of ['pointerdown', 'keydown'])
  globalThis.addEventListener?.(event, () => (touched = performance.now()), { capture: true, passive: true })
export const lastTouch = () => touched
/** Nobody has read a text so soon: a touch in this time was not meant for what comes after it. */
const firstSight = 400
const isBeingRead = () => notice.value?.kind === 'toast' && touched < shownAt + firstSight
/** the indicator that waits behind such a text */
let behind: Notice | undefined

/** The actions under way: they cover the page until they have ended, whatever notices come and go meanwhile. */
const covers: Notice[] = []

function show(next?: Notice) {
  clearTimeout(timer)
  behind = undefined
  const top = covers.at(-1)
  if (top && !next) showMask(top)
  else notice.value = top && next ? { ...next, mask: 'action' } : next
}

/** How long a mask usually stands before it offers to stop waiting. */
const usual = 8000

function showMask(next: Notice) {
  show(next)
  // within an action any indicator covers the page
  if (notice.value?.mask)
    timer = setTimeout(() => (notice.value = { ...notice.value!, long: true }), next.patience ?? usual)
}

export interface ToastOptions {
  title: string
  icon?: Notice['icon']
  duration?: number
  /** what a failed call has to say: that of a read leaves what the app has told readable */
  fault?: Notice['fault']
}

/** Long enough to be read, unless the caller knows better. */
const readingTime = (text: string) => Math.max(2000, text.length * 150)

export function toast({ title, icon = 'none', duration, fault }: ToastOptions) {
  if (!title || (fault === 'read' && isBeingRead() && !notice.value?.fault)) return
  show({ kind: 'toast', title, icon, mask: false, fault })
  shownAt = performance.now()
  timer = setTimeout(() => (behind ? showMask(behind) : show()), duration ?? readingTime(title))
}

export function loading(title = '', mask: Notice['mask'] = true, patience?: number) {
  const next: Notice = { kind: 'loading', title, icon: 'none', mask, patience }
  if (!isBeingRead()) return showMask(next)
  behind = next
  notice.value = { ...notice.value!, mask: covers.length ? 'action' : mask }
}

/** What is to be read now comes at once, whatever stands there. */
export const closeNotice = () => show()

/** Closes a loading indicator, or only one with this mask; a toast that has replaced it stays readable. */
export function hideLoading(mask?: Notice['mask']) {
  if (mask && (behind ?? notice.value)?.mask !== mask) return
  behind = undefined
  if (notice.value?.kind === 'loading') show()
  else if (notice.value?.mask) notice.value = { ...notice.value, mask: !!covers.length && 'action' }
}

/** Covers the page for an action; the answer ends this cover. */
export function cover(title: string, patience?: number): () => void {
  const mine: Notice = { kind: 'loading', title, icon: 'none', mask: 'action', patience }
  covers.push(mine)
  loading(title, 'action', patience)
  return () => {
    const at = covers.indexOf(mine)
    if (at < 0) return
    covers.splice(at, 1)
    hideLoading()
  }
}

/** Nobody waits any longer: what can't be stopped goes on, but covers the page no more. */
export function uncover() {
  covers.length = 0
  hideLoading()
}

export function modal(options: ModalOptions): Promise<ModalAnswer> {
  return new Promise(resolve => {
    const open: OpenModal = {
      ...options,
      answer: (confirm, other = false) => end({ confirm, cancel: !confirm, other }),
      close: () => end({ confirm: false, cancel: false }),
    }
    const removeOverlay = addOverlay(() => modals[0]?.close())
    function end(answer: ModalAnswer) {
      removeOverlay()
      const at = modals.findIndex(one => one.answer === open.answer)
      if (at >= 0) modals.splice(at, 1)
      resolve(answer)
    }
    modals.push(open)
  })
}

/** Answers the chosen position, or nothing when the sheet was closed. */
export function actionSheet(title: string, choices: (string | ActionItem)[]): Promise<number | undefined> {
  const items = choices.map(choice => (typeof choice === 'string' ? { name: choice } : choice))
  return new Promise(resolve => {
    const open: OpenActionSheet = {
      title,
      items,
      choose(index) {
        removeOverlay()
        const at = actionSheets.findIndex(one => one.choose === open.choose)
        if (at >= 0) actionSheets.splice(at, 1)
        resolve(index)
      },
    }
    const removeOverlay = addOverlay(() => open.choose())
    actionSheets.push(open)
  })
}

/** What waits for an answer asks about the page below; what was told stays until somebody has read it. */
export function closeQuestions() {
  scanAnswer.value?.()
  preview.value?.close()
  ;[...modals].forEach(open => open.showCancel === false || open.close())
  ;[...actionSheets].forEach(open => open.choose())
}

/** Ends what covers the page or waits for an answer. A dialog answers neither yes nor no. */
export function closeFeedback() {
  uncover()
  closeQuestions()
  ;[...modals].forEach(open => open.close())
}
