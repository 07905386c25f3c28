/*
 * Walks through the recording of a run with a simulated phone: positions come from a fake
 * geolocation, time from fake timers, and requests, storage and dialogs from the test platform.
 * The small calculations for points, climbs, paces, map views and totals are checked by themselves
 * first. The later tests drive `useRecorder` from the first position to the upload, and
 * `useRunResult` for what is still open after it. Most of them begin with `recorded`, which needs
 * the fake timers, the geolocation and the signed-in member that are set up before each test.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { computed } from 'vue'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { barsOf, climb, judgePoint, sayDuration, sayPace, speedOf, thinned } from './track'
import { addToTotals, readTotals, suggestSport } from './totals'
import { useRecorder } from './useRecorder'
import { useRunResult } from '../complete/useRunResult'
import { viewOf } from './view'

/**
 * The start of the walks, from which `at` and the drawn way measure their metres.
 */
const HERE = { latitude: 30.3, longitude: 120.1 }
/** Metres north. */
const at = (metres: number) => ({ latitude: 30.3 + metres / 111_195, longitude: 120.1 })

interface Watcher {
  take: (position: { coords: object }) => void
  refuse: (error: object) => void
}
let watchers: Watcher[]
const geolocation = {
  // The id of a watch is its index in `watchers`. Clearing one puts silent callbacks in its place
  // instead of removing it, so the other ids stay right and a position sent to it goes nowhere.
  watchPosition: (take: Watcher['take'], refuse: Watcher['refuse']) => watchers.push({ take, refuse }) - 1,
  clearWatch: vi.fn((id: number) => void (watchers[id] = { take: () => {}, refuse: () => {} })),
}
/**
 * Going back is played out at once, as a `popstate` event that the page can answer with its
 * question.
 */
function goBack() {
  history.replaceState({}, '')
  window.dispatchEvent(new PopStateEvent('popstate', { state: {} }))
}
const MINUTE = 60_000

// The member's id matters: a run is kept under a key that ends with it, here `sport_run_open_8`.
beforeEach(() => {
  watchers = []
  Object.defineProperty(navigator, 'geolocation', { value: geolocation, configurable: true })
  vi.spyOn(history, 'back').mockImplementation(goBack)
  vi.useFakeTimers()
  saveSession('token', { id: 8 })
  platform.pages.push({ route: 'pages/challenge/record', options: {} })
})
afterEach(() => vi.useRealTimers())

/**
 * Speaks to the newest watcher, so one must have been started before. A speed of -1 gives none,
 * and `more` can replace any of the values.
 */
const move = (metres: number, more: object = {}) => watchers.at(-1)!.take({ coords: { ...at(metres), accuracy: 8, speed: -1, ...more } })
/**
 * Records `count` points, 100 m and one minute apart: 6 points make 500 m and 300 s. The promises
 * are flushed before the first position because the watcher must exist by then, and `started` is
 * awaited only after that position was given.
 */
async function recorded(count: number, query: Record<string, string> = {}) {
  const { page, model } = await openModel(useRecorder)
  model.open(query)
  const started = model.start()
  await flushPromises()
  move(0)
  await vi.advanceTimersByTimeAsync(0)
  await started
  // Time passes before each step, so the last point falls on the last second and no idle time
  // follows it.
  for (let index = 1; index < count; index++) {
    await vi.advanceTimersByTimeAsync(MINUTE)
    move(index * 100)
  }
  return { page, model }
}
/**
 * The bodies of all requests to a path in their order, failed ones included, which lets a test
 * compare a second try with the first.
 */
const sent = (path: string) =>
  platform.requests.filter((request) => request.path === path).map(({ data }) => data as Record<string, unknown>)

// The limit for a leap lies between the last and the second row: 500 m in 10 s still counts as a
// ride, 700 m in the same time does not. A latitude of 0 is invalid although the longitude is a
// likely one.
it.each([
  ['steps that are none', at(2), 1, { reason: 'jitter' }],
  ['leaps', at(700), 10, { reason: 'drift' }],
  ['a place that no phone tells', { latitude: 0, longitude: 120 }, 1, { reason: 'invalid' }],
  ['a fast ride', at(500), 10, { metres: expect.closeTo(500, 0) }],
])('judges %s', (_, next, seconds, verdict) => {
  expect(judgePoint(HERE, next, seconds)).toEqual(verdict)
})

// The 21 m lead from 20 up to 41, and the 15 m from 30 up to 45. The dips to 17 and 22 on the way
// add nothing; counted as new starting points they would make the sum larger.
it('counts as climbed what is clearly higher, not what the phone imagines', () => {
  let [height, total] = [null as number | null, 0]
  for (const altitude of [20, 24, 17, 28, 29.9, 22, 41, 35, 30, 45]) {
    // The height that comes back is handed to the next call, as `climb` is told the earlier one
    // each time; the first call has none.
    const step = climb(height, altitude)
    height = step.height
    total += step.rise
  }
  expect(total).toBe(21 + 15)
})

it('writes times, paces and heights', () => {
  // Hours are written only when there are some: 3725 s are 1 h, 2 min and 5 s.
  expect([0, 65, 3725].map(sayDuration)).toEqual(['00:00', '01:05', '1:02:05'])
  // The pace is 60 divided by the speed: 10.3 km/h take 5.825 minutes, rounded to 5'50". Standing
  // still has no pace.
  expect([12, 10.3, 0].map(sayPace)).toEqual([`5'00"`, `5'50"`, '--'])
  // A speed told by the phone is turned from m/s into km/h, 5 into 18. Below zero it is worked out
  // from the way instead: 100 m in 10 s are 36 km/h.
  expect([speedOf(5, 0, 0), speedOf(-1, 100, 10)]).toEqual([18, 36])
  expect(barsOf([10, 20])).toEqual([24, 94])
  expect(barsOf([])).toEqual(Array(18).fill(18))
  // At most four are left of six, and the last one stays even though it falls out of the even
  // steps, so a way keeps its end.
  expect(thinned([1, 2, 3, 4, 5, 6], 4)).toEqual([1, 3, 5, 6])
})

// While the way still fits, the very same object has to come back, which `toBe` checks. At 400 m a
// new view is due, and its second corner lies beyond the end of the way.
it('moves the map only when the way leaves it', () => {
  const first = viewOf([at(0)])
  expect(viewOf([at(0), at(100)], first)).toBe(first)
  const next = viewOf([at(0), at(400)], first)
  expect(next[1]!.latitude).toBeGreaterThan(at(400).latitude)
})

// The last two rows differ in the hour alone: the same totals suggest a hike at 14 and a walk at
// 19.
it.each([
  ['ride', 25, { ride: 1 }, 14],
  ['walk', 2.9, { run: 5 }, 14],
  ['hike', 10, { run: 1 }, 14],
  ['walk', 10, { run: 1 }, 19],
])('suggests a %s after %s km', (sport, total_km, counts, hour) => {
  platform.storage.set('zdk_sport_stats', JSON.stringify({ total_km, counts }))
  expect(suggestSport(hour)).toBe(sport)
})

// Text that is not JSON must not throw. The new run then stands alone in the totals, with 1.234 km
// rounded to 1.23.
it('begins its totals anew when they were damaged', () => {
  platform.storage.set('zdk_sport_stats', '{broken')
  addToTotals('run', 1.234)
  expect(readTotals()).toMatchObject({ counts: { run: 1 }, total_km: 1.23, last_sport: 'run' })
})

// Three points take 120 s, and the ten covered minutes bring them to 720 s. The five minutes of
// rest add nothing.
it('counts no way and no time while it rests, but all of it while the page is covered', async () => {
  const { page, model } = await recorded(3)
  const { track } = model
  await callHook(page, 'hide')
  await vi.advanceTimersByTimeAsync(10 * MINUTE)
  await callHook(page, 'show')
  expect([Math.round(track.metres), track.seconds]).toEqual([200, 720])
  await model.pauseOrResume()
  move(5000)
  await vi.advanceTimersByTimeAsync(5 * MINUTE)
  await model.pauseOrResume()
  move(9000)
  // The point at 9000 m is the fourth one, but the gap across the rest is not counted as way, so
  // it stays at 200 m.
  expect([Math.round(track.metres), track.seconds, track.count]).toEqual([200, 720, 4])
})

// About 8 km in steps of 4 m must shrink to fewer than 500 drawn steps. None may reach 50 m, which
// would show if a part of the way were left out.
it('draws each step, and a long way evenly from its beginning', async () => {
  const { model } = await recorded(1)
  const drawn = computed(() => model.way.value.map(({ latitude }) => (latitude - HERE.latitude) * 111_195))
  expect(drawn.value).toHaveLength(1)
  move(4)
  expect(drawn.value).toHaveLength(2)
  for (let index = 2; index < 2000; index++) {
    await vi.advanceTimersByTimeAsync(1000)
    move(index * 4)
  }
  // `slice(1)` shifts the list by one, so each entry is compared with the one before it.
  const steps = drawn.value.slice(1).map((metres, index) => metres - drawn.value[index]!)
  expect([steps.length < 500, Math.max(...steps) < 50]).toEqual([true, true])
})

// The first upload fails, so the run rests with a problem shown and no ground is claimed. Covering
// the page for a minute then changes neither its time nor its points, and the second upload has to
// be equal to the first, `client_track_id` included.
it('sends one run once, keeps it when that fails, and never gets another name', async () => {
  const { page, model } = await recorded(6, { sport_type: 'RIDE', challenge_id: '12', challenge_name: '运河' })
  platform.api({ 'POST /ride/track': fail(500, '', 500) })
  await model.finish()
  expect([model.track.state, model.problem.value !== '']).toEqual(['paused', true])
  expect(sent('/territory/run')).toEqual([])
  await callHook(page, 'hide')
  await vi.advanceTimersByTimeAsync(MINUTE)
  await callHook(page, 'show')
  expect([model.track.seconds, model.track.count]).toEqual([300, 6])

  platform.api({
    'POST /ride/track': { track_id: 77 },
    // The first answer gets lost on the way.
    'POST /territory/run': () =>
      sent('/territory/run').length > 1 ? { ok: true, area_m2: 900, points: 3 } : Promise.reject({ errMsg: 'request:fail' }),
    'POST /challenge/12/ride': { integral: 10, distance_km: 0.5 },
  })
  await model.finish()
  const [first, second] = sent('/ride/track')
  expect(second).toEqual(first)
  expect(first).toMatchObject({ distance_km: 0.5, duration_s: 300, title: '骑行记录', zone_name: '', source: 'mini' })
  // The track is sent with longitude first and the claim with latitude first. Swapped pairs would
  // still look like numbers, so the order is checked on the same point.
  const [lng, lat] = (first!.points as number[][])[0]!
  const [claim, again] = sent('/territory/run')
  expect(again).toEqual(claim)
  expect(claim).toMatchObject({ track_id: 77, sport_type: 'ride', distance_m: 500, duration_s: 300 })
  expect((claim!.points as number[][])[0]).toEqual([lat, lng])
  expect(sent('/challenge/12/ride')).toEqual([{ distance_km: 0.5, client_track_id: first!.client_track_id }])
  // The 13 eggs are 3 for the ground and 10 from the challenge.
  expect(platform.storage.get('sport_completion_summary')).toMatchObject({
    track_id: 77,
    challenge_id: 12,
    total_points: 13,
    territory: { ok: true, weakened: 0 },
    challenge: { ok: true, progress: {} },
  })
  expect(platform.calls('redirectTo').map(({ url }) => url)).toEqual(['/pages/challenge/complete'])
  // Finishing twice still counts as one ride, because the totals are added to only once the way is
  // stored.
  expect(readTotals().counts).toEqual({ ride: 1 })
})

// A login can be lost at two places. After the way is stored, it costs only the ground, and the
// run still ends with a summary; at the way itself, nothing is stored and the run stays on the
// page.
it('tells what did not count, and asks for a login where it was lost', async () => {
  const { model } = await recorded(5)
  platform.api({ 'POST /ride/track': { track_id: 78 }, 'POST /territory/run': fail(50001, '请先登录') })
  await model.finish()
  expect(platform.storage.get('sport_completion_summary')).toMatchObject({
    territory: { ok: false, message: '登录状态已失效，圈地未提交' },
    challenge: { ok: false, message: '本次未关联挑战' },
    total_points: 0,
  })

  platform.pages.push({ route: 'pages/challenge/record', options: {} })
  const { model: other } = await recorded(5)
  platform.api({ 'POST /ride/track': fail(401, 'expired') })
  await other.finish()
  expect([other.track.state, other.problem.value]).toEqual(['paused', '登录状态已失效，重新登录后再上传'])
  // The member is not thrown off the page, where the unsent run is; the login opens on top of it
  // after a question.
  expect(platform.calls('reLaunch')).toEqual([])
  platform.answers('showModal', { confirm: true })
  await other.finish()
  expect(other.track.count).toBe(5)
  expect(platform.calls('navigateTo').at(-1).url).toContain('/pages/login/index?redirect=')
})

// The claim is asked twice by itself, and both tries fail here, which leaves it open for the
// result page.
it('asks again for the ground of a stored run when the server was not reached', async () => {
  const { model } = await recorded(5)
  platform.api({ 'POST /ride/track': { track_id: 80 }, 'POST /territory/run': () => Promise.reject({ errMsg: 'request:fail' }) })
  await model.finish()
  const { model: result } = await openModel(useRunResult)
  expect(result.isOpen.value).toBe(true)
  platform.api({ 'POST /territory/run': { ok: true, area_m2: 900, points: 3 } })
  await result.askAgain()
  expect(sent('/territory/run').at(-1)).toMatchObject({ track_id: 80, sport_type: result.run.value!.sport_type })
  // The result page passes no points; the five come from the run that `claimGround` remembered.
  expect(sent('/territory/run').at(-1)!.points).toHaveLength(5)
  expect([result.isOpen.value, result.run.value!.total_points, sent('/ride/track').length]).toEqual([false, 3, 1])
  // The summary belongs to member 8, so another one who logs in on this phone finds none.
  saveSession('token', { id: 9 })
  expect((await openModel(useRunResult)).model.run.value).toBeUndefined()
})

// Four points are one too few. Confirming the question carries on with the recording, and
// declining the one asked on going back stays on the page with its points.
it('sends nothing of a run that has hardly begun, and loses none without a question', async () => {
  const { model } = await recorded(4)
  platform.answers('showModal', { confirm: true })
  await model.finish()
  expect([model.track.state, model.problem.value]).toEqual(['recording', '轨迹点太少（至少 5 个，现在 4 个），再运动一段吧'])
  platform.answers('showModal', { confirm: false })
  goBack()
  await flushPromises()
  expect(platform.calls('showModal').at(-1)).toMatchObject({ title: '结束本次记录？', confirmText: '丢弃离开' })
  expect([model.track.count, platform.requests.length]).toEqual([4, 0])

  // Closed without an answer, the question throws nothing away.
  await model.finish()
  expect(model.track.count).toBe(4)
  // Only an explicit `cancel` throws the run away; the same answer without it, as above, left all
  // four points.
  platform.answers('showModal', { confirm: false, cancel: true })
  await model.finish()
  expect(model.track).toMatchObject({ count: 0, state: 'idle' })
})

// The hour without a page adds no time: the run comes back paused, with its 300 m and 180 s.
it('gives a run back that the phone ended, to its own member alone', async () => {
  const { page } = await recorded(4, { sport_type: 'ride', challenge_id: '12' })
  page.unmount()
  await vi.advanceTimersByTimeAsync(60 * MINUTE)
  saveSession('token', { id: 9 })
  const { model: other } = await openModel(useRecorder)
  other.open({})
  expect(other.track.state).toBe('idle')

  saveSession('token', { id: 8 })
  const { model } = await openModel(useRecorder)
  // The kept run goes before what the page is opened with: asked for a walk, it still sends a ride
  // at the end.
  model.open({ sport_type: 'walk' })
  expect([model.track.state, model.track.count, Math.round(model.track.metres), model.track.seconds]).toEqual(['paused', 4, 300, 180])
  const resumed = model.pauseOrResume()
  await flushPromises()
  // The leap to 9000 m after the break must not count, so the distance sent below is still 0.3 km.
  move(9000)
  await vi.advanceTimersByTimeAsync(0)
  await resumed
  platform.api({ 'POST /ride/track': { track_id: 81 }, 'POST /territory/run': {}, 'POST /challenge/12/ride': {} })
  await model.finish()
  expect(sent('/ride/track')).toMatchObject([{ title: '骑行记录', distance_km: 0.3, duration_s: 180 }])
  const { model: next } = await openModel(useRecorder)
  next.open({})
  expect(next.track.state).toBe('idle')
})

// Code 1 is the refusal of permission in the geolocation standard. The start still settles, with a
// hint in place of a running record.
it('stays where it was when the phone tells no place', async () => {
  const { model } = await openModel(useRecorder)
  const started = model.start()
  await flushPromises()
  watchers[0]!.refuse({ code: 1 })
  await started
  expect([model.track.state, model.problem.value]).toEqual(['idle', '定位未开启：请在设置里允许「位置信息」后重试'])
})

// The upload hangs until `answer` is called, so the page can be left in the middle of it.
it('takes nobody to the result who has left meanwhile, and lets the phone rest', async () => {
  const { page, model } = await recorded(5)
  let answer: (track: object) => void
  platform.api({ 'POST /ride/track': () => new Promise((resolve) => (answer = resolve)), 'POST /territory/run': {} })
  const finished = model.finish()
  await flushPromises()
  expect(geolocation.clearWatch).toHaveBeenCalled()
  page.unmount()
  // Nor is a run that is on its way offered again, or kept anew by a page that is left later.
  const { page: nextPage, model: next } = await openModel(useRecorder)
  next.open({})
  expect(next.track.state).toBe('idle')
  answer!({ track_id: 79 })
  await finished
  nextPage.unmount()
  // The second page was left after the run had been sent, and must not have written it back to the
  // phone.
  expect(platform.storage.get('sport_run_open_8')).toBeUndefined()
  expect(platform.calls('redirectTo')).toEqual([])
  // Leaving stops the redirect but not the sending: the summary is stored all the same.
  expect(platform.storage.get('sport_completion_summary')).toMatchObject({ track_id: 79 })
})
