/** The match-3 challenge: gather so many pieces of some kinds before the moves run out. */
import type { Random } from '@/game-kit/rules/random'
import { dealMatch3Board, exchange, findMatches, listValidSwaps, type Match3Board, type Swap } from '../match3/board'
import { MATCH3_SYMBOLS, presetOf } from './levels'

export interface Target {
  symbol: string
  count: number
  progress: number
}

export interface Match3Level {
  difficulty: string
  rows: number
  cols: number
  symbols: string[]
  move_limit: number
  moves_remaining: number
  hint_count: number
  shuffle_count: number
  targets: Target[]
  board: Match3Board
}

export function createMatch3Level(difficulty: unknown = 'easy', random: Random = Math.random): Match3Level {
  const { id, rows, cols, symbol_count, move_limit, hint_count, shuffle_count, targets } = presetOf(difficulty)
  const symbols = MATCH3_SYMBOLS.slice(0, symbol_count).map((symbol) => symbol.id)
  return {
    difficulty: id,
    rows,
    cols,
    symbols,
    move_limit,
    moves_remaining: move_limit,
    hint_count,
    shuffle_count,
    targets: targets.map((target) => ({ ...target, progress: 0 })),
    board: dealMatch3Board(rows, cols, symbols, random),
  }
}

/** Kinds that are no target are not counted, and none counts beyond its goal. */
export const countTargets = (targets: Target[], kinds: Record<string, number>): Target[] =>
  targets.map((target) => ({ ...target, progress: Math.min(target.count, target.progress + (kinds[target.symbol] ?? 0)) }))

export const isWon = (targets: Target[]): boolean => targets.every(({ count, progress }) => progress >= count)

export interface Hint extends Swap {
  target_hits: number
  clear_count: number
}

/** The swap that takes away the most of what is still wanted; of equal ones the lowest on the board, which moves more pieces. */
export function findSwapHint(board: Match3Board, targets: Target[]): Hint | undefined {
  const wantedSymbols = new Set(targets.flatMap(({ symbol, count, progress }) => (progress < count ? [symbol] : [])))
  const ranked = listValidSwaps(board).map((swap) => {
    const changed = exchange(board, swap)
    const cells = findMatches(changed)
    const target_hits = cells.filter(({ row, col }) => wantedSymbols.has(changed[row]![col]!)).length
    return {
      hint: { ...swap, target_hits, clear_count: cells.length },
      rank: 100 * target_hits + 10 * cells.length + swap.from.row + swap.to.row,
    }
  })
  ranked.sort((one, other) => other.rank - one.rank || one.hint.from.row - other.hint.from.row || one.hint.from.col - other.hint.from.col)
  return ranked[0]?.hint
}

interface Round {
  baseScore: number
  movesRemaining: number
  moveLimit: number
  hintsUsed: number
  shufflesUsed: number
  won: boolean
}

/** Moves that are left earn points and stars; help costs some, lost or won. */
export function computeMatch3Result({ baseScore, movesRemaining, moveLimit, hintsUsed, shufflesUsed, won }: Round) {
  const limit = Math.max(1, moveLimit)
  const movesLeft = Math.max(0, movesRemaining)
  const move_bonus = won ? 45 * movesLeft : 0
  const efficiency_bonus = won ? Math.round((movesLeft / limit) * 220) : 0
  const tool_penalty = 30 * Math.max(0, hintsUsed) + 20 * Math.max(0, shufflesUsed)
  const score = Math.max(0, Math.max(0, Math.round(baseScore)) + move_bonus + efficiency_bonus - tool_penalty)
  const stars = !won ? 0 : movesLeft >= Math.ceil(0.4 * limit) ? 3 : movesLeft >= Math.ceil(0.15 * limit) ? 2 : 1
  return { score, stars, move_bonus, efficiency_bonus, tool_penalty }
}
