/** Positions of somebody on the way, one after another, in the coordinates of Chinese maps. */
import { wgs84ToGcj02, type Coordinates } from './coordinates'
// #ifndef H5
import { callPlatform } from '@/utils/platform'
import { isPlaceExact, requestLocationPermission } from './permissions'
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

/** The settings may change it. */
export class PlaceRefused extends Error {}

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
/** Milliseconds: on a bicycle some five metres. */
const OFTEN = 1000
const DENIED = 1

/** The framework's own updates come every five seconds, and only roughly. */
function watchPhone(take: (fix: LocationFix) => void, coordsType: 'gcj02' | 'wgs84'): Promise<LocationWatch> {
  return new Promise((resolve, reject) => {
    let isOpen = false
    const stop = () => {
      clearTimeout(patience)
      plus.geolocation.clearWatch(id)
      keepAwake(false)
    }
    const refuse = (error?: unknown) => {
      // Below a bridge the phone loses its way for a while.
      if (isOpen) return
      stop()
      reject(error)
    }
    const patience = setTimeout(refuse, FIRST_FIX_MS)
    const id = plus.geolocation.watchPosition(
      ({ coords, coordsType: system = coordsType }) => {
        const fix = { ...coords, ...(system !== 'gcj02' && wgs84ToGcj02(coords as Coordinates)) } as LocationFix
        if (isOpen) return take(fix)
        isOpen = true
        clearTimeout(patience)
        keepAwake(true)
        resolve({ isBackground: false, stop })
        setTimeout(() => take(fix))
      },
      refuse,
      // Else a map service without a key answers for the satellites, too.
      {
        enableHighAccuracy: true,
        maximumAge: OFTEN,
        geocode: false,
        coordsType,
        ...(coordsType === 'wgs84' && { provider: 'system' as const }),
      },
    )
  })
}

async function watchAnyhow(take: (fix: LocationFix) => void): Promise<LocationWatch> {
  if (!(await requestLocationPermission()) || !(await isPlaceExact())) throw new PlaceRefused()
  // Only a map service knows the places of Chinese maps, and without its key the phone refuses to tell them.
  return watchPhone(take, 'gcj02').catch((error?: PlusGeolocationGeolocationError) => {
    if (error?.code === DENIED) throw new PlaceRefused()
    if (!error) throw error
    return watchPhone(take, 'wgs84')
  })
}
// #endif

/** Rejects when the member, the phone or the browser tells no place. `take` hears of each until the watch is stopped. */
export async function watchLocation(take: (fix: LocationFix) => void): Promise<LocationWatch> {
  // #ifdef H5
  return watchBrowser(take)
  // #endif
  // #ifdef APP-PLUS
  return watchAnyhow(take)
  // #endif
  // #ifdef MP
  // Each of the two below would ask the phone by itself, and after a second no Android never asks again.
  if (!(await requestLocationPermission()) || !(await isPlaceExact())) throw new PlaceRefused()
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
