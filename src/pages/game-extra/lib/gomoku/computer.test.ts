import { expect, it } from 'vitest'
import { otherSide, replay, type Place, type Position, type Side } from '@/game-kit/rules/board'
import { gomoku } from '@/game-kit/rules/gomoku'
import { seededRandom } from '@/game-kit/rules/random'
import { gomokuChooseMove, gomokuPatternScore } from './computer'

/** Stones of one side on the first line, as "xx.x". */
const rowOf = (text: string, side: Side = 1) =>
  replay(
    gomoku,
    [...text].flatMap((one, col) => (one === 'x' ? [{ row: 0, col, side }] : [])),
    9,
  )

it('weighs a point by the rows through it', () => {
  const score = (position: Position, row: number, col: number) => gomokuPatternScore(position, { row, col }, 1)
  const empty = gomoku.begin(9)
  expect([score(empty, 4, 4), score(empty, 0, 4), score(empty, 0, 0)]).toEqual([100, 25 + 3 * 5, 3 * 5])
  const three = rowOf('.xxx')
  expect(score(three, 0, 4) - score(empty, 0, 4)).toBe(120_000 - 25)
  // A row of four without an open end is worth nothing.
  const shut = [
    { row: 0, col: 0 },
    { row: 0, col: 5 },
  ].reduce((now, place) => gomoku.play(now, { ...place, side: 2 })!, three)
  expect(score(shut, 0, 4)).toBe(3 * 5)
})

it('wins with five or more in a row, and ends a full board in a draw', () => {
  expect(gomoku.play(rowOf('xxx.xx'), { row: 0, col: 3, side: 1 })).toMatchObject({ winner: 1, line: { length: 6 } })
  const cells = Array.from({ length: 81 }, (_, cell) => (cell === 80 ? 0 : (Math.floor(cell / 9) + 2 * cell) % 4 < 2 ? 1 : 2))
  expect(gomoku.play({ ...gomoku.begin(9), cells }, { row: 8, col: 8 })!.winner).toBe(0)
})

type Player = (position: Position, side: Side, random: () => number) => Place
const levelled =
  (level: string): Player =>
  (position, side, random) =>
    gomokuChooseMove(position, level, side, random)!

/** Builds rows, and sees most of what the other side builds. */
const beginner: Player = (position, side, random) => {
  let [best, most] = [{ row: 0, col: 0 }, -1]
  for (let row = 0; row < position.rows; row++)
    for (let col = 0; col < position.cols; col++) {
      if (position.cells[row * position.cols + col]) continue
      const worth = (who: Side) => gomokuPatternScore(position, { row, col }, who) * (0.5 + random())
      const value = worth(side) + (random() < 0.85 ? worth(otherSide(side)) : 0) + 300 * random()
      if (value > most) [best, most] = [{ row, col }, value]
    }
  return best
}

function shareOf(one: Player, other: Player): number {
  let wins = 0
  for (let seed = 1; seed <= 60; seed++) {
    const random = seededRandom(seed, 1)
    const ownSide = seed % 2 ? 1 : 2
    let game = gomoku.begin(13)
    while (game.winner === undefined) {
      const next = gomoku.play(game, (game.turn === ownSide ? one : other)(game, game.turn, random))
      if (!next) throw new Error('A point that was taken')
      game = next
    }
    wins += game.winner === ownSide ? 1 : game.winner === 0 ? 0.5 : 0
  }
  return wins / 60
}

it('plays whole rounds by the rules: a beginner has a chance, and each level is harder than the one before', () => {
  const easy = shareOf(levelled('easy'), beginner)
  expect(easy).toBeGreaterThan(0.3)
  expect(easy).toBeLessThan(0.65)
  expect(shareOf(levelled('normal'), levelled('easy'))).toBeGreaterThan(0.55)
  expect(shareOf(levelled('hard'), levelled('normal'))).toBeGreaterThan(0.6)
  expect(shareOf(levelled('expert'), levelled('hard'))).toBeGreaterThan(0.55)
})
