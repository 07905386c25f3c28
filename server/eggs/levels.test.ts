/*
 * Tests birthday gifts on a server whose clock is moved by hand. Each step passes time, sends a
 * request and then counts the gifts by their title in the ledger, so the answers to the requests
 * themselves don't matter.
 */
import { expect, it } from 'vitest'
import { openServer } from '../testing'
import { DAY, HOUR, MINUTE, momentOf } from '../time'
import { rememberMember } from '../members/former-logins'
import { addMember } from '../members/members'
import { STUDENT } from '../samples/members'

it('gives birthday eggs once a year, also after an account was closed, and to those born on 29 February', async () => {
  const server = await openServer()
  const { db } = server
  const gifts = (id: number) => db.all("SELECT id FROM ledger WHERE member_id = :id AND title = '生日快乐'", { id }).length
  const passTo = (day: string) => {
    server.pass(momentOf(`${day} 10:00:00`) - server.now())
    return server.visitor.get('/trial/list').catch(() => {})
  }
  db.run("UPDATE member SET birthday = ''")
  db.update('member', 3, { birthday: '1996-02-29' })
  db.update('member', 9, { birthday: '1990-12-30' })
  db.update('member', 10, { birthday: '1990-01-02' })
  await passTo('2026-12-30')
  expect(gifts(9)).toBe(1)

  // Member 10 takes over the phone of 9, who was paid on 30 December: their own birthday three
  // days later brings nothing, though a new year has begun.
  const phone = db.value<string>('SELECT phone FROM member WHERE id = 9')!
  rememberMember(db, STUDENT, server.now())
  db.update('member', 9, { phone: null })
  db.update('member', 10, { phone })
  await passTo('2027-01-02')
  expect(gifts(10)).toBe(0)
  await passTo('2027-02-28')
  // 2027 has no 29 February, so both days around it are visited: together they must bring one
  // gift.
  await passTo('2027-03-01')
  expect([gifts(3), gifts(10)]).toEqual([1, 0])
  await server.close()
})

it('pays all who were born on 1 January, a part at a time, also where the next call comes days later', async () => {
  const server = await openServer(momentOf('2026-12-31 23:00:00'))
  const { db } = server
  const newcomers = Array.from({ length: 120 }, (_, i) => addMember(db, { phone: `${13700000000 + i}` }, {}, server.now()).id)
  for (const id of newcomers) db.update('member', id, { birthday: '1990-01-01' })
  const paid = async (later: number) => {
    server.pass(later)
    await server.visitor.get('/user/levels')
    return db.value<number>("SELECT COUNT(*) FROM ledger WHERE title = '生日快乐' AND member_id >= :first", { first: newcomers[0] })!
  }
  // It is still 23:00 on 31 December; two hours later it is 01:00 on the birthday.
  expect(await paid(0)).toBe(0)
  const first = await paid(2 * HOUR)
  expect(first).toBeGreaterThan(0)
  expect(first).toBeLessThan(120)
  await paid(3 * DAY)
  await paid(MINUTE)
  // By now it is 4 January. Exactly 120 means that nobody was left out or paid twice.
  expect(await paid(MINUTE)).toBe(120)
  await server.close()
})
