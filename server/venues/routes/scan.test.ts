import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { PLACE_REFUSED } from '@/api/codes/place'
import { balanceOf } from '../../eggs/ledger'
import { CREATOR, POTTERY_ANALYST, TEA_HOUSE_CLERK } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/** The tea house with the tables 1 to 10, and a coffee house. */
const [TEA, COFFEE] = [11, 1]
const MEMBER = POTTERY_ANALYST
const eggs = () => balanceOf(server.db, MEMBER)
const checkIn = (body: object) => server.logIn(MEMBER).post('/h5/scan/activity-checkin', { activity_id: 0, ...body })

it('opens to visitors, and says inside the answer what a code does not name', async () => {
  const table = await server.visitor.get(`/h5/scan/table?table_id=1&store_id=${TEA}`)
  expect(table).toMatchObject({ code: 0, data: { table: { table_no: '1', status: 'vacant' }, brand: { id: 7 } } })
  expect(await server.visitor.get(`/h5/scan/table?table_id=1&store_id=${COFFEE}`)).toMatchObject({
    code: REFUSED.notThere,
    msg: '没有找到这张桌',
  })
  expect((await server.visitor.get('/h5/scan/brand?brand_id=1')).data.brand).toMatchObject({ id: 1, is_following: false })
  for (const path of ['brand-follow', 'activity-join', 'activity-checkin'])
    await expect(server.visitor.post(`/h5/scan/${path}`, { brand_id: 1, activity_id: 1 })).rejects.toMatchObject({
      code: REFUSED.loginMissing,
    })
})

it('offers the tasks of a brand until the guest has done them or handed them in, and none to its own people', async () => {
  const tasksFor = async (guest: Pick<typeof server.visitor, 'get'>): Promise<number[]> =>
    (await guest.get('/h5/scan/brand?brand_id=7')).data.tasks.map(({ id }: { id: number }) => id)
  // One is done, the other handed in.
  expect((await tasksFor(server.visitor)).filter((id) => [22, 34].includes(id))).toHaveLength(2)
  expect((await tasksFor(server.logIn(CREATOR))).filter((id) => [22, 34].includes(id))).toEqual([])
  expect(await tasksFor(server.logIn(TEA_HOUSE_CLERK))).toEqual([])
})

it('pays one check-in a day, at whichever table or store, by code or on the spot', async () => {
  const before = eggs()
  expect(await checkIn({ store_id: String(TEA), table_id: '1' })).toEqual({ code: 0, data: { reward: 30 } })
  expect(await checkIn({ store_id: COFFEE })).toMatchObject({ code: PLACE_REFUSED.checkedIn, message: '今天已经签到过了' })
  const here = { store_id: 4, latitude: 30.3098, longitude: 120.1401 }
  expect(await server.logIn(MEMBER).post('/store/check-in', here)).toMatchObject({ points: 0 })
  expect(eggs()).toBe(before + 30)

  server.pass(DAY)
  await server.logIn(MEMBER).post('/store/check-in', here)
  expect((await checkIn({ store_id: TEA })).code).toBe(PLACE_REFUSED.checkedIn)
  expect(eggs()).toBe(before + 80)
})

it('gives the last place of an activity once, and its daily eggs to those who take part', async () => {
  const join = (id: number, activity_id = 2) => server.logIn(id).post('/h5/scan/activity-join', { activity_id })
  const tries = await Promise.all([2, 3, 5, 6].map((id) => join(id)))
  expect(tries.map(({ code }) => code).sort()).toEqual([0, REFUSED.notNow, REFUSED.notNow, REFUSED.notNow])

  expect((await checkIn({ activity_id: 1 })).code).toBe(REFUSED.notNow)
  const before = eggs()
  for (let i = 0; i < 2; i++) expect(await join(MEMBER, 1)).toEqual({ code: 0, data: {} })
  expect(await checkIn({ activity_id: 1 })).toEqual({ code: 0, data: { reward: 5 } })
  expect((await checkIn({ activity_id: 1 })).code).toBe(PLACE_REFUSED.checkedIn)
  expect(eggs()).toBe(before + 5)
  const { data } = await server.logIn(MEMBER).get('/h5/scan/activity?activity_id=1&type=')
  expect(data).toMatchObject({ status: 1, has_joined: true, has_checkin: true, activity: { enable_checkin: true, participant_count: 87 } })
})
