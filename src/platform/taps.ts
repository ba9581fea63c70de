import type { ObjectDirective } from 'vue'
import { notice, toast } from './feedback'
import { typed } from './focus'

/**
 * What has just come, or come back, takes no tap yet: nobody can have read it, and the second of two quick taps was
 * meant for what stood there before. Typing, scrolling and the ways back stay free.
 */
const pause = 400

const timers = new WeakMap<HTMLElement, ReturnType<typeof setTimeout>>()

export function renew(surface: HTMLElement) {
  surface.dataset.surface = 'new'
  clearTimeout(timers.get(surface))
  timers.set(
    surface,
    setTimeout(() => (surface.dataset.surface = ''), pause),
  )
}

/** `v-surface="what"` on a page, or on what covers one: it is new whenever `what` has changed. */
export const vSurface: ObjectDirective<HTMLElement> = {
  mounted: renew,
  updated: (surface, { value, oldValue }) => value !== oldValue && renew(surface),
}

function takesText(target: Element | null) {
  const holder = target?.closest('button, label, [contenteditable]')
  return !!(holder instanceof HTMLLabelElement ? holder.control : (holder ?? target))?.matches(typed)
}

/** The tap before, and what it met. */
let last: { surface?: Element | null; x: number; y: number; time: number } = { x: 0, y: 0, time: -pause }

/** A finger that taps twice meets the same place. */
const isNear = (one: { x: number; y: number }, other: { x: number; y: number }) =>
  Math.hypot(one.x - other.x, one.y - other.y) < 40

/** A tap in the same place right after one that met something else was meant for that. */
function isRepeated({ clientX: x, clientY: y, timeStamp: time }: MouseEvent, surface: Element | null) {
  const again = time - last.time < pause && isNear({ x, y }, last)
  const repeated = again && surface !== last.surface
  last = { surface: repeated ? last.surface : surface, x, y, time }
  return repeated
}

/** The characters that have come in one go, and when the last one did. */
let quick = 0
let lastCharacter = -Infinity

/**
 * A hand scanner types a code within some milliseconds a character, and ends with Enter: that was not meant for the
 * button which was tapped last. It is asked about each key. Where people type too, a code has `least` characters: their
 * last one and Enter may come as quickly.
 */
export function isScan({ key, repeat, timeStamp }: KeyboardEvent, least = 1) {
  if (timeStamp - lastCharacter >= 100) quick = 0
  const ends = quick >= least && [' ', 'Enter'].includes(key)
  if (key.length === 1 && !repeat) {
    quick++
    lastCharacter = timeStamp
  }
  return ends
}

function drop(event: Event) {
  event.stopImmediatePropagation()
  event.preventDefault()
}

/** What a mask covers can still have the focus. */
function isMasked(target: Element) {
  const mask = notice.value?.mask
  return !!mask && !!target.closest(mask === 'page' ? '[data-scroller]' : '.page')
}

function guard(event: MouseEvent | KeyboardEvent) {
  const target = event.target as Element
  if (!event.isTrusted || takesText(target)) return
  const isKey = event instanceof KeyboardEvent
  if (isKey && isScan(event)) {
    if (!notice.value?.mask) toast({ title: '这里不能录入条码' })
    return drop(event)
  }
  const lasting = target.closest('[data-lasting]')
  // a way back is free; a tab bar and the keys for an amount only of the pause: they are where they were
  if (lasting && !lasting.matches('nav, [data-lasting=keys]')) return
  if (isKey && event.key !== 'Enter' && event.key !== ' ') return
  // Enter in a field presses the button of its form
  if (!isKey && !event.detail && takesText(document.activeElement)) return
  const repeated = !isKey && isRepeated(event, target.closest('[data-surface]'))
  const masked = !event.detail && isMasked(target)
  if (repeated || masked || (!lasting && target.closest('[data-surface=new]'))) drop(event)
}

/** A tap that comes too soon leaves the focus where it is: the next code is scanned into its field. */
function leaveFocus(event: MouseEvent) {
  const target = event.target as Element
  if (target.closest('[data-surface=new]') && !takesText(target)) event.preventDefault()
}
addEventListener('mousedown', leaveFocus, true)
addEventListener('click', guard, true)
addEventListener('keydown', guard, true)

/** Where the screen was touched last. */
let touched = { x: 0, y: 0 }
addEventListener('pointerdown', ({ clientX: x, clientY: y }) => (touched = { x, y }), true)

/** Runs `end` when no second tap of the same finger can come any more: after `ms`, or with a touch in another place. */
export function afterSecondTap(ms: number, end: () => void) {
  const place = touched
  function stop() {
    clearTimeout(timer)
    removeEventListener('pointerdown', follow, true)
    end()
  }
  const follow = ({ clientX: x, clientY: y }: PointerEvent) => !isNear({ x, y }, place) && stop()
  const timer = setTimeout(stop, ms)
  addEventListener('pointerdown', follow, true)
}
