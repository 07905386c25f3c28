/*
 * Drives the trip routes over a test server, as logged-in members and as a visitor, and checks
 * what a trip gives back: share links, costs, checklists, packing and the review with its meal
 * coupons. One server is opened for all the tests, so what one of them writes is still there for
 * the next. The plan numbers are those of sample trips, and the expected totals rest on what those
 * samples hold.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { TRIP_REFUSED } from '@/api/codes/trip'
import { CREATOR, PLAIN_MEMBER, TEA_HOUSE_ANALYST } from '../samples/members'
import { openServer, type TestServer } from '../testing'

let server: TestServer
// `void` makes the hook resolve to undefined: Vitest would take a returned function for a cleanup.
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('shows friends the stops of a shared trip, and nothing that is its member’s alone', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  // Sharing twice must give the same token, or links already sent would stop matching.
  const { token } = await member.post('/trip/plans/2/share')
  expect(await member.post('/trip/plans/2/share')).toEqual({ token })
  const { snapshot } = await server.visitor.get(`/trip/share/${token}`)
  expect(snapshot).toMatchObject({ title: '杭州 1 天', stops_n: snapshot.stops.length, walk_min: expect.any(Number) })
  // Compares the whole list of keys in order, so a field added to a shared stop fails here until
  // it is listed on purpose.
  expect(Object.keys(snapshot.stops[0])).toEqual(['day', 'arrive_time', 'name', 'kind', 'stay_min', 'distance_m'])

  // Takes the last stop off the first day and shares again: the old token must then show one stop
  // fewer.
  await member.delete(`/trip/plans/2/items/${(await member.get('/trip/plans/2')).days[0].items.at(-1).id}`)
  await member.post('/trip/plans/2/share')
  expect((await server.visitor.get(`/trip/share/${token}`)).snapshot.stops_n).toBe(snapshot.stops_n - 1)
  await expect(server.visitor.get('/trip/share/sample-shanghai')).rejects.toMatchObject({ code: TRIP_REFUSED.paused })
  // The number of a plan doesn't work as a token, even though plan 2 is shared by now.
  await expect(server.visitor.get('/trip/share/2')).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('keeps costs to the fen, once for each key, and entries with their ticks', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const cost = { amount: 12.35, category: 'food', note: '早茶', day_index: 1, idempotency_key: 'tea' }
  // The same key twice leaves the total at 12.35 instead of 24.70.
  expect(await member.post('/trip/plans/1/ledgers', cost)).toEqual({ total_yuan: 12.35 })
  expect(await member.post('/trip/plans/1/ledgers', cost)).toEqual({ total_yuan: 12.35 })
  for (const amount of [0, -5, 0.004, 1.999, 1_000_000, 'much'])
    await expect(member.post('/trip/plans/1/ledgers', { amount }), String(amount)).rejects.toMatchObject({ code: REFUSED.badRequest })

  // Posted twice under one key, the camera must end up in the list once.
  const camera = { name: '相机', category: 'pack', idempotency_key: 'camera' }
  for (const entry of [camera, camera]) await member.post('/trip/plans/1/checklists', entry)
  const entry = (await member.get('/trip/plans/1')).checklists.at(-1)
  expect(entry).toMatchObject({ name: '相机', checked: 0 })
  expect(await member.post(`/trip/plans/1/checklists/${entry.id}/toggle`)).toEqual({ checked: 1 })
  // 12.35 yuan are kept as 1235 fen. An array in toMatchObject must match in length, so this also
  // shows that neither the repeated cost nor a refused amount left a row.
  expect(await member.get('/trip/plans/1')).toMatchObject({ ledgers: [{ amount: 1235 }], checklist_done: 2, checklist_total: 4 })
  // The entry belongs to plan 1, so it can't be ticked by way of another plan of the same member.
  await expect(member.post(`/trip/plans/2/checklists/${entry.id}/toggle`)).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('packs for the days, the nights and who comes along', async () => {
  const keys = async (id: number, member: number) =>
    (await server.logIn(member).get(`/trip/plans/${id}/packing`)).items.map(({ key }: { key: string }) => key)
  expect(await keys(5, CREATOR)).toEqual(expect.arrayContaining(['shoes', 'clothes', 'wipes']))
  // Plan 2 lasts one day and has no night, hence no change of clothes.
  expect(await keys(2, PLAIN_MEMBER)).not.toContain('clothes')
})

it('tells what was walked, and gives the coupons of a meal once to whoever has eaten', async () => {
  const member = server.logIn(CREATOR)
  const items = (await member.get('/trip/plans/20')).days.flatMap((day: { items: object[] }) => day.items)
  const meal = items.find(({ kind }: { kind: string }) => kind === 'food')
  const review = await member.get('/trip/plans/20/review')
  expect(review).toMatchObject({ walked_m: expect.any(Number), meal_coupon: { item_id: meal.id, granted: false } })
  expect(review.minutes).toBeGreaterThan(60)
  // The first stop of the trip isn't a meal, so it earns nothing.
  await expect(member.post('/trip/plans/20/meal-coupon', { item_id: items[0].id })).rejects.toMatchObject({ code: REFUSED.badRequest })

  const claim = () => member.post('/trip/plans/20/meal-coupon', { item_id: meal.id })
  expect(await claim()).toMatchObject({ granted: true, skipped: false, coupons: review.meal_coupon.coupons })
  // A second claim isn't an error: it comes back as skipped, and from then on the review offers
  // nothing.
  expect(await claim()).toMatchObject({ granted: false, skipped: true })
  expect((await member.get('/trip/plans/20/review')).meal_coupon).toBeNull()
})

it("answers for somebody else's plan as for one that never was", async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const calls: [method: 'get' | 'post', path: string, body?: object][] = [
    ['post', '/share'],
    ['post', '/ledgers', { amount: 1 }],
    ['get', '/packing'],
    ['post', '/checklists', { name: '伞' }],
    ['post', '/checklists/100/toggle'],
    ['get', '/review'],
    ['post', '/meal-coupon', { item_id: 100 }],
  ]
  // Plan 1 exists and 999 doesn't. Code and message must agree, so that the answer doesn't tell
  // which plans exist.
  for (const [method, path, body] of calls)
    for (const id of [1, 999])
      await expect(member[method](`/trip/plans/${id}${path}`, body), path).rejects.toMatchObject({
        code: REFUSED.notThere,
        message: '行程不存在',
      })
})
