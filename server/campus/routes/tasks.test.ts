/*
 * Walks the task routes of the campus channel from start to claim, and reads standing, eggs and
 * claims back through the same server. Both tests share that server, its database and its clock,
 * so the jump of 21 days late in the second would reach a test added after it. A task is done once
 * its due_at has come: the first test gets there by moving the clock, the second by a right code.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CAMPUS_REFUSED } from '@/api/codes/campus'
import { PLAIN_MEMBER, POTTERY_ANALYST, STUDENT, TEA_HOUSE_ADMIN } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const post = (member: number, act: string, body: object) => server.logIn(member).post(`/campus/partner/tasks/${act}`, body)
const status = async (member: number, id: number) => (await server.logIn(member).get(`/campus/partner/tasks/${id}/status`)).status

it('notices after ten seconds who follows an account, and pays once', async () => {
  await expect(post(PLAIN_MEMBER, 'start', { task_id: 1 })).rejects.toMatchObject({ code: CAMPUS_REFUSED.notStudent })
  await post(STUDENT, 'start', { task_id: 1 })
  // Starting sets due_at ten seconds ahead and leaves sent_at empty, so the standing is still 0
  // and claimTask refuses.
  await expect(post(STUDENT, 'claim', { task_id: 1 })).rejects.toMatchObject({ code: REFUSED.notClaimable })
  server.pass(10_000)
  expect(await status(STUDENT, 1)).toBe(2)

  const eggs = async () => (await server.logIn(STUDENT).get('/integral/account')).available_integral
  const before = await eggs()
  // The answer got lost, and the member tried again with another phone.
  const claims = []
  // Whichever call gets as far as claimTask again finds the row in campus_claim and returns it
  // before a reward is booked, so the new key 'b' pays nothing more.
  for (const idempotency_key of ['a', 'a', 'b']) claims.push((await post(STUDENT, 'claim', { task_id: 1, idempotency_key })).claim_id)
  expect(new Set(claims).size).toBe(1)
  expect(await eggs()).toBe(before + 30)
  expect(await server.logIn(STUDENT).get(`/campus/partner/claims/${claims[0]}`)).toMatchObject({
    delivery_mode: 'instant',
    status_text: '已到账',
  })
  expect(await server.logIn(STUDENT).get('/campus/channel/tasks/1')).toMatchObject({
    my_claimed: 1,
    my_status: 2,
    claim: { claim_id: claims[0] },
  })
})

it('takes the code of the stall of that brand, also from who never began, and no long guessing', async () => {
  const send = (code: string, member = STUDENT) => post(member, 'verify', { task_id: 2, code, mode: 1 })
  await expect(send('8241')).rejects.toMatchObject({ message: '物料码不对，看看摊位上的那一个' })
  expect(await send('3907')).toEqual({ status: 2 })
  // Wrong tries are counted by member and task. The right codes for task 3 in between leave the
  // five for task 2 standing, and from then on even 3907 is refused before it is compared.
  for (let guess = 0; guess < 5; guess++) {
    await send(String(guess), TEA_HOUSE_ADMIN).catch(() => {})
    // What is known of another stall begins nothing anew.
    await post(TEA_HOUSE_ADMIN, 'verify', { task_id: 3, code: '6072', mode: 1 })
  }
  await expect(send('3907', TEA_HOUSE_ADMIN)).rejects.toMatchObject({ message: '物料码错了太多次，过 15 分钟再试' })

  // The stall has gone, and with it the code; who has shown it keeps the reward.
  server.pass(21 * DAY)
  expect((await server.visitor.get('/campus/channel/brands/13')).tasks).toEqual([])
  await expect(server.visitor.get('/campus/channel/tasks/6')).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(send('3907', POTTERY_ANALYST)).rejects.toMatchObject({ message: '任务不存在或已结束' })
  // claimTask asks for standing 2 and not whether the task is still open, so the due_at set by the
  // right code outlasts the stall.
  expect(await post(STUDENT, 'claim', { task_id: 2 })).toHaveProperty('claim_id')
})
