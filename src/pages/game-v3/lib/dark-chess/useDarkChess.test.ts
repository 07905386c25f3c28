import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useDarkChess } from './useDarkChess'

const open = () => openModel(useDarkChess)

serveRounds()

it('turns a piece, waits for the duck, and takes both actions back, or the own one alone while the duck thinks', async () => {
  const { model: game } = await open()
  await game.play()
  const deal = game.state.value
  game.tap(0)
  game.tap(1)
  expect([game.state.value.moveCount, game.score.value, game.isThinking.value]).toEqual([1, 10, true])
  game.undo()
  await vi.advanceTimersByTimeAsync(5000)
  expect([game.state.value, game.score.value]).toEqual([deal, 0])

  game.tap(0)
  await vi.advanceTimersByTimeAsync(560)
  expect([game.state.value.moveCount, game.isMine.value]).toEqual([2, true])
  game.undo()
  expect([game.state.value, game.score.value]).toEqual([deal, 0])
})

it('rests with the round, and the duck goes on afterwards', async () => {
  const { model: game } = await open()
  await game.play()
  game.tap(9)
  game.pause()
  await vi.advanceTimersByTimeAsync(5000)
  expect(game.state.value.moveCount).toBe(1)
  game.resume()
  await vi.advanceTimersByTimeAsync(560)
  expect(game.state.value.moveCount).toBe(2)
})

it('ends with the time by what is left of each side, and tells the server of both sides’ actions', async () => {
  const { page, model: game } = await open()
  await game.play()
  game.showHint()
  game.tap(game.hint.value![0]!)
  await vi.advanceTimersByTimeAsync(600_000)
  await flushPromises()
  expect(game.ended.value).toEqual({ result: 'draw', isLate: true, score: 100 })
  await game.play()
  game.tap(4)
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([
    { session_id: 1, result: 'draw', score: 100, event_count: 2, hints: 1, moves: [{ actor: 'user', type: 'reveal' }, { actor: 'ai' }] },
    { session_id: 2, result: 'restart', score: 10, moves: [{ row: 1, col: 0, from: null }] },
  ])
})
