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

  // What somebody had given goes back to them, also when it is paid much later; they may owe some themselves.
  const [guest, owner] = [97, 98]
  const give = (from: number, to: number, source: string) => {
    add(source, -50, { memberId: from })
    add(`${source}:gift`, 50, { memberId: to })
  }
  add('wages', 50, { memberId: owner })
  give(owner, guest, 'meal')
  give(guest, owner, 'favour')
  add('tea', -50, { memberId: owner, kind: 'exchange' })
  takeBack(db, 'meal:gift', title, server.now(), 'meal')
  takeBack(db, 'favour:gift', title, server.now(), 'favour')
  add('later', 30, { memberId: guest })
  add('latest', 40, { memberId: guest })
  expect([balanceOf(db, guest), balanceOf(db, owner)]).toEqual([70, 0])

  // What comes back in parts is bound as far as what was paid.
  add('free', 220)
  add('card', -300, { kind: 'exchange' })
  for (const use of [1, 2, 3]) add(`card:use:${use}`, 100, { kind: 'refund', returns: 'card' })
  expect(eggsOf(memberId)).toEqual([300, 220])
})
