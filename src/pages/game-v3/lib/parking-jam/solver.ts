/** Finds the way out of a car park, for hints: the positions that look nearest to the exit are tried first. */
import { smallestFirst } from '../heap'
import type { ParkingLevel } from './levels'
import { estimateBlockers, listParkingMoves, moveVehicle, stateOfLevel, type ParkingMove, type ParkingState } from './rules'

export interface ParkingSolution {
  solved: boolean
  /** How many moves it takes. */
  moves: number
  actions: ParkingMove[]
  /** Positions that were looked at. */
  visited: number
  /** The search ended at its limit. */
  truncated: boolean
}

interface Node {
  state: ParkingState
  /** The move that led here, and from where. */
  action?: ParkingMove
  before?: Node
  cost: number
  priority: number
  order: number
}

/** Each vehicle has three bits for its place: 17 fit into a number, and more would fill the car park. */
const keyOf = ({ vehicles }: ParkingState) => vehicles.reduce((key, { orientation, x, y }) => key * 8 + (orientation === 'h' ? x : y), 0)
const wholeKeyOf = (state: ParkingState) => JSON.stringify(state.vehicles)

/** Whoever asks again in the same position need not wait again. */
const knownSolutions = new Map<string, ParkingSolution>()

function wayTo(node: Node): ParkingMove[] {
  const actions: ParkingMove[] = []
  for (let at: Node | undefined = node; at?.action; at = at.before) actions.unshift(at.action)
  return actions
}

function search(start: ParkingState, limit: number): ParkingSolution {
  const open = smallestFirst<Node>((one, other) => one.priority - other.priority || one.order - other.order)
  open.push({ state: start, cost: 0, priority: estimateBlockers(start), order: 0 })
  const seen = new Set([keyOf(start)])
  let order = 0
  let visited = 0
  for (let node; visited < limit && (node = open.pop());) {
    visited++
    if (node.state.escaped) {
      const actions = wayTo(node)
      return { solved: true, moves: actions.length, actions, visited, truncated: false }
    }
    for (const move of listParkingMoves(node.state)) {
      const state = moveVehicle(node.state, move)
      const key = keyOf(state)
      if (seen.has(key)) continue
      seen.add(key)
      const cost = node.cost + 1
      open.push({ state, action: move, before: node, cost, priority: cost + estimateBlockers(state), order: ++order })
    }
  }
  return { solved: false, moves: 0, actions: [], visited, truncated: visited >= limit }
}

export function solveParkingJam(position: ParkingState | ParkingLevel, limit = 50_000): ParkingSolution {
  const start = 'levelId' in position ? position : stateOfLevel(position)
  const key = wholeKeyOf(start)
  let solution = knownSolutions.get(key)
  if (!solution) knownSolutions.set(key, (solution = search(start, Math.max(100, Math.floor(limit) || 50_000))))
  return solution
}
