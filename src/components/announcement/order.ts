/** Which announcements come first. What a record lacks stands last, whichever way the order goes. */
import type { AnnouncementRecord } from '@/api/modules/daren-announcement'
import type { Foreign, FieldOf } from '@/utils/fields'
import { parseServerTime, serverNow } from '@/utils/server-time'
import type { NormalizedAnnouncement } from './record'

/** A whole text that is a number counts as one. */
function numberIn(announcement: Foreign<AnnouncementRecord>, name: FieldOf<AnnouncementRecord>): number | undefined {
  const value = announcement[name]
  // `Number` would turn blank text into 0, so the pattern lets through plain decimals such as "50"
  // or "-3.5" only; "1e3" and "12px" count as missing.
  if (typeof value !== 'number' && (typeof value !== 'string' || !/^\s*[+-]?(?:\d+(?:\.\d*)?|\.\d+)\s*$/.test(value))) return undefined
  const number = Number(value)
  return Number.isFinite(number) ? number : undefined
}

export const getAnnouncementMatchScore = (announcement: Foreign<AnnouncementRecord>): number =>
  numberIn(announcement, 'match_score') ?? -Infinity

/** In milliseconds. */
export const getAnnouncementDeadline = (announcement: Foreign<AnnouncementRecord>): number =>
  parseServerTime(announcement.deadline_time) ?? Infinity

/**
 * May fall below zero when more was used than planned, and still ranks before an unknown budget.
 * With 100 planned and 90 used it gives 10; a missing `budget_used` counts as 0.
 */
export function getAnnouncementRemainingBudget(announcement: Foreign<AnnouncementRecord>): number {
  const budget = numberIn(announcement, 'total_budget')
  return budget === undefined ? -Infinity : budget - (numberIn(announcement, 'budget_used') ?? 0)
}

export function isAnnouncementClosed(announcement: Foreign<AnnouncementRecord>, now = serverNow()): boolean {
  // A quota of 0 or none means places without limit, so the comparison with `taken_count` is
  // skipped.
  const quota = numberIn(announcement, 'total_quota') ?? 0
  return (
    !!numberIn(announcement, 'budget_status') ||
    (quota > 0 && (numberIn(announcement, 'taken_count') ?? 0) >= quota) ||
    numberIn(announcement, 'status') === 5 ||
    getAnnouncementDeadline(announcement) <= now
  )
}

/** Larger first. */
export function compareDescMissingLast(a: number, b: number, missing = -Infinity): number {
  // Must come first: two missing values are both infinite, and their difference would be NaN.
  if (a === b) return 0
  return a === missing ? 1 : b === missing ? -1 : b - a
}
/**
 * Negating turns a missing deadline, Infinity, into the -Infinity that stands last, and makes the
 * smaller number come first.
 */
const compareAsc = (a: number, b: number) => compareDescMissingLast(-a, -b)

export type AnnouncementOrder = 'match' | 'deadline' | 'budget'
type Comparison = (a: NormalizedAnnouncement, b: NormalizedAnnouncement) => number

const byDeadline: Comparison = (a, b) => compareAsc(getAnnouncementDeadline(a), getAnnouncementDeadline(b))
const byScore: Comparison = (a, b) => compareDescMissingLast(getAnnouncementMatchScore(a), getAnnouncementMatchScore(b))
const byBudget: Comparison = (a, b) => compareDescMissingLast(getAnnouncementRemainingBudget(a), getAnnouncementRemainingBudget(b))
const byLabel: Comparison = (a, b) => Number(!!a.statusLabel) - Number(!!b.statusLabel)

/** Equal ones keep the order in which they came. */
export function orderAnnouncements(list: NormalizedAnnouncement[], order: AnnouncementOrder, now = serverNow()): NormalizedAnnouncement[] {
  // One `now` serves the whole sort, so no record can close between two comparisons.
  const byClosed: Comparison = (a, b) => Number(isAnnouncementClosed(a, now)) - Number(isAnnouncementClosed(b, now))
  // The first comparison decides, and each later one only breaks a tie left by those before it.
  const steps: Record<AnnouncementOrder, Comparison[]> = {
    match: [byClosed, byScore, byDeadline, byBudget],
    deadline: [byLabel, byDeadline, byScore, byBudget],
    budget: [byLabel, byBudget, byScore, byDeadline],
  }
  // Sorts a copy, as `sort` would reorder the caller's list. The first result other than 0 is
  // kept, and the remaining comparisons are not run.
  return [...list].sort((a, b) => steps[order].reduce((found, compare) => found || compare(a, b), 0))
}
