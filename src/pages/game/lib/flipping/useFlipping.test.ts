import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useFlipping } from './useFlipping'

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', {})
  platform.api({ 'POST /game/play/start': { session_id: 41 }, 'POST /game/play/finish': { reward_points: 7 } })
})
afterEach(() => void vi.useRealTimers())

async function open() {
  const { page, model: flipping } = await openModel(useFlipping)
  const turnPair = () => {
    const [first, ...others] = flipping.game.value.cards.filter(({ flipped }) => !flipped)
    const twin = others.find(({ code, joker }) => code === first!.code && joker === first!.joker)!
    flipping.tap(first!.id)
    flipping.tap(twin.id)
  }
  return { page, flipping, turnPair }
}

it('is won by whoever goes while the last pair is still seen', async () => {
  const { page, flipping, turnPair } = await open()
  await flipping.play()
  for (let pairs = flipping.game.value.cards.length / 2; pairs > 0; pairs--) {
    turnPair()
    if (pairs > 1) await vi.advanceTimersByTimeAsync(500)
  }
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'win', event_count: 12 }])
})

it('keeps a pair of the last deal out of the next one, and settles only what was won', async () => {
  const { page, flipping, turnPair } = await open()

  await flipping.play()
  flipping.hint()
  turnPair()
  await vi.advanceTimersByTimeAsync(200)
  await flipping.play()
  await vi.advanceTimersByTimeAsync(2000)
  expect(flipping.game.value).toMatchObject({ found: 0, score: 0, open: [], hints: 3 })
  expect(flipping.game.value.cards.some(({ flipped }) => flipped)).toBe(false)

  while (flipping.phase.value === 'playing') {
    turnPair()
    await vi.advanceTimersByTimeAsync(500)
  }
  await flushPromises()
  expect(settled()).toMatchObject([{ score: 600 + 2 * 295 + 180, duration_seconds: 5, event_count: 12, result: 'win' }])
  await flipping.next()
  page.unmount()
  await flushPromises()
  expect([flipping.levelId.value, settled().length]).toEqual(['medium', 1])
})
