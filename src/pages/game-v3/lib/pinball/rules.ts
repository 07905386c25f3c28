/** A round of pinball: balls fall, bumpers and the star throw them back, and two paddles keep them on the table. */
import { clamp } from '@/utils/clamp'
import { bounceOff, bouncePair, holdSpeed, meetCircle, meetLine, type Circle, type MovingCircle } from '@/game-kit/rules/circles'
import { seededRandom, type Random } from '@/game-kit/rules/random'
import {
  BALL_RADIUS,
  BUMPERS,
  CORE,
  GATE,
  GUIDES,
  LANE,
  MULTIBALL,
  PADDLE,
  pinballLevel,
  SPRING,
  TABLE,
  TIRED,
  type BumperPlace,
  type PinballLevel,
} from './table'

export interface PinballBall extends MovingCircle {
  /** It lies on the spring. */
  isLocked: boolean
  /** It has not passed the gate yet. */
  isInLane: boolean
  /** Where it was lately, the newest place last. */
  trail: { x: number; y: number }[]
  trailClock: number
}
interface Target extends Circle {
  points: number
  colour: string
  /** Seconds until it scores again. */
  cooldown: number
  /** 1 when it was just hit. */
  pulse: number
}
export type Side = 'left' | 'right'
export interface Paddle {
  side: Side
  x: number
  angle: number
  angularVelocity: number
  isActive: boolean
  /** Whether this swing has met a ball. */
  hasHit: boolean
  /** Seconds until it has its strength again. */
  tired: number
  pulse: number
}

export type PinballEvent =
  | { type: 'launch'; power: number }
  | { type: 'score'; points: number; x: number; y: number; colour: string }
  | { type: 'multiball'; spawned: boolean; x: number; y: number }
  | { type: 'drain'; livesLeft: number }

export interface PinballRound {
  level: PinballLevel
  status: 'playing' | 'won' | 'lost'
  reason: '' | 'timeout' | 'no_lives'
  score: number
  lives: number
  elapsed: number
  timeLeft: number
  combo: number
  bestCombo: number
  comboTimer: number
  bumperHits: number
  mechanismHits: number
  mechanismCharge: number
  mechanismCycles: number
  multiballCount: number
  launches: number
  eventCount: number
  balls: PinballBall[]
  bumpers: Target[]
  core: Target & { rotation: number }
  paddles: Record<Side, Paddle>
  input: Record<Side | 'spring', boolean>
  spring: { compression: number; wasPressed: boolean; isReady: boolean; pulse: number }
  random: Random
  events: PinballEvent[]
}

const SEED = 20260926
const SUB_STEP = 1 / 120
const COMBO_SECONDS = 2.4
const BONUS = 240
const TRAIL_EVERY = 0.035

const target = ({ x, y, radius, points, colour }: BumperPlace): Target => ({ x, y, radius, points, colour, cooldown: 0, pulse: 0 })
const paddle = (side: Side): Paddle => ({
  side,
  x: PADDLE[side],
  angle: PADDLE.rest,
  angularVelocity: 0,
  isActive: false,
  hasHit: false,
  tired: 0,
  pulse: 0,
})
const newBall = (place: { x: number; y: number }, isLocked: boolean): PinballBall => ({
  ...place,
  vx: 0,
  vy: 0,
  radius: BALL_RADIUS,
  isLocked,
  isInLane: isLocked,
  trail: [],
  trailClock: 0,
})
const lockedBall = () => newBall({ x: SPRING.x, y: SPRING.y - 48 }, true)

export function createPinballRound(difficulty: unknown = 'easy', seed = SEED): PinballRound {
  const level = pinballLevel(difficulty)
  return {
    level,
    status: 'playing',
    reason: '',
    score: 0,
    lives: level.lives,
    elapsed: 0,
    timeLeft: level.timeLimit,
    combo: 0,
    bestCombo: 0,
    comboTimer: 0,
    bumperHits: 0,
    launches: 0,
    eventCount: 0,
    mechanismHits: 0,
    mechanismCharge: 0,
    mechanismCycles: 0,
    multiballCount: 0,
    balls: [lockedBall()],
    bumpers: BUMPERS.map(target),
    core: { ...target({ ...CORE, colour: '#F6C453' }), rotation: 0 },
    paddles: { left: paddle('left'), right: paddle('right') },
    input: { left: false, right: false, spring: false },
    spring: { compression: 0, wasPressed: false, isReady: true, pulse: 0 },
    random: seededRandom(seed, 104_729 * level.timeLimit),
    events: [],
  }
}

const tell = (round: PinballRound, event: PinballEvent) => {
  round.events.push(event)
  round.eventCount++
}

function earn(round: PinballRound, points: number, { x, y, colour }: Target) {
  round.score += points
  tell(round, { type: 'score', points, x, y, colour })
}

/** Hits in quick succession are worth more each. */
function score(round: PinballRound, points: number, from: Target) {
  round.combo++
  round.bestCombo = Math.max(round.bestCombo, round.combo)
  round.comboTimer = COMBO_SECONDS
  earn(round, Math.round(points * (1 + 0.1 * Math.min(6, round.combo - 1))), from)
}

function end(round: PinballRound, reason: 'timeout' | 'no_lives') {
  if (round.status !== 'playing') return
  Object.assign(round, { status: round.score >= round.level.targetScore ? 'won' : 'lost', reason })
}

// ── what the hands do ──
/** Answers whether a swing ended that met no ball. */
function movePaddle(paddle: Paddle, isHeld: boolean, seconds: number): boolean {
  const way = (isHeld ? PADDLE.active : PADDLE.rest) - paddle.angle
  paddle.tired = Math.max(0, paddle.tired - seconds)
  const change = clamp(way, -PADDLE.speed * seconds, (paddle.tired ? TIRED.speed : PADDLE.speed) * seconds)
  paddle.angle += change
  paddle.angularVelocity = change / seconds
  paddle.pulse = Math.max(0, paddle.pulse - 5 * seconds)
  const isMissed = paddle.isActive && !isHeld && !paddle.hasHit
  // Or hammering would keep the balls on the table as well as a good eye.
  if (isMissed) paddle.tired = TIRED.seconds
  paddle.hasHit &&= isHeld
  paddle.isActive = isHeld
  return isMissed
}

function moveSpring(round: PinballRound, seconds: number) {
  const { spring, level, input, random } = round
  spring.pulse = Math.max(0, spring.pulse - 4 * seconds)
  if (input.spring && spring.isReady) spring.compression = Math.min(level.springMaxCompression, spring.compression + 118 * seconds)
  if (!input.spring && spring.wasPressed && spring.isReady && spring.compression > 0) {
    const ball = round.balls.find(({ isLocked }) => isLocked)
    if (ball) {
      Object.assign(ball, { isLocked: false, vx: -24 - 18 * random(), vy: -(level.launchSpeed + 4.2 * spring.compression) })
      round.launches++
      Object.assign(spring, { isReady: false, pulse: 1 })
      tell(round, { type: 'launch', power: spring.compression })
    }
    spring.compression = 0
  }
  spring.wasPressed = input.spring
}

// ── what the balls meet ──
function meetWalls(ball: PinballBall) {
  const { radius: r } = ball
  if (ball.y < r) Object.assign(ball, { y: r, vy: 0.92 * Math.abs(ball.vy) })
  if (ball.x < r) Object.assign(ball, { x: r, vx: 0.88 * Math.abs(ball.vx) })
  if (ball.x > TABLE.width - r) Object.assign(ball, { x: TABLE.width - r, vx: -0.88 * Math.abs(ball.vx) })

  if (ball.isInLane) {
    if (ball.y + r > LANE.top && ball.x < LANE.x + r) Object.assign(ball, { x: LANE.x + r, vx: 0.72 * Math.abs(ball.vx) })
    // Only above the gate, which then closes behind it.
    if (ball.y + r < GATE[0].y) Object.assign(ball, { isInLane: false, vx: Math.min(ball.vx, -46) })
    return
  }
  if (ball.y > LANE.top && ball.x > LANE.x - r) Object.assign(ball, { x: LANE.x - r, vx: -0.78 * Math.abs(ball.vx) })
  for (const [from, to] of [...GUIDES, GATE]) {
    const met = meetLine(ball, from, to)
    if (met) bounceOff(ball, met, { bounce: 0.35 })
  }
}

/** Answers whether it counts as a hit. */
function meetTarget(ball: PinballBall, body: Target, bounce: number, rest: number): boolean {
  const met = meetCircle(ball, body)
  if (!met) return false
  if (bounceOff(ball, met, { bounce })) {
    // A little aside, so that no ball hops on one spot for ever.
    ball.vx -= 8 * met.ny
    ball.vy += 8 * met.nx
  }
  body.pulse = 1
  if (body.cooldown > 0) return false
  body.cooldown = rest
  return true
}

function hitCore(round: PinballRound) {
  const { core, level, balls, random } = round
  score(round, core.points, core)
  round.mechanismHits++
  round.mechanismCharge++
  core.rotation += 0.75
  if (round.mechanismCharge < level.mechanismThreshold) return
  round.mechanismCharge = 0
  round.mechanismCycles++
  const spawned = balls.length < level.maxBalls
  if (spawned) {
    const angle = -Math.PI / 2 + 0.8 * (random() - 0.5)
    const speed = 155 + 45 * random()
    balls.push({ ...newBall(MULTIBALL, false), vx: Math.cos(angle) * speed, vy: Math.sin(angle) * speed })
    round.multiballCount++
  } else earn(round, BONUS, core)
  tell(round, { type: 'multiball', spawned, x: core.x, y: core.y })
}

export function tipOf({ side, x, angle }: Paddle) {
  const way = side === 'left' ? 1 : -1
  return { x: x + way * Math.cos(angle) * PADDLE.length, y: PADDLE.y - Math.sin(angle) * PADDLE.length }
}

function meetPaddle(ball: PinballBall, paddle: Paddle, maxSpeed: number) {
  const met = meetLine(ball, { x: paddle.x, y: PADDLE.y }, tipOf(paddle), PADDLE.thickness)
  if (!met) return
  const way = paddle.side === 'left' ? 1 : -1
  const reach = PADDLE.length * paddle.angularVelocity * met.share
  const blade = { vx: -way * Math.sin(paddle.angle) * reach, vy: -Math.cos(paddle.angle) * reach }
  ball.vx -= blade.vx
  ball.vy -= blade.vy
  const isStrong = paddle.isActive && !paddle.tired
  const speed = bounceOff(ball, met, { bounce: paddle.tired ? TIRED.bounce : isStrong ? 1.14 : 0.96 })
  ball.vx += blade.vx
  ball.vy += blade.vy
  if (!speed) return
  if (isStrong) ball.vx += 16 * way
  ball.vy -= isStrong ? 15 : 4
  paddle.pulse = 1
  paddle.hasHit = paddle.isActive
  holdSpeed(ball, maxSpeed)
}

function moveBall(round: PinballRound, ball: PinballBall, seconds: number) {
  const { gravity, maxBallSpeed } = round.level
  if (ball.isLocked) {
    Object.assign(ball, { x: SPRING.x, y: SPRING.y - 48 + 0.36 * round.spring.compression })
    return
  }
  const speedKept = 0.997 ** (60 * seconds)
  ball.vx *= speedKept
  ball.vy = (ball.vy + gravity * seconds) * speedKept
  holdSpeed(ball, maxBallSpeed)
  ball.x += ball.vx * seconds
  ball.y += ball.vy * seconds
  meetWalls(ball)
  for (const bumper of round.bumpers) {
    if (!meetTarget(ball, bumper, 0.98, 0.19)) continue
    score(round, bumper.points, bumper)
    round.bumperHits++
  }
  if (meetTarget(ball, round.core, 1.02, 0.34)) hitCore(round)
  meetPaddle(ball, round.paddles.left, maxBallSpeed)
  meetPaddle(ball, round.paddles.right, maxBallSpeed)
  ball.trailClock += seconds
  if (ball.trailClock < TRAIL_EVERY) return
  ball.trailClock = 0
  ball.trail = [...ball.trail.slice(-3), { x: ball.x, y: ball.y }]
}

function drain(round: PinballRound) {
  const ballsLeft = round.balls.filter(({ x, y, radius: r }) => y - r <= TABLE.height + 18 && x + r >= -18 && x - r <= TABLE.width + 18)
  const isLost = ballsLeft.length < round.balls.length && !ballsLeft.length
  round.balls = ballsLeft
  if (!isLost) return
  Object.assign(round, { lives: Math.max(0, round.lives - 1), combo: 0, comboTimer: 0 })
  tell(round, { type: 'drain', livesLeft: round.lives })
  if (!round.lives) return end(round, 'no_lives')
  round.balls.push(lockedBall())
  Object.assign(round.spring, { isReady: true, compression: 0 })
}

// ── time ──
function stepPinball(round: PinballRound, seconds: number) {
  const { paddles, input, balls, bumpers, core } = round
  const missed = [movePaddle(paddles.left, input.left, seconds), movePaddle(paddles.right, input.right, seconds)]
  // Or hammering would bring as much as a good eye.
  if (missed.includes(true)) round.combo = 0
  moveSpring(round, seconds)
  for (const ball of [...balls]) moveBall(round, ball, seconds)
  balls.forEach((one, from) => {
    for (const other of balls.slice(from + 1)) if (!one.isLocked && !other.isLocked) bouncePair(one, other, { bounce: 0.88 })
  })
  for (const body of [...bumpers, core]) {
    body.cooldown = Math.max(0, body.cooldown - seconds)
    body.pulse = Math.max(0, body.pulse - 4.5 * seconds)
  }
  round.comboTimer = Math.max(0, round.comboTimer - seconds)
  if (!round.comboTimer) round.combo = 0
  drain(round)
  round.elapsed += seconds
  round.timeLeft = Math.max(0, round.level.timeLimit - round.elapsed)
  if (!round.timeLeft) end(round, 'timeout')
}

export function advancePinball(round: PinballRound, seconds: number): PinballEvent[] {
  round.events = []
  const parts = Math.max(1, Math.ceil(seconds / SUB_STEP - 0.001))
  for (let i = 0; i < parts && round.status === 'playing'; i++) stepPinball(round, seconds / parts)
  return round.events
}

// ── the end ──
export function summarizePinball(round: PinballRound) {
  const { status, score, level, lives, timeLeft, elapsed } = round
  const share = score / level.targetScore
  const won = status === 'won'
  return {
    score,
    won,
    stars: won ? (share >= 1.5 ? 3 : 2) : Number(share >= 0.55),
    difficulty: level.id,
    lives_left: lives,
    time_left: Math.ceil(timeLeft),
    best_combo: round.bestCombo,
    bumper_hits: round.bumperHits,
    mechanism_hits: round.mechanismHits,
    mechanisms: round.mechanismCycles,
    multiballs: round.multiballCount,
    launches: round.launches,
    duration_seconds: Math.max(1, Math.round(elapsed)),
    event_count: round.eventCount,
  }
}
