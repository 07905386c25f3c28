/** The minefield. Mines are laid only when the first cell is opened, so nobody begins on one. */
import { hashText, seededRandom, shuffleList } from '@/game-kit/rules/random'
import type { MineLevel } from './levels'

export interface MineCell {
  isMine: boolean
  isOpen: boolean
  hasFlag: boolean
  /** How many of the cells around it hold a mine. */
  near: number
}

export interface Minefield {
  seed: string
  rows: number
  cols: number
  mines: number
  status: 'ready' | 'playing' | 'won' | 'lost'
  /** Row by row, from the top left. */
  cells: readonly MineCell[]
  /** Safe cells that are open. */
  opened: number
  flags: number
  /** Flags on safe cells, whether they were taken away again or not. */
  wrongFlags: number
  moves: number
  /** The cell that was opened last, and how many opened with it. */
  last?: { at: number; opened: number }
}

export const newMinefield = ({ rows, cols, mines }: Pick<MineLevel, 'rows' | 'cols' | 'mines'>, seed: string): Minefield => ({
  seed,
  rows,
  cols,
  mines,
  status: 'ready',
  cells: Array.from({ length: rows * cols }, () => ({ isMine: false, isOpen: false, hasFlag: false, near: 0 })),
  opened: 0,
  flags: 0,
  wrongFlags: 0,
  moves: 0,
})

export const safeCells = ({ rows, cols, mines }: Minefield): number => rows * cols - mines
const isOver = ({ status }: Minefield) => status === 'won' || status === 'lost'

/** The up to eight cells around one. */
export function around({ rows, cols }: Pick<Minefield, 'rows' | 'cols'>, at: number): number[] {
  const [row, col] = [Math.floor(at / cols), at % cols]
  const found: number[] = []
  for (let y = Math.max(0, row - 1); y <= Math.min(rows - 1, row + 1); y++)
    for (let x = Math.max(0, col - 1); x <= Math.min(cols - 1, col + 1); x++) if (y !== row || x !== col) found.push(y * cols + x)
  return found
}

/** None at the first cell, and none around it or under a flag where there is room elsewhere. */
function layMines(field: Minefield, first: number): Minefield {
  const { seed, cols, mines, cells } = field
  const near = new Set([first, ...around(field, first)])
  const pools = [
    (at: number) => !near.has(at) && !cells[at]!.hasFlag,
    (at: number) => at !== first && !cells[at]!.hasFlag,
    (at: number) => at !== first,
  ].map((isFree) => [...cells.keys()].filter(isFree))
  const random = seededRandom(hashText(`${seed}:first:${Math.floor(first / cols)}:${first % cols}`), 2654435769)
  const laid = new Set(shuffleList(pools.find((pool) => pool.length >= mines) ?? pools[2]!, random).slice(0, mines))
  return {
    ...field,
    status: 'playing',
    cells: cells.map((cell, at) => ({
      ...cell,
      isMine: laid.has(at),
      near: laid.has(at) ? 0 : around(field, at).filter((one) => laid.has(one)).length,
    })),
    wrongFlags: cells.filter(({ hasFlag }, at) => hasFlag && !laid.has(at)).length,
  }
}

/** The cells that open with this one: where no mine is near, all around it open too. Flags keep theirs closed. */
function spreadFrom(field: Minefield, first: number): Set<number> {
  const opened = new Set([first])
  for (const at of opened)
    if (!field.cells[at]!.near)
      for (const next of around(field, at)) if (!field.cells[next]!.isOpen && !field.cells[next]!.hasFlag) opened.add(next)
  return opened
}

const countFlags = (cells: readonly MineCell[]) => cells.filter(({ hasFlag }) => hasFlag).length

/** Nothing where it can't be opened. */
export function openCell(before: Minefield, at: number): Minefield | undefined {
  const target = before.cells[at]
  if (isOver(before) || !target || target.hasFlag || target.isOpen) return undefined
  const field = before.status === 'ready' ? layMines(before, at) : before
  const moves = field.moves + 1
  if (field.cells[at]!.isMine) {
    const cells = field.cells.map((cell) => (cell.isMine ? { ...cell, isOpen: true, hasFlag: false } : cell))
    return { ...field, status: 'lost', cells, flags: countFlags(cells), moves, last: { at, opened: 0 } }
  }
  const spread = spreadFrom(field, at)
  const opened = field.opened + spread.size
  return {
    ...field,
    status: opened >= safeCells(field) ? 'won' : 'playing',
    cells: field.cells.map((cell, i) => (spread.has(i) ? { ...cell, isOpen: true } : cell)),
    opened,
    moves,
    last: { at, opened: spread.size },
  }
}

/** Sets a flag or takes it away. Nothing where there can be none. */
export function turnFlag(field: Minefield, at: number): Minefield | undefined {
  const target = field.cells[at]
  if (isOver(field) || !target || target.isOpen) return undefined
  const hasFlag = !target.hasFlag
  const isWrong = hasFlag && field.status === 'playing' && !target.isMine
  const cells = field.cells.map((cell, i) => (i === at ? { ...cell, hasFlag } : cell))
  return { ...field, cells, flags: countFlags(cells), wrongFlags: field.wrongFlags + (isWrong ? 1 : 0), moves: field.moves + 1 }
}

/** A safe cell, if possible one that a number with all its flags gives away. */
export function findSafeCell(field: Minefield): number | undefined {
  const { cells, cols, status } = field
  if (status !== 'playing') return undefined
  const safe = [...cells.keys()].filter((at) => !cells[at]!.isOpen && !cells[at]!.hasFlag && !cells[at]!.isMine)
  const isSettled = (at: number) =>
    cells[at]!.isOpen && cells[at]!.near > 0 && around(field, at).filter((one) => cells[one]!.hasFlag).length >= cells[at]!.near
  const knownCells = safe.filter((at) => around(field, at).some(isSettled))
  const diagonal = (at: number) => Math.floor(at / cols) + (at % cols)
  return (knownCells.length ? knownCells : safe).sort((one, other) => diagonal(one) - diagonal(other) || one - other)[0]
}

const WON = 260
const LOST = 180
const EACH = { cell: 4, second: 1.5, move: 2, wrongFlag: 15, hint: 60 }

export interface MineSummary {
  score: number
  stars: number
}

/** A lost round keeps what its cells and seconds are worth. Three stars are for whoever leaves nearly half of the time. */
export function scoreMinefield(field: Minefield, { base, time }: MineLevel, secondsLeft: number, hints: number): MineSummary {
  const { status, opened, moves, wrongFlags } = field
  const end = status === 'won' ? WON : status === 'lost' ? -LOST : 0
  const score =
    base + opened * EACH.cell + secondsLeft * EACH.second + end - moves * EACH.move - wrongFlags * EACH.wrongFlag - hints * EACH.hint
  const extra = score - (base + safeCells(field) * EACH.cell + WON)
  const stars = extra >= time * EACH.second * 0.4 ? 3 : extra >= time * EACH.second * 0.1 ? 2 : 1
  return { score: Math.max(0, Math.round(score)), stars }
}
