import { afterAll, beforeAll, expect, it } from 'vitest'
import { PLAIN_MEMBER } from '../../samples/members'
import { balanceOf } from '../ledger'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('tells the same story in balance, sums, days and exchanges', async () => {
  const member = server.logIn()
  const today = async () => (await member.get('/integral/trend?days=1')).list[0].income
  const before = await today()
  const eggs = balanceOf(server.db, PLAIN_MEMBER)
  await member.post('/signin')
  expect((await today()) - before).toBe(balanceOf(server.db, PLAIN_MEMBER) - eggs)

  const { total_income, total_expense } = await member.get('/integral/statistics')
  expect(total_income - total_expense).toBe((await member.get('/integral/account')).available_integral)

  const listed = async (type: string) => (await member.get(`/user/exchange-records?type=${type}`)).list as { id: number; status: string }[]
  const [all, completed, pending] = [await listed('all'), await listed('completed'), await listed('pending')]
  expect(new Set(completed.map(({ status }) => status))).toEqual(new Set(['completed']))
  expect(all.length).toBeGreaterThanOrEqual(completed.length + pending.length)
  // A gift from a friend cost this member nothing.
  expect(all.map(({ id }) => id)).not.toContain(18)
})
