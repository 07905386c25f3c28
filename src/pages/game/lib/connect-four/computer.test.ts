/*
 * Checks the weighing and the search on small known boards, then lets the levels play whole rounds
 * against a simple beginner and against each other. Players share one shape, so any two can meet
 * in shareOf, which returns the share of points won. Seeded chance makes the rounds repeatable, so
 * the bounds on those shares hold from run to run.
 */
import { expect, it } from 'vitest'
import { otherSide, type Side } from '@/game-kit/rules/board'
import { connectFour } from '@/game-kit/rules/connect-four'
import { seededRandom } from '@/game-kit/rules/random'
import { connectFourChooseColumn, connectFourEvaluate, connectFourSearch } from './computer'

/**
 * The sides take turns from an empty board, so after(3, 0) leaves one piece of each.
 */
const after = (...cols: number[]) => cols.reduce((now, col) => connectFour.play(now, { row: 0, col })!, connectFour.begin())

it('weighs a position by its groups of four and its middle', () => {
  // A lone piece at the bottom of column 3 lies in seven groups and gets 4 for the middle, hence
  // 11; in column 0 it is three groups and 1.
  const worth = (...cols: number[]) => [1, 2].map((side) => connectFourEvaluate(after(...cols).cells, side as Side))
  expect([worth(), worth(3), worth(0)]).toEqual([
    [0, 0],
    [11, -11],
    [4, -4],
  ])
})

it('prefers a win that comes sooner, and knows a full board', () => {
  // The winning drop is found one level down, with depth 3 left, which gives 1,000,000 + 3.
  expect(connectFourSearch([...after(3, 0, 3, 0, 3, 0).cells], 4, 1)).toEqual({ score: 1_000_003, column: 3 })
  expect(connectFourChooseColumn(Array<number>(42).fill(1), 'easy')).toBe(-1)
})

type Player = (cells: readonly number[], side: Side, random: () => number) => number
const levelled =
  (level: string): Player =>
  (cells, side, random) =>
    connectFourChooseColumn(cells, level, side, random)

/** Completes its fours, and sees every second one of the other side. */
const beginner: Player = (cells, side, random) => {
  // Cells 0 to 6 are the top row, so an empty one means that the column still has room.
  const free = [0, 1, 2, 3, 4, 5, 6].filter((col) => !cells[col])
  const wins = (who: Side) =>
    free.filter((col) => connectFour.play({ ...connectFour.begin(), cells }, { row: 0, col, side: who })!.winner === who)
  // Without a win of its own, it looks for the other side's in about half of the cases and
  // otherwise drops anywhere.
  const good = wins(side).length || random() < 0.5 ? wins(side) : wins(otherSide(side))
  const from = good.length ? good : free
  return from[Math.floor(random() * from.length)]!
}

/** The share of forty rounds that the first one wins, after four moves by chance and beginning in every second one. */
function shareOf(one: Player, other: Player): number {
  let wins = 0
  for (let seed = 1; seed <= 40; seed++) {
    const random = seededRandom(seed, 1)
    const ownSide = seed % 2 ? 1 : 2
    // Four drops can neither fill a column of six nor give a side four pieces, so the round is
    // still open.
    let game = after(...[0, 1, 2, 3].map(() => Math.floor(random() * 7)))
    while (game.winner === undefined) {
      const col = (game.turn === ownSide ? one : other)(game.cells, game.turn, random)
      const next = connectFour.play(game, { row: 0, col })
      // A refused drop would leave the round unchanged and could repeat for ever, so it fails the
      // test.
      if (!next) throw new Error(`Column ${col} is full`)
      game = next
    }
    // A draw counts half for either side.
    wins += game.winner === ownSide ? 1 : game.winner === 0 ? 0.5 : 0
  }
  return wins / 40
}

it('plays whole rounds by the rules: a beginner has a chance, and each level is harder than the one before', () => {
  const easy = shareOf(levelled('easy'), beginner)
  expect(easy).toBeGreaterThan(0.25)
  expect(easy).toBeLessThan(0.65)
  expect(shareOf(levelled('normal'), levelled('easy'))).toBeGreaterThan(0.8)
  expect(shareOf(levelled('hard'), levelled('normal'))).toBeGreaterThan(0.75)
  expect(shareOf(levelled('expert'), levelled('hard'))).toBeGreaterThan(0.55)
})
