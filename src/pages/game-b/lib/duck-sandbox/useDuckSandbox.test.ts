/*
 * Plays the sandbox through its model, with strokes sent in as touches and time moved by hand,
 * then reads what was settled. The same stroke first paints and then erases, and two rounds end in
 * different ways to show that each is reported once.
 */
import { expect, it, vi } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { boxIn } from './draw'
import { useDuckSandbox } from './useDuckSandbox'

serveRounds()

it('paints and wipes along the way of a finger, and settles a round once, however it ends', async () => {
  const { model: game } = await openModel(useDuckSandbox)
  const play = await seat(game)
  await game.play()
  const size = { W: 375, H: 768 }
  // `stroke` measures against the same box that the drawing uses, so its points land on cells.
  const { x, y, wide, high } = boxIn(size, false)
  /** A stroke across the lowest rows. */
  function stroke() {
    game.touch.start({ x, y: y + high - 1 }, 0)
    game.touch.move({ x: x + wide - 1, y: y + high - 1 }, 0)
    game.touch.end({ x, y }, 0)
    game.touch.move({ x, y }, 0)
    play(0.2)
    return game.seen.value.cells
  }
  game.pick(12)
  expect(stroke()).toBeGreaterThan(150)
  game.toggleEraser()
  expect(stroke()).toBe(0)
  expect(game.seen.value).toMatchObject({ score: 50, kinds: 1 })

  // Playing again while a round runs settles that one as a restart; 61 seconds then carry the
  // second past its limit of 60.
  await game.play()
  play(61)
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toMatchObject([
    { exit_reason: 'restart', material_kinds: 1 },
    { exit_reason: 'timeout', result: 'draw', duration_seconds: 60 },
  ])
  // The round is already over, so finishing it must not add a third report.
  game.finish()
  expect(settled()).toHaveLength(2)
})
