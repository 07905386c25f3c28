/*
 * Follows one member through claiming, browsing and verifying a task, and reads the analytics
 * before, just after and eight days later. The server's clock is moved by hand, which makes
 * durations and periods exact.
 */
import { expect, it } from 'vitest'
import { STUDENT } from '../../samples/members'
import { openServer } from '../../testing'

it('counts a task where and when it was done', async () => {
  const server = await openServer()
  const member = server.logIn(STUDENT)
  const read = (period: string) => member.get(`/analytics/task-completion?period=${period}`)
  expect(await read('week')).toMatchObject({ category_stats: [], details: { todayCompleted: 0, avgCompletionTime: '' } })

  await member.post('/tasks/19/claim')
  await member.post('/tasks/19/browse-report', { page_url: '/x' })
  // The minute between claim and verification is the whole average time expected below.
  server.pass(60_000)
  expect(await member.post('/tasks/19/verify', { verify_mode: 'browse_auto' })).toMatchObject({ verified: true })
  const { leaderboard, ...mine } = await read('week')
  expect(mine).toMatchObject({
    category_stats: [{ code: 'browse', count: 1, percentage: 100 }],
    points_stats: expect.arrayContaining([expect.objectContaining({ type: 'task', value: 8 + 5 })]),
    details: { todayCompleted: 1, weekCompleted: 1, avgCompletionTime: '1 分钟' },
  })
  expect(leaderboard).toContainEqual(expect.objectContaining({ id: 9, earned_points: 8 }))

  // Eight days put the task outside the week, which is also the period used when none is named.
  server.pass(8 * 24 * 3600_000)
  const { category_stats } = await server.logIn(STUDENT).get('/analytics/task-completion')
  expect(category_stats.filter(({ code }: { code: string }) => code === 'browse')).toEqual([])
  await server.close()
})
