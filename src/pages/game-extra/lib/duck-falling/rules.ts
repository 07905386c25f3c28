/**
 * Duck blocks: pieces sink into a table, and rows that are full go. One piece in some carries an egg, a bomb or a rocket.
 * A round is one record, which these functions change; the state of chance travels with it, so the same seed gives the same pieces.
 */
import { ASIDE, canPlacePiece, widthOf, type Offset } from '@/game-kit/rules/blocks'
import { drawRandom, shuffleList } from '@/game-kit/rules/random'
import { COLUMNS, dropInterval, KINDS, levelFor, ROWS, SCORING, SPECIAL_CHANCE, SPECIALS, TARGET_LINES, type Special } from './levels'

export interface FallingCell {
  kind: number
  special: Special
}

export interface DuckFallingPiece {
  kind: number
  /** Quarter turns, 0 to 3. */
  rotation: number
  /** Column and row of its upper left corner. */
  x: number
  y: number
  special: Special
  /** Which of its cells carries the special. */
  special_index: number
  /** Counted from 1. */
  sequence: number
}

type ScoreReason = 'piece_lock' | 'bomb_clear' | 'line_clear' | 'egg_bonus' | 'hard_drop'

export interface DuckFallingScoreEvent {
  reason: ScoreReason
  amount: number
  /** How many pieces had come and how many rows had gone by then. */
  piece: number
  lines: number
}

export interface DuckFallingState {
  seed: number
  /** Two sources of chance: one for the shapes, one for what they carry. */
  rng_state: number
  sim_rng_state: number
  /** Kinds still to come. */
  bag: number[]
  next_sequence: number
  /** Row by row from the top; a free cell is null. */
  board: (FallingCell | null)[][]
  current?: DuckFallingPiece
  next?: DuckFallingPiece
  status: 'PLAYING' | 'TARGET' | 'GAME_OVER'
  score: number
  lines: number
  level: number
  event_count: number
  score_events: DuckFallingScoreEvent[]
  pieces_spawned: number
  pieces_locked: number
  hard_drop_rows: number
  bomb_cleared: number
  /** Rows with an egg that went, bombs that went off, fast pieces that filled a row. */
  special_effects: { egg: number; bomb: number; speed: number }
  /** The rows that went last, as they lay before, and the seconds for which they still flash. */
  flash_rows: number[]
  flash_remaining: number
  /** Seconds gathered towards the next row. */
  drop_accumulator: number
  elapsed_seconds: number
  last_lock?: {
    piece_sequence: number
    kind: number
    special: Special
    lines_cleared: number
    bomb_removed: number
    score_added: number
    speed_multiplier: number
  }
}

const MOST_EVENTS = 10_000
const MOST_ROWS_A_STEP = 16

const emptyRow = (): (FallingCell | null)[] => Array.from({ length: COLUMNS }, () => null)
export const cellsOf = ({ kind, rotation }: DuckFallingPiece): Offset[] => KINDS[kind]![rotation]!
const fits = ({ board }: DuckFallingState, piece: DuckFallingPiece) => canPlacePiece(board, cellsOf(piece), piece.x, piece.y)

export function createDuckFallingState(seed: unknown): DuckFallingState {
  const start = Math.floor(Number(seed) || 0) >>> 0 || 2654435769
  const state: DuckFallingState = {
    seed: start,
    rng_state: start,
    sim_rng_state: (start ^ 2779096485) >>> 0,
    bag: [],
    next_sequence: 1,
    board: Array.from({ length: ROWS }, emptyRow),
    status: 'PLAYING',
    score: 0,
    lines: 0,
    level: 1,
    event_count: 0,
    score_events: [],
    pieces_spawned: 0,
    pieces_locked: 0,
    hard_drop_rows: 0,
    bomb_cleared: 0,
    special_effects: { egg: 0, bomb: 0, speed: 0 },
    flash_rows: [],
    flash_remaining: 0,
    drop_accumulator: 0,
    elapsed_seconds: 0,
  }
  spawnDuckFallingPiece(state)
  return state
}

/** The next fraction of one of the state's two sources. */
function draw(state: DuckFallingState, from: 'rng_state' | 'sim_rng_state'): number {
  const random = { state: state[from] }
  const fraction = drawRandom(random)
  state[from] = random.state
  return fraction
}

/** A bag holds each kind once, so none stays away for long. */
function makePiece(state: DuckFallingState): DuckFallingPiece {
  if (!state.bag.length) state.bag = shuffleList([...KINDS.keys()], () => draw(state, 'rng_state'))
  const kind = state.bag.pop()!
  const special = SPECIALS[Math.floor(draw(state, 'sim_rng_state') / SPECIAL_CHANCE)] ?? 'normal'
  const special_index = Math.floor(draw(state, 'sim_rng_state') * KINDS[kind]![0]!.length)
  return { kind, rotation: 0, x: 0, y: 0, special, special_index, sequence: state.next_sequence++ }
}

/** Answers whether the piece found room; without any, the round is lost. */
export function spawnDuckFallingPiece(state: DuckFallingState): boolean {
  if (state.status !== 'PLAYING') return false
  const piece = state.next ?? makePiece(state)
  piece.x = Math.floor((COLUMNS - widthOf(cellsOf(piece))) / 2)
  state.current = piece
  state.next = makePiece(state)
  state.pieces_spawned++
  state.drop_accumulator = 0
  if (fits(state, piece)) return true
  state.status = 'GAME_OVER'
  return false
}

const falling = ({ status, current }: DuckFallingState) => (status === 'PLAYING' ? current : undefined)

/** Takes the piece to another place or turn, if there is room. */
function tryPiece(state: DuckFallingState, piece: DuckFallingPiece): boolean {
  if (!fits(state, piece)) return false
  state.current = piece
  return true
}

const WAYS = { left: -1, right: 1, down: 0 }

/** To the side by one column, or down by one row. */
export function moveDuckFallingPiece(state: DuckFallingState, direction: keyof typeof WAYS | number) {
  const piece = falling(state)
  if (!piece) return { ok: false, reason: 'not-playing' as const }
  const way = typeof direction === 'number' ? Math.sign(direction) : WAYS[direction]
  const ok = tryPiece(state, { ...piece, x: piece.x + way, y: piece.y + (way ? 0 : 1) })
  return ok ? { ok, direction: way } : { ok, reason: way ? ('blocked' as const) : ('floor' as const) }
}

/** Beside a wall or other pieces it moves aside. `kick` tells by how much. */
export function rotateDuckFallingPiece(state: DuckFallingState) {
  const piece = falling(state)
  if (!piece) return { ok: false }
  const rotation = (piece.rotation + 1) % KINDS[piece.kind]!.length
  const kick = ASIDE.find((aside) => tryPiece(state, { ...piece, rotation, x: piece.x + aside }))
  return kick === undefined ? { ok: false } : { ok: true, rotation, kick }
}

/** How many rows the piece would fall. */
export function roomBelow(state: DuckFallingState, piece: DuckFallingPiece): number {
  let rows = 0
  while (fits(state, { ...piece, y: piece.y + rows + 1 })) rows++
  return rows
}

export function hardDropDuckFallingPiece(state: DuckFallingState) {
  const piece = falling(state)
  if (piece) {
    const rows = roomBelow(state, piece)
    state.current = { ...piece, y: piece.y + rows }
    state.hard_drop_rows += rows
    awardDuckFallingScore(state, 'hard_drop', Math.min(SCORING.hardDropScoreCap, rows * SCORING.hardDropScorePerRow))
  }
  return lockDuckFallingPiece(state)
}

/** Answers what was really given: an event and a round have their limits. */
export function awardDuckFallingScore(state: DuckFallingState, reason: ScoreReason, amount: number): number {
  const { maxRoundScore, scorePerEventCap } = SCORING
  const before = state.score
  let rest = Math.max(0, Math.floor(Number(amount) || 0))
  while (rest > 0 && state.score < maxRoundScore && state.event_count < MOST_EVENTS) {
    const part = Math.min(rest, scorePerEventCap, maxRoundScore - state.score)
    state.score_events.push({ reason, amount: part, piece: state.pieces_spawned, lines: state.lines })
    state.event_count++
    state.score += part
    rest -= part
  }
  return state.score - before
}

/** Empties the cells around the bomb, its own piece among them. */
function explode(state: DuckFallingState, row: number, column: number): number {
  let removed = 0
  for (const line of state.board.slice(Math.max(0, row - 1), row + 2))
    for (let x = Math.max(0, column - 1); x <= Math.min(COLUMNS - 1, column + 1); x++) {
      if (line[x]) removed++
      line[x] = null
    }
  state.bomb_cleared += removed
  state.special_effects.bomb++
  awardDuckFallingScore(state, 'bomb_clear', SCORING.bombScore)
  return removed
}

/** What lies above a full row sinks. Answers how many went, and the points for them. */
function clearRows(state: DuckFallingState, multiplier: number): { lines: number; points: number } {
  const full = state.board.flatMap((line, row) => (line.every(Boolean) ? [row] : []))
  if (!full.length) return { lines: 0, points: 0 }
  const eggRows = full.filter((row) => state.board[row]!.some((cell) => cell?.special === 'egg')).length
  const award = (times: number, reason: ScoreReason, amount: number) =>
    Array.from({ length: times }, () => awardDuckFallingScore(state, reason, amount)).reduce((sum, part) => sum + part, 0)
  const points =
    award(full.length, 'line_clear', Math.round(SCORING.lineScore * multiplier)) + award(eggRows, 'egg_bonus', SCORING.eggBonus)
  state.special_effects.egg += eggRows
  state.board = [...full.map(emptyRow), ...state.board.filter((_, row) => !full.includes(row))]
  state.lines += full.length
  state.level = levelFor(state.lines)
  state.flash_rows = full
  state.flash_remaining = SCORING.flashDurationSeconds
  return { lines: full.length, points }
}

export function lockDuckFallingPiece(state: DuckFallingState) {
  const piece = falling(state)
  if (!piece) return { locked: false, reason: 'not-playing' as const }
  const { kind, special, special_index, sequence } = piece
  const cells = cellsOf(piece).map(([row, column]): Offset => [piece.y + row, piece.x + column])
  state.current = undefined
  if (cells.some(([row, column]) => state.board[row]?.[column] === undefined)) {
    state.status = 'GAME_OVER'
    return { locked: false, reason: 'out-of-bounds' as const }
  }

  cells.forEach(([row, column], i) => (state.board[row]![column] = { kind, special: i === special_index ? special : 'normal' }))
  state.pieces_locked++
  awardDuckFallingScore(state, 'piece_lock', SCORING.lockScore)
  const isBomb = special === 'bomb'
  const bomb_removed = isBomb ? explode(state, ...(cells[special_index] ?? cells[0]!)) : 0
  const speed_multiplier = special === 'speed' ? SCORING.speedScoreMultiplier : 1
  const { lines, points } = clearRows(state, speed_multiplier)
  if (special === 'speed' && lines) state.special_effects.speed++
  state.last_lock = {
    piece_sequence: sequence,
    kind,
    special,
    lines_cleared: lines,
    bomb_removed,
    score_added: SCORING.lockScore + points + (isBomb ? SCORING.bombScore : 0),
    speed_multiplier,
  }

  if (state.lines >= TARGET_LINES) state.status = 'TARGET'
  else spawnDuckFallingPiece(state)
  return { locked: true, lines, status: state.status }
}

export function stepDuckFallingState(state: DuckFallingState, dt: number): void {
  if (state.status !== 'PLAYING') return
  const seconds = Math.min(2, Math.max(0, Number(dt) || 0))
  state.elapsed_seconds += seconds
  state.flash_remaining = Math.max(0, state.flash_remaining - seconds)
  state.drop_accumulator += seconds
  for (let rows = 0; rows < MOST_ROWS_A_STEP && state.status === 'PLAYING'; rows++) {
    const interval = dropInterval(state.lines, state.current?.special ?? 'normal')
    if (state.drop_accumulator < interval) break
    state.drop_accumulator -= interval
    if (!moveDuckFallingPiece(state, 'down').ok) lockDuckFallingPiece(state)
  }
}

const RESULTS = { TARGET: 'win', GAME_OVER: 'lose', PLAYING: 'draw' } as const

export interface DuckFallingSummary {
  score: number
  event_count: number
  result: 'win' | 'lose' | 'draw'
  lines: number
  level: number
  pieces: number
  bomb_cleared: number
  max_score_event: number
}

export const buildDuckFallingSummary = (state: DuckFallingState): DuckFallingSummary => ({
  score: state.score,
  event_count: state.event_count,
  result: RESULTS[state.status],
  lines: state.lines,
  level: state.level,
  pieces: state.pieces_locked,
  bomb_cleared: state.bomb_cleared,
  max_score_event: Math.max(0, ...state.score_events.map(({ amount }) => amount)),
})
