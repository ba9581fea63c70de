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
    .replace(/[。．]/g, '.')
    .replace(/[,，](?!\d{3}(?!\d))/g, '.')
    .replace(/^(?=\.\d)/, '0')
    .replace(/(\d)\.$/, '$1')

const isNumberField = (target: EventTarget | null): target is HTMLInputElement =>
  target instanceof HTMLInputElement &&
  ['decimal', 'numeric'].includes(target.inputMode) &&
  target.type !== 'password' &&
  !target.readOnly

/** The marks that are points whatever follows become so while they are typed: a sum beside the field is right at once. */
function takePoint({ target, isComposing }: Event & { isComposing?: boolean }) {
  if (isComposing || !isNumberField(target) || !/[。．]/.test(target.value)) return
  const place = target.selectionStart
  target.value = target.value.replace(/[。．]/g, '.')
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
  if (/[,，]/.test(typed)) dropTap()
}

/** What else is written anew rather than mended: passwords, phone numbers, searches, and codes of a hand scanner. */
const isRenewed = (target: EventTarget | null): target is HTMLInputElement =>
  isNumberField(target) ||
  (target instanceof HTMLInputElement &&
    !target.readOnly &&
    target.matches('[type=password], [inputmode=tel], [data-code], [role=search] input'))

const isHidden = ({ type }: HTMLInputElement) => type === 'password'
const hasCursor = ({ selectionStart, selectionEnd }: HTMLInputElement) => selectionStart === selectionEnd

/** What stands selected until somebody types. */
let ready: { field: HTMLInputElement; text: string } | undefined
function select(field: HTMLInputElement) {
  field.select()
  ready = { field, text: field.value }
}

/** A phone number that lacks a digit gets that one, and is not written anew. */
const isUnfinished = ({ inputMode, value }: HTMLInputElement) =>
  inputMode === 'tel' && value.replace(/\D/g, '').length < 11

/**
 * What is typed after a tap into such a field, or after Enter, stands in place of what was there: a digit beside the old
 * ones makes another amount, a code within another one is none. A second tap sets the cursor, and what was selected by
 * dragging stays so.
 */
export function watchFields() {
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
  addEventListener('focusin', ({ target }) => !pressed && isRenewed(target) && !isUnfinished(target) && select(target))
  // the tap that brought the focus has set the cursor since
  addEventListener(
    'click',
    ({ target }) => {
      if (!isRenewed(target)) return
      if (target === before) ready = isHidden(target) ? ready : undefined
      else if (!hasCursor(target)) return
      else if (isUnfinished(target)) target.setSelectionRange(target.value.length, target.value.length)
      else select(target)
    },
    true,
  )
  // A value that arrives in the meantime takes the selection away, which not every browser tells. So does another tap,
  // in Safari after its click; among dots nobody would see the cursor.
  const selectAnew = () => {
    if (!ready || ready.field !== document.activeElement) return
    const { field, text } = ready
    if (field.value !== text || (text && isHidden(field) && hasCursor(field))) select(field)
  }
  document.addEventListener('selectionchange', selectAnew)
  addEventListener('keydown', selectAnew, true)
  addEventListener('input', () => (ready = undefined), true)
  addEventListener('input', takePoint, true)
  addEventListener('blur', ({ target }) => finish(target), true)
  addEventListener(
    'keydown',
    ({ key, keyCode, target, isComposing }) => {
      // the key that ends a word of an input method, which Safari only marks with 229, ends no text
      if (key !== 'Enter' || isComposing || keyCode === 229) return
      finish(target)
      if (isRenewed(target)) select(target)
    },
    true,
  )
}
