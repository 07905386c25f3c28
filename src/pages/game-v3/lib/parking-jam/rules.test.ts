import { expect, it } from 'vitest'
import { PARKING_LEVELS, parkingDifficultyOf, type Vehicle } from './levels'
import {
  applyParkingMove,
  DIRECTION_IDS,
  estimateBlockers,
  getSlideReach,
  listParkingMoves,
  moveVehicle,
  stateOfLevel,
  type ParkingState,
} from './rules'
import { parkingStarsOf, scoreParking } from './score'
import { solveParkingJam } from './solver'

/** A car park as it is drawn: each letter is a vehicle, T the target. */
function park(...rows: string[]): ParkingState {
  const found = new Map<string, Vehicle>()
  rows.forEach((row, y) =>
    Array.from(row).forEach((id, x) => {
      const vehicle = found.get(id)
      if (vehicle) Object.assign(vehicle, { length: vehicle.length + 1, orientation: vehicle.y === y ? 'h' : 'v' })
      else if (id !== '.') found.set(id, { id, x, y, length: 1, orientation: 'h', target: id === 'T' })
    }),
  )
  return { levelId: 'drawn', vehicles: [...found.values()], escaped: false }
}

const levels = Object.values(PARKING_LEVELS).flat()
it.each(levels)('frees the target of $id in $par moves, and in no fewer', (level) => {
  const { solved, moves, actions, truncated } = solveParkingJam(level)
  expect({ solved, moves, truncated }).toEqual({ solved: true, moves: level.par, truncated: false })
  const end = actions.reduce(
    (state, { vehicleId, direction, steps }) => applyParkingMove(state, vehicleId, direction, steps).state,
    stateOfLevel(level),
  )
  expect(end.escaped).toBe(true)

  // Layer by layer, by any number of cells: the target is out for the first time after `par` moves.
  let layer = [stateOfLevel(level)]
  const seen = new Set<string>()
  for (let moves = 1; moves < level.par; moves++) {
    const next = layer.flatMap((state) =>
      listParkingMoves(state).flatMap(({ steps, ...move }) =>
        Array.from({ length: steps }, (_, i) => moveVehicle(state, { ...move, steps: i + 1 })),
      ),
    )
    expect(next.some(({ escaped }) => escaped)).toBe(false)
    layer = next.filter((state) => {
      const key = state.vehicles.map(({ x, y }) => `${x}${y}`).join()
      return !seen.has(key) && !!seen.add(key)
    })
  }
})

const jam = park('a..b..', 'a..b..', 'aTTb..', '....c.', '....c.', 'dd....')
it.each([
  ['b', 'down', 5, { moved: true, steps: 3, escaped: false }],
  ['b', 'up', 1, { moved: false, steps: 0 }],
  ['b', 'left', 1, { moved: false }],
  ['d', 'right', 0, { moved: true, steps: 1 }],
  ['d', 'right', Number.NaN, { steps: 1 }],
  ['T', 'right', 1, { moved: false }],
  ['nobody', 'up', 1, { moved: false }],
] as const)('moves %s %s by %s', (id, way, steps, done) => {
  const before = structuredClone(jam)
  expect(applyParkingMove(jam, id, way, steps)).toMatchObject(done)
  expect(jam).toEqual(before)
})

it('lets the target out only when it drives beyond the edge', () => {
  const free = park('......', '......', '...TT.')
  expect(getSlideReach(free, 'T', 'right')).toBe(2)
  expect(applyParkingMove(free, 'T', 'right', 1).state.vehicles[0]).toMatchObject({ x: 4 })
  const { state, ...out } = applyParkingMove(free, 'T', 'right', 9)
  expect([out, state.vehicles[0]!.x]).toEqual([{ moved: true, steps: 2, escaped: true }, 7])
  expect(DIRECTION_IDS.map((way) => applyParkingMove(state, 'T', way).moved)).toEqual([false, false, false, false])
  expect([estimateBlockers(free), estimateBlockers(state)]).toEqual([1, 0])
  expect(solveParkingJam(state)).toMatchObject({ solved: true, actions: [], visited: 1 })
})

it('counts vehicles in the way, and more for those that cannot leave it at once', () => {
  expect(estimateBlockers(jam)).toBe(1)
  // b is two moves away from leaving it: 2. c cannot move: 3.
  expect(estimateBlockers(park('..b..a', '..b..a', 'TTb..c', '.....c', '.ddeee'))).toBe(5)
})

it('gives up where there is no way, and at its limit', () => {
  expect(solveParkingJam(park('...b..', '...b..', 'TT.b..', '...b..', '...b..', '...b..'))).toMatchObject({
    solved: false,
    truncated: false,
  })
  expect(solveParkingJam({ ...PARKING_LEVELS.expert![2]!, vehicles: PARKING_LEVELS.expert![2]!.vehicles.slice(0, -1) }, 1)).toMatchObject({
    solved: false,
    visited: 100,
    truncated: true,
  })
})

it.each([
  [2, 100, 0, 0, 900, 3],
  [4, 100, 1, 1, 730, 2],
  [5, 0, 0, 0, 540, 1],
  [50, 0, 0, 0, 0, 1],
])('scores %s moves with %s seconds left, %s hints and %s undos', (moves, secondsLeft, hintsUsed, undosUsed, score, stars) => {
  const [level] = PARKING_LEVELS.easy!
  expect(scoreParking(parkingDifficultyOf('easy'), level!, { moves, secondsLeft, hintsUsed, undosUsed })).toBe(score)
  expect([parkingStarsOf(true, moves, level!), parkingStarsOf(false, moves, level!)]).toEqual([stars, 0])
})
