import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { LUCK_REFUSED } from '@/api/codes/luck'
import { saveSession } from '@/utils/auth'
import { SLOT_MATCH_PROGRESS_KEY } from './progress'
import { useSlotMatch } from './useSlotMatch'

const open = () => openModel(useSlotMatch)
/** Whoever takes the tiles in their order wins. */
const clear = (match: ReturnType<typeof useSlotMatch>) => match.state.value.tiles.forEach(({ id }) => match.tap(id))

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', {})
  platform.api({ 'POST /game/play/start': { session_id: 41 }, 'POST /game/play/finish': { reward_points: 7 } })
})
afterEach(() => void vi.useRealTimers())

it('opens the next level with a win, and takes no more taps on the finished table', async () => {
  const { model: match } = await open()
  await match.play()
  await vi.advanceTimersByTimeAsync(30_000)
  clear(match)
  await flushPromises()
  // Five threes give 100, the win 100 and level 1 gives 10. With 120 of 150 seconds left, 300 ×
  // 0.8 adds 240.
  expect(match.score.value).toBe(100 + 100 + 10 + 240)
  expect(settled()).toMatchObject([{ result: 'win', score: 450, level_id: 1, event_count: 15, triples_cleared: 5, time_left: 120 }])
  expect(JSON.parse(String(platform.storage.get(SLOT_MATCH_PROGRESS_KEY)))).toEqual({ max_level: 2, best: { 1: 450 } })
  match.use('undo')
  expect([match.phase.value, match.state.value.status]).toEqual(['over', 'win'])

  // When the start is refused, the won table has to stay as it was, still on level 1.
  platform.api({ 'POST /game/play/start': fail(LUCK_REFUSED.dayOver, '今天的次数用完了，明天再来') })
  await match.next()
  expect([match.phase.value, match.level.value, match.state.value.status]).toEqual(['over', 1, 'win'])
  platform.api({ 'POST /game/play/start': { session_id: 42 } })
  await match.next()
  expect([match.phase.value, match.level.value, match.score.value]).toEqual(['playing', 2, 0])
})

// The three taps clear one set, hence 20 points. A timeout is sent as 'lose', and progress is
// written for wins alone.
it('loses when the time is up, and keeps nothing', async () => {
  const { model: match } = await open()
  await match.play()
  match.state.value.tiles.slice(0, 3).forEach(({ id }) => match.tap(id))
  await vi.advanceTimersByTimeAsync(150_000)
  expect([match.state.value.status, match.phase.value]).toEqual(['timeout', 'over'])
  expect(settled()).toMatchObject([{ result: 'lose', score: 20, duration_seconds: 150, time_left: 0 }])
  expect(platform.storage.has(SLOT_MATCH_PROGRESS_KEY)).toBe(false)
})

it('settles each round that is given up once, without a score', async () => {
  platform.storage.set(SLOT_MATCH_PROGRESS_KEY, JSON.stringify({ max_level: 5 }))
  const { page, model: match } = await open()
  expect([match.level.value, match.isBefore.value]).toEqual([5, true])
  await match.play()
  match.tap(match.state.value.tiles[0]!.id)
  match.pause()
  // Level 6 is still locked, so the call is ignored and the paused round goes on.
  match.chooseLevel(6)
  expect(match.phase.value).toBe('paused')
  match.chooseLevel(3)
  await flushPromises()
  expect([match.isBefore.value, match.level.value, settled().length]).toEqual([true, 3, 1])
  await match.play()
  // Starting again settles the round that is running, which makes the second report.
  await match.play()
  expect([match.isBefore.value, settled().length]).toEqual([false, 2])
  // Leaving the page settles the third.
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject(Array(3).fill({ result: 'restart', score: 0 }))
})
