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

export const trailOf = (db: Database, memberId: number, limit: number): TrailEvent[] =>
  readers
    .flatMap((read) => read(db, memberId, limit))
    .sort((one, other) => other.at - one.at)
    .slice(0, limit)
