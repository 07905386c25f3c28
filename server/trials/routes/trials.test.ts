import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

interface Row {
  id: number
  type: string
  source?: string
  is_new?: number
  applied_count: number
}
const list = async (path: string) => (await server.visitor.get(path)).list as Row[]

it('obeys the source, the filter and the order', async () => {
  expect(new Set((await list('/trials/online?source=platform')).map(({ source }) => source))).toEqual(new Set(['platform']))
  expect((await list('/trials/category-products?filter=new')).every(({ is_new }) => is_new)).toBe(true)
  const applied = (await list('/trials/products?sort=apply')).map(({ applied_count }) => applied_count)
  expect(applied).toEqual([...applied].sort((a, b) => b - a))
})

it('has samples out of machines where they belong, and in no ranking', async () => {
  const types = async (path: string) => [...new Set((await list(path)).map(({ type }) => type))].sort()
  expect(await types('/trials/category-products?limit=50')).toEqual(['device', 'online'])
  expect(await types('/trials/hot-products?type=device')).toEqual(['device'])
  expect(await types('/trials/products?limit=50')).toEqual(['online'])
})
