import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { findTidySolutionCell } from './rules'
import { useTidyMaster } from './useTidyMaster'
import './texts'

async function open() {
  const { page, model: game } = await openModel(useTidyMaster)
  const solve = (count = Infinity) =>
    game.state.value.tray.slice(0, count).forEach((id) => {
      const { r, c } = findTidySolutionCell(game.state.value, id)!
      game.place(id, r, c)
    })
  return { page, game, solve }
}

beforeEach(() => {
  saveSession('token', {})
  platform.api({ 'POST /game/play/start': { session_id: 41 }, 'POST /game/play/finish': { reward_points: 8 } })
})
afterEach(() => void vi.useRealTimers())

it('keeps the best result of a level, and goes on with the first that was never cleared', async () => {
  const { page, game, solve } = await open()
  solve()
  expect(game.state.value.placed).toEqual([])
  await game.play()
  solve(6)
  game.place(game.state.value.tray[0]!, -1, 0)
  solve()
  await flushPromises()
  const { score } = game.result.value!
  expect(settled()[0]).toMatchObject({
    score,
    result: 'win',
    reason: 'cleared',
    scene: 'luggage',
    level_no: 1,
    items_placed: 7,
    wrong_count: 1,
    event_count: 8,
  })
  expect(game.best.value).toEqual({ score, stars: 2 })

  platform.api({ 'POST /game/play/start': fail(40001, '今日次数已达上限') })
  await game.next()
  expect([game.phase.value, game.state.value.cleared, game.levelIndex.value]).toEqual(['over', true, 0])
  page.unmount()
  expect((await open()).game.levelIndex.value).toBe(1)
})

it('takes a hint and a step for a place that is free, and nothing for one that is taken', async () => {
  const { game } = await open()
  await game.play()
  const [first = '', second = ''] = game.state.value.tray
  const cell = findTidySolutionCell(game.state.value, first)!
  game.showHint()
  game.showHint()
  game.pick(first)
  expect([game.hints.value, game.state.value.stepsLeft, game.selected.value]).toEqual([2, 10, first])
  game.place(first, -1, 0)
  expect(game.hinted.value).toHaveLength(2)
  // Another thing is put where the first one should go.
  const reach = [0, -1].flatMap((down) => [0, -1].map((right) => [cell.r + down, cell.c + right] as const))
  for (const [r, c] of reach) if (game.state.value.tray.includes(second)) game.place(second, r, c)
  const { stepsLeft } = game.state.value
  game.showHint()
  expect([game.notice.value?.key, game.hints.value, game.state.value.stepsLeft]).toEqual(['tidyMasterPage.stripHintTaken', 2, stepsLeft])
})

it('is lost when the time is up, and settles each round that is given up once', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  const { page, game, solve } = await open()
  await game.play()
  solve(1)
  vi.advanceTimersByTime(106_000)
  expect([game.phase.value, game.best.value]).toEqual(['over', undefined])
  vi.useRealTimers()
  await game.play()
  solve(2)
  await game.play()
  page.unmount()
  await vi.waitFor(() => expect(settled()).toHaveLength(3))
  expect(settled()).toMatchObject([
    { result: 'lose', reason: 'timeout', score: 50, duration_seconds: 105 },
    { result: 'restart', reason: 'restart', score: 108 },
    { result: 'cancelled', reason: 'unload', score: 0 },
  ])
})
