/*
 * Checks how a trip copes with a poor connection and with loosely typed answers. The first tests
 * tap arrivals against a faked server, change its answers, and look at what stays on the phone,
 * what is sent again and what the member is told. The rest feed small made-up days to the
 * functions that read a trip, order the stops ahead and place them on the map. Kept arrivals
 * belong to the session, so these tests save one before the first tap.
 */
import { expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { fail, platform } from '@tests/platform'
import { arriveAt, keptStops, sendKeptArrivals, whenOnline, withKept } from './arrivals'
import { canMove } from './detail/useTrip'
import { linesOf, middleOf, placesOf } from './detail/trip-map'
import { aheadIn, pointOf, progressOf, sayKind, saySource } from './plan'
import { tripOf } from './record'
import type { TripDay, TripItem } from '@/api/modules/trip'

const HERE = { lat: 30.3, lng: 120.1 }
/**
 * The position follows from the number, so stop(3) lies at 30.03, 120. What is passed in `more`
 * comes last and overrides any default, as with `lat: 0` for a stop without a place.
 */
const stop = (id: number, more = {}) => ({ id, name: `第 ${id} 站`, status: 0, lat: 30 + id / 100, lng: 120, ...more }) as TripItem
const day = (day_index: number, ...items: TripItem[]) => ({ day_index, items }) as TripDay
const path = (id: number) => `POST /trip/plans/1/items/${id}/arrive`

// A plain refusal (`ok: false`) and a 404 are both verdicts: each is shown as a toast and nothing
// is kept. A 500 settles nothing, so stops 3 and 4 are kept and already count as reached, while
// stop 5 is left as it was.
it('keeps an arrival only where the server gave no verdict, and sends it later with the time of the tap', async () => {
  saveSession('token', { id: 8 })
  platform.api({ [path(1)]: { ok: false, message: '离拱宸桥还有 300 米' }, [path(2)]: fail(404, '这一站已经不在行程里了') })
  expect(await arriveAt(1, 1, HERE)).toBeUndefined()
  expect(await arriveAt(1, 2, HERE)).toBeUndefined()
  expect(keptStops()).toEqual([])
  expect(platform.calls('showToast').map(({ title }) => title)).toEqual(['离拱宸桥还有 300 米', '这一站已经不在行程里了'])

  platform.api({ [path(3)]: fail(500, '', 500), [path(4)]: fail(500, '', 500) })
  await arriveAt(1, 3, HERE)
  const tapped = platform.requests.at(-1)!.data
  await arriveAt(1, 4, HERE)
  const hour = expect.stringMatching(/^[\d-]{10} \d\d:\d\d$/)
  expect(withKept([stop(3), stop(4), stop(5)]).map(({ status, arrive_at }) => [status, arrive_at])).toEqual([
    [1, hour],
    [1, hour],
    [0, undefined],
  ])
  // The server still answers 500 here, so nothing gets through and both arrivals must survive the
  // attempt, in the order of the taps.
  expect(await sendKeptArrivals()).toBe(0)
  expect(keptStops()).toEqual([3, 4])

  // Somebody else on this phone neither sees nor sends them.
  saveSession('token', { id: 9 })
  expect(keptStops()).toEqual([])
  saveSession('token', { id: 8 })
  platform.api({ [path(3)]: { ok: true }, [path(4)]: { ok: false, message: '太远' } })
  expect(await sendKeptArrivals()).toBe(1)
  // Two requests went out, stop 3 and then stop 4, so the last but one is stop 3's. It must carry
  // the data of the first tap, not a newer time or place.
  expect(platform.requests.at(-2)).toMatchObject({ data: tapped })
  expect(platform.calls('showToast').at(-1)).toMatchObject({ title: '太远' })
  // Stop 4 was refused, which is a verdict too: it leaves the phone like stop 3, though only stop
  // 3 was counted as sent.
  expect(keptStops()).toEqual([])
})

// A 502, a 429 and the maintenance code all leave the matter open, so all three arrivals are kept.
// The session here has `user_id` in place of `id`, and keeping must work with that as well.
it('takes a refusal by the HTTP status alone as final, and an answer without a verdict as a yes', async () => {
  saveSession('token', { user_id: 8 } as never)
  platform.api({ [path(1)]: fail(502, '', 502), [path(2)]: fail(429, '请求过于频繁'), [path(3)]: fail(REFUSED.maintenance, '系统维护中') })
  for (const id of [1, 2, 3]) await arriveAt(1, id, HERE)
  expect(keptStops()).toEqual([1, 2, 3])
  platform.api({ [path(1)]: fail(404, '', 404), [path(2)]: () => null, [path(3)]: { data: { reward: 5 } } })
  // Stops 2 and 3 count, with an empty answer and one that lacks `ok`. Stop 1 meets a bare 404,
  // which drops it without counting it.
  expect(await sendKeptArrivals()).toBe(2)
  expect(keptStops()).toEqual([])
})

// No call to `sendKeptArrivals` is needed: the arrival at stop 2 takes stop 1 along, and this is
// done by the time `arriveAt` resolves.
it('sends what waits as soon as another arrival gets through', async () => {
  saveSession('token', { id: 8 })
  platform.api({ [path(1)]: fail(500, '', 500) })
  await arriveAt(1, 1, HERE)
  platform.api({ [path(1)]: { ok: true }, [path(2)]: { ok: true } })
  await arriveAt(1, 2, HERE)
  expect(keptStops()).toEqual([])
})

// Losing the signal must send nothing; only the event with `isConnected: true` does. Nothing
// returned by that event can be awaited, hence the polling with `waitFor`.
it('sends what waits when the signal comes back to an open page, and tells the eggs', async () => {
  saveSession('token', { id: 8 })
  platform.api({ [path(1)]: fail(500, '', 500) })
  await arriveAt(1, 1, HERE)
  await openModel(() => whenOnline(sendKeptArrivals))
  platform.emit('onNetworkStatusChange', { isConnected: false })
  expect(keptStops()).toEqual([1])
  platform.api({ [path(1)]: { ok: true, reward: 5 } })
  platform.emit('onNetworkStatusChange', { isConnected: true })
  await vi.waitFor(() => expect(keptStops()).toEqual([]))
  expect(platform.calls('showToast').at(-1)).toMatchObject({ title: '已补交 1 条离线打卡，+5 枚金蛋' })
})

it('reads a trip in each form in which servers write it', () => {
  const plan = { id: '7', title: '苏州', days: '2', status: '1', progress_stops: '8', weather_now: null, pace_history: null }
  const items = [{ id: '1', name: '拙政园', status: '1', lat: '31.3', lng: '120.6', distance_m: '1,200' }, null]
  const answer = {
    plan,
    days: [{ day_index: '2', trip_date: '5/18', items }, { items: null }],
    ledgers: null,
    ledger_total_yuan: '1,500.00',
  }
  // The answer lies two `data` layers deep. Numbers come as text, even "1,200", a null row is
  // dropped, and null lists become empty ones.
  const read = tripOf({ data: { data: answer } })!
  expect(read).toMatchObject({
    plan: { id: 7, days: 2, status: 1, pace_history: { insufficient: true }, weather_now: { has_alarm: false, alarms: [] } },
    days: [
      { day_index: 2, items: [{ id: 1, status: 1, lat: 31.3, distance_m: 1200 }] },
      { day_index: 2, items: [] },
    ],
    ledger_total_yuan: 1500,
    checklists: [],
  })
  expect(tripOf(answer)).toEqual(read)
  expect([null, {}, { plan: null, days: [] }].map((none) => tripOf(none))).toEqual([undefined, undefined, undefined])
  // One checklist row is enough to make a trip, even without a plan, which then gets the id 0. The
  // missing category becomes "pack".
  expect(tripOf({ plan: null, checklists: [{ id: 1, name: '雨伞', checked: '1' }] })).toMatchObject({
    plan: { id: 0 },
    checklists: [{ category: 'pack', checked: 1 }],
  })
  // Nobody can say that "5/18" is over.
  expect(aheadIn([{ ...read.days[0]!, items: [{ ...read.days[0]!.items[0]!, kind: 'hotel', status: 0 }] }])).toHaveLength(1)
})

// With no stops planned the result is 0 rather than a division by zero; 7 of 8 is 87.5 and rounds
// to 88; 9 of 8 stops at 100.
it.each([
  [{ progress_stops: 0, done_stops: 3 }, 0],
  [{ progress_stops: 8, done_stops: 7 }, 88],
  [{ progress_stops: 8, done_stops: 9 }, 100],
])('says how far %j is', (plan, percent) => expect(progressOf(plan)).toBe(percent))

it('reads what it does not know as a place without a word for it', () => {
  expect([sayKind({ kind: 'temple' as never }), saySource({ leg_source: 'guess' as never })]).toEqual(['地点', ''])
  expect(pointOf({ lat: '0' as never, lng: 120 })).toBeUndefined()
  expect(pointOf({ lat: '30.5' as never, lng: 120 })).toEqual({ latitude: 30.5, longitude: 120 })
})

// Stop 2 has no usable latitude, so it gets no mark and uses up no number: stop 3 is marked 2.
it('numbers the stops through all days, with a line for each day that has two', () => {
  const days = [day(1, stop(1), stop(2, { lat: 0 }), stop(3)), day(2, stop(4)), day(7, stop(5), stop(6))]
  expect(placesOf(days).map(({ id, mark }) => [id, mark])).toEqual([
    [1, 1],
    [3, 2],
    [4, 3],
    [5, 4],
    [6, 5],
  ])
  // Days 1 and 7 have two placed stops each and so a line; day 2 has a single stop and gets none.
  expect(linesOf(days).map(({ colour }) => colour)).toEqual(['#E9B949DD', '#E9B949DD'])
  // Stop 5 has no usable longitude and is left out, so the middle lies between 30.02 and 30.04.
  expect(middleOf([stop(2), stop(4), stop(5, { lng: 0 })])).toEqual({ latitude: 30.03, longitude: 120 })
  expect(middleOf([])).toBeUndefined()
})

it('leads to a night while it is ahead, and past it the next morning, or once one has been farther', () => {
  const night = stop(2, { kind: 'hotel' })
  const next = (trip_date: string, ...others: TripItem[]) =>
    aheadIn([{ ...day(1, stop(1, { status: 1 }), night), trip_date }, day(2, ...others)])[0]?.id
  // Stop 1 is reached in all three cases. A night still to come is next; one long past gives way
  // to stop 3; and once stop 3 is reached, the night is skipped whatever its date, which leaves
  // nothing ahead.
  expect(next('2999-01-01', stop(3))).toBe(2)
  expect(next('2024-01-01', stop(3))).toBe(3)
  expect(next('2999-01-01', stop(3, { status: 1 }))).toBeUndefined()
})

// The latest `arrive_at` decides, not the place in the list. In the second case stop 2 was reached
// at 12:00, after stop 4 at 11:00, so the way goes on with 3 and 5 and then back to 1.
it('goes on from where one has been last, and then back to what was passed over', () => {
  const at = (time: string) => ({ status: 1 as const, arrive_at: `2026-05-01 ${time}:00` })
  const ids = (...items: TripItem[]) => aheadIn([day(1, ...items)]).map(({ id }) => id)
  expect(ids(stop(1), stop(2, at('10:00')), stop(3), stop(4))).toEqual([3, 4, 1])
  expect(ids(stop(1), stop(2, at('12:00')), stop(3), stop(4, at('11:00')), stop(5))).toEqual([3, 5, 1])
})

// The four answers in turn: no room above the first stop, no swap between two reached stops, a
// reached stop may trade places with an open one, and no room below the last.
it('moves a stop within its day, but not past another that was reached', () => {
  const items = [stop(1, { status: 1 }), stop(2, { status: 1 }), stop(3)]
  expect([canMove(items, 0, -1), canMove(items, 0, 1), canMove(items, 1, 1), canMove(items, 2, 1)]).toEqual([false, false, true, false])
})
