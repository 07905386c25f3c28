/** Fruit and bombs fly up from below, and a finger cuts what it passes. Places are in px, with the canvas as it is. */
import type { Random } from '@/game-kit/rules/random'

interface Place {
  x: number
  y: number
}
interface Flying extends Place {
  vx: number
  vy: number
  radius: number
}
export interface FlyingFruit extends Flying {
  kind: number
}
export interface Half extends FlyingFruit {
  /** The cut's angle, and on which side of it this half was. */
  cut: number
  side: 1 | -1
  rotation: number
  spin: number
  life: number
}
export interface Drop extends Flying {
  /** Of the fruit that it comes from; every fourth one is white. */
  kind: number | undefined
  life: number
  lasts: number
}
export interface Slicing {
  size: { W: number; H: number }
  fruits: FlyingFruit[]
  bombs: Flying[]
  halves: Half[]
  drops: Drop[]
  trail: (Place & { age: number })[]
  /** Where the finger was last. */
  last: Place | undefined
  score: number
  combo: number
  bestCombo: number
  sliced: number
  missed: number
  lives: number
  secondsLeft: number
  sinceLast: number
  status: 'playing' | 'won' | 'lost'
  random: Random
}
export type SliceEvent =
  { type: 'cut'; at: Place; kind: number; points: number } | { type: 'bomb'; at: Place } | { type: 'missed'; at: Place }

export const SECONDS = 60
export const MOST_MISSED = 10
/** It begins with one fruit at a time, until everybody has found out how it goes. Two come at once only towards the end. */
const [ALONE_SECONDS, PAIRS_SECONDS] = [15, 20]
const KINDS = 10
const EVERY = 0.9
const [GRAVITY, HALF_GRAVITY, DROP_GRAVITY] = [1080, 820, 680]
const HALF_LIFE = 1.45
export const TRAIL_LIFE = 1.2
/** So many of a list move in one step; the others wait for the next. */
const MOST_MOVED = 36
const MOST = { fruits: 40, bombs: 12, halves: 20, drops: 200, trail: 60 }
/** For a canvas so high the speeds are made; on a higher one things fly as much higher. */
const USUAL_HEIGHT = 500

export const openSlicing = (size: Slicing['size'], random: Random): Slicing => ({
  size,
  random,
  fruits: [],
  bombs: [],
  halves: [],
  drops: [],
  trail: [],
  last: undefined,
  score: 0,
  combo: 0,
  bestCombo: 0,
  sliced: 0,
  missed: 0,
  lives: 3,
  secondsLeft: SECONDS,
  sinceLast: 0,
  status: 'playing',
})

const between = (random: Random, from: number, to: number) => from + (to - from) * random()

function throwOne({ size: { W, H }, random, fruits, bombs, secondsLeft }: Slicing): void {
  const isBomb = random() < 0.15
  const mostFruits = secondsLeft > SECONDS - ALONE_SECONDS ? 1 : MOST.fruits
  if (isBomb ? bombs.length >= MOST.bombs : fruits.length >= mostFruits) return
  const radius = (isBomb ? 0.066 : 0.06) * Math.min(W, H)
  const thing = {
    x: radius + random() * Math.max(1, W - 2 * radius),
    y: H + radius,
    vx: (isBomb ? 180 : 240) * (random() - 0.5),
    vy: (-((isBomb ? 420 : 480) + 360 * random()) * H) / USUAL_HEIGHT,
    radius,
  }
  if (isBomb) bombs.push(thing)
  else fruits.push({ ...thing, kind: Math.floor(KINDS * random()) })
}

/** Moves some of a list, and puts those that stay at its end. */
const moveSome = <T,>(list: T[], stays: (thing: T) => boolean): T[] => [
  ...list.slice(MOST_MOVED),
  ...list.slice(0, MOST_MOVED).filter(stays),
]

export function stepSlicing(round: Slicing, seconds: number): SliceEvent[] {
  const { W, H } = round.size
  const events: SliceEvent[] = []
  round.secondsLeft = Math.max(0, round.secondsLeft - seconds)
  if (!round.secondsLeft) {
    round.status = 'won'
    return events
  }
  const fly = (thing: Flying, gravity: number) => {
    thing.x += thing.vx * seconds
    thing.vy += ((gravity * H) / USUAL_HEIGHT) * seconds
    thing.y += thing.vy * seconds
  }
  const isGone = ({ x, y }: Place) => y > 1.1 * H || x < -50 || x > W + 50

  round.trail = round.trail.filter((point) => (point.age += seconds) < TRAIL_LIFE)
  round.halves = moveSome(round.halves, (half) => {
    fly(half, HALF_GRAVITY)
    half.rotation += half.spin * seconds
    return (half.life -= seconds) > 0
  })
  round.drops = moveSome(round.drops, (drop) => {
    fly(drop, DROP_GRAVITY)
    return (drop.life -= seconds) > 0
  })
  round.sinceLast += seconds
  if (round.sinceLast >= EVERY) {
    round.sinceLast -= EVERY
    throwOne(round)
    if (round.secondsLeft < PAIRS_SECONDS && round.random() < 0.3) throwOne(round)
  }
  round.fruits = moveSome(round.fruits, (fruit) => {
    fly(fruit, GRAVITY)
    if (!isGone(fruit)) return true
    if (round.missed < MOST_MISSED) {
      round.missed++
      events.push({ type: 'missed', at: fruit })
    }
    return false
  })
  round.bombs = moveSome(round.bombs, (bomb) => {
    fly(bomb, GRAVITY)
    return !isGone(bomb)
  })
  if (round.missed >= MOST_MISSED) round.status = 'lost'
  return events
}

// ── a cut ──
function split({ random, halves, drops }: Slicing, { x, y, vx, vy, radius, kind }: FlyingFruit, cut: number): void {
  const across = cut + Math.PI / 2
  for (const side of [-1, 1] as const) {
    if (halves.length >= MOST.halves) break
    const push = between(random, 80, 125) * side
    halves.push({
      kind,
      cut,
      side,
      radius,
      life: HALF_LIFE,
      x: x + 0.16 * radius * side * Math.cos(across),
      y: y + 0.16 * radius * side * Math.sin(across),
      vx: vx + push * Math.cos(across),
      vy: vy + push * Math.sin(across) - 55,
      rotation: cut + 0.08 * side,
      spin: side * between(random, 2.8, 4.8),
    })
  }
  const count = Math.min(16 + Math.floor(5 * random()), MOST.drops - drops.length)
  for (let i = 0; i < count; i++) {
    const [way, speed, lasts] = [cut + between(random, -1.1, 1.1), between(random, 70, 240), between(random, 0.58, 1.05)]
    drops.push({
      x: x + between(random, -0.3, 0.3) * radius,
      y: y + between(random, -0.3, 0.3) * radius,
      vx: 0.25 * vx + speed * Math.cos(way),
      vy: 0.18 * vy + speed * Math.sin(way),
      radius: between(random, 0.08, 0.18) * radius,
      kind: i % 4 ? kind : undefined,
      life: lasts,
      lasts,
    })
  }
}

/** What the blade meets at one point of its way: one bomb at most, and up to four fruits. */
function sliceAt(round: Slicing, at: Place, cut: number): SliceEvent[] {
  const events: SliceEvent[] = []
  const isNear = (thing: Flying, reach: number) => Math.hypot(thing.x - at.x, thing.y - at.y) < thing.radius + reach
  const bomb = [...round.bombs].reverse().find((one) => isNear(one, 14))
  if (bomb) {
    round.bombs = round.bombs.filter((one) => one !== bomb)
    round.lives--
    round.combo = 0
    events.push({ type: 'bomb', at: bomb })
    if (!round.lives) {
      round.status = 'lost'
      return events
    }
  }
  const met = [...round.fruits]
    .reverse()
    .filter((fruit) => isNear(fruit, 6))
    .slice(0, 4)
  if (!met.length) return events
  round.fruits = round.fruits.filter((fruit) => !met.includes(fruit))
  round.sliced += met.length
  round.combo++
  round.bestCombo = Math.max(round.bestCombo, round.combo)
  const points = 10 * met.length + 5 * round.combo
  round.score += points
  for (const fruit of met) split(round, fruit, cut)
  return [...events, { type: 'cut', at: met[0]!, kind: met[0]!.kind, points }]
}

/** The finger comes down, or goes on to the next place. */
export function swipeTo(round: Slicing, to: Place): SliceEvent[] {
  const from = round.last ?? to
  if (!round.last) round.trail = []
  round.last = to
  const [dx, dy] = [to.x - from.x, to.y - from.y]
  const parts = Math.max(1, Math.min(16, Math.ceil(Math.hypot(dx, dy) / 12)))
  const events: SliceEvent[] = []
  for (let i = 1; i <= parts && round.status === 'playing'; i++) {
    const at = { x: from.x + (dx * i) / parts, y: from.y + (dy * i) / parts }
    round.trail = [...round.trail, { ...at, age: 0 }].slice(-MOST.trail)
    events.push(...sliceAt(round, at, Math.atan2(dy, dx)))
  }
  return events
}

export function liftBlade(round: Slicing): void {
  round.last = undefined
  round.combo = 0
}
