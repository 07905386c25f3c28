import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { TEA_HOUSE_ADMIN } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { HOUR } from '../../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('takes one review of a game that was played, and pays for a careful one', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const review = (activity_type: string, content: string) =>
    member.post('/activity-review', { activity_type, activity_id: 0, rating: 5, content, images: [] })
  const careful = '转盘转起来很顺，停下的时候有点紧张，奖品当天就到账了。'
  await expect(review('lucky_wheel', careful)).rejects.toMatchObject({ code: REFUSED.notNow })
  for (const game of ['lucky_wheel', 'quiz'])
    server.db.run("INSERT INTO action (member_id, name, subject, created_at) VALUES (5, 'game', :game, 0)", { game })
  await review('lucky_wheel', careful)
  await review('quiz', '哈'.repeat(30))
  await expect(review('quiz', careful)).rejects.toMatchObject({ code: REFUSED.notNow })
  const eggs = async () => (await member.get('/integral/account')).available_integral as number
  const before = await eggs()
  server.pass(2 * HOUR)
  expect(await eggs()).toBe(before + 10)
  expect((await member.get('/activity-reviews/my')).list).toMatchObject([{ reward_status: 'read' }, { reward_status: 'issued' }])
})
