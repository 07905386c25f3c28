import { afterAll, beforeAll, expect, it } from 'vitest'
import { PLAIN_MEMBER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('tells what is known of a product, and what the member’s eggs are enough for', async () => {
  const { available_integral } = await server.logIn(PLAIN_MEMBER).get('/integral/account')
  const record = await server.logIn(PLAIN_MEMBER).get('/products/1/2/understand')
  expect(record).toMatchObject({
    found: true,
    product: { title: '晴雨两用折伞，轻到 210 克', integral_price: 520, cash_price: 0 },
    profile: { completeness_score: 89, missing_fields: ['材质'] },
    actions: { my_integral: available_integral, enough_to_buy: Math.floor(available_integral / 520) },
  })
  expect(record.compare.some(({ id }: { id: number }) => id === 2)).toBe(false)
  const hints = [2, 31].map(async (id) => (await server.visitor.get(`/products/1/${id}/understand`)).notes.empty_hint)
  // Nobody reviews a sample.
  expect(await Promise.all(hints)).toEqual(['写一条评价，可得 20 金蛋', '写一条评价，可得 0 金蛋'])
  expect((await server.visitor.get('/products/3/101/understand')).actions).toEqual({ my_integral: null, enough_to_buy: 0 })
})

it.each(['/products/1/101/understand', '/products/2/101/understand', '/products/1/0/understand'])('knows nothing at %s', async (path) => {
  expect(await server.visitor.get(path)).toEqual({ found: false })
})
