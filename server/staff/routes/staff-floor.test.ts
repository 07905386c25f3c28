import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import {
  CREATOR,
  POTTERY_ADMIN,
  POTTERY_ANALYST,
  POTTERY_CLERK,
  POTTERY_MANAGER,
  POTTERY_OWNER,
  TEA_HOUSE_CLERK,
  TEA_HOUSE_OWNER,
} from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { dayText, MINUTE, momentOf } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const TEA = 'brand_id=7&store_id=11'
const [OWNER, CLERK, ANALYST, STRANGER, POTTERY] = [TEA_HOUSE_OWNER, TEA_HOUSE_CLERK, 8, 2, 12]
const FREE = [1, 4, 6, 9]
const act = (id: number, body: object, by = CLERK) =>
  server.logIn(by).post('/staff/brand/queue/action', { brand_id: 7, queue_id: id, ...body })
const status = (member: number, path = 'queue') => server.logIn(member).get(`/store/${path}/status?store_id=11&include_closed=1`)
/** The latest about the queue: a group-buy may have news at the same time. */
const news = async (member: number) =>
  (await server.logIn(member).get('/notifications/list')).list.find(({ title }: { title: string }) => !title.startsWith('拼团'))

it('opens the floor to those who work there, and only their own store', async () => {
  const paths = ['queue', 'queue/tables', 'tables', 'reservations', 'reservations/1', 'reservations/tables']
  for (const path of paths) {
    for (const who of [OWNER, CLERK]) await server.logIn(who).get(`/staff/brand/${path}?${TEA}`)
    for (const who of [ANALYST, STRANGER, POTTERY])
      await expect(server.logIn(who).get(`/staff/brand/${path}?${TEA}`)).rejects.toMatchObject({ code: REFUSED.notAllowed })
  }
  // The brand's second store is none of this clerk's business; its owner sees both.
  const tables = (who: number) => server.logIn(who).get('/staff/brand/tables?brand_id=7&store_id=20')
  expect([await tables(OWNER), await tables(CLERK)]).toMatchObject([
    { store_id: 20, list: [{ id: 11 }, { id: 12 }, { id: 13 }], stores: [{ id: 11 }, { id: 20 }] },
    { store_id: 11, stores: [{ id: 11 }], permissions: { manage: true } },
  ])
  for (const who of [CLERK, POTTERY])
    await expect(
      server.logIn(who).post('/staff/brand/tables/11/action', { brand_id: who === CLERK ? 7 : 4, action: 'open' }),
    ).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('moves a staffed queue by people alone, and tells the guest', async () => {
  expect(await status(POTTERY_ADMIN)).toMatchObject({ reminder: '' })
  server.pass(3 * 3600_000)
  // Where nobody calls, the guest hears once what to do, and of no minutes.
  const waits = { queue_no: 'B003', status: 0, estimate: 0, reminder: '店里有一阵没叫号了，可以打电话问问，或者换一家' }
  expect([await status(POTTERY_ADMIN), await news(POTTERY_ADMIN)]).toMatchObject([waits, { title: '还没有叫到你' }])
  await act(8, { action: 'remind', message: '' })
  expect(await status(POTTERY_ADMIN)).toMatchObject({ reminder: '即将到号，请提前到店' })
  await act(8, { action: 'call' })
  await expect(act(8, { action: 'call' }, OWNER)).rejects.toThrow('请入座')
  expect([await status(POTTERY_ADMIN), await news(POTTERY_ADMIN)]).toMatchObject([{ status: 1 }, { title: '到你了' }])
  server.pass(3600_000)
  expect(await status(POTTERY_ADMIN)).toMatchObject({ status: 1 })

  await act(9, { action: 'skip' })
  expect(await status(POTTERY_OWNER)).toMatchObject({ status: 5 })
  await expect(act(9, { action: 'seat' })).rejects.toThrow('已过号')
})

it('names no minutes once the store is closed, and says of a number that nobody called it', async () => {
  const evening = await openServer(momentOf('2026-05-01 21:40:00'))
  const guest = evening.logIn(CREATOR)
  await evening.logIn(OWNER).get(`/staff/brand/queue?${TEA}`)
  await guest.post('/store/queue/take', { store_id: 11, party_size: 2 })
  const ownTicket = () => guest.get('/store/queue/status?store_id=11&include_closed=1')
  expect((await ownTicket()).estimate).toBeGreaterThan(0)
  evening.pass(25 * MINUTE)
  expect(await ownTicket()).toMatchObject({ status: 0, estimate: 0 })
  evening.pass(110 * MINUTE)
  expect(await evening.logIn(CREATOR).get('/store/queue/status?store_id=11&include_closed=1')).toMatchObject({
    status: 5,
    reason: expect.stringContaining('没有叫'),
  })
  await evening.close()
})

it('gives a table to one party, and frees it when they have gone', async () => {
  const sent = await Promise.allSettled([8, 10].map((id) => act(id, { action: 'seat', table_id: FREE[0] })))
  expect(sent.map((result) => result.status).sort()).toEqual(['fulfilled', 'rejected'])
  expect([await status(POTTERY_ADMIN), await status(POTTERY_MANAGER)]).toMatchObject([{ status: 2, table_name: '窗边 1' }, { status: 0 }])
  await expect(server.logIn(POTTERY_ADMIN).post('/store/queue/cancel', { queue_id: 8 })).rejects.toThrow('已入座')

  const step = (action: string, idempotency_key = '', taken_at?: number) =>
    server.logIn(CLERK).post(`/staff/brand/tables/${FREE[0]}/action`, { brand_id: 7, action, idempotency_key, taken_at })
  await expect(step('open')).rejects.toThrow('使用中')
  await step('clear')
  // An answer that got lost is given again, but for the next guests the same tap opens the table anew.
  for (const key of ['first', 'first']) await step('open', key)
  await step('clear')
  await step('open', 'first')

  // Nor does clearing it again send the next guests away.
  const table = async () =>
    (await server.logIn(CLERK).get(`/staff/brand/tables?${TEA}`)).list.find(({ id }: { id: number }) => id === FREE[0])
  const { taken_at } = await table()
  await step('clear', 'gone', taken_at)
  server.pass(MINUTE)
  await step('open')
  await step('clear', 'gone', taken_at)
  for (const action of ['clear', 'disable']) await expect(step(action, 'late', taken_at)).rejects.toThrow('换了客人')
  expect(await table()).toMatchObject({ status: 2 })
  await step('clear', '', (await table()).taken_at)
  expect(await status(POTTERY_ADMIN)).toMatchObject({ status: 3 })
  expect((await server.logIn(CLERK).get(`/staff/brand/queue/tables?${TEA}`)).list.map(({ id }: { id: number }) => id)).toEqual(FREE)
})

it('answers a reservation once, and receives the guests at a table', async () => {
  const day = dayText(server.now())
  const ask = (member: number) =>
    server.logIn(member).post('/store/reservation/create', {
      store_id: 11,
      guest_count: 4,
      reservation_date: day,
      reservation_time: '18:30',
      hall_type: '大厅',
      contact_name: 'Lucy Zhou',
      contact_phone: '13800000003',
    })
  const step = (id: number, action: string, more = {}) =>
    server.logIn(CLERK).post(`/staff/brand/reservations/${id}/action`, { brand_id: 7, action, ...more })
  server.db.run('DELETE FROM reservation WHERE member_id IN (3, 12)')
  const [wish, other] = [await ask(POTTERY_ANALYST), await ask(POTTERY_CLERK)]

  await step(other.id, 'decline', { reason: '那晚包场了' })
  expect([await status(POTTERY_CLERK, 'reservation'), await news(POTTERY_CLERK)]).toMatchObject([
    { answer: { refusal: '那晚包场了', status: 3 } },
    { title: '预约没能安排', content: expect.stringContaining('包场') },
  ])
  await step(wish.id, 'confirm')
  await expect(step(wish.id, 'decline')).rejects.toThrow('已确认')
  expect([await status(POTTERY_ANALYST, 'reservation'), await news(POTTERY_ANALYST)]).toMatchObject([
    { status: 1, status_text: '已确认' },
    { title: '预约已确认' },
  ])

  const find = (word: string) => server.logIn(OWNER).get(`/staff/brand/reservations?${TEA}&date=${day}&keyword=${word}`)
  const found = await find(wish.reservation_no.toLowerCase())
  expect(found).toMatchObject({ list: [{ id: wish.id, contact_phone: '13800000003' }], permissions: { manage: true } })
  // Both of them gave this name.
  expect((await find('lucy')).list).toHaveLength(2)
  const { reservation } = await step(wish.id, 'arrived', { table_id: FREE[1] })
  expect(reservation).toMatchObject({ status: 2, table_name: '小桌 4' })
  await expect(server.logIn(POTTERY_ANALYST).post('/store/reservation/cancel', { reservation_id: wish.id })).rejects.toThrow('已经到店')
  // Whoever came by reservation waits in no queue any more.
  expect(await status(POTTERY_ANALYST)).toMatchObject({ queue_no: 'A004', status: 2 })
  await step(wish.id, 'complete')
  expect(await status(POTTERY_ANALYST)).toMatchObject({ status: 3 })
  expect((await server.logIn(OWNER).get(`/staff/brand/tables?${TEA}&status=1`)).list).toHaveLength(FREE.length)
})
