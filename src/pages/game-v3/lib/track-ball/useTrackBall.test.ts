import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useTrackBall } from './useTrackBall'

serveRounds()

it('aims where a finger drags, shoots when it lets go, and keeps the marble when the phone takes the touch away', async () => {
  const { model: game, page } = await openModel(useTrackBall)
  const play = await seat(game)
  await game.play()
  game.touch.start({ x: 10, y: 300 }, 0)
  game.touch.cancel!({ x: 10, y: 300 }, 0)
  expect(game.state.round.shots).toBe(0)
  game.touch.start({ x: 10, y: 300 }, 0)
  game.touch.move({ x: 300, y: 200 }, 0)
  game.touch.end({ x: 300, y: 200 }, 0)
  expect(game.state.round.shot!.vx).toBeGreaterThan(0)
  play(1)
  expect(game.state.round).toMatchObject({ shot: undefined, shots: 1, combo: 0 })
  game.showHint()
  game.showHint()
  expect(game.seen.value.hintsLeft).toBe(4)
  play(3)
  expect(game.state.hint).toBeUndefined()

  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'cancelled', shots: 1, target_goal: 40 }])
})
