/*
 * Checks how values of a Bluetooth sensor are read, and how `useSensor` finds, connects and lets
 * go of a device. The Bluetooth calls of `uni` are replaced before each test by ones that answer
 * at once, and the listeners they register are kept, so a test can send events itself. `linked`
 * goes through the search and leaves the end of the connecting to the test. What the member is
 * told is checked through the toasts, and what is let go through `closed`.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { readSensor, shortUuid } from './sensor'
import { useSensor } from './useSensor'

const bytes = (...values: number[]) => new Uint8Array(values).buffer

// Short and long names and either case are read alike, and a typed array as well as a buffer.
// Values that are cut short, out of range or zero, unknown characteristics and plain text give an
// empty reading, not an error.
it.each([
  ['2a37', bytes(1, 120, 0), { heartRate: 120 }],
  ['00002a37-0000-1000-8000-00805f9b34fb', bytes(0, 72), { heartRate: 72 }],
  ['2A37', bytes(0, 0), {}],
  ['2A37', bytes(1, 45, 1), {}],
  ['2A37', bytes(1, 120), {}],
  ['2A6E', new Uint8Array([0xc4, 0x09]), { temperature: 25 }],
  ['2A6E', bytes(0x2c, 0xe8), {}],
  ['2A6D', bytes(0x02, 0x76, 0x0f, 0), { pressure: 1013.3 }],
  ['2A6D', bytes(0, 0, 0, 0), {}],
  ['2A19', bytes(50), {}],
  ['2A37', 'text', {}],
])('reads %s', (uuid, value, reading) => {
  expect(readSensor(uuid, value)).toEqual(reading)
})

/** A host with one sensor nearby, which tells what its services are. */
const host = uni as unknown as Record<string, unknown>
const listeners: Record<string, (event: object) => void> = {}
const closed = vi.fn()
/**
 * Read when the host is asked, so a test can change what the sensor offers after the setup.
 */
let characteristic: string
/**
 * The connection succeeds once this has settled; a pending promise holds it up.
 */
let connected: () => Promise<void> | undefined
// All calls are put back each time, as tests replace or delete some of them.
beforeEach(() => {
  characteristic = '2A37'
  connected = () => undefined
  closed.mockReset()
  // Turns a result into the callback style of `uni`, and waits for it first if it is a promise.
  const answer =
    (result: () => unknown) =>
    async ({ success }: { success: (result: unknown) => void }) =>
      success(await result())
  Object.assign(host, {
    openBluetoothAdapter: answer(() => ({})),
    startBluetoothDevicesDiscovery: answer(() =>
      ['心率带', '心率带 2'].forEach((name, id) => listeners.BluetoothDeviceFound!({ devices: [{ deviceId: `d${id}`, name }] })),
    ),
    stopBluetoothDevicesDiscovery: answer(() => ({})),
    createBLEConnection: answer(() => connected()),
    closeBLEConnection: ({ deviceId, success }: { deviceId: string; success: (result: object) => void }) => {
      closed(deviceId)
      success({})
    },
    getBLEDeviceServices: answer(() => ({ services: [{ uuid: '180D' }] })),
    getBLEDeviceCharacteristics: answer(() => ({ characteristics: [{ uuid: characteristic }] })),
    notifyBLECharacteristicValueChange: answer(() => ({})),
  })
  // Taking a listener off deletes it, so an event sent after that would fail the test.
  for (const event of ['BluetoothDeviceFound', 'BLECharacteristicValueChange', 'BLEConnectionStateChange']) {
    host[`on${event}`] = (listener: (event: object) => void) => void (listeners[event] = listener)
    host[`off${event}`] = () => void delete listeners[event]
  }
})
const toasts = () => platform.calls('showToast').map(({ title }) => title)

/**
 * The five seconds let the search for devices run out. `done` is handed back inside an object,
 * because a promise returned directly would be awaited along with `linked`, and no test could
 * leave while the connection is pending.
 */
async function linked() {
  vi.useFakeTimers()
  const { page, model } = await openModel(useSensor)
  const done = model.toggle()
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  return { page, model, done }
}

// A sensor that drops away loses its name but not its last reading of 80. Turning it off by hand
// clears the reading as well.
it('keeps the last readings when the sensor drops away, and forgets them when it is let go', async () => {
  const { model, done } = await linked()
  await done
  expect(model.sensor).toMatchObject({ isOn: true, name: '心率带' })
  listeners.BLECharacteristicValueChange!({ characteristicId: '2A37', value: bytes(0, 80) })
  listeners.BLEConnectionStateChange!({ deviceId: 'd0', connected: false })
  expect(model.sensor).toMatchObject({ isOn: false, name: '', reading: { heartRate: 80 } })

  const again = await linked()
  await again.done
  await again.model.toggle()
  expect(again.model.sensor).toMatchObject({ isOn: false, reading: {} })
  expect(toasts()).toEqual(['码表已连接', '码表连接已断开', '码表已连接', '码表已断开'])
})

// A device without a usable characteristic is closed again after the hint. One that connects only
// after the page has gone is closed too, but without another toast.
it('leaves no foreign device connected, nor one that answers after the page has gone', async () => {
  characteristic = '2A19'
  await (
    await linked()
  ).done
  expect([toasts(), closed.mock.calls]).toEqual([['该设备没有心率、温度或气压服务'], [['d0']]])

  characteristic = '2A37'
  let answer = () => {}
  connected = () => new Promise<void>((resolve) => (answer = resolve))
  const { page, done } = await linked()
  page.unmount()
  // Forgets the earlier closing, so the one counted below must come from the late answer.
  closed.mockReset()
  answer()
  await done
  expect([toasts(), closed.mock.calls]).toEqual([['该设备没有心率、温度或气压服务'], [['d0']]])
})

it('leads whoever refused Bluetooth to the settings, and says when it is off', async () => {
  const refuse = (error: object) => (host.openBluetoothAdapter = ({ fail }: { fail: (error: object) => void }) => fail(error))
  const { model } = await openModel(useSensor)
  platform.answers('showModal', { confirm: true })
  refuse({ errMsg: 'openBluetoothAdapter:fail auth deny' })
  await model.toggle()
  expect(platform.calls('showModal')).toMatchObject([{ title: '需要蓝牙权限' }])
  // The settings may open only after `toggle` has settled, so they are waited for.
  await vi.waitFor(() => expect(platform.calls('openSetting')).toHaveLength(1))
  refuse({ errMsg: 'openBluetoothAdapter:fail not available', errCode: 10001 })
  await model.toggle()
  // One toast for both tries: the refused permission was answered with the dialog alone.
  expect(toasts()).toEqual(['先打开手机的蓝牙'])
})

it('says where there is no Bluetooth, and nothing when the list is closed', async () => {
  platform.fails('showActionSheet', 'cancel')
  await (
    await linked()
  ).done
  delete host.createBLEConnection
  const { model } = await openModel(useSensor)
  await model.toggle()
  // The only toast is that of the missing Bluetooth, so closing the list of devices said nothing.
  expect(toasts()).toEqual(['当前环境不支持蓝牙码表'])
  // A long name shrinks to its four characters; anything else is merely put in capitals.
  expect(['0000180d-0000-1000-8000-00805f9b34fb', '2a37', 'x'].map(shortUuid)).toEqual(['180D', '2A37', 'X'])
})
