/**
 * The number merge: all numbers slide one way, equal neighbours become their sum, and a new 2 or 4 comes in. The target
 * number wins; a board on which nothing can move is lost. Boards and states are never changed, only replaced.
 */
import type { Way } from '@/composables/useSwipe'
import type { Random } from '@/game-kit/rules/random'
import { mergePresetOf } from './levels'

/** Row by row; 0 is a free cell. */
export type MergeBoard = number[][]

export interface MergeState {
  difficulty: string
  size: number
  target: number
  board: MergeBoard
  score: number
  moves: number
  maxTile: number
  status: 'playing' | 'won' | 'lost'
  reason: '' | 'target' | 'blocked'
}

export interface Spawned {
  row: number
  column: number
  value: number
}

interface BoardMove {
  board: MergeBoard
  moved: boolean
  scoreGain: number
  mergedTiles: number
  spawnedTile?: Spawned
  /** Where the tile of each cell went; cells are counted row by row. */
  went: Map<number, number>
}

export interface MergeOutcome extends Omit<BoardMove, 'board'> {
  state: MergeState
  won: boolean
  lost: boolean
}

/** The order settles which of two equal hints is given: towards a corner first, where large numbers are safe. */
export const WAYS: Way[] = ['down', 'left', 'right', 'up']
const LABELS = { up: '向上', down: '向下', left: '向左', right: '向右' }

export function slideLine(values: readonly number[]) {
  const numbers = values.map((value) => (value > 0 ? Number(value) : 0))
  const line: number[] = []
  /** For each place, where its number went; -1 where there was none. */
  const to = numbers.map(() => -1)
  let scoreGain = 0
  let mergedTiles = 0
  let canMerge = false
  numbers.forEach((value, place) => {
    if (!value) return
    const last = line.length - 1
    if (canMerge && line[last] === value) {
      line[last] = 2 * value
      scoreGain += 2 * value
      mergedTiles++
      to[place] = last
      canMerge = false
    } else {
      to[place] = line.push(value) - 1
      canMerge = true
    }
  })
  while (line.length < numbers.length) line.push(0)
  return { line, moved: line.some((value, place) => value !== numbers[place]), scoreGain, mergedTiles, to }
}

export function spawnTile(board: MergeBoard, random: Random = Math.random, { fourChance = 0 } = {}): { board: MergeBoard; tile?: Spawned } {
  const next = board.map((row) => [...row])
  const free = board.flatMap((row, y) => row.flatMap((value, x) => (value ? [] : [{ row: y, column: x }])))
  if (!free.length) return { board: next }
  const cell = free[Math.floor(random() * free.length)]!
  const tile = { ...cell, value: random() < fourChance ? 4 : 2 }
  next[tile.row]![tile.column] = tile.value
  return { board: next, tile }
}

export function moveBoard(
  board: MergeBoard,
  direction: Way,
  { spawn = true, random = Math.random, fourChance = 0 }: { spawn?: boolean; random?: Random; fourChance?: number } = {},
): BoardMove {
  if (!WAYS.includes(direction)) throw new Error(`不支持的数字合并方向: ${direction as string}`)
  const size = board.length
  const isLevel = direction === 'left' || direction === 'right'
  const isBackwards = direction === 'right' || direction === 'down'
  /** The cells of a line, beginning at the edge towards which the tiles go. */
  const cellOf = (line: number, place: number) => {
    const along = isBackwards ? size - 1 - place : place
    return isLevel ? line * size + along : along * size + line
  }

  const before = board.flat()
  const cells = [...before]
  const move: BoardMove = { board, moved: false, scoreGain: 0, mergedTiles: 0, went: new Map() }
  for (let line = 0; line < size; line++) {
    const slid = slideLine(board.map((_, place) => before[cellOf(line, place)]!))
    slid.line.forEach((value, place) => (cells[cellOf(line, place)] = value))
    slid.to.forEach((to, place) => to >= 0 && move.went.set(cellOf(line, place), cellOf(line, to)))
    move.moved ||= slid.moved
    move.scoreGain += slid.scoreGain
    move.mergedTiles += slid.mergedTiles
  }
  move.board = board.map((_, row) => cells.slice(row * size, (row + 1) * size))
  if (!move.moved || !spawn) return move
  const spawned = spawnTile(move.board, random, { fourChance })
  return { ...move, board: spawned.board, spawnedTile: spawned.tile }
}

const canMove = (board: MergeBoard) => WAYS.some((way) => moveBoard(board, way, { spawn: false }).moved)

export function createMergeState(difficultyId: string, random: Random = Math.random): MergeState {
  const { id, size, target, spawnFourChance: fourChance } = mergePresetOf(difficultyId)
  let board: MergeBoard = Array.from({ length: size }, () => Array<number>(size).fill(0))
  for (let tile = 0; tile < 2; tile++) board = spawnTile(board, random, { fourChance }).board
  return { difficulty: id, size, target, board, score: 0, moves: 0, maxTile: Math.max(...board.flat()), status: 'playing', reason: '' }
}

export function applyMergeMove(state: MergeState, direction: Way, random: Random = Math.random): MergeOutcome {
  const still = { state, moved: false, scoreGain: 0, mergedTiles: 0, went: new Map<number, number>() }
  if (state.status !== 'playing') return { ...still, won: state.status === 'won', lost: state.status === 'lost' }
  const { board, ...move } = moveBoard(state.board, direction, { random, fourChance: mergePresetOf(state.difficulty).spawnFourChance })
  if (!move.moved) return { ...still, won: false, lost: false }

  const maxTile = Math.max(...board.flat())
  const won = maxTile >= state.target
  const lost = !won && !canMove(board)
  return {
    ...move,
    won,
    lost,
    state: {
      ...state,
      board,
      score: state.score + move.scoreGain,
      moves: state.moves + 1,
      maxTile,
      status: won ? 'won' : lost ? 'lost' : 'playing',
      reason: won ? 'target' : lost ? 'blocked' : '',
    },
  }
}

/** The way that merges most, and leaves most room. */
export function findMergeHint(state: MergeState) {
  if (state.status !== 'playing') return undefined
  const hints = WAYS.map((direction) => {
    const { board, moved, scoreGain } = moveBoard(state.board, direction, { spawn: false })
    return { direction, label: LABELS[direction], valid: moved, scoreGain, emptyCells: board.flat().filter((value) => !value).length }
  })
  return hints.filter(({ valid }) => valid).sort((one, other) => other.scoreGain - one.scoreGain || other.emptyCells - one.emptyCells)[0]
}

export interface MergeRound {
  state: MergeState
  difficultyId: string
  elapsedSeconds: number
  hintsUsed: number
  undosUsed: number
}

export function computeMergeResult({ state, difficultyId, elapsedSeconds, hintsUsed, undosUsed }: MergeRound) {
  const { timeLimit, target } = mergePresetOf(difficultyId)
  const remaining = Math.max(0, timeLimit - elapsedSeconds)
  const knownFigures = { remaining_seconds: remaining, max_tile: state.maxTile, target }
  if (state.status !== 'won') return { score: state.score, stars: 0, time_bonus: 0, ...knownFigures }
  const timeBonus = Math.round(4 * remaining)
  const share = remaining / timeLimit
  return {
    score: Math.max(state.score, state.score + timeBonus - 60 * hintsUsed - 30 * undosUsed),
    stars: share >= 0.55 ? 3 : share >= 0.3 ? 2 : 1,
    time_bonus: timeBonus,
    ...knownFigures,
  }
}
