import type { ObjectDirective } from 'vue'

/** What had the focus before each open dialog. */
const before = new WeakMap<HTMLElement, Element | null>()

function take(dialog: HTMLElement) {
  const at = document.activeElement
  if (!before.has(dialog)) before.set(dialog, at)
  if (!dialog.contains(at)) dialog.focus({ preventScroll: true })
}

function giveBack(dialog: HTMLElement) {
  const at = document.activeElement
  const from = before.get(dialog)
  before.delete(dialog)
  if (from instanceof HTMLElement && (at === document.body || dialog.contains(at))) from.focus({ preventScroll: true })
}

/**
 * `v-focus="shown"` on a dialog or sheet: it has the focus while it is open. The dialog itself takes it, none of its
 * buttons: Enter, which a hand scanner sends too, presses neither what lies behind nor what nobody has chosen.
 */
export const vFocus: ObjectDirective<HTMLElement> = {
  created: dialog => (dialog.tabIndex = -1),
  mounted: (dialog, { value }) => value && take(dialog),
  updated(dialog, { value, oldValue }) {
    if (value !== oldValue) (value ? take : giveBack)(dialog)
  },
  beforeUnmount: giveBack,
}
