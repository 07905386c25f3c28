/** The city that lists are made for: the member's choice, else where the member is. Found once, known everywhere. */
import { reactive } from 'vue'
import { answered } from '@/api/helpers'
import { citywalkApi, type CitywalkCity } from '@/api/modules/citywalk'
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { t } from '@/utils/i18n'
import { within } from '@/utils/within'
import { readPosition } from './footprint'
import {
  allowLocationScope,
  distanceBetween,
  getGcj02Location,
  getPermissionStatus,
  requestLocationPermission,
  type Coordinates,
} from '@/utils/location'

export * from './footprint'

/** Written by the city picker. */
export const LOCATION_CITY_CACHE_KEY = 'citywalk_city'
/** The same under the name by which trips know it; a phone may hold this one alone. */
export const TRIP_CITY_KEY = 'kx_city'
const DEFAULT_CITY = '广州'
const LOCATING_TIMEOUT_MS = 10000
/** A server that takes longer hangs. */
const PATIENCE_MS = 6000
/** Beyond this a member is in no city that the walks cover. */
const CITY_REACH_M = 100000
/** Whoever is on foot may be some streets further on after five minutes. */
const PLACE_LASTS_MS = 5 * 60_000
/** Within it the same things are near. */
const SAME_PLACE_M = 100
/** So far on it may be another city. */
const SAME_CITY_M = 10_000
/** No list waits longer to learn that its member has moved on. */
const FOLLOWING_MS = 2000

registerStorageKeys({ keep: [LOCATION_CITY_CACHE_KEY, TRIP_CITY_KEY] })

export interface LocatedCity {
  city: string
  label: string
  supported: boolean
}
export interface LocationQuery {
  scene: string
  coordinate_system: 'gcj02'
  latitude?: number
  longitude?: number
  city_code?: string
  location_source?: 'wechat' | 'manual'
}

export const cityState = reactive({
  manual: null as { city: string; label: string } | null,
  cities: [] as CitywalkCity[],
  result: { city: '', label: '', supported: false } as LocatedCity,
  position: null as (Coordinates & { coordinate_system: 'gcj02' }) | null,
  done: false,
  loading: false,
})

let run: Promise<void> | undefined
let begunAt = 0
/** The member had not allowed the app to look for them. */
let wasBarred = false
/** They were asked, and didn't. */
let wasRefused = false
let lookingAgain: Promise<void> | undefined

const normalizeCity = (name = '') => name.trim().replace(/市$/, '')

/** Some pickers store the name alone. */
function readManualCity(): typeof cityState.manual {
  const stored = readStorageSafe<string | { city?: string; label?: string } | null>(LOCATION_CITY_CACHE_KEY, null)
  const { city = '', label = '' } = typeof stored === 'string' ? { city: stored } : (stored ?? {})
  return city ? { city, label: label || city } : null
}

const listed = (name: string) => cityState.cities.find(({ city }) => normalizeCity(city) === normalizeCity(name))

/** While the list is unknown, nobody can say that a city is missing there. */
const isCovered = (name: string) => !cityState.cities.length || !!listed(name)

/** A city that stands for its whole province is named once. */
function labelOf(province = '', city: string): string {
  const name = province.replace(/(省|市|特别行政区|(壮族|回族|维吾尔)?自治区)$/, '')
  return name && name !== city ? `${name}·${city}` : city
}

/** When the place was last looked for. */
let placedAt = 0
/** Where the member was when their city was looked up: whoever looks at the app all along the way gets far by short ways. */
let cityPlace: Coordinates | undefined
let following: Promise<void> = Promise.resolve()

/**
 * The nearest shop changes with every walk, and the city with a journey. Nobody is asked again, and a place that can't be read stays
 * as it was.
 */
function follow(): Promise<void> {
  if (cityState.position && Date.now() - placedAt > PLACE_LASTS_MS) {
    placedAt = Date.now()
    following = readPosition().then((place) => {
      if (!place || !cityState.position) return
      if (distanceBetween(place, cityState.position) >= SAME_PLACE_M)
        cityState.position = { latitude: place.latitude, longitude: place.longitude, coordinate_system: 'gcj02' }
      if (!cityPlace || distanceBetween(place, cityPlace) < SAME_CITY_M) return
      cityState.done = false
      void locateCity()
    })
  }
  return following
}

async function readMember(): Promise<Coordinates | undefined> {
  placedAt = Date.now()
  wasBarred = wasRefused = !(await allowLocationScope())
  if (wasBarred) return undefined
  return getGcj02Location({ timeout: LOCATING_TIMEOUT_MS }).catch(() => undefined)
}

/** The reading and the question before it share one limit. */
const atMost = <Value,>(work: Promise<Value>, ms: number) =>
  Promise.race([work, new Promise<undefined>((resolve) => setTimeout(() => resolve(undefined), ms))])

const mayLook = async () => (await getPermissionStatus()).location === 'granted'

/** Nothing when the server could not be asked and no city of the list is near. */
function cityAt(place: Coordinates, answer?: { city?: string; province?: string }): LocatedCity | undefined {
  if (answer?.city) {
    const name = normalizeCity(answer.city)
    const knownCity = listed(name)
    return knownCity
      ? { city: knownCity.city, label: knownCity.label || knownCity.city, supported: true }
      : { city: name, label: labelOf(answer.province, name), supported: isCovered(name) }
  }
  const near = cityState.cities
    .filter(({ center }) => center)
    .map((city) => ({
      ...city,
      distance: distanceBetween(place, { latitude: Number(city.center!.lat), longitude: Number(city.center!.lng) }),
    }))
    .sort((one, other) => one.distance - other.distance)[0]
  if (near && near.distance <= CITY_REACH_M) return { city: near.city, label: near.label || near.city, supported: true }
  return answer && { city: '', label: t('city.here'), supported: false }
}

/** `knownPlace` is where the member was found before, when only the server had not answered. */
async function locate(knownPlace: Coordinates | null): Promise<Partial<typeof cityState>> {
  let done = true
  wasBarred = false
  const orLater = async <Answer extends object>(call: Promise<Answer | null>) => {
    const answer = await answered(call)
    done &&= !!answer
    return answer
  }
  const manual = readManualCity()
  const answer = await orLater(citywalkApi.getCitywalkCities())
  if (answer) cityState.cities = Array.isArray(answer.list) ? answer.list : []
  cityState.manual = manual
  if (manual) return { done, position: null, result: { ...manual, supported: isCovered(manual.city) } }
  wasBarred = !(await mayLook())
  if (wasBarred) return { done, result: { city: '', label: '', supported: false } }
  const place = knownPlace ?? (await atMost(readMember(), LOCATING_TIMEOUT_MS))
  if (!place) return { done, position: null, result: { city: DEFAULT_CITY, label: t('city.usual'), supported: true } }
  cityPlace = place
  const { latitude, longitude } = place
  const found = cityAt(place, await orLater(citywalkApi.locateCitywalkCity({ lat: latitude, lng: longitude })))
  return { done, position: { latitude, longitude, coordinate_system: 'gcj02' }, result: found ?? cityState.result }
}

/**
 * Fills `cityState`, once unless forced; what the server did not answer is asked again by whoever comes next. Calls at the
 * same time share one run, and only the newest one counts. Whoever asks while it hangs goes on with what is known.
 */
export function locateCity(force = false): Promise<void> {
  if (force) {
    run = undefined
    cityState.done = false
  }
  // On whatever page somebody has allowed it since, the whole app knows where they are.
  if (cityState.done && wasBarred) return (lookingAgain ??= locateIfAllowed().finally(() => void (lookingAgain = undefined)))
  if (cityState.done) {
    void follow()
    return Promise.resolve()
  }
  if (run) return Date.now() - begunAt < PATIENCE_MS ? run : Promise.resolve()
  cityState.loading = true
  begunAt = Date.now()
  const thisRun: Promise<void> = locate(force ? null : cityState.position)
    .catch(() => ({}))
    .then((found) => {
      if (run === thisRun) Object.assign(cityState, found, { loading: false })
    })
    .finally(() => {
      if (run === thisRun) run = undefined
    })
  run = thisRun
  void within(PATIENCE_MS, thisRun).then(() => {
    if (run === thisRun) cityState.loading = false
  })
  return thisRun
}

/** Asks nobody twice: home and lists come here each time they are shown. */
async function locateIfAllowed(): Promise<void> {
  if ((await mayLook()) && (!wasRefused || (await allowLocationScope(false)))) await locateCity(true)
}

/** One choice for the whole app; trips are planned for it, too. Without a name it is the city where the member is. */
export async function chooseCity(city: string): Promise<void> {
  for (const key of [LOCATION_CITY_CACHE_KEY, TRIP_CITY_KEY]) {
    if (city) writeStorageSafe(key, city)
    else removeStorageSafe(key)
  }
  if (!city) await within(LOCATING_TIMEOUT_MS, requestLocationPermission())
  await locateCity(true)
}

/** Where a map begins that knows nothing better yet: in the middle of the member's city. */
export async function cityCentre(): Promise<Coordinates | undefined> {
  await locateCity()
  const middle = listed(cityState.result.city)?.center
  return cityState.position ?? (middle && { latitude: Number(middle.lat), longitude: Number(middle.lng) })
}

/** Where the member is, as far as that is known already. */
export function knownLocationQuery(scene: string): LocationQuery {
  const { position, manual } = cityState
  const query: LocationQuery = { scene, coordinate_system: 'gcj02' }
  if (position?.latitude && position.longitude)
    return { ...query, latitude: position.latitude, longitude: position.longitude, location_source: 'wechat' }
  return manual ? { ...query, city_code: manual.city, location_source: 'manual' } : query
}

/** What a list needs to put the nearest first. */
export async function buildLocationQuery(scene = 'mall', force = false): Promise<LocationQuery> {
  await locateCity(force)
  await within(FOLLOWING_MS, follow())
  return knownLocationQuery(scene)
}
