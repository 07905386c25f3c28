import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { useParkingJam } from './useParkingJam'

const open = () => openModel(useParkingJam)

serveRounds()

it('moves a car all the way by a drag and one cell by an arrow, and takes a move back with the time since', async () => {
  const { model: game } = await open()
  await game.play()
  const before = game.state.value
  game.move('target', 'right', true)
  expect([game.notice.value, game.moves.value]).toEqual([{ key: 'parkingJamPage.blocked', refused: 'target' }, 0])
  await vi.advanceTimersByTimeAsync(10_000)
  game.move('a1', 'down', true)
  expect([game.state.value.vehicles[1]!.y, game.moves.value]).toEqual([3, 1])
  await vi.advanceTimersByTimeAsync(30_000)
  game.undo()
  expect([game.state.value, game.moves.value, game.secondsLeft.value, game.aids.undos]).toEqual([before, 0, 110, 7])
  game.move('a1', 'down')
  expect([game.state.value.vehicles[1]!.y, game.moves.value]).toEqual([1, 1])

  await vi.advanceTimersByTimeAsync(110_000)
  game.move('a1', 'down')
  await flushPromises()
  expect(game.moves.value).toBe(1)
  expect(settled()).toMatchObject([{ result: 'lose', reason: 'timeout', score: Math.floor((600 - 50) / 4), move_count: 1, undos_used: 1 }])
})

it('wins by following its hints, goes on to the next level, and settles each round once', async () => {
  const { page, model: game } = await open()
  await game.play()
  while (game.phase.value === 'playing') {
    game.showHint()
    game.showHint()
    const { vehicleId, direction, steps } = game.hint.value!
    game.move(vehicleId, direction, steps > 1)
  }
  await flushPromises()
  expect([game.result.value, game.reward.value]).toEqual([
    { score: 600 + 360 - 160, stars: 3 },
    { reward: 1, rewardState: 'credited' },
  ])
  await game.next()
  expect(game.level.value.id).toBe('easy-02')
  await game.play()
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([
    { session_id: 1, result: 'win', reason: 'win', level_id: 'easy-01' },
    { session_id: 2, result: 'restart', reason: 'restart', level_id: 'easy-02' },
    { session_id: 3, result: 'restart' },
  ])
})

it('is played without the server, and then settles nothing', async () => {
  platform.api({ 'POST /game/play/start': fail(40001, '今日次数已达上限') })
  const { model: game } = await open()
  await game.play()
  game.move('a1', 'down', true)
  game.move('target', 'right', true)
  await flushPromises()
  expect([game.phase.value, game.reward.value, settled()]).toEqual(['over', { reward: 0, rewardState: 'credited' }, []])
})

it('says at the start when a round earns nothing, and lets it be played', async () => {
  platform.api({ 'POST /game/play/start': fail(40001, '今日次数已达上限') })
  const { model: game } = await open()
  await game.play()
  await flushPromises()
  expect([game.phase.value, game.notice.value?.key]).toEqual(['playing', 'parkingJamPage.noEggs'])
})
