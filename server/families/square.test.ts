/*
 * Reads the discovery and brand look-up routes as a visitor who has not logged in, on one server
 * that is opened before the first case and closed after the last. The cases send only GET requests
 * and share nothing but that server, while the names, ids and counts they expect rest on the data
 * it starts with.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'

let server: TestServer
// The void keeps the hook from resolving to the server, since Vitest takes a function returned
// from beforeAll for a teardown.
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('lists stores of a brand, or all, nearest first for who says where they stand', async () => {
  const { list, pagination } = await server.visitor.get('/geo/square/stores?latitude=30.3231&longitude=120.1369&per_page=5')
  // The expected side is a new array made by map, so sorting it leaves the received order as it
  // came.
  expect(list.map((store: { distance_m: number }) => store.distance_m)).toEqual(
    list.map((store: { distance_m: number }) => store.distance_m).sort((a: number, b: number) => a - b),
  )
  expect([list[0].store_name, pagination.total > 5]).toEqual(['折角书店（桥西店）', true])
  expect((await server.visitor.get('/geo/square/stores?merchant_id=1')).list).toHaveLength(3)
  expect((await server.visitor.get('/geo/square/store/1')).store).toMatchObject({ id: 1, merchant_id: 1, business_hours: '08:30-21:00' })
  await expect(server.visitor.get('/geo/square/store/999')).rejects.toMatchObject({ code: 404 })
})

it('knows the look of a brand by any of its ids', async () => {
  expect(await server.visitor.get('/brand/detail?homepage_id=7')).toMatchObject({ id: 7, merchant_id: 7, mini_template: 'cold_start' })
  expect(await server.visitor.get('/brand/bottom-nav?brand_id=1')).toMatchObject({ enabled: false, template_code: 'normal' })
  expect((await server.visitor.get('/brand/7/rooms')).list[0]).toMatchObject({ name: '听雨' })
  expect((await server.visitor.get('/geo/square/dynamics?limit=2')).dynamics).toHaveLength(2)
  expect(
    (await server.visitor.get(`/geo/square/brands?category=${encodeURIComponent('茶')}`)).list.map(({ name }: { name: string }) => name),
  ).toEqual(['一盏茶社'])
})
