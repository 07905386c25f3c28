import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { hintMove } from './computer'
import { BLACK, COLS, RED } from './rules'
import { useChineseChess } from './useChineseChess'

serveRounds()

const at = (row: number, col: number) => row * COLS + col
async function open(level: string) {
  const opened = await openModel(useChineseChess)
  opened.model.choose(level)
  await opened.model.play()
  return opened
}

it('is won against the duck, and tells the server what was played', async () => {
  const { model: game } = await open('easy')
  vi.advanceTimersByTime(9000)
  while (game.phase.value === 'playing') {
    const { from, to } = (await hintMove(game.board.value, RED, 'easy'))!
    game.tap(from)
    game.tap(to)
    await vi.advanceTimersByTimeAsync(420)
  }
  const [round] = settled() as [{ moves: object[]; score: number }]
  const captures = 35 * round.moves.filter((move) => 'captured' in move && move.captured === 'bA').length
  expect(round).toMatchObject({ result: 'win', difficulty: 'easy', endgame_id: 'easy_rook_guard', event_count: 5, duration_seconds: 9 })
  expect(round.moves[0]).toEqual({ from: { row: 9, col: 8 }, to: { row: 0, col: 8 }, piece: 'rR', captured: '' })
  expect(round.score).toBe(5 * 8 + captures + 400 + 10 * 36 + 5 * 24)
})

it('takes a move back with its answer, or before the duck has answered', async () => {
  const { page, model: game } = await open('easy')
  const move = () => {
    game.tap(at(9, 8))
    game.tap(at(9, 7))
  }
  game.tap(at(0, 4))
  game.tap(at(9, 8))
  game.tap(at(5, 5))
  expect([game.selected.value, game.moves.value.length]).toEqual([undefined, 0])

  move()
  expect([game.turn.value, game.isThinking.value]).toEqual([BLACK, true])
  game.undo()
  await vi.advanceTimersByTimeAsync(1000)
  expect(game.moves.value).toEqual([])

  move()
  await vi.advanceTimersByTimeAsync(420)
  const answered = game.moves.value
  game.undo()
  move()
  // Whoever leaves while the duck thinks finds it thinking anew.
  await vi.advanceTimersByTimeAsync(300)
  await callHook(page, 'hide')
  await vi.advanceTimersByTimeAsync(1000)
  await callHook(page, 'show')
  game.resume()
  await vi.advanceTimersByTimeAsync(300)
  expect(game.moves.value).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(120)
  expect(game.moves.value).toEqual(answered)
})

it('ends when the time is up, and settles what is broken off once, as it stands', async () => {
  const { page, model: game } = await open('normal')
  game.tap(at(6, 0))
  game.tap(at(5, 0))
  await vi.advanceTimersByTimeAsync(360_000)
  expect(game.result.value).toEqual({ result: 'timeout', score: 2 * (8 + 12) })

  await game.play()
  game.tap(at(6, 0))
  game.tap(at(5, 0))
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'timeout' }, { result: 'restart', score: 8, event_count: 1 }])
  expect(platform.requests.filter(({ path }) => path === '/game/play/start').at(-1)!.data).toMatchObject({
    game_type: 'chinese_chess',
    mode: 'pve',
    difficulty: 'normal',
    endgame_id: 'normal_rook_horse',
    board_rows: 10,
    board_cols: 9,
    time_limit: 360,
  })
})
