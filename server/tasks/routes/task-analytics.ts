/** What a member's tasks came to in a week, a month or a year. */
import type { taskApi } from '@/api/modules/task'
import { PROVED } from '@/api/codes/task'
import { answers, defineFamily } from '../../family'
import { TASK_CATEGORIES } from '../find-tasks'
import { EARNED, KINDS, type Kind } from '../../eggs/ledger'
import { durationText, membersSince, sortedMembers, startOf } from '../task-figures'
import { finishedSince } from '../tasks'
import { startOfDay } from '../../time'

/**
 * The periods that a request can name. Without one, the route takes the week.
 */
const PERIODS = { week: 'week', month: 'month', year: 'year' }
const LEADERS = 10

export default defineFamily({
  spoken: { '/': 'category_stats.name points_stats.name details.avgCompletionTime leaderboard.avg_completion_time' },
  routes: {
    'GET /analytics/task-completion': answers<typeof taskApi.getTaskAnalytics>(({ db, memberId, input, now }) => {
      // Bounds the categories, the eggs and the leaderboard. The figures under details don't
      // follow the chosen period.
      const since = startOf(input.pick('period', PERIODS) ?? 'week', now)
      const types = db.all<{ code: string; count: number }>(
        `
        SELECT t.type AS code, COUNT(*) AS count FROM participation p JOIN task t ON t.id = p.task_id
        WHERE p.member_id = :memberId AND p.status IN (${PROVED.join()}) AND p.changed_at >= :since GROUP BY t.type ORDER BY count DESC, t.type`,
        { memberId, since },
      )
      // The base of the percentages. When it is 0 there are no types to map, so nothing is divided
      // by it. Each share is rounded alone, so three equal types show 33 each and 99 together.
      const all = types.reduce((sum, { count }) => sum + count, 0)
      const income = db.all<{ kind: Kind; value: number }>(
        `
        SELECT kind, SUM(amount) AS value FROM ledger
        WHERE member_id = :memberId AND account = 'eggs' AND ${EARNED} AND created_at >= :since
        GROUP BY kind ORDER BY value DESC`,
        { memberId, since },
      )
      // Averages over all the member's proved tasks, whatever the period. Times are in
      // milliseconds: 90000 between joining and the last change makes 1.5 minutes. AVG over no
      // rows gives null, which becomes an empty text below.
      const minutes = db.value<number | null>(
        `
        SELECT AVG((changed_at - joined_at) / 60000.0) FROM participation WHERE member_id = :memberId AND status IN (${PROVED.join()})`,
        { memberId },
      )!
      return {
        category_stats: types.map(({ code, count }) => {
          // A type without a category is still counted: it gets id 0 and its code as name.
          const category = TASK_CATEGORIES.find((one) => one.code === code)
          return { id: category?.id ?? 0, code, name: category?.name ?? code, count, percentage: Math.round((count / all) * 100) }
        }),
        points_stats: income.map(({ kind, value }) => ({ type: kind, name: KINDS[kind], value })),
        details: {
          todayCompleted: finishedSince(db, memberId, startOfDay(now)),
          weekCompleted: finishedSince(db, memberId, startOf('week', now)),
          monthCompleted: finishedSince(db, memberId, startOf('month', now)),
          avgCompletionTime: minutes === null ? '' : durationText(minutes),
        },
        leaderboard: sortedMembers(membersSince(db, since), 'earned_points')
          .filter(({ earned_points }) => earned_points > 0)
          .slice(0, LEADERS),
      }
    }),
  },
})
