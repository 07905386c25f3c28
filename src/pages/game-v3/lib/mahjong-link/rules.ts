/**
 * Mahjong pairs: two equal tiles go when a line with at most two turns joins them. Each board is laid out backwards, pair
 * by pair within its rows, so that it can always be cleared. Boards are never changed, only replaced.
 */
import { findLink, isSameCell, type Cell, type LinkBoard } from '@/game-kit/rules/link'
import { hashText, seededRandom, shuffleList, type Random } from '@/game-kit/rules/random'
import { LINK_SYMBOLS, linkPresetOf, type LinkPreset } from './levels'

export interface CellPair {
  first: Cell
  second: Cell
}
export interface Layout {
  /** Pairs in the order in which they were laid, and in that in which they can go. */
  placement: CellPair[]
  forward: CellPair[]
}

export interface LinkResult {
  connected: boolean
  /** Start, corners and end. Outside the board, rows and columns are -1 or one past the last. */
  path: Cell[]
  turns: number
  reason: '' | 'invalid_cell' | 'out_of_bounds' | 'same_cell' | 'empty_cell' | 'not_match' | 'blocked'
}
export interface LinkHint extends CellPair {
  symbol: string
  path: Cell[]
  turns: number
}

const tileAt = (board: LinkBoard, { row, col }: Cell) => board[row]?.[col]
const cellsOf = (rows: number, cols: number): Cell[] =>
  Array.from({ length: rows * cols }, (_, i) => ({ row: Math.floor(i / cols), col: i % cols }))
export const tilesLeft = (board: LinkBoard): Cell[] =>
  cellsOf(board.length, board[0]?.length ?? 0).filter((cell) => !tileAt(board, cell)!.removed)

export function findLinkPath(board: LinkBoard, a?: Cell, b?: Cell): LinkResult {
  const refusal = (reason: LinkResult['reason']): LinkResult => ({ connected: false, path: [], turns: 0, reason })
  if (!board[0]?.length || ![a?.row, a?.col, b?.row, b?.col].every(Number.isInteger)) return refusal('invalid_cell')
  const [one, other] = [tileAt(board, a!), tileAt(board, b!)]
  if (!one || !other) return refusal('out_of_bounds')
  if (isSameCell(a!, b!)) return refusal('same_cell')
  if (one.removed || other.removed) return refusal('empty_cell')
  if (one.icon !== other.icon) return refusal('not_match')
  const path = findLink(board, board.length, board[0].length, a!, b!)
  return path ? { connected: true, path, turns: path.length - 2, reason: '' } : refusal('blocked')
}

/** Pairs up the cells of a row. Any two will do: when their turn comes, the rows on one side have gone, and the line runs there. */
export function pairRowCells(cells: Cell[], random: Random): CellPair[] | undefined {
  if (cells.length % 2) return undefined
  const mixed = shuffleList(cells, random)
  return mixed.flatMap((first, i) => (i % 2 ? [] : [{ first, second: mixed[i + 1]! }]))
}

export function pairCellsByRow(cells: Cell[], random: Random, fromBottom = false): Layout | undefined {
  const rows = [...new Set(cells.map(({ row }) => row))].sort((one, other) => (fromBottom ? other - one : one - other))
  const forward: CellPair[] = []
  for (const row of rows) {
    const inRow = cells.filter((cell) => cell.row === row).sort((one, other) => one.col - other.col)
    const pairs = pairRowCells(inRow, random)
    if (!pairs) return undefined
    forward.push(...pairs)
  }
  return { placement: [...forward].reverse(), forward }
}

/** A number or any text can be a seed. */
export function createSeededRandom(seed?: unknown): Random {
  const state =
    typeof seed === 'number' && Number.isFinite(seed) ? Math.abs(Math.floor(seed)) % 2 ** 32 : hashText(String(seed ?? 'mahjong-link'))
  return seededRandom(state, 2654435769)
}

/** An empty board on which each pair of cells gets its symbol. */
function layTiles(rows: number, cols: number, placement: CellPair[], symbols: string[]): LinkBoard {
  const board = Array.from({ length: rows }, () => Array.from({ length: cols }, () => ({ icon: '', removed: true })))
  placement.forEach(({ first, second }, i) => {
    for (const { row, col } of [first, second]) board[row]![col] = { icon: symbols[i]!, removed: false }
  })
  return board
}

export interface GeneratedBoard {
  board: LinkBoard
  rows: number
  cols: number
  /** How many different ones lie on the board. */
  symbol_count: number
  pair_count: number
  total_tiles: number
  solution_pairs: CellPair[]
  difficulty: LinkPreset
}

export function generateLinkBoard(difficultyId = 'easy', { random, seed }: { random?: Random; seed?: unknown } = {}): GeneratedBoard {
  const difficulty = linkPresetOf(difficultyId)
  const { rows, cols } = difficulty
  const chance = random ?? (seed === undefined ? Math.random : createSeededRandom(seed))
  const { placement, forward } = pairCellsByRow(cellsOf(rows, cols), chance)!
  const keptSymbols = shuffleList(LINK_SYMBOLS, chance).slice(0, Math.max(1, Math.min(difficulty.symbol_count, placement.length)))
  const symbols = shuffleList(
    placement.map((_, i) => keptSymbols[i % keptSymbols.length]!),
    chance,
  )
  return {
    board: layTiles(rows, cols, placement, symbols),
    rows,
    cols,
    symbol_count: new Set(symbols).size,
    pair_count: placement.length,
    total_tiles: rows * cols,
    solution_pairs: forward,
    difficulty,
  }
}

export function buildLinkRound(difficultyId: string, { seed }: { seed?: unknown } = {}) {
  const generated = generateLinkBoard(difficultyId, { seed })
  const { time_limit, move_limit, hints, undos, shuffles } = generated.difficulty
  return { ...generated, time_limit, move_limit, hints, undos, shuffles }
}

export function removePair(board: LinkBoard, { first, second }: CellPair): LinkBoard {
  return board.map((tiles, row) =>
    tiles.map((tile, col) => (isSameCell(first, { row, col }) || isSameCell(second, { row, col }) ? { ...tile, removed: true } : tile)),
  )
}

/** Pairs within a row are easier to see, and come first. */
export function findLinkHint(board: LinkBoard, random: Random): LinkHint | undefined {
  const tiles = tilesLeft(board)
  const groups = [...board.map((_, row) => tiles.filter((cell) => cell.row === row)), tiles]
  for (const cells of groups) {
    const pairs = cells.flatMap((first, i) =>
      cells.slice(i + 1).flatMap((second) => (tileAt(board, first)!.icon === tileAt(board, second)!.icon ? [{ first, second }] : [])),
    )
    for (const pair of shuffleList(pairs, random)) {
      const { connected, path, turns } = findLinkPath(board, pair.first, pair.second)
      if (connected) return { ...pair, symbol: tileAt(board, pair.first)!.icon, path, turns }
    }
  }
  return undefined
}

/** What is left moves together at the top, and can be cleared again. */
export function reshuffleLinkBoard(board: LinkBoard, random: Random): { board: LinkBoard; shuffled: boolean; solution_pairs: CellPair[] } {
  const [rows, cols] = [board.length, board[0]?.length ?? 0]
  const tiles = tilesLeft(board)
  const layout = tiles.length > 1 && pairCellsByRow(cellsOf(rows, cols).slice(0, tiles.length), random)
  if (!layout) return { board: board.map((line) => [...line]), shuffled: false, solution_pairs: [] }
  // Each picture is there an even number of times, so that every other one of the sorted names stands for a pair.
  const names = tiles.map((cell) => tileAt(board, cell)!.icon).sort()
  const symbols = shuffleList(
    names.filter((_, i) => i % 2),
    random,
  )
  return { board: layTiles(rows, cols, layout.placement, symbols), shuffled: true, solution_pairs: layout.forward }
}

/** What a pair earns: more for each that goes without a wrong try in between, and for a straight line. */
export const gainOf = (matchScore: number, combo: number, turns: number): number =>
  matchScore + 24 * Math.max(0, combo - 1) + (turns ? 8 : 18)

export interface PlayedRound {
  difficultyId: string
  won: boolean
  baseScore: number
  timeRemaining: number
  movesRemaining: number
  matchedPairs: number
  hintsUsed: number
  undosUsed: number
  shufflesUsed: number
}

export function computeLinkResult(round: PlayedRound) {
  const preset = linkPresetOf(round.difficultyId)
  const { baseScore, timeRemaining, movesRemaining, matchedPairs, hintsUsed, undosUsed, shufflesUsed } = round
  const penalty = hintsUsed * preset.hint_penalty + undosUsed * preset.undo_penalty + shufflesUsed * preset.shuffle_penalty
  const same = { assistance_penalty: penalty, matched_pairs: matchedPairs }
  if (!round.won) return { score: Math.round(0.35 * Math.max(0, baseScore)), stars: 0, time_bonus: 0, move_bonus: 0, ...same }

  const time_bonus = timeRemaining * preset.time_bonus
  const move_bonus = movesRemaining * preset.move_bonus
  const aids = hintsUsed + undosUsed + shufflesUsed
  return {
    score: Math.max(0, Math.round(baseScore + preset.base_score + time_bonus + move_bonus - penalty)),
    stars: aids <= 1 && timeRemaining >= 0.45 * preset.time_limit ? 3 : aids <= 3 && timeRemaining > 0 ? 2 : 1,
    time_bonus,
    move_bonus,
    ...same,
  }
}
