/** What members do, whatever it is, and how much of it there was beside the time before. */
import { allFamilies, type Database } from '../family'

/** In SQL: rows of `member_id`, `kind` and the moment `at`, of these kinds or of all. */
export const allDeeds = (kinds?: string[]): string =>
  `(${allFamilies()
    .flatMap(({ deeds = {} }) => Object.entries(deeds))
    .filter(([kind]) => !kinds || kinds.includes(kind))
    .map(([kind, deed]) => `SELECT '${kind}' AS kind, ${deed}`)
    .join(' UNION ALL ')})`

/** How many members did one of these things, or anything at all, from one moment up to another. */
export const doersOf = (db: Database, since: number, until: number, kinds?: string[]): number =>
  db.value<number>(`SELECT COUNT(DISTINCT member_id) FROM ${allDeeds(kinds)} WHERE at >= :since AND at < :until`, { since, until })!

/** Beyond this there was next to nothing before, and percents of that say nothing. */
const MOST_CHANGE = 300

/** In percent, with a decimal where that says more. */
export function changeOf(value: number, before: number): number | undefined {
  const change = (100 * (value - before)) / before
  return before && change <= MOST_CHANGE ? (Math.abs(change) < 100 ? Math.round(10 * change) / 10 : Math.round(change)) : undefined
}
