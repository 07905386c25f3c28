/**
 * The merging pool: eggs are dropped from its upper edge, and two of the same kind that touch become one of the next. The round
 * is one record, which these functions change. Lengths are in px, y grows downwards.
 */
import type { Random } from '@/game-kit/rules/random'
import { COOL_DOWN, mergePoints } from '@/game-kit/rules/egg-merge'
import { ROUND_SECONDS, tierOf, TOP_TIER } from './levels'

export interface MergeEgg {
  /** The centre. */
  x: number
  y: number
  r: number
  tier: number
  /** In px a second. */
  vx: number
  vy: number
  /** In seconds. */
  age: number
  /** In radians, and radians a second. */
  spin: number
  turning: number
}

export interface MergeRound {
  eggs: MergeEgg[]
  /** What comes next. */
  held: number
  aim: number | undefined
  /** Where the last egg was dropped. */
  dropped: number | undefined
  secondsLeft: number
  score: number
  highestTier: number
  /** Seconds until the next egg can be dropped. */
  coolDown: number
  /** For how long an egg has lain above the line. */
  above: number
}

/** Where things lie on a stage of this size. */
export interface Pool {
  width: number
  height: number
  floor: number
  /** What lies above it for long ends the round. */
  line: number
  /** Eggs hang here before they fall. */
  drop: number
}

export function poolIn(width: number, height: number, below: number): Pool {
  // The figures above the pool grow with the phone.
  const size = Math.max(1, width / 375)
  return { width, height, floor: height - below, line: 118 * size, drop: 96 * size }
}
export const radiusIn = ({ width, height }: Pool, tier: number): number => Math.max(9, 0.94 * Math.min(width, height) * tierOf(tier).ratio)

const BIG_SHARE = 0.28
const nextTier = (random: Random) => (random() < BIG_SHARE ? 2 : 1)

export const openPool = (random: Random): MergeRound => ({
  eggs: [],
  held: nextTier(random),
  aim: undefined,
  dropped: undefined,
  secondsLeft: ROUND_SECONDS,
  score: 0,
  highestTier: 0,
  coolDown: 0,
  above: 0,
})

const within = (pool: Pool, x: number, r: number) => Math.min(Math.max(x, r), pool.width - r)
/** The duck carries eggs small, and they grow as they fall: so they hide neither the prizes nor the figures. */
export const heldRadius = (pool: Pool, tier: number): number => 0.45 * radiusIn(pool, tier)

export const aimIn = (round: MergeRound, pool: Pool): number => within(pool, round.aim ?? pool.width / 2, radiusIn(pool, round.held))

/** How deep the held egg would fall. */
export function landingIn(round: MergeRound, pool: Pool): number {
  const [x, r] = [aimIn(round, pool), radiusIn(pool, round.held)]
  const tops = round.eggs
    .filter((egg) => egg.y > pool.drop && Math.abs(egg.x - x) < egg.r + r)
    .map((egg) => egg.y - Math.sqrt((egg.r + r) ** 2 - (egg.x - x) ** 2))
  return Math.min(pool.floor - r, ...tops)
}

/** Answers whether there was an egg to drop: the next one takes a moment. */
export function dropEgg(round: MergeRound, pool: Pool, random: Random): boolean {
  if (round.coolDown > 0) return false
  const { held: tier } = round
  const r = radiusIn(pool, tier)
  const aim = aimIn(round, pool)
  // Nobody builds a tower of round eggs: where the last one fell, its waves carry the next aside.
  const isRough = round.dropped !== undefined && Math.abs(aim - round.dropped) < r / 2
  const x = within(pool, aim + (isRough ? 1.2 : 0.2) * r * (random() - 0.5), r)
  round.dropped = aim
  round.eggs.push({ x, y: pool.drop, r: heldRadius(pool, tier), tier, vx: 0, vy: 0, age: 0, spin: 0, turning: 1.6 * (random() - 0.5) })
  round.held = nextTier(random)
  round.coolDown = COOL_DOWN
  return true
}

// ── how eggs move ──

/** A pile keeps still in several small steps, where a large one would make it tremble. */
const PARTS = 5
/** Further than an egg falls in one step. */
const REACH = 32
/** Eggs that are so close touch, as far as one can see. */
const CLOSE = 1.5
/** Nobody is pushed away faster than this, in px a second: a pile must not fly apart. */
const PUSH = 200
/** What moves aside more slowly on something, in px a second, lies still: a pile that gave way would merge by itself. */
const STILL = 80
/** New eggs grow into their place by so many px a second. */
const GROWTH = 180

type Pair = [one: MergeEgg, other: MergeEgg]

/** The lowest come first, so that each finds what it lies on in its place. */
function pairsWithin(eggs: MergeEgg[], reach: number): Pair[] {
  const sorted = [...eggs].sort((one, other) => other.y - one.y)
  const pairs: Pair[] = []
  sorted.forEach((one, i) => {
    for (let j = i + 1; j < sorted.length; j++) {
      const other = sorted[j]!
      const far = one.r + other.r + reach
      if (Math.abs(one.x - other.x) < far && one.y - other.y < far) pairs.push([one, other])
    }
  })
  return pairs
}
/** `Math.hypot` takes ten times as long. */
const lengthOf = (x: number, y: number) => Math.sqrt(x * x + y * y)
const gapOf = ([one, other]: Pair) => lengthOf(other.x - one.x, other.y - one.y) - one.r - other.r

/** Two that overlap give way, the larger one less. */
function moveApart(pair: Pair): boolean {
  const gap = gapOf(pair)
  if (gap >= 0) return false
  const [one, other] = pair
  const distance = gap + one.r + other.r
  const [nx, ny] = distance ? [(other.x - one.x) / distance, (other.y - one.y) / distance] : [1, 0]
  const share = other.r ** 2 / (one.r ** 2 + other.r ** 2)
  one.x += gap * share * nx
  one.y += gap * share * ny
  other.x -= gap * (1 - share) * nx
  other.y -= gap * (1 - share) * ny
  return true
}

/** One small step: eggs fall, what is in the way moves them, and from where they come to lie follows how fast they go on. */
function movePart(eggs: MergeEgg[], pairs: Pair[], pool: Pool, time: number) {
  const before = eggs.map((egg) => {
    const { x, y } = egg
    egg.vy += 2.6 * pool.height * time
    egg.x += egg.vx * time
    egg.y += egg.vy * time
    return { x, y, most: Math.max(PUSH, lengthOf(egg.vx, egg.vy)) }
  })
  const touched = new Set(pairs.filter(moveApart).flat())
  eggs.forEach((egg, i) => {
    const { x, y, most } = before[i]!
    const inside = within(pool, egg.x, egg.r)
    const isBounce = inside !== egg.x && Math.abs(egg.vx) > PUSH / 2
    egg.x = inside
    egg.y = Math.min(egg.y, pool.floor - egg.r)
    egg.vx = isBounce ? -0.4 * egg.vx : (egg.x - x) / time
    egg.vy = (egg.y - y) / time
    const slower = Math.min(1, most / lengthOf(egg.vx, egg.vy) || 1)
    egg.vy *= slower
    egg.vx *= slower
    if (!touched.has(egg) && egg.y + egg.r < pool.floor) return
    // On something it rolls, and comes to a stop.
    if (Math.abs(egg.vx) < STILL) [egg.x, egg.vx] = [x, 0]
    else egg.vx *= 0.7
    egg.turning = egg.vx / egg.r
  })
}

export function moveEggs(eggs: MergeEgg[], pool: Pool, seconds: number): void {
  for (const egg of eggs) egg.r = Math.min(radiusIn(pool, egg.tier), egg.r + GROWTH * seconds)
  const pairs = pairsWithin(eggs, REACH)
  for (let part = 0; part < PARTS; part++) movePart(eggs, pairs, pool, seconds / PARTS)
  for (const egg of eggs) {
    egg.age += seconds
    egg.spin += egg.turning * seconds
  }
}

// ── how they merge ──

/** So long a new egg is seen before it becomes another one. */
const SEEN_FOR = 0.1

function mergeOnce(round: MergeRound, pool: Pool): MergeEgg | undefined {
  const ready = round.eggs.filter(({ tier, age }) => tier < TOP_TIER && age > SEEN_FOR)
  const pair = pairsWithin(ready, CLOSE).find((pair) => pair[0].tier === pair[1].tier && gapOf(pair) < CLOSE)
  if (!pair) return undefined
  const [one, other] = pair
  const tier = one.tier + 1
  const merged: MergeEgg = {
    x: (one.x + other.x) / 2,
    y: (one.y + other.y) / 2,
    r: one.r * 0.8,
    tier,
    vx: 0,
    vy: -0.12 * pool.height,
    age: 0,
    spin: 0,
    turning: 0,
  }
  round.eggs = [...round.eggs.filter((egg) => !pair.includes(egg)), merged]
  round.score += mergePoints(tier)
  return merged
}

const GRACE = 1
const MOST_ABOVE = 1.5

export interface PoolStep {
  /** New eggs out of two. */
  merged: MergeEgg[]
  /** The highest egg so far is among them. */
  isHighest: boolean
  over?: 'time' | 'full'
}

export function stepPool(round: MergeRound, pool: Pool, seconds: number): PoolStep {
  const before = round.highestTier
  round.secondsLeft = Math.max(0, round.secondsLeft - seconds)
  round.coolDown = Math.max(0, round.coolDown - seconds)
  const merged: MergeEgg[] = []
  for (let next = mergeOnce(round, pool); next; next = mergeOnce(round, pool)) merged.push(next)
  moveEggs(round.eggs, pool, seconds)
  round.highestTier = Math.max(before, ...merged.map(({ tier }) => tier))
  // An egg that fell a second ago and is still up there lies on others.
  const isFull = round.eggs.some(({ y, r, age }) => age > GRACE && y - r < pool.line)
  round.above = isFull ? round.above + seconds : 0
  return {
    merged,
    isHighest: round.highestTier > before,
    ...(round.above > MOST_ABOVE ? { over: 'full' as const } : !round.secondsLeft && { over: 'time' as const }),
  }
}
