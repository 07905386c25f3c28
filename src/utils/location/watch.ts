/** Positions of somebody on the way, one after another, in the coordinates of Chinese maps. */
import { wgs84ToGcj02, type Coordinates } from './coordinates'
// #ifndef H5
import { callPlatform } from '@/utils/platform'
// #endif

/** Phones leave out what they can't tell. */
export interface LocationFix extends Coordinates {
  /** Metres. */
  accuracy?: number
  altitude?: number | null
  /** Metres a second; less than 0 when it isn't known. */
  speed?: number | null
}
export interface LocationWatch {
  /** Goes on while the app is out of sight. */
  isBackground: boolean
  stop: () => void
}

// #ifndef MP
const FIRST_FIX_MS = 20_000
// #endif

// #ifdef H5

/** The framework's own updates say yes while the browser still asks, and drop what the web app needs no map key for. */
function watchBrowser(take: (fix: LocationFix) => void): Promise<LocationWatch> {
  return new Promise((resolve, reject) => {
    let isOpen = false
    const { geolocation } = navigator
    const watch: LocationWatch = { isBackground: false, stop: () => geolocation.clearWatch(id) }
    const id = geolocation.watchPosition(
      ({ coords }) => {
        const { accuracy, altitude, speed } = coords
        const fix = { ...wgs84ToGcj02(coords), accuracy, altitude, speed }
        if (isOpen) return take(fix)
        isOpen = true
        resolve(watch)
        // Whoever waits for the watch wants this one, too.
        setTimeout(() => take(fix))
      },
      (error) => {
        if (isOpen) return
        watch.stop()
        reject(error)
      },
      { enableHighAccuracy: true, maximumAge: 0, timeout: FIRST_FIX_MS },
    )
  })
}
// #endif

// #ifndef H5
/** With a dark screen the phone sends no more places to an app that only has them in front. */
const keepAwake = (on: boolean) => void callPlatform('setKeepScreenOn', { keepScreenOn: on }).catch(() => {})
// #endif

// #ifdef APP-PLUS
/** The framework says yes here, too, while the phone still asks, and tells a refusal only to who listens for it. */
function watchPhone(take: (fix: LocationFix) => void): Promise<LocationWatch> {
  return new Promise((resolve, reject) => {
    let isOpen = false
    const stop = () => {
      clearTimeout(patience)
      uni.offLocationChange(hear as never)
      uni.offLocationChangeError(refuse)
      keepAwake(false)
      void callPlatform('stopLocationUpdate').catch(() => {})
    }
    const refuse = (error?: unknown) => {
      stop()
      reject(error)
    }
    const hear = (fix: LocationFix) => {
      if (isOpen) return take(fix)
      isOpen = true
      clearTimeout(patience)
      uni.offLocationChangeError(refuse)
      keepAwake(true)
      resolve({ isBackground: false, stop })
      setTimeout(() => take(fix))
    }
    const patience = setTimeout(refuse, FIRST_FIX_MS)
    uni.onLocationChange(hear as never)
    uni.onLocationChangeError(refuse)
    callPlatform('startLocationUpdate', { type: 'gcj02' } as never).catch(refuse)
  })
}
// #endif

/** Rejects when the member, the phone or the browser tells no place. `take` hears of each until the watch is stopped. */
export async function watchLocation(take: (fix: LocationFix) => void): Promise<LocationWatch> {
  // #ifdef H5
  return watchBrowser(take)
  // #endif
  // #ifdef APP-PLUS
  return watchPhone(take)
  // #endif
  // #ifdef MP
  const ask = (name: string) => callPlatform(name, { type: 'gcj02' })
  const isBackground = await ask('startLocationUpdateBackground').then(
    () => true,
    () => ask('startLocationUpdate').then(() => false),
  )
  if (!isBackground) keepAwake(true)
  const listener = take as (fix: object) => void
  uni.onLocationChange(listener)
  const stop = () => {
    try {
      uni.offLocationChange(listener)
    } catch {
      /* not offered everywhere */
    }
    if (!isBackground) keepAwake(false)
    void callPlatform('stopLocationUpdate').catch(() => {})
  }
  return { isBackground, stop }
  // #endif
}
