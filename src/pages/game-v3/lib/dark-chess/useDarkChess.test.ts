import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useDarkChess } from './useDarkChess'

const open = () => openModel(useDarkChess)

serveRounds()

it('takes both sides’ actions back, or the member’s alone while the duck thinks', async () => {
  const { model: game } = await open()
  await game.play()
  const deal = game.state.value
  for (const wait of [0, 5000]) {
    game.tap(0)
    await vi.advanceTimersByTimeAsync(wait)
    game.undo()
    expect([game.state.value, game.score.value]).toEqual([deal, 0])
  }

  const shown = (id: string) => ({ ...game.state.value.board.find((one) => one?.id === id)!, revealed: true })
  const board = Array.from({ length: 32 }, (_, cell) => ({ 0: shown('red-4-1'), 31: shown('black-4-1') })[cell])
  const before = (game.state.value = { ...game.state.value, board, turn: 'red' })
  const move = () => [0, 1].forEach(game.tap)
  move()
  expect(game.isThinking.value).toBe(true)
  game.undo()
  expect(game.state.value).toEqual(before)
  move()
  await vi.advanceTimersByTimeAsync(560)
  expect([game.state.value.moveCount - before.moveCount, game.isMine.value]).toEqual([2, true])
  game.undo()
  expect(game.state.value).toEqual(before)
})

it('takes a piece up, says where it cannot go, and scores what it takes', async () => {
  const { model: game } = await open()
  await game.play()
  const deal = game.state.value
  const piece = (id: string) => ({ ...deal.board.find((one) => one?.id === id)!, revealed: true })
  const [chariot, horse, general] = ['red-4-1', 'black-3-1', 'black-7-1'].map(piece)
  const board = [chariot, horse, undefined, undefined, general, ...deal.board.slice(5)]
  game.state.value = { ...deal, board }
  game.tap(4)
  expect([game.notice.value?.key, game.selected.value]).toEqual(['darkChessPage.pickOwn', undefined])
  game.tap(0)
  game.tap(4)
  expect([game.notice.value?.key, game.selected.value, game.targets.value.length]).toEqual(['darkChessPage.illegal', 0, 1])
  game.showHint()
  // Whoever follows it taps the marked piece first.
  game.tap(0)
  expect([game.selected.value, game.hint.value]).toEqual([0, [0, 1]])
  game.tap(1)
  expect([game.score.value, game.state.value.captured.black.length, game.isThinking.value]).toEqual([24 + 3, 1, true])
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
  // A piece that lies face down stays unknown.
  expect(game.selected.value).toBeUndefined()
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
