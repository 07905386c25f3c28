/** What a member does and likes, in figures: the last 30 days beside the 30 before. */
import type { PortraitFigure, UserPortrait } from '@/api/modules/ai-insights'
import { CHINA } from '@/utils/server-time'
import type { Database } from '../family'
import { DAY, dayText, startOfDay, timeText } from '../time'
import { allDeeds, changeOf } from '../tasks/deeds'
import { closeBrands, productInterests } from './interests'
import { sumsOf } from './own-figures'
import { levelOf } from '../eggs/levels'
import { cardOf, memberById } from '../members/members'

const MONTH = 30 * DAY
const WEEKS = 6
const MOST_INTERESTS = 5
const MOST_BRANDS = 3
/**
 * These must be the very words that `allDeeds` gives as `kind`. They also set the order of the
 * figures.
 */
const DEED_KINDS = ['signins', 'tasks', 'games', 'orders', 'posts', 'comments'] as const

function figuresOf(db: Database, memberId: number, now: number): PortraitFigure[] {
  // Today counts as one of the 30 days, hence the added `DAY`. The end is excluded by the queries,
  // so `now + 1` lets in what happens at `now` itself.
  const [since, until] = [startOfDay(now) + DAY - MONTH, now + 1]
  const eggs = sumsOf(db, { memberId, since, until })
  const eggsBefore = sumsOf(db, { memberId, since: since - MONTH, until: since })
  // One pass over 60 days fills both months: each comparison is 1 or 0, and TOTAL adds them up on
  // either side of `since`.
  const deeds = db.all<{ kind: string; count: number; before: number }>(
    `SELECT kind, TOTAL(at >= :since) AS count, TOTAL(at < :since) AS before FROM ${allDeeds()} WHERE member_id = :memberId AND at >= :start AND at < :until GROUP BY kind`,
    { memberId, since, start: since - MONTH, until },
  )
  return [
    ...(['earned', 'spent'] as const).map((key) => ({ key, value: eggs[key], change: changeOf(eggs[key], eggsBefore[key]) })),
    ...DEED_KINDS.map((key) => {
      // A kind without deeds in both months has no row, so it becomes 0 and 0 and still gets its
      // figure.
      const { count = 0, before = 0 } = deeds.find(({ kind }) => kind === key) ?? {}
      return { key, value: count, change: changeOf(count, before) }
    }),
  ]
}

export function portraitOf(db: Database, memberId: number, now: number): UserPortrait {
  const member = memberById(db, memberId)
  const level = levelOf(member.growth)
  // Interests whose category has no name here are dropped before the list is cut to five, so they
  // take no place from others. The map of interests is already sorted, strongest first.
  const names = new Map(db.all<{ id: number; name: string }>('SELECT id, name FROM category').map(({ id, name }) => [id, name]))
  // Both ends of `days` are starts of days, so somebody who joined today is at day 1, and at day 2
  // after the next midnight. `active_days` shifts moments by `CHINA` before dividing, so that
  // several deeds on one local day count once.
  const today = startOfDay(now)
  return {
    ...cardOf(member),
    level: level.level,
    level_name: level.name,
    days: Math.floor((today - startOfDay(member.created_at)) / DAY) + 1,
    active_days: db.value<number>(
      `SELECT COUNT(DISTINCT (at + ${CHINA}) / ${DAY}) FROM ${allDeeds()} WHERE member_id = :memberId AND at >= :since AND at <= :now`,
      { memberId, since: today - 29 * DAY, now },
    )!,
    updated_at: timeText(now),
    figures: figuresOf(db, memberId, now),
    weeks: Array.from({ length: WEEKS }, (_, i) => {
      // Weeks are stretches of seven days counted back from the end of today, not calendar weeks.
      // On 10 March the last one starts on 4 March and is labelled 03/04.
      const since = today + DAY - (WEEKS - i) * 7 * DAY
      return { label: dayText(since).slice(5).replace('-', '/'), value: sumsOf(db, { memberId, since, until: since + 7 * DAY }).earned }
    }),
    interests: [...productInterests(db, memberId)]
      .filter(([id]) => names.has(id))
      .slice(0, MOST_INTERESTS)
      .map(([id, share]) => ({ name: names.get(id)!, score: Math.round(100 * share) })),
    brands: [...closeBrands(db, memberId).keys()]
      .slice(0, MOST_BRANDS)
      .flatMap((id) => db.all<{ id: number; name: string; logo: string }>('SELECT id, name, logo FROM brand WHERE id = :id', { id })),
  }
}
