import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useCurling } from './useCurling'

serveRounds()

it('answers each throw by one of the rival, and shows the last stones before the match is settled', async () => {
  const { model: game } = await openModel(useCurling)
  const play = await seat(game)
  await game.play()
  const { match } = game.state
  for (let i = 1; i <= 6; i++) {
    game.touch.start!({ x: 187, y: 600 }, 0)
    game.touch.move!({ x: 187, y: 575 }, 0)
    game.touch.end!({ x: 187, y: 575 }, 0)
    game.touch.start!({ x: 187, y: 600 }, 0)
    // The second finger came while a stone slides.
    game.touch.end!({ x: 187, y: 400 }, 0)
    expect(match.throwsTotal).toBe(2 * i - 1)
    if (i < 6) play(11)
  }
  while (match.status === 'playing') play(0.5)
  expect(game.phase.value).toBe('playing')
  play(0.2)
  expect(game.seen.value).toMatchObject({ isOver: true, stonesLeft: 0 })
  play(2)
  await flushPromises()
  expect(game.phase.value).toBe('over')
  expect(settled()).toMatchObject([{ reason: 'completed', throws_total: 12, ends_completed: 2, difficulty: 'easy' }])
})

it('is played to its end for whoever goes when their last stone is on its way', async () => {
  const { page, model: game } = await openModel(useCurling)
  const play = await seat(game)
  await game.play()
  for (let i = 1; i <= 6; i++) {
    game.touch.start!({ x: 187, y: 600 }, 0)
    game.touch.end!({ x: 187, y: 575 }, 0)
    if (i < 6) play(11)
  }
  expect(game.state.match).toMatchObject({ status: 'playing', throwsTotal: 11 })
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ reason: 'completed', throws_total: 12, ends_completed: 2 }])
})
