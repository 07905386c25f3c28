import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { PLACE_REFUSED } from '@/api/codes/place'
import { balanceOf } from '../eggs/ledger'
import { NEWCOMER, PLAIN_MEMBER, STUDENT } from '../samples/members'
import { openServer, uploaded, type TestServer } from '../testing'
import { DAY, MINUTE } from '../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
  const { latitude, longitude } = { latitude: BRIDGE.lat, longitude: BRIDGE.lng }
  const old = {
    member_id: STUDENT,
    content: '在家写的',
    source: 'citywalk_zone',
    subject: 1,
    location: '我家楼下',
    latitude,
    longitude,
    created_at: 1,
  }
  server.db.insert('post', old)
})
afterAll(() => server.close())

const BRIDGE = { lat: 30.3218, lng: 120.1379 }
/** Chosen on a map. */
const SHOP = { location_lat: 30.3207, location_lng: 120.1392 }
const LAKE = { lat: 30.2552, lng: 120.1634 }
const CANAL = '/citywalk/zone/hz-canal'
const LABEL = '杭州 · 拱墅区 · 拱宸桥和小河直街'

it('shows a quarter with its places by kind, lines through it and ways to it', async () => {
  const zone = await server.visitor.get(CANAL)
  expect(zone).toMatchObject({ zone_key: 'hz-canal', city: '杭州', interactions: { target_type: 'zone', target_id: 1, my_like: false } })
  expect(zone.spots.map(({ kind }: { kind: string }) => kind)).toEqual(['sight', 'street', 'mall', 'hotel', 'metro', 'parking', 'restroom'])
  expect(Object.values<{ points: object[] }>(zone.lines).map(({ points }) => points.length)).toEqual([4, 8, 2])
  expect(zone.venue_info.events[0]).toMatchObject({ title: '运河灯会，一起放一盏灯' })
  expect(zone.venue_info.tickets).toMatchObject([{ spot_name: '运河博物馆' }])
  const way = await server.visitor.get(
    `${CANAL}/transit?from_lat=${LAKE.lat}&from_lng=${LAKE.lng}&to_lat=${BRIDGE.lat}&to_lng=${BRIDGE.lng}`,
  )
  expect(way).toMatchObject({ source: 'estimate', to: BRIDGE })
  await expect(server.visitor.get('/citywalk/zone/nowhere')).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('takes a check-in from who is there, once a day, and shows it to others only when the member wants that', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const others = server.logIn(STUDENT)
  const seen = async (who: typeof member) =>
    (await who.get(`${CANAL}/feed`)).list.filter(
      ({ user_id, feedType }: Record<string, unknown>) => user_id === 1 && feedType === 'checkin',
    ).length
  await expect(member.post(`${CANAL}/checkin`, LAKE)).rejects.toMatchObject({ code: PLACE_REFUSED.tooFar })
  await member.post(`${CANAL}/checkin`, BRIDGE)
  await expect(member.post(`${CANAL}/checkin`, BRIDGE)).rejects.toMatchObject({ code: PLACE_REFUSED.checkedIn })
  expect(await member.get(`${CANAL}/checkin`)).toEqual({ checked_today: true, total: 1 })
  expect([await seen(member), await seen(others)]).toEqual([1, 0])
})

it('pays for one post a day, once for each quarter, and takes that back with the post', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const earned = () => server.db.value<number>("SELECT SUM(amount) FROM ledger WHERE source GLOB 'walk-post:*'")
  const post = (key: string, more: object = {}) =>
    member.post(`/citywalk/zone/${key}/post`, {
      content: '桥头的早点铺六点就开门了',
      title: '',
      images: [],
      tags: [],
      related_content: '',
      ...BRIDGE,
      location_text: LABEL,
      location_lat: BRIDGE.lat,
      location_lng: BRIDGE.lng,
      ...more,
    })
  await expect(post('hz-canal', { content: '太短了 吧   ' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  const { id, reward } = await post('hz-canal', { images: [uploaded()], location_text: '桥弄街的早点铺', ...SHOP })
  expect([reward, earned()]).toEqual([300, 300])
  // No other quarter promises what it would not pay today.
  const promised = async () => (await member.get('/citywalk/zone/hz-lakeside')).post_step
  expect(await promised()).toBe(0)
  const typed = await post('hz-canal', { location_text: '家门口的面馆' })
  expect(typed).toMatchObject({ reward: 0 })
  // Where the phone was stays with the member; posts from before are put right.
  const { lat, lng } = await server.visitor.get(CANAL)
  const placesOf = (ids: string) => server.db.all(`SELECT DISTINCT latitude AS lat, longitude AS lng FROM post WHERE ${ids}`)
  expect(placesOf(`id = ${typed.id} OR content = '在家写的'`)).toEqual([{ lat, lng }])
  expect(placesOf(`id = ${id}`)).toEqual([{ lat: SHOP.location_lat, lng: SHOP.location_lng }])
  server.pass(DAY)
  expect(await promised()).toBe(100)
  expect(await post('hz-canal')).toMatchObject({ reward: 0 })
  expect([(await member.get(CANAL)).post_step, (await server.visitor.get(CANAL)).post_step]).toEqual([0, 100])
  expect(await post('hz-lakeside')).toMatchObject({ reward: 0 })
  expect(await post('hz-lakeside', LAKE)).toMatchObject({ reward: 200 })
  expect((await member.get('/user/content')).list.map((row: { id: number }) => row.id)).toContain(id)

  await member.delete(`/community/posts/${id}`)
  expect(earned()).toBe(200)
  expect(await post('hz-canal')).toMatchObject({ reward: 0 })
})

it('brings the eggs of a post again when it was deleted and written anew, each time the same and once', async () => {
  const member = server.logIn(NEWCOMER)
  const place = { ...BRIDGE, location_text: LABEL, location_lat: BRIDGE.lat, location_lng: BRIDGE.lng }
  const post = (idempotency_key = '') =>
    member.post(`${CANAL}/post`, { content: '桥头的早点铺六点就开门了', images: [uploaded()], ...place, idempotency_key })
  const eggs = () => balanceOf(server.db, NEWCOMER)
  const before = eggs()
  for (let i = 0; i < 3; i++) {
    const { id, reward } = await post('one')
    expect(reward).toBe(200)
    const second = await post()
    expect(second.reward).toBe(0)
    for (const gone of [second.id, id]) await member.delete(`/community/posts/${gone}`)
    expect(eggs()).toBe(before)
  }
})

it('shows a suggested picture only where there is none', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const suggest = (zone_key: string) =>
    member.post('/citywalk/ugc/submit', { type: 'cover', zone_key, lat: 0, lng: 0, image_urls: [uploaded()] })
  const cover = async (key: string) => (await server.visitor.get(`/citywalk/zone/${key}`)).cover_image
  const bridge = await cover('hz-canal')
  await Promise.all([suggest('hz-canal'), suggest('hz-qianjiang')])
  await expect(suggest('hz-canal')).rejects.toMatchObject({ code: REFUSED.applicationState })
  expect(await cover('hz-qianjiang')).toBe('')
  server.pass(2 * MINUTE)
  expect([await cover('hz-qianjiang'), await cover('hz-canal')]).toEqual([uploaded(), bridge])
})
