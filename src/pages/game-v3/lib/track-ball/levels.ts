/** The tracks, marbles and difficulties. Places go from 0 to 1 across the canvas and down the band of the track. */
import type { Point } from '@/composables/usePointer'

/** Where marbles are shot from. */
export const LAUNCHER = { x: 0.5, y: 0.91 }

export const MARBLES = [
  { key: 'gold', color: '#FFC23D', shade: '#D98A12', mark: 'ring' },
  { key: 'mint', color: '#5FD3A2', shade: '#23936A', mark: 'leaf' },
  { key: 'blue', color: '#6FB4FF', shade: '#2F74C8', mark: 'wave' },
  { key: 'rose', color: '#FF8FA3', shade: '#CF4A66', mark: 'star' },
  { key: 'violet', color: '#BC9BFF', shade: '#7A54D1', mark: 'diamond' },
] as const
export type MarbleColour = (typeof MARBLES)[number]['key']
export const marbleOf = (key: string) => MARBLES.find((marble) => marble.key === key) ?? MARBLES[0]

/**
 * Arches around the launcher. A shot is caught by the first stretch that it meets, so none lies behind another: seen from the
 * launcher, each goes on clockwise.
 */
const TRACKS = {
  easy: [0.05, 0.86, 0.06, 0.5, 0.2, 0.18, 0.5, 0.05, 0.8, 0.18, 0.94, 0.5, 0.95, 0.86],
  medium: [0.05, 0.86, 0.06, 0.46, 0.22, 0.12, 0.5, 0.24, 0.78, 0.12, 0.94, 0.46, 0.95, 0.86],
  hard: [0.06, 0.86, 0.16, 0.62, 0.06, 0.36, 0.24, 0.1, 0.5, 0.2, 0.76, 0.1, 0.94, 0.36, 0.84, 0.62, 0.94, 0.86],
  expert: [0.05, 0.84, 0.12, 0.5, 0.06, 0.2, 0.3, 0.22, 0.5, 0.05, 0.7, 0.22, 0.94, 0.2, 0.88, 0.5, 0.95, 0.84],
}
export type TrackId = keyof typeof TRACKS

export interface TrackPoint extends Point {
  /** The part of the way that lies behind it. */
  progress: number
}

const STEPS = 18
/** A curve through `from` and `to` that leaves towards and comes from the points around them. */
const curve = (before: number, from: number, to: number, after: number, t: number) =>
  from + (t / 2) * (to - before + t * (2 * before - 5 * from + 4 * to - after + t * (3 * (from - to) + after - before)))

function sampleTrack(id: TrackId): TrackPoint[] {
  const at = (i: number): Point => {
    const k = 2 * Math.min(Math.max(i, 0), TRACKS[id].length / 2 - 1)
    return { x: TRACKS[id][k]!, y: TRACKS[id][k + 1]! }
  }
  const points: Point[] = [at(0)]
  for (let i = 0; i < TRACKS[id].length / 2 - 1; i++)
    for (let k = 1; k <= STEPS; k++) {
      const on = (axis: 'x' | 'y') => curve(at(i - 1)[axis], at(i)[axis], at(i + 1)[axis], at(i + 2)[axis], k / STEPS)
      points.push({ x: on('x'), y: on('y') })
    }
  let length = 0
  const lengths = points.map(({ x, y }, i) => (length += i && Math.hypot(x - points[i - 1]!.x, y - points[i - 1]!.y)))
  return points.map((point, i) => ({ ...point, progress: lengths[i]! / length }))
}
const sampled = new Map<TrackId, TrackPoint[]>()
export function trackOf(id: TrackId): TrackPoint[] {
  if (!sampled.has(id)) sampled.set(id, sampleTrack(id))
  return sampled.get(id)!
}

export function pointAt(track: TrackPoint[], progress: number): TrackPoint {
  const p = Math.min(Math.max(progress, 0), 1)
  let [low, high] = [0, track.length - 1]
  while (low < high) {
    const middle = (low + high) >> 1
    if (track[middle]!.progress < p) low = middle + 1
    else high = middle
  }
  const next = track[low]!
  const last = track[low - 1]
  if (!last) return { ...next }
  const share = (p - last.progress) / (next.progress - last.progress || 1)
  return { x: last.x + (next.x - last.x) * share, y: last.y + (next.y - last.y) * share, progress: p }
}

export interface TrackLevel {
  id: TrackId
  icon: string
  /** Seconds. */
  timeLimit: number
  hints: number
  /** All marbles of the round: on the track, in the launcher and to come. */
  ballCount: number
  colours: number
  /** So many must be collected. */
  targetGoal: number
  /** Between two marbles, as a part of the way. */
  spacing: number
  /** How near a flying marble is caught. */
  collisionRadius: number
  /** Parts of the way that the chain rolls in a second. */
  marbleSpeed: number
  initialBalls: number
  shotSpeed: number
}
const SAME = { ballCount: 400, spacing: 0.02, collisionRadius: 0.024, shotSpeed: 1.7 }
export const TRACK_LEVELS: TrackLevel[] = [
  { ...SAME, id: 'easy', icon: 'clover', timeLimit: 150, hints: 5, colours: 3, targetGoal: 40, marbleSpeed: 0.008, initialBalls: 18 },
  { ...SAME, id: 'medium', icon: 'lightning', timeLimit: 150, hints: 4, colours: 4, targetGoal: 60, marbleSpeed: 0.01, initialBalls: 24 },
  { ...SAME, id: 'hard', icon: 'fire', timeLimit: 150, hints: 3, colours: 5, targetGoal: 80, marbleSpeed: 0.012, initialBalls: 30 },
  { ...SAME, id: 'expert', icon: 'rocket', timeLimit: 180, hints: 2, colours: 5, targetGoal: 110, marbleSpeed: 0.014, initialBalls: 36 },
]
export const trackLevel = (id: unknown): TrackLevel => TRACK_LEVELS.find((level) => level.id === id) ?? TRACK_LEVELS[0]!
