/** A square tray of numbered tiles with one free cell, as all slide puzzles have it. Its cells are listed row by row; 0 is the free one. */
import type { Random } from '@/game-kit/rules/random'

export type Tray = readonly number[]

export const sideOf = (tray: Tray): number => Math.sqrt(tray.length)
export const solvedTray = (side: number): number[] => Array.from({ length: side * side }, (_, cell) => (cell + 1) % (side * side))
export const isInPlace = (tray: Tray, cell: number): boolean => tray[cell] === cell + 1
export const isSolved = (tray: Tray): boolean => tray.every((value, cell) => !value || value === cell + 1)

/** Above, below, left and right of a cell, as far as they are there. */
export function neighboursOf(cell: number, side: number): number[] {
  const [row, column] = [Math.floor(cell / side), cell % side]
  return [
    ...(row > 0 ? [cell - side] : []),
    ...(row < side - 1 ? [cell + side] : []),
    ...(column > 0 ? [cell - 1] : []),
    ...(column < side - 1 ? [cell + 1] : []),
  ]
}

/** The cells whose tiles can move now. */
export const movableCells = (tray: Tray): number[] => neighboursOf(tray.indexOf(0), sideOf(tray))

/** The tray after a tile went into the free cell, or nothing when it does not lie beside it. */
export function slideTile(tray: Tray, cell: number): number[] | undefined {
  if (!movableCells(tray).includes(cell)) return undefined
  const next = [...tray]
  next[tray.indexOf(0)] = tray[cell]!
  next[cell] = 0
  return next
}

/**
 * A tray mixed by moves from the solved one, so that it can be solved. `ahead` never takes the last move back, which mixes
 * better in fewer moves.
 */
export function mixedTray(side: number, moves: number, random: Random, { ahead = false } = {}): number[] {
  const tray = solvedTray(side)
  let free = tray.length - 1
  let last = -1
  for (let move = 0; move < moves; move++) {
    const ways = neighboursOf(free, side).filter((cell) => !ahead || cell !== last)
    const next = ways[Math.floor(random() * ways.length)]!
    tray[free] = tray[next]!
    tray[next] = 0
    last = free
    free = next
  }
  return isSolved(tray) ? mixedTray(side, moves, random, { ahead }) : tray
}
