/**
 * Finds a way to the end of a warehouse, for hints. It walks through no portal. Each position is one after a push: the steps
 * between two pushes are looked up at once, which makes a hint several times as quick as going step by step.
 */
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
  /** Steps so far, those to come at a guess, and both. */
  g: number
  h: number
  f: number
  pushes: number
  /** The last push, and what stood before it. */
  way?: DirectionId
  by: number
  before?: Node
}

/** What a push counts with the walk to it. So the search makes for the end, and mostly, not always, finds the shortest way. */
const STEPS_A_PUSH = 5
/** With one step a push the way found is the shortest, but the search is longer: it gets so many positions, to answer at once. */
const SHORTEST_NODES = 5000
const WALL = 1
const PORTAL = 2

/** The warehouse as the search needs it. */
function measure({ rows, cols, walls, portals, targets, player }: SokobanLevel) {
  const width = cols + 2
  const at = ({ row, col }: Cell) => (row + 1) * width + col + 1
  const ground = Array<number>((rows + 2) * width).fill(WALL)
  for (let row = 0; row < rows; row++) for (let col = 0; col < cols; col++) ground[at({ row, col })] = 0
  for (const end of portals.flat()) ground[at(end)] = PORTAL
  for (const wall of walls) ground[at(wall)] = WALL
  const ways = SOKOBAN_DIRECTIONS.map(({ id, dx, dy }) => ({ id, by: dy * width + dx }))

  /**
   * How many pushes bring a box from each cell to the nearest target: found by pulling it away from there. Whoever has come out of
   * a portal can push from it.
   */
  const isGround = (cell: number) => !ground[cell] || cell === at(player)
  const pushes = ground.map(() => Infinity)
  const queue = targets.map(at)
  for (const target of queue) pushes[target] = 0
  for (const cell of queue)
    for (const { by } of ways) {
      const from = cell - by
      if (ground[from] || !isGround(from - by) || pushes[from] !== Infinity) continue
      pushes[from] = pushes[cell]! + 1
      queue.push(from)
    }

  /** Of the last walk: how many steps it takes to each cell, -1 where none leads to, and the way of the last one. */
  const steps = new Int16Array(ground.length)
  const came = new Int16Array(ground.length)
  const reached: number[] = []
  function walkFrom(player: number, boxes: number[]) {
    steps.fill(-1)
    steps[player] = 0
    reached.length = 0
    reached.push(player)
    for (const cell of reached)
      for (const { by } of ways) {
        const next = cell + by
        if (ground[next] || steps[next]! >= 0 || boxes.includes(next)) continue
        steps[next] = steps[cell]! + 1
        came[next] = by
        reached.push(next)
      }
  }
  return { at, ways, ground, pushes, steps, came, walkFrom }
}
type Store = ReturnType<typeof measure>

export interface SokobanSolution {
  solved: boolean
  moves: DirectionId[]
  pushes: number
  /** Positions that were looked at. */
  expanded: number
}

function wayTo(node: Node, { ways, came, walkFrom }: Store): DirectionId[] {
  const moves: DirectionId[] = []
  for (let now = node; now.before; now = now.before) {
    moves.unshift(now.way!)
    walkFrom(now.before.player, now.before.boxes)
    for (let cell = now.player - now.by; cell !== now.before.player;) {
      moves.unshift(ways.find(({ by }) => by === came[cell])!.id)
      cell -= came[cell]!
    }
  }
  return moves
}

export function solveSokoban(state: SokobanLevel, { maxNodes = 120_000, stepsAPush = STEPS_A_PUSH } = {}): SokobanSolution {
  const level = normalizeSokobanState(state)
  const limit = Math.max(100, Math.floor(maxNodes) || 0)
  if (isDelivered(level)) return { solved: true, moves: [], pushes: 0, expanded: 0 }

  const store = measure(level)
  const { at, ways, ground, pushes, steps, walkFrom } = store
  const estimate = (boxes: number[]) => boxes.reduce((sum, box) => sum + stepsAPush * pushes[box]!, 0)
  const keyOf = ({ player, boxes }: Pick<Node, 'player' | 'boxes'>) => String.fromCharCode(player, ...boxes)

  const boxes = level.boxes.map(at).sort((one, other) => one - other)
  const h = estimate(boxes)
  const start: Node = { player: at(level.player), boxes, g: 0, h, f: h, pushes: 0, by: 0 }
  const open = smallestFirst<Node>((one, other) => one.f - other.f || one.h - other.h)
  if (h < Infinity) open.push(start)
  const best = new Map([[keyOf(start), 0]])
  let expanded = 0
  for (let node; expanded < limit && (node = open.pop());) {
    // Meanwhile a shorter way has led to the same position.
    if (node.g > best.get(keyOf(node))!) continue
    expanded++
    // Nothing is left to push.
    if (!node.h) return { solved: true, moves: wayTo(node, store), pushes: node.pushes, expanded }
    walkFrom(node.player, node.boxes)
    for (const box of node.boxes)
      for (const { id, by } of ways) {
        const to = box + by
        // A box that can reach no target any more would end the search only later.
        if (steps[box - by]! < 0 || ground[box] || ground[to] === WALL || pushes[to] === Infinity || node.boxes.includes(to)) continue
        const next = node.boxes.map((one) => (one === box ? to : one)).sort((one, other) => one - other)
        const g = node.g + steps[box - by]! + 1
        const key = keyOf({ player: box, boxes: next })
        if ((best.get(key) ?? Infinity) <= g) continue
        best.set(key, g)
        const pushesLeft = estimate(next)
        open.push({ player: box, boxes: next, g, h: pushesLeft, f: g + pushesLeft, pushes: node.pushes + 1, way: id, by, before: node })
      }
  }
  return { solved: false, moves: [], pushes: 0, expanded }
}

/** The shortest way where it can be found at once, else a short one. */
export function findShortWay(state: SokobanLevel): SokobanSolution {
  const shortest = solveSokoban(state, { maxNodes: SHORTEST_NODES, stepsAPush: 1 })
  return shortest.solved || shortest.expanded < SHORTEST_NODES ? shortest : solveSokoban(state)
}

/** The first step on the way to the end, if there is one. */
export function findSokobanHint(state: SokobanLevel) {
  const { moves, pushes } = findShortWay(state)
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
