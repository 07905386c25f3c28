/** What a member did in the last days, beside as many days before: eggs, tasks, orders, and the sales of a shop they run. */
import type { OwnFigures } from '@/api/modules/ai-tools'
import type { Database } from '../family'
import { DAY, dayAfter, dayText, momentOf } from '../time'
import { CAME, KINDS, type Kind } from '../eggs/ledger'
import { SERVED } from '../merchants/merchant-figures'
import { shopDashboard } from '../merchants/merchant-reports'
import { IS_SOLD } from '../orders/order'
import { merchantOf } from '../staff/staff'
import { finishedSince } from '../tasks/tasks'

/** Days of a range, and how many of them one column holds. */
export const RANGES = { week: [7, 1], month: [30, 5], quarter: [90, 10] } as const
export type Range = keyof typeof RANGES

/** Fewer would tell who they are. */
const FEWEST_GUESTS = 5
/**
 * Each row gives only its lowest age. It ends where the next row begins and the last one is open,
 * so the rows must stay in ascending order.
 */
const AGES = [
  ['0-17', 0],
  ['18-24', 18],
  ['25-34', 25],
  ['35-44', 35],
  ['45+', 45],
] as const
const MOST_RANKED = 5

/**
 * `since` is included and `until` is not, so spans that touch neither share a moment nor leave one
 * out.
 */
interface Span {
  memberId: number
  since: number
  until: number
}
/**
 * The alias `l` is needed by `SPENT`, whose inner query looks up the `source` of the outer row.
 */
const MINE = "FROM ledger l WHERE member_id = :memberId AND account = 'eggs' AND created_at >= :since AND created_at < :until"

/**
 * Like `SPENT`, this is an SQL expression for one ledger row, meant to stand inside SUM. In
 * `SPENT`, a row of -500 with 200 given back counts as 300, and never less than 0. The inner query
 * has no time limit, so eggs returned later also lower the spending of an earlier span.
 */
const EARNED = `(CASE WHEN ${CAME} THEN amount ELSE 0 END)`
/** What came back was never spent. */
const SPENT = `(CASE WHEN amount < 0 THEN MAX(0, -amount - COALESCE((SELECT SUM(back.amount) FROM ledger back WHERE back.amount > 0
  AND back.source IN (l.source || ':refund', l.source || ':kept', replace(l.source, ':deposit', ':returned'))), 0)) ELSE 0 END)`

/**
 * An aggregate without GROUP BY yields one row even when nothing matches. COALESCE turns its null
 * sums into 0.
 */
export const sumsOf = (db: Database, span: Span) =>
  db.one<{ earned: number; spent: number }>(`SELECT COALESCE(SUM(${EARNED}), 0) AS earned, COALESCE(SUM(${SPENT}), 0) AS spent ${MINE}`, {
    ...span,
  })!

const ordersIn = (db: Database, span: Span) =>
  db.value<number>(`SELECT COUNT(*) FROM purchase WHERE payer_id = :memberId AND ${IS_SOLD} AND paid_at >= :since AND paid_at < :until`, {
    ...span,
  })!

function totalsOf(db: Database, span: Span) {
  const { earned, spent } = sumsOf(db, span)
  // Both counts are open towards the present, so subtracting the later one leaves what was
  // finished within the span.
  const tasks = finishedSince(db, span.memberId, span.since) - finishedSince(db, span.memberId, span.until)
  return { earned, spent, tasks, orders: ordersIn(db, span) }
}

/**
 * `eggs` is SQL text, either `EARNED` or `SPENT`, and goes into the query as it is. HAVING drops
 * kinds that add up to nothing, such as spending that came back in full.
 */
const ranked = (db: Database, span: Span, eggs: string) =>
  db
    .all<{ kind: Kind; eggs: number }>(
      `SELECT kind, SUM(${eggs}) AS eggs ${MINE} GROUP BY kind HAVING eggs > 0 ORDER BY eggs DESC LIMIT ${MOST_RANKED}`,
      { ...span },
    )
    .map(({ kind, eggs: amount }) => ({ type_text: KINDS[kind], amount }))

function guestsOf(db: Database, brandId: number, { since, until }: Span, now: number) {
  const guests = db.all<{ gender: number; birthday: string }>(
    `SELECT gender, birthday FROM member WHERE id IN (
      SELECT payer FROM (${SERVED}) WHERE is_sale AND at >= :since AND at < :until)`,
    { brandId, since, until },
  )
  // With four guests the number 4 is still told, but both breakdowns stay empty.
  if (guests.length < FEWEST_GUESTS) return { count: guests.length, genders: [], ages: [] }
  const today = dayText(now)
  // The difference in years, less one while this year's birthday is still ahead: on 2025-03-10,
  // somebody born on 2000-06-01 is 25 - 1 = 24. Guests without a birthday are left out, so the age
  // groups may add up to less than `count`.
  const ages = guests
    .filter(({ birthday }) => birthday)
    .map(({ birthday }) => Number(today.slice(0, 4)) - Number(birthday.slice(0, 4)) - Number(today.slice(5) < birthday.slice(5, 10)))
  return {
    count: guests.length,
    genders: [1, 2, 0].map((gender) => ({ gender, count: guests.filter((guest) => guest.gender === gender).length })),
    ages: AGES.map(([label, from], index) => ({
      label,
      count: ages.filter((age) => age >= from && age < (AGES[index + 1]?.[1] ?? Infinity)).length,
    })),
  }
}

export function ownFigures(db: Database, memberId: number, range: Range, now: number): OwnFigures {
  const [days, step] = RANGES[range]
  // The span ends at the coming midnight so that today belongs to it. On 10 March a week runs from
  // the start of 4 March to the end of 10 March.
  const until = momentOf(dayAfter(dayText(now), 1))
  const span = { memberId, since: until - days * DAY, until }
  const brand = merchantOf(db, memberId)
  const shop = brand && shopDashboard(db, brand.id, days, now)
  // Counts by the day of joining, while `totals.tasks` counts by finishing. A task joined before
  // the span may be finished within it, so the result raises `joined` to at least `done`: 2 joined
  // and 3 done are shown as 3 and 3.
  const joined = db.value<number>(
    'SELECT COUNT(*) FROM participation WHERE member_id = :memberId AND joined_at >= :since AND joined_at < :until',
    span,
  )!
  const totals = totalsOf(db, span)
  return {
    range,
    totals,
    before: totalsOf(db, { memberId, since: span.since - days * DAY, until: span.since }),
    columns: Array.from({ length: days / step }, (_, index) => {
      // The step must divide the days evenly. A quarter gives 90 / 10 = 9 columns, and the last
      // one ends exactly at `until`.
      const since = span.since + index * step * DAY
      return { date: dayText(since), ...sumsOf(db, { memberId, since, until: since + step * DAY }) }
    }),
    tasks: { joined: Math.max(joined, totals.tasks), done: totals.tasks },
    income: ranked(db, span, EARNED),
    expense: ranked(db, span, SPENT),
    ...(brand &&
      shop && {
        shop: {
          brand: brand.name,
          revenue: shop.core_metrics.total_revenue,
          orders: shop.core_metrics.total_orders,
          visitors: shop.core_metrics.active_users,
          products: shop.top_products.map(({ name, sales }) => ({ name, sales })),
          guests: guestsOf(db, brand.id, span, now),
        },
      }),
  }
}
