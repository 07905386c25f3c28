/** Finds a way to the end of a warehouse, for hints. It walks through no portal. */
import { smallestFirst } from '../heap'
import {
  beside,
  directionOf,
  isDelivered,
  isIn,
  normalizeSokobanState,
  SOKOBAN_DIRECTIONS,
  type Cell,
  type DirectionId,
  type SokobanLevel,
} from './state'

interface Node {
  /** Cells are numbers here: row by row, in a grid with a wall around it. */
  player: number
  boxes: number[]
  /** Steps so far, and those so far and to come. */
  g: number
  f: number
  h: number
  pushes: number
  way?: DirectionId
  before?: Node
}

/** The warehouse as the search needs it. */
function measure({ rows, cols, walls, portals, targets }: SokobanLevel) {
  const width = cols + 2
  const at = ({ row, col }: Cell) => (row + 1) * width + col + 1
  const WALL = 1
  const PORTAL = 2
  const ground = Array<number>((rows + 2) * width).fill(WALL)
  for (let row = 0; row < rows; row++) for (let col = 0; col < cols; col++) ground[at({ row, col })] = 0
  for (const end of portals.flat()) ground[at(end)] = PORTAL
  for (const wall of walls) ground[at(wall)] = WALL
  const ways = SOKOBAN_DIRECTIONS.map(({ id, dx, dy }) => ({ id, by: dy * width + dx }))

  /** How many pushes bring a box from each cell to the nearest target: found by pulling it away from there. */
  const pushes = ground.map(() => Infinity)
  const queue = targets.map(at)
  for (const target of queue) pushes[target] = 0
  for (const cell of queue)
    for (const { by } of ways) {
      const from = cell - by
      if (ground[from] || ground[from - by] || pushes[from] !== Infinity) continue
      pushes[from] = pushes[cell]! + 1
      queue.push(from)
    }
  return { at, ways, pushes, isWall: (cell: number) => ground[cell] === WALL, isClosed: (cell: number) => !!ground[cell] }
}

export interface SokobanSolution {
  solved: boolean
  moves: DirectionId[]
  pushes: number
  /** Positions that were looked at. */
  expanded: number
}

function wayTo(node: Node): DirectionId[] {
  const moves: DirectionId[] = []
  for (let at: Node | undefined = node; at?.way; at = at.before) moves.unshift(at.way)
  return moves
}

export function solveSokoban(state: SokobanLevel, { maxNodes = 120_000 } = {}): SokobanSolution {
  const level = normalizeSokobanState(state)
  const limit = Math.max(100, Math.floor(maxNodes) || 0)
  if (isDelivered(level)) return { solved: true, moves: [], pushes: 0, expanded: 0 }

  const { at, ways, pushes, isWall, isClosed } = measure(level)
  const estimate = (boxes: number[]) => boxes.reduce((sum, box) => sum + pushes[box]!, 0)
  const keyOf = (player: number, boxes: number[]) => String.fromCharCode(player, ...boxes)

  const boxes = level.boxes.map(at).sort((one, other) => one - other)
  const h = estimate(boxes)
  const open = smallestFirst<Node>((one, other) => one.f - other.f || one.h - other.h)
  if (h < Infinity) open.push({ player: at(level.player), boxes, g: 0, h, f: h, pushes: 0 })
  const best = new Map([[keyOf(at(level.player), boxes), 0]])
  let expanded = 0
  for (let node; expanded < limit && (node = open.pop());) {
    expanded++
    // Nothing is left to push: the estimate counts pushes.
    if (!node.h) return { solved: true, moves: wayTo(node), pushes: node.pushes, expanded }
    for (const { id, by } of ways) {
      const player = node.player + by
      if (isClosed(player)) continue
      const pushed = node.boxes.indexOf(player)
      let next = node.boxes
      if (pushed >= 0) {
        const box = player + by
        // A box that can reach no target any more would end the search only later.
        if (isWall(box) || next.includes(box) || pushes[box] === Infinity) continue
        next = next.map((one, index) => (index === pushed ? box : one)).sort((one, other) => one - other)
      }
      const g = node.g + 1
      const key = keyOf(player, next)
      if ((best.get(key) ?? Infinity) <= g) continue
      best.set(key, g)
      const left = pushed < 0 ? node.h : estimate(next)
      open.push({ player, boxes: next, g, h: left, f: g + left, pushes: node.pushes + Number(pushed >= 0), way: id, before: node })
    }
  }
  return { solved: false, moves: [], pushes: 0, expanded }
}

/** The first step on the way to the end, if there is one. */
export function findSokobanHint(state: SokobanLevel) {
  const { moves, pushes } = solveSokoban(state)
  const direction = directionOf(moves[0])
  if (!direction) return undefined
  const nextPlayer = beside(state.player, direction)
  return {
    directionId: direction.id,
    direction,
    nextPlayer,
    /** Whether the step pushes a box. */
    pushes: isIn(state.boxes, nextPlayer),
    pathLength: moves.length,
    remainingPushes: pushes,
  }
}
export type SokobanHint = NonNullable<ReturnType<typeof findSokobanHint>>
