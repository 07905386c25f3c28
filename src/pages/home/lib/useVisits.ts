/** What has changed for the member since they were last here: the page begins with that. */
import { shallowRef } from 'vue'
import { daysBetween } from '@/utils/server-time'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

const VISIT_KEY = 'home_last_visit'
/** Whoever comes back sooner has not been away. */
const AWAY_MS = 30 * 60_000

interface Visit {
  member: string
  at: number
  eggs: number
}

export interface Absence {
  days: number
  /** Gold eggs that came meanwhile, 0 when some were spent. */
  gained: number
}

/** Whether a member was here on this phone: who then finds themselves logged out is no newcomer. */
export const wasHere = (): boolean => !!readStorageSafe<Partial<Visit>>(VISIT_KEY, {}).member

export function useVisits(member: () => string) {
  const absence = shallowRef<Absence>({ days: 0, gained: 0 })

  /** Belongs after each balance that the server has told. */
  function noteVisit(eggs: number, now = Date.now()): void {
    const last = readStorageSafe<Partial<Visit>>(VISIT_KEY, {})
    if (last.member !== member()) absence.value = { days: 0, gained: 0 }
    else if (now - Number(last.at) > AWAY_MS)
      absence.value = { days: daysBetween(Number(last.at), now), gained: Math.max(0, eggs - Number(last.eggs)) }
    writeStorageSafe(VISIT_KEY, { member: member(), at: now, eggs } satisfies Visit)
  }

  return { absence, noteVisit }
}
