// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import type { Bluetooth } from '@/platform/shell'
import { unitConversion } from '@/utils/units'

/** The phone's Bluetooth, whose events a test calls. */
const phone = vi.hoisted(() => {
  // Importing the Bluetooth module registers its handlers, which land here. The record is hoisted
  // because the mock factory needs it before ordinary declarations run.
  const listeners = {} as Record<'found' | 'linked' | 'value', (...args: unknown[]) => void>
  const bluetooth: Partial<Record<keyof Bluetooth, unknown>> = {
    onFound: (listener: never) => (listeners.found = listener),
    onConnection: (listener: never) => (listeners.linked = listener),
    onValue: (listener: never) => (listeners.value = listener),
    notify: async () => {},
  }
  return { listeners, bluetooth }
})
vi.mock('@/platform/bluetooth', () => ({ bluetooth: phone.bluetooth }))

const { getGlobalStore } = await import('@/store')
const { bluetoothListChange, scaleReading, unitCaptureConversion } = await import('./bluetooth')
const store = getGlobalStore()
const { listeners } = phone

const link = (deviceId: string, connected = true) => listeners.linked({ deviceId, connected })

// Frames count only from the linked device. Linking again also marks the last reading as no longer
// valid, though the stored weight itself stays.
beforeEach(() => link('one'))

// Results are rounded to three decimals: 62.5 g is 0.0625 kg and becomes 0.063. With the same unit
// on both sides the value passes untouched, which keeps "1.20" and lets even an unknown unit
// through.
test.each([
  ['1500', '克', '千克', '1.5千克'],
  [2, '斤', '公斤', '1公斤'],
  [1, 'Ib', '千克', '0.454千克'],
  [1, 'oz', '克', '28.349克'],
  [62.5, '克', '千克', '0.063千克'],
  [0.5, 'g', '千克', '0千克'],
  [0.0004, '千克', '克', '0克'],
  [12.3456, '千克', '公斤', '12.346公斤'],
  ['1.20', '千克', '千克', '1.20千克'],
  [3, '两', '两', '3两'],
])('%s%s in %s is %s', (value, from, to, result) => {
  expect(unitConversion(value, from, to, true)).toBe(result)
})

test('an unknown unit is no weight', () => {
  expect(() => unitConversion(3, '两', '克')).toThrow('无效的单位')
})

// A "g" behind a decimal point is read as kilograms: 125g gives 0.125, and so does 0.125g. Of two
// frames in one packet the first counts. A frame without a known unit, or with two points in its
// number, gives an empty text.
test.each([
  ['ST,NT,+ 0.125kg\r\n', '千克', '0.125'],
  ['ST,NT,+ 125g', '千克', '0.125'],
  ['ST,NT,+ 0.125g', '千克', '0.125'],
  ['ST,NT,+ 1.000g', '千克', '1'],
  ['ST,TR,+ 1.5kg', '斤', '3'],
  ['ST,NT,+1.2Ib', '千克', '0.544'],
  ['ST,NT,+3oz', '千克', '0.085'],
  ['ST,NT,+0.5\u00bd\u00ef', '千克', '0.25'],
  ['ST,NT,+000.125kg', 'kg', '000.125'],
  ['ST,NT,+0.500kgST,NT,+0.520kg', '千克', '0.5'],
  ['ST,NT,+0.5', '千克', ''],
  ['ST,NT,+0.5.2kg', '千克', ''],
])('the frame %j is in %s %s', (frame, unit, weight) => {
  listeners.value(frame, 'one')
  expect(unitCaptureConversion(unit)).toBe(weight)
})

// The tail "00kg" has no status letters and is ignored, as is a frame from the unlinked scale. An
// unsteady or negative frame from the linked one empties the reading, while the store keeps the
// last steady weight.
test.each(['US,NT,+0.300kg', 'ST,NT,-0.300kg'])('while %s lies there the weight before counts no more', frame => {
  listeners.value('ST,NT,+0.520kg', 'one')
  listeners.value('00kg', 'one')
  expect(scaleReading()).toBe('0.520kg')
  listeners.value(frame, 'two')
  expect(scaleReading()).toBe('0.520kg')
  listeners.value(frame, 'one')
  expect([scaleReading(), store.bluetoothWeightNum]).toEqual(['', '0.520kg'])
})

test('what a scale has weighed counts only while that scale is linked', () => {
  listeners.value('ST,NT,+0.520kg', 'one')
  // A disconnection of some other device changes nothing; only that of the linked scale clears the
  // link.
  link('other', false)
  expect(store.linkBluetoothId).toBe('one')
  expect(scaleReading()).toBe('0.520kg')

  link('one', false)
  listeners.value('ST,NT,+0.700kg', 'one')
  expect([store.linkBluetoothId, store.bluetoothWeightNum, scaleReading()]).toEqual(['', '0.520kg', ''])

  // A new link does not bring the old weight back: the reading stays empty until the newly linked
  // scale sends a steady frame.
  link('two')
  expect(scaleReading()).toBe('')
  listeners.value('ST,NT,+0.900kg', 'one')
  expect(scaleReading()).toBe('')
  listeners.value('ST,NT,+0.520kg', 'two')
  expect(scaleReading()).toBe('0.520kg')
})

test('a device is told of once, and one without a name never', () => {
  const told = vi.fn()
  bluetoothListChange.on(told)
  listeners.found({ deviceId: 'a', name: '' })
  listeners.found({ deviceId: 'b', name: '电子秤' })
  // A known id replaces its entry without an event, so the list shows the new name although
  // listeners heard of the device once.
  listeners.found({ deviceId: 'b', name: '电子秤 2' })
  expect(told).toHaveBeenCalledTimes(1)
  expect(store.bluetoothList).toEqual([{ deviceId: 'b', name: '电子秤 2' }])
})
