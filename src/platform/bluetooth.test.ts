// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { scaleService, scaleValue, webBluetooth } from './bluetooth'

const bytes = (text: string) => new DataView(Uint8Array.from(text, letter => letter.charCodeAt(0)).buffer)

/** A scale as a browser hands it out, with the one value that it tells. */
function webScale(name = '') {
  // A real EventTarget, so that listeners added by the code under test receive the events sent by
  // tell.
  const value = Object.assign(new EventTarget(), {
    value: undefined as DataView | undefined,
    startNotifications: vi.fn(),
  })
  const getCharacteristic = vi.fn(async () => value)
  const getPrimaryService = vi.fn(async () => ({ getCharacteristic }))
  const gatt = { connect: vi.fn(async () => ({ getPrimaryService })), disconnect: vi.fn() }
  const device = Object.assign(new EventTarget(), { id: 'web-1', name, gatt })
  return {
    device,
    getPrimaryService,
    // The value is set before the event goes out, because a listener reads it from the
    // characteristic.
    tell: (text: string) => (value.value = bytes(text)) && value.dispatchEvent(new Event('characteristicvaluechanged')),
  }
}

/**
 * All three listeners write into one list, so a test can compare the order of finds, links and
 * values as well as their content.
 */
function listening(requestDevice: () => Promise<unknown>) {
  const told: unknown[] = []
  const central = webBluetooth({ getAvailability: async () => true, requestDevice } as never)
  central.onFound(device => told.push(device))
  central.onConnection(state => told.push(state))
  central.onValue((...value) => told.push(value))
  return { central, told }
}

test('the device that a person has chosen is found, linked and read', async () => {
  const { device, getPrimaryService, tell } = webScale()
  // The choice arrives a tick later, which lets discover answer first; the list is therefore still
  // empty until ended resolves.
  const { central, told } = listening(() => new Promise(resolve => setTimeout(resolve, 0, device)))
  const { ended } = await central.discover()
  expect(told).toEqual([])
  await ended
  await central.connect({ deviceId: 'web-1', name: '未命名设备' })
  await central.notify('web-1', scaleService, scaleValue)
  // Web Bluetooth takes UUIDs in lower case only, whatever the case of the constant.
  expect(getPrimaryService).toHaveBeenCalledWith(scaleService.toLowerCase())
  tell('ST,NT,+1.5\u00bd\u00ef')
  device.dispatchEvent(new Event('gattserverdisconnected'))
  // The device has an empty name, so it is reported under the placeholder. A value comes as text
  // with its bytes kept one to one, followed by the id.
  expect(told).toEqual([
    { deviceId: 'web-1', name: '未命名设备' },
    { deviceId: 'web-1', connected: true },
    ['ST,NT,+1.5\u00bd\u00ef', 'web-1'],
    { deviceId: 'web-1', connected: false },
  ])
})

// A rejected chooser must let ended resolve, not throw. A search for a known id rejects instead,
// and neither reports a device.
test('a closed chooser ends the search, and nobody is asked for a remembered scale', async () => {
  const { central, told } = listening(() => Promise.reject(new Error('cancelled')))
  await (
    await central.discover()
  ).ended
  await expect(central.discover('web-1')).rejects.toThrow()
  expect(told).toEqual([])
})

// A real name narrows the chooser to that device. The placeholder is no name that a device would
// send, so every device is offered.
test.each([
  ['电子秤', { filters: [{ name: '电子秤' }] }],
  ['未命名设备', { acceptAllDevices: true }],
])('after a reload the person chooses %s again, which keeps the id that the app knows', async (name, wanted) => {
  // The chosen device calls itself web-1, yet the link is reported under the id that connect was
  // given.
  const choose = vi.fn(async () => webScale().device)
  const { central, told } = listening(choose)
  await central.connect({ deviceId: 'before', name })
  expect(choose).toHaveBeenCalledWith(expect.objectContaining(wanted))
  expect(told).toEqual([{ deviceId: 'before', connected: true }])
})
