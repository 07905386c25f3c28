/** Parking jam: cars slide along their own axis until the way to the exit is free for one of them. */
import { parkingLevelsOf, type ParkingLevel, type Vehicle } from './levels'

/** Cells of a side. The exit lies beyond the right end of its row. */
export const PARKING_SIZE = 6
export const EXIT_ROW = 2
/** The column of the target once it has driven out. */
const OUTSIDE = 7

export const DIRECTIONS = {
  up: { dx: 0, dy: -1, axis: 'v' },
  down: { dx: 0, dy: 1, axis: 'v' },
  left: { dx: -1, dy: 0, axis: 'h' },
  right: { dx: 1, dy: 0, axis: 'h' },
} as const
export type DirectionId = keyof typeof DIRECTIONS
export const DIRECTION_IDS = Object.keys(DIRECTIONS) as DirectionId[]

export interface ParkingState {
  levelId: string
  /** Never changed: a move makes new ones. */
  vehicles: readonly Vehicle[]
  /** The target has left. */
  escaped: boolean
}

export interface ParkingMove {
  vehicleId: string
  direction: DirectionId
  steps: number
}

export const stateOfLevel = ({ id, vehicles }: ParkingLevel): ParkingState => ({ levelId: id, vehicles, escaped: false })

export function createParkingState(difficultyId: string, index: number): ParkingState {
  const levels = parkingLevelsOf(difficultyId)
  return stateOfLevel(levels[index] ?? levels[0]!)
}

export const vehicleOf = ({ vehicles }: ParkingState, id: string | undefined): Vehicle | undefined => vehicles.find((one) => one.id === id)

type Cells = (Vehicle | undefined)[]

/** Which vehicle stands on each cell, row by row. */
function occupy(vehicles: readonly Vehicle[]): Cells {
  const cells: Cells = Array(PARKING_SIZE * PARKING_SIZE)
  for (const vehicle of vehicles) {
    const step = vehicle.orientation === 'h' ? 1 : PARKING_SIZE
    for (let i = 0; i < vehicle.length; i++) cells[vehicle.y * PARKING_SIZE + vehicle.x + i * step] = vehicle
  }
  return cells
}

/** Only the cell before the vehicle is looked at: the others follow over cells that were free. */
function reachOf(vehicle: Vehicle, direction: DirectionId, cells: Cells): number {
  const { dx, dy, axis } = DIRECTIONS[direction]
  if (axis !== vehicle.orientation) return 0
  const front = dx + dy > 0 ? vehicle.length - 1 : 0
  for (let steps = 1; ; steps++) {
    const x = vehicle.x + dx * (front + steps)
    const y = vehicle.y + dy * (front + steps)
    if (vehicle.target && y === EXIT_ROW && x >= PARKING_SIZE) return steps
    if (x < 0 || y < 0 || x >= PARKING_SIZE || y >= PARKING_SIZE || cells[y * PARKING_SIZE + x]) return steps - 1
  }
}

/** How many cells the vehicle can slide in that direction now; the way out counts as one more. */
export function getSlideReach(state: ParkingState, vehicleId: string, direction: DirectionId): number {
  const vehicle = vehicleOf(state, vehicleId)
  return vehicle && !state.escaped && DIRECTIONS[direction] ? reachOf(vehicle, direction, occupy(state.vehicles)) : 0
}

/** For moves that are known to be free. */
export function moveVehicle(state: ParkingState, { vehicleId, direction, steps }: ParkingMove): ParkingState {
  const { dx, dy } = DIRECTIONS[direction]
  let escaped = false
  const vehicles = state.vehicles.map((vehicle) => {
    if (vehicle.id !== vehicleId) return vehicle
    escaped = vehicle.target && vehicle.x + vehicle.length + dx * steps > PARKING_SIZE
    return { ...vehicle, x: escaped ? OUTSIDE : vehicle.x + dx * steps, y: vehicle.y + dy * steps }
  })
  return { levelId: state.levelId, vehicles, escaped }
}

/** Moves a vehicle as far as it is asked to and can go. */
export function applyParkingMove(state: ParkingState, vehicleId: string, direction: DirectionId, wantedSteps = 1) {
  const steps = Math.min(Math.max(1, Math.floor(wantedSteps) || 1), getSlideReach(state, vehicleId, direction))
  if (!steps) return { state, moved: false, steps, escaped: false }
  const next = moveVehicle(state, { vehicleId, direction, steps })
  return { state: next, moved: true, steps, escaped: next.escaped }
}

const WAYS = { h: ['left', 'right'], v: ['up', 'down'] } as const

/** What a drag does: a vehicle goes all the way. That is enough to get the target out of each position of our car parks. */
function listMovesOf(vehicle: Vehicle, cells: Cells, moves: ParkingMove[] = []): ParkingMove[] {
  for (const direction of WAYS[vehicle.orientation]) {
    const reach = reachOf(vehicle, direction, cells)
    if (reach) moves.push({ vehicleId: vehicle.id, direction, steps: reach })
  }
  return moves
}

export function listParkingMoves({ vehicles, escaped }: ParkingState): ParkingMove[] {
  const moves: ParkingMove[] = []
  const cells = occupy(vehicles)
  if (!escaped) for (const vehicle of vehicles) listMovesOf(vehicle, cells, moves)
  return moves
}

/** 0 for a vehicle that one move takes out of the exit's row, 1 for one that needs more, 2 for one that cannot move. */
function troubleOf(blocker: Vehicle, cells: Cells): number {
  const moves = listMovesOf(blocker, cells)
  const clears = ({ direction, steps }: ParkingMove) => {
    const top = blocker.y + DIRECTIONS[direction].dy * steps
    return top > EXIT_ROW || top + blocker.length <= EXIT_ROW
  }
  return !moves.length ? 2 : blocker.orientation === 'v' && moves.some(clears) ? 0 : 1
}

/** Roughly how many moves the target needs to get out: those of the vehicles before it, or its own. */
export function estimateBlockers({ vehicles, escaped }: ParkingState): number {
  if (escaped) return 0
  const target = vehicles.find((vehicle) => vehicle.target)
  if (!target) return 99
  const cells = occupy(vehicles)
  let sum = 0
  let last: Vehicle | undefined
  for (let x = target.x + target.length; x < PARKING_SIZE; x++) {
    const blocker = cells[EXIT_ROW * PARKING_SIZE + x]
    if (blocker && blocker !== last) sum += 1 + troubleOf(blocker, cells)
    last = blocker
  }
  return sum || 1
}
