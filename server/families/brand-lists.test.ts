import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const categories = async (query: string) => {
  const { list } = await server.visitor.get(`/brand/list?${query}`)
  return new Set(list.map(({ category }: { category: string }) => category))
}

it('finds brands by the shelf they stand on', async () => {
  expect(await categories('category_id=home')).toEqual(new Set(['家居', '手作', '园艺']))
  expect(await categories('category_id=beauty')).toEqual(new Set())
  const { list } = await server.visitor.get('/brand/list?is_hot=1')
  expect(list.length).toBeGreaterThan(2)
  expect(Math.min(...list.map(({ fans_count }: { fans_count: number }) => fans_count))).toBeGreaterThanOrEqual(8000)
})

it('lists the goods of a brand that is known by its home alone', async () => {
  const { list } = await server.visitor.get('/brand-product/list?brand_id=0&homepage_id=7&sort=newest&order=desc')
  expect(new Set(list.map(({ brand_id }: { brand_id: number }) => brand_id))).toEqual(new Set([7]))
})
