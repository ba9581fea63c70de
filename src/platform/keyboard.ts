import { shallowRef } from 'vue'

/** How much of the window's lower end the phone's keyboard covers, in px. */
export const keyboardHeight = shallowRef(0)

const viewport = window.visualViewport

/** Browsers that don't tell the keyboard's height get a usual one. */
export const leastHeight = viewport ? 0 : 300

function measure() {
  const covered = innerHeight - viewport!.height - viewport!.offsetTop
  keyboardHeight.value = viewport!.scale === 1 ? Math.max(0, covered) : 0
}
viewport?.addEventListener('resize', measure)
viewport?.addEventListener('scroll', measure)

/** The tap that ends the typing may be one on a button: what was corrected is to be seen before it counts. */
export function dropTap() {
  const drop = (tap: Event) => {
    tap.stopPropagation()
    tap.preventDefault()
  }
  addEventListener('click', drop, { capture: true, once: true })
  setTimeout(() => removeEventListener('click', drop, true), 300)
}

/** A number as it is written: any point that keyboards offer is one, a comma too unless it may part thousands. */
export const writtenNumber = (typed: string) =>
  typed
    .trim()
    .replace(/[。．，]/g, '.')
    .replace(/,(?!\d{3}(?!\d))/g, '.')
    .replace(/^(?=\.\d)/, '0')
    .replace(/(\d)\.$/, '$1')

const isNumberField = (target: EventTarget | null): target is HTMLInputElement =>
  target instanceof HTMLInputElement &&
  ['decimal', 'numeric'].includes(target.inputMode) &&
  target.type !== 'password' &&
  !target.readOnly

/** The marks that are points whatever follows become so while they are typed: a sum beside the field is right at once. */
function takePoint({ target, isComposing }: Event & { isComposing?: boolean }) {
  if (isComposing || !isNumberField(target) || !/[。．，]/.test(target.value)) return
  const place = target.selectionStart
  target.value = target.value.replace(/[。．，]/g, '.')
  target.setSelectionRange(place, place)
}

/** Whoever hears that a field is left, or Enter, finds the number as it is written. */
function finish(field: EventTarget | null) {
  if (!isNumberField(field)) return
  const typed = field.value
  const written = writtenNumber(typed)
  if (written === typed) return
  field.value = written
  field.dispatchEvent(new Event('input', { bubbles: true }))
  if (typed.includes(',')) dropTap()
}

/**
 * For all number fields: what is typed after a tap stands in place of what was there, as a digit beside the old ones
 * makes another amount. A second tap sets the cursor, and what was selected by dragging stays so.
 */
export function watchNumberFields() {
  let before: Element | null = null
  let pressed = false
  const press = () => {
    before = document.activeElement
    pressed = true
  }
  const release = () => (pressed = false)
  addEventListener('pointerdown', press, true)
  addEventListener('pointerup', release, true)
  addEventListener('pointercancel', release, true)
  // under a pressed mouse the selection would be dragged away
  addEventListener('focusin', ({ target }) => !pressed && isNumberField(target) && target.select())
  // the tap that brought the focus has set the cursor since
  addEventListener(
    'click',
    ({ target }) => {
      if (target === before || !isNumberField(target)) return
      if (target.selectionStart === target.selectionEnd) target.select()
    },
    true,
  )
  addEventListener('input', takePoint, true)
  addEventListener('blur', ({ target }) => finish(target), true)
  addEventListener('keydown', ({ key, target }) => key === 'Enter' && finish(target), true)
}
