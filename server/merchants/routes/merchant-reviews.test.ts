import { afterAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, POTTERY_CLERK, POTTERY_OWNER, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer } from '../../testing'

const server = await openServer()
afterAll(() => server.close())

it('shows everybody what is said about a merchant, and owners what is said about theirs', async () => {
  const { list, stats, pagination } = await server.visitor.get('/merchant/reviews?merchant_id=1&per_page=1')
  expect(pagination.total).toBeGreaterThan(1)
  expect(list).toMatchObject([{ score: expect.any(Number), user_name: expect.any(String), images: [] }])
  expect(Object.values<number>(stats.rate_distribution).reduce((sum, share) => sum + share)).toBeCloseTo(100, -1)
  // Whoever says the same again and again has one voice, and stands once before the others.
  const store_id = server.db.value<number>('SELECT id FROM store WHERE brand_id = 1')!
  const again = { brand_id: 1, store_id, member_id: POTTERY_CLERK, rating: 1, content: '不好', images: [], created_at: server.now() }
  for (let times = 0; times < 20; times++) server.db.insert('store_review', again)
  const then = await server.visitor.get('/merchant/reviews?merchant_id=1&per_page=2')
  expect(then.stats.rate_distribution[1]).toBeLessThanOrEqual(50)
  for (const page of [then, await server.visitor.get('/brand-review/list?brand_id=1')])
    expect(page.list.slice(0, 2).filter(({ content }: { content: string }) => content === '不好')).toHaveLength(1)
  await expect(server.visitor.get('/merchant/reviews')).rejects.toMatchObject({ status: 401 })
  const of7 = await server.visitor.get('/merchant/reviews?merchant_id=7')
  // In another order: they read all, the latest first.
  expect(await server.logIn(TEA_HOUSE_OWNER).get('/merchant/reviews')).toEqual({ ...of7, list: expect.arrayContaining(of7.list) })
  // Nobody said anything: there is no rating, not one of 0.
  expect(await server.visitor.get('/merchant/reviews?merchant_id=999')).not.toHaveProperty('stats')
})

it('lets the reviewed merchant alone answer, once, and tells the guest', async () => {
  const merchant = server.logIn(TEA_HOUSE_OWNER)
  const open = (await merchant.get('/merchant/reviews?filter=with_image')).list[0]
  expect(open.images.length).toBeGreaterThan(0)
  const path = `/merchant/reviews/${open.id}/reply`
  await expect(server.logIn(CREATOR).post(path, { content: '谢谢' })).rejects.toMatchObject({ code: REFUSED.notAllowed })
  await expect(server.logIn(POTTERY_OWNER).post(path, { content: '谢谢' })).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(merchant.post(path, { content: '茶'.repeat(501) })).rejects.toMatchObject({ code: REFUSED.badRequest })

  // The second call asks again because the answer got lost.
  await merchant.post(path, { content: '下次给你留靠窗的位置' })
  await merchant.post(path, { content: '下次给你留靠窗的位置' })
  await expect(merchant.post(path, { content: '改主意了' })).rejects.toMatchObject({ code: REFUSED.notNow })
  expect(server.db.all("SELECT 1 FROM notification WHERE title = '商家回复了你的评价'")).toHaveLength(1)

  const { total_count, rating_distribution } = await merchant.get('/merchant/review-stats')
  for (const stars of [4, 5])
    expect((await merchant.get(`/merchant/reviews?filter=rating_${stars}`)).pagination.total).toBe(rating_distribution[stars] ?? 0)
  expect((await merchant.get('/merchant/reviews?filter=good')).pagination.total).toBe(total_count)
})

it('brings what is said about its goods to the merchant, and the answer to the guest and the page of the product', async () => {
  const { db } = server
  const order = db.one<{ id: number; product_id: number }>(
    "SELECT id, product_id FROM purchase WHERE source = 'merchant' AND brand_id = 7",
  )!
  db.run('DELETE FROM product_review WHERE order_id = :id', { id: order.id })
  const review = { quality: 5, service: 4, reputation: 5, content: '茶香很久', created_at: server.now(), anonymous: 1 }
  db.insert('product_review', { order_id: order.id, product_id: order.product_id, member_id: CREATOR, ...review })
  const merchant = server.logIn(TEA_HOUSE_OWNER)
  const [first] = (await merchant.get('/merchant/reviews')).list
  expect(first).toMatchObject({ content: '茶香很久', rating: 5, user_name: '', reply: '' })
  await expect(server.logIn(POTTERY_OWNER).post(`/merchant/reviews/${first.id}/reply`, { content: '谢谢' })).rejects.toMatchObject({
    code: REFUSED.notThere,
  })
  await merchant.post(`/merchant/reviews/${first.id}/reply`, { content: '谢谢你' })
  const { list } = await server.visitor.get(`/exchanges/products/${order.product_id}/reviews`)
  expect(list[0]).toMatchObject({ content: '茶香很久', reply: '谢谢你' })
  const route = db.value<string>('SELECT route FROM notification WHERE member_id = 2 ORDER BY id DESC')!
  expect(await server.logIn(CREATOR).get(`/reviews/${route.split('=')[1]}`)).toMatchObject({ merchant_reply: '谢谢你' })
})
