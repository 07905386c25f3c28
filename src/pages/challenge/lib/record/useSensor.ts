/** The button that links a sensor, and what the sensor tells. */
import { onUnload } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { pickDialog, showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { offerSettings } from '@/utils/location'
import { failureText, withoutPlatformWords } from '@/utils/platform'
import { whileLoading } from '@/utils/request'
import { findSensors, isSensorSupported, linkSensor, openBluetooth, SensorTrouble, unlinkSensor, type Reading } from './sensor'
import './texts'

const say = textsOf('sportRecord')
/**
 * The search takes this long in full, even when a sensor turns up at once.
 */
const SEARCH_MS = 4500
/** The host shows no more in its list. */
const OFFERED = 6

export function useSensor() {
  /** The last readings stay when it drops away. */
  const sensor = reactive({ isOn: false, name: '', reading: {} as Reading })
  const { isGone } = usePageTimers()
  // This also gives up a link still being made: linkSensor then finds itself replaced and returns
  // false.
  onUnload(() => void unlinkSensor())

  function lose() {
    Object.assign(sensor, { isOn: false, name: '' })
    showToast(say('sensorLost'))
  }

  async function link() {
    const isAllowed = await openBluetooth()
    // The page can go during any of these waits, so it is checked before the next dialog or toast.
    if (isGone()) return
    if (!isAllowed) return offerSettings('bluetooth')
    const devices = await whileLoading(say('sensorSearch'), () => findSensors(SEARCH_MS, say('sensorUnnamed')))
    if (isGone()) return
    if (!devices.length) return showToast(say('sensorNotFound'))
    const picked = await pickDialog(devices.slice(0, OFFERED).map(({ name }) => name))
    // The index fits the full list too, since the slice starts at its beginning. The first entry
    // is 0, hence the comparison with undefined.
    const device = picked !== undefined && devices[picked]
    if (!device || isGone()) return
    // Readings are merged, not replaced: a message with only a temperature leaves the last heart
    // rate standing.
    const isLinked = await whileLoading(say('sensorLinking'), () =>
      linkSensor(device.deviceId, (reading) => Object.assign(sensor.reading, reading), lose),
    )
    if (!isLinked) return
    Object.assign(sensor, { isOn: true, name: device.name })
    showToast(say('sensorLinked'), { done: true })
  }

  async function unlink() {
    // The listeners are removed before the connection closes, so this doesn't set off lose and its
    // toast. Unlike there, the readings are cleared as well.
    await unlinkSensor()
    Object.assign(sensor, { isOn: false, name: '', reading: {} })
    showToast(say('sensorLeft'))
  }

  function explain(error: unknown) {
    const text = failureText(error)
    if (isGone() || /cancel/i.test(text)) return
    // A SensorTrouble carries the key of its text, so it is translated here; other errors show the
    // platform's own words where some remain.
    if (error instanceof SensorTrouble) showToast(say(error.key))
    else showToast(withoutPlatformWords(text, say(/not supported/.test(text) ? 'noBluetooth' : 'sensorFailed')))
  }

  const { busy: isLinking, run: toggle } = useAction(async () => {
    if (sensor.isOn) return unlink()
    if (!isSensorSupported()) return showToast(say('sensorNotHere'))
    await link().catch(explain)
  })

  return { sensor, isLinking, toggle }
}
