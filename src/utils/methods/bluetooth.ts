import { shallowRef } from 'vue'
import { bluetooth, scaleService, scaleValue } from '@/platform/bluetooth'
import { createChannel } from '@/platform/channel'
import type { Bluetooth, NearbyDevice } from '@/platform/shell'
import { storage } from '@/platform/storage'
import { getGlobalStore } from '@/store'
import { unitConversion } from '@/utils/units'

/** A device that was not listed before has been found. */
export const bluetoothListChange = createChannel<NearbyDevice>()

/** Whether the last reading still holds: false from a disconnection or an unsteady weight until the next steady one. */
const current = shallowRef(false)

/** 斤 as scales send it, in GBK. */
const jin = '\u00bd\u00ef'

/** The beginning of a frame, whatever the scale says in it. The end of a split one has none. */
const status = /[A-Z]{2},[A-Z]{2},/

/** What a scale sends for a steady weight: the text behind its mark, up to the next one. */
function readFrame(frame: string): string | undefined {
  if (!/ST,(NT|TR),\+/.test(frame)) return undefined
  const [net, gross] = ['ST,NT,+', 'ST,TR,+'].map(mark => frame.replace(/\s/g, '').split(mark)[1])
  return net || gross || ''
}

/** Listens to scales for the rest of the run. */
function bluetoothInit(central: Bluetooth) {
  const store = getGlobalStore()

  central.onFound(device => {
    if (!device.name) return
    const known = store.bluetoothList.findIndex(one => one.deviceId === device.deviceId)
    if (known >= 0) store.bluetoothList[known] = device
    else {
      store.bluetoothList.push(device)
      bluetoothListChange.emit(device)
    }
  })

  central.onConnection(({ deviceId, connected }) => {
    // another scale that goes leaves the linked one alone
    if (!connected && deviceId !== store.linkBluetoothId) return
    current.value = false
    store.linkBluetoothId = connected ? deviceId : ''
    storage.set('historyBluetoothId', store.linkBluetoothId)
    if (connected)
      setTimeout(() => {
        central.notify(deviceId, scaleService, scaleValue).catch(error => console.warn('scale notify', error))
      }, 1000)
  })

  central.onValue((frame, deviceId) => {
    if (deviceId !== store.linkBluetoothId || !status.test(frame)) return
    const reading = readFrame(frame)
    // what lies there now is not weighed yet
    current.value = reading !== undefined
    if (reading !== undefined) store.bluetoothWeightNum = reading
  })
}

// the pages that use a scale bring this with them: no other start waits for it
if (bluetooth) bluetoothInit(bluetooth)

/** What lies on the linked scale, as it says it; empty when none is linked, or it has no steady weight yet. */
export function scaleReading() {
  return current.value ? getGlobalStore().bluetoothWeightNum.replace(jin, '斤') : ''
}

/** The latest reading in a goods' unit; empty when the reading is no weight in a known unit. */
export function unitCaptureConversion(targetUnit: string): string {
  const reading = getGlobalStore().bluetoothWeightNum
  const found = ['kg', 'g', 'Ib', 'oz', jin].find(unit => reading.includes(unit))
  if (!found) return ''
  const weight = reading.split(found)[0]!
  if (!/^\d+(\.\d*)?$/.test(weight)) return ''
  // some scales write "g" behind kilograms
  const unit = found === jin ? '斤' : found === 'g' && weight.includes('.') ? 'kg' : found
  return unitConversion(weight, unit, targetUnit)
}
