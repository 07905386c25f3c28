/**
 * Dark chess: on each turn a side turns one piece face up, or moves one of its own, which takes pieces of its rank or below.
 * States are never changed, only replaced.
 */
import { seededRandom, shuffleList } from '@/game-kit/rules/random'
import { seedFrom } from '../seed'
import { DARK_CHESS_KINDS, DARK_CHESS_PIECE_COUNTS, type Faction } from './levels'

export const DARK_CHESS_ROWS = 8
export const DARK_CHESS_COLS = 4
const GENERAL = 7
const CANNON = 2
const SOLDIER = 1

export interface DarkChessPiece {
  id: string
  faction: Faction
  rank: number
  revealed: boolean
  /** What stands on it. */
  label: string
  value: number
}

export interface Cell {
  row: number
  col: number
}
export interface Reveal extends Cell {
  type: 'reveal'
}
export interface Move {
  type: 'move'
  from: Cell
  to: Cell
  capture: boolean
  /** Of the piece that stands there. */
  targetValue: number
}
export type DarkChessAction = Reveal | Move

export type LastAction =
  | { type: 'reveal'; actor: Faction; row: number; col: number; piece: DarkChessPiece }
  | { type: 'move' | 'capture'; actor: Faction; from: Cell; to: Cell; piece: DarkChessPiece; captured?: DarkChessPiece }

export interface DarkChessState {
  /** Row by row. */
  board: readonly (DarkChessPiece | undefined)[]
  /** Who is to act. */
  turn: Faction
  winner?: Faction
  over: boolean
  moveCount: number
  lastAction?: LastAction
  /** The pieces that each side has lost. */
  captured: Record<Faction, readonly DarkChessPiece[]>
  seed: number
}

export const opponentOf = (faction: Faction): Faction => (faction === 'red' ? 'black' : 'red')
export const cellIndex = ({ row, col }: Cell): number => row * DARK_CHESS_COLS + col
export const cellAt = (index: number): Cell => ({ row: Math.floor(index / DARK_CHESS_COLS), col: index % DARK_CHESS_COLS })
const isSame = (one: Cell, other: Cell) => one.row === other.row && one.col === other.col

const piecesOf = (faction: Faction): DarkChessPiece[] =>
  Object.entries(DARK_CHESS_PIECE_COUNTS).flatMap(([rank, count]) =>
    Array.from({ length: count }, (_, i) => {
      const kind = DARK_CHESS_KINDS[Number(rank)]!
      return { id: `${faction}-${rank}-${i + 1}`, faction, rank: Number(rank), revealed: false, label: kind[faction], value: kind.value }
    }),
  )

export function darkChessDeal(seed: string | number = Date.now(), first: Faction = 'red'): DarkChessState {
  const reduced = seedFrom(seed)
  return {
    board: shuffleList([...piecesOf('red'), ...piecesOf('black')], seededRandom(reduced, 0)),
    turn: first,
    over: false,
    moveCount: 0,
    captured: { red: [], black: [] },
    seed: reduced,
  }
}

/** Up, down, left, right. */
const WAYS = [
  [-1, 0],
  [1, 0],
  [0, -1],
  [0, 1],
] as const
/** For each cell the cells that lie one after the other in each direction. */
const ROADS = Array.from({ length: DARK_CHESS_ROWS * DARK_CHESS_COLS }, (_, cell) =>
  WAYS.map(([down, right]) => {
    const road: number[] = []
    let { row, col } = cellAt(cell)
    for (row += down, col += right; row >= 0 && row < DARK_CHESS_ROWS && col >= 0 && col < DARK_CHESS_COLS; row += down, col += right)
      road.push(cellIndex({ row, col }))
    return road
  }),
)

/** The general takes all but soldiers, and soldiers take the general. */
const takes = (rank: number, other: number) =>
  rank === GENERAL ? other !== SOLDIER : rank >= other || (rank === SOLDIER && other === GENERAL)

export function darkChessCellActions(
  { board, over, turn }: DarkChessState,
  row: number,
  col: number,
  faction: Faction = turn,
): DarkChessAction[] {
  const cell = cellIndex({ row, col })
  const piece = board[cell]
  if (!piece || over) return []
  if (!piece.revealed) return [{ type: 'reveal', row, col }]
  if (piece.faction !== faction) return []

  const actions: DarkChessAction[] = []
  const go = (to: number) => {
    const target = board[to]
    actions.push({ type: 'move', from: { row, col }, to: cellAt(to), capture: !!target, targetValue: target?.value ?? 0 })
  }
  const isPrey = (to: number | undefined) => to !== undefined && !!board[to]?.revealed && board[to].faction !== faction
  for (const road of ROADS[cell]!) {
    const next = road[0]
    if (next === undefined) continue
    if (!board[next]) go(next)
    else if (piece.rank !== CANNON && isPrey(next) && takes(piece.rank, board[next].rank)) go(next)
    if (piece.rank !== CANNON) continue
    // It jumps over exactly one piece, whatever that is.
    const prey = road.filter((at) => board[at])[1]
    if (isPrey(prey)) go(prey!)
  }
  return actions
}

export function darkChessAllActions(state: DarkChessState, faction: Faction = state.turn): DarkChessAction[] {
  const actions: DarkChessAction[] = []
  for (let row = 0; row < DARK_CHESS_ROWS; row++)
    for (let col = 0; col < DARK_CHESS_COLS; col++) actions.push(...darkChessCellActions(state, row, col, faction))
  return actions
}

/** Nothing when the rules forbid it. */
export function darkChessApplyAction(state: DarkChessState, action: DarkChessAction): DarkChessState | undefined {
  if (state.over) return undefined
  const actor = state.turn
  const board = [...state.board]
  const done = (lastAction: LastAction, captured = state.captured) =>
    darkChessCheckEnd({ ...state, board, captured, lastAction, turn: opponentOf(actor), moveCount: state.moveCount + 1 }, actor)

  if (action.type === 'reveal') {
    const cell = cellIndex(action)
    const piece = board[cell]
    if (!piece || piece.revealed) return undefined
    const shown = (board[cell] = { ...piece, revealed: true })
    return done({ type: 'reveal', actor, row: action.row, col: action.col, piece: shown })
  }

  const { from, to } = action
  const piece = board[cellIndex(from)]
  const isAllowed = darkChessCellActions(state, from.row, from.col).some((one) => one.type === 'move' && isSame(one.to, to))
  if (!piece?.revealed || !isAllowed) return undefined
  const captured = board[cellIndex(to)]
  board[cellIndex(to)] = piece
  board[cellIndex(from)] = undefined
  const last = { actor, from, to, piece }
  if (!captured) return done({ ...last, type: 'move' })
  const foe = captured.faction
  return done({ ...last, type: 'capture', captured }, { ...state.captured, [foe]: [...state.captured[foe], captured] })
}

/** Who has no piece left, or none that can do anything, has lost. A piece that lies face down can always be turned. */
function darkChessCheckEnd(state: DarkChessState, actor: Faction): DarkChessState {
  const { board, turn } = state
  const canAct = board.some((piece) => piece && !piece.revealed) || darkChessAllActions(state).length > 0
  return canAct && board.some((piece) => piece?.faction === turn) ? state : { ...state, over: true, winner: actor }
}

/** What a side's pieces are worth, those that lie face down too. */
export const darkChessMaterial = ({ board }: DarkChessState, faction: Faction): number =>
  board.reduce((sum, piece) => sum + (piece?.faction === faction ? piece.value : 0), 0)
export const darkChessPieceCount = ({ board }: DarkChessState, faction: Faction): number =>
  board.filter((piece) => piece?.faction === faction).length
export const hiddenCount = ({ board }: DarkChessState): number => board.filter((piece) => piece && !piece.revealed).length
