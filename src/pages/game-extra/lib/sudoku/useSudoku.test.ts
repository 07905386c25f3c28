/*
 * Plays whole rounds through useSudoku and compares what is settled at their end. Each test opens
 * the model and begins a 4x4 round at normal, the defaults, then selects cells and enters digits
 * as a player would. The clock is moved by hand, and settled() gives the results in the order they
 * were sent.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useSudoku } from './useSudoku'

serveRounds()

async function begin() {
  const { page, model: game } = await openModel(useSudoku)
  await game.play()
  const { fixed, solution } = game.state.value
  const open = fixed.flatMap((row, r) => row.flatMap((isFixed, c) => (isFixed ? [] : [{ row: r, col: c }])))
  // wrongBy shifts the right digit within 1 to 4: a 4 with 1 becomes (3 + 1) % 4 + 1 = 1, which is
  // wrong but allowed.
  const fill = (cell: (typeof open)[number], wrongBy = 0) => {
    game.select(cell)
    game.enter(((solution[cell.row]![cell.col]! - 1 + wrongBy) % 4) + 1)
  }
  // Reads the state anew on each call, because each move replaces the board.
  const valueAt = ({ row, col }: (typeof open)[number]) => game.state.value.board[row]![col]
  return { page, game, open, fill, valueAt }
}

it('is won with the last right digit; hints and mistakes stay counted when they are taken back', async () => {
  const { game, open, fill, valueAt } = await begin()
  const [first, ...others] = open
  fill(first!, 1)
  game.undo()
  game.showHint()
  expect(valueAt(first!)).toBeGreaterThan(0)
  game.undo()
  // Normal gives 4 hints; the one taken back stays spent.
  expect([valueAt(first!), game.hintsLeft.value]).toEqual([0, 3])
  vi.advanceTimersByTime(20_000)
  others.forEach((cell) => fill(cell))
  expect(game.phase.value).toBe('playing')
  fill(first!)
  await flushPromises()
  // 200 × 1.2 = 240, plus (180 - 20) / 2 = 80, less one hint and one mistake. The moves undone are
  // not among the events.
  expect(settled()).toMatchObject([
    { result: 'win', score: 240 + 80 - 60 - 20, hints: 1, mistakes: 1, event_count: open.length, board_size: '4x4', duration_seconds: 20 },
  ])
})

it('never changes what is given, and keeps the last 200 moves', async () => {
  const { page, game, open } = await begin()
  const { fixed, board } = game.state.value
  const row = fixed.findIndex((cells) => cells.includes(true))
  game.select({ row, col: fixed[row]!.indexOf(true) })
  for (const digit of [0, 1, 2, 3, 4]) game.enter(digit)
  // The board is still the same object, so no move was made at all.
  expect([game.state.value.board, game.mistakes.value, game.canUndo.value]).toEqual([board, 0, false])
  game.select(open[0]!)
  // 1 and 0 take turns so that each entry changes the cell; repeating a digit would add no move.
  for (let move = 0; move < 210; move++) game.enter(move % 2 ? 0 : 1)
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'exit', score: 0, event_count: 200 }])
})

it('is lost when the time is up, and a round that is begun anew is settled first', async () => {
  const { game, fill, open } = await begin()
  fill(open[0]!)
  // Begins anew in the middle of a round, which settles the first one as a restart with its single
  // move.
  await game.play()
  expect(game.canUndo.value).toBe(false)
  vi.advanceTimersByTime(180_000)
  await flushPromises()
  expect(settled()).toMatchObject([
    { result: 'restart', score: 0, event_count: 1 },
    { result: 'timeout', score: 0, duration_seconds: 180 },
  ])
})
