import { afterAll, beforeAll, expect, it } from 'vitest'
import { TASK_STATUS } from '@/api/codes/task'
import { TEA_HOUSE_ADMIN } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('takes trust for a rejected task, gives it back when the task is mended, and says the same in the profile', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const score = async () => (await member.get('/user/trust-score')).trust_score
  const before = await score()
  server.db.run('UPDATE participation SET status = :status WHERE id = 24', { status: TASK_STATUS.rejected })
  expect(await score()).toBe(before - 5)
  expect((await member.get('/user/trust-score/history')).list).toContainEqual(expect.objectContaining({ change_points: -4 }))
  expect(await member.get('/user/profile')).toMatchObject({ credit_score: { credit_score: (before - 5) * 10 } })
  server.db.run('UPDATE participation SET status = :status WHERE id = 24', { status: TASK_STATUS.claimed })
  expect(await score()).toBe(before)

  const { dimensions } = await member.get('/user/trust-score/overview')
  expect(dimensions.reduce((sum: number, part: { score: number }) => sum + part.score, 0)).toBe(before)
})
