import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'
import { balanceOf, book, freeBalanceOf, takeBack } from './ledger'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/** All eggs, and those of them that may be withdrawn. */
const eggsOf = (memberId: number) => [balanceOf(server.db, memberId), freeBalanceOf(server.db, memberId)]

it('keeps eggs that are only for buying apart, also when something goes back', () => {
  const { db } = server
  const memberId = 99
  const title = ''
  const add = (source: string, amount: number, more: object = {}) =>
    book(db, { memberId, amount, kind: 'task', title, source, ...more }, server.now())
  add('gift', 100, { kind: 'activity' })
  add('review', 20)
  // A reward that is taken back leaves as it came.
  takeBack(db, 'review', title, server.now())
  expect(eggsOf(memberId)).toEqual([100, 0])

  // What was spent meanwhile is paid with what is there.
  add('second', 20)
  add('sent', -20, { kind: 'tip' })
  takeBack(db, 'second', title, server.now())
  expect(eggsOf(memberId)).toEqual([80, 0])

  // What comes back in parts is bound as far as what was paid.
  add('free', 220)
  add('card', -300, { kind: 'exchange' })
  for (const use of [1, 2, 3]) add(`card:use:${use}`, 100, { kind: 'refund', returns: 'card' })
  expect(eggsOf(memberId)).toEqual([300, 220])
})
