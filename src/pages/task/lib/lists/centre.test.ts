import { beforeEach, expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { formatCompletedDate, useTaskCentre } from './useTaskCentre'

beforeEach(() => saveSession('a.b.c', { id: 1 }))

it.each([
  ['', ''],
  ['2026-12-22 13:00:00', '今天'],
  ['2026-12-21 23:00:00', '昨天'],
  ['2026-12-16 12:00:00', '6 天前'],
  ['2026-12-15 12:00:00', '12 月 15 日'],
])('dates "%s" as "%s"', (completedAt, text) => {
  expect(formatCompletedDate(completedAt, Date.parse('2026-12-22T12:00:00+08:00'))).toBe(text)
})

it.each([[{ stats: { total_tasks: 3 } }], [{ data: { total_tasks: 3 } }], [{ total_tasks: 3 }]])(
  'finds the figures in %j, and keeps them when the next load fails',
  async (answer) => {
    platform.api({
      'GET /user/tasks/stats': answer,
      'GET /user/tasks/recent-completed': Array.from({ length: 6 }, (_, id) => ({ id })),
      'GET /tasks': fail(500, '', 500),
    })
    const { stats, recent, recommended, hasFailed, loadTaskCentre } = useTaskCentre()
    await loadTaskCentre().catch(() => {})
    platform.api({ 'GET /user/tasks/stats': fail(500, '', 500) })
    expect([stats.value.total_tasks, recent.value?.length, recommended.value, hasFailed.value]).toEqual([3, 5, [], false])
    await loadTaskCentre().catch(() => {})
    expect([stats.value.total_tasks, hasFailed.value]).toEqual([3, true])
  },
)
