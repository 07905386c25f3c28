/**
 * Charge, let go, and the ball flies to the hoop. On the pro court the hoop may move and the wind blow, and a round of each level
 * has its goal. Places are counted from the left and from the floor.
 */
import type { Random } from '@/game-kit/rules/random'

export interface HoopMode {
  id: 'easy' | 'normal' | 'hard'
  icon: string
  seconds: number
}
export const HOOP_MODES: HoopMode[] = [
  { id: 'easy', icon: 'clover', seconds: 90 },
  { id: 'normal', icon: 'lightning', seconds: 60 },
  { id: 'hard', icon: 'fire', seconds: 45 },
]

interface Court {
  /** Each 30 ms of charging. */
  charge: number
  flight: number
  arc: number
  /** The ball ends so much higher than it began. */
  gain: number
  /** While it may fall in, as a share of its flight. */
  from: number
  to: number
}
const COURTS = {
  plain: { charge: 3, flight: 0.8, arc: 200, gain: 200, from: 0.85, to: 1 },
  pro: { charge: 2.5, flight: 0.7, arc: 180, gain: 180, from: 0.85, to: 0.95 },
} satisfies Record<string, Court>

export const REST = { x: 280, height: 100 }
export const STRONG = 70
/** With less the ball falls short: quick taps would otherwise bring as much as throws that were charged. */
export const LEAST = 40
export const ANGLE = { least: 30, most: 80, usual: 55 }
const CHARGE_EVERY = 0.03
const LIES_SECONDS = 0.3
const HOOP = { least: 300, most: 550, first: 500, reach: 35 }
const WIND_EVERY = 3

interface Shot {
  seconds: number
  power: number
  angle: number
  /** How far to the side it ends. */
  way: number
  points: number
}
export interface Hoops {
  court: keyof typeof COURTS
  mode: HoopMode
  level: number
  left: number
  score: number
  shots: number
  made: number
  /** Seconds that the key is held. */
  held: number | undefined
  angle: number
  shot: Shot | undefined
  hoop: { x: number; way: 1 | -1 }
  wind: { way: 1 | -1; strength: number; seconds: number }
  isOver: boolean
  random: Random
}

export const openHoops = (court: Hoops['court'], mode: HoopMode, random: Random, level = 1, last?: Hoops): Hoops => ({
  court,
  mode,
  level,
  random,
  left: mode.seconds,
  score: 0,
  shots: 0,
  made: 0,
  held: undefined,
  shot: undefined,
  isOver: false,
  angle: last?.angle ?? ANGLE.usual,
  hoop: { x: court === 'plain' ? 300 : (last?.hoop.x ?? HOOP.first), way: 1 },
  wind: { ...(last?.wind ?? { way: 1, strength: 0 }), seconds: 0 },
})

export const powerOf = ({ held: secondsHeld = 0, court }: Hoops) =>
  Math.min(100, Math.floor(secondsHeld / CHARGE_EVERY + 0.001) * COURTS[court].charge)
export const goalOf = ({ level }: Hoops) => 30 * level
export const accuracyOf = ({ made, shots }: Hoops) => (shots ? Math.round((100 * made) / shots) : 0)
export const hasMoved = ({ court, mode }: Hoops) => court === 'pro' && mode.id !== 'easy'
export const hasWind = ({ court, mode }: Hoops) => court === 'pro' && mode.id === 'hard'

export function starsOf(round: Hoops): number {
  if (round.score < goalOf(round)) return 0
  const accuracy = accuracyOf(round)
  return accuracy >= 80 ? 3 : accuracy >= 60 ? 2 : 1
}

export function charge(round: Hoops): boolean {
  if (round.isOver || round.shot || round.held !== undefined) return false
  round.held = 0
  return true
}

export function throwBall(round: Hoops): boolean {
  if (round.held === undefined || round.isOver) return false
  const { court, random, hoop, wind, angle } = round
  const way = court === 'plain' ? 20 + 40 * (random() - 0.5) : hoop.x - REST.x + (hasWind(round) ? 5 * wind.way * wind.strength : 0)
  round.shot = { seconds: 0, power: powerOf(round), angle, way, points: 0 }
  round.held = undefined
  round.shots++
  return true
}

export const isShort = ({ power }: Pick<Shot, 'power'>) => power < LEAST
/** So much of its way a ball goes that falls short. */
const SHORT_WAY = 0.55

/** Where a ball thrown so is after a share of its flight. A steeper angle bends the arc that one sees, no more. */
export function placeOf({ court }: Hoops, { power, angle, way }: Pick<Shot, 'power' | 'angle' | 'way'>, share: number) {
  const { arc, gain } = COURTS[court]
  const bend = 1 + (0.25 * (angle - ANGLE.usual)) / (ANGLE.most - ANGLE.usual)
  const reach = isShort({ power }) ? SHORT_WAY : 1
  const risen = (arc + 3 * power) * bend * Math.sin(share * Math.PI) + gain * share
  return { x: REST.x + way * share * reach, height: REST.height + risen * reach }
}
export const shareOf = ({ court }: Hoops, { seconds }: Shot) => Math.min(1, seconds / COURTS[court].flight)
/** Seconds since it came down. */
export const fallenOf = ({ court }: Hoops, { seconds }: Shot) => Math.max(0, seconds - COURTS[court].flight)

function moveHoop({ hoop, level }: Hoops, seconds: number): void {
  hoop.x += (hoop.way * (2 + 0.5 * level) * seconds) / CHARGE_EVERY
  if (hoop.x > HOOP.most) hoop.way = -1
  if (hoop.x < HOOP.least) hoop.way = 1
}

function blow({ wind, random, level }: Hoops, seconds: number): void {
  wind.seconds += seconds
  if (wind.seconds < WIND_EVERY) return
  wind.seconds -= WIND_EVERY
  wind.way = random() < 0.5 ? 1 : -1
  wind.strength = 0.5 + random() * (2 + 0.3 * level)
}

/** Whether it fell in anywhere between two steps: on the pro court the hoop is open for less time than one takes. */
function fellIn(round: Hoops, shot: Shot, before: { share: number; hoop: number }): boolean {
  const { from, to } = COURTS[round.court]
  const now = shareOf(round, shot)
  const [first, last] = [Math.max(from, before.share), Math.min(to, now)]
  if (first > last || now < from) return false
  if (round.court === 'plain') return true
  const besides = [first, last].map((share) => {
    const passed = now > before.share ? (share - before.share) / (now - before.share) : 1
    return REST.x + shot.way * share - (before.hoop + (round.hoop.x - before.hoop) * passed + 20)
  }) as [number, number]
  return besides[0] * besides[1] < 0 || Math.min(...besides.map(Math.abs)) < HOOP.reach
}

/** Answers the points of a ball that fell in. */
export function stepHoops(round: Hoops, seconds: number): number {
  round.left = Math.max(0, round.left - seconds)
  if (!round.left) {
    Object.assign(round, { isOver: true, held: undefined })
    return 0
  }
  const hoop = round.hoop.x
  if (hasMoved(round)) moveHoop(round, seconds)
  if (hasWind(round)) blow(round, seconds)
  if (round.held !== undefined) round.held += seconds
  const { shot } = round
  if (!shot) return 0
  const share = shareOf(round, shot)
  shot.seconds += seconds
  if (shot.seconds >= COURTS[round.court].flight + LIES_SECONDS) round.shot = undefined
  if (share === 1 || shot.points || isShort(shot) || !fellIn(round, shot, { share, hoop })) return 0
  shot.points = shot.power > STRONG ? 3 : 2
  round.made++
  round.score += shot.points
  return shot.points
}
