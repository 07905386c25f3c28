/** Bowling on lanes with obstacles: a roll is worked out at once and then shown along its path. */
import { clamp } from '@/utils/clamp'
import { linearRandom } from '@/game-kit/rules/random'
import { BOWLING_PINS, bowlingLevel, LANE_PRESETS, type BowlingLevel, type LanePreset, type Pin } from './lanes'

export interface Place {
  x: number
  z: number
}
export interface Obstacle extends Place {
  id: number
  width: number
  depth: number
  bounce: number
  slow: number
}
export interface Lane {
  preset: LanePreset
  obstacles: Obstacle[]
}
export interface StandingPin extends Pin {
  standing: boolean
}
export interface FrameScore {
  rolls: number[]
  points: number
  bonus: number
  cumulative: number
  strike: boolean
  spare: boolean
}
export interface Roll {
  points: number
  strike: boolean
  spare: boolean
  path: Place[]
  /** The numbers of the pins that fell, in the order in which they did. */
  knocked: number[]
  /** The numbers of the obstacles that it met. */
  obstacles: number[]
}
export interface BowlingRound {
  level: BowlingLevel
  seed: number
  isComplete: boolean
  frameIndex: number
  lane: Lane
  pins: StandingPin[]
  /** Pins that fell, for each frame. */
  rolls: number[][]
}

const SEED = 20260926
const EDGE = 1.08
const LONGEST_PATH = 80
/** A falling pin takes others with it that stand so near. */
const TOPPLES = 0.205

/** The same seed gives each frame the same lane. */
export function buildBowlingLane(frameIndex = 0, seed = SEED): Lane {
  const random = linearRandom(((seed || 1) + 7919 * frameIndex) >>> 0)
  const preset = LANE_PRESETS[(Math.floor(random() * LANE_PRESETS.length) + frameIndex) % LANE_PRESETS.length]!
  const within = ([from, to]: [number, number]) => from + (to - from) * random()
  return { preset, obstacles: preset.obstacles.map(({ x, z, ...obstacle }, id) => ({ ...obstacle, id, x: within(x), z: within(z) })) }
}

const freshRack = (): StandingPin[] => BOWLING_PINS.map((pin) => ({ ...pin, standing: true }))

export const createBowlingRound = (difficulty: unknown = 'easy', seed = SEED): BowlingRound => ({
  level: bowlingLevel(difficulty),
  seed,
  isComplete: false,
  frameIndex: 0,
  lane: buildBowlingLane(0, seed),
  pins: freshRack(),
  rolls: [],
})

// ── a roll ──
/** Turns the ball aside, and answers what it met. */
export function collideObstacle(at: Place, speed: Place, obstacles: Obstacle[], side: number): Obstacle | undefined {
  for (const obstacle of obstacles) {
    const [reachX, reachZ] = [obstacle.width / 2 + 0.16, obstacle.depth / 2 + 0.072]
    if (Math.abs(at.x - obstacle.x) > reachX || Math.abs(at.z - obstacle.z) > reachZ) continue
    // It leaves on the side on which it came, and away from it: a ball does not pass through a post.
    const way = at.x <= obstacle.x ? -1 : 1
    at.x = clamp(obstacle.x + way * (reachX + 0.012), -EDGE, EDGE)
    at.z = Math.max(at.z - 0.008, 0)
    speed.x = way * Math.max(0.013, Math.abs(speed.x) * obstacle.bounce + 0.004 * side * way)
    speed.z *= obstacle.slow
    return obstacle
  }
  return undefined
}

/** Aim from -0.95 to 0.95, power from 0.18 to 1. */
export interface Throw {
  aim: number
  power: number
}
/** In each of its steps. */
export const speedOf = ({ aim, power }: Throw): Place => ({
  x: 0.028 * clamp(aim, -0.95, 0.95),
  z: 0.024 + 0.02 * clamp(power, 0.18, 1),
})

export function simulateRoll({ obstacles }: Lane, pins: StandingPin[], how: Throw): Pick<Roll, 'path' | 'knocked' | 'obstacles'> {
  const speed = speedOf(how)
  const at = { x: 0, z: 0 }
  const travel = 0.2 + 1.02 * clamp(how.power, 0.18, 1)
  const steps = Math.max(8, Math.ceil(travel / Math.max(0.018, speed.z)))
  const standing = pins.filter((pin) => pin.standing)
  const path: Place[] = [{ ...at }]
  const hit = new Set<StandingPin>()
  const met = new Set<number>()

  for (let step = 0; step < steps && at.z < travel; step++) {
    const before = at.x
    at.x = clamp(at.x + speed.x, -EDGE, EDGE)
    at.z += speed.z
    const obstacle = collideObstacle(at, speed, obstacles, Math.sign(how.aim) || Math.sign(at.x - before))
    if (obstacle) met.add(obstacle.id)
    for (const pin of standing) {
      if (hit.has(pin) || at.z < pin.z - 0.12 || Math.abs(at.x - pin.x) > 0.2352 || Math.abs(at.z - pin.z) > 0.28) continue
      hit.add(pin)
      const aside = at.x <= pin.x ? -1 : 1
      speed.x += 0.0045 * aside
      at.x = clamp(at.x + 0.008 * aside, -EDGE, EDGE)
    }
    if (path.length < LONGEST_PATH) path.push({ ...at })
  }
  // A set also goes through what is added on the way.
  for (const pin of hit) for (const other of standing) if (Math.hypot(other.x - pin.x, other.z - pin.z) <= TOPPLES) hit.add(other)
  return { path, knocked: [...hit].map(({ number }) => number), obstacles: [...met] }
}

/** Nothing when the round is over. */
export function rollBowlingBall(round: BowlingRound, how: Throw): { round: BowlingRound; roll: Roll } | undefined {
  if (round.isComplete) return undefined
  const { frameIndex, level, lane, seed } = round
  const rolled = simulateRoll(lane, round.pins, how)
  const points = rolled.knocked.length
  const frame = [...(round.rolls[frameIndex] ?? []), points]
  const strike = points === 10
  const isFrameOver = strike || frame.length === 2
  const isComplete = isFrameOver && frameIndex >= level.frames - 1
  const next: BowlingRound = {
    ...round,
    isComplete,
    rolls: [...round.rolls.slice(0, frameIndex), frame],
    pins: round.pins.map((pin) => ({ ...pin, standing: pin.standing && !rolled.knocked.includes(pin.number) })),
  }
  if (isFrameOver && !isComplete)
    Object.assign(next, { frameIndex: frameIndex + 1, lane: buildBowlingLane(frameIndex + 1, seed), pins: freshRack() })
  // Ten with the second ball alone are a spare.
  const isFirst = frame.length === 1
  return { round: next, roll: { ...rolled, points, strike: strike && isFirst, spare: !isFirst && frame[0]! + points === 10 } }
}

// ── the score ──
const sum = (rolls: number[]) => rolls.reduce((all, points) => all + points, 0)

/** A strike adds the next two rolls, a spare the next one; the last frame has no third. */
export function scoreFrames(rolls: number[][]) {
  const frames: FrameScore[] = []
  rolls.forEach((frame, i) => {
    const points = sum(frame)
    const strike = frame[0] === 10
    const spare = !strike && frame.length > 1 && points === 10
    const next = rolls.slice(i + 1).flat()
    const bonus = sum(next.slice(0, strike ? 2 : Number(spare)))
    frames.push({ rolls: frame, points, bonus, cumulative: (frames.at(-1)?.cumulative ?? 0) + points + bonus, strike, spare })
  })
  return {
    total: frames.at(-1)?.cumulative ?? 0,
    frames,
    strikes: frames.filter(({ strike }) => strike).length,
    spares: frames.filter(({ spare }) => spare).length,
  }
}

const PAR_SECONDS = 52

export function summarizeBowling({ level, rolls, pins }: BowlingRound, seconds: number) {
  const { total, strikes, spares } = scoreFrames(rolls)
  // Whoever only hurries gains nothing: each pin brings ten points of it at most.
  const timeBonus = Math.min(2 * Math.max(0, PAR_SECONDS * level.frames - seconds), 10 * sum(rolls.flat()))
  const pinBonus = 3 * pins.filter(({ standing }) => !standing).length
  const score = Math.round((10 * total + 45 * strikes + 24 * spares + timeBonus + pinBonus) * level.scoreMultiplier)
  return {
    score,
    raw_pins: total,
    strikes,
    spares,
    stars: 1 + level.stars.filter((least) => score >= least).length,
    elapsed_seconds: seconds,
  }
}
