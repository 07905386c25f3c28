/** A short match of curling: both sides slide their stones in turn, and whoever lies nearest to the middle scores. */
import { clamp } from '@/utils/clamp'
import { bouncePair, holdSpeed, type MovingCircle } from '@/game-kit/rules/circles'
import { linearRandom } from '@/game-kit/rules/random'
import { curlingLevel, HOG_LINE, HOUSE, RINK, START, STONE_RADIUS, type CurlingLevel } from './levels'

export type Team = 'player' | 'ai'
export interface Stone extends MovingCircle {
  team: Team
  /**
   * Positive pulls towards greater x, negative towards smaller.
   */
  spin: number
  /** False once it has left the ice, or stopped short. */
  active: boolean
  /** How far it has turned, in radians. */
  turned: number
  /** 1 when it was just hit. */
  pulse: number
}
export interface Throw {
  /**
   * In radians, with y growing downwards: -π/2 points straight up the sheet.
   */
  angle: number
  power: number
  spin: number
}

export type CurlingEvent =
  | { type: 'throw' | 'short' | 'stop'; team: Team }
  | { type: 'rail' | 'out' | 'collision'; x: number; y: number }
  | ({ type: 'end-score' } & EndScore)

export interface EndScore {
  end: number
  player: number
  ai: number
  /**
   * Left out when neither side scores.
   */
  winner?: Team
}

/**
 * One object that is changed in place: throwStone sets a stone going, stepCurling moves it on, and
 * settling passes the turn, scores the end or closes the match.
 */
export interface CurlingState {
  level: CurlingLevel
  seed: number
  status: 'playing' | 'over'
  reason: '' | 'completed' | 'timeout'
  /** Of this end, and of the one before: they are seen until the next throw. */
  stones: Stone[]
  lastStones: Stone[]
  /** The one that was thrown last, as long as any stone slides. */
  thrown?: Stone
  endIndex: number
  /**
   * Counts the stones of both sides in this end and starts again at 0 with the next, while
   * throwsTotal runs on.
   */
  throwIndex: number
  throwsTotal: number
  team: Team
  scores: Record<Team, number>
  endScores: EndScore[]
  elapsed: number
  timeLeft: number
  aim: Throw
  /**
   * Replaced at the start of each step, so a throw's event has to be read before the next one.
   */
  events: CurlingEvent[]
}

const SEED = 20260926
/** Slower than that, a stone rests. */
const REST = 5
/**
 * Even at the top speed of 669.6 a stone moves under 6 units in such a part, half its radius, so
 * it cannot jump through another.
 */
const SUB_STEP = 1 / 120
/** Two stones as near as that to the middle lie equally well. */
const EQUAL = 0.45

const firstAim = ({ hintPower }: CurlingLevel): Throw => ({ angle: -Math.PI / 2, power: hintPower, spin: 0 })

/**
 * An unknown difficulty falls back to the first level, and a seed of 0 to the default one.
 */
export function createCurlingState(difficulty: unknown = 'easy', seed = SEED): CurlingState {
  const level = curlingLevel(difficulty)
  return {
    level,
    seed: seed || SEED,
    status: 'playing',
    reason: '',
    stones: [],
    lastStones: [],
    endIndex: 0,
    throwIndex: 0,
    throwsTotal: 0,
    team: 'player',
    scores: { player: 0, ai: 0 },
    endScores: [],
    elapsed: 0,
    timeLeft: level.timeLimit,
    aim: firstAim(level),
    events: [],
  }
}

/** A refused one tells why. */
export function throwStone(state: CurlingState, { angle, power, spin }: Throw = state.aim): '' | 'state' | 'moving' | 'timeout' {
  if (state.status !== 'playing') return 'state'
  if (state.thrown) return 'moving'
  if (state.timeLeft <= 0) return 'timeout'
  const { minSpeed, maxSpeed } = state.level
  // The angle stays at least 0.08 above the horizontal on both sides, so a throw goes up the sheet
  // whatever the caller passes.
  const aim = { angle: clamp(angle, 0.08 - Math.PI, -0.08), power: clamp(power, 0.14, 1), spin: clamp(spin, -1, 1) }
  // A strength of 0.55 gives 140 + 480 * 0.55 = 404 units a second.
  const speed = minSpeed + (maxSpeed - minSpeed) * aim.power
  const way = { vx: Math.cos(aim.angle) * speed, vy: Math.sin(aim.angle) * speed }
  state.thrown = { team: state.team, ...START, ...way, radius: STONE_RADIUS, spin: aim.spin, active: true, turned: 0, pulse: 0 }
  // The same object as `thrown`, not a copy: what moves or removes it in the list shows in both.
  state.stones.push(state.thrown)
  state.lastStones = []
  // The member aims on from where they aimed last.
  if (state.team === 'player') state.aim = aim
  state.throwIndex++
  state.throwsTotal++
  state.events.push({ type: 'throw', team: state.team })
  return ''
}

const isSliding = ({ vx, vy }: Stone) => Math.hypot(vx, vy) > REST

function moveStone({ level, events }: CurlingState, stone: Stone, seconds: number) {
  // Resting stones are left out, or spin would start them creeping again.
  if (isSliding(stone)) stone.vx += stone.spin * level.curlAcceleration * seconds
  stone.turned += stone.spin * Math.hypot(stone.vx, stone.vy) * seconds * 0.02
  stone.x += stone.vx * seconds
  stone.y += stone.vy * seconds
  const [left, right, top, bottom] = [
    RINK.left + STONE_RADIUS,
    RINK.right - STONE_RADIUS,
    RINK.top + STONE_RADIUS,
    RINK.bottom - STONE_RADIUS,
  ]
  // Kept from before the rails correct the stone, so the comparison below tells whether one was
  // touched.
  const { x, y, vx, vy } = stone
  if (x < left) Object.assign(stone, { x: left, vx: Math.abs(vx) * level.railBounce })
  else if (x > right) Object.assign(stone, { x: right, vx: -Math.abs(vx) * level.railBounce })
  else if (y > bottom) Object.assign(stone, { y: bottom, vy: -Math.abs(vy) * level.railBounce })
  if (stone.x !== x || stone.y !== y) events.push({ type: 'rail', x: stone.x, y: stone.y })
  // The far edge is no rail: a stone that crosses it stops there and is out for the rest of the
  // end.
  if (y < top) {
    Object.assign(stone, { y: top, vx: 0, vy: 0, active: false })
    events.push({ type: 'out', x, y: top })
  }
  holdSpeed(stone, 1.08 * level.maxSpeed)
}

/**
 * Moves the stones in small parts: first all of them, then collisions, then friction. Whether the
 * throw is over is decided once, after the last part.
 */
export function stepCurling(state: CurlingState, seconds = 1 / 60): CurlingEvent[] {
  state.events = []
  if (state.status !== 'playing') return state.events
  state.elapsed += seconds
  // The clock runs while a side is aiming, too.
  state.timeLeft = Math.max(0, state.timeLeft - seconds)

  // Gathered once for the step, so a stone that goes out midway is still in it and the flag is
  // asked again below.
  const stones = state.stones.filter(({ active }) => active)
  // The small deduction keeps a rounding error just above a whole number from adding a part: 1/60
  // of a second makes 2.
  const parts = Math.max(1, Math.ceil(seconds / SUB_STEP - 0.001))
  const part = seconds / parts
  for (let i = 0; i < parts; i++) {
    for (const stone of stones) if (stone.active && state.thrown) moveStone(state, stone, part)
    stones.forEach((one, from) => {
      // Starts behind `one`, so a pair is met once in each part.
      for (const other of stones.slice(from + 1)) {
        if (!one.active || !other.active || !bouncePair(one, other, { bounce: state.level.stoneBounce, push: 0.045 })) continue
        one.pulse = other.pulse = 1
        state.events.push({ type: 'collision', x: (one.x + other.x) / 2, y: (one.y + other.y) / 2 })
      }
    })
    for (const stone of stones) {
      // The exponential makes the loss independent of how finely time is cut: after a second about
      // 39% of the speed is left.
      stone.vx *= Math.exp(-state.level.friction * part)
      stone.vy *= Math.exp(-state.level.friction * part)
      // A full pulse fades within a quarter of a second.
      stone.pulse = Math.max(0, stone.pulse - 4 * part)
    }
  }

  // The throw lasts until no active stone slides, also those it knocked. The clock alone ends the
  // match just between throws; a stone under way is let run out first.
  if (state.thrown && !stones.some((stone) => stone.active && isSliding(stone))) settleThrow(state, state.thrown)
  else if (!state.thrown && state.timeLeft <= 0) endMatch(state, 'timeout')
  return state.events
}

const endMatch = (state: CurlingState, reason: CurlingState['reason']) => Object.assign(state, { status: 'over', reason })

function settleThrow(state: CurlingState, thrown: Stone) {
  // Clears what is left below the resting speed, or it would carry into the next throw.
  for (const stone of state.stones) stone.vx = stone.vy = 0
  // Greater y is nearer to the start. A stone that went out is already inactive and is not
  // reported as short as well.
  if (thrown.active && thrown.y > HOG_LINE) {
    thrown.active = false
    state.events.push({ type: 'short', team: thrown.team })
  }
  state.thrown = undefined
  state.events.push({ type: 'stop', team: thrown.team })
  // Comes before the scoring, so an end whose last stone rests after the time is up does not
  // count. Otherwise the turn follows the count: after one stone the rival throws, after two the
  // member.
  if (state.timeLeft <= 0) endMatch(state, 'timeout')
  else if (state.throwIndex >= 2 * state.level.stonesPerTeam) scoreEnd(state)
  else state.team = state.throwIndex % 2 ? 'ai' : 'player'
}

const houseDistance = ({ x, y }: Stone) => Math.hypot(x - HOUSE.x, y - HOUSE.y)

/** The side that lies nearest scores each stone that is nearer than the other side's best. */
export function countEnd(stones: Stone[]): Omit<EndScore, 'end'> {
  const far = (side: Team) =>
    stones
      .filter(({ team, active }) => active && team === side)
      .map(houseDistance)
      .filter((distance) => distance <= HOUSE.rings[0] + 0.55 * STONE_RADIUS)
  const [player, ai] = [far('player'), far('ai')]
  // A side without stones in the house gets Infinity, so any stone of the other beats it.
  const [mine, theirs] = [Math.min(...player), Math.min(...ai)]
  // The first test is needed for an empty house: Infinity minus Infinity is NaN, which would fail
  // the second.
  if (mine === theirs || Math.abs(mine - theirs) <= EQUAL) return { player: 0, ai: 0 }
  // Against a best of 30, stones at 5 and 20 count and one at 40 does not.
  const count = (distances: number[], best: number) => distances.filter((distance) => distance < best + EQUAL).length
  return mine < theirs ? { player: count(player, theirs), ai: 0, winner: 'player' } : { player: 0, ai: count(ai, mine), winner: 'ai' }
}

function scoreEnd(state: CurlingState) {
  const score = { end: state.endIndex + 1, ...countEnd(state.stones) }
  state.scores.player += score.player
  state.scores.ai += score.ai
  state.endScores.push(score)
  state.events.push({ type: 'end-score', ...score })
  // The stones are handed on and a new list begins, so the finished end can still be drawn. The
  // member opens the next one.
  Object.assign(state, { lastStones: state.stones, stones: [], endIndex: state.endIndex + 1, throwIndex: 0, team: 'player' })
  state.aim = firstAim(state.level)
  if (state.endIndex >= state.level.ends) endMatch(state, 'completed')
}

// ── aiming ──
/** Straight to the middle, as if no stone lay there. */
export function aimAtHouse({ level }: CurlingState): Throw {
  const [dx, dy] = [HOUSE.x - START.x, HOUSE.y - START.y]
  // Friction lets a stone slide about speed / 0.95 units. For the 412 to the middle this gives a
  // speed near 376, and so a strength of about 0.49.
  const speed = clamp(Math.hypot(dx, dy) * level.friction * 0.96, level.minSpeed, 0.94 * level.maxSpeed)
  // The least divisor of 1 avoids dividing by zero when both speeds are equal.
  const power = (speed - level.minSpeed) / Math.max(1, level.maxSpeed - level.minSpeed)
  return { angle: Math.atan2(dy, dx), power: clamp(power, 0.42, 0.92), spin: 0 }
}

/** The same seed, end and stone bring the same throw. */
export function planComputerThrow(state: CurlingState): Throw {
  const { seed, throwIndex, endIndex, level } = state
  // `>>> 0` brings the sum into the unsigned 32-bit range, and a result of 0 becomes 1.
  const random = linearRandom((seed + 7919 * throwIndex + 104_729 * endIndex) >>> 0 || 1)
  // The error shrinks as accuracy grows: the angle strays by up to 0.119 radians at 0.3, but by
  // about 0.02 at 0.88.
  const off = (width: number) => width * (random() - 0.5) * (1 - level.aiAccuracy)
  const { angle, power } = aimAtHouse(state)
  // Chance is drawn in the order angle, strength, spin; changing it would change the throws of a
  // given seed.
  return { angle: angle + off(0.34), power: clamp(power + off(0.16), 0.42, 0.94), spin: off(0.56) }
}

// ── the end ──
/** After the last stone of the member, the match goes to its end without them. */
export function playOut(state: CurlingState): void {
  const { ends, stonesPerTeam } = state.level
  // With two ends of three stones a side, this goes on from the fifth stone of the second end,
  // when just the rival's last is left to throw.
  if (state.endIndex < ends - 1 || state.throwIndex < 2 * stonesPerTeam - 1) return
  // Steps without drawing until the end is scored or the clock has run out.
  while (state.status === 'playing') {
    if (!state.thrown) throwStone(state, planComputerThrow(state))
    stepCurling(state)
  }
}

/**
 * Three points to one, one end won and 60 seconds left make 2280 + 520 + 210 + 180 + 520 = 3710,
 * times 1.3 on hard 4823. Those three points pass the first star mark of 2 but not 4, so there are
 * two stars.
 */
export function buildCurlingResult({ level, scores, timeLeft, endScores }: CurlingState) {
  const { player, ai } = scores
  const margin = player - ai
  const won = margin > 0
  // Counts the ends that the member won, by however little.
  const perfect = endScores.filter((end) => end.winner === 'player').length
  const points = 760 * player + 260 * Math.max(0, margin) + 3.5 * Math.floor(timeLeft) + 180 * perfect + (won ? 520 : 0)
  return {
    score: Math.min(level.scoreCap, Math.round(points * level.scoreMultiplier)),
    player_score: player,
    ai_score: ai,
    margin,
    ends_completed: endScores.length,
    perfect_ends: perfect,
    won,
    stars: won ? 1 + level.stars.filter((least) => player >= least).length : 0,
    score_cap: level.scoreCap,
  }
}
