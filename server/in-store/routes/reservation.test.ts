import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { RESERVATION } from '@/api/codes/reservation'
import { lastVisits } from '../../brands/store-visits'
import { erase } from '../../members/leaving'
import { addMember } from '../../members/members'
import { POTTERY_ANALYST, POTTERY_OWNER, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { dayText } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('keeps one open wish for each member and store, and cancels only one’s own', async () => {
  const [member, other] = [server.logIn(POTTERY_ANALYST), server.logIn(POTTERY_OWNER)]
  const tomorrow = new Date(server.now() + 86400_000).toISOString().slice(0, 10)
  const wish = {
    store_id: 1,
    guest_count: 4,
    reservation_date: tomorrow,
    reservation_time: '18:30',
    hall_type: '包间',
    contact_name: '老周',
    contact_phone: '13800000003',
    remark: '',
  }
  const first = await member.post('/store/reservation/create', wish)
  expect(first).toMatchObject({ guest_count: 4, hall_type: '包间', status: 0 })
  expect(await member.post('/store/reservation/create', wish)).toEqual(first)
  for (const other of [{ reservation_time: '19:00' }, { remark: '靠窗' }])
    await expect(member.post('/store/reservation/create', { ...wish, ...other })).rejects.toThrow('已经有')
  expect(await member.get('/store/reservation/status?store_id=1')).toEqual(first)
  expect(await other.get('/store/reservation/status?store_id=1')).toEqual({})
  const reservationsOf = (who: typeof member) =>
    who.get('/store/bookings').then(({ list }) => list.filter((one: { store_id: number }) => one.store_id === 1))
  expect(await reservationsOf(member)).toMatchObject([{ store_id: 1, mode: 'reservation', name: `${tomorrow} 18:30` }])
  expect(await reservationsOf(other)).toEqual([])

  await expect(member.post('/store/reservation/create', { ...wish, store_id: 2, reservation_date: '2020-01-01' })).rejects.toThrow('过了')
  await expect(other.post('/store/reservation/cancel', { reservation_id: first.id })).rejects.toThrow('没有找到')
  await member.post('/store/reservation/cancel', { reservation_id: first.id })
  expect(await member.get('/store/reservation/status?store_id=1')).toEqual({})
  expect(await reservationsOf(member)).toEqual([])
})

it('lets nobody keep a shop’s phone ringing, and lists what was cancelled last', async () => {
  const [pest, guest] = [0, 0].map(() => server.logIn(addMember(server.db, {}, {}, server.now()).id))
  const reservation_date = dayText(server.now() + 2 * 86400_000)
  const wish = { store_id: 11, reservation_date, reservation_time: '12:00', contact_name: '老周', contact_phone: '13800000003' }
  const ask = async () => {
    const { id } = await pest!.post('/store/reservation/create', wish)
    await pest!.post('/store/reservation/cancel', { reservation_id: id })
  }
  for (let time = 0; time < 5; time++) await ask()
  await expect(ask()).rejects.toThrow('够多了')
  const { id } = await guest!.post('/store/reservation/create', { ...wish, reservation_time: '18:00' })
  const desk = await server.logIn(TEA_HOUSE_OWNER).get(`/staff/brand/reservations?brand_id=7&store_id=11&date=${reservation_date}`)
  expect(desk.list.findIndex((one: { id: number }) => one.id === id)).toBe(desk.list.length - 6)
})

it('keeps no table and calls no number for whoever has closed their account', async () => {
  const { id: member_id } = addMember(server.db, {}, {}, server.now())
  const [guest, owner] = [server.logIn(member_id), server.logIn(TEA_HOUSE_OWNER)]
  const reservation_date = dayText(server.now() + 2 * 86400_000)
  const wish = { store_id: 11, reservation_date, reservation_time: '13:00', contact_name: '阿青', contact_phone: '13800000003' }
  const { id } = await guest.post('/store/reservation/create', { ...wish, guest_count: 8 })
  await owner.post(`/staff/brand/reservations/${id}/action`, { brand_id: 7, action: 'confirm' })
  const { queue_no } = await guest.post('/store/queue/take', { store_id: 11, party_size: 2 })
  erase(server.db, member_id, server.now())
  expect((await owner.get('/notifications/list')).list[0]).toMatchObject({
    title: '客人取消了预约',
    content: `拱宸桥店 ${reservation_date} 13:00，8 人，不来了。`,
  })
  const waiting = (await owner.get('/staff/brand/queue?brand_id=7&store_id=11&status=0')).list
  expect(waiting.map((ticket: { queue_no: string }) => ticket.queue_no)).not.toContain(queue_no)
})

it('tells a guest whose wish was never answered', async () => {
  const { id: member_id } = addMember(server.db, {}, {}, server.now())
  const wish = {
    store_id: 11,
    member_id,
    day: dayText(server.now()),
    hour: '00:00',
    guests: 2,
    hall: '',
    contact: '',
    phone: '',
    remark: '',
  }
  server.db.insert('reservation', { ...wish, status: RESERVATION.pending, created_at: server.now() })
  server.pass(60_000)
  const status = await server.logIn(member_id).get('/store/reservation/status?store_id=11')
  expect(status).toMatchObject({ answer: { refusal: '店家没有回复' } })
})

it.each([
  ['one for later today', 1, 'confirmed', '18:00', false],
  ['one whose hour has passed, where nobody runs the shop', 1, 'confirmed', '09:30', true],
  ['one that was cancelled', 1, 'cancelled', '09:30', false],
  ['one for which nobody came, as the shop would have noted', 11, 'confirmed', '09:30', false],
  ['a guest whom the shop received', 11, 'arrived', '10:30', true],
] as const)('takes for a visit only who came: %s', (_, store_id, status, hour, isVisit) => {
  const { id: member_id } = addMember(server.db, {}, {}, server.now())
  const wish = { store_id, member_id, day: '2026-05-01', hour, guests: 2, hall: '大厅', contact: '', phone: '', remark: '' }
  server.db.insert('reservation', { ...wish, status: RESERVATION[status], created_at: server.now() })
  expect(lastVisits(server.db, member_id, server.now()).length).toBe(Number(isVisit))
})

it('takes a review of a table that was only reserved once a week, on whichever page', async () => {
  const { id: member_id } = addMember(server.db, {}, {}, server.now())
  const wish = { member_id, day: '2026-05-01', hour: '09:30', guests: 2, hall: '', contact: '', phone: '', remark: '' }
  for (const store_id of [1, 2, 4])
    server.db.insert('reservation', { ...wish, store_id, status: RESERVATION.confirmed, created_at: server.now() })
  server.db.insert('check_in', { member_id, store_id: 3, day: '2026-05-01', points: 0, created_at: server.now() })
  const sentReview = { rating: 5, content: '坐下就不想走', images: [] }
  const review = (store_id: number) => server.logIn(member_id).post('/review/store', { store_id, ...sentReview })
  const reviewOnWalk = (id: number) => server.logIn(member_id).post(`/citywalk/food/shop/${id}/review`, sentReview)
  await review(3)
  await review(1)
  for (const again of [review, reviewOnWalk]) await expect(again(2)).rejects.toMatchObject({ code: REFUSED.barred })
  server.pass(7 * 86400_000)
  await reviewOnWalk(2)
  await expect(review(4)).rejects.toMatchObject({ code: REFUSED.barred })
  server.pass(4 * 86400_000)
  // Put right, it is as old as before.
  await reviewOnWalk(2)
  server.pass(3 * 86400_000)
  // Each table counts once.
  for (const again of [review(2), reviewOnWalk(1)]) await expect(again).rejects.toMatchObject({ code: REFUSED.barred })
  await review(4)
})

it('takes a review of a table that was reserved before the guest wrote about an earlier visit', async () => {
  const { id: member_id } = addMember(server.db, {}, {}, server.now())
  const day = dayText(server.now() + 2 * 86400_000)
  const wish = { member_id, store_id: 1, day, hour: '18:00', guests: 2, hall: '', contact: '', phone: '', remark: '' }
  server.db.insert('reservation', { ...wish, status: RESERVATION.confirmed, created_at: server.now() })
  server.db.insert('check_in', { member_id, store_id: 1, day: '', points: 0, created_at: server.now() })
  const review = () => server.logIn(member_id).post('/review/store', { store_id: 1, rating: 5, content: '坐下就不想走', images: [] })
  await review()
  await expect(review()).rejects.toMatchObject({ code: REFUSED.barred })
  server.pass(3 * 86400_000)
  await review()
  await expect(review()).rejects.toMatchObject({ code: REFUSED.barred })
})
