import { afterAll, beforeAll, expect, it } from 'vitest'
import { TEA_HOUSE_ANALYST, TEA_HOUSE_OWNER } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { DAY, HOUR, MINUTE } from '../time'
import { isTended } from './left-alone'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('lets the clock act for a shop once nobody has been its sample owner for two days, and never for a real one', async () => {
  const guest = server.logIn(TEA_HOUSE_ANALYST)
  server.db.run(
    "UPDATE purchase SET status = 1, way = 'express', source = 'merchant', brand_id = 7, paid_at = :now, changed_at = :now WHERE id = 1",
    { now: server.now() },
  )
  const order = () => server.db.value('SELECT status FROM purchase WHERE id = 1')
  server.pass(2 * DAY - 3 * HOUR)
  const owner = server.logIn(TEA_HOUSE_OWNER)
  await owner.get('/home/notices')
  server.pass(DAY)
  await guest.get('/home/notices')
  expect([isTended(server.db, 7), order()]).toEqual([true, 1])
  server.pass(DAY + MINUTE)
  // The first call notices that nobody comes, the next one finds the shop so.
  await guest.get('/home/notices')
  server.pass(MINUTE)
  await guest.get('/home/notices')
  expect([isTended(server.db, 7), order()]).toEqual([false, 2])

  // Back again, and its people decide.
  await owner.get('/home/notices')
  expect(isTended(server.db, 7)).toBe(true)

  const { id } = server.db.one<{ id: number }>('SELECT MAX(id) + 1 AS id FROM member')!
  server.db.insert('member', { id, nickname: 'real', invite_code: 'REAL', created_at: server.now() })
  server.db.run('UPDATE brand SET owner_id = :id WHERE id = 7', { id })
  server.pass(30 * DAY)
  await guest.get('/home/notices')
  expect(isTended(server.db, 7)).toBe(true)
})
