import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { logger } from '@/utils/log'
import { useFruitNinja } from './useFruitNinja'

serveRounds()

it('settles the fruit of this round alone', async () => {
  const { model: game } = await openModel(useFruitNinja)
  const play = await seat(game)
  for (const count of [2, 1]) {
    await game.play()
    play(0.1)
    game.state.fruits = [100, 200].slice(0, count).map((x) => ({ x, y: 300, vx: 0, vy: 0, radius: 22, kind: 0 }))
    game.touch.start!({ x: 60, y: 300 }, 0)
    game.touch.move!({ x: 240, y: 300 }, 0)
    game.touch.end!({ x: 240, y: 300 }, 0)
    expect(game.state.combo).toBe(0)
    game.state.secondsLeft = 0.01
    play(0.1)
    await flushPromises()
  }
  expect(settled()).toMatchObject([
    { result: 'win', score: 35, event_count: 2, duration_seconds: 60 },
    { result: 'win', score: 15, event_count: 1 },
  ])
})

it('cuts with the newer of two thumbs, and goes on with the other, never between them', async () => {
  const { model: game } = await openModel(useFruitNinja)
  const play = await seat(game)
  await game.play()
  play(0.1)
  const fruitsLeft = () => game.state.fruits.map(({ x }) => x)
  game.state.fruits = [60, 180, 300].map((x) => ({ x, y: 300, vx: 0, vy: 0, radius: 22, kind: 0 }))
  const { start, move, end } = game.touch
  start({ x: 20, y: 500 }, 1)
  start({ x: 300, y: 250 }, 2)
  move({ x: 20, y: 501 }, 1)
  move({ x: 300, y: 350 }, 2)
  expect(fruitsLeft()).toEqual([60, 180])
  end({ x: 300, y: 350 }, 2)
  move({ x: 60, y: 350 }, 1)
  move({ x: 60, y: 250 }, 1)
  expect(fruitsLeft()).toEqual([180])
})

it('goes on after one mistake of the program, and ends with the third in a row', async () => {
  const { model: game } = await openModel(useFruitNinja)
  const play = await seat(game)
  vi.spyOn(logger, 'error').mockImplementation(() => {})
  await game.play()
  const { fruits } = game.state
  game.state.fruits = undefined as never
  play(1 / 60)
  game.state.fruits = fruits
  play(0.1)
  expect([game.phase.value, game.notice.value?.key]).toEqual(['playing', 'fruitNinjaPage.recovering'])
  game.state.fruits = undefined as never
  play(0.1)
  expect([game.phase.value, game.hasWon.value]).toEqual(['over', false])
})
