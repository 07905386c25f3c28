import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { PLACE_REFUSED } from '@/api/codes/place'
import { balanceOf } from '../../eggs/ledger'
import { openServer, type TestServer } from '../../testing'
import type { Place } from '../../places/places'
import { CREATOR, POTTERY_ANALYST, POTTERY_OWNER, TEA_HOUSE_ADMIN } from '../../samples/members'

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

it('pays for a place once, most to the first who stands there, and for five places a day', async () => {
  const [first, second] = [server.logIn(CREATOR), server.logIn(POTTERY_ANALYST)]
  const dark = server.db.all<Place>(
    `SELECT * FROM place WHERE kind IN ('sight', 'street') AND id NOT IN (SELECT spot_id FROM footprint_light) ORDER BY id`,
  )
  const stand = (place: Place) => ({ spot_type: 'spot', spot_id: place.id, lat: place.latitude, lng: place.longitude })
  const before = balanceOf(server.db, CREATOR)
  const answers = await Promise.all(Array.from({ length: 20 }, () => first.post('/footprint/light', stand(dark[0]!))))
  expect(answers.map(({ already }) => already).sort()).toEqual([0, ...Array(19).fill(1)])
  expect(answers[0]).toMatchObject({ ok: true, seq_no: 1, is_first: 1, reward: 100 })
  expect(balanceOf(server.db, CREATOR)).toBe(before + 100)
  expect(await second.post('/footprint/light', stand(dark[0]!))).toMatchObject({ seq_no: 2, reward: 10 })
  for (const place of dark.slice(1, 5)) expect(await first.post('/footprint/light', stand(place))).toMatchObject({ reward: 100 })
  // A walk with the phone in the pocket uses up no place whose eggs may come tomorrow, and its page says so.
  const inPassing = { ...stand(dark[6]!), spot_id: 0 }
  expect(await first.post('/footprint/light', inPassing)).toMatchObject({ seq_no: 0, reward: 0, capped: 1 })
  const pointInfo = `/footprint/point-info?spot_type=spot&spot_id=${dark[6]!.id}`
  expect(await first.get(pointInfo)).toMatchObject({ my_seq: 0, capped: 1, daily_limit: 5 })
  expect(await first.post('/footprint/light', stand(dark[5]!))).toMatchObject({ reward: 0, capped: 1, daily_limit: 5 })

  expect(await second.get(`/footprint/point-info?spot_type=spot&spot_id=${dark[0]!.id}`)).toEqual({
    exists: true,
    lightable: true,
    total_users: 2,
    my_seq: 2,
    next_seq: 3,
    capped: 0,
    daily_limit: 5,
  })
  const { items } = await first.get(`/footprint/nearby?lat=${dark[0]!.latitude}&lng=${dark[0]!.longitude}&radius=1000`)
  expect(items[0]).toMatchObject({ spot_id: dark[0]!.id, lighted: 1 })
})

it.each([
  ['from afar', { lat: 30.33, lng: 120.1379 }],
  ['while passing by', { samples: [{ lat: 30.33, lng: 120.1379 }] }],
  ['on a broken sample', { samples: [null] }],
  ['at another place', { spot_id: 8 }],
])('lights nothing %s', async (_, change) => {
  await expect(server.logIn(POTTERY_OWNER).post('/footprint/light', { ...standing, ...change })).rejects.toMatchObject({
    code: PLACE_REFUSED.tooFar,
  })
})

it('keeps which messages a member wants', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const { list } = await member.get('/subscribe/templates')
  const { tmpl_id } = list.find(({ scene }: { scene: string }) => scene === 'order.shipped')
  await member.put('/subscribe/settings', { settings: [{ tmpl_id, enabled: true }] })
  expect(await member.get('/subscribe/status?scene=order.shipped')).toMatchObject({ subscribed: true })
  await expect(member.put('/subscribe/settings', { settings: [{ tmpl_id: 'x', enabled: 1 }] })).rejects.toMatchObject({
    code: REFUSED.notThere,
  })
})

it('takes reports from anybody, and forgets them after a month', async () => {
  expect(await server.visitor.post('/recommendations/behavior/batch', { behaviors: [{ behavior_type: 'view' }] })).toEqual({ received: 1 })
  await expect(server.visitor.post('/behavior/batch-log', { logs: 'x' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  server.pass(31 * 24 * 3600_000)
  await server.logIn(TEA_HOUSE_ADMIN).post('/content/attribution/track', { code: 'spring' })
  expect(server.db.all('SELECT kind FROM report')).toEqual([{ kind: 'channel' }])
})
