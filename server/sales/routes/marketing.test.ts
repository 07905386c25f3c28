import { afterAll, beforeAll, expect, it } from 'vitest'
import { NEWCOMER, PLAIN_MEMBER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('pays the steps of a ladder as they are reached, once, and those from before the first day never', async () => {
  const paid = () => server.db.all("SELECT member_id, amount FROM ledger WHERE source GLOB 'ladder:1:[1-4]:*'")
  for (let day = 0; day < 6; day++) {
    await server.logIn(NEWCOMER).post('/signin')
    expect(paid()).toEqual(day < 4 ? [] : [{ member_id: NEWCOMER, amount: 20 }])
    server.pass(DAY)
  }
  expect((await server.logIn(NEWCOMER).get('/ladder-rewards'))[0]).toMatchObject({ current_value: 8, reached_level: 1 })
  const regular = server.logIn(PLAIN_MEMBER)
  expect((await regular.get('/ladder-rewards'))[0].reached_level).toBeGreaterThan(0)
  await regular.post('/signin')
  expect(paid()).toHaveLength(1)
  expect((await server.visitor.get('/ladder-rewards'))[0]).toMatchObject({ current_value: 0, reached_level: 0 })
})
