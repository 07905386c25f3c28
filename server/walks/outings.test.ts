import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { openServer, type TestServer } from '../testing'
import type { MeetupShop } from '@/api/modules/meetup'
import { STUDENT, TEA_HOUSE_ANALYST, TEA_HOUSE_OWNER } from '../samples/members'
import { DAY, MINUTE } from '../time'
import { placeOf, treasureBy } from './treasure'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const LAKE = { lat: 30.2552, lng: 120.1634 }
const RIVERSIDE = { lat: 30.2069, lng: 120.2107 }
const CANAL = { lat: 30.319, lng: 120.1367 }

it('unlocks a point for who stands there or reads its code, five a day, and pays all of a map once', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const map = treasureBy(1)
  const unlock = (index: number, proof: object) =>
    member.post('/citywalk/treasure/unlock', { map_id: 1, point_id: map.points[index]!.id, ...proof })
  const scan = (index: number) => unlock(index, { qr_code: map.points[index]!.code })
  const stand = (index: number) => {
    const { latitude, longitude } = placeOf(map.points[index]!)
    return unlock(index, { latitude, longitude })
  }
  const refused = { ok: false, status: 'refused' }
  expect(await unlock(0, { latitude: LAKE.lat, longitude: LAKE.lng })).toMatchObject(refused)
  expect(await unlock(0, { qr_code: map.points[1]!.code })).toMatchObject(refused)
  expect(await scan(2)).toMatchObject(refused)
  expect(await stand(4)).toMatchObject(refused)

  await Promise.all([stand(0), stand(0), stand(0)])
  for (const index of [1, 3, 4]) expect(await scan(index)).toMatchObject({ ok: true })
  expect(await stand(2)).toMatchObject({ ok: true })
  expect(await scan(5)).toMatchObject({ ok: false, status: 'limit' })
  server.pass(DAY)
  await scan(5)
  await scan(6)
  expect(server.db.value("SELECT SUM(amount) FROM ledger WHERE member_id = 8 AND source GLOB 'treasure*'")).toBe(7 * 5 + 50)
  const found = await member.get('/citywalk/treasure/map/1')
  expect(found).toMatchObject({ points_mine: 7, claimed: true })
  expect(JSON.stringify(found)).not.toContain(map.points[0]!.code)
  expect((await member.get('/citywalk/treasure/leaderboard?map_id=1')).mine).toEqual({ rank: 2, points_n: 7 })
})

it('finds a place that is about as far for both, also for a friend without an account, and keeps it for members', async () => {
  const points = { my_lat: CANAL.lat, my_lng: CANAL.lng, peer_lat: RIVERSIDE.lat, peer_lng: RIVERSIDE.lng, city: '杭州' }
  const found = await server.visitor.post('/meetup/find', points)
  expect(found).toMatchObject({ zones: [{ name: '湖滨' }, {}, {}], zone_fallback: false })
  expect(found.balance_score).toBeGreaterThan(85)
  expect(found.shops.length).toBeGreaterThan(2)
  const unfair = found.shops.map(({ diff_m, ...to }: MeetupShop) => Math.max(to.distance_to_me_m, to.distance_to_peer_m) + diff_m)
  expect(unfair.every((far: number, index: number) => far < Math.min(...unfair.slice(index)) + 500)).toBe(true)

  const member = server.logIn(TEA_HOUSE_ANALYST)
  await member.post('/meetup/find', points)
  await member.post('/meetup/find', points)
  expect((await member.get('/meetup/mine')).items).toMatchObject([{ ...points, zone_name: '湖滨' }])
  expect(await server.visitor.post('/meetup/find', { ...points, my_lat: 45, peer_lat: 45 })).toMatchObject({ zone_fallback: true })
  await expect(server.visitor.post('/meetup/find', { ...points, peer_lat: 0, peer_lng: 0 })).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
})

it('meets nobody at a shop that has moved to a house that is on no map', async () => {
  const owner = server.logIn(TEA_HOUSE_OWNER)
  const beside = { my_lat: 30.3156, my_lng: 120.1352, peer_lat: 30.3223, peer_lng: 120.1391, city: '杭州' }
  const shops = async () => (await server.visitor.post('/meetup/find', beside)).shops.map(({ id }: MeetupShop) => id)
  const named = `/citywalk/place-search?${new URLSearchParams({ keyword: '一盏茶社（拱宸桥店）', city: '杭州' })}`
  expect(await shops()).toContain(11)
  expect((await server.visitor.get(named)).list).toHaveLength(1)
  await owner.post('/staff/brand/stores/11/action', { action: 'quick_edit', address: '小河路 9999 号' })
  expect(await shops()).not.toContain(11)
  expect((await server.visitor.get(named)).list).toEqual([])
})

it('remembers what a member did, and tells the community only when that is wanted', async () => {
  const member = server.logIn(STUDENT)
  const countPosts = () => server.db.value("SELECT COUNT(*) FROM post WHERE member_id = 9 AND source = 'citywalk_deed'")
  const mark = (action: string) => member.post('/citywalk/interact', { target_type: 'zone', target_id: 2, action })
  await mark('like')
  expect([(await member.get('/citywalk/mine')).settings, countPosts()]).toEqual([{ sync_community: false }, 0])
  await member.post('/citywalk/sync-settings', { enabled: 1 })
  for (const action of ['favorite', 'favorite', 'favorite', 'visit']) await mark(action)
  expect(countPosts()).toBe(2)
  const [first] = (await server.visitor.get('/content/list')).list
  expect(first).toMatchObject({ card: { kind: 'citywalk', title: '湖滨', sub: '杭州 · 收藏了' }, grouped_count: 2 })
  const archive = await member.get('/citywalk/mine')
  expect(archive).toMatchObject({ counts: { like: 1, favorite: 1, trip: 1 }, settings: { sync_community: true } })
  expect(archive.favorite).toMatchObject([{ title: '湖滨', url: '/pages/citywalk/detail?key=hz-lakeside', zone_key: 'hz-lakeside' }])

  // What was taken back isn't told any longer; what followed it stays together.
  await mark('share')
  await mark('favorite')
  expect(countPosts()).toBe(2)
  expect((await server.visitor.get('/content/list')).list[0]).toMatchObject({ card: { sub: '杭州 · 去过' }, grouped_count: 2 })
})

it('brings nobody to the top of the community again who takes a mark back and sets it anew', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const sql = "SELECT MAX(created_at) FROM post WHERE member_id = 8 AND source = 'citywalk_deed' AND parent_id = 0 AND created_at >= :since"
  const since = server.now()
  const moments = new Set<unknown>()
  for (const action of ['like', 'like', 'like', 'like', 'favorite', 'like', 'like', 'favorite']) {
    await member.post('/citywalk/interact', { target_type: 'zone', target_id: 2, action })
    moments.add(server.db.value(sql, { since }))
    server.pass(MINUTE)
  }
  moments.delete(null)
  expect(moments.size).toBe(1)
})

it('takes an application for quarters that exist, one at a time, and leads on once it is accepted', async () => {
  const member = server.logIn(STUDENT)
  const form = { module: 'food', subject_type: 2, subject_name: '桥头面馆', mobile: '13800000009', zone_keys: ['hz-canal'] }
  const apply = (more = {}) => member.post('/citywalk/join/submit', { ...form, ...more })
  await expect(apply({ zone_keys: ['nowhere'] })).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(apply({ mobile: '12800000009' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  await apply()
  await expect(apply()).rejects.toMatchObject({ code: REFUSED.applicationState })
  expect((await member.get('/citywalk/mine')).join).toMatchObject([{ status: 'pending', url: '/pages/citywalk/detail?key=hz-canal' }])
  server.pass(2 * MINUTE)
  expect((await member.get('/citywalk/mine')).join).toMatchObject([{ status: 'approved', url: '/pages/merchant/onboarding-guide' }])
})

it('lists what is on from near to far, each with a page that answers', async () => {
  const near = await server.visitor.get(`/citywalk/nearby-activity?lat=${CANAL.lat}&lng=${CANAL.lng}&radius_m=5000&city=%E5%B9%BF%E5%B7%9E`)
  expect(near).toMatchObject({ mode: 'geo', city: '杭州' })
  const far = near.list.map(({ distance_m }: { distance_m: number }) => distance_m)
  expect(far).toEqual([...far].sort((one, other) => one - other))
  const first = (source: string) => near.list.find((one: { source: string }) => one.source === source).id
  expect(await server.visitor.get(`/citywalk/activity/${first('promotion')}`)).toMatchObject({ merchant: { name: expect.any(String) } })
  const coupon = await server.visitor.get(`/citywalk/coupon/${first('coupon')}`)
  const member = server.logIn(STUDENT)
  await member.post('/coupons/receive', { template_id: coupon.id })
  await expect(member.post('/coupons/receive', { template_id: coupon.id })).rejects.toMatchObject({ message: '已领取过这张优惠券' })
})

it('says what a coupon takes off, and from which sum on, before it is claimed', async () => {
  const { list } = await server.visitor.get(`/citywalk/nearby-activity?lat=${CANAL.lat}&lng=${CANAL.lng}`)
  const terms = '¥8 · 满 25 元可用'
  expect(list).toContainEqual(expect.objectContaining({ source: 'coupon', id: 1, subtitle: terms }))
  expect((await server.visitor.get('/citywalk/coupon/1')).desc).toContain(terms)
})

it('gives the address of the store that something was found at', async () => {
  const { list } = await server.visitor.get('/citywalk/nearby-activity?city=%E4%B8%8A%E6%B5%B7')
  const found = await Promise.all(
    (list as { jump_path: string }[])
      .filter(({ jump_path }) => jump_path.includes('&store='))
      .map(({ jump_path }) => server.visitor.get(jump_path.replace('/pages', '').replace('?id=', '/').replace('&', '?'))),
  )
  expect(found.length).toBeGreaterThan(0)
  for (const { merchant } of found) expect(merchant.address).toMatch(/^上海[^；]*$/)
})
