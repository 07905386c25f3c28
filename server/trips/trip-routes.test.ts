/*
 * Follows walking routes from the rules they must keep, through sending, review and return, to the
 * plaza where others walk and follow them. The tests share one server and its database, so routes
 * and footprints written by one are still there for the next. Time moves on by `server.pass`,
 * without real waiting.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import type { OwnTripRoute, TripRoute } from '@/api/modules/trip-route'
import { obstacle } from '../refusal'
import { SAMPLE_ROUTES } from '../samples/trip-routes'
import { openServer, type TestServer } from '../testing'
import { MINUTE } from '../time'
import { placeById } from '../places/places'
import { POTTERY_ADMIN, STUDENT, TEA_HOUSE_ANALYST } from '../samples/members'
import { checkWay, checkWords } from './route-rules'
import { OFFICIAL_ROUTES } from './trip-routes'

let server: TestServer
// `void` drops the assigned server, so the hook resolves to nothing; vitest would take a returned
// function for a cleanup.
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('has only routes in the plaza that keep its own rules', () => {
  const routes = [
    ...OFFICIAL_ROUTES.map(({ id, stops }) => ({ id, stops })),
    ...SAMPLE_ROUTES.map(({ id, spot_ids }) => ({ id, stops: spot_ids.map((place) => placeById(server.db, place)) })),
  ]
  // Faults are gathered with their route's id, so a failure names all offending routes instead of
  // ending at the first.
  const faults = routes.map(({ id, stops }) => [id, obstacle(() => checkWay(server.db, stops))])
  expect(faults.filter(([, fault]) => fault)).toEqual([])
  // There is nothing to expect here: a throw fails the test.
  for (const { title, summary } of SAMPLE_ROUTES) checkWords(title, summary)
})

/**
 * The spaces around the title are deliberate: the stored one is expected without them.
 */
const ROUTE = { title: ' 运河边的三座馆 ', zone_key: 'hz-canal', spot_ids: [103, 104, 105], summary: '一条街走完', owner_tag: '' }
const plaza = async (query = '') => (await server.visitor.get(`/trip/plaza?city=杭州${query}`)).items as TripRoute[]

it('refuses a way that nobody can walk, and words by which nobody finds it', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  // Each row spoils a route that is otherwise accepted. The row with 182 and 183 changes the
  // quarter too, so that it is refused for its length and not for lying in another quarter.
  const refusals: [more: object, words: RegExp][] = [
    [{ spot_ids: [103] }, /至少选 2 个/],
    [{ spot_ids: [103, 103] }, /只能走一次/],
    [{ spot_ids: [103, 4] }, /同一个商圈/],
    [{ spot_ids: [103, 108] }, /同一个商圈/],
    [{ spot_ids: [182, 183], zone_key: 'hz-liangzhu' }, /超过 1.5 公里/],
    [{ title: '运河' }, /至少 4 字/],
    [{ summary: '相约在桥头' }, /不要写/],
  ]
  for (const [more, words] of refusals) await expect(member.post('/trip/route-submit', { ...ROUTE, ...more })).rejects.toThrow(words)
  // A refused route must leave nothing behind.
  expect((await member.get('/trip/my-routes')).items).toEqual([])
})

it('shows a sent route to all once it was looked at, and takes a returned one again', async () => {
  const [maker, walker] = [server.logIn(TEA_HOUSE_ANALYST), server.logIn(STUDENT)]
  const ownRoute = async () => (await maker.get('/trip/my-routes')).items[0] as OwnTripRoute
  const review = (id: unknown, approve: boolean) =>
    server.app.inject({ method: 'POST', url: '/dev/review', payload: { kind: 'trip-route', id, approve, reason: '换个先后' } })
  const keyed = { ...ROUTE, idempotency_key: 'one wish' }
  await maker.post('/trip/route-submit', keyed)
  // The same key is sent twice, and the list below must still hold exactly one route.
  await maker.post('/trip/route-submit', keyed)
  expect((await maker.get('/trip/my-routes')).items).toMatchObject([
    { title: '运河边的三座馆', status: 0, can_resubmit: false, stops_n: 3 },
  ])

  const { id } = await ownRoute()
  await review(id, false)
  expect(await ownRoute()).toMatchObject({ status: 2, audit_note: '换个先后', can_resubmit: true })
  // Others get the same words as for a route that doesn't exist, whether they send it again or
  // read it.
  await expect(walker.post('/trip/route-resubmit', { id })).rejects.toThrow('路线不存在')
  await expect(walker.get(`/trip/routes/${id}`)).rejects.toThrow('路线不存在')
  await maker.post('/trip/route-resubmit', { id })
  // No second review is sent: two minutes on the server's clock bring the route to status 1 and
  // clear the note.
  server.pass(2 * MINUTE)
  expect(await ownRoute()).toMatchObject({ status: 1, audit_note: '' })
  expect(await plaza('&type=creator')).toContainEqual(expect.objectContaining({ id, source: 'creator', label: '全程有顶' }))

  // Counting calls would give 3 and counting members 2, but 1 is expected: neither the repeated
  // walk nor the maker's own may add to it.
  for (const member of [walker, walker, maker]) await member.post(`/trip/routes/${id}/walked`)
  expect(await ownRoute()).toMatchObject({ walked_count: 1 })
  expect(await walker.post(`/trip/routes/${id}/follow`, { action: 'follow' })).toEqual({ following: true })
  expect((await walker.get(`/trip/routes/${id}`)).route).toMatchObject({ is_following: true, owner_user_id: 8 })
  await expect(maker.post(`/trip/routes/${id}/follow`, { action: 'follow' })).rejects.toThrow('不能关注自己')
})

it('puts the nearest first where asked, and proposes the places of the last walk in their order', async () => {
  const near = await plaza('&sort=near&lat=30.2404&lng=120.1694')
  expect(near[0]).toMatchObject({ zone_key: 'hz-hefang' })
  // `map` makes a new array each time, so sorting the second leaves the first as the server sent
  // it.
  expect(near.map(({ distance_m }) => distance_m)).toEqual(near.map(({ distance_m }) => distance_m!).sort((one, other) => one - other))

  const member = server.logIn(POTTERY_ADMIN)
  expect(await member.post('/trip/route-draft', { limit: 6, days: 90 })).toMatchObject({
    draft: null,
    message: expect.stringMatching(/不到 3 个/),
  })
  // The ids are out of numerical order and `seq` is the same for all three, so neither can produce
  // the expected order. The minute after each insert gives the rows different times, by which the
  // walk can be told.
  for (const spot_id of [103, 105, 104]) {
    server.db.insert('footprint_light', { member_id: POTTERY_ADMIN, spot_id, seq: 90, reward: 0, created_at: server.now() })
    server.pass(MINUTE)
  }
  const { draft } = await member.post('/trip/route-draft', { limit: 6, days: 90 })
  expect(draft).toMatchObject({ spot_ids: [103, 105, 104], zone_key: 'hz-canal', passes_gate: true })
})
