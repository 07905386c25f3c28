/** The computer's play at reversi: it likes corners, shuns what leads to them, and on the harder levels looks ahead. */
import { otherSide, put, type Side } from '@/game-kit/rules/board'
import { countOf, mobilityOf, movesFor, type Turn } from '@/game-kit/rules/reversi'
import type { Random } from '@/game-kit/rules/random'

type Cells = readonly number[]

/** How often a level plays by chance, and how many moves it looks ahead. */
const PROFILES: Record<string, { randomness: number; depth: number }> = {
  easy: { randomness: 0.5, depth: 0 },
  normal: { randomness: 0.2, depth: 1 },
  hard: { randomness: 0.06, depth: 3 },
  expert: { randomness: 0, depth: 4 },
}

const QUARTER = [
  [120, -20, 20, 5],
  [-20, -40, -5, -5],
  [20, -5, 15, 3],
  [5, -5, 3, 3],
]
const WEIGHTS = [...QUARTER, ...[...QUARTER].reverse()].flatMap((row) => [...row, ...[...row].reverse()])

const A_MOVE = 6
const A_WIN = 10_000
/** Moves whose worth differs by less are as good as each other. */
const NEAR = 8

const after = (cells: Cells, side: Side, { cell, turned }: Turn) => put(cells, side, cell, ...turned)

/** What the position is worth for `side`, which is to move. */
export function reversiSearch(cells: Cells, side: Side, depth: number, alpha: number, beta: number): number {
  const foe = otherSide(side)
  if (depth <= 0) {
    const [ownMoves, rival] = [mobilityOf(cells, side), mobilityOf(cells, foe)]
    return ownMoves || rival ? placesOf(cells, side) + A_MOVE * (ownMoves - rival) : resultOf(cells, side)
  }
  const moves = movesFor(cells, side)
  if (!moves.length) return mobilityOf(cells, foe) ? -reversiSearch(cells, foe, depth - 1, -beta, -alpha) : resultOf(cells, side)
  moves.sort((one, other) => WEIGHTS[other.cell]! - WEIGHTS[one.cell]!)
  let best = -Infinity
  for (const move of moves) {
    best = Math.max(best, -reversiSearch(after(cells, side, move), foe, depth - 1, -beta, -alpha))
    alpha = Math.max(alpha, best)
    if (alpha >= beta) break
  }
  return best
}

function placesOf(cells: Cells, side: Side): number {
  let sum = 0
  for (let cell = 0; cell < cells.length; cell++) if (cells[cell]) sum += cells[cell] === side ? WEIGHTS[cell]! : -WEIGHTS[cell]!
  return sum
}

function resultOf(cells: Cells, side: Side): number {
  const lead = countOf(cells, side) - countOf(cells, otherSide(side))
  return Math.sign(lead) * A_WIN + lead
}

/** The cell that `me` plays; nothing when there is none. */
export function reversiChooseMove(cells: Cells, level: string, me: Side = 2, random: Random = Math.random): number | undefined {
  const foe = otherSide(me)
  const moves = movesFor(cells, me)
  if (moves.length < 2) return moves[0]?.cell
  const { randomness, depth } = PROFILES[level] ?? PROFILES.normal!

  const ranked = moves
    .map((move) => {
      const next = after(cells, me, move)
      return { ...move, next, worth: 2.4 * WEIGHTS[move.cell]! + 3 * move.turned.length - 1.5 * mobilityOf(next, foe) }
    })
    .sort((one, other) => other.worth - one.worth)
  const pick = <Move,>(from: Move[]) => from[Math.floor(random() * from.length)]!
  if (random() < randomness) return pick(ranked).cell
  if (depth <= 0) return ranked[0]!.cell

  const searched = ranked
    .map(({ cell, next }) => ({ cell, score: -reversiSearch(next, foe, depth - 1, -Infinity, Infinity) }))
    .sort((one, other) => other.score - one.score)
  const near = searched.filter(({ score }) => score >= searched[0]!.score - NEAR)
  return (randomness > 0 && random() < randomness ? pick(near) : searched[0]!).cell
}
