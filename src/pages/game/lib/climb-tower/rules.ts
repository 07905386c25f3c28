/** A tower of thirty floors. Each costs power, of which there is just enough, and one in five has something to find. */
import type { Random } from '@/game-kit/rules/random'

export const TOP_FLOOR = 30
export const CLIMB_COST = 5
const FLOORS_A_REWARD = 5
export const REWARDS = TOP_FLOOR / FLOORS_A_REWARD
export const rewardOf = (floor: number) => 10 * floor
const [MOST_POWER, START_POINTS] = [100, 500]
const [SNACK_POWER, ROPE_FLOORS] = [30, 3]

/** A rope passes by what lies between, and pays for where it ends. */
export type ClimbItem = 'snack' | 'rope'

export interface Climb {
  floor: number
  power: number
  mostPower: number
  powerSpent: number
  /** Where presents lie: the last one at the top, the others anywhere in their five floors. */
  rewards: readonly number[]
  rewardsReached: number
  points: number
  climbs: number
  items: { kind: ClimbItem; used: boolean }[]
  /** Whether it was won, once it is over. */
  won?: boolean
}

const drawRewards = (random: Random) =>
  Array.from({ length: REWARDS }, (_, i) =>
    i === REWARDS - 1 ? TOP_FLOOR : FLOORS_A_REWARD * i + 2 + Math.floor((FLOORS_A_REWARD - 1) * random()),
  )

export const startClimb = (random: Random = Math.random): Climb => ({
  floor: 1,
  power: MOST_POWER,
  mostPower: MOST_POWER,
  powerSpent: 0,
  rewards: drawRewards(random),
  rewardsReached: 0,
  points: START_POINTS,
  climbs: 0,
  items: (['snack', 'rope'] as const).map((kind) => ({ kind, used: false })),
})

export const itemsLeft = ({ items }: Climb, kind: ClimbItem) => items.filter((item) => item.kind === kind && !item.used).length
export const isFull = ({ power, mostPower }: Climb) => power >= mostPower

function arriveAt(climb: Climb, floor: number): Climb {
  const next = { ...climb, floor: Math.min(TOP_FLOOR, floor), climbs: climb.climbs + 1 }
  if (next.rewards.includes(next.floor)) {
    next.rewardsReached++
    next.points += rewardOf(next.floor)
  }
  if (next.floor === TOP_FLOOR) next.won = true
  else if (next.power <= 0) next.won = false
  return next
}

/** Nothing when there is too little power. */
export function climbFloor(climb: Climb): Climb | undefined {
  if (climb.won !== undefined || climb.power < CLIMB_COST) return undefined
  return arriveAt({ ...climb, power: climb.power - CLIMB_COST, powerSpent: climb.powerSpent + CLIMB_COST }, climb.floor + 1)
}

/** Nothing when it is used up, or would be wasted. */
export function takeItem(climb: Climb, kind: ClimbItem): Climb | undefined {
  const index = climb.items.findIndex((item) => item.kind === kind && !item.used)
  if (climb.won !== undefined || index < 0 || (kind === 'snack' && isFull(climb))) return undefined
  const next = { ...climb, items: climb.items.map((item, i) => (i === index ? { ...item, used: true } : item)) }
  if (kind === 'rope') return arriveAt(next, climb.floor + ROPE_FLOORS)
  return { ...next, power: Math.min(climb.mostPower, climb.power + SNACK_POWER) }
}

/** What was found on the way, without the points that everyone begins with. */
export const climbScore = ({ points }: Climb) => points - START_POINTS
