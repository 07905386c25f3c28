import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, PLAIN_MEMBER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('counts as waiting for a review what the list of reviews offers', async () => {
  for (const id of [1, 2, 4]) {
    const member = server.logIn(id)
    const { list } = await member.get('/user/reviews')
    const open = list.filter(({ status }: { status: string }) => status === 'pending')
    const checks = open.map(({ order_id }: { order_id: number }) => member.get(`/review/check?target_type=order&target_id=${order_id}`))
    expect((await member.get('/exchanges/order-status-counts')).pending_review).toBe(open.length)
    expect((await Promise.all(checks)).every(({ eligible }) => eligible === 1)).toBe(true)
  }
})

it('takes one review of an order that came, and names nobody who does not want to be named', async () => {
  const [member, reader] = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR)]
  const eggs = async () => (await member.get('/integral/account')).available_integral
  const before = await eggs()
  const review = {
    order_id: 1,
    rating: 4,
    content: '',
    images: ['/static/images/products/teapot.png'],
    tags: ['质量很好'],
    anonymous: true,
  }
  await expect(member.post('/review/order', { ...review, order_id: 3 })).rejects.toMatchObject({ code: REFUSED.notNow })
  await expect(reader.post('/review/order', review)).rejects.toMatchObject({ code: REFUSED.orderMissing })
  for (const wrong of [{ rating: 0 }, { tags: [{ text: '好' }] }, { tags: [null] }])
    await expect(member.post('/review/order', { ...review, ...wrong })).rejects.toMatchObject({ code: REFUSED.badRequest })

  const [first, again] = await Promise.all([1, 2].map(() => member.post('/review/order', { ...review, idempotency_key: 'one' })))
  expect(again).toEqual(first)
  await expect(member.post('/review/order', review)).rejects.toMatchObject({ code: REFUSED.notNow })
  await expect(
    member.post('/exchanges/products/1/reviews', { content: '好', quality: 5, service: 5, reputation: 5 }),
  ).rejects.toMatchObject({
    code: REFUSED.notNow,
  })
  expect(await eggs()).toBe(before + 20)

  const answer = await reader.get('/exchanges/products/1/reviews')
  const [shown, ...others] = answer.list
  // One rating for the whole order says nothing about the single points.
  const mean = others.reduce((sum: number, { quality }: { quality: number }) => sum + quality, 0) / (others.length || 1)
  expect(answer.avg_quality).toBe(Math.round(mean * 10) / 10)
  expect(shown).toMatchObject({ id: first.id, user_id: 0, nickname: '', avatar: '', content: '质量很好', images: review.images })
  expect((await member.get('/user/reviews')).list).toContainEqual(expect.objectContaining({ review_id: first.id, content: '质量很好' }))
  const detail = await reader.get(`/reviews/${first.id}`)
  expect(detail).toMatchObject({ user_name: '', rating: 4, tags: ['质量很好'], product: { id: 1 } })
  const { nickname } = server.db.one<{ nickname: string }>('SELECT nickname FROM member WHERE id = 1')!
  expect(JSON.stringify([shown, detail, await reader.get('/products/1/1/understand')])).not.toContain(nickname)
  expect([detail.reward, (await member.get(`/reviews/${first.id}`)).reward]).toEqual([undefined, '20 金蛋'])
})
