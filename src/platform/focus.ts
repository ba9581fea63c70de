import type { ObjectDirective } from 'vue'

/** What had the focus before each open dialog. */
const before = new WeakMap<HTMLElement, Element | null | undefined>()

/** A field that is typed in, not ticked. */
export const typed = 'textarea, [contenteditable], input:not([type=checkbox], [type=radio], [type=file])'
const controls = 'input, textarea, [role=radio], [role=checkbox], [role=switch]'

/** The field of a dialog that asks for one thing, and marks with `data-first` where. */
export function onlyField(dialog: HTMLElement) {
  const [first, ...others] = dialog.querySelectorAll<HTMLElement>(`[data-first] :is(${controls})`)
  return first?.matches(typed) && !others.length && !first!.closest('[role=search]') ? first : undefined
}

/** Gives the focus back to where it was, but to no text field: a keyboard doesn't rise by itself. */
export function giveFocus(element?: HTMLElement) {
  if (!element?.matches(typed)) element?.focus({ preventScroll: true })
}

/** Whether a text names the field by its label. */
function names(text: string, field: Element) {
  const label = field
    .closest('label')
    ?.querySelector('.label')
    ?.textContent.replace(/[\s:：]/g, '')
  return !!label && text.endsWith(label)
}

/** Brings the empty field into view that asks for this, by its placeholder or its label, and gives it the focus. */
export function focusEmpty(asked: string) {
  const fields = [...document.querySelectorAll<HTMLInputElement>(':is(input, textarea):placeholder-shown')].filter(
    one => one.getClientRects().length > 0 && !one.closest('[inert]'),
  )
  const field = fields.find(one => one.placeholder.startsWith(asked)) ?? fields.find(one => names(asked, one))
  field?.scrollIntoView({ block: 'center' })
  field?.focus({ preventScroll: true })
}

/** What has the focus, or would have it if it weren't disabled. */
let last: HTMLElement | undefined

/** What lies around a button that was reached by keys, up to its page. */
let around: HTMLElement[] = []

function note({ target }: FocusEvent) {
  last = target as HTMLElement
  around = []
  if (last.matches(typed) || !last.matches(':focus-visible')) return
  for (let at = last.parentElement; at?.closest('.page'); at = at.parentElement) around.push(at)
}

/**
 * A button that is disabled while its action runs loses the focus by that, and has it again afterwards. Where it has
 * gone with what it did, whoever works with keys goes on from its row, or from the sheet that it stood in.
 */
export function keepFocus() {
  addEventListener('focusin', note)
  const changes = new MutationObserver(seen => {
    if (document.activeElement !== document.body) return
    if (last?.isConnected) return seen.some(({ type }) => type === 'attributes') && giveFocus(last)
    const left = around.find(one => one.isConnected)
    const row = left?.closest<HTMLElement>('[role=dialog]') ?? left
    if (row && row.tabIndex < 0) row.tabIndex = -1
    row?.focus({ preventScroll: true })
  })
  changes.observe(document.body, { subtree: true, childList: true, attributeFilter: ['disabled'] })
}

function take(dialog: HTMLElement) {
  // a dialog whose code comes late finds the page covered already, and the focus gone from it
  const at = document.activeElement === document.body && !last?.matches(typed) ? last : document.activeElement
  if (!before.has(dialog)) before.set(dialog, at)
  // without a title it is called like the button that opened it
  if (!dialog.ariaLabel && at instanceof HTMLElement && at.tabIndex >= 0)
    dialog.ariaLabel = at.ariaLabel ?? at.textContent.trim()
  if (!at || !dialog.contains(at)) (onlyField(dialog) ?? dialog).focus({ preventScroll: true })
}

function giveBack(dialog: HTMLElement) {
  const at = document.activeElement as HTMLElement
  const from = before.get(dialog)
  before.delete(dialog)
  if (!(from instanceof HTMLElement) || (at !== document.body && !dialog.contains(at))) return
  at.blur()
  last = from
  from.focus({ preventScroll: true })
}

/**
 * `v-focus="shown"` on a dialog or sheet: it has the focus while it is open. Its only field takes it or the dialog
 * itself, none of its buttons: Enter, which a hand scanner sends too, presses neither what lies behind nor what nobody
 * has chosen.
 */
export const vFocus: ObjectDirective<HTMLElement> = {
  created: dialog => (dialog.tabIndex = -1),
  mounted: (dialog, { value }) => value && take(dialog),
  updated(dialog, { value, oldValue }) {
    if (value !== oldValue) (value ? take : giveBack)(dialog)
  },
  beforeUnmount: giveBack,
}
