import { afterAll, beforeAll, expect, it } from 'vitest'
import { closeShops } from '../members/leaving'
import { CREATOR, PLAIN_MEMBER, POTTERY_ANALYST, TEA_HOUSE_CLERK, TEA_HOUSE_OWNER } from '../samples/members'
import { DAY, dayAfter, dayText, timeText } from '../time'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const [STORE, BRAND] = [11, 7]
const news = async (memberId: number) =>
  (await server.logIn(memberId).get('/notifications/list')).list.map(({ title }: { title: string }) => title) as string[]

it('tells whoever counts on a store that it has paused, lets it call bookings off, and tells of its return', async () => {
  server.db.run('DELETE FROM reservation')
  server.db.run(`DELETE FROM queue_ticket WHERE member_id = ${PLAIN_MEMBER}`)
  server.db.run('UPDATE store SET is_paused = 1 WHERE brand_id = 7 AND id <> 11')
  const [owner, booker, sitter] = [server.logIn(TEA_HOUSE_OWNER), server.logIn(CREATOR), server.logIn(POTTERY_ANALYST)]
  const booking = { store_id: STORE, reservation_date: dayAfter(dayText(server.now()), 1), reservation_time: '15:00' }
  const { id } = await booker.post('/store/reservation/create', {
    ...booking,
    guest_count: 2,
    contact_name: '阿青',
    contact_phone: '13800000002',
  })
  const act = (action: string) => owner.post(`/staff/brand/reservations/${id}/action`, { brand_id: BRAND, action, reason: '' })
  await act('confirm')
  await expect(act('decline')).rejects.toThrow('已确认')
  await server.logIn(PLAIN_MEMBER).post('/store/queue/take', { store_id: STORE, party_size: 2 })
  const venue = server.db.value<number>('SELECT id FROM venue WHERE brand_id = 7 AND is_enabled AND hourly_rate ORDER BY id')!
  await sitter.post('/venue-scan/confirm', { venue_id: venue })

  const turn = (action: 'close' | 'open') => owner.post(`/staff/brand/stores/${STORE}/action`, { brand_id: BRAND, action })
  const beside = { my_lat: 30.3156, my_lng: 120.1352, peer_lat: 30.3223, peer_lng: 120.1391, city: '杭州' }
  const meetingPlaces = async () => JSON.stringify(await booker.post('/meetup/find', beside))
  expect(await meetingPlaces()).toContain('一盏茶社')
  await turn('close')
  expect(await meetingPlaces()).not.toContain('一盏茶社')
  expect(await booker.get(`/stored-value/packages?brand_id=${BRAND}`)).toEqual({ sold_out: true, list: [] })
  for (const page of ['/citywalk/nearby-activity', '/home/hot-activities?types=promotion', '/punch-card/list'])
    expect(JSON.stringify(await booker.get(page))).not.toContain('一盏茶社')
  // Who has paid for a set meal hears it too.
  expect(server.db.has("SELECT 1 FROM notification WHERE member_id = 1 AND content LIKE '「双人午后茶点」先留着：一盏茶社%'")).toBe(true)
  for (const guest of [CREATOR, PLAIN_MEMBER, POTTERY_ANALYST]) expect((await news(guest))[0]).toBe('门店暂停营业')
  // No task sends anybody there.
  await expect(server.visitor.get('/tasks/detail/22')).rejects.toThrow('暂停营业')
  expect(JSON.stringify(await server.visitor.get('/home/hot-tasks'))).not.toContain('后院喝一盏龙井')
  expect((await owner.get('/merchant/dashboard')).waiting).toContainEqual(expect.objectContaining({ kind: 'paused', brand_id: BRAND }))
  await turn('open')
  for (const guest of [CREATOR, PLAIN_MEMBER]) expect((await news(guest))[0]).toBe('门店恢复营业')
  await turn('close')
  expect((await act('decline')).reservation).toMatchObject({ status: 3 })
  await turn('open')
})

it('sells nothing while the owner waits to leave, and all of it again when the owner stays', async () => {
  const owner = server.logIn(TEA_HOUSE_OWNER)
  server.db.run('DELETE FROM stored_value_entry')
  server.db.run('UPDATE store SET is_paused = 1 WHERE id = 20')
  const state = () => [
    server.db.all('SELECT id, is_paused FROM store WHERE brand_id = 7'),
    server.db.all('SELECT id, on_shelf FROM product WHERE brand_id = 7'),
  ]
  const before = state()
  server.db.run('UPDATE venue_session SET status = 2 WHERE status = 0')
  server.db.run('UPDATE meal SET changed_at = 0')
  const phone_tail = '0007'
  await owner.post('/user/account/delete', { confirm: true, phone_tail })
  const { waiting } = await server.logIn(TEA_HOUSE_OWNER).get('/merchant/dashboard')
  expect(waiting[0]).toMatchObject({ kind: 'closing', day: dayAfter(dayText(server.now()), 15) })
  const guest = server.logIn(TEA_HOUSE_CLERK)
  await expect(guest.post('/store/queue/take', { store_id: STORE, party_size: 2 })).rejects.toThrow('暂停营业')
  await expect(guest.post('/punch-card/purchase', { card_id: 5 })).rejects.toThrow('暂停营业')
  const goods = server.db.value<number>("SELECT id FROM product WHERE brand_id = 7 AND source = 'merchant'")!
  await expect(guest.post('/exchanges/brand-orders', { product_id: goods, quantity: 1 })).rejects.toThrow('下架')
  await server.logIn(TEA_HOUSE_OWNER).post('/user/account/delete/cancel', { phone_tail })
  expect(state()).toEqual(before)
})

it('keeps the place in a task there until its member can go again, or hears that the shop is gone', async () => {
  server.db.run('UPDATE store SET is_paused = id <> 11 WHERE brand_id = 7')
  server.db.run('UPDATE task SET level = 0 WHERE id = 22')
  const turn = (action: 'close' | 'open') =>
    server.logIn(TEA_HOUSE_OWNER).post(`/staff/brand/stores/${STORE}/action`, { brand_id: BRAND, action })
  const task = () => server.logIn(PLAIN_MEMBER).get('/tasks/detail/22')
  await server.logIn(PLAIN_MEMBER).post('/tasks/22/claim')
  await turn('close')
  server.pass(2 * DAY)
  expect(await task()).toMatchObject({ user_has_task: true, place_until: '' })
  await turn('open')
  const { list } = await server.logIn(PLAIN_MEMBER).get('/notifications/list?category=task')
  expect(list[0].content).toBe('「后院喝一盏龙井」可以去做了：一盏茶社恢复营业了')
  expect(await task()).toMatchObject({ user_has_task: true, place_until: timeText(server.now() + DAY) })
  closeShops(server.db, TEA_HOUSE_OWNER, server.now())
  expect(await news(PLAIN_MEMBER)).toContain('名额收回了')
  expect(await task()).toMatchObject({ user_has_task: true })
})
