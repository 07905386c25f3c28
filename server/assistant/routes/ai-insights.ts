/** What may suit a member, their portrait, and where things are going. */
import { REFUSED } from '@/api/codes'
import type { aiApi } from '@/api/modules/ai'
import type { aiInsightsApi, AnalyzeOverview } from '@/api/modules/ai-insights'
import { changeOf, doersOf } from '../../tasks/deeds'
import { BARS, churnOf, forecastOf } from '../forecasts'
import { USED } from '../../eggs/ledger'
import { portraitOf } from '../portraits'
import { recommended, RECOMMENDATION_TAGS } from '../recommendations'
import { ownMerchant } from '../../staff/staff'
import { answers, defineFamily, membersOnly, refuse, type Call, type Database } from '../../family'
import { DAY, startOfDay } from '../../time'

const MOST = 50
/**
 * The kind is fixed when the routes are built, the rest is read at each call. Without a tag it is
 * 全部, without a limit ten.
 */
const recommend = (kind: Parameters<typeof recommended>[0]) => (call: Call) => ({
  list: recommended(kind, call, call.input.oneOf('tag', RECOMMENDATION_TAGS, '全部'), call.input.integer('limit', 10, 1, MOST)),
})

function forecast(call: Call) {
  const { db, memberId, input, now } = call
  const type = input.oneOf('type', ['points', 'sales', 'user'])
  const days = input.integer('days', 7)
  // The days must be a key of BARS, not just a number in a range. hasOwn turns the number into a
  // text key and leaves inherited names aside.
  if (!Object.hasOwn(BARS, days)) refuse(REFUSED.badRequest, '参数不正确：days')
  // Called for its refusal alone: points are the member's own, while sales and users belong to a
  // shop and need somebody who runs it.
  if (type !== 'points') ownMerchant(call)
  return forecastOf(db, memberId, type, days, now)
}

/** Of all members, from one moment up to another. */
const FIGURES: Record<'active' | 'trying' | 'engaged' | 'used', (db: Database, since: number, until: number) => number> = {
  // The start belongs to the span and the end does not, so two spans that touch count no deed
  // twice.
  active: (db, since, until) => doersOf(db, since, until),
  trying: (db, since, until) => doersOf(db, since, until, ['trials']),
  engaged: (db, since, until) => doersOf(db, since, until, ['tasks', 'posts', 'comments']),
  // Spending stands in the ledger as negative amounts, hence the minus. A span without any gives
  // NULL, which COALESCE turns into 0, as the column of past_figure allows no NULL.
  used: (db, since, until) =>
    db.value<number>(
      `SELECT COALESCE(-SUM(amount), 0) FROM ledger WHERE account = 'eggs' AND ${USED} AND created_at >= :since AND created_at < :until`,
      { since, until },
    )!,
}
type Figure = keyof typeof FIGURES

/**
 * Gives undefined for a span not counted yet; a stored 0 is an answer like any other.
 */
const knownFigure = (db: Database, name: Figure, since: number, until: number) =>
  db.value<number>('SELECT value FROM past_figure WHERE name = :name AND since = :since AND until = :until', { name, since, until })

/** Days that are over change no more: what so many members did in them is counted once. */
function figure(db: Database, name: Figure, since: number, until: number): number {
  // Compared with undefined and not by truth, or a quiet span with the value 0 would be counted
  // and inserted again, which the primary key forbids.
  const knownValue = knownFigure(db, name, since, until)
  if (knownValue !== undefined) return knownValue
  const value = FIGURES[name](db, since, until)
  // This holds only for spans that are over. spansOf sees to that by ending at the start of today;
  // a span reaching into today would freeze an unfinished number.
  db.insert('past_figure', { name, since, until, value })
  return value
}

/** So many whole days, and as many before them. */
function spansOf(days: number, now: number): [since: number, until: number][] {
  const today = startOfDay(now)
  // The later span comes first. For 7 days these are from 7 days ago up to today, and from 14 up
  // to 7 days ago; today itself is in neither.
  return [1, 2].map((times) => [today - times * days * DAY, today - (times - 1) * days * DAY])
}

/**
 * Shares are percents with one decimal: 45 of 320 active members give 1000 * 45 / 320 = 140.6,
 * rounded to 141, so 14.1. With nobody active the share is 0 instead of a division by zero.
 */
function figuresIn(db: Database, [since, until]: [number, number]) {
  const active = figure(db, 'active', since, until)
  const share = (name: Figure) => (active ? Math.round((1000 * figure(db, name, since, until)) / active) / 10 : 0)
  return {
    active_users: active,
    points_consumed: figure(db, 'used', since, until),
    trial_rate: share('trying'),
    engagement_rate: share('engaged'),
  }
}

type Figures = ReturnType<typeof figuresIn>
/**
 * Both the default of the page and the span that is counted ahead. If the two differed, the usual
 * question would find nothing ready.
 */
const USUAL_DAYS = 30

function overview({ db, input, now }: Call): AnalyzeOverview {
  // The order of spansOf decides which is now and which is before. The cast is needed because map
  // forgets that there are exactly two.
  const [figures, before] = spansOf(input.integer('days', USUAL_DAYS, 1, 365), now).map((span) => figuresIn(db, span)) as [Figures, Figures]
  const names = Object.keys(figures) as (keyof typeof figures)[]
  // In here this name hides the outer figure, which does the counting; this one only compares and
  // words two numbers already known.
  const figure = (name: (typeof names)[number]) => {
    const [value, earlier] = [figures[name], before[name]]
    // The ending of the name decides the unit, so a new share in figuresIn has to end in _rate.
    // Its trend is a difference in points: from 12.8 to 14.1 it is 1.3.
    const isShare = name.endsWith('_rate')
    const say = (amount: number) => (isShare ? `${amount}%` : amount.toLocaleString('en-US'))
    // Percents of percents would make two more members a boom.
    const trend = isShare ? Math.round(10 * (value - earlier)) / 10 : changeOf(value, earlier)
    return { value, display: say(value), trend, before: earlier, before_display: say(earlier) }
  }
  return { charts: Object.fromEntries(names.map((name) => [name, figure(name)])) }
}

/** One at a time, so that nobody waits for all of them in the morning. */
function countAhead(db: Database, now: number): void {
  // Nothing is lost for good: a span deleted here is counted again when somebody asks for it.
  db.run('DELETE FROM past_figure WHERE until < :since', { since: now - 365 * DAY })
  // Each call counts the first figure that is missing and returns. Four figures in two spans take
  // up to eight calls after midnight, when both spans have moved on by a day.
  for (const [since, until] of spansOf(USUAL_DAYS, now))
    for (const name of Object.keys(FIGURES) as Figure[])
      if (knownFigure(db, name, since, until) === undefined) return void figure(db, name, since, until)
}

/**
 * The primary key allows one value for each figure and span, which is what the lookup before each
 * insert relies on. For the churn warnings the shop is found before the level is read, so whoever
 * runs none is refused first.
 */
export default defineFamily({
  tables: `CREATE TABLE past_figure (name TEXT NOT NULL, since INTEGER NOT NULL, until INTEGER NOT NULL, value INTEGER NOT NULL, PRIMARY KEY (name, since, until))`,
  passTime: countAhead,
  spoken: {
    '/recommendations/products': 'name badge',
    '/recommendations/tasks': 'title badge',
    '/recommendations/contents': 'badge',
    '/ai-advanced/user-portrait': 'interests.name',
    '/ai-advanced/forecast': 'uses.name',
  },
  routes: {
    'GET /recommendations/products': answers<typeof aiInsightsApi.getRecommendedProducts>(recommend('products')),
    'GET /recommendations/tasks': answers<typeof aiInsightsApi.getRecommendedTasks>(recommend('tasks')),
    'GET /recommendations/contents': answers<typeof aiInsightsApi.getRecommendedContents>(recommend('contents')),
    // It is worked out anew each time, so one that is asked to be fresh is no other.
    'GET /ai-advanced/user-portrait': answers<typeof aiApi.getUserPortrait>(({ db, memberId, now }) => portraitOf(db, memberId, now)),
    'GET /ai-advanced/forecast': answers<typeof aiInsightsApi.getForecast>(forecast),
    'GET /ai-advanced/churn-warnings': answers<typeof aiInsightsApi.getChurnWarnings>((call) =>
      churnOf(call.db, ownMerchant(call).id, call.input.oneOf('level', ['all', 'high', 'medium'], 'all'), call.now),
    ),
    'GET /ai/analyze/overview': answers<typeof aiInsightsApi.getOverview>(membersOnly(overview)),
  },
})
