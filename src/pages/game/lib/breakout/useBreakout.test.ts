import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useBreakout } from './useBreakout'

serveRounds()

it('settles each wall for itself, and takes lives and the sum along', async () => {
  const { model: game } = await openModel(useBreakout)
  const play = await seat(game)
  await game.play()
  for (const score of [1200, 300]) {
    Object.assign(game.state, { score, broken: score / 30, lives: 2 })
    game.state.bricks.forEach((brick) => (brick.isAlive = false))
    play(0.1)
    await flushPromises()
    expect(game.phase.value).toBe('over')
    if (score === 1200) await game.next()
  }
  expect(settled()).toMatchObject([
    { score: 1200, event_count: 40, level: 1 },
    { score: 300, event_count: 10, level: 2, total: 1500, lives: 2 },
  ])
  // Once more: the same level, from nothing.
  await game.play()
  expect(game.state).toMatchObject({ level: 2, lives: 3, score: 0, earlier: 0 })
})

it('moves the paddle as far as the finger goes', async () => {
  const { model: game } = await openModel(useBreakout)
  await seat(game)
  await game.play()
  game.touch.start!({ x: 300, y: 500 }, 0)
  game.touch.move!({ x: 270, y: 500 }, 0)
  const [scale] = [(375 - 12) / 640]
  expect(game.state.paddle).toBeCloseTo(260 - 30 / scale)
})
