import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { settled } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { findPair } from '@/game-kit/rules/link'
import { newRoom } from '@/components/game/board-room'
import { useLinkGame } from './useLinkGame'

const open = () => openModel(() => useLinkGame(newRoom()))

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', {})
  const reward_rule = { mode: 'score', points_per_100_score: 3 }
  platform.api({
    'POST /game/play/start': { session_id: 41, reward_rule },
    // It answers late, so that the card shows what is to be expected.
    'POST /game/play/finish': () => new Promise((resolve) => setTimeout(resolve, 1000, { reward_points: 7 })),
  })
})
afterEach(() => void vi.useRealTimers())

it('settles a cleared table with the time it took, and expects eggs by the difficulty', async () => {
  const { page, model: link } = await open()
  await link.play()
  await vi.advanceTimersByTimeAsync(50_000)
  await callHook(page, 'hide')
  await vi.advanceTimersByTimeAsync(30_000)
  await callHook(page, 'show')
  await vi.advanceTimersByTimeAsync(63_000)
  expect(link.timeLeft.value).toBe(37)
  for (let pair = findPair(link.game.value!.board); pair; pair = findPair(link.game.value!.board)) pair.forEach(link.tap)
  await flushPromises()
  expect(link.phase.value).toBe('over')
  expect(settled()).toMatchObject([{ duration_seconds: 113, event_count: 18, score: 945, result: 'win' }])
  expect(link.reward.value).toEqual({ reward: Math.floor(27 * 1.2), rewardState: 'sending' })
  await vi.advanceTimersByTimeAsync(1000)
  expect(link.reward.value).toEqual({ reward: 7, rewardState: 'credited' })
})

it('ends a second after 00:00, and gives the next round its full time and tools', async () => {
  const { model: link } = await open()
  link.levelId.value = 'easy'
  await link.play()
  link.hint()
  const { lit } = link.table.value
  // Whoever follows the hint taps the lit tile first.
  link.tap(lit[0]!)
  expect([lit.length, link.table.value.lit]).toEqual([1, lit])
  link.tap(lit[0]!)
  expect(link.table.value.lit).toEqual([])
  link.shuffle()
  await vi.advanceTimersByTimeAsync(180_000)
  expect([link.timeLeft.value, link.phase.value]).toEqual([0, 'playing'])
  await vi.advanceTimersByTimeAsync(1000)
  expect(link.phase.value).toBe('over')
  expect(settled()).toMatchObject([{ duration_seconds: 180, result: 'lose' }])
  link.tap({ row: 0, col: 0 })
  expect(link.game.value!.selected).toBeUndefined()

  void link.play()
  await vi.advanceTimersByTimeAsync(2000)
  expect(link.game.value).toMatchObject({ hints: 4, shuffles: 4, score: 0 })
  expect(link.timeLeft.value).toBeGreaterThan(177)
})
