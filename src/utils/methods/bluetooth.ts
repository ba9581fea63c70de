import { createChannel } from '@/platform/channel'
import { shell } from '@/platform/shell'
import { storage } from '@/platform/storage'
import { getGlobalStore } from '@/store'

const service = '0000FFE0-0000-1000-8000-00805F9B34FB'
const characteristic = '0000FFE1-0000-1000-8000-00805F9B34FB'

type Device = { deviceId: string; name: string }

/** A scale that was not listed before has been found. */
export const bluetoothListChange = createChannel<Device>()

/** Registers the scale's listeners for the rest of the run. */
export function bluetoothInit() {
  const store = getGlobalStore()
  const bluetooth = shell.bluetooth
  if (!bluetooth) return

  bluetooth.onFound(device => {
    if (!device.name) return
    const known = store.bluetoothList.findIndex(one => one.deviceId === device.deviceId)
    if (known >= 0) store.bluetoothList[known] = device
    else {
      store.bluetoothList.push(device)
      bluetoothListChange.emit(device)
    }
  })

  bluetooth.onConnection(({ deviceId, connected }) => {
    store.linkBluetoothId = connected ? deviceId : ''
    storage.set('historyBluetoothId', store.linkBluetoothId)
    if (connected)
      setTimeout(() => {
        bluetooth.notify(deviceId, service, characteristic).catch(error => console.warn('scale notify', error))
      }, 1000)
  })

  bluetooth.onValue(text => {
    const reading = /ST,(?:NT|TR),\+(.*)/s.exec(text.replace(/\s/g, ''))
    if (reading) store.bluetoothWeightNum = reading[1]!
  })
}
