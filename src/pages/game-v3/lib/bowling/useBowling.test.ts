import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useBowling } from './useBowling'

serveRounds()

it('rests with the first way back, and the ball with it, and settles what is left with the second', async () => {
  const { page, model: game } = await openModel(useBowling)
  await game.play()
  game.throwBall()
  game.throwBall()
  vi.advanceTimersByTime(100)
  expect(game.leave()).toBe(false)
  const { z } = game.ball.value
  vi.advanceTimersByTime(3000)
  expect([game.phase.value, game.ball.value.z]).toEqual(['paused', z])
  game.resume()
  vi.advanceTimersByTime(3000)
  expect(game.state.value.rolls.flat()).toHaveLength(1)
  expect([game.ball.value, game.canThrow.value]).toEqual([{ x: 0, z: 0 }, true])
  game.leave()
  expect(game.leave()).toBe(true)
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'cancelled', reason: 'exit', event_count: 1 }])
})

it('lets the sliders be set for the next ball while one rolls', async () => {
  const { model: game } = await openModel(useBowling)
  await game.play()
  game.throwBall()
  game.setAim(42)
  game.setPower(97)
  vi.advanceTimersByTime(3000)
  expect([game.canThrow.value, game.aim.value, game.power.value]).toEqual([true, 42, 97])
})

it('plays to the last frame, which always counts as won', async () => {
  const { model: game } = await openModel(useBowling)
  await game.play()
  game.setPower(90)
  for (let i = 0; i < 10 && game.phase.value === 'playing'; i++) {
    game.throwBall()
    vi.advanceTimersByTime(3000)
  }
  await flushPromises()
  expect(game.phase.value).toBe('over')
  expect(settled()).toMatchObject([{ result: 'win', reason: 'complete', frames_completed: 5, score: game.result.value!.score }])
})

it('counts to the end also for whoever goes while the last ball still rolls', async () => {
  const { model: game } = await openModel(useBowling)
  await game.play()
  // Two balls beside the pins for each of five frames.
  game.setAim(70)
  for (let ball = 1; ball < 10; ball++) {
    game.throwBall()
    vi.advanceTimersByTime(3000)
  }
  game.throwBall()
  expect([game.phase.value, game.leave(), game.leave()]).toEqual(['playing', false, true])
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'win', reason: 'complete', frames_completed: 5, event_count: 10 }])
})
