import { afterAll, beforeAll, expect, it } from 'vitest'
import { balanceOf } from '../../eggs/ledger'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const bridge = { lat: 30.3218, lng: 120.1379 }
const standing = { spot_type: 'spot', spot_id: 0, ...bridge }

it('names the city around a place, and none in the desert', async () => {
  const { list } = await server.visitor.get('/citywalk/cities')
  expect(list[0]).toEqual({ city: '广州', label: '广东·广州', center: { lat: 23.1291, lng: 113.2644 } })
  expect(await server.visitor.get('/citywalk/locate-city?lat=30.2&lng=120.2')).toEqual({ city: '杭州市', province: '浙江省' })
  expect(await server.visitor.get('/citywalk/locate-city?lat=40&lng=90')).toEqual({})
})

it('pays for a place once, and most to the first who stands there', async () => {
  const [first, second] = [server.logIn(2), server.logIn(3)]
  const before = balanceOf(server.db, 2)
  expect(await first.post('/footprint/light', standing)).toMatchObject({ ok: true, name: '拱宸桥', seq_no: 1, is_first: 1, reward: 10 })
  expect(await first.post('/footprint/light', standing)).toMatchObject({ already: 1, reward: 0, seq_no: 1 })
  expect(balanceOf(server.db, 2)).toBe(before + 10)
  expect(await second.post('/footprint/light', standing)).toMatchObject({ seq_no: 2, reward: 5 })
  const { items } = await first.get(`/footprint/nearby?lat=${bridge.lat}&lng=${bridge.lng}&radius=1000`)
  expect(items.map(({ name, lighted }: { name: string; lighted: number }) => [name, lighted])).toEqual([
    ['拱宸桥', 1],
    ['小河直街', 0],
  ])
})

it.each([
  ['from afar', { lat: 30.33, lng: 120.1379 }],
  ['while passing by', { samples: [{ lat: 30.33, lng: 120.1379 }] }],
  ['on a broken sample', { samples: [null] }],
  ['at another place', { spot_id: 8 }],
])('lights nothing %s', async (_, change) => {
  await expect(server.logIn(4).post('/footprint/light', { ...standing, ...change })).rejects.toMatchObject({ code: 70001 })
})

it('keeps which messages a member wants', async () => {
  const member = server.logIn(5)
  const { list } = await member.get('/subscribe/templates')
  const { tmpl_id } = list.find(({ scene }: { scene: string }) => scene === 'order.shipped')
  await member.put('/subscribe/settings', { settings: [{ tmpl_id, enabled: true }] })
  expect(await member.get('/subscribe/status?scene=order.shipped')).toMatchObject({ subscribed: true })
  await expect(member.put('/subscribe/settings', { settings: [{ tmpl_id: 'x', enabled: 1 }] })).rejects.toMatchObject({ code: 404 })
})

it('takes reports from anybody, and forgets them after a month', async () => {
  expect(await server.visitor.post('/recommendations/behavior/batch', { behaviors: [{ behavior_type: 'view' }] })).toEqual({ received: 1 })
  await expect(server.visitor.post('/behavior/batch-log', { logs: 'x' })).rejects.toMatchObject({ code: 400 })
  server.pass(31 * 24 * 3600_000)
  await server.visitor.post('/content/attribution/track', { code: 'spring' })
  expect(server.db.all('SELECT kind FROM report')).toEqual([{ kind: 'channel' }])
})
