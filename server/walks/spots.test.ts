/*
 * Calls the routes of a place on a test server that is opened once for both tests, so what one
 * writes the other could see. The first reads pages as a visitor; the second reviews a place as a
 * member and compares its reviews before and after, so it needn't know how many there were.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { PLAIN_MEMBER } from '../samples/members'
import { openServer, uploaded, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('shows a place with its quarter and what is near, the nearest first', async () => {
  const { spot, zone, nearby } = await server.visitor.get('/citywalk/spot/1')
  expect(spot).toMatchObject({ name: '拱宸桥', kind: 'sight', kind_label: '景点', interactions: { target_type: 'spot', target_id: 1 } })
  expect(zone).toMatchObject({ zone_key: 'hz-canal' })
  const far = nearby.map(({ distance_m }: { distance_m: number }) => distance_m)
  // The copy matters: `sort` works in place, and sorting `far` itself would let any order pass.
  expect(far).toEqual([...far].sort((one, other) => one - other))
  await expect(server.visitor.get('/citywalk/spot/9999')).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('keeps one review of each member, and works out the averages anew', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const scores = { dim1_score: 0.5, dim2_score: 3, dim3_score: 5 }
  const say = (content: string, more: object = {}) =>
    member.post('/citywalk/spot/103/review', { rating: 1, ...scores, content, images: [], ...more })
  const before = await member.get('/citywalk/spot/103/reviews')
  expect(before.my_review).toBeNull()
  await expect(say('太短了')).rejects.toMatchObject({ code: REFUSED.badRequest })
  await expect(say('分数不对的评价', { dim1_score: 5.5 })).rejects.toMatchObject({ code: REFUSED.badRequest })
  await say('师傅讲得很仔细')
  await say('师傅讲得很仔细，孩子也听得懂', { images: [uploaded()], rating: 5 })
  const after = await member.get('/citywalk/spot/103/reviews')
  expect(after.my_review).toMatchObject({ rating: 5, dim1_score: 0.5, images: [uploaded()] })
  // Two posts were accepted, yet the total grows by one, because the second changed the first.
  expect(after.total).toBe(before.total + 1)
  expect(after.summary.count).toBe(after.total)
})
