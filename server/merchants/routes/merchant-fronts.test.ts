import { afterAll, beforeAll, expect, it } from 'vitest'
import { CREATOR, POTTERY_OWNER, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { HOUR } from '../../time'

const [TEA, POTTERY, GUEST] = [TEA_HOUSE_OWNER, POTTERY_OWNER, CREATOR]
let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('shows each merchant its own brand, and nobody else any', async () => {
  const paths = ['/brand/detail', '/merchant/brand-cert', '/merchant/queue/stats']
  for (const caller of [server.visitor, server.logIn(GUEST)]) for (const path of paths) expect(await caller.get(path)).toEqual({})
  const [tea, pottery] = await Promise.all([TEA, POTTERY].map((id) => server.logIn(id).get('/brand/detail')))
  expect([tea.id, pottery.id]).toEqual([7, 4])
  expect(tea.goods.length * tea.stores.length * tea.activities.length).toBeGreaterThan(0)
  expect(await server.logIn(TEA).get('/merchant/brand-cert')).toMatchObject({ name: tea.name, certNo: expect.stringMatching(/^BR-/) })
})

it('lists who waits at one’s own doors', async () => {
  const store_id = (await server.logIn(TEA).get('/brand/detail')).stores[0].id
  // A number that was just missed would keep its place.
  server.db.run(`DELETE FROM queue_ticket WHERE member_id = ${GUEST}`)
  // Whoever comes in the evening doesn't wait yet.
  await server.logIn(GUEST).post('/store/queue/take', { store_id, party_size: 2, arrive_type: 'slot', arrive_at: '18:00' })
  const seen = async (id: number) => (await server.logIn(id).get('/merchant/queue/list')).list
  server.pass(HOUR)
  expect((await seen(TEA)).at(-1)).toMatchObject({ party_size: 2, waits: 0 })
  expect(JSON.stringify(await seen(TEA))).not.toMatch(/member/)
  expect([await seen(POTTERY), await seen(GUEST)]).toEqual([[], []])
})

it('lets guests read a menu, without what is the merchant’s own business', async () => {
  const menu = await server.visitor.get('/merchant/products')
  expect(menu.list.length).toBeGreaterThan(0)
  expect(menu.list.every(({ status }: { status: number }) => status === 1)).toBe(true)
  expect([menu.total_value, menu.low_stock, menu.out_of_stock]).toEqual([0, 0, 0])
})
