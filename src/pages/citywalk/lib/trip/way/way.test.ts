import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import type { TripItem } from '@/api/modules/trip'
import type { RainReport } from '@/api/modules/trip-way'
import { saveSession } from '@/utils/auth'
import { arriveAt } from '../arrivals'
import { readReview } from '../back/review'
import { isKept, keptPackage, keptTrips, readTrip } from '../package'
import { copyOf, sizeOf, useOfflinePackage } from './useOfflinePackage'
import { useNextStop } from './useNextStop'
import { useRainPlan } from './useRainPlan'

/** Out at sea, where maps and satellites agree. */
const lng = 140
/**
 * Stops lie a hundredth of a degree of latitude apart, about 1.1 km: stop 1 at 30.01, stop 2 at
 * 30.02. So a position near one is far from the next.
 */
const stop = (id: number, more = {}) => ({ id, spot_id: id, name: `第 ${id} 站`, status: 0, lat: 30 + id / 100, lng, ...more }) as TripItem
const detail = (...items: TripItem[]) => ({ plan: { id: 1 }, days: [{ day_index: 1, items }] })
/**
 * The member id has to match the session saved before each test, or the kept trip would not be
 * readable.
 */
const pack = { ok: true, version: 'abcdefghijkl', member_id: 8, stops: [], ...detail(stop(1), stop(2)) }
const toasts = () => platform.calls('showToast').map(({ title }) => title)
/**
 * A request that fails without any status code, unlike fail(500), where a server did answer.
 */
const NO_SIGNAL = () => Promise.reject({ errMsg: 'request:fail' })

beforeEach(() => {
  saveSession('token', { id: 8 })
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

it('reads a kept trip when no answer comes, as it was known last, and only for its member', async () => {
  platform.api({ 'GET /trip/plans/1/offline': pack })
  const { model } = await openModel(useOfflinePackage)
  await model.open(1)
  expect(model.isReady.value).toBe(false)
  await model.save()
  expect(model.isReady.value).toBe(true)

  // Read with a signal, the trip is not the kept one, yet its progress goes into the package: the
  // next read without a signal finds stop 1 at status 1, where the package came with 0.
  platform.api({ 'GET /trip/plans/1': detail(stop(1, { status: 1 }), stop(2)) })
  expect((await readTrip(1))?.isKept).toBe(false)
  platform.answers('request', NO_SIGNAL)
  expect(await readTrip(1)).toMatchObject({ isKept: true, days: [{ items: [{ status: 1 }, { status: 0 }] }] })
  expect(keptTrips()).toMatchObject([{ id: 1, status: 1, progress_text: '1/2' }])
  // Arriving without a signal moves the kept trip on by itself, from 1/2 to 2/2, and its status
  // from 1 to 2.
  await arriveAt(1, 2, { lat: 30, lng: 120 })
  expect(keptTrips()).toMatchObject([{ status: 2, progress_text: '2/2' }])
  // Nobody knows what it has cost.
  const review = await readReview(1)
  expect([review?.plan.done_stops, review?.spent_yuan]).toEqual([2, undefined])
  saveSession('token', { id: 9 })
  await expect(readTrip(1)).rejects.toBeTruthy()
  expect(keptTrips()).toEqual([])
})

it('keeps no package that was refused or whose pages did not come, and says when the phone is full', async () => {
  platform.api({ 'GET /trip/plans/1/offline': pack })
  const { model } = await openModel(useOfflinePackage)
  await model.open(1)
  // Three saves fail in three ways, each with its own message below in the same order: a page that
  // does not load, a refusal in the server's words, and storage that throws.
  platform.fails('preloadPage', 'no signal')
  await model.save()
  await flushPromises()
  platform.answers('preloadPage', {})
  platform.api({ 'GET /trip/plans/1/offline': { ok: false, message: '这份行程还没有站点' } })
  await model.save()
  platform.api({ 'GET /trip/plans/1/offline': pack })
  vi.mocked(uni.setStorageSync).mockImplementation(() => {
    throw new Error('full')
  })
  await model.save()
  expect(toasts()).toEqual(['保存失败', '这份行程还没有站点', '手机空间满了，没有存下'])
  expect([model.isReady.value, keptPackage(1)]).toEqual([false, undefined])
  // A small package still counts as 1 and not 0; about 2,600 characters come to 3.
  expect([sizeOf({ a: 'x'.repeat(90) }), sizeOf({ a: 'x'.repeat(2600) })]).toEqual([1, 3])
  expect(copyOf({ name: '断桥' } as never)).toBe('断桥')
})

it('asks once near a stop, lights it up, and goes on without a signal', async () => {
  // The arrive answer changes this very list, and the plan answer is a function, so the next read
  // of the trip sees stop 1 as reached.
  const items = [stop(1), stop(2), stop(3)]
  platform.api({
    'GET /trip/plans/1': () => detail(...items),
    'POST /trip/plans/1/items/1/arrive': () => (Object.assign(items[0]!, { status: 1 }), { ok: true, reward: 5 }),
    'POST /footprint/light': { seq_no: 1, is_first: 0, reward: 100 },
  })
  // 0.0014 degrees from stop 1 is about 156 m, too far to ask; the 0.0013 set further down is
  // about 145 m and near enough.
  platform.answers('getLocation', { latitude: 30.0114, longitude: lng })
  const { model, page } = await openModel(useNextStop)
  model.planId.value = 1
  await model.show()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(platform.calls('showModal')).toHaveLength(0)
  platform.answers('getLocation', { latitude: 30.0113, longitude: lng })
  await vi.advanceTimersByTimeAsync(20_000)
  await flushPromises()
  expect(platform.calls('showModal')).toHaveLength(1)
  expect(platform.requests.find(({ path }) => path === '/footprint/light')?.data).toMatchObject({ spot_id: 1, client_token: 'trip-1-1' })
  // The reward shown is the 100 for the footprint, not the 5 for the arrival.
  expect([model.lit.value, model.current.value?.id]).toMatchObject([{ isFirst: true, reward: 100 }, 2])

  platform.answers('request', NO_SIGNAL)
  await model.arrive()
  // Two arrivals without a signal pass stops 2 and 3: no stop is left, and two arrivals wait to be
  // sent.
  await model.arrive()
  expect([model.current.value, model.waiting.value]).toEqual([undefined, 2])
  await callHook(page, 'hide')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(platform.calls('showModal')).toHaveLength(1)
})

// The last column is the body of the second request; undefined means that nothing follows the
// first look at the plan.
it.each<[string, Partial<RainReport>, boolean, object | undefined]>([
  ['nothing to swap', { swaps: [] }, true, undefined],
  ['little longer', { accepted: true }, true, { apply: 1, force: 0 }],
  ['much longer, wanted', {}, true, { apply: 1, force: 1 }],
  ['much longer, not wanted', {}, false, undefined],
])('takes a rain plan: %s', async (_, more, confirm, body) => {
  // Without accepted in the report the longer way needs force: 1; the second row sets it and gets
  // force: 0.
  const report = { ok: true, swaps: [{ from: 'a', to: 'b', distance_m: 1 }], ...more }
  platform.api({
    'POST /trip/plans/1/share': { token: 'abc' },
    'POST /trip/plans/1/rain': ({ data }: { data: object }) => ('apply' in data ? { applied: false, message: 'x'.repeat(40) } : report),
  })
  platform.answers('showModal', { confirm })
  const { model } = await openModel(useRainPlan)
  await model.open(1)
  await model.take()
  const sent = platform.requests.filter(({ path }) => path.endsWith('/rain')).map(({ data }) => data)
  expect(sent).toEqual([{}, ...(body ? [body] : [])])
  expect(toasts()).toEqual(body ? ['x'.repeat(28)] : [])
})

it('fetches a kept package anew once the trip leads elsewhere, and calls it ready only then', async () => {
  platform.api({ 'GET /trip/plans/1/offline': pack })
  const { model } = await openModel(useOfflinePackage)
  await model.open(1)
  await model.save()
  // The new stops are kept at once, but the package for them fails to come, so the old version no
  // longer counts as kept.
  platform.api({ 'GET /trip/plans/1': detail(stop(1), stop(9)), 'GET /trip/plans/1/offline': fail(500) })
  await readTrip(1)
  await flushPromises()
  expect([isKept(1, pack.version), keptPackage(1)?.days?.[0]?.items.map(({ id }) => id)]).toEqual([false, [1, 9]])
  const anew = { ...pack, version: 'b', stops: [{ item_id: 9 }], ...detail(stop(1), stop(9)) }
  platform.api({ 'GET /trip/plans/1': detail(stop(9)), 'GET /trip/plans/1/offline': anew })
  // The next read of the trip tries the package again, with no save by the member.
  await readTrip(1)
  await flushPromises()
  expect([isKept(1, 'b'), keptPackage(1)?.stops]).toEqual([true, anew.stops])
})

it('leads on from a stop that was reached, also where the trip cannot be read anew', async () => {
  platform.api({
    'GET /trip/plans/1': detail(stop(1), stop(2)),
    'POST /trip/plans/1/items/1/arrive': { ok: true },
    'POST /footprint/light': {},
  })
  platform.answers('getLocation', { latitude: 30.01, longitude: lng })
  const { model } = await openModel(useNextStop)
  model.planId.value = 1
  await model.show()
  // From here the arrival goes through but the trip cannot be read again, so the step to stop 2
  // has to come from what the model already holds.
  platform.api({ 'GET /trip/plans/1': fail(500) })
  await model.arrive()
  await flushPromises()
  expect([model.current.value?.id, model.isArriving.value, toasts().at(-1)]).toEqual([2, false, '已到站'])
})
