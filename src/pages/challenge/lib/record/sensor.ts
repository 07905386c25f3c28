/** One Bluetooth sensor that tells heart rate, temperature or air pressure. Only the host of a mini program and the native app can reach it. */
// #ifdef APP-PLUS
import { allowOnAndroid } from '@/utils/android-permissions'
// #endif
import { type TextKeys } from '@/utils/i18n'
import { callPlatform, failureText } from '@/utils/platform'
import { isFigure } from './track'

export interface SensorDevice {
  deviceId: string
  name: string
}
export interface Reading {
  heartRate?: number
  temperature?: number
  pressure?: number
}
/** What went wrong, by the name of its words. */
export class SensorTrouble extends Error {
  constructor(readonly key: TextKeys['sportRecord']) {
    super(key)
  }
}

interface Service {
  uuid: string
}
type Listener = (event: never) => void
const host = uni as unknown as Record<string, ((listener: Listener) => void) | undefined>
const call = <Answer = object,>(name: string, options: object = {}) => callPlatform(name, options) as Promise<Answer>

export const isSensorSupported = (): boolean => !!host.openBluetoothAdapter && !!host.createBLEConnection

/** Both sides of a full id are the same for all: "0000180d-0000-…" and "180D" name one thing. */
export function shortUuid(uuid: string): string {
  const plain = uuid.replaceAll('-', '').toUpperCase()
  return plain.length >= 8 ? plain.slice(4, 8) : plain
}

/** By the short id of what is told. */
const READERS: Record<string, (bytes: DataView) => Reading> = {
  '2A37': (bytes) => {
    const heartRate = bytes.getUint8(0) & 1 ? bytes.getUint16(1, true) : bytes.getUint8(1)
    return heartRate > 0 && heartRate <= 300 ? { heartRate } : {}
  },
  '2A6E': (bytes) => {
    const temperature = bytes.getInt16(0, true) / 100
    return Math.abs(temperature - 20) <= 80 ? { temperature } : {}
  },
  '2A6D': (bytes) => {
    const pressure = Math.round(bytes.getUint32(0, true) / 100) / 10
    return pressure ? { pressure } : {}
  },
}

export function readSensor(uuid: string, value: unknown): Reading {
  try {
    const bytes = ArrayBuffer.isView(value)
      ? new DataView(value.buffer, value.byteOffset, value.byteLength)
      : new DataView(value as ArrayBuffer)
    return READERS[shortUuid(uuid)]?.(bytes) ?? {}
  } catch {
    // No bytes, or fewer than there should be.
    return {}
  }
}

const SWITCHED_OFF = 10001

/** False where the member has refused it, now or earlier: then nobody is asked again. */
export async function openBluetooth(): Promise<boolean> {
  if (!host.openBluetoothAdapter || !host.startBluetoothDevicesDiscovery) throw new SensorTrouble('sensorNotHere')
  // #ifdef APP-PLUS
  if (!(await allowOnAndroid('bluetooth'))) return false
  // #endif
  return call('openBluetoothAdapter').then(
    () => true,
    (error: { errCode?: number; code?: number }) => {
      if (/auth den|permission denied/.test(failureText(error))) return false
      if ((error.errCode ?? error.code) !== SWITCHED_OFF) throw error
      // So an iPhone calls a refusal, too.
      if (uni.getAppAuthorizeSetting?.().bluetoothAuthorized === 'denied') return false
      throw new SensorTrouble('sensorOff')
    },
  )
}

/** Those nearby, in the order in which they were seen first. */
export async function findSensors(milliseconds: number, unnamed: string): Promise<SensorDevice[]> {
  const found = new Map<string, SensorDevice>()
  const listener = ({ devices = [] }: { devices?: { deviceId?: string; name?: string; localName?: string }[] }) => {
    for (const { deviceId, name, localName } of devices) if (deviceId) found.set(deviceId, { deviceId, name: localName || name || unnamed })
  }
  try {
    host.onBluetoothDeviceFound?.(listener)
    await call('startBluetoothDevicesDiscovery', { allowDuplicatesKey: false })
    await new Promise((resolve) => setTimeout(resolve, milliseconds))
  } finally {
    await call('stopBluetoothDevicesDiscovery').catch(() => {})
    host.offBluetoothDeviceFound?.(listener)
  }
  return [...found.values()]
}

/** Known from the moment it is asked for, so that whoever leaves meanwhile leaves it behind. */
let linked: { deviceId: string; listeners: [event: string, listener: Listener][] } | undefined

function listen(event: string, listener: (event: never) => void): void {
  linked?.listeners.push([event, listener])
  host[`on${event}`]?.(listener)
}

export async function unlinkSensor(): Promise<void> {
  const link = linked
  linked = undefined
  for (const [event, listener] of link?.listeners ?? []) host[`off${event}`]?.(listener)
  if (link) await call('closeBLEConnection', { deviceId: link.deviceId }).catch(() => {})
}

/** Asks for all that it can tell of these three. */
async function subscribe(deviceId: string): Promise<number> {
  let count = 0
  const { services } = await call<{ services: Service[] }>('getBLEDeviceServices', { deviceId })
  for (const { uuid: serviceId } of services) {
    const { characteristics } = await call<{ characteristics: Service[] }>('getBLEDeviceCharacteristics', { deviceId, serviceId })
    for (const { uuid: characteristicId } of characteristics)
      if (READERS[shortUuid(characteristicId)]) {
        await call('notifyBLECharacteristicValueChange', { deviceId, serviceId, characteristicId, state: true })
        count++
      }
  }
  return count
}

/** Drops the one before it. False when it was given up meanwhile. */
export async function linkSensor(deviceId: string, take: (reading: Reading) => void, lost: () => void): Promise<boolean> {
  if (!host.createBLEConnection) throw new SensorTrouble('sensorNotHere')
  await unlinkSensor()
  const link = { deviceId, listeners: [] }
  linked = link
  try {
    await call('createBLEConnection', { deviceId, timeout: 10_000 })
    if (linked === link && !(await subscribe(deviceId))) throw new SensorTrouble('sensorForeign')
  } catch (error) {
    if (linked === link) await unlinkSensor()
    throw error
  }
  if (linked !== link) {
    // The connection came after it had been closed.
    if ((linked as typeof link | undefined)?.deviceId !== deviceId) await call('closeBLEConnection', { deviceId }).catch(() => {})
    return false
  }

  listen('BLECharacteristicValueChange', ({ characteristicId, value }: { characteristicId: string; value: unknown }) => {
    const reading = readSensor(characteristicId, value)
    if (Object.values(reading).some(isFigure)) take(reading)
  })
  listen('BLEConnectionStateChange', (state: { deviceId: string; connected: boolean }) => {
    // Phones tell it also to whoever has closed the connection.
    if (linked === link && state.deviceId === deviceId && !state.connected) lost()
  })
  return true
}
