import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useGreedyDuck } from './useGreedyDuck'

serveRounds()

it('keeps the best score of each map at each pace', async () => {
  platform.storage.set('greedy_duck_best::canyon::cozy', 'x')
  const { model: game } = await openModel(useGreedyDuck)
  const play = await seat(game)
  for (const score of [120, 80]) {
    await game.play()
    Object.assign(game.state, { score, food: undefined })
    play(3)
    // Nobody has swiped yet.
    expect([game.state.elapsed_ms, game.phase.value]).toEqual([0, 'playing'])
    game.keys.hold(0, ['left'])
    game.keys.hold(0, ['right'])
    play(3)
    game.keys.hold(0, [])
  }
  await flushPromises()
  expect(settled()).toMatchObject(
    [120, 80].map((score) => ({ result: 'lose', end_reason: 'wall', score, map: 'plaza', difficulty: 'cozy' })),
  )
  expect([game.best.value, platform.storage.get('greedy_duck_best::plaza::cozy')]).toEqual([120, 120])
  game.mapId.value = 'canyon'
  await nextTick()
  expect([game.best.value, game.state.map.id]).toEqual([0, 'canyon'])
})

it('turns once a swipe, and settles each round that is given up by its own word', async () => {
  const { page, model: game } = await openModel(useGreedyDuck, { map: 'gateway', difficulty: 'blitz' })
  await seat(game)
  await game.play()
  const swipe = (...points: [x: number, y: number][]) => {
    game.touch.start!({ x: 100, y: 100 }, 0)
    for (const [x, y] of points) game.touch.move!({ x, y }, 0)
  }
  swipe([110, 110], [88, 112])
  expect(game.state.pending_direction).toBe('right')
  swipe([100, 80], [160, 200])
  expect(game.state.pending_direction).toBe('up')
  swipe([116, 116])
  expect(game.state.pending_direction).toBe('down')
  // The other thumb swipes while this one still rests on the screen.
  game.touch.start!({ x: 300, y: 100 }, 1)
  game.touch.move!({ x: 117, y: 116 }, 0)
  game.touch.move!({ x: 301, y: 70 }, 1)
  expect([game.fingers, game.state.pending_direction]).toEqual([2, 'up'])
  await game.play()
  // Only a duck that waits can turn about.
  for (const x of [60, 140]) swipe([x, 100])
  expect([game.state.snake[0], game.state.pending_direction]).toEqual([{ x: 5, y: 7 }, 'left'])
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject(['restart', 'cancelled'].map((result) => ({ result, map: 'gateway', difficulty: 'blitz' })))
})
