/*
 * Opens one test server for all tests here and taps like and share on a spot as one member,
 * comparing with the counts read beforehand, so marks already there do no harm.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { PLAIN_MEMBER } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { marksOf, onWalkDeed, toggleMark } from './marks'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('sets a mark and takes it back, but what was shared stays so', () => {
  const deeds: string[] = []
  onWalkDeed((_, { kind }) => deeds.push(kind))
  const target = { memberId: PLAIN_MEMBER, target: 'spot', targetId: 1 } as const
  const before = marksOf(server.db, 'spot', 1, PLAIN_MEMBER)
  expect(toggleMark(server.db, { ...target, kind: 'like' }, 1)).toBe(true)
  expect(marksOf(server.db, 'spot', 1, PLAIN_MEMBER)).toMatchObject({ like_count: before.like_count + 1, my_like: true, my_visit: false })
  expect(toggleMark(server.db, { ...target, kind: 'like' }, 1)).toBe(false)
  expect(toggleMark(server.db, { ...target, kind: 'share' }, 1) && toggleMark(server.db, { ...target, kind: 'share' }, 1)).toBe(true)
  // Comparing the whole record also shows that the like is gone from both the count and `my_like`.
  expect(marksOf(server.db, 'spot', 1, PLAIN_MEMBER)).toEqual({ ...before, share_count: before.share_count + 1, my_share: true })
  // Four taps but two deeds: taking back and sharing again tell these listeners nothing.
  expect(deeds).toEqual(['like', 'share'])
})
