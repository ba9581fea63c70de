/*
 * Adapts the browser's Web Bluetooth to the interface that the shell also offers, and exports the
 * shell's own where there is one. Listeners gather in arrays and hear of found devices,
 * connections and values. A device gets into the map through `discover` or `connect`; `notify` and
 * `disconnect` look it up there and reject for an id that isn't in it.
 */
import { shell } from './shell'
import type { Bluetooth, NearbyDevice } from './shell'

/** What is used of Web Bluetooth, which the DOM's types lack. */
interface Characteristic extends EventTarget {
  value?: DataView
  startNotifications(): Promise<unknown>
}
interface Connection {
  connect(): Promise<{
    getPrimaryService(id: string): Promise<{ getCharacteristic(id: string): Promise<Characteristic> }>
  }>
  disconnect(): void
}
interface WebDevice extends EventTarget {
  id: string
  name?: string
  gatt: Connection
}
interface WebBluetooth {
  getAvailability(): Promise<boolean>
  requestDevice(wanted: object): Promise<WebDevice>
}

declare global {
  interface Navigator {
    bluetooth?: WebBluetooth
  }
}

/** Where a scale tells its weight. */
export const scaleService = '0000FFE0-0000-1000-8000-00805F9B34FB'
export const scaleValue = '0000FFE1-0000-1000-8000-00805F9B34FB'

/**
 * The view may cover only a part of its buffer, hence offset and length. Each byte becomes one
 * character: 0x31 0x32 gives "12".
 */
const textOf = ({ buffer, byteOffset, byteLength }: DataView) =>
  String.fromCharCode(...new Uint8Array(buffer, byteOffset, byteLength))

/**
 * Also a marker: `connect` compares with it, since a filter with this made-up name would look for
 * a device that is really called so.
 */
const nameless = '未命名设备'

/** A browser has no search: the person chooses one device from its own list, after a tap. */
export function webBluetooth(browser: WebBluetooth): Bluetooth {
  const found: ((device: NearbyDevice) => void)[] = []
  const linked: ((state: { deviceId: string; connected: boolean }) => void)[] = []
  const valued: ((text: string, deviceId: string) => void)[] = []
  /** by the id that the app knows; after a reload the browser gives none back */
  const chosen = new Map<string, WebDevice>()
  // The browser refuses a service that wasn't named when the device was requested, and takes UUIDs
  // in lower case only.
  const choose = (wanted: object) =>
    browser.requestDevice({ ...wanted, optionalServices: [scaleService.toLowerCase()] })
  const tell = (deviceId: string, connected: boolean) => linked.forEach(listener => listener({ deviceId, connected }))

  function deviceOf(deviceId: string) {
    const device = chosen.get(deviceId)
    if (!device) throw new Error('device was not chosen')
    return device
  }

  return {
    onFound: listener => void found.push(listener),
    onConnection: listener => void linked.push(listener),
    onValue: listener => void valued.push(listener),

    async open() {
      if (!(await browser.getAvailability())) throw new Error('bluetooth is off')
    },

    // Returns while the list is still open; `ended` resolves even if the person dismisses it, and
    // then no listener is called.
    async discover(only) {
      if (only) throw new Error('the person has to choose')
      const choice = choose({ acceptAllDevices: true })
      const ended = choice.then(
        device => {
          chosen.set(device.id, device)
          found.forEach(listener => listener({ deviceId: device.id, name: device.name || nameless }))
        },
        () => {},
      )
      return { ended }
    },

    async stop() {},

    async connect({ deviceId, name }) {
      const device =
        chosen.get(deviceId) ?? (await choose(name === nameless ? { acceptAllDevices: true } : { filters: [{ name }] }))
      // The browser's id may differ from the one asked for; the device is kept under the caller's,
      // which later calls and events use.
      if (!chosen.has(deviceId)) chosen.set(deviceId, device)
      await device.gatt.connect()
      // Added only once the connection stands, so a failed attempt reports nothing.
      device.addEventListener('gattserverdisconnected', () => tell(deviceId, false), { once: true })
      tell(deviceId, true)
    },

    async disconnect(deviceId) {
      deviceOf(deviceId).gatt.disconnect()
    },

    async notify(deviceId, service, characteristic) {
      const server = await deviceOf(deviceId).gatt.connect()
      const source = await (
        await server.getPrimaryService(service.toLowerCase())
      ).getCharacteristic(characteristic.toLowerCase())
      // Listens before notifications start, so that the first value isn't missed.
      source.addEventListener('characteristicvaluechanged', () => {
        if (source.value) valued.forEach(listener => listener(textOf(source.value!), deviceId))
      })
      await source.startNotifications()
    },
  }
}

const browser = globalThis.navigator?.bluetooth

/** The phone's, or the browser's; some browsers have none. */
export const bluetooth = shell.bluetooth ?? (browser && webBluetooth(browser))
