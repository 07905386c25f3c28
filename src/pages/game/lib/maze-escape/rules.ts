/**
 * The maze: from the upper left corner to the lower right one, with a locked door on the way and its key before it. Between
 * two cells there is exactly one way. Cells are counted row by row.
 */
import { hashText, seededRandom, type Random } from '@/game-kit/rules/random'
import { SIGHT, type MazeLevel } from './levels'

export interface Maze {
  size: number
  /** For each cell, where it is open: north 1, east 2, south 4, west 8. */
  open: readonly number[]
  key: number
  door: number
  /** From the entrance to the exit, with both. */
  way: readonly number[]
  /** So many steps are allowed. */
  limit: number
}

/** Where somebody stands, and what happened on the way there. */
export interface Walk {
  at: number
  hasKey: boolean
  isDoorOpen: boolean
  /** All cells that were seen so far. */
  seen: ReadonlySet<number>
  steps: number
  /** Moves that were refused. */
  blocked: number
}

export interface MazeGame {
  maze: Maze
  walk: Walk
}

export const exitOf = ({ size }: Pick<Maze, 'size'>): number => size * size - 1
export const stepsLeft = ({ maze, walk }: MazeGame): number => Math.max(0, maze.limit - walk.steps)

type Plan = Pick<Maze, 'size' | 'open'>

/** The cells on the four sides, each with the side's number; none beyond the edge. */
function sidesOf(size: number, at: number): [side: number, next: number][] {
  const [row, col] = [Math.floor(at / size), at % size]
  const sides: [number, number, boolean][] = [
    [1, at - size, row > 0],
    [2, at + 1, col < size - 1],
    [4, at + size, row < size - 1],
    [8, at - 1, col > 0],
  ]
  return sides.filter(([, , isInside]) => isInside).map(([side, next]) => [side, next])
}
const OPPOSITE: Record<number, number> = { 1: 4, 2: 8, 4: 1, 8: 2 }

/** Where one step leads, doors or not. */
export const nextTo = ({ size, open }: Plan, at: number): number[] =>
  sidesOf(size, at).flatMap(([side, next]) => (open[at]! & side ? [next] : []))

function carve(size: number, random: Random): number[] {
  const open = Array.from({ length: size * size }, () => 0)
  const trail = [0]
  while (trail.length) {
    const at = trail.at(-1)!
    const free = sidesOf(size, at).filter(([, next]) => next && !open[next])
    if (!free.length) {
      trail.pop()
      continue
    }
    const [side, next] = free[Math.floor(random() * free.length)]!
    open[at]! |= side
    open[next]! |= OPPOSITE[side]!
    trail.push(next)
  }
  return open
}

/** With both ends. */
export function wayBetween(plan: Plan, from: number, to: number): number[] {
  const cameFrom = new Map([[from, from]])
  for (const at of cameFrom.keys()) for (const next of nextTo(plan, at)) if (!cameFrom.has(next)) cameFrom.set(next, at)
  const way = [to]
  while (way[0] !== from) way.unshift(cameFrom.get(way[0]!)!)
  return way
}

/** The cell itself, and what a few steps reach. */
export function seenFrom(plan: Plan, at: number): Set<number> {
  const seen = new Set([at])
  for (let step = 0; step < SIGHT; step++) for (const cell of [...seen]) nextTo(plan, cell).forEach((next) => seen.add(next))
  return seen
}

export function dealMaze({ size, spare }: Pick<MazeLevel, 'size' | 'spare'>, seed: string): MazeGame {
  const random = seededRandom(hashText(seed), 0)
  const plan = { size, open: carve(size, random) }
  const way = wayBetween(plan, 0, exitOf(plan))
  // The key lies in the first third of the way, the door at least two cells behind it and never at the exit.
  const keyAt = 1 + Math.floor(random() * Math.max(2, Math.floor((way.length - 2) / 3)))
  const doorAt = keyAt + 2 + Math.floor(random() * (way.length - 2 - (keyAt + 2) + 1))
  const steps = way.length - 1
  return {
    maze: { ...plan, way, key: way[keyAt]!, door: way[doorAt]!, limit: Math.max(steps + spare, Math.ceil(steps * 1.3)) },
    walk: { at: 0, hasKey: false, isDoorOpen: false, seen: seenFrom(plan, 0), steps: 0, blocked: 0 },
  }
}

export type MazeMove = 'wall' | 'locked' | 'moved' | 'key' | 'door' | 'out'

/** One step to a cell beside. A refused one is counted. */
export function stepTo({ maze, walk }: MazeGame, to: number): { game: MazeGame; move: MazeMove } {
  const isLocked = to === maze.door && !walk.hasKey
  if (isLocked || !nextTo(maze, walk.at).includes(to))
    return {
      game: { maze, walk: { ...walk, blocked: walk.blocked + 1 } },
      move: nextTo(maze, walk.at).includes(to) ? 'locked' : 'wall',
    }
  const next: Walk = {
    ...walk,
    at: to,
    hasKey: walk.hasKey || to === maze.key,
    isDoorOpen: walk.isDoorOpen || to === maze.door,
    seen: new Set([...walk.seen, ...seenFrom(maze, to)]),
    steps: walk.steps + 1,
  }
  const move = to === exitOf(maze) ? 'out' : to === maze.key ? 'key' : to === maze.door ? 'door' : 'moved'
  return { game: { maze, walk: next }, move }
}

/** From here to the exit, by the key as long as that is missing. */
export function findWayOut({ maze, walk }: MazeGame): number[] {
  if (walk.hasKey) return wayBetween(maze, walk.at, exitOf(maze))
  return [...wayBetween(maze, walk.at, maze.key), ...wayBetween(maze, maze.key, exitOf(maze)).slice(1)]
}

export interface MazeSummary {
  score: number
  stars: number
  time_bonus: number
  step_bonus: number
}

interface Used {
  elapsed: number
  hintsUsed: number
  undosUsed: number
}

/** Whoever is not out yet has a small part of the base. */
export function scoreMaze({ maze, walk }: MazeGame, { base, time }: MazeLevel, { elapsed, hintsUsed, undosUsed }: Used): MazeSummary {
  const isOut = walk.at === exitOf(maze)
  const share = Math.min(1, elapsed / time)
  const detour = Math.max(1, walk.steps / (maze.way.length - 1))
  const time_bonus = Math.round(210 * (1 - share))
  const step_bonus = Math.round(170 * Math.max(0, 1.45 - detour))
  const penalty = 55 * hintsUsed + 18 * undosUsed + 7 * walk.blocked
  const score = Math.max(100, Math.round(isOut ? base : 0.18 * base) + time_bonus + step_bonus - penalty)
  const stars =
    isOut && share <= 0.65 && detour <= 1.16 && !hintsUsed && walk.blocked <= 1
      ? 3
      : isOut && share <= 0.85 && detour <= 1.45 && hintsUsed <= 1 && walk.blocked <= 3
        ? 2
        : 1
  return { score, stars, time_bonus, step_bonus }
}
