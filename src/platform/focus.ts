import type { ObjectDirective } from 'vue'

/** What had the focus before each open dialog. */
const before = new WeakMap<HTMLElement, Element | null>()

const controls = 'input, textarea, [role=radio], [role=checkbox], [role=switch]'

/** The field of a dialog that asks for one thing, and marks with `data-first` where. */
export function onlyField(dialog: HTMLElement) {
  const [first, ...others] = dialog.querySelectorAll<HTMLElement>(`[data-first] :is(${controls})`)
  const isTyped = first?.matches('textarea, input:not([type=checkbox], [type=radio], [type=file])')
  return isTyped && !others.length && !first!.closest('[role=search]') ? first : undefined
}

function take(dialog: HTMLElement) {
  const at = document.activeElement
  if (!before.has(dialog)) before.set(dialog, at)
  // without a title it is called like the button that opened it
  if (!dialog.ariaLabel && at !== document.body) dialog.ariaLabel = at?.ariaLabel ?? at?.textContent?.trim() ?? null
  if (!dialog.contains(at)) (onlyField(dialog) ?? dialog).focus({ preventScroll: true })
}

function giveBack(dialog: HTMLElement) {
  const at = document.activeElement
  const from = before.get(dialog)
  before.delete(dialog)
  if (from instanceof HTMLElement && (at === document.body || dialog.contains(at))) from.focus({ preventScroll: true })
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
