/** Marbles roll along a track. Whoever shoots one into them collects three or more of a colour that lie side by side. */
import type { Point } from '@/composables/usePointer'
import { clamp } from '@/utils/clamp'
import { drawRandom, shuffleList, type RandomState } from '@/game-kit/rules/random'
import { LAUNCHER, MARBLES, pointAt, trackLevel, trackOf, type MarbleColour, type TrackLevel, type TrackPoint } from './levels'

export interface Marble {
  id: string
  colour: MarbleColour
  /** The part of the way that lies behind it; below 0 it has not come in yet. */
  progress: number
}
interface Shot extends Point {
  vx: number
  vy: number
  colour: MarbleColour
}
export interface TrackRound {
  level: TrackLevel
  track: TrackPoint[]
  status: 'playing' | 'won' | 'lost'
  reason: '' | 'escape' | 'timeout'
  /** From the one in front to the last. */
  marbles: Marble[]
  queue: MarbleColour[]
  /** Deals on when the queue is used up: the launcher is never left empty. */
  chance: RandomState
  /** What lies in the launcher, unless a marble flies. */
  loaded?: MarbleColour
  shot?: Shot
  timeLeft: number
  elapsed: number
  score: number
  /** Times in a row that something was collected. */
  combo: number
  maxCombo: number
  shots: number
  matches: number
  collected: number
}
export type TrackEvent =
  | { type: 'miss' }
  /** Where it was caught, how many it collected, in how many steps. */
  | { type: 'catch'; at: TrackPoint; colour: MarbleColour; cleared: number; chain: number }

const MOST_PASSES = 8
const NO_SEED = 1831565813

/** One of each colour. */
const dealBag = (colours: number, chance: RandomState): MarbleColour[] =>
  shuffleList(
    MARBLES.slice(0, colours).map(({ key }) => key),
    () => drawRandom(chance),
  )

export function createTrackRound(id: unknown, seed: number): TrackRound {
  const level = trackLevel(id)
  const { spacing, ballCount, initialBalls, colours, timeLimit } = level
  const chance = { state: seed >>> 0 || NO_SEED }
  const dealt: MarbleColour[] = []
  while (dealt.length < ballCount) dealt.push(...dealBag(colours, chance))
  const lead = clamp(0.18 + 4 * spacing, 0.28, 0.38)
  const onTrack = Math.min(initialBalls, ballCount - 1)
  return {
    level,
    track: trackOf(level.id),
    status: 'playing',
    reason: '',
    marbles: dealt.slice(0, onTrack).map((colour, i) => ({ id: `track-${i}`, colour, progress: lead - i * spacing })),
    queue: dealt.slice(onTrack + 1, ballCount),
    chance,
    loaded: dealt[onTrack],
    timeLeft: timeLimit,
    elapsed: 0,
    score: 0,
    combo: 0,
    maxCombo: 0,
    shots: 0,
    matches: 0,
    collected: 0,
  }
}

// ── a moment ──
export function stepTrack(round: TrackRound, seconds = 1 / 60): TrackEvent | undefined {
  const dt = clamp(seconds, 0, 0.05)
  if (round.status !== 'playing' || !dt) return undefined
  round.elapsed += dt
  round.timeLeft = Math.max(0, round.timeLeft - dt)
  for (const marble of round.marbles) marble.progress += round.level.marbleSpeed * dt
  const hasEscaped = round.marbles.some(({ progress }) => progress >= 1)
  if (hasEscaped || !round.timeLeft) {
    Object.assign(round, { status: 'lost', reason: hasEscaped ? 'escape' : 'timeout' })
    return undefined
  }
  return round.shot && fly(round, round.shot, dt)
}

function fly(round: TrackRound, shot: Shot, dt: number): TrackEvent | undefined {
  shot.x += shot.vx * dt
  shot.y += shot.vy * dt
  const at = nearestPoint(round.track, shot)
  const caught = catchAt(round, shot, at)
  const isAway = [shot.x, shot.y].some((place) => place < -0.08 || place > 1.08)
  if (caught === undefined && !isAway) return undefined

  round.shot = undefined
  const collected = caught === undefined ? { cleared: 0, chain: 0 } : insert(round, shot.colour, caught)
  if (!round.queue.length) round.queue = dealBag(round.level.colours, round.chance)
  round.loaded = round.queue.shift()
  if (round.collected >= round.level.targetGoal) round.status = 'won'
  return caught === undefined ? { type: 'miss' } : { type: 'catch', at, colour: shot.colour, ...collected }
}

const between = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)
const nearestPoint = (track: TrackPoint[], place: Point) =>
  track.reduce((near, point) => (between(point, place) < between(near, place) ? point : near))

/** Where on the way a flying marble is caught: by the nearest marble there, or by the empty track. */
function catchAt({ level, track, marbles }: TrackRound, shot: Shot, near: TrackPoint): number | undefined {
  let best = between(near, shot)
  let caught = best <= level.collisionRadius ? near.progress : undefined
  for (const { progress } of marbles) {
    if (progress < 0) continue
    const far = between(pointAt(track, progress), shot)
    if (far > level.collisionRadius || far > best) continue
    best = far
    caught = progress
  }
  return caught
}

// ── the chain ──
function insert(round: TrackRound, colour: MarbleColour, caught: number) {
  const { spacing } = round.level
  const at = clamp(caught, 0, 0.97)
  const tail = round.marbles.at(-1)?.progress
  for (const marble of round.marbles) if (marble.progress >= at - 0.18 * spacing) marble.progress += 0.62 * spacing
  const added: Marble = { id: `shot-${round.shots}`, colour, progress: at }
  round.marbles.push(added)
  closeGaps(round, tail)
  return collect(round)
}

/**
 * Marbles lie side by side, from the last one on: what rolled ahead rolls back to the others. One that was shot behind them all
 * rolls up to them, or it would pull them back.
 */
function closeGaps(round: TrackRound, tail?: number) {
  const { marbles, level } = round
  marbles.sort((a, b) => b.progress - a.progress)
  const last = marbles.at(-1)
  if (!last) return
  const from = tail !== undefined && last.progress < tail ? Math.max(last.progress, tail - level.spacing) : last.progress
  marbles.forEach((marble, i) => (marble.progress = from + (marbles.length - 1 - i) * level.spacing))
}

/** All stretches of one colour, each from its first marble in front. */
function runsOf(marbles: Marble[]): Marble[][] {
  const runs: Marble[][] = []
  for (const marble of marbles)
    if (runs.at(-1)?.[0]!.colour === marble.colour) runs.at(-1)!.push(marble)
    else runs.push([marble])
  return runs
}

/** What comes to lie side by side when others have gone is collected too, and brings more. */
const scoreFor = (marbles: number, pass: number) => marbles * (9 + 9 * Math.min(pass, 3))

function collect(round: TrackRound): { cleared: number; chain: number } {
  let [cleared, chain] = [0, 0]
  while (chain < MOST_PASSES) {
    const gone = runsOf(round.marbles)
      .filter((run) => run.length >= 3)
      .flat()
    if (!gone.length) break
    chain++
    cleared += gone.length
    round.combo++
    round.score += scoreFor(gone.length, chain)
    round.marbles = round.marbles.filter((marble) => !gone.includes(marble))
    closeGaps(round)
  }
  round.collected += cleared
  if (chain) round.matches++
  else round.combo = 0
  round.maxCombo = Math.max(round.maxCombo, round.combo)
  return { cleared, chain }
}

// ── what whoever plays does ──
/** Answers whether a marble left the launcher. Every shot goes upwards. */
export function fireMarble(round: TrackRound, aim: Point): boolean {
  const { status, loaded, shot, level } = round
  if (status !== 'playing' || !loaded || shot) return false
  let [dx, dy] = [aim.x - LAUNCHER.x, aim.y - LAUNCHER.y]
  if (!Number.isFinite(dx) || !Number.isFinite(dy)) [dx, dy] = [0, -1]
  dy = Math.min(dy, -0.04)
  const speed = level.shotSpeed / Math.hypot(dx, dy)
  round.shot = { ...LAUNCHER, vx: dx * speed, vy: dy * speed, colour: loaded }
  round.loaded = undefined
  round.shots++
  return true
}

/** The longest stretch of the loaded colour, or of any other; of two the one further on its way. */
export function findTrackHint({ status, loaded, marbles, track }: TrackRound): (TrackPoint & { completes: boolean }) | undefined {
  if (status !== 'playing' || !loaded || !marbles.length) return undefined
  const fits = (run: Marble[]) => Number(run[0]!.colour === loaded)
  const [best] = runsOf(marbles)
    .filter(([first]) => first!.progress >= 0)
    .sort((a, b) => fits(b) - fits(a) || b.length - a.length || b[0]!.progress - a[0]!.progress)
  const target = best?.[0] ?? marbles[0]!
  return { ...pointAt(track, clamp(target.progress, 0, 0.98)), completes: target.colour === loaded }
}

export const starsOf = ({ status, timeLeft, level }: TrackRound): number =>
  status === 'won' ? 1 + [0.2, 0.45].filter((share) => timeLeft >= share * level.timeLimit).length : 0

export const trackFigures = (round: TrackRound) => ({
  score: round.score,
  difficulty: round.level.id,
  target_goal: round.level.targetGoal,
  collected_balls: round.collected,
  matches: round.matches,
  max_combo: round.maxCombo,
  shots: round.shots,
  duration_seconds: Math.floor(round.elapsed),
  event_count: round.shots,
})
