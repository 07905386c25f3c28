/** Fruit is thrown up from behind a stall, and a tap cuts it. Places are upper left corners, speeds count sixtieths of a second. */
import type { Random } from '@/game-kit/rules/random'

export interface Thrown {
  x: number
  y: number
  vx: number
  vy: number
  degrees: number
  /** A bomb has none. */
  kind: number | undefined
  /** Seconds since it was cut. */
  cut: number | undefined
}
export interface SliceRound {
  /** The newest last. */
  things: Thrown[]
  score: number
  combo: number
  bestCombo: number
  lives: number
  secondsLeft: number
  sliced: number
  bombs: number
  sinceLast: number
  isOver: boolean
  random: Random
}

export const SECONDS = 60
/** The side of what is thrown. */
export const SIZE = 100
/** A finger may be a little beside it. */
const REACH = 66
const [ENTRY, GONE] = [550, 650]
const EVERY = 0.8
const MARK_SECONDS = 0.3
const GRAVITY = 0.3
const KINDS = 10

export const openSlice = (random: Random): SliceRound => ({
  things: [],
  score: 0,
  combo: 0,
  bestCombo: 0,
  lives: 3,
  secondsLeft: SECONDS,
  sliced: 0,
  bombs: 0,
  sinceLast: 0,
  isOver: false,
  random,
})

export const middleOf = ({ x, y }: Thrown) => ({ x: x + SIZE / 2, y: y + SIZE / 2 })

const thrown = (random: Random): Thrown => ({
  kind: random() < 0.15 ? undefined : Math.floor(KINDS * random()),
  x: 50 + 500 * random(),
  y: ENTRY,
  vx: 4 * (random() - 0.5),
  vy: -12 - 4 * random(),
  degrees: 0,
  cut: undefined,
})

export function stepSlice(round: SliceRound, seconds: number): void {
  round.secondsLeft = Math.max(0, round.secondsLeft - seconds)
  if (!round.secondsLeft) {
    round.isOver = true
    return
  }
  round.sinceLast += seconds
  if (round.sinceLast >= EVERY) {
    round.sinceLast -= EVERY
    round.things.push(thrown(round.random))
  }
  round.things = round.things.filter((thing) => {
    if (thing.cut !== undefined) return (thing.cut += seconds) < MARK_SECONDS
    thing.x += 60 * thing.vx * seconds
    thing.y += 60 * thing.vy * seconds
    thing.vy += 60 * GRAVITY * seconds
    thing.degrees += 300 * seconds
    if (thing.y <= GONE) return true
    if (thing.kind !== undefined) round.combo = 0
    return false
  })
}

/** Answers what was cut, and what it brought. */
export function tapSlice(round: SliceRound, at: { x: number; y: number }): { thing: Thrown; points: number } | undefined {
  const isNear = (thing: Thrown) => Math.hypot(middleOf(thing).x - at.x, middleOf(thing).y - at.y) < REACH
  const thing = [...round.things].reverse().find((one) => one.cut === undefined && isNear(one))
  if (!thing) return undefined
  thing.cut = 0
  if (thing.kind === undefined) {
    round.lives--
    round.bombs++
    round.combo = 0
    round.isOver = !round.lives
    return { thing, points: 0 }
  }
  const points = 10 + 5 * Math.min(round.combo, 10)
  round.score += points
  round.combo++
  round.bestCombo = Math.max(round.bestCombo, round.combo)
  round.sliced++
  return { thing, points }
}
