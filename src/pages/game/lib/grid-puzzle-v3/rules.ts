/** The timed number slide: tiles go into the free cell until all numbers stand in order. Boards and states are never changed, only replaced. */
import type { Way } from '@/composables/useSwipe'
import { hasOwn } from '@/utils/fields'
import type { Random } from '@/game-kit/rules/random'
import { leadOn } from '@/game-kit/rules/lead-on'
import { isInPlace, isSolved, mixedTray, movableCells, sideOf, slideTile, type Tray } from '../slide/tray'
import { slidePresetOf } from './levels'

/** Row by row; 0 is the free cell. */
export type SlideBoard = number[][]

export interface SlidePuzzleState {
  difficulty: string
  size: number
  board: SlideBoard
  initialBoard: SlideBoard
  /** How many moves the board was mixed with: it can be solved with as many. */
  referenceMoves: number
  moves: number
  correctTiles: number
  /** How far all tiles are from their places, in cells. */
  manhattan: number
  status: 'playing' | 'won'
  reason: '' | 'solved'
}

/** Cells are counted row by row. */
export interface TileMoveResult {
  board: SlideBoard
  moved: boolean
  from: number
  to: number
  tileValue: number
  tileDirection: Way | ''
  blankDirection: Way | ''
}

export interface SlideHint {
  tileIndex: number
  index: number
  value: number
  label: string
  distance: number
  correctTiles: number
  improvement: number
  placesTile: boolean
}

const rowsOf = (cells: readonly number[], size: number): SlideBoard =>
  Array.from({ length: size }, (_, row) => cells.slice(row * size, (row + 1) * size))
const copyOf = (board: SlideBoard): SlideBoard => board.map((row) => [...row])

function measure(board: SlideBoard) {
  const cells = board.flat()
  const size = board.length
  const distance = (value: number, cell: number) =>
    Math.abs(Math.floor(cell / size) - Math.floor((value - 1) / size)) + Math.abs((cell % size) - ((value - 1) % size))
  return {
    correctTiles: cells.filter((_, cell) => isInPlace(cells, cell)).length,
    manhattan: cells.reduce((sum, value, cell) => sum + (value && distance(value, cell)), 0),
  }
}

export function createSlidePuzzleState(difficultyId: string, random: Random = Math.random): SlidePuzzleState {
  const { id, size, shuffleMoves } = slidePresetOf(difficultyId)
  const board = rowsOf(mixedTray(size, shuffleMoves, random, { ahead: true }), size)
  return {
    difficulty: id,
    size,
    board,
    initialBoard: copyOf(board),
    referenceMoves: shuffleMoves,
    moves: 0,
    ...measure(board),
    status: 'playing',
    reason: '',
  }
}

const OPPOSITE = { up: 'down', down: 'up', left: 'right', right: 'left' } as const

export function moveSlideTile(board: SlideBoard, index: number): TileMoveResult {
  const cells = board.flat()
  const still = { board: copyOf(board), moved: false, from: index, tileDirection: '', blankDirection: '' } as const
  if (!Number.isInteger(index) || index < 0 || index >= cells.length) return { ...still, to: -1, tileValue: 0 }

  const free = cells.indexOf(0)
  const next = slideTile(cells, index)
  const tileValue = cells[index]!
  if (!next) return { ...still, to: free, tileValue }
  const step = free - index
  const tileDirection = step === 1 ? 'right' : step === -1 ? 'left' : step > 0 ? 'down' : 'up'
  return {
    board: rowsOf(next, board.length),
    moved: true,
    from: index,
    to: free,
    tileValue,
    tileDirection,
    blankDirection: OPPOSITE[tileDirection],
  }
}

/** Moves the free cell; the tile that lies there goes the other way. */
export function moveSlideBlank(board: SlideBoard, direction: Way): TileMoveResult {
  if (!hasOwn(OPPOSITE, direction)) throw new Error(`不支持的数字华容道方向: ${direction as string}`)
  const size = board.length
  const free = board.flat().indexOf(0)
  const target = { up: free - size, down: free + size, left: free - 1, right: free + 1 }[direction]
  if (movableCells(board.flat()).includes(target)) return moveSlideTile(board, target)
  return { board: copyOf(board), moved: false, from: -1, to: free, tileValue: 0, tileDirection: '', blankDirection: direction }
}

interface MoveOutcome {
  state: SlidePuzzleState
  moved: boolean
  completed: boolean
  result?: TileMoveResult
}

export function applySlideMove(state: SlidePuzzleState, index: number): MoveOutcome {
  if (state.status !== 'playing') return { state, moved: false, completed: state.status === 'won' }
  const result = moveSlideTile(state.board, index)
  if (!result.moved) return { state, moved: false, completed: false, result }
  const completed = isSolved(result.board.flat())
  const next: SlidePuzzleState = {
    ...state,
    board: result.board,
    moves: state.moves + 1,
    ...measure(result.board),
    status: completed ? 'won' : 'playing',
    reason: completed ? 'solved' : '',
  }
  return { state: next, moved: true, completed, result }
}

/** The cells in the order in which they are filled: row by row, and the last two rows column by column. Those in one list only together. */
function cellsInOrder(size: number): number[][] {
  const [lines, last, below] = [[...Array(size - 2).keys()], size - 2, size * (size - 2)]
  return [
    ...lines.map((row) => size * row).flatMap((row) => [...lines.map((column) => [row + column]), [row + last, row + last + 1]]),
    ...lines.map((column) => [below + column, below + size + column]),
    [below + last, below + last + 1, below + size + last],
  ]
}

/** The shortest way for the next tiles to their places, as the cells to tap. Those before them stay. */
function findWay(start: Tray): number[] {
  const order = cellsInOrder(sideOf(start))
  const areThere = (tray: Tray, cells: number[]) => cells.every((cell) => isInPlace(tray, cell))
  const next = order.findIndex((cells) => !areThere(start, cells))
  const still = order.slice(0, next).flat()
  const seen = new Set<string>()
  const tried: { tray: Tray; way: number[] }[] = [{ tray: start, way: [] }]
  for (const { tray, way } of tried) {
    if (areThere(tray, order[next]!)) return way
    for (const cell of movableCells(tray)) {
      const moved = slideTile(tray, cell)!
      // How the tiles lie that come later makes no difference.
      const key = [0, ...order[next]!.map((place) => place + 1)].map((tile) => moved.indexOf(tile)).join()
      if (still.includes(cell) || seen.has(key)) continue
      seen.add(key)
      tried.push({ tray: moved, way: [...way, cell] })
    }
  }
  return []
}
const nextCell = leadOn(findWay, (tray, cell: number) => slideTile(tray, cell)!)

/** The next move on the way to the end. */
export function findSlideHint({ status, board, manhattan, correctTiles }: SlidePuzzleState): SlideHint | undefined {
  const index = status === 'playing' ? nextCell(board.flat()) : undefined
  if (index === undefined) return undefined
  const { board: next, tileValue: value } = moveSlideTile(board, index)
  const after = measure(next)
  return {
    tileIndex: index,
    index,
    value,
    label: `移动数字 ${value}`,
    distance: after.manhattan,
    correctTiles: after.correctTiles,
    improvement: manhattan - after.manhattan,
    placesTile: after.correctTiles > correctTiles,
  }
}

export interface SlideRound {
  state: SlidePuzzleState
  difficultyId?: string
  elapsedSeconds: number
  hintsUsed?: number
  undosUsed?: number
}

export function scoreSlideRound({ state, difficultyId, elapsedSeconds, hintsUsed = 0, undosUsed = 0 }: SlideRound) {
  const preset = slidePresetOf(difficultyId ?? state.difficulty)
  const remaining = Math.max(0, preset.timeLimit - Math.max(0, Number(elapsedSeconds) || 0))
  const reference = Math.max(1, state.referenceMoves || preset.shuffleMoves)
  const knownFigures = { remaining_seconds: remaining, minimum_steps: reference, reference_moves: reference }
  if (state.status !== 'won')
    return { score: 20 * state.correctTiles, stars: 0, time_bonus: 0, move_bonus: 0, ...knownFigures, correct_tiles: state.correctTiles }

  const moves = Math.max(1, state.moves)
  const moveBonus = Math.round(400 * Math.max(0, Math.min(1.5, reference / moves) - 0.75))
  const timeBonus = Math.round(3 * remaining)
  const cells = preset.size * preset.size
  const share = remaining / preset.timeLimit
  return {
    score: Math.max(0, 400 + 20 * cells + timeBonus + moveBonus - 70 * Math.max(0, hintsUsed) - 40 * Math.max(0, undosUsed)),
    stars: moves <= Math.ceil(1.15 * reference) && share >= 0.35 ? 3 : moves <= Math.ceil(1.55 * reference) || share >= 0.2 ? 2 : 1,
    time_bonus: timeBonus,
    move_bonus: moveBonus,
    ...knownFigures,
    correct_tiles: cells,
  }
}
