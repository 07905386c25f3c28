/** Counts the shakes of the phone while `watch` wants them. */
import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { logger } from '@/utils/log'
import { callPlatform } from '@/utils/platform'

interface Pull {
  x: number
  y: number
}

/** A smaller change is a hand that trembles. Phones count in units of gravity, browsers and apps in m/s². */
const JERK = 0.55
let unit = 1
// #ifndef MP
unit = 9.81
// #endif
/** There and back is one shake. */
const REST_MS = 220

export function useShakes(onShake: () => void) {
  let isWanted = false
  let isHidden = false
  let isMissing = false
  let isOn = false
  let isSilent = true
  let last: Pull | undefined
  let shakenAt = 0

  function read({ x, y }: Pull) {
    const before = last
    last = { x: x / unit, y: y / unit }
    if (!before || Math.max(Math.abs(last.x - before.x), Math.abs(last.y - before.y)) < JERK) return
    isSilent = false
    if (Date.now() - shakenAt < REST_MS) return
    shakenAt = Date.now()
    onShake()
  }

  function start() {
    if (!isWanted || isHidden || isOn || isMissing) return
    isOn = true
    callPlatform('startAccelerometer', { interval: 'normal' }).then(
      () => (isOn ? uni.onAccelerometerChange(read) : stop(true)),
      () => void (isMissing = true),
    )
  }

  /** It may have begun only after it was called off. */
  function stop(late = false) {
    if (!isOn && !late) return
    isOn = false
    last = undefined
    try {
      uni.offAccelerometerChange(read)
      uni.stopAccelerometer()
    } catch (error) {
      logger.error('[brain_levels] 释放加速度计失败:', error)
    }
  }

  function watch(shouldWatch: boolean) {
    isWanted = shouldWatch
    if (shouldWatch) start()
    else stop()
  }
  onHide(() => {
    isHidden = true
    stop()
  })
  onShow(() => {
    isHidden = false
    start()
  })
  onUnload(() => watch(false))

  return {
    watch,
    /** Many browsers start the sensor and then tell nothing: until it has told of a movement, nobody can rely on it. */
    isSilent: () => isSilent || isMissing,
  }
}
