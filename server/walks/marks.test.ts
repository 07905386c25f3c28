import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'
import { marksOf, onWalkDeed, toggleMark } from './marks'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('sets a mark and takes it back, but what was shared stays so', () => {
  const told: string[] = []
  onWalkDeed((_, { kind }) => told.push(kind))
  const target = { memberId: 1, target: 'spot', targetId: 1 } as const
  const before = marksOf(server.db, 'spot', 1, 1)
  expect(toggleMark(server.db, { ...target, kind: 'like' }, 1)).toBe(true)
  expect(marksOf(server.db, 'spot', 1, 1)).toMatchObject({ like_count: before.like_count + 1, my_like: true, my_visit: false })
  expect(toggleMark(server.db, { ...target, kind: 'like' }, 1)).toBe(false)
  expect(toggleMark(server.db, { ...target, kind: 'share' }, 1) && toggleMark(server.db, { ...target, kind: 'share' }, 1)).toBe(true)
  expect(marksOf(server.db, 'spot', 1, 1)).toEqual({ ...before, share_count: before.share_count + 1, my_share: true })
  expect(told).toEqual(['like', 'share'])
})
