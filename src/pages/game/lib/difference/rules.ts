/** Two pictures that differ in a few places: what lies in them, and what taps and hints do. */
import type { Point } from '@/composables/usePointer'
import type { MascotIcon } from '@/game-kit/icons'
import { shuffleList, type Random } from '@/game-kit/rules/random'
import { PLACES, pointsOf, type DifferenceLevel } from './levels'

export const DIFFERENCE = { lives: 3, hints: 3, found: 100, hinted: 50 }
const REACH = 60
/** Each second below this is worth points at the end. */
const BONUS = { seconds: 300, each: 3 }

export interface DifferenceRound {
  level: DifferenceLevel
  /** What lies at each place of the pictures. */
  upper: MascotIcon[]
  lower: MascotIcon[]
  /** Which of the level's points. */
  found: number[]
  lives: number
  hints: number
  score: number
}

export function layDifferences(level: DifferenceLevel, random: Random): DifferenceRound {
  const things = shuffleList(level.things, random)
  const upper = things.slice(0, PLACES.length)
  const others = things.slice(PLACES.length)
  return {
    level,
    upper,
    lower: upper.map((thing, i) => (i < level.differences && !level.isSubtle ? others[i]! : thing)),
    found: [],
    lives: DIFFERENCE.lives,
    hints: DIFFERENCE.hints,
    score: 0,
  }
}

const find = (round: DifferenceRound, point: number, gain: number): DifferenceRound => ({
  ...round,
  found: [...round.found, point],
  score: round.score + gain,
})

/** The round after a tap on either picture. One on what was found already changes nothing. */
export function tapDifference(round: DifferenceRound, { x, y }: Point): DifferenceRound {
  const ways = pointsOf(round.level).map((point) => Math.hypot(point.x - x, point.y - y))
  const nearest = ways.indexOf(Math.min(...ways))
  if (ways[nearest]! >= REACH) return { ...round, lives: round.lives - 1 }
  return round.found.includes(nearest) ? round : find(round, nearest, DIFFERENCE.found)
}

export function hintDifference(round: DifferenceRound): DifferenceRound {
  const next = pointsOf(round.level).findIndex((_, point) => !round.found.includes(point))
  return { ...find(round, next, DIFFERENCE.hinted), hints: round.hints - 1 }
}

export const isAllFound = ({ level, found }: DifferenceRound): boolean => found.length === level.differences
export const timeBonus = (seconds: number): number => BONUS.each * Math.max(0, BONUS.seconds - seconds)
