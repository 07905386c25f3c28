import { afterAll, beforeAll, expect, it } from 'vitest'
import { fullStoreName } from '../../brands/brands'
import { balanceOf } from '../../eggs/ledger'
import { CREATOR, POTTERY_ANALYST } from '../../samples/members'
import { DAY } from '../../time'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/** At the door of shop 4. */
const HERE = { latitude: 30.3098, longitude: 120.1401 }

it('takes one check-in a day, in whichever shop one stands', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  const before = balanceOf(server.db, POTTERY_ANALYST)
  expect(await member.get('/store/check-in?latitude=30.3098&longitude=120.1401')).toMatchObject({
    store: { id: 4, distance_m: 0 },
    is_done: false,
    records: [],
  })
  await expect(member.post('/store/check-in', { store_id: 1, ...HERE })).rejects.toThrow('走近一些')
  expect(await member.post('/store/check-in', { store_id: 4, ...HERE })).toEqual({ date: '2026-05-01', time: '10:00', points: 50 })
  await expect(member.post('/store/check-in', { store_id: 1, latitude: 30.3156, longitude: 120.1352 })).rejects.toThrow('今天已经')
  expect(balanceOf(server.db, POTTERY_ANALYST)).toBe(before + 50)
  // So the pages of another shop say, and nobody who wants to review that one is sent to check in.
  const doneAt = async (store: number) => (await member.get(`/store/check-in?store_id=${store}`)).done_at
  expect([await doneAt(4), await doneAt(1)]).toEqual([undefined, fullStoreName(server.db, 4)])
  expect(await member.get('/review/store/visits')).toMatchObject({ store_ids: expect.arrayContaining([4]), can_check_in: false })

  server.pass(DAY)
  const again = server.logIn(POTTERY_ANALYST)
  expect(await again.get('/review/store/visits')).toMatchObject({ can_check_in: true })
  await again.post('/store/check-in', { store_id: 4, ...HERE })
  expect((await again.get('/store/check-in?store_id=1')).records.map(({ date }: { date: string }) => date)).toEqual([
    '2026-05-02',
    '2026-05-01',
  ])
  expect(await server.visitor.get('/store/check-in')).toEqual({ points: 50, is_done: false, records: [] })
})

it('leaves its guests their footprints and their say when a shop moves to a house that is on no map', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  const footprints = async () => [(await member.get('/footprint/map')).spots, (await member.get('/footprint/overview')).timeline]
  const before = await footprints()
  server.db.run("UPDATE store SET city = '上海市', latitude = 31.21, longitude = 121.44, is_guess = 1 WHERE id = 4")
  expect(await footprints()).toEqual(before)
  expect((await member.get('/review/store/visits')).store_ids).toContain(4)
  server.db.run(`UPDATE store SET city = '杭州市', latitude = ${HERE.latitude}, longitude = ${HERE.longitude}, is_guess = 0 WHERE id = 4`)
})

it('checks no distance to a shop whose place is a guess, and promises and proves no more there than a scan from anywhere', async () => {
  server.db.run('UPDATE store SET is_guess = 1 WHERE id = 1')
  const member = server.logIn(CREATOR)
  expect(await member.get('/store/check-in?store_id=1&latitude=30.3098&longitude=120.1401')).toMatchObject({ points: 30 })
  expect((await member.get('/store/check-in?latitude=30.3156&longitude=120.1352')).store.id).not.toBe(1)
  expect(await member.get('/store/queue/status?store_id=1')).toMatchObject({ next_reward: 0 })
  const before = (await member.get('/review/store/visits')).store_ids
  expect(await member.post('/store/check-in', { store_id: 1, latitude: 36.65, longitude: 117.12 })).toMatchObject({ points: 30 })
  expect((await member.get('/review/store/visits')).store_ids).toEqual(before)
})

it('sends nobody to a shop that has closed for a while, unless its brand has no other', async () => {
  const { brand_id } = server.db.one<{ brand_id: number }>('SELECT brand_id FROM store WHERE id = 4')!
  server.db.run('UPDATE store SET is_paused = 1 WHERE brand_id = :brand_id', { brand_id })
  const nearest = async (brand = 0) =>
    (await server.logIn(CREATOR).get(`/store/check-in?latitude=30.3098&longitude=120.1401&brand_id=${brand}`)).store
  expect((await nearest()).brand_id).not.toBe(brand_id)
  expect(await nearest(brand_id)).toMatchObject({ id: 4, business_hours: '暂停营业' })
})
