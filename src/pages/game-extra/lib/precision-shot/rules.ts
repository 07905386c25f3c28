/** Targets that come anywhere and soon vanish: who hits them in the middle scores most. Places are in px. */
import type { Random } from '@/game-kit/rules/random'

interface Size {
  W: number
  H: number
}
export interface Target {
  x: number
  y: number
  radius: number
  /** Seconds that it stays, and that it had. */
  secondsLeft: number
  life: number
}
export interface Shooting {
  /** Where targets may come. */
  area: Size
  /** The newest last. */
  targets: Target[]
  score: number
  combo: number
  bestCombo: number
  hits: number
  lives: number
  secondsLeft: number
  sinceLast: number
  status: 'playing' | 'won' | 'lost'
  random: Random
}

export const SECONDS = 60
const LIVES = 5
const MOST_TARGETS = 3
const EVERY = 0.5
/** The first targets stay two and a half times as long; the last quarter of a minute has none of that. */
const CALM = { more: 1.5, until: 15 }

/** How near to the middle, from 1 in it to 0 at the edge, and what that brings. */
const RINGS = [
  [0.9, 100],
  [0.66, 50],
  [0.33, 30],
  [-Infinity, 10],
] as const

function addTarget({ area: { W, H }, targets, random, secondsLeft }: Shooting): void {
  if (targets.length >= MOST_TARGETS) return
  const side = Math.min(W, H)
  const radius = side * (0.12 + 0.03 * random())
  const margin = radius + 0.04 * side
  const [top, bottom] = [Math.max(radius + 16, 0.18 * H), Math.min(H - radius - 16, 0.84 * H)]
  const [x, y] = [margin + random() * Math.max(1, W - 2 * margin), top + random() * Math.max(1, bottom - top)]
  const calm = 1 + CALM.more * Math.max(0, (secondsLeft - CALM.until) / (SECONDS - CALM.until))
  const life = (calm * (60 + Math.floor(40 * random()))) / 60
  targets.push({ x, y, radius, secondsLeft: life, life })
}

export function openShooting(area: Size, random: Random): Shooting {
  const round: Shooting = {
    area,
    random,
    targets: [],
    status: 'playing',
    lives: LIVES,
    secondsLeft: SECONDS,
    score: 0,
    combo: 0,
    bestCombo: 0,
    hits: 0,
    sinceLast: 0,
  }
  addTarget(round)
  addTarget(round)
  return round
}

/** Answers the targets that vanished. */
export function stepShooting(round: Shooting, seconds: number): Target[] {
  round.secondsLeft = Math.max(0, round.secondsLeft - seconds)
  if (!round.secondsLeft) {
    round.status = 'won'
    return []
  }
  round.sinceLast += seconds
  if (round.sinceLast >= EVERY) {
    round.sinceLast = 0
    addTarget(round)
  }
  for (const target of round.targets) target.secondsLeft -= seconds
  const gone = round.targets.filter(({ secondsLeft }) => secondsLeft <= 0).slice(-round.lives)
  if (gone.length) {
    round.targets = round.targets.filter(({ secondsLeft }) => secondsLeft > 0)
    round.lives -= gone.length
    round.combo = 0
    if (!round.lives) round.status = 'lost'
  }
  if (!round.targets.length && round.lives) {
    addTarget(round)
    addTarget(round)
  }
  return gone
}

/** The newest target there, and what it brought. */
export function shoot(round: Shooting, x: number, y: number): { target: Target; points: number; isCentre: boolean } | undefined {
  const distance = (target: Target) => Math.hypot(target.x - x, target.y - y)
  const target = [...round.targets].reverse().find((one) => distance(one) < one.radius)
  if (!target) {
    round.combo = 0
    return undefined
  }
  const near = 1 - distance(target) / target.radius
  const ring = RINGS.find(([least]) => near > least)![1]
  const points = ring + 10 * round.combo
  round.score += points
  round.combo++
  round.bestCombo = Math.max(round.bestCombo, round.combo)
  round.hits++
  round.targets = round.targets.filter((one) => one !== target)
  return { target, points, isCentre: ring === RINGS[0][1] }
}
