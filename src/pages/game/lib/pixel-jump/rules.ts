/**
 * The duck runs and jumps through each level, gathers star sand until its gate opens, lands on the heads of walkers, and keeps away
 * from drones and sparks. Whoever is hurt goes on from the last checkpoint.
 */
import { clamp } from '@/utils/clamp'
import {
  buildJumpLevel,
  COYOTE_SECONDS,
  standAt,
  type Box,
  type JumpEvent,
  type JumpHarm,
  type JumpRound,
  type SparkField,
  type Surface,
} from './course'
import { JUMP_WORLD } from './levels'

/**
 * What is held down during one step. A `jump` that stays true makes the duck jump again as soon as
 * it has landed.
 */
export interface JumpInput {
  left: boolean
  right: boolean
  jump: boolean
}

const { groundY, viewWidth, viewHeight } = JUMP_WORLD
/**
 * 540 units a second, which is 9 in a step of a sixtieth.
 */
const FASTEST_FALL = viewHeight + 180
/** Sums miss their mark by so much. */
const HAIR = 1e-6
/** A platform that rises takes the feet along even when they were a little below its edge. */
const FOOTING = 4
/**
 * Changes of speed per second, on the ground and in the air. From rest to 190 takes about 0.11 s
 * on the ground and 0.2 s in the air.
 */
const [RUN, AIR_RUN, BRAKE, AIR_BRAKE] = [1720, 940, 2050, 560]
/**
 * Carries the duck about 208 units up under a gravity of 1500, where a jump at -600 reaches about
 * 120.
 */
const BOUNCE = -790
const STOMP = { bounce: -430, from: 70, depth: 0.55 }
const LOCKED_SECONDS = 1.8

/**
 * Boxes that merely touch at an edge do not overlap.
 */
const overlaps = (one: Box, other: Box) =>
  one.x < other.x + other.width && other.x < one.x + one.width && one.y < other.y + other.height && other.y < one.y + one.height
/**
 * Stops at exactly 0, so that callers can test a timer with `!`.
 */
const fall = (timer: number, dt: number) => Math.max(0, timer - dt)
/**
 * Goes at most `most` towards the goal and does not shoot past it.
 */
const towards = (value: number, goal: number, most: number) => value + clamp(goal - value, -most, most)
const isPlaying = ({ status }: JumpRound) => status === 'playing'

/** Gives what the difficulty makes of these points. */
function earn(round: JumpRound, points: number): number {
  // The return value is what was earned in full, even where the cap lets less of it into the
  // score.
  const earned = Math.round(points * round.config.scoreMultiplier)
  round.score = Math.min(round.config.scoreCap, round.score + earned)
  return earned
}

/**
 * Advances the round by one step and returns what happened in it. Timers run first, then
 * everything moves, then the duck's new place is checked. A round that is over gives an empty list
 * and stays as it was.
 */
export function stepJumpRound(round: JumpRound, input: JumpInput, seconds: number): readonly JumpEvent[] {
  round.events = []
  if (!isPlaying(round)) return round.events
  round.elapsed += seconds
  round.timeLeft = fall(round.timeLeft, seconds)
  round.levelComboTimer = fall(round.levelComboTimer, seconds)
  if (!round.levelComboTimer) round.levelCombo = 0

  // Platforms go before the duck: they carry it along, and `movePlayer` then looks for a floor
  // where they now are.
  movePlatforms(round)
  moveEnemies(round, seconds)
  movePlayer(round, input, seconds)
  // A life that is lost leads back, so each of these looks at the duck anew.
  for (const look of [lookBelow, meetEnemies, meetSparks, gather, lookAtGate, lookBack]) if (isPlaying(round)) look(round, seconds)

  round.cameraX = clamp(round.player.x - 0.36 * viewWidth, 0, Math.max(0, round.levelWidth - viewWidth))
  // Comes after the checks, so reaching the last gate in the very step in which time runs out
  // still wins.
  if (isPlaying(round) && !round.timeLeft) lose(round, 'timeout')
  return round.events
}

/**
 * The changed status also stops the remaining checks of the step, as each one asks `isPlaying`
 * first.
 */
function lose(round: JumpRound, reason: JumpRound['reason']) {
  Object.assign(round, { status: 'lost', reason })
  round.events.push({ type: 'lost', reason })
}

// ── what moves by itself ──
/** Where it is at that second of the round. */
export function surfaceAt({ originX, originY, moveAxis, moveRange, moveSpeed, movePhase }: Surface, seconds: number) {
  // Worked out from the time rather than summed up step by step, so no error builds up and drawing
  // can ask for a moment between steps.
  const away = moveAxis ? moveRange * Math.sin(seconds * moveSpeed + movePhase) : 0
  return { x: originX + (moveAxis === 'horizontal' ? away : 0), y: originY + (moveAxis === 'vertical' ? away : 0) }
}

/** Whoever stands on one is taken along. */
function movePlatforms(round: JumpRound) {
  const { player, platforms, elapsed, levelWidth } = round
  for (const platform of platforms) {
    if (!platform.moveAxis) continue
    const { x, y } = surfaceAt(platform, elapsed)
    // The stored place is still that of the step before, and the difference is how far the duck is
    // carried. It has to be read before the new place is stored below.
    if (player.onPlatformId === platform.id) {
      player.x = clamp(player.x + x - platform.x, 0, levelWidth - player.width)
      player.y += y - platform.y
    }
    Object.assign(platform, { x, y })
  }
}

function moveEnemies({ enemies }: JumpRound, dt: number) {
  for (const enemy of enemies) {
    enemy.hitFlash = fall(enemy.hitFlash, dt)
    if (!enemy.active) continue
    enemy.x += enemy.vx * dt
    if (enemy.x <= enemy.minX || enemy.x >= enemy.maxX) {
      // Sets the direction by the end that was reached instead of flipping the sign, so an enemy
      // can't turn to and fro at its limit.
      enemy.vx = Math.abs(enemy.vx) * (enemy.x <= enemy.minX ? 1 : -1)
      enemy.x = clamp(enemy.x, enemy.minX, enemy.maxX)
    }
    // Walkers keep their height; the others swing 12 units around `originY`, once in about 2.7 s.
    if (enemy.type === 'walker') continue
    enemy.phase += 2.3 * dt
    enemy.y = enemy.originY + 12 * Math.sin(enemy.phase)
  }
}

/** Sparks come and go, and glow before they burn. */
const SPARK_TURN = 2.4
export function sparkState({ phase }: SparkField, seconds: number): 'off' | 'soon' | 'on' {
  // The phase is an angle, so pi shifts the turn by half. Of 2.4 s the sparks are off for 1.08,
  // glow for 0.36 and burn for 0.96.
  const at = (seconds / SPARK_TURN + phase / (2 * Math.PI)) % 1
  return at < 0.45 ? 'off' : at < 0.6 ? 'soon' : 'on'
}

// ── the duck ──
function movePlayer(round: JumpRound, { left, right, jump }: JumpInput, dt: number) {
  const { player, config, platforms, events } = round
  // Both keys together cancel out to 0, which brakes like no key at all.
  const way = Number(right) - Number(left)
  const grip = player.onGround ? [RUN, BRAKE] : [AIR_RUN, AIR_BRAKE]
  player.vx = towards(player.vx, way * config.playerSpeed, grip[way ? 0 : 1]! * dt)
  if (way) player.facing = way as 1 | -1

  if (jump && canJump(round)) {
    // Clearing the timer along with `onGround` keeps a held key from jumping again in the air.
    Object.assign(player, { vy: config.jumpVelocity, onGround: false, coyoteTimer: 0 })
    round.jumps++
    events.push({ type: 'jump' })
  }
  // Gravity already acts in the step of the jump: at a sixtieth of a second -600 becomes -575.
  player.vy = player.onGround ? Math.max(0, player.vy) : Math.min(FASTEST_FALL, player.vy + config.gravity * dt)

  // Where the feet were before the move. Comparing both ends of the way finds a platform even when
  // a fast fall would carry the duck past its edge within one step.
  const feet = player.y + player.height
  player.x = clamp(player.x + player.vx * dt, 0, round.levelWidth - player.width)
  player.y += player.vy * dt
  // No floor is sought while rising, so the duck passes through platforms from below.
  const floor = player.vy < 0 ? undefined : findFloor(round, feet)
  // Standing has to be found anew in each step; that is how running over an edge turns into a
  // fall. `prevBottom` is kept for `meetEnemies`.
  Object.assign(player, { onGround: false, onPlatformId: '', prevBottom: feet })
  if (floor) land(round, floor)
  if (!player.onGround) player.coyoteTimer = fall(player.coyoteTimer, dt)
  player.invulnerable = fall(player.invulnerable, dt)
  player.hitFlash = fall(player.hitFlash, dt)

  // Needs more than 2 units of the duck over the platform, and feet that came from above. With an
  // edge at 200, going from 195 to 204 lands, while starting from 205 does not. Of several floors
  // the highest wins.
  function findFloor(_: JumpRound, before: number): Surface | undefined {
    const now = player.y + player.height + HAIR
    return platforms
      .filter(({ x, width }) => player.x + player.width > x + 2 && player.x < x + width - 2)
      .filter(({ y }) => before <= y + FOOTING && now >= y)
      .reduce<Surface | undefined>((highest, next) => (highest && highest.y <= next.y ? highest : next), undefined)
  }
}

/** Also for a moment after the duck has run over an edge. */
export const canJump = ({ player }: JumpRound) => player.onGround || player.coyoteTimer > 0

function land({ player, events }: JumpRound, floor: Surface) {
  player.y = floor.y - player.height
  // A pad throws the duck up at once, so it never counts as standing there.
  if (floor.type === 'bounce') {
    player.vy = BOUNCE
    events.push({ type: 'bounce', at: floor })
  } else Object.assign(player, { vy: 0, onGround: true, onPlatformId: floor.id, coyoteTimer: COYOTE_SECONDS })
}

/** Unless the last time still protects it. */
function hurt(round: JumpRound, cause: JumpHarm) {
  if (!isPlaying(round) || round.player.invulnerable > 0) return
  round.lives--
  round.hitsTaken++
  round.levelCombo = round.levelComboTimer = 0
  round.player.hitFlash = 0.3
  round.events.push({ type: 'player_hit', cause, lives: round.lives })
  // Returns before the duck is put back, so after the last life it stays where it was hit.
  if (!round.lives) return lose(round, cause === 'fall' ? 'fall' : 'damage')
  // The protection of 1.75 s comes after the spread, so it holds whatever `standAt` gives.
  const back = { ...standAt(round.checkpoints[round.checkpointIndex]!), invulnerable: 1.75, hitFlash: 0.28 }
  Object.assign(round.player, back)
}

// ── what it meets ──
function lookBelow(round: JumpRound) {
  // `y` is the top of the duck, so it must have sunk wholly below the ground line.
  if (round.player.y > groundY) hurt(round, 'fall')
}

function meetEnemies(round: JumpRound) {
  const { player, enemies, events } = round
  for (const enemy of enemies) {
    if (!isPlaying(round) || !enemy.active || !overlaps(player, enemy)) continue
    // Takes a walker, a real fall, and feet that were in its upper 55% before the move: for one 27
    // high, at most 14.85 units below its top. Meeting it from the side hurts.
    const isStomp = enemy.type === 'walker' && player.vy > STOMP.from && player.prevBottom <= enemy.y + STOMP.depth * enemy.height
    if (!isStomp) {
      hurt(round, enemy.type)
      continue
    }
    Object.assign(enemy, { active: false, hitFlash: 0.25 })
    Object.assign(player, { vy: STOMP.bounce, onGround: false })
    round.enemiesDefeated++
    round.levelCombo++
    round.levelComboTimer = 2.5
    // Before the multiplier this gives 180, 215, 250 and so on, up to 320 from the fifth in a row.
    // Star sand counts towards the same streak.
    const points = earn(round, 180 + 35 * Math.min(4, round.levelCombo - 1))
    events.push({ type: 'enemy_defeated', at: enemy, combo: round.levelCombo, points })
  }
}

function meetSparks(round: JumpRound) {
  if (round.hazards.some((field) => sparkState(field, round.elapsed) === 'on' && overlaps(round.player, field))) hurt(round, 'spark')
}

function gather(round: JumpRound) {
  const { player, config, events, requiredCollectibles: required } = round
  for (const star of round.collectibles) {
    // The point of the duck's box that is nearest to the star. The star is taken when that point
    // lies within its radius.
    const [x, y] = [clamp(star.x, player.x, player.x + player.width), clamp(star.y, player.y, player.y + player.height)]
    if (star.collected || Math.hypot(star.x - x, star.y - y) > star.radius) continue
    star.collected = true
    const collected = ++round.collectedThisLevel
    round.collectiblesCollected++
    round.levelCombo++
    round.levelComboTimer = 2.6
    round.bestCombo = Math.max(round.bestCombo, round.levelCombo)
    const points = earn(round, (star.kind === 'core' ? 260 : 140) + 25 * Math.min(4, round.levelCombo - 1))
    // Only below the lives that the difficulty starts from; at the full number a core still gives
    // its points.
    if (star.kind === 'core' && round.lives < config.lives) events.push({ type: 'core_restore', lives: ++round.lives })
    events.push({ type: 'collect', at: star, points, collected, required })
  }
}

export const isGateOpen = ({ collectedThisLevel, requiredCollectibles }: JumpRound) => collectedThisLevel >= requiredCollectibles

function lookAtGate(round: JumpRound, dt: number) {
  const { level, config, events } = round
  // Runs down away from the gate too. Whoever stays at a closed gate is told every 1.8 s.
  round.goalLockedCooldown = fall(round.goalLockedCooldown, dt)
  if (!overlaps(round.player, round.goal)) return
  if (!isGateOpen(round)) {
    if (round.goalLockedCooldown) return
    round.goalLockedCooldown = LOCKED_SECONDS
    events.push({ type: 'goal_locked', missing: round.requiredCollectibles - round.collectedThisLevel })
    return
  }
  round.levelsCleared = level
  // On medium the first level gives (440 + 120) * 1.05 = 588.
  const bonus = earn(round, 440 + 120 * level)
  // The last level ends the round with `won` alone, without `level_clear`.
  if (level === config.levelLengths.length) {
    Object.assign(round, { status: 'won', reason: 'course-cleared' })
    events.push({ type: 'won' })
    return
  }
  events.push({ type: 'level_clear', bonus })
  // Builds the next level into the same round, so callers keep their reference.
  buildJumpLevel(round, level + 1)
  round.player.invulnerable = 1.25
  events.push({ type: 'level_start', level: round.level, total: config.levelLengths.length })
}

/** From the furthest one that it has reached it goes on after a hit. */
function lookBack(round: JumpRound) {
  // Moves on by one checkpoint in a step at most, and never back, so running to the left loses
  // nothing.
  const next = round.checkpoints[round.checkpointIndex + 1]
  if (next === undefined || round.player.x < next) return
  round.checkpointIndex++
  round.events.push({ type: 'checkpoint' })
}
