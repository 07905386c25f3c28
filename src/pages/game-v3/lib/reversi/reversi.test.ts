/*
 * Checks reversi in two ways: single moves on boards drawn as text, and whole games between
 * players of different strength. In those games a player picks a cell, the rules play it, and the
 * new position goes to whoever has the turn next. Chance comes from a seeded source that both
 * players share, so the measured shares can be repeated.
 */
import { expect, it } from 'vitest'
import { replay, type Side } from '@/game-kit/rules/board'
import { movesFor, reversi, type ReversiPosition } from '@/game-kit/rules/reversi'
import { seededRandom } from '@/game-kit/rules/random'
import { reversiChooseMove } from './computer'

const move = (cell: number) => ({ row: Math.floor(cell / 8), col: cell % 8 })
/**
 * Each sign becomes its place in '.xo', so '.ox' gives 0, 2, 1 and the padding adds 61 empty
 * cells. Rows before the last need all eight signs, or what follows slides out of place.
 */
const boardOf = (...rows: string[]) =>
  rows
    .join('')
    .padEnd(64, '.')
    .split('')
    .map((one) => '.xo'.indexOf(one))
/**
 * Keeps the remaining fields of a new game, so the history is empty although the board is not.
 */
const from = (cells: number[], turn: Side = 1): ReversiPosition => ({ ...reversi.begin(), cells, turn })

it('turns what is shut in, skips who cannot move, and counts when nobody can', () => {
  expect(movesFor(reversi.begin().cells, 1).map(({ cell }) => cell)).toEqual([19, 26, 37, 44])
  expect(reversi.play(reversi.begin(), { row: 0, col: 0 })).toBeUndefined()

  // White could move nowhere after this, black still can.
  const skipped = reversi.play(from(boardOf('.oxxxxxx', 'oxxxxxxx', 'o.......')), { row: 0, col: 0 })!
  // Cell 1 turns because black stands at cell 2. The white pieces below the new one run into an
  // empty cell and stay, so black has the turn again.
  expect([skipped.turn, skipped.winner, skipped.turned.at(-1)]).toEqual([1, undefined, [1]])
  // All three pieces are black now, so neither side has anything to shut in and the game ends with
  // black ahead.
  const over = reversi.play(from(boardOf('.ox')), { row: 0, col: 0 })!
  expect([over.winner, over.cells.filter(Boolean)]).toEqual([1, [1, 1, 1]])
})

it('leaves out moves of a room that the rules forbid', () => {
  const good = { row: 2, col: 3, side: 1 } as const
  // The repeated move finds its cell taken and row 9 is off the board. Both are dropped, and
  // replaying goes on to the last one.
  expect(replay(reversi, [good, good, { row: 9, col: 0, side: 2 }, { row: 2, col: 2, side: 2 }]).moves).toHaveLength(2)
})

/** Takes as many pieces as it can, and mostly sees a free corner. */
const beginner = (cells: readonly number[], side: Side, random: () => number) => {
  const moves = movesFor(cells, side)
  const corner = moves.find(({ cell }) => [0, 7, 56, 63].includes(cell))
  if (corner && random() < 0.8) return corner.cell
  // Chance adds up to 3, so turning one piece can beat turning three: 1 + 2.9 against 3 + 0.1.
  const value = new Map(moves.map(({ cell, turned }) => [cell, turned.length + 3 * random()]))
  return [...value].sort(([, one], [, other]) => other - one)[0]![0]
}
type Player = typeof beginner
const levelled =
  (level: string): Player =>
  (cells, side, random) =>
    reversiChooseMove(cells, level, side, random)!

function shareOf(one: Player, other: Player): number {
  let wins = 0
  for (let seed = 1; seed <= 20; seed++) {
    const random = seededRandom(seed, 1)
    // The measured player is black for odd seeds and white for even ones, ten games each, which
    // evens out the gain of beginning.
    const ownSide = seed % 2 ? 1 : 2
    let game = reversi.begin()
    while (game.winner === undefined) {
      // The beginner makes the first four moves for both sides. This gives the seeds different
      // openings, even for a level that uses no chance itself.
      const player = game.moves.length < 4 ? beginner : game.turn === ownSide ? one : other
      const next = reversi.play(game, move(player(game.cells, game.turn, random)))
      if (!next) throw new Error('A move that the rules forbid')
      game = next
    }
    // A draw counts half: 12 wins and 2 draws in 20 games make a share of 0.65.
    wins += game.winner === ownSide ? 1 : game.winner === 0 ? 0.5 : 0
  }
  return wins / 20
}

it('plays whole rounds by the rules: a beginner has a chance, and each level is harder than the one before', () => {
  const easy = shareOf(levelled('easy'), beginner)
  expect(easy).toBeGreaterThan(0.3)
  expect(easy).toBeLessThan(0.75)
  expect(shareOf(levelled('normal'), levelled('easy'))).toBeGreaterThan(0.6)
  expect(shareOf(levelled('hard'), levelled('normal'))).toBeGreaterThan(0.7)
  expect(shareOf(levelled('expert'), levelled('hard'))).toBeGreaterThan(0.55)
})
