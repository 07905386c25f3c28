/**
 * What happened on a member's walks, for the record of their footprints. Whoever knows of something names it:
 *
 *   defineTrail((db, memberId, limit) => …)      the newest first, no more than `limit`
 */
import type { FootprintKind } from '@/api/modules/footprint'
import type { Database } from '../family'

export interface TrailEvent {
  type: FootprintKind
  at: number
  title: string
  city?: string
  /** The page that shows it. */
  route?: string
}

const readers: ((db: Database, memberId: number, limit: number) => TrailEvent[])[] = []
export const defineTrail = (read: (typeof readers)[number]) => void readers.push(read)

/** So many of each kind: a day with many likes leaves the walks of last month where they are. */
export function trailOf(db: Database, memberId: number, limit: number): TrailEvent[] {
  const counts: Partial<Record<FootprintKind, number>> = {}
  return readers
    .flatMap((read) => read(db, memberId, limit))
    .sort((one, other) => other.at - one.at)
    .filter(({ type }) => (counts[type] = (counts[type] ?? 0) + 1) <= limit)
}
