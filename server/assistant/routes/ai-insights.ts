/** What may suit a member, their portrait, and where things are going. */
import type { aiApi } from '@/api/modules/ai'
import type { aiInsightsApi, AnalyzeOverview } from '@/api/modules/ai-insights'
import { changeOf, doersOf } from '../../tasks/deeds'
import { BARS, churnOf, forecastOf } from '../forecasts'
import { USED } from '../../eggs/ledger'
import { portraitOf } from '../../members/portraits'
import { recommended, RECOMMENDATION_TAGS } from '../../products/recommendations'
import { ownMerchant } from '../../staff/staff'
import { answers, defineFamily, membersOnly, refuse, type Call, type Database } from '../../family'
import { DAY } from '../../time'

const MOST = 50
const recommend = (kind: Parameters<typeof recommended>[0]) => (call: Call) => ({
  list: recommended(kind, call, call.input.oneOf('tag', RECOMMENDATION_TAGS, '全部'), call.input.integer('limit', 10, 1, MOST)),
})

function forecast(call: Call) {
  const { db, memberId, input, now } = call
  const type = input.oneOf('type', ['points', 'sales', 'user'])
  const days = input.integer('days', 7)
  if (!Object.hasOwn(BARS, days)) refuse(400, '参数不正确：days')
  if (type !== 'points') ownMerchant(call)
  return forecastOf(db, memberId, type, days, now)
}

/** Of all members, from one moment up to another. */
function figuresIn(db: Database, since: number, until: number) {
  const active = doersOf(db, since, until)
  const share = (kinds: string[]) => (active ? Math.round((1000 * doersOf(db, since, until, kinds)) / active) / 10 : 0)
  const sum = db.value<number>(
    `SELECT COALESCE(-SUM(amount), 0) FROM ledger WHERE account = 'eggs' AND ${USED} AND created_at >= :since AND created_at < :until`,
    { since, until },
  )!
  return {
    active_users: active,
    points_consumed: sum,
    trial_rate: share(['trials']),
    engagement_rate: share(['tasks', 'posts', 'comments']),
  }
}

function overview({ db, input, now }: Call): AnalyzeOverview {
  const length = input.integer('days', 30, 1, 365) * DAY
  const [figures, before] = [figuresIn(db, now + 1 - length, now + 1), figuresIn(db, now + 1 - 2 * length, now + 1 - length)]
  const names = Object.keys(figures) as (keyof typeof figures)[]
  const figure = (name: (typeof names)[number]) => {
    const [value, earlier] = [figures[name], before[name]]
    const isShare = name.endsWith('_rate')
    const say = (amount: number) => (isShare ? `${amount}%` : amount.toLocaleString('en-US'))
    // Percents of percents would make two more members a boom.
    const trend = isShare ? Math.round(10 * (value - earlier)) / 10 : changeOf(value, earlier)
    return { value, display: say(value), trend, before: earlier, before_display: say(earlier) }
  }
  return { charts: Object.fromEntries(names.map((name) => [name, figure(name)])) }
}

export default defineFamily({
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
