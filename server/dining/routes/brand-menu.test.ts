import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const menu = async (path: string) => JSON.parse((await server.app.inject({ url: `/h5web/api/brand/${path}` })).body)
const storeOf = (brand: number) => server.db.value<number>('SELECT id FROM store WHERE brand_id = :brand', { brand })!

it("shows visitors the same dishes that can be ordered at the table, with this brand's member prices", async () => {
  const { code, data } = await menu(`1/menu/items?store_id=${storeOf(1)}`)
  const { dishes } = await server.visitor.get(`/dining/menu?store_id=${storeOf(1)}`)
  const prices = (list: { id: number; price: number }[]) => list.map(({ id, price }) => [id, price])
  expect([code, prices(data.items)]).toEqual([200, prices(dishes)])
  const { categories } = (await menu('1/menu/categories')).data
  const categoryIds = categories.map(({ id }: { id: number }) => id)
  expect(data.items.every(({ category_id }: { category_id: number }) => categoryIds.includes(category_id))).toBe(true)
  const home = await server.visitor.get('/community/brand-home/1')
  for (const { id, member_price } of home.member_dishes) expect(data.items).toContainEqual(expect.objectContaining({ id, member_price }))
})

it('has no menu for the store of another brand, nor without a store', async () => {
  for (const path of [`1/menu/items?store_id=${storeOf(7)}`, '1/menu/items', '1/menu/items?store_id='])
    expect((await menu(path)).data.items).toEqual([])
  expect((await menu('999/menu/items?store_id=1')).code).not.toBe(200)
})
