/**
 * The package of a trip that its member keeps on the device, to walk without a signal. Pages of a trip read the plan through
 * `readTrip`: where no answer comes, it is the one that was kept.
 */
import { isNotThere } from '@/api/codes'
import { bodyOf } from '@/api/helpers'
import { tripApi, type TripDay, type TripItem, type TripPlan, type TripPlanDetail } from '@/api/modules/trip'
import { tripWayApi, type OfflinePackage } from '@/api/modules/trip-way'
import { getOwnId } from '@/utils/auth'
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { recordOf } from '@/utils/fields'
import { createRequestError, type ApiRequestError } from '@/utils/request/errors'
import { logger } from '@/utils/log'
import { callPlatform } from '@/utils/platform'
import { momentText, serverNow } from '@/utils/server-time'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { dropApp, keepApp } from './app-copy'
import { isVerdict, withKept } from './arrivals'
import { isReached, stopsIn } from './plan'
import { planOf, tripOf } from './record'

const VERSION = 'trip_offline_'
const DATA = 'trip_offline_data_'
registerStorageKeys({ keep: [`${VERSION}*`] })
const NO_VERSION = 'v1'

const write = (planId: number, storedPackage: Partial<OfflinePackage>) => writeStorageSafe(DATA + planId, JSON.stringify(storedPackage))

/** Another member on the same phone has none. */
export function keptPackage(planId: number): Partial<OfflinePackage> | undefined {
  const storedPackage = recordOf(readStorageSafe<string | OfflinePackage>(DATA + planId, ''))
  return storedPackage.member_id && Number(storedPackage.member_id) === getOwnId() ? storedPackage : undefined
}

/** How far the member has come, with the arrivals that still wait to be sent. */
export function asItStands(plan: TripPlan, days: TripDay[] | undefined): TripPlan {
  const stops = withKept(stopsIn(days))
  const done = stops.filter(isReached).length
  if (!done || plan.status > 1) return plan
  const isOver = stops.every((stop) => isReached(stop) || stop.kind === 'hotel')
  return { ...plan, status: isOver ? 2 : 1, done_stops: done, progress_text: `${done}/${stops.length}` }
}
/** Those trips of this member that can be walked without a signal. */
export const keptTrips = (): TripPlan[] =>
  uni.getStorageInfoSync().keys.flatMap((key) => {
    const { plan, days } = (key.startsWith(DATA) && keptPackage(Number(key.slice(DATA.length)))) || {}
    return plan ? asItStands(planOf(plan), days) : []
  })

/** For the member who keeps it. False when the device is full: what was kept before stays. */
export const keepPackage = (planId: number, fresh: Partial<OfflinePackage>): boolean =>
  write(planId, { ...fresh, member_id: getOwnId() }) && writeStorageSafe(VERSION + planId, fresh.version || NO_VERSION)

/** The trip is gone. */
function dropPackage(planId: number): void {
  for (const key of [VERSION, DATA]) removeStorageSafe(key + planId)
  if (!uni.getStorageInfoSync().keys.some((key) => key.startsWith(DATA))) dropApp().catch(() => {})
}

/** The device holds just this version. */
export const isKept = (planId: number, version: string | undefined): boolean =>
  !!version && readStorageSafe<unknown>(VERSION + planId, '') === version && !!keptPackage(planId)

const TRIP_PAGES = ['plans', 'detail', 'next', 'supply', 'intensity', 'rain', 'review', 'offline']
/** With those on the way there from a new start: a member who came by a link has seen none of them yet. */
const PAGES = [
  '/',
  '/pages/guide/index',
  '/pages/home/index',
  '/pages/citywalk/index',
  ...TRIP_PAGES.map((page) => `/pages/citywalk/trip-${page}`),
]
/** The web app fetches the code of a page as it opens, so those that a walk leads to have to be here before. Elsewhere they are. */
export async function fetchPages(): Promise<void> {
  // #ifdef H5
  await Promise.all(PAGES.map((url) => callPlatform('preloadPage', { url })))
  // As long as the app stays open, the trip can be walked also where a browser keeps no copy of it.
  await keepApp().catch((error: unknown) => logger.warn('离线副本未存下:', error))
  // #endif
}

/** With a package at hand nobody waits longer for a weak signal. */
const PATIENCE_MS = 6000
const impatience = () =>
  new Promise<never>((_, reject) => setTimeout(() => reject(createRequestError('', { isTimeout: true })), PATIENCE_MS))

/** The answer, or what the kept package has in its place when none comes. A refusal is an answer. */
export async function readOrKept<Answer>(
  planId: number,
  ask: () => Promise<Answer>,
  inPackage: (kept: Partial<OfflinePackage>) => Answer | undefined,
): Promise<{ answer: Answer; isKept: boolean }> {
  const storedPackage = keptPackage(planId)
  const instead = storedPackage && inPackage(storedPackage)
  try {
    return { answer: await (instead ? Promise.race([ask(), impatience()]) : ask()), isKept: false }
  } catch (error) {
    if (!instead || isVerdict(error as ApiRequestError)) throw error
    return { answer: instead, isKept: true }
  }
}

/** With the trip itself and its ways out, which a package needn't hold, and the pages that show all of it. */
export async function fetchPackage(planId: number): Promise<Partial<OfflinePackage>> {
  const [fresh] = await Promise.all([tripWayApi.getOffline(planId).then(bodyOf), fetchPages()])
  if (fresh.ok === false || (fresh.plan && fresh.days)) return fresh
  const [trip, supply] = await Promise.all([
    readTrip(planId).catch(() => undefined),
    tripWayApi
      .getSupply(planId)
      .then(bodyOf)
      .catch(() => undefined),
  ])
  return { ...fresh, plan: trip?.plan, days: trip?.days, supply: fresh.supply ?? (supply as OfflinePackage['supply']) }
}

const wayThrough = (days: TripDay[] | undefined) =>
  JSON.stringify(stopsIn(tripOf({ days })?.days).map(({ id, name, arrive_time }) => [id, name, arrive_time]))
/** What the device keeps of a trip follows it, so that stops which were reached or dropped since don't come again without a signal. */
async function renewPackage(planId: number, { plan, days }: Pick<TripPlanDetail, 'plan' | 'days'>): Promise<void> {
  const storedPackage = keptPackage(planId)
  if (!storedPackage) return
  write(planId, { ...storedPackage, plan, days })
  // The app may be a newer one than that which kept them.
  if (wayThrough(storedPackage.days) === wayThrough(days)) return fetchPages()
  // Until the whole package has come, its other lists are those of the former way.
  removeStorageSafe(VERSION + planId)
  const fresh = await fetchPackage(planId)
  if (fresh.ok !== false) keepPackage(planId, fresh)
}

/** Offline a plan has neither costs nor lists. */
export type KnownTrip = TripPlanDetail & { isKept: boolean }

/** Nothing where the server knows no such trip. */
export async function readTrip(planId: number): Promise<KnownTrip | undefined> {
  const { answer, isKept } = await readOrKept<TripPlanDetail | undefined>(
    planId,
    async () => tripOf(await tripApi.getPlan(planId)),
    ({ plan, days }) => (plan && days ? tripOf({ plan, days }) : undefined),
  ).catch((error: unknown) => {
    if (isNotThere(error)) dropPackage(planId)
    throw error
  })
  if (answer && !isKept) renewPackage(planId, answer).catch(() => {})
  return answer && { ...answer, isKept }
}

/** The trip with the stops of each day changed as the server has done it: at once and on the device too, whatever becomes of the next reading. */
export function markStops(trip: KnownTrip, change: (stops: TripItem[]) => TripItem[]): KnownTrip {
  const days = trip.days.map((day) => ({ ...day, items: change(day.items) }))
  renewPackage(trip.plan.id, { ...trip, days }).catch(() => {})
  return { ...trip, days }
}
export const markReached = (trip: KnownTrip, stopId: number): KnownTrip =>
  markStops(trip, (stops) => stops.map((stop) => (stop.id === stopId ? { ...stop, status: 1, arrive_at: momentText(serverNow()) } : stop)))

/** For pages that are about the plan itself. */
export async function readPlan(planId: number): Promise<KnownTrip | undefined> {
  const trip = await readTrip(planId)
  return trip?.plan.id ? trip : undefined
}
