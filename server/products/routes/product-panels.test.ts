import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, PLAIN_MEMBER, STUDENT } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('takes one review for each thing that a member has received', async () => {
  const [owner, other] = [server.logIn(PLAIN_MEMBER), server.logIn(STUDENT)]
  const review = { content: '很好用', quality: 5, service: 4, reputation: 3 }
  await expect(other.post('/exchanges/products/1/reviews', review)).rejects.toMatchObject({ code: REFUSED.notNow })
  await expect(owner.post('/exchanges/products/1/reviews', { ...review, quality: 6 })).rejects.toMatchObject({ code: REFUSED.badRequest })
  expect(await owner.get('/exchanges/products/1/reviews')).toMatchObject({ total: 1, can_review: true })
  const eggs = async () => (await owner.get('/integral/account')).available_integral
  const before = await eggs()
  await owner.post('/exchanges/products/1/reviews', review)
  expect(await owner.get('/exchanges/products/1/reviews')).toMatchObject({
    total: 2,
    can_review: false,
    avg_rating: 4.5,
    avg_quality: 5,
    avg_service: 4.5,
  })
  await expect(owner.post('/exchanges/products/1/reviews', review)).rejects.toMatchObject({ code: REFUSED.notNow })
  // Whoever buys it again and again has still one voice.
  const bad = { product_id: 1, member_id: PLAIN_MEMBER, quality: 1, service: 1, reputation: 1, content: '', created_at: server.now() }
  for (let order_id = 9001; order_id < 9006; order_id++) server.db.insert('product_review', { ...bad, order_id })
  expect(await owner.get('/exchanges/products/1/reviews')).toMatchObject({ total: 7, avg_rating: 3.3 })
  // Whoever has blocked the writer reads nothing of it.
  await other.post('/community/users/1/block')
  expect(await other.get('/exchanges/products/1/reviews')).toMatchObject({ total: 1, avg_rating: 3.3 })
  expect(await eggs()).toBe(before + 20)
})

it('advises on the member’s own size, on what others take, or on nothing', async () => {
  // Elsewhere it would be M: this brand's tops are wide.
  expect(await server.logIn(PLAIN_MEMBER).get('/exchanges/products/23/buy-tips')).toMatchObject({
    kind: 'size',
    has_tip: true,
    recommend_size: 'S',
  })
  expect(await server.logIn(CREATOR).get('/exchanges/products/1/buy-tips')).toMatchObject({
    kind: 'color',
    spec_key: '颜色',
    recommend_spec: '米白',
  })
  expect(await server.logIn(CREATOR).get('/exchanges/products/8/buy-tips')).toMatchObject({
    kind: 'stock',
    selectable: false,
    recommend_qty: 2,
  })
  expect(await server.logIn(CREATOR).get('/exchanges/products/20/buy-tips')).toMatchObject({ has_tip: false })
  // They had two, and can have no more.
  expect(await server.logIn(PLAIN_MEMBER).get('/exchanges/products/13/buy-tips')).toMatchObject({ has_tip: false })
})
