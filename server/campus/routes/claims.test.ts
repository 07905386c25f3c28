/*
 * Follows claims from pickup through feedback to their end, against one server that the tests
 * share. The first test needs claim 1 still waiting and the second one ends it by closing its
 * brand, so their order counts. Time is moved on by `server.pass` and does not go back between
 * tests.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'
import { closeShops } from '../../members/leaving'
import { STUDENT, TEA_HOUSE_ADMIN } from '../../samples/members'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('shows a claim to its student alone, and pays for feedback once, three days after it', async () => {
  const student = server.logIn(STUDENT)
  expect(await student.get('/campus/partner/claims/1')).toMatchObject({ status: 0, pickup_code: '482106', can_feedback: false })
  await expect(server.logIn(TEA_HOUSE_ADMIN).get('/campus/partner/claims/1')).rejects.toMatchObject({ code: REFUSED.notThere })

  const say = (id: number, rating = 4) => student.post(`/campus/partner/claims/${id}/feedback`, { rating, content: '很好喝' })
  // The balance is read through the account's own route, so the check covers what the student
  // really sees.
  const eggs = async () => (await student.get('/integral/account')).available_integral
  const before = await eggs()
  // One is not picked up yet, and one never was.
  for (const id of [1, 3]) await expect(say(id)).rejects.toMatchObject({ code: REFUSED.notClaimable })
  // The three days since claim 2 have to be full after this half day, or the next line would be
  // refused.
  server.pass(DAY / 2)
  expect(await say(2)).toEqual({ rating: 4, reward_points: 50 })
  // The second rating of 1 is not taken: the answer repeats the first 4, and the balance below has
  // grown by 50 once, not by 100.
  expect(await say(2, 1)).toEqual({ rating: 4, reward_points: 50 })
  expect(await eggs()).toBe(before + 50)
  expect(await student.get('/campus/partner/claims/2')).toMatchObject({ can_feedback: false, feedback: { rating: 4, content: '很好喝' } })
})

it('ends what still waits at the stall of a brand that closes, and says so', async () => {
  // Claim 1 waits at brand 13, so that brand must belong to the member whose shops are closed
  // next.
  server.db.update('brand', 13, { owner_id: TEA_HOUSE_ADMIN })
  closeShops(server.db, TEA_HOUSE_ADMIN, server.now())
  server.pass(1)
  const student = server.logIn(STUDENT)
  expect(await student.get('/campus/partner/claims/1')).toMatchObject({ status: 3 })
  expect((await student.get('/notifications/list')).list[0].content).toContain('取货码不能再用')
})

it('gives each student a sample in every round of an event', async () => {
  const student = () => server.logIn(STUDENT)
  const claim = async () => (await student().post('/campus/sample/claim', { placement_id: 1 })).claim_id
  const countRemaining = async () => (await student().get('/campus/channel/activities/1')).rights_remain
  const first = await claim()
  const before = await countRemaining()
  // Moves the end by as much as the clock is about to go on, so the event is still open
  // afterwards.
  server.db.run('UPDATE campus_event SET ends_at = ends_at + :month WHERE id = 1', { month: 30 * DAY })
  server.pass(30 * DAY)
  expect(await countRemaining()).toBeGreaterThan(before)
  const second = await claim()
  // Within the new round a repeated claim gives the second one again, and that is not the claim of
  // the first round.
  expect([await claim(), first === second]).toEqual([second, false])
  expect(await student().get(`/campus/partner/claims/${first}`)).toMatchObject({ status: 3 })
})
