/** Where the member is, always in the coordinates of Chinese maps, and always answered in time. */
// #ifdef APP-PLUS
import { allowOnAndroid } from '@/utils/android-permissions'
// #endif
// #ifndef H5
import { requestLocationPermission } from './permissions'
// #endif
import { logger } from '@/utils/log'
import { within } from '@/utils/within'
import { wgs84ToGcj02, type Coordinates } from './coordinates'
import { readPlace, type PlaceOptions } from './reading'

export { distanceBetween, wgs84ToGcj02, type Coordinates } from './coordinates'
export * from './permissions'

export type LocationType = 'wgs84' | 'gcj02'
export interface Position extends Coordinates {
  accuracy?: number
}
export interface LocationError {
  reason: 'timeout' | 'denied' | 'unavailable'
  errMsg: string
}
interface LocationOptions {
  timeout?: number
  isHighAccuracy?: boolean
}

const TIMEOUT_MS = 10000

const locationError = (reason: LocationError['reason'], errMsg: string): LocationError => ({ reason, errMsg })

/** Platforms tell a refusal, a slow answer and a missing signal only in words. */
function explain(error: unknown): LocationError {
  if (error instanceof Error) return locationError('unavailable', error.message)
  const text = typeof error === 'string' ? error : String((error as { errMsg?: string } | undefined)?.errMsg || 'getLocation:fail')
  return locationError(
    /auth|den(y|ied)|permission|scope|refuse|not allow|未授权/i.test(text)
      ? 'denied'
      : /time(d )?-?out|超时/i.test(text)
        ? 'timeout'
        : 'unavailable',
    text,
  )
}

async function ask(options: PlaceOptions, timeout: number): Promise<Position> {
  // #ifdef APP-PLUS
  // Whoever still reads what it is for is not late.
  await allowOnAndroid('location').catch(() => {})
  // #endif
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(locationError('timeout', 'getLocation:fail timeout')), timeout)
    readPlace(options)
      .then((reading) => {
        const { latitude, longitude, accuracy } = reading as Position
        if (!Number.isFinite(latitude) || !Number.isFinite(longitude) || (!latitude && !longitude))
          throw locationError('unavailable', 'getLocation:fail empty coords')
        resolve({ latitude, longitude, accuracy })
      })
      .catch((error) => reject((error as Partial<LocationError>)?.reason ? error : explain(error)))
      .finally(() => clearTimeout(timer))
  })
}

export function getLocationOnce(
  type: LocationType,
  { timeout = TIMEOUT_MS, isHighAccuracy = true }: LocationOptions = {},
): Promise<Position> {
  let longest = 5000
  // #ifdef H5
  // The framework takes it for the end of the whole reading.
  longest = timeout
  // #endif
  // #ifdef MP
  // Indoors its host looks for the place until then, and answers only afterwards.
  longest = Math.max(0, Math.min(longest, timeout - 1500))
  // #endif
  return ask({ type, isHighAccuracy, highAccuracyExpireTime: isHighAccuracy ? longest : 0 }, timeout)
}

export const getLocationPlain = (type: LocationType, timeout: number) => ask({ type, geocode: false }, timeout)

const converted = (position: Position): Position => ({ ...position, ...wgs84ToGcj02(position) })

export async function getGcj02Location(options: LocationOptions = {}) {
  await askAboutPlace()
  const convert = async () => ({ ...converted(await getLocationOnce('wgs84', options)), coordsType: 'gcj02', fallback: true })
  // #ifdef H5
  // Asked for gcj02, a browser reads its place all the same, and only then fails.
  return convert()
  // #endif
  // #ifndef H5
  try {
    return { ...(await getLocationOnce('gcj02', options)), coordsType: 'gcj02', fallback: false }
  } catch (first) {
    return convert().catch((second: LocationError) => {
      throw { ...(first as LocationError), ...second }
    })
  }
  // #endif
}

// #ifndef H5
/** In ms. An iPhone asks upon a reading, and looks for the place as soon as it may. */
const LONGEST_QUESTION = 20_000
// #endif

/** Whoever still reads the question is not late: a page's patience, too, begins afterwards. */
export async function askAboutPlace(): Promise<void> {
  // #ifndef H5
  await within(LONGEST_QUESTION, requestLocationPermission())
  // #endif
}

/** For lists that do without it when the phone is slow. */
export async function getPlaceWithin(timeout: number) {
  await askAboutPlace()
  return within(timeout, getGcj02Location({ timeout }))
}

/** For walks, where any reading is better than none. */
export async function getLocationWithFallbacks({ timeout = 12000 }: { timeout?: number } = {}) {
  await askAboutPlace()
  const attempts: [via: string, read: () => Promise<Position>][] = [
    ['wgs84-default', async () => converted(await getLocationPlain('wgs84', timeout))],
    ['wgs84-hi', async () => converted(await getLocationOnce('wgs84', { timeout }))],
    ['gcj02', () => getLocationPlain('gcj02', timeout)],
  ]
  // #ifdef MP
  // First what other pages may have read just now: its host answers only once in a while.
  attempts.reverse()
  // #endif
  let last: unknown
  for (const [via, read] of attempts) {
    try {
      return { ...(await read()), coordsType: 'gcj02', via }
    } catch (error) {
      logger.warn('[location] 尝试失败:', via, error)
      last = error
    }
  }
  throw last
}

export interface CompatOptions extends LocationOptions {
  success?: (position: Required<Position> & { speed: number; coordsType: string; fallback: boolean }) => void
  fail?: (error: LocationError) => void
  complete?: (result: unknown) => void
}

/** The same with callbacks, as the platform's own call has them. */
export async function getLocationCompat({ success, fail, complete, ...options }: CompatOptions = {}): Promise<void> {
  const tell = <Value,>(callback: ((value: Value) => void) | undefined, value: Value) => {
    try {
      callback?.(value)
    } catch {
      /* the caller's own trouble */
    }
  }
  await getGcj02Location(options).then(
    ({ latitude, longitude, fallback }) => {
      const position = { latitude, longitude, speed: 0, accuracy: 0, coordsType: 'gcj02', fallback }
      tell(success, position)
      tell(complete, position)
    },
    (error: LocationError) => {
      tell(fail, error)
      tell(complete, error)
    },
  )
}
