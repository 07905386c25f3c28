import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useSlots } from './useSlots'
import './texts'

const prize = { type: 'jackpot', text: '三连大奖', points: 250 }
const spins = () => platform.requests.filter(({ path }) => path.endsWith('/spin'))

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', { id: 1 })
  platform.api({
    'GET /game/stats': { chances: 2, score: 30, highest_score: 100 },
    'POST /game/slot-machine/spin': { symbols: ['💰', '👑', '💜'].map((above) => [above, '👑', above]), prize, chances: 1 },
  })
})

it('stops once, on the line that was paid, and spins again only then', async () => {
  const { model: slots } = await openModel(useSlots)
  await flushPromises()
  slots.choose(50)
  void slots.spin()
  await vi.advanceTimersByTimeAsync(2900)
  expect([slots.turning.value, slots.line.value.slice(0, 2)]).toEqual([
    [false, false, true],
    [7, 7],
  ])
  slots.choose(10)
  void slots.spin()
  await vi.advanceTimersByTimeAsync(1200)
  expect(spins().map(({ data }) => (data as { bet: number }).bet)).toEqual([50])
  expect([slots.line.value, slots.points.value, slots.best.value, slots.chances.value]).toEqual([[7, 7, 7], 280, 280, 1])
  expect(slots.isTold.value).toBe(true)
})

it('counts a win once, also for whoever looks away while the reels turn', async () => {
  const { page, model: slots } = await openModel(useSlots)
  await flushPromises()
  void slots.spin()
  await vi.advanceTimersByTimeAsync(1000)
  platform.api({ 'GET /game/stats': { chances: 1, score: 280, highest_score: 280 } })
  await callHook(page, 'hide')
  await callHook(page, 'show')
  await vi.advanceTimersByTimeAsync(4000)
  expect([slots.points.value, slots.best.value, slots.chances.value]).toEqual([280, 280, 1])
})

it('gives a failed spin back, and asks for the same one again', async () => {
  platform.api({ 'POST /game/slot-machine/spin': fail(500, '') })
  const { page, model: slots } = await openModel(useSlots)
  await flushPromises()
  for (let i = 0; i < 2; i++) {
    void slots.spin()
    await vi.advanceTimersByTimeAsync(4200)
  }
  expect([slots.chances.value, slots.turning.value]).toEqual([2, [false, false, false]])
  const keys = spins().map(({ data }) => (data as { idempotency_key: string }).idempotency_key)
  expect([keys.length, new Set(keys).size]).toEqual([2, 1])

  // It was the last of the day: what it brought can still be seen.
  platform.api({ 'GET /game/stats': { chances: 0 } })
  await callHook(page, 'show')
  expect(slots.chances.value).toBe(1)

  // Another phone has used up the day.
  platform.api({ 'GET /game/stats': { chances: 0 }, 'POST /game/slot-machine/spin': fail(400, '明天再来') })
  void slots.spin()
  await vi.advanceTimersByTimeAsync(100)
  expect([slots.chances.value, slots.result.value?.words]).toEqual([0, '明天再来'])
})
