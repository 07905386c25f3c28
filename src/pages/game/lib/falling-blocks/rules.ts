/**
 * Falling blocks: pieces sink into a grid, and rows that are full go. The state of chance travels with the board, so the same
 * seed always gives the same rocks and pieces. States are never changed, only replaced.
 */
import type { TextKey } from '@/utils/i18n'
import { ASIDE, canPlacePiece, PIECE_SHAPES, rotateShapeCells, widthOf, type Offset } from '@/game-kit/rules/blocks'
import { drawRandom, shuffleList, type RandomState } from '@/game-kit/rules/random'
import { fallingBlocksDifficultyOf, PIECE_STYLES, ROCK, type PieceStyle } from './levels'

export interface FilledCell extends PieceStyle {
  id: string
  obstacle: boolean
}
/** Row by row from the top; a free cell is null. */
export type BlockBoard = (FilledCell | null)[][]

export interface ActivePiece extends PieceStyle {
  /** How many pieces came before it. */
  pieceIndex: number
  shapeKey: string
  /** The key of its name. */
  shapeName: TextKey
  cells: Offset[]
  /** Column and row of the upper left corner. */
  x: number
  y: number
  /** Quarter turns, 0 to 3. */
  rotation: number
}

export interface BlocksState {
  gameType: 'falling_blocks'
  difficulty: string
  rows: number
  cols: number
  targetLines: number
  status: 'PLAYING' | 'WON' | 'OVER'
  board: BlockBoard
  active?: ActivePiece
  /** Shapes still to come; the last one is next. */
  bag: number[]
  rngSeed: number
  spawnCount: number
  lockedPieces: number
  score: number
  lines: number
  /** Pieces in a row that cleared something. */
  combo: number
  moves: number
  lastClearRows: number[]
}

export interface BlocksStep {
  state: BlocksState
  moved: boolean
  locked: boolean
  /** Rows that went. */
  cleared: number
  won: boolean
  over: boolean
}

const step = (state: BlocksState, flags: Partial<BlocksStep> = {}): BlocksStep => ({
  moved: false,
  locked: false,
  cleared: 0,
  won: false,
  over: false,
  ...flags,
  state,
})
const below = (random: RandomState, n: number) => Math.floor(drawRandom(random) * n)

/** A bag holds each shape once, so none stays away for long. */
export const newPieceBag = (random: RandomState): number[] => shuffleList([...PIECE_SHAPES.keys()], () => drawRandom(random))

/** Into the lower half, but never the lowest row, and never so many that a row could hardly be filled. */
function layRocks(board: BlockBoard, most: number, random: RandomState): BlockBoard {
  const [rows, cols] = [board.length, board[0]!.length]
  const next = board.map((line) => [...line])
  for (let tries = 20 * most, laid = 0; tries && laid < most; tries--) {
    const row = Math.min(rows - 2, Math.max(1, rows - 2 - below(random, Math.max(1, Math.floor(rows / 2)))))
    const column = below(random, cols)
    if (next[row]![column] || next[row]!.filter(Boolean).length >= cols - 2) continue
    next[row]![column] = { id: `rock-${row}-${column}`, ...ROCK, obstacle: true }
    laid++
  }
  return next
}

export function createFallingBlocksGame(difficultyId: unknown = 'easy', seed: unknown = Date.now()): BlocksState {
  const { id, rows, cols, targetLines, obstacles } = fallingBlocksDifficultyOf(difficultyId)
  const random = { state: Number(seed) >>> 0 || 1831565813 }
  const board = layRocks(
    Array.from({ length: rows }, () => Array.from({ length: cols }, () => null)),
    obstacles,
    random,
  )
  const bag = newPieceBag(random)
  return spawnFrom({
    gameType: 'falling_blocks',
    difficulty: id,
    rows,
    cols,
    targetLines,
    status: 'PLAYING',
    board,
    bag,
    rngSeed: random.state,
    spawnCount: 0,
    lockedPieces: 0,
    score: 0,
    lines: 0,
    combo: 0,
    moves: 0,
    lastClearRows: [],
  })
}

/** The next piece by the state's own chance. */
function spawnFrom(state: BlocksState): BlocksState {
  const random = { state: state.rngSeed }
  return { ...spawnNextPiece(state, random, state.spawnCount), rngSeed: random.state }
}

export function spawnNextPiece(state: BlocksState, random: RandomState, pieceIndex: number, board = state.board): BlocksState {
  const bag = state.bag.length ? [...state.bag] : newPieceBag(random)
  const index = bag.pop()!
  const { key, cells } = PIECE_SHAPES[index]!
  const active: ActivePiece = {
    pieceIndex,
    shapeKey: key,
    shapeName: `fallingBlocksPage.${key}`,
    cells,
    x: Math.floor((state.cols - widthOf(cells)) / 2),
    y: 0,
    rotation: 0,
    ...PIECE_STYLES[(pieceIndex + 2 * index) % PIECE_STYLES.length]!,
  }
  const hasRoom = canPlacePiece(board, cells, active.x, active.y)
  const next = { ...state, bag, spawnCount: pieceIndex + 1 }
  return hasRoom ? { ...next, active } : { ...next, active: undefined, status: 'OVER' }
}

/** The board with the piece written into it. What lies outside is left out. */
export function boardWith(board: BlockBoard, { pieceIndex, cells, x, y, icon, accent, glow }: ActivePiece): BlockBoard {
  const next = board.map((line) => [...line])
  for (const [row, column] of cells)
    if (next[y + row]?.[x + column] !== undefined)
      next[y + row]![x + column] = { id: `piece-${pieceIndex}-${row}-${column}`, icon, accent, glow, obstacle: false }
  return next
}

export function clearFullRows({ cols }: BlocksState, board: BlockBoard): { board: BlockBoard; clearedRows: number[] } {
  const clearedRows = board.flatMap((line, row) => (line.every(Boolean) ? [row] : []))
  const fresh = clearedRows.map(() => Array.from({ length: cols }, () => null))
  return { board: [...fresh, ...board.filter((_, row) => !clearedRows.includes(row))], clearedRows }
}

/** More for several rows at once, and for pieces that clear something one after the other. */
function pointsFor(rows: number, combo: number): number {
  if (!rows) return 0
  const atOnce = rows < 4 ? [0, 120, 300, 560][rows]! : 900 + 220 * (rows - 4)
  return atOnce + 60 * Math.max(0, combo - 1) + 10 * rows
}

export function lockActivePiece(state: BlocksState): BlocksStep {
  if (!isFalling(state)) return step(state)
  const { board, clearedRows } = clearFullRows(state, boardWith(state.board, state.active))
  const cleared = clearedRows.length
  const combo = cleared ? state.combo + 1 : 0
  const next: BlocksState = {
    ...state,
    board,
    combo,
    score: state.score + 12 + pointsFor(cleared, combo),
    lines: state.lines + cleared,
    moves: state.moves + 1,
    lockedPieces: state.lockedPieces + 1,
    lastClearRows: clearedRows,
    active: undefined,
  }
  if (next.lines >= next.targetLines) return step({ ...next, status: 'WON' }, { locked: true, cleared, won: true })
  const following = spawnFrom(next)
  return step(following, { locked: true, cleared, over: following.status === 'OVER' })
}

const isFalling = (state: BlocksState): state is BlocksState & { active: ActivePiece } => state.status === 'PLAYING' && !!state.active
const fits = (state: BlocksState, { cells, x, y }: ActivePiece) => canPlacePiece(state.board, cells, x, y)

export function shiftActivePiece(state: BlocksState, direction: number): BlocksStep {
  if (!isFalling(state) || !direction) return step(state)
  const active = { ...state.active, x: state.active.x + Math.sign(direction) }
  return fits(state, active) ? step({ ...state, active }, { moved: true }) : step(state)
}

export function rotateActivePiece(state: BlocksState, direction: number): BlocksStep {
  if (!isFalling(state)) return step(state)
  const cells = rotateShapeCells(state.active.cells, direction)
  if (String(cells) === String(state.active.cells)) return step(state)
  const rotation = (state.active.rotation + (direction > 0 ? 1 : 3)) % 4
  const active = ASIDE.map((offset) => ({ ...state.active, cells, rotation, x: state.active.x + offset })).find((turned) =>
    fits(state, turned),
  )
  return active ? step({ ...state, active }, { moved: true }) : step(state)
}

export function gravityStep(state: BlocksState): BlocksStep {
  if (!isFalling(state)) return step(state)
  const active = { ...state.active, y: state.active.y + 1 }
  return fits(state, active) ? step({ ...state, active }, { moved: true }) : lockActivePiece(state)
}

export function softDropStep(state: BlocksState): BlocksStep {
  const fallen = gravityStep(state)
  return fallen.moved ? { ...fallen, state: { ...fallen.state, score: fallen.state.score + 1 } } : fallen
}

/** The piece where it comes to rest. */
export function fallenPiece(state: BlocksState, piece: ActivePiece): ActivePiece {
  let lowest = piece
  for (let next = piece; fits(state, next); next = { ...next, y: next.y + 1 }) lowest = next
  return lowest
}

export function hardDropPiece(state: BlocksState): BlocksStep {
  if (!isFalling(state)) return step(state)
  const active = fallenPiece(state, state.active)
  const score = state.score + 2 * (active.y - state.active.y)
  return { ...lockActivePiece({ ...state, active, score }), moved: true }
}

/** Fewer pieces mean fuller rows. */
export const starsOf = ({ difficulty, lockedPieces }: BlocksState): number =>
  1 + fallingBlocksDifficultyOf(difficulty).stars.filter((most) => lockedPieces <= most).length
