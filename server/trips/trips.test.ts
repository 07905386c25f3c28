/*
 * Makes trips through the server as a member does, and checks what is laid out, how arrivals are
 * counted and who may ask. Most tests go through `plan`, which creates a trip from WISH with a few
 * changes, generates it and reads it back. They share one server and one clock: hours passed in
 * one test are still passed in the next, and some of the expected times rest on that, so the order
 * of the tests matters.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import type { TripCreateRequest, TripItem, TripPlanDetail } from '@/api/modules/trip'
import { openServer, type TestServer } from '../testing'
import { DAY, dayAfter, dayText, HOUR, MINUTE, timeText } from '../time'
import { placesNamed } from '../places/places'
import { TEA_HOUSE_ANALYST, TEA_HOUSE_OWNER } from '../samples/members'
import { planTransit } from '../walks/transit'
import { figuresOf } from './route-rules'
import { legBetween } from './trip-path'
import { OFFICIAL_ROUTES } from './trip-routes'
import { weatherOn } from './weather'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

type Member = ReturnType<TestServer['logIn']>
/**
 * The wish the tests start from. Each overrides only what it is about, and a list given there
 * replaces the one here as a whole.
 */
const WISH: TripCreateRequest = {
  title: '杭州 2 天',
  city: '杭州市',
  days: 2,
  people: 1,
  traveler_type: 'solo',
  traveler_types: ['solo'],
  travelers_custom: ['奶奶'],
  start_date: '2026-05-02',
  start_time: '09:30',
  duration_min: 480,
  budget: 0,
  preferences: ['老街'],
  rain_mode: 'keep',
  transport: 'metro',
  comfort: [],
  meal_prefs: ['小吃'],
  target_spots: [1, 4],
  in_order: false,
  source: 'pembrik_create',
  hotel_prefs: { budget_per_night: 300, room: '大床房', type: 'chain', max_km_to_next: 2 },
}

/**
 * A refusal by either call rejects the whole promise, so a test can expect it without knowing
 * which step refused.
 */
async function plan(member: Member, more: Partial<TripCreateRequest> & { idempotency_key?: string } = {}) {
  const { id } = await member.post('/trip/plans', { ...WISH, ...more })
  await member.post(`/trip/plans/${id}/generate`)
  return read(member, id as number)
}
const read = (member: Member, id: number) => member.get(`/trip/plans/${id}`) as Promise<TripPlanDetail>
/**
 * The days run together, so an index counts through the whole trip and not within one day.
 */
const stopsOf = ({ days }: TripPlanDetail) => days.flatMap(({ items }) => items)
const namesOf = (detail: TripPlanDetail) => stopsOf(detail).map(({ name }) => name)
/**
 * Sends the stop's own position, so the member stands right at it; `more` can move the member away
 * or give the hour of the tap.
 */
const arrive = (member: Member, planId: number, { id, lat, lng }: TripItem, more = {}) =>
  member.post(`/trip/plans/${planId}/items/${id}/arrive`, { lat, lng, ...more })

it('makes one plan of one wish, with stops, a meal and the ways between them on each day, and a night between', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  // The key makes the second request a repeat of the first, so both get the same id.
  const keyed = { ...WISH, budget: 2000, idempotency_key: 'the same wish' }
  const [one, other] = [await member.post('/trip/plans', keyed), await member.post('/trip/plans', keyed)]
  expect(other).toEqual(one)
  // A plan that has not been generated is not listed yet.
  expect((await member.get('/trip/plans')).items).toEqual([])
  await member.post(`/trip/plans/${one.id}/generate`)
  expect((await member.get('/trip/plans')).items).toMatchObject([{ id: one.id, status: 0, city: '杭州' }])

  const detail = await read(member, one.id)
  expect(namesOf(detail)).toEqual(expect.arrayContaining(['拱宸桥', '断桥']))
  for (const { items } of detail.days) {
    expect(items.filter(({ kind }) => kind === 'food')).toHaveLength(1)
    // The first stop of a day is left out, as the very first of a trip has no way to it.
    expect(items.slice(1).every(({ walk_min, distance_m }) => walk_min > 0 && distance_m > 0)).toBe(true)
  }
  // Only a day with another after it ends with a night.
  expect(detail.days.map(({ items }) => items.at(-1)!.kind === 'hotel')).toEqual([true, false])
  const morning = detail.days[1]!.items[0]!
  // The second day starts at 09:30 with the way from the hotel, so 12 minutes of walking give
  // 09:42. Written like this it holds for ways shorter than 30 minutes.
  expect(morning.arrive_time).toBe(`09:${30 + morning.walk_min}`)
  expect(detail.checklists.map(({ name }) => name)).toEqual([
    '订「大床房」，每晚 300 元以内，要连锁的',
    '一共花 2000 元以内',
    '给奶奶带的东西',
  ])
})

it('follows what was chosen: pace, rides, nights, hours and picks, however many', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const slow = await plan(member, { traveler_types: ['solo', 'kids'] })
  // Travelling with children is enough to slow the trip to 3 km/h, though no pace was asked for.
  expect(slow.plan).toMatchObject({ pace: 'slow', pace_history: { used_kmh: 3 } })
  const onFoot = await plan(member, { transport: 'walk', target_spots: [] })
  expect(new Set(stopsOf(onFoot).map(({ transit_mode }) => transit_mode))).toEqual(new Set(['walk']))
  const taxi = await plan(member, { transport: 'taxi', comfort: ['less_walk'] })
  // Holds both ways: up to and including 800 m is walked, and anything beyond is ridden.
  expect(stopsOf(taxi).every(({ transit_mode, distance_m }) => (transit_mode === 'walk') === distance_m <= 800)).toBe(true)
  const short = await plan(member, { days: 1, duration_min: 120, start_time: '14:00', target_spots: [] })
  // Two hours from 14:00 leave out the meal that a full day gets.
  expect(stopsOf(short).map(({ kind }) => kind)).not.toContain('food')
  const wet = Array.from({ length: 60 }, (_, day) => dayAfter('2026-05-02', day)).find((day) => weatherOn('杭州', day).rain)!
  // Gives the ids of the outdoor stops on the one rainy day. Unless told otherwise, the picks
  // count as advised, not as the member's own.
  const outside = async (rain_mode: TripCreateRequest['rain_mode'], target_spots: number[], advised_spots = target_spots) =>
    stopsOf(await plan(member, { days: 1, start_date: wet, rain_mode, target_spots, advised_spots }))
      .filter(({ indoor }) => !indoor)
      .map(({ spot_id }) => spot_id)
  // Shows that this day has outdoor stops when rain is ignored, so the empty lists below come from
  // the rain mode.
  expect((await outside('keep', [])).length).toBeGreaterThan(0)
  expect(await outside('indoor', [])).toEqual([])
  expect(await outside('indoor', [1, 2, 101])).toEqual([])
  // Spot 1 is picked but not advised, so it is the member's own wish and stays in the rain. Spot 2
  // was merely advised and gives way.
  expect(await outside('indoor', [1, 2, 101], [2, 101])).toEqual([1])
  // Where one day is dry, what was picked is seen then.
  const rainFirst = Array.from({ length: 60 }, (_, day) => dayAfter('2026-05-02', day)).find(
    (day) => weatherOn('杭州', day).rain && !weatherOn('杭州', dayAfter(day, 1)).rain,
  )!
  // The same advised picks that gave way on the single wet day. With a dry second day, 1 and 2
  // must be in the trip.
  const advised = { target_spots: [1, 2, 101], advised_spots: [1, 2, 101], rain_mode: 'indoor' as const }
  const twoDays = await plan(member, { days: 2, start_date: rainFirst, ...advised })
  expect(stopsOf(twoDays).map(({ spot_id }) => spot_id)).toEqual(expect.arrayContaining([1, 2]))
  // Thirteen picks for one day: none may be dropped, and the pace goes up to make room for them.
  const picks = [1, 2, 3, 101, 102, 103, 104, 105, 106, 4, 6, 121, 122]
  const full = await plan(member, { days: 1, target_spots: picks })
  expect(full.plan.pace).toBe('fast')
  expect(stopsOf(full).map(({ spot_id }) => spot_id)).toEqual(expect.arrayContaining(picks))
  // Three picks from 23:30 would run past midnight, and picks are not dropped in silence, so the
  // wish is refused.
  await expect(plan(member, { days: 1, start_time: '23:30', target_spots: [1, 2, 101] })).rejects.toMatchObject({
    message: expect.stringContaining('半夜'),
  })
  // With nothing picked, the trip is cut short instead. 480 minutes from 22:30 would last until
  // 06:30, but clocks start again at midnight, so a stop at 00:20 would read as less than 22:30
  // and fail here.
  const late = stopsOf(await plan(member, { days: 1, start_time: '22:30', duration_min: 480, target_spots: [] }))
  expect(late.every(({ arrive_time }) => arrive_time >= '22:30')).toBe(true)
  // The message names the pick that lies elsewhere, so the member knows what to take out.
  await expect(plan(member, { city: '广州' })).rejects.toMatchObject({ message: '拱宸桥不在广州，先把它去掉' })
  await expect(plan(member, { city: 'London', target_spots: [] })).rejects.toMatchObject({ code: REFUSED.badRequest })
  // A start before the server's own day is refused.
  await expect(plan(member, { start_date: '2026-04-30' })).rejects.toMatchObject({ code: REFUSED.badRequest })
})

it('takes as long by metro as the planner of routes says, and no train that is slower than walking', () => {
  const places = placesNamed(server.db, '', '杭州', ['sight', 'mall', 'metro'])
  // Bus stops are listed among the stations too, and only those with trains are of use here.
  const stations = places.filter(({ kind, lines }) => kind === 'metro' && lines !== '公交')
  const manner = { speed: 4.5, transport: 'metro', lessWalk: false, stations } as const
  const [bridge, ...others] = places.filter(({ kind }) => kind !== 'metro')
  const legs = others.map((place) => ({ place, leg: legBetween(bridge!, place, manner) }))
  const rides = legs.filter(({ leg }) => leg.transit_mode === 'metro')
  // Makes sure that the loop below has rides to check; with none it would pass without testing
  // anything.
  expect(rides.length).toBeGreaterThan(10)
  for (const { place, leg } of rides) {
    // Keeps the planner's routes in which at least one step is by train. A step without a line
    // does not count as one.
    const byTrain = planTransit(server.db, bridge!, place).routes.filter(({ steps }) => steps.some(({ line }) => line && line !== '公交'))
    // The leg has to match one of the planner's routes, not necessarily the first.
    expect(byTrain.map(({ duration_min }) => duration_min)).toContain(leg.walk_min)
    expect(leg.walk_min).toBeLessThan(legBetween(bridge!, place, { ...manner, transport: 'walk' }).walk_min)
  }
})

it("keeps a route's own order, and what was reached when the rest is laid out anew", async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const route = [121, 6, 123, 4]
  const detail = await plan(member, { days: 1, duration_min: 300, target_spots: route })
  const { id } = detail.plan
  // Meals and stops that were added are left out, so only the order of the picks is compared.
  const picked = (stops: TripItem[]) => stops.flatMap(({ spot_id }) => (route.includes(spot_id) ? spot_id : []))
  expect(picked(stopsOf(detail))).toEqual(route)
  // The same four as 123, 121, 4, 6. Only `in_order` keeps the trip from putting them in a better
  // order.
  const clumsy = [route[2]!, route[0]!, route[3]!, route[1]!]
  const asItIs = await plan(member, { days: 1, duration_min: 300, target_spots: clumsy, in_order: true })
  expect(picked(stopsOf(asItIs))).toEqual(clumsy)
  // Two picks do not fill the day, so others are added, and as both picks are under a roof the
  // added ones must be too.
  const forRain = await plan(member, { days: 1, target_spots: [103, 104], in_order: true })
  expect(stopsOf(forRain).length).toBeGreaterThan(3)
  expect(stopsOf(forRain).every(({ indoor }) => indoor)).toBe(true)
  // More than three hours on foot leave little time at each of its stops, but the evening is free.
  const dayLong = OFFICIAL_ROUTES.find(({ stops }) => figuresOf(stops).walk_min > 180)!.stops.map((stop) => stop.id)
  const allDay = stopsOf(await plan(member, { days: 1, target_spots: dayLong, in_order: true }))
  // Meals have 0 as their spot, and the empty list makes flatMap drop them.
  expect(allDay.flatMap(({ spot_id }) => spot_id || [])).toEqual(dayLong)
  expect(allDay.at(-1)!.arrive_time! < '18:00').toBe(true)

  server.pass(DAY)
  const [first, second, third] = stopsOf(detail) as [TripItem, TripItem, TripItem]
  // Only the first stop is reached before the order is changed, so it has to stay in front.
  await arrive(member, id, first)
  const ids = stopsOf(detail).map((stop) => stop.id)
  // The list names every stop of the trip, with the second and third changed over.
  await member.post(`/trip/plans/${id}/items/reorder`, { ids: [first.id, third.id, second.id, ...ids.slice(3)] })
  const ordered = await read(member, id)
  expect(namesOf(ordered).slice(0, 3)).toEqual([first.name, third.name, second.name])
  await arrive(member, id, third)
  // A list that leaves out a stop is refused.
  await expect(member.post(`/trip/plans/${id}/items/reorder`, { ids: ids.slice(1) })).rejects.toMatchObject({ code: REFUSED.badRequest })

  await member.delete(`/trip/plans/${id}/items/${second.id}`)
  // After the deletion, the empty list asks for no particular spots, so the deleted one must not
  // return as a pick.
  await member.post(`/trip/plans/${id}/generate`, { spot_ids: [] })
  const anew = await read(member, id)
  const hours = (detail: TripPlanDetail) => stopsOf(detail).map(({ id, arrive_time }) => [id, arrive_time])
  // Both reached stops keep their id and their hour; the rest may be laid out afresh.
  expect(hours(anew).slice(0, 2)).toEqual(hours(ordered).slice(0, 2))
  expect(namesOf(anew)).not.toContain(second.name)
  // A place that was already reached must not be offered again among the new stops.
  expect(new Set(namesOf(anew)).size).toBe(namesOf(anew).length)
})

it('counts an arrival once, where the stop is, with the hour of the tap, and pays each place once', async () => {
  const member = server.logIn(TEA_HOUSE_OWNER)
  // The sum of what this member's trip stops have paid, read from the ledger itself and not from
  // the answers.
  const eggs = () =>
    server.db.value<number>("SELECT COALESCE(SUM(amount), 0) FROM ledger WHERE member_id = 7 AND source GLOB 'trip-stop:*'")
  const { plan: one, ...detail } = await plan(member, { days: 1 })
  const stops = stopsOf({ plan: one, ...detail })
  const [first, second] = stops as [TripItem, TripItem]
  // 0.02 degrees of latitude is a little over 2 km, too far to count as being there.
  const far = await member.post(`/trip/plans/${one.id}/items/${first.id}/arrive`, { lat: first.lat + 0.02, lng: first.lng })
  expect(far).toMatchObject({ ok: false, message: expect.stringContaining('米') })
  // Twenty taps at once, as from an impatient finger: exactly one may count and be paid, and the
  // others are told it was done already.
  const all = await Promise.all(Array.from({ length: 20 }, () => arrive(member, one.id, first)))
  expect(all.filter(({ already }) => !already)).toMatchObject([{ ok: true, reward: 5, done_stops: 1, total_stops: stops.length }])

  // The day passed in the test before has brought the clock to 10:00 on 2 May, so the tap is at
  // 10:10. It is sent three hours later, at 13:00, and the hour of the tap is what is kept.
  const tapped = server.now() + 10 * MINUTE
  server.pass(3 * HOUR)
  await arrive(member, one.id, second, { arrived_at: tapped })
  expect(stopsOf(await read(member, one.id))[1]).toMatchObject({ status: 1, arrive_at: '2026-05-02 10:10:00' })
  // A tap from eight days ago is too old to be accepted.
  await expect(arrive(member, one.id, stops[2]!, { arrived_at: server.now() - 8 * DAY })).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
  // A tap from the future is not refused but set to the server's own time, 13:00.
  await arrive(member, one.id, stops[2]!, { arrived_at: server.now() + DAY })
  expect(stopsOf(await read(member, one.id))[2]).toMatchObject({ arrive_at: '2026-05-02 13:00:00' })

  // Another trip that leads to the same first place: the arrival counts, but the place has already
  // paid.
  const again = await plan(member, { days: 1, start_date: '2026-05-03' })
  expect(
    await arrive(
      member,
      again.plan.id,
      stopsOf(again).find(({ spot_id }) => spot_id === first.spot_id)!,
    ),
  ).toMatchObject({ reward: 0 })
  // The first stop paid 5, so the second and third add only 5 between them, and the repeated place
  // adds nothing.
  expect(eggs()).toBe(10)
  for (const stop of stops.slice(3)) await arrive(member, one.id, stop)
  expect((await read(member, one.id)).plan).toMatchObject({ status: 2, progress_text: `${stops.length}/${stops.length}` })
  // However many stops the trip has, it pays no more than 25 in all.
  expect(eggs()).toBeLessThanOrEqual(25)
  // A finished trip also shows up among the member's footprints.
  expect((await member.get('/footprint/overview?limit=50')).timeline).toContainEqual(
    expect.objectContaining({ type: 'trip', title: one.title }),
  )
})

it('changes nothing of a day that has passed, and goes on from the hour it is', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  // Starts on the server's present day, so that passing one day puts the first behind and makes
  // the second today.
  const detail = await plan(member, { start_date: dayText(server.now()) })
  await arrive(member, detail.plan.id, stopsOf(detail)[0]!)
  server.pass(DAY)
  const { variant } = await member.post(`/trip/plans/${detail.plan.id}/rain`)
  const passed = detail.days[0]!.items.map(({ name }) => name)
  // The plan for rain begins with the whole passed day, reached or not, exactly as it was.
  expect(variant.slice(0, passed.length).map(({ name }: TripItem) => name)).toEqual(passed)
  await member.post(`/trip/plans/${detail.plan.id}/generate`)
  const { days } = await read(member, detail.plan.id)
  // Laid out again, the passed day gets no new stops and keeps no more than the one that was
  // reached; the rest goes to today.
  expect(days.map(({ items }) => items.length > 1)).toEqual([false, true])
  // Today's first stop cannot come before the present hour. Both are written as HH:MM, so
  // comparing them as text is enough.
  expect(days[1]!.items[0]!.arrive_time >= timeText(server.now()).slice(11, 16)).toBe(true)
})

it('takes a trip for walked wherever its member slept', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const detail = await plan(member, { start_date: dayText(server.now()) })
  // The hotel is never arrived at here, and the trip has to count as finished all the same.
  const stops = stopsOf(detail).filter(({ kind }) => kind !== 'hotel')
  // Makes sure that there was a night to leave out.
  expect(stops.length).toBeLessThan(stopsOf(detail).length)
  let last
  for (const stop of stops) last = await arrive(member, detail.plan.id, stop)
  expect(last).toMatchObject({ plan_finished: true })
  expect((await read(member, detail.plan.id)).plan.status).toBe(2)
})

it("answers for somebody else's plan as for one that never was, whatever is asked", async () => {
  // Plan 5 is another member's and 999 does not exist. Code and message must be the same for both,
  // so an answer does not give away which plans there are.
  const [stranger, unknown] = [5, 999]
  const member = server.logIn(TEA_HOUSE_ANALYST)
  // Item 500 is no concern of the answer: the plan is what is reported missing, whatever is asked
  // of it.
  const calls: [method: 'get' | 'post' | 'delete', path: string, body?: object][] = [
    ['get', ''],
    ['post', '/generate'],
    ['post', '/items/reorder', { ids: [500] }],
    ['delete', '/items/500'],
    ['post', '/items/500/arrive', { lat: 23.1, lng: 113.2 }],
    ['get', '/photos'],
    ['post', '/photos', { url: '/static/images/scenes/canal.png' }],
  ]
  for (const [method, path, body] of calls)
    for (const id of [stranger, unknown])
      await expect(member[method](`/trip/plans/${id}${path}`, body), `${method} ${path}`).rejects.toMatchObject({
        code: REFUSED.notThere,
        message: '行程不存在',
      })
})
