/** A table of billiards: balls that roll and meet, the shots and the clock that one has to clear it. */
import { clamp } from '@/utils/clamp'
import { bounceOff, bouncePair, holdSpeed, meetCircle, type Circle, type MovingCircle } from '@/game-kit/rules/circles'
import { seededRandom } from '@/game-kit/rules/random'
import {
  BALL_COLOURS,
  BALL_RADIUS,
  billiardsLevel,
  BUMPER_RADIUS,
  CUE_START,
  PLAYFIELD,
  POCKETS,
  RACKS,
  type BilliardsLevel,
} from './levels'

export interface Ball extends MovingCircle {
  /** 0 is the cue ball. */
  number: number
  colour: string
  /**
   * False once the ball is pocketed. It stays in the list all the same, so that loops over the
   * balls have to skip it; only the cue ball gets it back.
   */
  active: boolean
}
export interface Bumper extends Circle {
  hits: number
  /** 1 when it was just hit. */
  pulse: number
}
/**
 * Exists from the stroke until the balls rest, so that its presence also means that no new shot
 * may start.
 */
interface Shot {
  index: number
  pocketed: number[]
  points: number
  ballHits: number
}

export type BilliardsEvent =
  | { type: 'hit' | 'scratch' | 'respawn'; x: number; y: number }
  | { type: 'cushion'; side: 'left' | 'right' | 'top' | 'bottom' }
  | { type: 'obstacle'; x: number; y: number }
  | { type: 'pocket'; number: number; combo: number; points: number; x: number; y: number }

export interface BilliardsState {
  level: BilliardsLevel
  status: 'playing' | 'won' | 'lost'
  reason: '' | 'cleared' | 'shots' | 'timeout'
  /** The cue ball is the first one. */
  balls: Ball[]
  bumpers: Bumper[]
  shotsUsed: number
  timeLeft: number
  elapsed: number
  /** Balls roll. */
  shot?: Shot
  /**
   * Set when the cue ball drops, but acted on only when all balls rest, as a rolling one could
   * cross the spot.
   */
  cueNeedsRespawn: boolean
  cleared: number
  score: number
  bestCombo: number
  aimAngle: number
  power: number
  /**
   * What the latest step brought. Each step starts a new list.
   */
  events: BilliardsEvent[]
}

const SEED = 20260926
/** No ball moves further than a third of its size in one of them. */
const SUB_STEP = 1 / 240
/** Slower than that, a ball rests. */
const REST = 4.5
const LOUD_CUSHION = 24

const ballAt = (number: number, x: number, y: number): Ball => ({
  number,
  x,
  y,
  vx: 0,
  vy: 0,
  radius: BALL_RADIUS,
  active: true,
  colour: number ? BALL_COLOURS[(number - 1) % BALL_COLOURS.length]! : '#F8FAF4',
})

function rack(count: number): Ball[] {
  // Each row is centred on x 180: three balls get the offsets -1, 0 and 1, times 2.22 radii. That
  // is more than two radii, so neighbours start without touching. A count without a rack of its
  // own falls back on the one for 6.
  const places = (RACKS[count] ?? RACKS[6]!).flatMap((balls, row) =>
    Array.from({ length: balls }, (_, i) => [180 + 2.22 * BALL_RADIUS * (i - (balls - 1) / 2), 168 + 2.35 * BALL_RADIUS * row] as const),
  )
  return places.slice(0, count).map(([x, y], i) => ballAt(i + 1, x, y))
}

/** They stand in the middle of the table, each in a part of its own, and leave room for a ball between them. */
function placeObstacles(count: number, seed: number): Bumper[] {
  const random = seededRandom(seed, SEED)
  // Three obstacles get strips 70 wide. Each keeps to the middle half of its strip, so the first
  // stands between 92.5 and 127.5 for random numbers from 0 to 1. With a count of 0 nothing is
  // built from the width.
  const width = 210 / count
  return Array.from({ length: count }, (_, i) => ({
    x: 75 + width * (i + 0.25 + 0.5 * random()),
    y: 310 + 90 * random(),
    radius: BUMPER_RADIUS,
    hits: 0,
    pulse: 0,
  }))
}

export function createBilliardsState(difficulty: unknown = 'easy', seed = SEED): BilliardsState {
  const level = billiardsLevel(difficulty)
  return {
    level,
    status: 'playing',
    reason: '',
    balls: [ballAt(0, CUE_START.x, CUE_START.y), ...rack(level.ballCount)],
    bumpers: placeObstacles(level.obstacleCount, seed),
    shotsUsed: 0,
    timeLeft: level.timeLimit,
    elapsed: 0,
    cueNeedsRespawn: false,
    cleared: 0,
    score: 0,
    bestCombo: 0,
    aimAngle: -Math.PI / 2,
    power: level.hintPower,
    events: [],
  }
}

// ── a shot ──
/** A refused one tells why. */
export function shootCue(state: BilliardsState, angle = state.aimAngle, power = state.power): '' | 'state' | 'moving' {
  if (state.status !== 'playing') return 'state'
  if (state.shot) return 'moving'
  const { minSpeed, maxSpeed, hintPower } = state.level
  state.aimAngle = angle
  // A power that is no finite number becomes the level's hint power, and the rest is held between
  // 0.12 and 1. Even the weakest stroke thus adds 12% of the span between the two speeds to the
  // lowest one.
  state.power = clamp(Number.isFinite(power) ? power : hintPower, 0.12, 1)
  const speed = minSpeed + (maxSpeed - minSpeed) * state.power
  // Counted at the stroke, so a shot that pockets the cue ball is used up too.
  state.shotsUsed++
  state.shot = { index: state.shotsUsed, pocketed: [], points: 0, ballHits: 0 }
  // y grows downwards: an angle of -π/2 sends the ball towards smaller y, where the rack stands.
  Object.assign(state.balls[0]!, { vx: Math.cos(angle) * speed, vy: Math.sin(angle) * speed })
  return ''
}

/** Where it was, or as near to it as the balls that lie there allow. */
function respawnCue(state: BilliardsState) {
  const [cue, ...others] = state.balls
  const isFree = (x: number) => others.every((ball) => !ball.active || Math.hypot(ball.x - x, ball.y - CUE_START.y) > 2 * BALL_RADIUS + 1)
  // Tries the start first, then spots ever further out, right before left. If 0 and 24 are
  // blocked, -24 is next. When none is free, it takes the start itself.
  const x = [0, 24, -24, 48, -48, 72, -72, 96, -96, 120, -120].map((aside) => CUE_START.x + aside).find(isFree) ?? CUE_START.x
  Object.assign(cue!, { x, y: CUE_START.y, vx: 0, vy: 0, active: true })
}

function tryPocketBall(state: BilliardsState, ball: Ball): boolean {
  // The middle of the ball has to be well inside: with a pocket radius of 20 and a ball radius of
  // 10, nearer than 18.2.
  const pocket = POCKETS.find(({ x, y, radius }) => Math.hypot(ball.x - x, ball.y - y) < radius - 0.18 * ball.radius)
  if (!pocket) return false
  Object.assign(ball, { active: false, vx: 0, vy: 0 })
  const { x, y } = pocket
  // Number 0 is the cue ball: it earns nothing and does not count as cleared.
  if (!ball.number) {
    state.cueNeedsRespawn = true
    state.events.push({ type: 'scratch', x, y })
    return true
  }
  // Counts the balls that this shot has pocketed before, so the push below must come after it.
  const combo = (state.shot?.pocketed.length ?? 0) + 1
  // The third ball of a shot gives 110 × 1.7 = 187 points before the level's multiplier.
  const points = Math.round(110 * (1 + 0.35 * (combo - 1)) * state.level.scoreMultiplier)
  state.cleared++
  state.score = Math.min(state.level.scoreCap, state.score + points)
  state.bestCombo = Math.max(state.bestCombo, combo)
  state.shot?.pocketed.push(ball.number)
  if (state.shot) state.shot.points += points
  state.events.push({ type: 'pocket', number: ball.number, combo, points, x, y })
  return true
}

function moveBall(state: BilliardsState, ball: Ball, seconds: number) {
  ball.x += ball.vx * seconds
  ball.y += ball.vy * seconds
  // Comes before the cushions, which would otherwise throw a ball back that is already over a
  // pocket.
  if (tryPocketBall(state, ball)) return

  const { cushionBounce, obstacleBounce, maxSpeed } = state.level
  const touch = (side: 'left' | 'right' | 'top' | 'bottom', speed: number) => {
    // Takes only the speed across the cushion. A soft touch still bounces, but leaves no event.
    if (Math.abs(speed) > LOUD_CUSHION) state.events.push({ type: 'cushion', side })
  }
  const [left, right, top, bottom] = [PLAYFIELD.left, PLAYFIELD.right, PLAYFIELD.top, PLAYFIELD.bottom]
  // The two axes are handled apart, so a ball in a corner can bounce off both cushions in one part
  // of a step. Taking the absolute speed makes it point inwards whatever its sign was, which keeps
  // a ball from being turned back into the cushion.
  if (ball.x < left + ball.radius) {
    touch('left', ball.vx)
    Object.assign(ball, { x: left + ball.radius, vx: Math.abs(ball.vx) * cushionBounce })
  } else if (ball.x > right - ball.radius) {
    touch('right', ball.vx)
    Object.assign(ball, { x: right - ball.radius, vx: -Math.abs(ball.vx) * cushionBounce })
  }
  if (ball.y < top + ball.radius) {
    touch('top', ball.vy)
    Object.assign(ball, { y: top + ball.radius, vy: Math.abs(ball.vy) * cushionBounce })
  } else if (ball.y > bottom - ball.radius) {
    touch('bottom', ball.vy)
    Object.assign(ball, { y: bottom - ball.radius, vy: -Math.abs(ball.vy) * cushionBounce })
  }

  for (const bumper of state.bumpers) {
    const met = meetCircle(ball, bumper)
    // Circles that meet without a bounce count no hit and light no pulse.
    if (!met || !bounceOff(ball, met, { bounce: obstacleBounce, push: 0.08 })) continue
    bumper.hits++
    bumper.pulse = 1
    state.events.push({ type: 'obstacle', x: bumper.x, y: bumper.y })
  }
  // A bumper may have pushed the ball over a pocket, hence the second look. A ball that stays on
  // the table is held to the level's top speed.
  if (!tryPocketBall(state, ball)) holdSpeed(ball, maxSpeed)
}

function collideBalls(state: BilliardsState, one: Ball, other: Ball) {
  if (!one.active || !other.active) return
  // The cheap look at x spares far pairs the full test. bouncePair also changes the speeds of the
  // balls, so it must run just once for a pair in each part.
  if (Math.abs(one.x - other.x) > 2 * BALL_RADIUS || !bouncePair(one, other, { bounce: state.level.ballBounce, push: 0.06 })) return
  if (state.shot) state.shot.ballHits++
  state.events.push({ type: 'hit', x: (one.x + other.x) / 2, y: (one.y + other.y) / 2 })
}

function applyTableFriction({ level, balls }: BilliardsState, seconds: number) {
  for (const ball of balls) {
    const speed = Math.hypot(ball.vx, ball.vy)
    // Drag grows with speed, while friction is a fixed loss that brings slow balls to a stop. At
    // speed 100 with drag 0.5 and friction 10, a tenth of a second leaves 100 - 60 × 0.1 = 94. The
    // floor of 0 keeps a ball from rolling backwards.
    if (speed) holdSpeed(ball, Math.max(0, speed - (level.drag * speed + level.friction) * seconds))
  }
}

// ── time ──
export function stepBilliards(state: BilliardsState, seconds = 1 / 60): BilliardsEvent[] {
  // A new list instead of an emptied one, so whoever still holds the last step's events keeps
  // them.
  state.events = []
  if (state.status !== 'playing') return state.events
  state.elapsed += seconds
  // The clock also runs while the player aims.
  state.timeLeft = Math.max(0, state.timeLeft - seconds)

  const { balls, bumpers } = state
  // A step of 1/60 second gives 4 parts. The 0.001 keeps a rounding error just above 4 from making
  // it 5.
  const parts = Math.max(1, Math.ceil(seconds / SUB_STEP - 0.001))
  const part = seconds / parts
  for (let i = 0; i < parts; i++) {
    if (state.shot) {
      for (const ball of balls) if (ball.active) moveBall(state, ball, part)
      // Starts after all balls have moved, and looks only at later balls, so each pair is met
      // once: 7 balls make 21 pairs.
      balls.forEach((one, from) => {
        for (let other = from + 1; other < balls.length; other++) collideBalls(state, one, balls[other]!)
      })
      applyTableFriction(state, part)
    }
    // Outside the shot's branch, so that a pulse still fades after the balls have come to rest.
    // From 1 it takes about 0.29 seconds.
    for (const bumper of bumpers) bumper.pulse = Math.max(0, bumper.pulse - 3.4 * part)
  }

  if (state.shot && balls.every(({ active, vx, vy }) => !active || Math.hypot(vx, vy) <= REST)) {
    // Clears the slow rest of motion, which would otherwise still be there at the next shot.
    for (const ball of balls) ball.vx = ball.vy = 0
    state.shot = undefined
    // Whoever has cleared the table needs no cue ball any more.
    if (state.cueNeedsRespawn && state.cleared < state.level.ballCount) {
      respawnCue(state)
      state.events.push({ type: 'respawn', x: balls[0]!.x, y: balls[0]!.y })
    }
    state.cueNeedsRespawn = false
  }
  const end = (status: 'won' | 'lost', reason: BilliardsState['reason']) => Object.assign(state, { status, reason })
  // The last ball wins at once, even if the cue ball still rolls or drops as well. Both ways to
  // lose wait until the balls rest, so a shot that is under way when time runs out can still win.
  if (state.cleared >= state.level.ballCount) end('won', 'cleared')
  else if (!state.shot && state.shotsUsed >= state.level.maxShots) end('lost', 'shots')
  else if (!state.shot && state.timeLeft <= 0) end('lost', 'timeout')
  return state.events
}

// ── a hint ──
export interface ShotHint {
  /** The ball to hit, and the pocket that it then rolls to. Without one, the shot only hits the ball. */
  number: number
  pocket?: string
  angle: number
  power: number
}
interface Place {
  x: number
  y: number
}

/** How near a place comes to the straight way between two others. */
function farFromWay(place: Place, from: Place, to: Place): number {
  const [dx, dy] = [to.x - from.x, to.y - from.y]
  // The share of the way at which the place lies nearest, held to its two ends. From (0, 0) to
  // (10, 0), the place (4, 3) gives 0.4 and a distance of 3, while (13, 4) is held to 1 and gives
  // 5. The 1 avoids a division by zero when both ends are the same.
  const share = clamp(((place.x - from.x) * dx + (place.y - from.y) * dy) / (dx * dx + dy * dy || 1), 0, 1)
  return Math.hypot(place.x - from.x - dx * share, place.y - from.y - dy * share)
}
/** A ball that is hit further from its middle hardly moves where one wants it. */
const THINNEST_CUT = Math.cos((75 * Math.PI) / 180)

/**
 * Tries each ball with each pocket, drops what is blocked or cut too thin, and keeps the cheapest
 * pair. If none is left, it aims straight at the nearest ball and names no pocket.
 */
export function findShotHint({ balls, bumpers }: BilliardsState): ShotHint | undefined {
  const [cue, ...objects] = balls as [Ball, ...Ball[]]
  const ballsLeft = objects.filter(({ active }) => active)
  if (!cue.active || !ballsLeft.length) return undefined
  const far = (from: Place, to: Place) => Math.hypot(to.x - from.x, to.y - from.y)
  // The target is left out, as it lies on the way itself and would block each shot.
  const isFree = (from: Place, to: Place, target: Ball) =>
    bumpers.every((bumper) => farFromWay(bumper, from, to) > bumper.radius + BALL_RADIUS + 2) &&
    ballsLeft.every((ball) => ball === target || farFromWay(ball, from, to) > 2 * BALL_RADIUS + 1)

  let best: (ShotHint & { cost: number }) | undefined
  for (const ball of ballsLeft) {
    for (const pocket of POCKETS) {
      const way = far(ball, pocket)
      const [ux, uy] = [(pocket.x - ball.x) / way, (pocket.y - ball.y) / way]
      /** Where the cue ball has to be when it sends this one off. */
      const contact = { x: ball.x - 2 * BALL_RADIUS * ux, y: ball.y - 2 * BALL_RADIUS * uy }
      const { left: west, right: east, top: north, bottom: south } = PLAYFIELD
      // With less than a radius to the nearest cushion, the cue ball could not get to the contact
      // place.
      const edge = Math.min(contact.x - west, east - contact.x, contact.y - north, south - contact.y)
      const run = far(cue, contact)
      // The cosine between the cue ball's way and the one the target should take: 1 is a straight
      // shot, and below about 0.26 the cut is too thin. A cue ball already in place counts as
      // straight.
      const cut = run ? ((contact.x - cue.x) * ux + (contact.y - cue.y) * uy) / run : 1
      if (edge < BALL_RADIUS || cut < THINNEST_CUT || !isFree(cue, contact, ball) || !isFree(ball, pocket, ball)) continue
      // The cue ball's run weighs most, and distance from the cushions makes a ball cheaper. A run
      // of 200, a way of 100 and 30 to the cushion cost 200 + 28 - 2.4 = 225.6.
      const cost = run + 0.28 * way - 0.08 * Math.min(ball.x - west, east - ball.x, ball.y - north, south - ball.y)
      if (best && cost >= best.cost) continue
      const angle = Math.atan2(contact.y - cue.y, contact.x - cue.x)
      // A run and a way of 285 together give 0.38 + 0.3 = 0.68.
      best = { number: ball.number, pocket: pocket.id, angle, power: clamp(0.38 + (run + way) / 950, 0.42, 0.94), cost }
    }
  }
  if (best) return best
  const nearest = ballsLeft.reduce((one, other) => (far(cue, other) < far(cue, one) ? other : one))
  return {
    number: nearest.number,
    angle: Math.atan2(nearest.y - cue.y, nearest.x - cue.x),
    power: clamp(0.38 + far(cue, nearest) / 760, 0.42, 0.92),
  }
}

// ── the end ──
export function buildBilliardsResult({ level, cleared, shotsUsed, timeLeft, bestCombo, status }: BilliardsState) {
  const won = status === 'won'
  const unused = level.maxShots - shotsUsed
  // Worked out anew instead of adding to the score shown during play. A win with 6 balls, 4 unused
  // shots, 30.7 seconds and a best combo of 2 gives 930 + 288 + 72 + 95 + 420 = 1805.
  const points = 155 * cleared + 72 * unused + 2.4 * Math.floor(timeLeft) + 95 * Math.max(0, bestCombo - 1) + (won ? 420 : 0)
  // Multiplied and capped before the stars are given, since their thresholds are compared with
  // this score. A win has one star even below all of them.
  const score = Math.min(level.scoreCap, Math.round(points * level.scoreMultiplier))
  return {
    score,
    cleared,
    total_objects: level.ballCount,
    shots_used: shotsUsed,
    max_shots: level.maxShots,
    unused_shots: unused,
    best_combo: bestCombo,
    stars: won ? 1 + level.stars.filter((least) => score >= least).length : 0,
    won,
    score_cap: level.scoreCap,
  }
}
