import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { balanceOf } from '../../eggs/ledger'
import {
  CREATOR,
  NEWCOMER,
  POTTERY_ADMIN,
  POTTERY_ANALYST,
  POTTERY_MANAGER,
  POTTERY_OWNER,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_MANAGER,
  TEA_HOUSE_OWNER,
} from '../../samples/members'
import { dayText, MINUTE, momentOf, startOfDay } from '../../time'
import { openServer, type TestServer } from '../../testing'
import { checkInReward } from '../check-in'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const status = (member: ReturnType<TestServer['logIn']>) => member.get('/store/queue/status?store_id=1&include_closed=1')

it('moves a queue forward, hands out one number each, lets a called one pass, and tells the guests', async () => {
  const [first, second] = [server.logIn(CREATOR), server.logIn(POTTERY_ANALYST)]
  await first.post('/store/queue/take', { store_id: 1, party_size: 2 })
  const ticket = await second.post('/store/queue/take', { store_id: 1, party_size: 4 })
  expect(ticket).toMatchObject({ queue_no: 'B001', status: 0, ahead: 1, estimate: 4, reward: 200 })
  expect(await second.post('/store/queue/take', { store_id: 1, party_size: 2 })).toEqual(ticket)

  server.pass(2 * MINUTE)
  expect(await status(first)).toMatchObject({ queue_no: 'A001', status: 1 })
  expect(await status(second)).toMatchObject({ status: 0, ahead: 0, estimate: 2 })
  server.pass(11 * MINUTE)
  expect(await status(first)).toMatchObject({ status: 5, status_text: '已过号' })
  expect(await first.get('/store/queue/status?store_id=1')).toEqual({ next_reward: 200, checked_in: 'not_yet' })

  // Missed numbers are kept for three tables: a new one stands where the old one did.
  await server.logIn(POTTERY_OWNER).post('/store/queue/take', { store_id: 1, party_size: 2 })
  expect(await first.post('/store/queue/take', { store_id: 1, party_size: 2 })).toMatchObject({ status: 0, ahead: 0 })
  server.db.run("DELETE FROM queue_ticket WHERE queue_no <> 'A001' AND queue_no <> 'B001'")

  const noticesFor = (id: number) =>
    server.db
      .all<{ title: string }>("SELECT title FROM notification WHERE member_id = :id AND biz_type = 'queue' ORDER BY id", { id })
      .map(({ title }) => title)
  expect([noticesFor(2), noticesFor(3)]).toEqual([
    ['到你了', '已过号'],
    ['门店提醒', '到你了'],
  ])
})

it('tells whoever moves up that they come next once the one before them has left', async () => {
  const queue = [TEA_HOUSE_ADMIN, TEA_HOUSE_MANAGER, TEA_HOUSE_ANALYST].map((id) => server.logIn(id))
  const tickets = []
  for (const guest of queue) tickets.push(await guest.post('/store/queue/take', { store_id: 1, party_size: 2 }))
  server.pass(2 * MINUTE)
  const stand = () => Promise.all(queue.map(async (guest) => (({ status, reminder }) => [status, reminder])(await status(guest))))
  const soon = expect.stringContaining('即将到号')
  expect(await stand()).toEqual([
    [1, ''],
    [0, soon],
    [0, ''],
  ])
  // The staff have written to them since.
  server.db.update('queue_ticket', tickets[1].queue_id, { reminder: '带好会员码' })
  await queue[1]!.post('/store/queue/cancel', { queue_id: tickets[1].queue_id })
  expect(await stand()).toEqual([
    [1, ''],
    [4, '带好会员码'],
    [0, soon],
  ])
  // Whoever gives up at a closed door sends nobody else there.
  const last = server.logIn(POTTERY_ADMIN)
  await last.post('/store/queue/take', { store_id: 1, party_size: 2 })
  server.db.run('UPDATE store SET is_paused = 1 WHERE id = 1')
  await queue[2]!.post('/store/queue/cancel', { queue_id: tickets[2].queue_id })
  expect(await status(last)).toMatchObject({ status: 0, reminder: '' })
  server.db.run('UPDATE store SET is_paused = 0 WHERE id = 1')
  server.db.run('DELETE FROM queue_ticket WHERE store_id = 1')
})

it('counts as tables before the next guest only those that wait already', async () => {
  const [evening, next] = [server.logIn(NEWCOMER), server.logIn(TEA_HOUSE_ADMIN)]
  const waiting = async () => (await server.visitor.get('/geo/square/store/20')).store.queue_waiting as number
  const before = await waiting()
  // Nor is anybody called before the hour that they have named.
  expect(await evening.post('/store/queue/take', { store_id: 20, arrive_type: 'slot', arrive_at: '18:00' })).toMatchObject({
    estimate: 0,
    arrive_at: '18:00',
  })
  expect(await waiting()).toBe(before)
  const ticket = await next.post('/store/queue/take', { store_id: 20 })
  expect([ticket.ahead, await waiting()]).toEqual([before, before + 1])
  for (const member of [evening, next]) {
    const { queue_id } = await member.get('/store/queue/status?store_id=20')
    await member.post('/store/queue/cancel', { queue_id })
  }
})

it('gives the eggs to whoever comes, and no numbers at night', async () => {
  const had = [7, 8].map((id) => balanceOf(server.db, id))
  const [guest, absent] = [server.logIn(TEA_HOUSE_OWNER), server.logIn(TEA_HOUSE_ANALYST)]
  for (const member of [guest, absent]) await member.post('/store/queue/take', { store_id: 1 })
  // Nothing yet that could be given away before the number passes.
  expect([7, 8].map((id) => balanceOf(server.db, id))).toEqual(had)
  const { points } = await guest.post('/store/check-in', { store_id: 1, latitude: 30.3156, longitude: 120.1352 })
  // Anybody's call moves the queue; who was called only now has the usual time to come.
  for (const minutes of [30, 11]) {
    server.pass(minutes * MINUTE)
    await server.visitor.get('/store/queue/status?store_id=2')
  }
  expect([7, 8].map((id) => balanceOf(server.db, id))).toEqual([had[0]! + 250, had[1]])
  expect(points).toBe(250)
  expect([await status(guest), await status(absent)]).toMatchObject([{ status: 2, next_reward: 0 }, { status: 5 }])

  server.pass(12 * 60 * MINUTE)
  // A cinema.
  await expect(server.logIn(TEA_HOUSE_ANALYST).post('/store/queue/take', { store_id: 16 })).rejects.toMatchObject({
    code: REFUSED.storeClosed,
  })
  await expect(server.logIn(TEA_HOUSE_ANALYST).post('/store/queue/take', { store_id: 1 })).rejects.toMatchObject({
    message: expect.stringMatching('08:30'),
  })
  server.pass(12 * 60 * MINUTE)
})

it('calls nobody to a shop that has closed', async () => {
  const evening = await openServer(momentOf('2026-05-01 20:58:00'))
  await evening.logIn(CREATOR).post('/store/queue/take', { store_id: 1 })
  evening.pass(5 * MINUTE)
  expect(await status(evening.logIn(CREATOR))).toMatchObject({ status: 0, estimate: 0 })
  await evening.close()
})

it('rewards one number a day in all, none that was cancelled, and cancels only one’s own', async () => {
  const [member, other] = [server.logIn(POTTERY_OWNER), server.logIn(TEA_HOUSE_ADMIN)]
  const before = balanceOf(server.db, POTTERY_OWNER)
  const { queue_id } = await member.post('/store/queue/take', { store_id: 2, party_size: 2 })
  await expect(other.post('/store/queue/cancel', { queue_id })).rejects.toMatchObject({ code: REFUSED.notThere })
  await member.post('/store/queue/cancel', { queue_id })
  await expect(member.post('/store/queue/cancel', { queue_id })).rejects.toMatchObject({ code: REFUSED.badRequest })
  expect([await status(member), await status(server.visitor)]).toMatchObject([{ next_reward: 200 }, { next_reward: 200 }])
  expect(await member.post('/store/queue/take', { store_id: 2, party_size: 2 })).toMatchObject({ queue_no: 'A002', reward: 200 })
  // Whichever of several stores the guest comes to, that one number brings them.
  expect(await member.post('/store/queue/take', { store_id: 1, party_size: 2 })).toMatchObject({ reward: 200 })
  expect(balanceOf(server.db, POTTERY_OWNER)).toBe(before)
  const both = { points: 250, queue_points: 200 }
  expect(await member.get('/store/check-in?store_id=1')).toMatchObject(both)
  const { points } = await member.post('/store/check-in', { store_id: 1, latitude: 30.3156, longitude: 120.1352 })
  // Both together, as far as the day has room for them.
  expect(points).toBeGreaterThan(checkInReward())
  expect(await member.get('/store/check-in?store_id=1')).toMatchObject(both)
  expect(await member.get('/store/queue/status?store_id=2')).toMatchObject({ reward: 0, next_reward: 0 })
  expect(balanceOf(server.db, POTTERY_OWNER)).toBe(before + 250)
  await expect(other.post('/store/queue/take', { store_id: 2, arrive_type: 'slot', arrive_at: '07:00' })).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
})

it('pays a guest who checked in first at once, once, and only in that store', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  await member.post('/store/check-in', { store_id: 1, latitude: 30.3156, longitude: 120.1352 })
  const before = balanceOf(server.db, TEA_HOUSE_MANAGER)
  expect(await member.post('/store/queue/take', { store_id: 2 })).toMatchObject({ reward: 0 })
  for (const reward of [200, 0]) {
    const { queue_id, ...ticket } = await member.post('/store/queue/take', { store_id: 1 })
    expect([ticket.reward, balanceOf(server.db, TEA_HOUSE_MANAGER)]).toEqual([reward, before + 200])
    await member.post('/store/queue/cancel', { queue_id })
  }
})

it('promises nothing for a number once the guest has checked in elsewhere', async () => {
  const member = server.logIn(POTTERY_ADMIN)
  await member.post('/store/queue/take', { store_id: 2 })
  expect(await member.get('/store/queue/status?store_id=2')).toMatchObject({ reward: 200, next_reward: 0 })
  await member.post('/store/check-in', { store_id: 1, latitude: 30.3156, longitude: 120.1352 })
  const gone = { reward: 0, next_reward: 0, checked_in: 'elsewhere' }
  expect(await member.get('/store/queue/status?store_id=2')).toMatchObject(gone)
  expect(await member.get('/store/queue/status?store_id=3')).toEqual({ next_reward: 0, checked_in: 'elsewhere' })
})

it('lets guests whom the staff have seated write about the store', async () => {
  const ticket = { member_id: NEWCOMER, queue_no: 'A098', party_size: 2, reward: 0, due_at: 0, called_at: 0, created_at: server.now() }
  server.db.insert('queue_ticket', { ...ticket, store_id: 11, status: 2, seated_at: server.now() })
  // Its time just ran out.
  server.db.insert('queue_ticket', { ...ticket, store_id: 2, status: 2 })
  const { store_ids } = await server.logIn(NEWCOMER).get('/review/store/visits')
  expect([store_ids.includes(11), store_ids.includes(2)]).toEqual([true, false])
})

it('lets nobody wait at more than three shops at once', async () => {
  const member = server.logIn(POTTERY_MANAGER)
  const take = (store_id: number) => member.post('/store/queue/take', { store_id })
  const [first] = [await take(1), await take(2), await take(3)]
  // Who asks again at one of them has that number.
  expect(await take(1)).toEqual(first)
  await expect(take(4)).rejects.toMatchObject({ message: expect.stringContaining('3 家店') })
  await member.post('/store/queue/cancel', { queue_id: first.queue_id })
  expect(await take(4)).toMatchObject({ store_id: 4 })
})

it('pays for a number that was taken before midnight, once', async () => {
  server.pass(24 * 60 * MINUTE)
  const midnight = startOfDay(server.now())
  const late = { store_id: 1, member_id: POTTERY_ADMIN, queue_no: 'A099', party_size: 2, reward: 200, status: 1, due_at: 0 }
  server.db.insert('queue_ticket', { ...late, called_at: server.now(), created_at: midnight - 10 * MINUTE })
  const member = server.logIn(POTTERY_ADMIN)
  const { points } = await member.post('/store/check-in', { store_id: 1, latitude: 30.3156, longitude: 120.1352 })
  // Both together, as far as the day has room for them.
  expect(points).toBeGreaterThan(checkInReward())
  await member.post('/store/queue/cancel', { queue_id: (await status(member)).queue_id })
  expect(await member.post('/store/queue/take', { store_id: 1, party_size: 2 })).toMatchObject({ reward: 0 })
})

it('counts a forgotten number as seated for whoever has checked in, and says nothing', async () => {
  const created_at = server.now()
  const ticket = { store_id: 11, queue_no: 'A097', party_size: 2, reward: 200, status: 0, due_at: 0, called_at: 0, created_at }
  for (const member_id of [CREATOR, POTTERY_ANALYST]) server.db.insert('queue_ticket', { ...ticket, member_id })
  server.db.insert('check_in', { member_id: CREATOR, store_id: 11, day: dayText(created_at), points: 0, created_at })
  server.pass(9 * 60 * MINUTE)
  await server.visitor.get('/store/queue/status?store_id=11')
  const passed = (id: number) =>
    server.db.all<{ content: string }>("SELECT content FROM notification WHERE member_id = :id AND content LIKE '%A097%'", { id }).length
  const tickets = server.db.all<{ status: number }>("SELECT status FROM queue_ticket WHERE queue_no = 'A097' ORDER BY member_id")
  expect([tickets.map(({ status }) => status), passed(CREATOR), passed(POTTERY_ANALYST)]).toEqual([[2, 5], 0, 1])
})
