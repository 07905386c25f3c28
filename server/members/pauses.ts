/** What somebody holds is kept from everybody else. Whoever gives it up again and again lets others come first for a while. */
import { REFUSED } from '@/api/codes'
import { refuse, type Database, type Values } from '../family'
import { DAY, MINUTE, timeText } from '../time'

/** Once or twice is a change of mind. */
const MOST = 3
const MONTH = 30 * DAY
/** Whoever puts an order right holds it for less: that counts only in part. */
const WHOLE = 15 * MINUTE
/** The pause is so many times as long as it was held. */
const TIMES = 10

/**
 * Until when; nothing where the member may have it now. `heldSql` is SQL for how the member has held this one thing: `since` and
 * `until` when, and whether it was `used` in the end.
 */
export function pausedUntil(db: Database, heldSql: string, values: Values, now: number): number | undefined {
  // What was ordered at once counts once. What was held for weeks is remembered longer, or it would never come to several times.
  const all = db.all<{ since: number; until: number; used: number }>(
    `SELECT since, MAX(until) AS until, MAX(used) AS used FROM (${heldSql}) WHERE until + ${MOST - 1} * (until - since) > :monthAgo
    GROUP BY since ORDER BY MAX(until) DESC`,
    { ...values, monthAgo: now - MONTH },
  )
  const used = all.findIndex((one) => one.used)
  const givenUp = used < 0 ? all : all.slice(0, used)
  const time = givenUp.reduce((sum, { since, until }) => sum + until - since, 0)
  const times = givenUp.reduce((sum, { since, until }) => sum + Math.min(1, (until - since) / WHOLE), 0)
  if (times < MOST) return undefined
  // Counted from the first time: whoever has waited for it already doesn't wait again. Members read the minute: until then it holds.
  const end = Math.floor(Math.min(givenUp.at(-1)!.until + TIMES * time, givenUp[0]!.until + MONTH) / MINUTE) * MINUTE
  return end > now ? end : undefined
}

export function checkPause(db: Database, name: string, heldSql: string, values: Values, now: number): void {
  const until = pausedUntil(db, heldSql, values, now)
  if (until) refuse(REFUSED.notNow, `「${name}」最近 ${MOST} 次留给你，都放弃了。先让给别人，${timeText(until).slice(0, 16)} 以后再来`)
}
