import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import type { StoreRecord } from '@/api/modules/brand'
import { CREATOR } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('lists stores of a brand, or all, nearest first for who says where they stand', async () => {
  const { list, pagination } = await server.visitor.get('/geo/square/stores?latitude=30.3231&longitude=120.1369&per_page=5')
  expect(list.map((store: { distance_m: number }) => store.distance_m)).toEqual(
    list.map((store: { distance_m: number }) => store.distance_m).sort((a: number, b: number) => a - b),
  )
  expect([list[0].store_name, pagination.total > 5]).toEqual(['折角书店（桥西店）', true])
  const cities = async (query: string) =>
    (await server.visitor.get(`/geo/square/stores?${query}`)).list.map(({ city }: { city: string }) => city)
  expect(await cities(`city_code=${encodeURIComponent('上海')}&per_page=5`)).toEqual([...Array(3).fill('上海市'), '杭州市', '杭州市'])
  expect((await server.visitor.get('/geo/square/stores?merchant_id=1')).list).toHaveLength(3)
  expect((await server.visitor.get('/geo/square/store/1')).store).toMatchObject({ id: 1, merchant_id: 1, business_hours: '08:30-21:00' })
  await expect(server.visitor.get('/geo/square/store/999')).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('names the city of stores, restaurants and machines wherever no distance tells how far they are', async () => {
  const addresses = async (path: string) =>
    (await server.visitor.get(path)).list.map(({ address }: { address: string }) => address) as string[]
  expect(await addresses('/geo/square/stores?merchant_id=1')).toContain('上海市武康路 117 号')
  expect(await addresses('/geo/square/stores?merchant_id=1&latitude=30.3&longitude=120.1')).toContain('武康路 117 号')
  const { results } = await server.visitor.get(`/geo/square/search?q=${encodeURIComponent('沙面')}&type=store`)
  expect(results.stores[0].address).toMatch(/^广州市/)
  expect(await addresses('/devices?brand_id=1')).toContain('深圳 · 福中三路北广场')
})

it('knows the look of a brand by any of its ids', async () => {
  expect(await server.visitor.get('/brand/detail?homepage_id=7')).toMatchObject({ id: 7, merchant_id: 7, mini_template: 'cold_start' })
  expect(await server.visitor.get('/brand/bottom-nav?brand_id=1')).toMatchObject({ enabled: false, template_code: 'normal' })
  expect((await server.visitor.get('/brand/7/rooms')).list[0]).toMatchObject({ name: '听雨' })
  expect((await server.visitor.get('/geo/square/dynamics?limit=2')).dynamics).toHaveLength(2)
})

it('counts what the lists hold that the counts lead to', async () => {
  const { overview } = await server.visitor.get('/geo/square/overview')
  const total = async (path: string) => (await server.visitor.get(path)).pagination.total
  expect(overview).toMatchObject({
    brand_count: (await server.visitor.get('/geo/square/brands')).length,
    store_count: await total('/geo/square/stores?scene=square'),
    task_count: await total('/geo/square/tasks'),
  })
})

it('tells a creator alone how many eggs they have earned', async () => {
  const eggsFor = async (reader: typeof server.visitor) =>
    (await reader.get('/geo/square/daren')).list.find(({ id }: { id: number }) => id === 2).total_points
  const [ownEggs, shown] = [await eggsFor(server.logIn(CREATOR)), await eggsFor(server.visitor)]
  expect(ownEggs % 100).toBeGreaterThan(0)
  expect(shown).toBe(Math.floor(ownEggs / 100) * 100)
})

it('sorts the directory of brands by lines of business, and understands them in English', async () => {
  const { categories } = await server.visitor.get('/geo/square/categories')
  expect(categories).toEqual(['餐饮', '零售', '生活服务', '景点', '商场', '酒店'])
  const [cafe] = await server.visitor.get(`/geo/square/brands?category=${encodeURIComponent(categories[0])}`)
  expect(cafe).toMatchObject({ name: '慢渡咖啡', category: '餐饮', business_category: '咖啡', store_count: 3 })
  const english = await server.visitor.get('/geo/square/brands?category=Services')
  expect(english.map(({ name }: { name: string }) => name)).toEqual(['拾光影院', '骑乐单车'])
})

it('lists places and restaurants of the walks for whoever looks around, and for nobody who needs a store', async () => {
  const [sight] = await server.visitor.get(`/geo/square/brands?category=${encodeURIComponent('景点')}`)
  expect(await server.visitor.get(`/citywalk/spot/${sight.source_id}`)).toMatchObject({ spot: { name: sight.name } })
  const of = async (query: string) => (await server.visitor.get(`/geo/square/stores?per_page=50&${query}`)).list as StoreRecord[]
  const eating = (await of('scene=square&latitude=30.3148&longitude=120.1352')).find(({ source }) => source === 'citywalk')!
  expect((await server.visitor.get(`/citywalk/food/shop/${eating.id}`)).shop.address).toBe(eating.address)
  for (const query of ['', 'scene=booking', 'scene=square&merchant_id=1'])
    expect((await of(query)).some(({ source }) => source)).toBe(false)
})

it('lets one member claim the ticket that a visitor got at a table', async () => {
  const { ticket } = await server.visitor.post('/scan/ticket', { scan_type: 'table', store_id: 12 })
  await expect(server.visitor.post('/scan/claim', { ticket })).rejects.toMatchObject({ code: REFUSED.loginMissing })
  // Visitors leave nothing behind, and make no tickets of their own.
  expect(server.db.has('SELECT 1 FROM scan_ticket')).toBe(false)
  await expect(server.logIn().post('/scan/claim', { ticket: ticket.replace('12', '13') })).rejects.toMatchObject({ code: REFUSED.notThere })
  await server.logIn().post('/scan/claim', { ticket })
  await expect(server.logIn(CREATOR).post('/scan/claim', { ticket })).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(server.visitor.post('/scan/ticket', { scan_type: 'store', store_id: 999 })).rejects.toMatchObject({ code: REFUSED.notThere })
})
