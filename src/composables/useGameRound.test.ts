/*
 * Plays rounds against a faked platform, from the start request to the credited eggs, and compares
 * the recorded request bodies with what the result card shows. `platform.api` decides how the
 * server answers, so a test swaps the answer halfway to turn a lost request into one that gets
 * through. Sessions are tested alone first, then inside a mounted page through `useGameRound`,
 * because leaving, hiding and unmounting matter there. Later tests cover the clock and the rounds
 * kept on the device. Time is faked, so durations and waits move when a test moves them.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { watch } from 'vue'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { clockText, useGameClock } from './useGameClock'
import { useGameRound } from './useGameRound'
import { getGameDeviceId, handleGameStartError, useGameSession } from './useGameSession'
import { sendRound, sendUnsentRounds } from './useUnsentRounds'

const START = 'POST /game/play/start'
const FINISH = 'POST /game/play/finish'
/**
 * With this rule a score of 100 gives 3 eggs, and 250 gives floor(2.5) × 3 = 6, cut to 5 by the
 * maximum.
 */
const OPENED = { session_id: 41, session_no: 'a', reward_rule: { mode: 'score', points_per_100_score: 3, max_reward_per_round: 5 } }
/**
 * Takes the bare path, while the keys for `platform.api` carry the method as well. The bodies come
 * in the order they were sent, which lets tests compare a first try with its repeat.
 */
const bodies = (path: string) =>
  platform.requests.filter((request) => request.path === path).map(({ data }) => data as Record<string, unknown>)

beforeEach(() => {
  // Fakes `Date` too, so the seconds that `finishSession` measures from `startedAt` are exact.
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('token', {})
})
afterEach(() => void vi.useRealTimers())

it('opens one session at a time, and asks again with the same key after a lost answer, also from a page opened anew', async () => {
  platform.storage.set('game_brand_id', '12').set('invite_code', 'DUCK')
  platform.api({ [START]: fail(500, '', 500) })
  // The failed request marks the module's `lastStart` as unplayed. That record outlives this
  // session object, so the next `useGameSession()` with the same game and options takes the same
  // key again.
  await expect(useGameSession().startSession('example', { difficulty: 'easy' })).rejects.toThrow()
  const session = useGameSession()
  platform.api({ [START]: OPENED })
  // The second call gets the promise that the first left in `starting`, so both share one request.
  await Promise.all([session.startSession('example', { difficulty: 'easy' }), session.startSession('example', { difficulty: 'easy' })])
  // By now a session is open: the call is answered from the stored id and number, without asking
  // the server and without a reward rule.
  expect(await session.startSession('example')).toEqual({ session_id: 41, session_no: 'a' })

  const [lost, repeated, ...others] = bodies('/game/play/start')
  expect(others).toEqual([])
  expect(repeated).toEqual(lost)
  expect(lost).toMatchObject({ game_type: 'example', difficulty: 'easy', brand_id: 12, invite_code: 'DUCK' })
  expect(lost!.idempotency_key).toMatch(/^example:\d+:[\da-z]{11}$/)

  await session.finishSession({ score: 1 }).catch(() => {})
  // This start was played, so the next one gets a new key. Options win over what is stored: brand
  // 7 replaces 12, and an invite code that is given but empty still keeps 'DUCK' out.
  await session.startSession('example', { brand_id: 7, invite_code: '' })
  const last = bodies('/game/play/start').at(-1)!
  expect(last).toMatchObject({ brand_id: 7, invite_code: '' })
  expect(last.idempotency_key).not.toBe(lost!.idempotency_key)
})

// Row one: a duration of 0 counts as not given, so 5800 ms become 5 seconds, and a null event
// count passes on to `moves`. Row two: an event count of 0 is a real answer and hides the 12
// moves, 400 ms are raised to 1 second, and the open session's id replaces 999. Fractions are cut
// off, and lists or negative counts become 0.
it.each([
  [{ score: 10, duration_seconds: 0, event_count: null, moves: 12 }, 5800, { duration_seconds: 5, event_count: 12 }],
  [{ session_id: 999, event_count: 0, moves: 12 }, 400, { session_id: 41, duration_seconds: 1, event_count: 0 }],
  [{ duration_seconds: 42, event_count: 7.9 }, 0, { duration_seconds: 42, event_count: 7 }],
  [{ moves: [1, 2] }, 0, { event_count: 0 }],
  [{ click_count: -3 }, 0, { event_count: 0 }],
])('settles %o with figures that the server can count on', async (summary, played, sent) => {
  platform.api({ [START]: OPENED, [FINISH]: { reward_points: 1 } })
  const session = useGameSession()
  await session.startSession('example')
  vi.advanceTimersByTime(played)
  await session.finishSession(summary)
  // `sent` is spread twice: the placeholder for the duration covers rows that name none, and the
  // second spread puts back the exact figure where a row has one.
  expect(bodies('/game/play/finish')).toEqual([{ ...summary, ...sent, session_id: 41, duration_seconds: expect.any(Number), ...sent }])
  // The id is cleared before the request goes out, so a second call finds no session and throws.
  await expect(session.finishSession(summary)).rejects.toThrow('缺少服务端对局')
})

it('previews the reward by the rule of the round', async () => {
  const session = useGameSession()
  expect(session.previewReward(250)).toBe(0)
  // Some rows traced: 1.5 per hundred for 100 is cut to 1; with `counts_parts`, 0.6 × 7 = 4.2
  // gives 4. With 1200 points before, a score of 1700 pays for the 500 on top, but 1200 is not
  // above 1200 and counts in full, giving 12. A maximum of 0 means no maximum.
  for (const [rule, score, reward] of [
    [{ mode: 'score', points_per_100_score: 3, max_reward_per_round: 5 }, 250, 5],
    [{ mode: 'score', points_per_100_score: 3, max_reward_per_round: 0 }, 250, 6],
    [{ mode: 'score', points_per_100_score: 1.5 }, 100, 1],
    [{ mode: 'score', points_per_100_score: 3 }, 99, 0],
    [{ mode: 'score', points_per_100_score: 7, counts_parts: true }, 60, 4],
    [{ mode: 'score', points_per_100_score: 1, points_before: 1200 }, 1700, 5],
    [{ mode: 'score', points_per_100_score: 1, points_before: 1200 }, 1200, 12],
    [{ mode: 'score', points_per_100_score: 3 }, 'many', 0],
    [{ mode: 'none', points_per_100_score: 3 }, 250, 0],
  ] as const) {
    platform.api({ [START]: { ...OPENED, reward_rule: rule }, [FINISH]: {} })
    await session.startSession('example')
    // Without this the session would stay open and the next start would reuse it with the old
    // rule. The rule itself outlives the settlement, so the preview still works afterwards.
    await session.finishSession()
    expect(session.previewReward(score)).toBe(reward)
  }
  platform.api({ [START]: { ...OPENED, reward_rule: { mode: 'score', points_per_100_score: 2, eggs_per_second: 1, seconds_before: 1.5 } } })
  await session.startSession('example')
  // The score alone would give 6 × 2 = 12, but the time allows 1 × (1.5 + 3.4) = 4.9, cut to 4.
  // The round has to stay open here, since settling resets `startedAt`.
  vi.advanceTimersByTime(3400)
  expect(session.previewReward(680)).toBe(4)
})

it('shows eggs as earned only when the server has said so, and sends a lost settlement again as it was', async () => {
  platform.api({ [START]: OPENED, [FINISH]: fail(500, '', 500) })
  const { model: round } = await openModel(() => useGameRound('example'))
  await round.start({ difficulty: 'easy' })
  expect(round.phase.value).toBe('playing')
  const answer = round.settle('win', { score: 100 })
  // Phase and expected eggs change at once, before the server has answered.
  expect([round.phase.value, round.reward.value]).toEqual(['over', { reward: 3, rewardState: 'sending' }])
  expect(await answer).toBeUndefined()
  expect(round.reward.value).toEqual({ reward: 3, rewardState: 'failed' })

  platform.api({ [FINISH]: { reward_points: 2, ranking: 5 } })
  // A minute passes so that a duration measured anew would differ. The repeat sends the stored
  // settlement, so both bodies stay equal.
  vi.advanceTimersByTime(60_000)
  await round.sendAgain()
  expect(round.reward.value).toEqual({ reward: 2, rewardState: 'credited' })
  // The phase is already 'over', so this call sends nothing and the 900 points change nothing.
  await round.settle('win', { score: 900 })
  const [lost, repeated, ...others] = bodies('/game/play/finish')
  expect([repeated, others]).toEqual([lost, []])

  // An answer without a sum takes nothing away.
  platform.api({ [FINISH]: {} })
  await round.start()
  await round.settle('win', { score: 100 })
  expect(round.reward.value).toEqual({ reward: 3, rewardState: 'settled' })

  // A server that says no would say it again.
  platform.api({ [FINISH]: fail(40001, '对局时长异常') })
  await round.start()
  await round.settle('win', { score: 100 })
  expect(round.reward.value).toEqual({ reward: 3, rewardState: 'failed', refusal: '对局时长异常' })
  const { length } = bodies('/game/play/finish')
  // A start first repeats a failed settlement, but not one that has a refusal, so the number of
  // finish requests stays the same.
  await round.start()
  expect(bodies('/game/play/finish').length).toBe(length)
})

it('sends the word that the server has for a result, and foretells eggs only for results that pay', async () => {
  const reward_rule = { ...OPENED.reward_rule, paying_results: ['win'] }
  const late = () => new Promise((answer) => setTimeout(answer, 6000, {}))
  platform.api({ [START]: { ...OPENED, reward_rule }, [FINISH]: late })
  const { model: round } = await openModel(() => useGameRound('example'))
  // The preview and the report both prefer the result named in the figures: 'first_player' is paid
  // and sent as 'win'. 'lose' is missing from `paying_results`, so its 100 points foretell 0.
  for (const [result, figures, reward] of [
    ['win', { score: 100 }, 3],
    ['first_player', { score: 100, result: 'win' }, 3],
    ['lose', { score: 100 }, 0],
  ] as const) {
    // Not awaited yet: from the second round on, the start waits for a settlement that takes 6
    // faked seconds, and these pass only when the timers are advanced.
    const start = round.start()
    await vi.advanceTimersByTimeAsync(7000)
    await start
    void round.settle(result, figures)
    expect([round.reward.value.reward, round.phase.value]).toEqual([reward, 'over'])
  }
  await flushPromises()
  expect(bodies('/game/play/finish').map(({ result }) => result)).toEqual(['win', 'win', 'lose'])
})

it('waits seven seconds for the last settlement, and keeps its late answer off the next card', async () => {
  const answers: ((given: object) => void)[] = []
  platform.api({ [START]: OPENED, [FINISH]: () => new Promise((resolve) => answers.push(resolve)) })
  const { model: round } = await openModel(() => useGameRound('example'))
  await round.start()
  void round.settle('restart', { score: 100 })
  // A restart counts as broken off, so the phase goes back to 'setup' and no result card shows.
  expect(round.phase.value).toBe('setup')
  void round.start()
  await vi.advanceTimersByTimeAsync(6900)
  expect(round.phase.value).toBe('setup')
  await vi.advanceTimersByTimeAsync(200)
  expect(round.phase.value).toBe('playing')
  void round.settle('win', { score: 200 })
  // The restart was sent as number 1, the new start counted 2 and this win 3. An answer that
  // carries 1 no longer matches and leaves the card at 'sending'.
  answers[0]!({ reward_points: 1 })
  await flushPromises()
  expect(round.reward.value.rewardState).toBe('sending')
  // Meanwhile the first one was sent again.
  answers.at(-1)!({ reward_points: 4 })
  await flushPromises()
  expect(round.reward.value).toEqual({ reward: 4, rewardState: 'credited' })
})

it('settles what is left unfinished, also a start that is answered when the page has gone', async () => {
  platform.api({ [START]: OPENED, [FINISH]: { reward_points: 0 } })
  const played = await openModel(() => useGameRound('example', { onLeave: () => ({ score: 30, moves: 4 }) }))
  await played.model.start()
  played.page.unmount()
  await flushPromises()

  let answer = () => {}
  platform.api({ [START]: () => new Promise((resolve) => (answer = () => resolve(OPENED))) })
  // The mere presence of `onLeave` decides: with it, the late session is settled with score 0 and
  // the start's own options; without it, nothing is sent.
  for (const options of [{ onLeave: () => ({}) }, {}]) {
    const late = await openModel(() => useGameRound('example', options))
    const start = late.model.start({ difficulty: 'hard' })
    // Lets the start get past its wait and send its request. Unmounted earlier, it would stop
    // before asking, and `answer` would not yet belong to it.
    await flushPromises()
    late.page.unmount()
    answer()
    expect(await start).toBeUndefined()
    await flushPromises()
  }
  platform.api({ [START]: OPENED })

  const dropped = await openModel(() => useGameRound('example'))
  await dropped.model.start()
  dropped.page.unmount()
  await flushPromises()
  // Exactly two settlements: the round left while playing and the late start with `onLeave`. The
  // two pages without `onLeave` add none.
  expect(bodies('/game/play/finish')).toMatchObject([
    { score: 30, event_count: 4, result: 'cancelled' },
    { score: 0, event_count: 0, result: 'cancelled', difficulty: 'hard' },
  ])

  // One that was paid for is played by whoever comes back.
  platform.api({ [START]: () => new Promise((resolve) => (answer = () => resolve({ ...OPENED, entry_cost: 5 }))) })
  const paid = await openModel(() => useGameRound('example', { onLeave: () => ({}) }))
  const bought = paid.model.start()
  await flushPromises()
  paid.page.unmount()
  answer()
  await bought
  platform.api({ [START]: OPENED })
  await (await openModel(() => useGameRound('example'))).model.start()
  // An entry cost leaves the start marked as unplayed instead of settling it, so the next page
  // sends the same key and the count of settlements stays at 2.
  const [key, again] = bodies('/game/play/start').slice(-2)
  expect([again, bodies('/game/play/finish').length]).toEqual([key, 2])

  platform.api({ [START]: fail(40001, '今日次数已达上限') })
  const refused = await openModel(() => useGameRound('example'))
  const refusal = refused.model.start()
  refused.page.unmount()
  await refusal
  expect(platform.calls('showModal')).toEqual([])
})

it('lets a game be played that does not wait for the server, and pays nothing for a round that it refused', async () => {
  let answer: (given: unknown) => void = () => {}
  platform.api({ [START]: () => new Promise((resolve) => (answer = resolve)), [FINISH]: { reward_points: 4 } })
  const { model: round } = await openModel(() => useGameRound('parking_jam', { playsAnyway: true }))
  await round.start()
  expect(round.phase.value).toBe('playing')
  const late = round.settle('win', { score: 300 })
  await flushPromises()
  // The settlement waits for the start that is still open, because without a session id there is
  // nothing to settle.
  expect([bodies('/game/play/finish'), round.reward.value.rewardState]).toEqual([[], 'sending'])
  answer(OPENED)
  await late
  expect(round.reward.value).toEqual({ reward: 4, rewardState: 'credited' })

  platform.api({ [START]: fail(40001, '今日次数已达上限') })
  await round.start()
  await round.settle('win', { score: 300 })
  // The rule of the round before would foretell 5 for 300 points. Without a session, `settle`
  // answers with a sum of 0 itself, which replaces that, and no request is sent.
  expect(round.reward.value).toEqual({ reward: 0, rewardState: 'credited' })
  expect([bodies('/game/play/finish').length, platform.calls('showModal')]).toEqual([1, []])
})

it.each<[string | undefined, string, string?]>([
  ['等级不足，Lv.3 可玩', '去升级', '/pages/user/growth'],
  ['今日次数已达上限', '明日再来'],
  ['金蛋不足', '去赚金蛋', '/pages/tab-task/index'],
  ['开一局需要 20 金蛋', '去赚金蛋', '/pages/tab-task/index'],
  ['金蛋账户已冻结，请联系客服', '知道了'],
  ['Something else', '知道了'],
  [undefined, '知道了'],
])('explains %s and offers "%s"', async (message, button, page) => {
  // So the request client tells a refusal that the member has seen for a moment.
  expect(handleGameStartError(message && { success: false, message, error: null, timestamp: 1 })).toBe(false)
  // A silent error must not open a second dialog; the list below allows just one.
  handleGameStartError({ message: 'SILENT_401', silent: true })
  await flushPromises()
  expect(platform.calls('showModal')).toMatchObject([
    { title: '暂无法开始', content: message ?? '暂时无法开始游戏，请稍后再试', confirmText: button, showCancel: false },
  ])
  // Tab pages can't be opened with `navigateTo`, so the targets of both calls are gathered before
  // they are compared.
  expect([...platform.calls('navigateTo'), ...platform.calls('switchTab')].map(({ url }) => url)).toEqual(page ? [page] : [])
})

it('names the device once and for all', () => {
  vi.mocked(uni.getDeviceInfo).mockReturnValue({ platform: 'abc' } as never)
  expect(getGameDeviceId()).toBe('mp-22ci')
  // The device now reports something else, but the name given first has to stay.
  vi.mocked(uni.getDeviceInfo).mockReturnValue({ platform: 'other' } as never)
  expect(getGameDeviceId()).toBe('mp-22ci')
})

it('counts true seconds, rests while hidden where asked to, and ends once', async () => {
  const onEnd = vi.fn()
  const { page, model: made } = await openModel(() => ({ resting: useGameClock({ onEnd, restsWhenHidden: true }), going: useGameClock() }))
  made.resting.start(10)
  made.going.start()
  await vi.advanceTimersByTimeAsync(4000)
  expect([made.resting.secondsLeft.value, made.resting.elapsed.value]).toEqual([6, 4])

  await callHook(page, 'hide')
  // A phone that sleeps runs no timers.
  vi.setSystemTime(Date.now() + 60_000)
  await callHook(page, 'show')
  expect([made.resting.secondsLeft.value, made.going.elapsed.value]).toEqual([6, 64])

  made.resting.pause()
  await vi.advanceTimersByTimeAsync(5000)
  made.resting.resume()
  // 4 seconds before the pause and 5.9 after it make 9.9 of 10, so the end has not come yet; the 5
  // paused seconds don't count.
  await vi.advanceTimersByTimeAsync(5900)
  expect(onEnd).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(60_000)
  expect([onEnd.mock.calls.length, made.resting.secondsLeft.value]).toEqual([1, 0])
  expect(clockText(75)).toBe('01:15')
})

it('keeps a round without an answer on the device, and sends it once for the member who played it', async () => {
  saveSession('token', { id: 5 })
  platform.api({ [START]: OPENED, [FINISH]: fail(500, '', 500) })
  const session = useGameSession()
  await session.startSession('example')
  await expect(session.finishSession({ score: 900 })).rejects.toThrow()
  const [round] = bodies('/game/play/finish')

  platform.api({ [FINISH]: { reward_points: 18 } })
  saveSession('other', { id: 6 })
  await sendUnsentRounds()
  // Another member is signed in, so the kept round stays where it is and the count remains at the
  // one lost try.
  expect(bodies('/game/play/finish')).toHaveLength(1)
  saveSession('token', { id: 5 })
  // Two calls at once and a third afterwards add a single request, with the same body as the lost
  // one.
  await Promise.all([sendUnsentRounds(), sendUnsentRounds()])
  await sendUnsentRounds()
  expect(bodies('/game/play/finish')).toEqual([round, round])
  expect(platform.calls('showToast').map(({ title }) => title)).toContain('之前玩的也到账了：18 金蛋')
})

it('keeps no round that the server refuses, and sends those that come after it', async () => {
  platform.api({ [FINISH]: fail(500, '', 500) })
  for (const session_id of [51, 52]) await sendRound({ session_id, score: 100, duration_seconds: 60, event_count: 9 }).catch(() => {})
  platform.api({ [FINISH]: fail(40004, '这一局已经过期') })
  await sendUnsentRounds()
  await sendUnsentRounds()
  // Two lost tries, then one refusal for each round. The first refusal does not stop the second
  // round from being sent, and the last call finds nothing left.
  expect(bodies('/game/play/finish')).toHaveLength(4)
})

it('sends each kept round once, whoever else begins to send them meanwhile', async () => {
  platform.api({ [FINISH]: fail(500, '', 500) })
  for (const session_id of [41, 42, 43]) await sendRound({ session_id, score: 100, duration_seconds: 60, event_count: 9 }).catch(() => {})
  platform.api({ [FINISH]: { reward_points: 2 } })
  await Promise.all([sendUnsentRounds(), sendUnsentRounds()])
  // The first three requests are the lost tries. Sorted, because what matters is that no round is
  // missing or sent twice, not their order.
  expect(
    bodies('/game/play/finish')
      .slice(3)
      .map(({ session_id }) => session_id)
      .sort(),
  ).toEqual([41, 42, 43])
})

it('lays out a new round before anybody sees it begin', async () => {
  platform.api({ [START]: OPENED, [FINISH]: {} })
  const seen: unknown[] = []
  const { model: round } = await openModel(() => {
    let board = ''
    const round = useGameRound('example', { onBegin: () => (board = 'new') })
    watch(round.phase, (phase) => {
      seen.push([phase, board])
      if (phase === 'over') board = 'finished'
    })
    return round
  })
  // It takes two rounds: only the second starts with a board left as 'finished', which `onBegin`
  // must have replaced before the watcher sees 'playing'.
  for (let rounds = 0; rounds < 2; rounds++) {
    await round.start()
    await round.settle('win', { score: 1 })
  }
  expect(seen).toEqual(
    [0, 1].flatMap(() => [
      ['playing', 'new'],
      ['over', 'new'],
    ]),
  )
})
