/**
 * The pipes: each tap turns one a quarter, and the board is solved when light from the upper left corner reaches every
 * tile. Puzzles are never changed, only replaced.
 */
import type { Random } from '@/game-kit/rules/random'
import { pipePresetOf } from './levels'

export interface PipeTile {
  id: string
  row: number
  col: number
  /** Openings of the solved board: north 1, east 2, south 4, west 8. */
  openings: number
  /** Quarter turns clockwise away from it. */
  rotation: number
  fixed: boolean
  source: boolean
  sink: boolean
}

export interface PipePuzzle {
  difficulty: string
  size: number
  tiles: PipeTile[]
  reference_rotations: number
  /** From the source to the sink, when all pipes lie right. */
  solution_path: number[]
  /** The taps that solve it. */
  solution_actions: { index: number; turns: number }[]
}

export interface PipeHint {
  index: number
  row: number
  col: number
  direction: 'cw' | 'ccw'
  turns: number
}

const DIRECTIONS = [0, 1, 2, 3]
const opposite = (direction: number) => (direction + 2) % 4
const isOpen = (openings: number, direction: number) => !!(openings & (1 << direction))

const turned = (openings: number, rotation: number) => ((openings << rotation) | (openings >> (4 - rotation))) & 15
/** The openings as the tile lies now. */
export const openingsOf = ({ openings, rotation }: PipeTile): number => turned(openings, rotation)
const isStraight = (openings: number) => openings === 5 || openings === 10
/** A straight pipe lies right after half a turn, too. */
const liesRight = (tile: PipeTile) => openingsOf(tile) === tile.openings

function neighbourOf(index: number, direction: number, size: number): number | undefined {
  const row = Math.floor(index / size) + [-1, 0, 1, 0][direction]!
  const col = (index % size) + [0, 1, 0, -1][direction]!
  return row >= 0 && row < size && col >= 0 && col < size ? row * size + col : undefined
}

/** Walks from tile to tile through joined openings; gives for each the one before it, nearest first. */
function spread(openings: number[], size: number, from: number): Map<number, number> {
  const reached = new Map([[from, -1]])
  for (const index of reached.keys())
    for (const direction of DIRECTIONS) {
      const next = neighbourOf(index, direction, size)
      if (next === undefined || reached.has(next)) continue
      if (isOpen(openings[index]!, direction) && isOpen(openings[next]!, opposite(direction))) reached.set(next, index)
    }
  return reached
}

export function traceSolutionPath(tiles: PipeTile[], size: number): number[] {
  const reached = spread(
    tiles.map(({ openings }) => openings),
    size,
    0,
  )
  const path: number[] = []
  for (let index = tiles.length - 1; index >= 0 && reached.has(index); index = reached.get(index)!) path.unshift(index)
  return path
}

/** How many tiles the light passes before each tile that it reaches. */
export function flowOf({ tiles, size }: PipePuzzle): Map<number, number> {
  const source = tiles.findIndex((tile) => tile.source)
  const steps = new Map<number, number>()
  if (source < 0) return steps
  for (const [index, before] of spread(tiles.map(openingsOf), size, source)) steps.set(index, before < 0 ? 0 : steps.get(before)! + 1)
  return steps
}

export const findEnergizedTiles = (puzzle: PipePuzzle): number[] => [...flowOf(puzzle).keys()].sort((one, other) => one - other)
export const isSolved = (puzzle: PipePuzzle): boolean => flowOf(puzzle).size === puzzle.tiles.length

/** Pipes that join all tiles without a ring: from tiles that are joined already, the next is reached, the newest ones first. */
function layPipes(size: number, random: Random): number[] {
  const openings = Array<number>(size * size).fill(0)
  const joined = [0]
  while (joined.length) {
    // Mostly on from the last one, which makes long ways; now and then from anywhere, which makes forks.
    const place = random() < 0.75 ? joined.length - 1 : Math.floor(random() * joined.length)
    const index = joined[place]!
    const ways = DIRECTIONS.filter((direction) => {
      const next = neighbourOf(index, direction, size)
      return next !== undefined && next > 0 && !openings[next]
    })
    if (!ways.length) {
      joined.splice(place, 1)
      continue
    }
    const way = ways[Math.floor(random() * ways.length)]!
    const next = neighbourOf(index, way, size)!
    openings[index]! |= 1 << way
    openings[next]! |= 1 << opposite(way)
    joined.push(next)
  }
  return openings
}

/** A tap turns clockwise, so a tile never begins one turn too far: that would take three taps, and count as one. */
function firstTurn(openings: number, random: Random): number {
  const turns = openings === 15 ? [0] : isStraight(openings) ? [0, 3] : [0, 2, 3]
  return turns[Math.floor(random() * turns.length)]!
}

function layPuzzle(difficulty: string, size: number, turn: (openings: number, index: number) => number, random: Random): PipePuzzle {
  const last = size * size - 1
  const tiles = layPipes(size, random).map((openings, index): PipeTile => {
    const [source, sink] = [index === 0, index === last]
    const fixed = source || sink
    const rotation = fixed ? 0 : turn(openings, index)
    return { id: `pipe-${index}`, row: Math.floor(index / size), col: index % size, openings, rotation, fixed, source, sink }
  })
  const solution_actions = tiles.flatMap(({ rotation }, index) => (rotation ? [{ index, turns: 4 - rotation }] : []))
  return {
    difficulty,
    size,
    tiles,
    reference_rotations: tiles.reduce((sum, { rotation }) => sum + Math.min(rotation, 4 - rotation), 0),
    solution_path: traceSolutionPath(tiles, size),
    solution_actions,
  }
}

export function generatePipePuzzle(difficultyId = 'easy', random: Random = Math.random): PipePuzzle {
  const { id, size } = pipePresetOf(difficultyId)
  let spare: PipePuzzle | undefined
  for (let attempt = 0; attempt < 20; attempt++) {
    const puzzle = layPuzzle(id, size, (openings) => firstTurn(openings, random), random)
    if (isSolved(puzzle) || !puzzle.reference_rotations) continue
    if (puzzle.reference_rotations >= size) return puzzle
    spare ??= puzzle
  }
  return spare ?? layPuzzle(id, size, (_, index) => (index === 1 ? 1 : 0), random)
}

export function rotateTile(puzzle: PipePuzzle, index: number, direction: 'cw' | 'ccw'): PipePuzzle {
  const step = direction === 'cw' ? 1 : 3
  const tiles = puzzle.tiles.map((tile, i) => (i === index && !tile.fixed ? { ...tile, rotation: (tile.rotation + step) % 4 } : tile))
  return { ...puzzle, tiles }
}

/** A pipe that lies wrong, if there is one on the way from the source to the sink. */
export function findPipeHint(puzzle: PipePuzzle): PipeHint | undefined {
  const { tiles, size, solution_path } = puzzle
  if (!tiles.length || isSolved(puzzle)) return undefined
  const path = solution_path.length ? solution_path : traceSolutionPath(tiles, size)
  const wrong = tiles.flatMap((tile, index) => (tile.fixed || liesRight(tile) ? [] : [index]))
  const index = wrong.find((place) => path.includes(place)) ?? wrong[0]
  if (index === undefined) return undefined
  const { row, col, openings, rotation: turned } = tiles[index]!
  const rotation = isStraight(openings) ? 3 : turned
  const cw = (4 - rotation) % 4
  return cw <= rotation ? { index, row, col, direction: 'cw', turns: cw } : { index, row, col, direction: 'ccw', turns: rotation }
}

export interface PipeRound {
  difficultyId: string
  rotations: number
  referenceRotations: number
  hintsUsed: number
  elapsedSeconds: number
}

export function computePipeResult({ difficultyId, rotations, referenceRotations, hintsUsed, elapsedSeconds }: PipeRound) {
  const { time_limit, base_score } = pipePresetOf(difficultyId)
  const taps = Math.max(1, Math.floor(rotations))
  const fewest = Math.max(1, Math.floor(referenceRotations))
  const efficiency = Math.max(0.5, Math.min(1, 1 - 0.08 * Math.max(0, taps / fewest - 1)))
  const share = Math.min(1, Math.max(0, elapsedSeconds / time_limit))
  const timeBonus = Math.round(180 * (1 - share))
  return {
    score: Math.max(100, Math.round(base_score * efficiency + timeBonus - 45 * hintsUsed)),
    stars: taps <= fewest && share <= 0.72 ? 3 : taps <= fewest + Math.max(3, Math.ceil(0.18 * fewest)) ? 2 : 1,
    efficiency: Math.round(100 * efficiency),
    time_bonus: timeBonus,
    rotation_delta: taps - fewest,
  }
}
export type PipeResult = ReturnType<typeof computePipeResult>

export const lostPipeResult = (rotations: number, referenceRotations: number): PipeResult => ({
  score: 0,
  stars: 0,
  efficiency: 0,
  time_bonus: 0,
  rotation_delta: rotations - referenceRotations,
})
