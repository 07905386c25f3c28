import { afterAll, beforeAll, expect, it } from 'vitest'
import { draw, eggsToCome } from '../sales/draws'
import { openServer, uploaded, type TestServer } from '../testing'
import { DAY, MINUTE } from '../time'
import { DAILY_REWARDS } from '../walks/lights'
import { QUARTERS } from '../places/places'
import { POTTERY_ADMIN, STUDENT } from '../samples/members'
import { balanceOf, freeBalanceOf } from './ledger'
import { MEMBER_DAY } from './unseen-work'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/** Those that only buy things. */
const eggs = (memberId: number) => balanceOf(server.db, memberId) - freeBalanceOf(server.db, memberId)

const writeOnTheSpot = (memberId: number) => {
  const { zone_key, latitude: lat, longitude: lng } = QUARTERS[0]!
  const place = { location_text: '桥头的早点铺', location_lat: lat, location_lng: lng }
  const content = '河边的风很轻，我们坐到灯都亮了才走，桥头的早点铺六点就开门，老板认得每一个来买豆浆的人，还会多给一根油条。'
  const post = { content, images: [uploaded()], related_content: '{"type":"product","target_id":5}', lat, lng, ...place }
  return server.logIn(memberId).post(`/citywalk/zone/${zone_key}/post`, post)
}

it('brings a member so many eggs a day for what nobody has seen, whatever it was; the others come by themselves', async () => {
  const member = server.logIn(STUDENT)
  const before = eggs(STUDENT)
  expect(await writeOnTheSpot(STUDENT)).toMatchObject({ reward: MEMBER_DAY })
  expect(eggs(STUDENT)).toBe(before + MEMBER_DAY)
  expect((await member.get('/notifications/list?page=1')).list[0]).toMatchObject({ title: '有些金蛋过几天到账' })

  // What is handed in that day waits, and says so.
  await member.post('/tasks/23/claim')
  const { message } = await member.post('/tasks/23/submit', { images: [uploaded()] })
  expect(message).toContain('过了 0 点')
  server.pass(5 * MINUTE)
  const waiting = { user_task_status: 2, waiting_note: message }
  expect(await member.get('/tasks/detail/23')).toMatchObject(waiting)
  expect((await member.get('/user/tasks?status=submitted')).list).toMatchObject([waiting])

  // A light is promised to the egg.
  const spots = server.db.all<{ id: number; lat: number; lng: number }>(
    `SELECT id, latitude AS lat, longitude AS lng FROM place WHERE kind = 'sight' ORDER BY id LIMIT ${DAILY_REWARDS}`,
  )
  let lit = 0
  for (const { id, ...here } of spots) lit += (await member.post('/footprint/light', { spot_type: 'spot', spot_id: id, ...here })).reward
  expect(lit).toBeGreaterThanOrEqual(10 * DAILY_REWARDS)
  expect(eggs(STUDENT)).toBe(before + MEMBER_DAY + lit)

  // Nobody called the server for a night and a day: the task comes first, and all of it, then what is left of the post.
  server.pass(2 * DAY)
  expect(await member.get('/tasks/detail/23')).toMatchObject({ user_task_status: 4, waiting_note: '' })
  expect(eggs(STUDENT)).toBe(before + lit + 2 * MEMBER_DAY)
  server.pass(DAY)
  await member.get('/user/profile')
  const post = "SELECT SUM(amount) FROM ledger WHERE source GLOB '*walk-post:9:*'"
  expect(server.db.value(post)).toBe(500)
})

it('brings what a free try has won over several days, too, and says so', async () => {
  const before = eggs(POTTERY_ADMIN)
  const win = () =>
    draw(
      server.db,
      POTTERY_ADMIN,
      { game: 'guaguale', prizes: [{ id: 1, name: '', type: 'integral', value: 50, weight: 1 }] },
      server.now(),
    ).id
  expect(eggsToCome(server.db, win())).toBe(0)
  expect(eggs(POTTERY_ADMIN)).toBe(before + 50)
  await writeOnTheSpot(POTTERY_ADMIN)
  const later = win()
  // The post finished a fifth task, whose reward leaves the day as it is.
  expect([eggsToCome(server.db, later), eggs(POTTERY_ADMIN)]).toEqual([49, before + MEMBER_DAY + 1 + 20])
  for (let day = 0; day < 2; day++) {
    server.pass(DAY)
    await server.logIn(POTTERY_ADMIN).get('/user/profile')
  }
  const came = `SELECT SUM(amount) FROM ledger WHERE source GLOB '*draw:${later}*'`
  expect([eggsToCome(server.db, later), server.db.value(came)]).toEqual([0, 50])
})
