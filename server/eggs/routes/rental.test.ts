import { afterEach, beforeEach, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, STUDENT, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

let server: TestServer
beforeEach(async () => {
  server = await openServer()
  // Here all members are somebody's: the clock acts for no shop, and everybody can win.
  server.db.run('DELETE FROM sample_member')
})
afterEach(() => server.close())

const eggsOf = async (member: ReturnType<TestServer['logIn']>) => {
  const { available_integral, frozen_integral } = await member.get('/integral/account')
  return [available_integral, frozen_integral]
}
const inspect = (payload: object) => server.app.inject({ method: 'POST', url: '/dev/recycle/inspect', payload })

const HAD = 512

it('takes rent and deposit once, and gives the deposit back once when the time is over', async () => {
  const member = server.logIn(STUDENT)
  const once = { idempotency_key: 'one-tap' }
  const answers = await Promise.all([member.post('/integral-rentals/8/rent', once), member.post('/integral-rentals/8/rent', once)])
  expect(answers[0]).toEqual(answers[1])
  expect(await eggsOf(member)).toEqual([HAD - 180 - 200, 200])
  expect((await member.get('/integral-rentals/my')).records[0]).toMatchObject({ product_id: 8, points: 180, status: 'renting' })
  await expect(member.post('/integral-rentals/3/rent', {})).rejects.toMatchObject({ code: REFUSED.eggsShort })

  server.pass(31 * DAY)
  expect(await eggsOf(server.logIn(STUDENT))).toEqual([HAD - 180, 0])
  server.pass(DAY)
  expect(await eggsOf(server.logIn(STUDENT))).toEqual([HAD - 180, 0])
  expect((await server.logIn(STUDENT).get('/integral-rentals/my')).records[0]).toMatchObject({ product_id: 8, status: 'returned' })
  expect(server.db.all("SELECT content FROM notification WHERE title = '押金已退回'")).toEqual([
    { content: expect.stringContaining('200 枚金蛋') },
  ])
})

it('lets nobody lend what they do not have, nor the same eggs twice, and sets the rate itself', async () => {
  const member = server.logIn()
  const offer = { type: 'lend', amount: 1000, duration: 90, daily_rate: 50, description: '' }
  await member.post('/integral-rentals', offer)
  await expect(member.post('/integral-rentals', offer)).rejects.toMatchObject({ code: REFUSED.eggsShort })
  await expect(member.post('/integral-rentals', { ...offer, type: 'borrow', amount: 99 })).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
  await expect(member.post('/integral-rentals', { ...offer, type: 'borrow', duration: 8 })).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
  expect(server.db.one("SELECT daily_rate FROM rental WHERE kind = 'lend'")).toEqual({ daily_rate: 0.2 })
  expect((await member.get('/integral-rentals/my')).records[0]).toMatchObject({ product_id: 0, points: 0, status: 'waiting' })
  expect(await eggsOf(member)).toEqual([1286, 0])
})

it.each([
  ['/integral-rentals', { type: 'borrow', amount: 100, duration: 90 }],
  ['/recycle/requests', { cat_id: 1, condition: 'good' }],
])('lets nobody fill %s without end', async (path, wish) => {
  const tries = await Promise.allSettled(Array.from({ length: 25 }, () => server.logIn(TEA_HOUSE_OWNER).post(path, wish)))
  expect(tries.filter(({ status }) => status === 'fulfilled')).toHaveLength(20)
})

it('pays for an old device after its inspection only, once, and shows it to its owner alone', async () => {
  const member = server.logIn(STUDENT)
  const { id } = await member.post('/recycle/requests', { cat_id: 101, condition: 'good' })
  await expect(member.post('/recycle/requests', { cat_id: 7, condition: 'good' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  await expect(server.logIn(CREATOR).get(`/recycle/requests/${id}`)).rejects.toMatchObject({ code: REFUSED.notThere })
  expect(await member.get(`/recycle/requests/${id}`)).toMatchObject({ status: 'pending', estimatePrice: 4500, finalPrice: 0 })

  server.pass(60 * DAY)
  await inspect({ id })
  expect(await eggsOf(server.logIn(STUDENT))).toEqual([HAD, 0])
  await Promise.all([inspect({ id, final_price: 4200 }), inspect({ id, final_price: 4200 })])
  expect(await eggsOf(server.logIn(STUDENT))).toEqual([HAD + 4200, 0])
  expect(await server.logIn(STUDENT).get(`/recycle/requests/${id}`)).toMatchObject({ status: 'completed', finalPrice: 4200 })
})
