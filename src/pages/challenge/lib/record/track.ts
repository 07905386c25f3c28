/** What a phone's positions say of a way: which of them count, how far and how fast it was, and how that is written. */
import { distanceBetween, type Coordinates } from '@/utils/location'
import { twoDigits } from '@/utils/server-time'

export interface TrackPoint extends Coordinates {
  /** By the clock of the phone, when it came. */
  at: number
  altitude: number | null
}

/** Somebody who stands still seems to move as much. */
const STEP_M = 3
/** Metres a second: nobody is that fast, but a phone that lost its way seems to be. */
const FASTEST = 60

type Verdict = { metres: number } | { reason: 'invalid' | 'jitter' | 'drift' }

/** A refused place leaves the last one where it was, so that slow steps add up. */
export function judgePoint(last: Coordinates | undefined, next: Coordinates, seconds: number): Verdict {
  if (!next.latitude || !next.longitude) return { reason: 'invalid' }
  if (!last) return { metres: 0 }
  const metres = distanceBetween(last, next)
  if (metres < STEP_M) return { reason: 'jitter' }
  return seconds > 0 && metres / seconds > FASTEST ? { reason: 'drift' } : { metres }
}

export const isFigure = (value: unknown): value is number | string =>
  value !== null && value !== undefined && value !== '' && Number.isFinite(Number(value))

/** The phone's own figure, if it has one. */
export function speedOf(fixSpeed: unknown, metres: number, seconds: number): number {
  if (typeof fixSpeed === 'number' && fixSpeed >= 0 && Number.isFinite(fixSpeed)) return fixSpeed * 3.6
  return averageSpeed(metres, seconds)
}

/** Kilometres an hour. */
export const averageSpeed = (metres: number, seconds: number): number => (seconds > 0 ? (metres / seconds) * 3.6 : 0)

const CLIMB_M = 10
/** Heights of phones go up and down by themselves: only what is clearly higher or lower than the last one that counted counts. */
export function climb(last: number | null, altitude: number): { height: number; rise: number } {
  const height = last === null || Math.abs(altitude - last) >= CLIMB_M ? altitude : last
  return { height, rise: last === null ? 0 : Math.max(0, height - last) }
}

/** 1:02:05, or 01:05 below an hour. */
export function sayDuration(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds))
  const [hours, minutes] = [Math.floor(whole / 3600), Math.floor(whole / 60) % 60]
  return [...(hours ? [hours] : []), twoDigits(minutes), twoDigits(whole % 60)].join(':')
}

/** How long a kilometre takes: 5'46". */
export function sayPace(speed: number): string {
  if (!(speed > 0) || !Number.isFinite(speed)) return '--'
  const seconds = Math.max(1, Math.round(3600 / speed))
  return `${Math.floor(seconds / 60)}'${twoDigits(seconds % 60)}"`
}

export const sayFigure = (value: unknown, digits = 1): string => (isFigure(value) ? Number(value).toFixed(digits) : '--')
/** With its sign right behind it: 21.5°, 12m. */
export const sayWith = (sign: string, value: unknown, digits = 0): string => (isFigure(value) ? sayFigure(value, digits) + sign : '--')

const BARS = 18
/** Heights in percent of the last altitudes. */
export function barsOf(altitudes: number[]): number[] {
  const shown = altitudes.slice(-BARS)
  if (!shown.length) return Array.from({ length: BARS }, () => BARS)
  const least = Math.min(...shown)
  const range = Math.max(1, Math.max(...shown) - least)
  return shown.map((altitude) => Math.round(24 + ((altitude - least) / range) * 70))
}

/** Some places of a long way, which draw it as well: a map need not hold all. */
export function thinned<Point>(points: Point[], most: number): Point[] {
  let pointsLeft = points
  while (pointsLeft.length > most) pointsLeft = pointsLeft.filter((_, index) => index % 2 === 0 || index === pointsLeft.length - 1)
  return pointsLeft
}
