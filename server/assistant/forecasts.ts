/** Where things are going: the average of the past days, carried on. Too few of them make no forecast. */
import type { ChurnWarning, Forecast, ForecastKind } from '@/api/modules/ai-insights'
import type { Database } from '../family'
import { DAY, dayText, startOfDay } from '../time'
import { EARNED, KINDS, USED, balanceOf, type Kind } from '../eggs/ledger'
import { memberById } from '../members/members'
import { SERVED, SOLD, turnoverOf } from '../merchants/merchant-figures'
import { merchantOf } from '../staff/staff'

/** How many days a bar holds, by how many are looked at. */
export const BARS: Record<number, number> = { 7: 1, 30: 10, 90: 30 }
const FEWEST = 7
/** One large order must not speak for a whole week: a short forecast looks back as far as this, too. */
const LOOKS_BACK = 30
const TOP = 5

interface Series {
  /** From when on something is known. */
  begins: number
  sum: (since: number, until: number) => number
}

const eggsIn = (db: Database, memberId: number, which: string, since: number, until: number): number =>
  db.value<number>(
    `SELECT COALESCE(ABS(SUM(amount)), 0) FROM ledger
    WHERE member_id = :memberId AND account = 'eggs' AND ${which} AND created_at >= :since AND created_at < :until`,
    { memberId, since, until },
  )!

/** A guest who comes back on another day counts again, so that days can be added up. */
const buyersOf = (db: Database, brandId: number, since: number, until: number) =>
  db.value<number>(
    `SELECT COUNT(DISTINCT payer || ':' || CAST((at - :since) / ${DAY} AS INTEGER)) FROM (${SERVED})
    WHERE is_sale AND at >= :since AND at < :until`,
    { brandId, since, until },
  )!

function seriesOf(db: Database, type: ForecastKind, memberId: number, brandId: number, now: number): Series {
  if (type === 'points')
    return { begins: memberById(db, memberId).created_at, sum: (since, until) => eggsIn(db, memberId, EARNED, since, until) }
  const sales = type === 'sales' ? `SELECT paid_at AS at FROM purchase WHERE brand_id = :brandId AND ${SOLD}` : SERVED
  const begins = db.value<number | null>(`SELECT MIN(at) FROM (${sales})`, { brandId })
  return {
    begins: begins ?? now,
    sum: (since, until) =>
      type === 'sales' ? turnoverOf(db, { brandId, since, until }).goods.amount : buyersOf(db, brandId, since, until),
  }
}

function flowOf(db: Database, memberId: number, today: number, past: number, days: number, income: number) {
  const since = today - past * DAY
  const balance = balanceOf(db, memberId)
  const expense = Math.round((eggsIn(db, memberId, USED, since, today) / past) * days)
  const uses = db.all<{ kind: Kind; value: number }>(
    `SELECT kind, -SUM(amount) AS value FROM ledger WHERE member_id = :memberId AND account = 'eggs' AND ${USED} AND created_at >= :since AND created_at < :today
    GROUP BY kind ORDER BY value DESC`,
    { memberId, since, today },
  )
  return {
    balance,
    income,
    expense,
    balance_then: Math.max(0, balance + income - expense),
    uses: uses.map(({ kind, value }) => ({ name: KINDS[kind], value })),
  }
}

/** Today is not over and says nothing yet. */
export function forecastOf(db: Database, memberId: number, type: ForecastKind, days: number, now: number): Forecast {
  const brand = merchantOf(db, memberId)
  const today = startOfDay(now)
  const { begins, sum } = seriesOf(db, type, memberId, brand?.id ?? 0, now)
  const firstDay = startOfDay(begins)
  const based_on = Math.max(0, Math.min(Math.max(days, LOOKS_BACK), (today - firstDay) / DAY))
  const start: Forecast = {
    type,
    days,
    based_on,
    fewest: FEWEST,
    expected: 0,
    average: 0,
    bars: [],
    kinds: brand ? ['points', 'sales', 'user'] : ['points'],
  }
  if (based_on < FEWEST) return start

  const width = BARS[days]!
  const each = sum(today - based_on * DAY, today) / based_on
  // Yuan have two decimals, eggs none, and of a few guests a day a half says something.
  const fine = { points: 1, user: 10, sales: 100 }[type]
  const rounded = (value: number) => Math.round(value * fine) / fine
  const labelOf = (at: number) => dayText(at).slice(5).replace('-', '/')
  const bars = Array.from({ length: (2 * days) / width }, (_, i) => {
    const since = today + (i * width - days) * DAY
    return since < today
      ? { since, bar: { label: labelOf(since), value: sum(since, since + width * DAY) } }
      : { since, bar: { label: labelOf(since), value: rounded(each * width), expected: true } }
  })
  const expected = type === 'sales' ? rounded(each * days) : Math.round(each * days)
  return {
    ...start,
    expected,
    average: rounded(each),
    bars: bars.filter(({ since }) => since + width * DAY > firstDay).map(({ bar }) => bar),
    ...(type === 'points' && { flow: flowOf(db, memberId, today, based_on, days, expected) }),
    ...(type === 'sales' && {
      ranking: db.all<{ name: string; count: number }>(
        `SELECT (SELECT name FROM product WHERE id = product_id) AS name, SUM(quantity) AS count FROM purchase
        WHERE brand_id = :brandId AND ${SOLD} AND paid_at >= :since AND paid_at < :today GROUP BY product_id ORDER BY count DESC, product_id LIMIT ${TOP}`,
        { brandId: brand!.id, since: today - based_on * DAY, today },
      ),
    }),
  }
}

/** From how many days without a purchase on, up to how many. */
const AWAY = { high: [60, Infinity], medium: [30, 60] } as const

/** How many have stopped coming; not who, which is nobody's business but theirs. */
export function churnOf(db: Database, brandId: number, level: string, now: number): ChurnWarning[] {
  const last = db
    .all<{ at: number }>(
      `SELECT MAX(at) AS at FROM (${SERVED}) JOIN member m ON m.id = payer AND m.disabled_at IS NULL WHERE is_sale GROUP BY payer`,
      { brandId },
    )
    .map(({ at }) => (now - at) / DAY)
  return (['high', 'medium'] as const)
    .filter((name) => level === 'all' || level === name)
    .map((name) => ({
      level: name,
      days: AWAY[name][0],
      count: last.filter((days) => days >= AWAY[name][0] && days < AWAY[name][1]).length,
    }))
    .filter(({ count }) => count)
}
