import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useMazeEscape } from './useMazeEscape'

serveRounds()

async function begin() {
  const { model: game } = await openModel(useMazeEscape)
  await game.play()
  return { game, way: game.state.value.maze.way }
}

it('is won by a finger drawn along the way, and gives the key back with an undo', async () => {
  const { game, way } = await begin()
  const { key } = game.state.value.maze
  way.slice(1, way.indexOf(key) + 1).forEach(game.tap)
  expect(game.state.value.walk.hasKey).toBe(true)
  game.undo()
  expect(game.state.value.walk).toMatchObject({ hasKey: false, steps: way.indexOf(key) - 1 })
  game.showHint()
  expect(game.hint.value).toContain(key)
  way.slice(way.indexOf(key) - 1).forEach(game.slide)
  await flushPromises()
  expect(settled()).toMatchObject([
    { result: 'win', reason: 'completed', steps: way.length - 1, blocked_attempts: 0, hints_used: 1, undos_used: 1, door_opened: true },
  ])
})

it('is lost with the last step, unless that leads out', async () => {
  const { game, way } = await begin()
  const { limit } = game.state.value.maze
  for (let step = 0; step < limit; step++) game.tap(way[1 - (step % 2)]!)
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'lose', reason: 'step_limit', steps: limit }])
})
