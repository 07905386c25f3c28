import { afterAll, expect, it } from 'vitest'
import { openServer } from '../testing'

const server = await openServer()
afterAll(() => server.close())

it('shows everybody what is said about a merchant, and owners what is said about theirs', async () => {
  const { list, stats, pagination } = await server.visitor.get('/merchant/reviews?merchant_id=1&per_page=1')
  expect(pagination.total).toBeGreaterThan(1)
  expect(list).toMatchObject([{ score: expect.any(Number), user_name: expect.any(String), images: [] }])
  expect(Object.values<number>(stats.rate_distribution).reduce((sum, share) => sum + share)).toBeCloseTo(100, -1)
  await expect(server.visitor.get('/merchant/reviews')).rejects.toMatchObject({ status: 401 })
  const of7 = await server.visitor.get('/merchant/reviews?merchant_id=7')
  expect(await server.logIn(7).get('/merchant/reviews')).toEqual(of7)
  // Nobody said anything: there is no rating, not one of 0.
  expect(await server.visitor.get('/merchant/reviews?merchant_id=999')).not.toHaveProperty('stats')
})
