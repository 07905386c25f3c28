/*
 * Checks through the routes what members can do with their own reviews and posts. The tests share
 * one server and its sample data, so what one writes remains for the next. The review tests use a
 * second member to show that somebody else's review can't be touched, and the egg balance to show
 * what a review pays.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

interface Review {
  id: number
  status: string
  product_id: number
  rating?: number
  append_review?: string
}
/**
 * Sent twice in the second test, unchanged, so that only the earlier, deleted review can be the
 * reason for the refusal.
 */
const praise = { content: '壶嘴不滴水', quality: 5, service: 4, reputation: 4 }

it('lists what is reviewed and what waits, and adds to a review once', async () => {
  const member = server.logIn()
  const { list } = (await member.get('/user/reviews')) as { list: Review[] }
  expect([list[0]!, ...list.slice(-2)].map(({ status }) => status)).toEqual(['pending', 'append', 'reviewed'])
  // The last entry is the one with status "reviewed", and the rest of the test adds to it.
  const { id, rating } = list.at(-1)!
  expect(rating).toBe(3.7)

  // To another member the review looks as if it didn't exist.
  await expect(server.logIn(CREATOR).post(`/user/reviews/${id}/append`, { content: '好' })).rejects.toMatchObject({
    code: REFUSED.notThere,
  })
  await member.post(`/user/reviews/${id}/append`, { content: '一直在用' })
  await expect(member.post(`/user/reviews/${id}/append`, { content: '再说一次' })).rejects.toMatchObject({ code: REFUSED.notNow })
  // Readers of the product see the addition as part of the review, on a line of its own.
  expect((await member.get('/exchanges/products/48/reviews')).list[0].content).toContain('\n一直在用')
})

it('never brings a second reward for a review that was deleted', async () => {
  const member = server.logIn()
  const eggs = async () => (await member.get('/integral/account')).available_integral
  const before = await eggs()
  await member.post('/exchanges/products/1/reviews', praise)
  const mine = ((await member.get('/user/reviews')) as { list: Review[] }).list.find(({ product_id }) => product_id === 1)!
  await expect(server.logIn(CREATOR).delete(`/user/reviews/${mine.id}`)).rejects.toMatchObject({ code: REFUSED.notThere })
  await member.delete(`/user/reviews/${mine.id}`)

  expect((await member.get('/user/reviews')).list.map(({ id }: Review) => id)).not.toContain(mine.id)
  expect((await member.get('/exchanges/products/1/reviews')).list.map(({ content }: typeof praise) => content)).not.toContain(
    praise.content,
  )
  // Deleting hides the review but doesn't free the place for a new one.
  await expect(member.post('/exchanges/products/1/reviews', praise)).rejects.toMatchObject({ code: REFUSED.notNow })
  // Exactly 20 more: the first review paid, deleting it took nothing back, and the refused second
  // one added nothing.
  expect(await eggs()).toBe(before + 20)
})

it('shows own posts under what they hold, with the likes they got', async () => {
  const { list, stats } = await server.logIn().get('/user/content')
  expect(stats).toEqual({ publishCount: 3, likeCount: 9, commentCount: 1 })
  // The kinds keep a fixed order. The first post has pictures and a product but no place, so
  // "visit" is missing between the two.
  expect(list.map(({ kinds }: { kinds: string[] }) => kinds)).toEqual([['image', 'review'], ['image', 'visit'], ['review']])
})
