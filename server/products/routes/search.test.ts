import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const find = (type: string, keyword: string, more = '') =>
  server.visitor.get(`/search?type=${type}&keyword=${encodeURIComponent(keyword)}${more}`)
const hotWords = async () => (await server.visitor.get('/search/hot-keywords')).list as string[]

it('finds products, tasks, brands, centres and places by their words', async () => {
  for (const word of await hotWords()) expect((await find('product', word)).total, word).toBeGreaterThan(0)
  const prices = (await find('product', '茶', '&sort=price&order=asc')).list.map(
    // Eggs and money together.
    (product: { price_retail: number }) => product.price_retail,
  )
  expect(prices).toEqual([...prices].sort((one, other) => one - other))
  expect((await find('task', '咖啡')).list[0]).toMatchObject({ type: 'task', brand: expect.any(String) })
  // Nobody types the blanks that stand around a figure.
  expect((await find('task', '骑行10公里')).list).toMatchObject([{ title: '沿江骑行 10 公里' }])
  expect((await find('brand', '咖啡', '&per_page=1')).list).toMatchObject([
    { keyword: expect.stringContaining('咖啡'), product_count: expect.any(Number) },
  ])
  expect((await find('center', '签到')).list).toMatchObject([{ name: '签到中心' }])
  expect((await find('coupon', '咖啡')).list[0]).toMatchObject({ type: 'coupon', title: expect.any(String), desc: expect.any(String) })
  expect((await find('activity', '灯会')).list[0]).toMatchObject({ type: 'activity', title: expect.stringContaining('灯会') })
  expect((await find('brand', '%')).total).toBe(0)
  // Whoever reads English sees the kind of a brand in English, and looks for that.
  expect((await find('brand', 'coffee')).list).toMatchObject([{ name: '慢渡咖啡' }])
  expect((await server.visitor.get('/exchanges/products?showcase=204')).list.map(({ id }: { id: number }) => id)).toEqual([11, 111])
  const places = await server.visitor.get(`/citywalk/search?keyword=${encodeURIComponent('杭州')}&limit=2`)
  expect(places.groups.map(({ key, items }: { key: string; items: object[] }) => `${key} ${items.length}`)).toEqual(
    expect.arrayContaining(['city 1', 'zone 2', 'sight 2']),
  )
  expect(places.total).toBe(places.groups.reduce((sum: number, { count }: { count: number }) => sum + count, 0))
  // A district, and what to eat there.
  expect((await server.visitor.get(`/citywalk/search?keyword=${encodeURIComponent('滨江区火锅')}`)).groups).toMatchObject([{ key: 'food' }])
})

it("begins with the member's own city where there is more than is shown", async () => {
  const citiesFound = async (near: string) => {
    const query = `keyword=${encodeURIComponent('茶')}&limit=2&near=${encodeURIComponent(near)}`
    const { groups } = await server.visitor.get(`/citywalk/search?${query}`)
    const { items: schools } = await server.visitor.get(`/universities?limit=1&near=${encodeURIComponent(near)}`)
    return [...groups.find(({ key }: { key: string }) => key === 'food').items, ...schools].map(({ city }: { city: string }) => city)
  }
  for (const city of ['杭州', '广州']) expect(await citiesFound(city)).toEqual([city, city, city])
})

it('finds in English what readers of English see', async () => {
  const groups = async (word: string) =>
    (await server.visitor.get(`/citywalk/search?keyword=${encodeURIComponent(word)}`)).groups.map(
      ({ key, count }: { key: string; count: number }) => `${key} ${count}`,
    )
  for (const [chinese, english] of [
    ['杭州', 'Hangzhou'],
    ['拱墅', 'Gongshu'],
    ['素食', 'vegetarian'],
  ] as const) {
    expect(await groups(english), english).toEqual(await groups(chinese))
    expect(await groups(english), english).not.toEqual([])
  }
  // Its shop keeps the Chinese name.
  expect((await find('task', 'Follow 慢渡咖啡')).total).toBe(1)
})

it('suggests whole names, and a word to all only when it is searched often', async () => {
  const { list, brands } = await server.visitor.get(`/search/suggestions?keyword=${encodeURIComponent('咖啡')}`)
  expect(list).toContainEqual(expect.objectContaining({ type: 'product', keyword: expect.stringMatching(/.+咖啡|咖啡.+/), count: 1 }))
  expect(brands.length).toBeGreaterThan(0)
  for (let time = 1; time <= 5; time++) {
    expect(await hotWords()).not.toContain('茶壶')
    await find('product', '茶壶')
  }
  const reads = vi.spyOn(server.db, 'all')
  expect(await hotWords()).toContain('茶壶')
  // However many words there are: in a large mall, each further time would hold up everybody.
  expect(reads.mock.calls.filter(([sql]) => sql.startsWith('SELECT * FROM product'))).toHaveLength(1)
  for (const { id } of (await find('product', '茶壶')).list) server.db.update('product', id, { on_shelf: 0 })
  expect(await hotWords()).not.toContain('茶壶')
})
