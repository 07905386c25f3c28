/**
 * The package of a trip that its member keeps on the device, to walk without a signal. Pages of a trip read the plan through
 * `readTrip`: where no answer comes, it is the one that was kept.
 */
import { tripApi, type TripDay, type TripPlan, type TripPlanDetail } from '@/api/modules/trip'
import type { OfflinePackage } from '@/api/modules/trip-way'
import { getStoredUserInfo } from '@/utils/auth'
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { recordOf } from '@/utils/fields'
import { createRequestError, type ApiRequestError } from '@/utils/request/errors'
import { callPlatform } from '@/utils/platform'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { isVerdict, withKept } from './arrivals'
import { isReached, stopsIn } from './plan'

const VERSION = 'trip_offline_'
const DATA = 'trip_offline_data_'
registerStorageKeys({ keep: [`${VERSION}*`] })
const NO_VERSION = 'v1'

const write = (planId: number, kept: Partial<OfflinePackage>) => writeStorageSafe(DATA + planId, JSON.stringify(kept))

/** Another member on the same phone has none. */
export function keptPackage(planId: number): Partial<OfflinePackage> | undefined {
  const kept = recordOf(readStorageSafe<string | OfflinePackage>(DATA + planId, ''))
  return kept.member_id && Number(kept.member_id) === Number(getStoredUserInfo()?.id) ? kept : undefined
}

/** How far the member has come, with the arrivals that still wait to be sent. */
function asItStands(plan: TripPlan, days: TripDay[] | undefined): TripPlan {
  const stops = withKept(stopsIn(days))
  const done = stops.filter(isReached).length
  if (!done || Number(plan.status) > 1) return plan
  const isOver = stops.every((stop) => isReached(stop) || stop.kind === 'hotel')
  return { ...plan, status: isOver ? 2 : 1, done_stops: done, progress_text: `${done}/${stops.length}` }
}
/** Those trips of this member that can be walked without a signal. */
export const keptTrips = (): TripPlan[] =>
  uni.getStorageInfoSync().keys.flatMap((key) => {
    const { plan, days } = (key.startsWith(DATA) && keptPackage(Number(key.slice(DATA.length)))) || {}
    return plan ? asItStands(plan, days) : []
  })

/** False when the device is full: what was kept before stays. */
export const keepPackage = (planId: number, fresh: Partial<OfflinePackage>): boolean =>
  write(planId, fresh) && writeStorageSafe(VERSION + planId, fresh.version || NO_VERSION)

/** The device holds just this version. */
export const isKept = (planId: number, version: string | undefined): boolean =>
  !!version && readStorageSafe<unknown>(VERSION + planId, '') === version && !!keptPackage(planId)

const PAGES = ['plans', 'detail', 'next', 'supply', 'rain', 'review', 'offline']
/** The web app fetches the code of a page as it opens, so those that a walk leads to have to be here before. Elsewhere they are. */
export async function fetchPages(): Promise<void> {
  // #ifdef H5
  await Promise.all(PAGES.map((page) => callPlatform('preloadPage', { url: `/pages/citywalk/trip-${page}` })))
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
  const kept = keptPackage(planId)
  const instead = kept && inPackage(kept)
  try {
    return { answer: await (instead ? Promise.race([ask(), impatience()]) : ask()), isKept: false }
  } catch (error) {
    if (!instead || isVerdict(error as ApiRequestError)) throw error
    return { answer: instead, isKept: true }
  }
}

/** What a plan has offline: neither costs nor lists. */
export type KnownTrip = Pick<TripPlanDetail, 'plan' | 'days'> & Partial<TripPlanDetail> & { isKept: boolean }

export async function readTrip(planId: number): Promise<KnownTrip> {
  const { answer, isKept } = await readOrKept<Pick<TripPlanDetail, 'plan' | 'days'>>(
    planId,
    () => tripApi.getPlan(planId),
    ({ plan, days }) => plan && days && { plan, days },
  )
  const kept = !isKept && keptPackage(planId)
  if (kept) {
    // So that stops which were reached since don't come again without a signal.
    write(planId, { ...kept, plan: answer.plan, days: answer.days })
    // The app may be a newer one than that which kept them.
    fetchPages().catch(() => {})
  }
  return { ...answer, isKept }
}
