import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useBreakout } from './useBreakout'

serveRounds()

it('settles each wall with the points and bricks of those before it', async () => {
  const { model: game } = await openModel(useBreakout)
  const play = await seat(game)
  await game.play()
  Object.assign(game.state, { score: 1200, broken: 40, lives: 2 })
  game.state.bricks.forEach((brick) => (brick.isAlive = false))
  play(0.1)
  await flushPromises()
  expect(game.phase.value).toBe('over')
  await game.next()
  game.state.bricks.forEach((brick, i) => (brick.isAlive = i > 9))
  Object.assign(game.state, { score: 1700, broken: 50, lives: 1, ball: { x: 0, y: 700, dx: 0, dy: 4 } })
  play(0.1)
  await flushPromises()
  expect(settled()).toMatchObject([
    { result: 'win', score: 1200, event_count: 40, level: 1, lives: 2 },
    { result: 'lose', score: 1700, event_count: 50, level: 2, bricks_left: 30 },
  ])
  // Once more: the same level, from nothing.
  await game.play()
  expect(game.state).toMatchObject({ level: 2, lives: 3, score: 0, broken: 0 })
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
