/*
 * Checks how useTaskStatistics merges two requests that succeed or fail apart from each other: the
 * totals and the report for a period. The tests load, change the faked answers or their order,
 * load again, and compare the figures with the period they stand under.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useTaskStatistics } from './useTaskStatistics'

beforeEach(() => saveSession('a.b.c', { id: 1 }))

it('keeps what it has of a part that fails, and names the period that it shows', async () => {
  platform.api({
    'GET /user/tasks/stats': { totalTasks: 5, earned_points: 1234567 },
    'GET /analytics/task-completion': { details: { weekCompleted: 2 } },
  })
  const { period, isReady, summary, analytics, load } = useTaskStatistics()
  await load()
  expect([isReady.value, summary.totalTasks, summary.earnedPoints]).toEqual([true, 5, 1234567])

  platform.api({ 'GET /user/tasks/stats': { totalTasks: 6 }, 'GET /analytics/task-completion': fail(500, '', 500) })
  // Only the report fails, so the new total of 6 is taken, while the report of the week stays and
  // the period goes back from year to week.
  await load('year')
  expect([period.value, summary.totalTasks, analytics.details.weekCompleted]).toEqual(['week', 6, 2])
})

it('counts what tasks brought, also where that is nothing yet', async () => {
  // A zero under the first name is an answer, so the 300 under a later name must not replace it. A
  // leaderboard that wasn't sent stays undefined.
  platform.api({ 'GET /user/tasks/stats': { earned_points: 0, user_earned_points: 300 }, 'GET /analytics/task-completion': {} })
  const { summary, analytics, load } = useTaskStatistics()
  await load()
  expect([summary.earnedPoints, analytics.leaderboard]).toEqual([0, undefined])
})

it('shows the period chosen last, whichever answers last', async () => {
  const answers: Record<string, (value: unknown) => void> = {}
  platform.api({
    'GET /user/tasks/stats': {},
    'GET /analytics/task-completion': ({ data }: { data: { period: string } }) =>
      new Promise((resolve) => {
        // Keeps the resolver under its period, so the test itself decides which answer comes
        // first.
        answers[data.period] = resolve
      }),
  })
  const { period, analytics, load } = useTaskStatistics()
  const loads = [load('month'), load('year')]
  // Lets both requests reach the handler; before that there are no resolvers to call.
  await flushPromises()
  answers.year!({ details: { monthCompleted: 2 } })
  await loads[1]
  // The answer for the month comes after a newer load was started, so its load number no longer
  // matches and it is dropped.
  answers.month!({ details: { monthCompleted: 1 } })
  await loads[0]
  expect([period.value, analytics.details.monthCompleted]).toEqual(['year', 2])
})
