/**
 * The duck's slingshot: three eggs a level to break all that can break. An egg flies in small even steps, and the line that
 * foretells its way is flown by the same steps on a copy.
 */
import { clamp } from '@/utils/clamp'
import {
  getSlingshotLevel,
  SLINGSHOT_CONFIG,
  SLINGSHOT_PHYSICS,
  SLINGSHOT_WORLD,
  type SlingshotLevel,
  type SlingshotTarget,
} from './levels'

/**
 * Holds the rules of a round on one `SlingshotState`, which is changed in place.
 * `createSlingshotState` makes it, `launchEgg` puts an egg into `current`, and repeated calls of
 * `stepSlingshot` move that egg until `shotEnd` names a reason and `endShot` sets the round to
 * ready, cleared or failed. A step moves the egg, keeps it inside the world, lets it hit targets
 * and then asks whether it is done; hits give points on the way. `previewTrajectory` runs the same
 * functions on a copy, so a change to the flight needs no second place.
 */
export type SlingshotStatus = 'ready' | 'flying' | 'cleared' | 'failed'
export type SlingshotFinishReason = '' | 'all_targets' | 'no_shots'
/**
 * Why one egg's flight ended; `cleared` here says nothing of the other ends, after which the round
 * may be won as well.
 */
type ShotEnd = 'timeout' | 'out_of_bounds' | 'below_ground' | 'at_rest' | 'cleared'

/**
 * `x` and `y` are the middle of the egg; speeds are in units a second, with `vy` positive
 * downwards.
 */
export interface SlingshotProjectile {
  x: number
  y: number
  vx: number
  vy: number
  radius: number
  /** Seconds since the launch. */
  age: number
  max_x: number
  impact_peak: number
  /** For each target, the seconds until this egg can harm it again. */
  hit_cooldowns: Record<string, number>
}

interface ScoreEvent {
  type: string
  points: number
  at: number
  [more: string]: unknown
}
interface ImpactEvent {
  type: 'launch' | 'hit' | 'destroyed' | 'bounce'
  at: number
  target_id?: string
  impact?: number
  [more: string]: unknown
}

/**
 * `shots_used` and `shots_remaining` always add up to `shots_total` through `launchEgg`. `current`
 * is filled at the launch and emptied by `endShot`.
 */
export interface SlingshotState {
  seed: number
  level_index: number
  /** The round's own copy. */
  level: SlingshotLevel
  status: SlingshotStatus
  finish_reason: SlingshotFinishReason
  shots_total: number
  shots_remaining: number
  shots_used: number
  current?: SlingshotProjectile
  last_launch: { angle: number; power: number }
  /** Seconds of flight in this round. */
  elapsed: number
  score: number
  score_events: ScoreEvent[]
  impact_events: ImpactEvent[]
  shot_results: { shot: number; angle: number; power: number; max_x: number; reason: ShotEnd; destroyed_total: number }[]
  targets_destroyed: number
  targets_total: number
  max_score_per_event: number
}

/**
 * Hits write to the targets, so without a copy of each one a broken target would stay broken in
 * `SLINGSHOT_LEVELS` for later rounds.
 */
const copyLevel = (level: SlingshotLevel): SlingshotLevel => ({ ...level, targets: level.targets.map((target) => ({ ...target })) })
const rounded = (value: number, digits = 3) => Number(value.toFixed(digits))
/**
 * Text is refused even if it spells a number: '5' gives the fallback.
 */
const finiteOr = (value: unknown, fallback: number) => (typeof value === 'number' && Number.isFinite(value) ? value : fallback)

/**
 * `>>> 0` makes the seed a whole number from 0 to 2 ** 32 - 1, and 0 becomes 1. Metal is left out
 * of `targets_total`, as it can't be broken.
 */
export function createSlingshotState(levelIndex: unknown = 1, seed: unknown = 20261009): SlingshotState {
  const level = copyLevel(getSlingshotLevel(levelIndex))
  return {
    seed: finiteOr(seed, 1) >>> 0 || 1,
    level_index: level.level,
    level,
    status: 'ready',
    finish_reason: '',
    shots_total: level.shots,
    shots_remaining: level.shots,
    shots_used: 0,
    current: undefined,
    last_launch: { angle: 0, power: 0 },
    elapsed: 0,
    score: 0,
    score_events: [],
    impact_events: [],
    shot_results: [],
    targets_destroyed: 0,
    targets_total: level.targets.filter(({ type }) => type !== 'metal').length,
    max_score_per_event: 0,
  }
}

export const remainingBreakables = ({ level }: SlingshotState) =>
  level.targets.filter(({ type, destroyed }) => type !== 'metal' && !destroyed)
export const allBreakablesDown = (state: SlingshotState) => !remainingBreakables(state).length
/**
 * True from the moment the last breakable falls, even while the egg still flies and `status` has
 * yet to change.
 */
export const isSlingshotWon = (state: SlingshotState) => state.status === 'cleared' || allBreakablesDown(state)
export const isSlingshotLost = ({ status }: SlingshotState) => status === 'failed'

/** Three for a level cleared with one egg, two with two, one with three. */
export function slingshotStars(state: SlingshotState): number {
  // Metal doesn't count. An egg is counted as used when it is launched, so the one that does the
  // breaking is included.
  if (!allBreakablesDown(state)) return 0
  if (state.shots_used <= SLINGSHOT_CONFIG.starThreeShots) return 3
  return state.shots_used <= SLINGSHOT_CONFIG.starTwoShots ? 2 : 1
}

export function addSlingshotScore(state: SlingshotState, type: string, points: number, more: Record<string, unknown> = {}): void {
  const { scorePerEventCap, maxRoundScore } = SLINGSHOT_CONFIG
  // First the cap for one event, then the room left in the round: 900 becomes 200, and with 900
  // already scored just 100. The event records what was really added, so the events add up to the
  // score.
  const piece = Math.min(clamp(Math.floor(finiteOr(points, 0)), 0, scorePerEventCap), maxRoundScore - state.score)
  if (piece <= 0) return
  state.score += piece
  state.max_score_per_event = Math.max(state.max_score_per_event, piece)
  state.score_events.push({ type, points: piece, at: rounded(state.elapsed), ...more })
}

const note = (state: SlingshotState, type: ImpactEvent['type'], more: object) =>
  state.impact_events.push({ type, ...more, at: rounded(state.elapsed) })

/** Nearly straight up or down at most: every egg flies to the right. */
const STEEPEST = 0.49 * Math.PI

export function launchEgg(state: SlingshotState, angle: unknown, power: unknown) {
  if (state.status !== 'ready' || state.current || state.shots_remaining <= 0) return { ok: false as const, state, reason: 'not-ready' }
  const { minLaunchSpeed, maxLaunchSpeed, ballRadius } = SLINGSHOT_PHYSICS
  const pull = clamp(finiteOr(power, 0), 0, 1)
  const way = clamp(finiteOr(angle, -Math.PI / 4), -STEEPEST, STEEPEST)
  const speed = minLaunchSpeed + pull * (maxLaunchSpeed - minLaunchSpeed)
  // The flight starts 5 to the right of the pouch; the preview begins at the same point because it
  // is launched here too.
  const x = SLINGSHOT_WORLD.slingshotX + 5
  const projectile: SlingshotProjectile = {
    x,
    y: SLINGSHOT_WORLD.slingshotY,
    vx: Math.cos(way) * speed,
    vy: Math.sin(way) * speed,
    radius: ballRadius,
    age: 0,
    max_x: x,
    impact_peak: 0,
    hit_cooldowns: {},
  }
  state.current = projectile
  // Rounded for the record alone; the egg flies with the exact values.
  state.last_launch = { angle: rounded(way, 8), power: rounded(pull, 8) }
  state.status = 'flying'
  state.shots_used++
  state.shots_remaining--
  note(state, 'launch', state.last_launch)
  return { ok: true as const, state, projectile, angle: way, power: pull }
}

export function stepSlingshot(state: SlingshotState, seconds: number = SLINGSHOT_PHYSICS.fixedDt) {
  const egg = state.current
  if (state.status !== 'flying' || !egg) return { moved: false as const, status: state.status, reason: 'not-flying' }
  // With the default step an egg at `maxSpeed` moves 25 units, less than the 52 of the narrowest
  // target, so it can't leap over one unnoticed. Another step length would also make the flight
  // differ from its preview.
  const dt = clamp(finiteOr(seconds, SLINGSHOT_PHYSICS.fixedDt), 1 / 240, 0.05)
  state.elapsed += dt
  fly(egg, dt)
  bounceOffEdges(egg)
  // Runs after the edges, so contact is judged from a place inside the world. One step may hit
  // several targets, in the order of the list.
  for (const target of state.level.targets) if (!target.destroyed) collide(state, egg, target)
  const endReason = shotEnd(state, egg)
  if (endReason) endShot(state, egg, endReason)
  return { moved: true as const, status: state.status, current: state.current, endReason: endReason ?? ('' as const) }
}

function fly(egg: SlingshotProjectile, dt: number) {
  const { airDrag, gravity, maxSpeed } = SLINGSHOT_PHYSICS
  // An exponent keeps the drag the same however a second is divided: about 94% of the speed is
  // left after it.
  const speedKept = Math.exp(-airDrag * dt)
  // Gravity acts before the move: an egg launched level gains 15 in its first step of 1/60 second
  // and drops 0.25 at once.
  egg.vy += gravity * dt
  egg.x += egg.vx * dt
  egg.y += egg.vy * dt
  egg.vx = clamp(egg.vx * speedKept, -maxSpeed, maxSpeed)
  egg.vy = clamp(egg.vy * speedKept, -maxSpeed, maxSpeed)
  egg.age += dt
  egg.max_x = Math.max(egg.max_x, egg.x)
  // A pause that has run down to 0 reads as false in `collide`, the same as a target not hit yet.
  for (const id in egg.hit_cooldowns) egg.hit_cooldowns[id] = Math.max(0, egg.hit_cooldowns[id]! - dt)
}

function bounceOffEdges(egg: SlingshotProjectile) {
  const { groundRestitution, wallRestitution } = SLINGSHOT_PHYSICS
  const { groundY, width } = SLINGSHOT_WORLD
  const { radius } = egg
  if (egg.y + radius > groundY) {
    egg.y = groundY - radius
    // Turned round just when heading down; an egg already on its way up would otherwise be sent
    // back into the ground.
    if (egg.vy > 0) egg.vy *= -groundRestitution
    // Friction for each step in the ground, not for each second. Ten such steps bring 100 down to
    // about 35, which is how a rolling egg comes to rest.
    egg.vx *= 0.9
  }
  if (egg.y < radius) {
    egg.y = radius
    if (egg.vy < 0) egg.vy *= -wallRestitution
  }
  if (egg.x < radius) {
    egg.x = radius
    if (egg.vx < 0) egg.vx *= -wallRestitution
  }
  if (egg.x > width - radius) {
    egg.x = width - radius
    if (egg.vx > 0) egg.vx *= -wallRestitution
  }
}

/** Where the egg touches the target: the way out, and how deep it lies inside. */
function contactOf({ x, y, radius }: SlingshotProjectile, target: SlingshotTarget) {
  const [right, bottom] = [target.width / 2, target.height / 2]
  const [fromX, fromY] = [x - target.x, y - target.y]
  // What clamping cuts off is the way from the nearest point of the target to the egg. For a block
  // at 600, 500 and an egg at 560, 500, `fromX` is -40, cut to -30; `dx` is -10, the distance 10,
  // the depth 8 and the way out is to the left.
  const [dx, dy] = [fromX - clamp(fromX, -right, right), fromY - clamp(fromY, -bottom, bottom)]
  const distance = Math.hypot(dx, dy)
  if (distance > radius) return undefined
  const depth = radius - distance
  // Below this there is no direction to divide out, so the nearest side decides instead.
  if (distance > 1e-7) return { nx: dx / distance, ny: dy / distance, depth }
  // The middle of the egg lies inside: out by the nearest side.
  const ways = [
    { nx: -1, ny: 0, far: fromX + right },
    { nx: 1, ny: 0, far: right - fromX },
    { nx: 0, ny: -1, far: fromY + bottom },
    { nx: 0, ny: 1, far: bottom - fromY },
  ]
  // The distance is 0 here, so the depth is the whole radius. The egg may still overlap afterwards
  // and be pushed out further in the next step.
  return { ...ways.reduce((nearest, way) => (way.far < nearest.far ? way : nearest)), depth }
}

/**
 * Speed straight at the side of the target, in units a second.
 */
const HARD_HIT = 350
/**
 * Seconds, about eight steps. Without it, an egg that stays in touch for several steps could use
 * up both hp of a block in one blow.
 */
const HIT_PAUSE = 0.12

function collide(state: SlingshotState, egg: SlingshotProjectile, target: SlingshotTarget) {
  const contact = contactOf(egg, target)
  if (!contact) return
  const { nx, ny, depth } = contact
  egg.x += nx * depth
  egg.y += ny * depth
  // The share of the speed along the way out; negative means the egg is still pressing in. An egg
  // that is leaving is pushed clear but does no harm and isn't turned round again.
  const inwards = egg.vx * nx + egg.vy * ny
  if (inwards >= 0) return
  const impact = -inwards
  egg.impact_peak = Math.max(egg.impact_peak, impact)

  const what = { target_id: target.id, target_type: target.type }
  if (target.type === 'metal') note(state, 'bounce', { ...what, impact: rounded(impact) })
  else if (!egg.hit_cooldowns[target.id]) {
    // From 350 on, a block loses both hp at once: 200 cracks it, 400 breaks it. A fragile piece
    // has 1 hp, so any harmful touch is enough.
    const damage = target.type === 'block' && impact >= HARD_HIT ? 2 : 1
    target.hp = Math.max(0, target.hp - damage)
    target.last_hit_impact = rounded(impact)
    target.hit_count++
    target.destroyed = !target.hp
    if (target.destroyed) {
      state.targets_destroyed++
      addSlingshotScore(state, 'target_destroyed', target.points, what)
      note(state, 'destroyed', what)
    }
    note(state, 'hit', { ...what, impact: rounded(impact), damage, destroyed: target.destroyed })
    egg.hit_cooldowns[target.id] = HIT_PAUSE
  }

  // Asked after the damage, because a target that has just broken takes more of the speed than one
  // that holds.
  const [slide, bounce] = bounceOf(target)
  // Adding `impact` along the way out leaves the sliding part; the bounce is then added to it. An
  // egg at 300 across and 100 down against the left side of metal leaves with -300 × 0.78 = -234
  // across and 98 down.
  egg.vx = (egg.vx + impact * nx) * slide + nx * impact * bounce
  egg.vy = (egg.vy + impact * ny) * slide + ny * impact * bounce
}

/** How much speed is kept along the side of the target and away from it. */
function bounceOf({ type, destroyed }: SlingshotTarget): [number, number] {
  if (type === 'metal') return [0.98, SLINGSHOT_PHYSICS.metalRestitution]
  // Breaking a piece at 400 sends the egg back at 72, a held hit at 200 at 60.
  return destroyed ? [0.95, 0.18] : [0.92, SLINGSHOT_PHYSICS.breakableRestitution]
}

function shotEnd(state: SlingshotState, { x, y, vx, vy, age, radius }: SlingshotProjectile): ShotEnd | undefined {
  const { width, groundY } = SLINGSHOT_WORLD
  const { maxShotSeconds, restSpeed } = SLINGSHOT_PHYSICS
  if (age >= maxShotSeconds) return 'timeout'
  if (x < -80 || x > width + 80) return 'out_of_bounds'
  if (y > groundY + 120) return 'below_ground'
  // Both are needed: an egg at the top of an arc can be slow too, and one touching the ground can
  // still be fast.
  if (Math.abs(y - (groundY - radius)) < 0.8 && Math.hypot(vx, vy) <= restSpeed) return 'at_rest'
  // With no egg left there is nothing to wait for, so the round needn't last until this one lies
  // still. It gets at least a second of flight, counted from the launch.
  if (state.shots_remaining <= 0 && age > 1 && allBreakablesDown(state)) return 'cleared'
  return undefined
}

/** All targets are down: what that brings comes once. */
export function clearSlingshot(state: SlingshotState) {
  if (state.status === 'cleared') return
  Object.assign(state, { status: 'cleared', finish_reason: 'all_targets' })
  const stars = slingshotStars(state)
  addSlingshotScore(state, 'clear_bonus', 200)
  // One star makes this 0 points, which leaves no event; three stars make 200.
  addSlingshotScore(state, 'star_bonus', (stars - 1) * 100, { stars })
}

/**
 * The last breakable is asked about before the eggs, so a level cleared with the third egg is a
 * win and not `no_shots`. `current` must be emptied, as `launchEgg` refuses while it holds an egg.
 */
function endShot(state: SlingshotState, egg: SlingshotProjectile, reason: ShotEnd) {
  const [shot, destroyed_total] = [state.shots_used, state.targets_destroyed]
  state.shot_results.push({ shot, ...state.last_launch, max_x: rounded(egg.max_x), reason, destroyed_total })
  state.current = undefined
  if (allBreakablesDown(state)) clearSlingshot(state)
  else if (state.shots_remaining) state.status = 'ready'
  else Object.assign(state, { status: 'failed', finish_reason: 'no_shots' })
}

/** What is sent when the round is settled. */
export function summarizeSlingshotRound(state: SlingshotState) {
  const { score, level_index, shots_used, shots_remaining, targets_destroyed, targets_total, max_score_per_event, finish_reason } = state
  // Counts the events that scored, not the hits. A tower cleared with one egg has 40, 40, 200 and
  // 200: 480 in 4 events, a ratio of 120. A round without points gives 0 instead of dividing by 0.
  const event_count = state.score_events.length
  return {
    score,
    event_count,
    ratio: event_count ? rounded(score / event_count, 4) : 0,
    result: isSlingshotWon(state) ? ('win' as const) : isSlingshotLost(state) ? ('lose' as const) : ('draw' as const),
    stars: slingshotStars(state),
    level_index,
    shots_used,
    shots_remaining,
    targets_destroyed,
    targets_total,
    max_score_per_event,
    finish_reason,
  }
}

/** The way that an egg would take, as points. The round itself stays as it is. */
export function previewTrajectory(state: SlingshotState, { angle, power }: { angle: number; power: number }, steps = 40) {
  // The flight writes to the targets and pushes to the three lists, so these are made new. The
  // remaining fields are replaced on the copy and never reach the round.
  const trial = { ...state, level: copyLevel(state.level), score_events: [], impact_events: [], shot_results: [] }
  const launched = launchEgg(trial, angle, power)
  // While an egg flies or the round is over, there is nothing to foretell and the list is empty.
  if (!launched.ok) return []
  const points = [{ x: launched.projectile.x, y: launched.projectile.y }]
  // 40 steps give up to 41 points, the launch included; 240 steps are 4 seconds. The list is
  // shorter if the egg ends its flight before that.
  for (let stepsLeft = clamp(finiteOr(steps, 40), 1, 240); stepsLeft >= 1; stepsLeft--) {
    stepSlingshot(trial)
    if (!trial.current) break
    points.push({ x: trial.current.x, y: trial.current.y })
  }
  return points
}
