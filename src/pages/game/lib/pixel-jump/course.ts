/**
 * A round of the jumping game as it begins, and each of its levels as it is laid out. A level is a strip from 0 to its length, y
 * grows downwards, and everything but star sand is a box given by its upper left corner. The order of the draws belongs to a
 * course: the same seed gives the same one.
 */
import { clamp } from '@/utils/clamp'
import { drawRandom, type RandomState } from '@/game-kit/rules/random'
import { CHECKPOINTS, JUMP_WORLD, jumpDifficulty, START_X, type JumpDifficulty } from './levels'

export interface Box {
  x: number
  y: number
  width: number
  height: number
}
/** One can stand on it. */
export interface Surface extends Box {
  id: string
  type: 'ground' | 'platform' | 'moving' | 'bounce'
  /**
   * Where it was laid out; `x` and `y` begin equal to this.
   */
  originX: number
  originY: number
  /**
   * Empty for a surface that stays where it is; range and speed are then 0.
   */
  moveAxis: '' | 'horizontal' | 'vertical'
  moveRange: number
  moveSpeed: number
  movePhase: number
}
export interface SparkField extends Box {
  id: string
  phase: number
}
export interface StarSand {
  id: string
  /** A core gives back a life. */
  kind: 'shard' | 'core'
  x: number
  y: number
  radius: number
  phase: number
  collected: boolean
}
export interface JumpEnemy extends Box {
  id: string
  type: 'walker' | 'drone'
  originY: number
  minX: number
  maxX: number
  vx: number
  phase: number
  hitFlash: number
  active: boolean
}
export interface JumpPlayer extends Box {
  vx: number
  vy: number
  /** 1 is right. */
  facing: 1 | -1
  onGround: boolean
  /** What it stands on. */
  onPlatformId: string
  /** So many seconds a jump still works after an edge. */
  coyoteTimer: number
  invulnerable: number
  hitFlash: number
  /** Where its feet were before the last move. */
  prevBottom: number
}

/**
 * What a step has to tell, told apart by `type`. Only some kinds carry a place, so narrow by
 * `type` before reading `at`.
 */
export type JumpEvent =
  | { type: 'jump' | 'won' | 'checkpoint' }
  | { type: 'lost'; reason: JumpRound['reason'] }
  | { type: 'bounce'; at: Box }
  | { type: 'enemy_defeated'; at: Box; combo: number; points: number }
  | { type: 'collect'; at: StarSand; points: number; collected: number; required: number }
  | { type: 'core_restore'; lives: number }
  | { type: 'player_hit'; cause: JumpHarm; lives: number }
  | { type: 'goal_locked'; missing: number }
  | { type: 'level_clear'; bonus: number }
  | { type: 'level_start'; level: number; total: number }
export type JumpHarm = 'walker' | 'drone' | 'spark' | 'fall'

export interface JumpRound {
  config: JumpDifficulty
  status: 'playing' | 'won' | 'lost'
  reason: '' | 'course-cleared' | 'fall' | 'damage' | 'timeout'
  chance: RandomState
  elapsed: number
  timeLeft: number
  lives: number
  score: number
  /** The left edge of what is seen. */
  cameraX: number

  /**
   * From here to `player` everything belongs to the current level and is replaced by
   * `buildJumpLevel`. A new field of this kind must be set there as well, or it keeps its value
   * from the level before.
   */
  level: number
  levelWidth: number
  platforms: Surface[]
  hazards: SparkField[]
  collectibles: StarSand[]
  enemies: JumpEnemy[]
  checkpoints: number[]
  checkpointIndex: number
  goal: Box
  goalLockedCooldown: number
  collectedThisLevel: number
  requiredCollectibles: number
  levelCombo: number
  levelComboTimer: number
  player: JumpPlayer

  jumps: number
  hitsTaken: number
  /** Of the whole round, as the counts below. */
  collectiblesCollected: number
  /**
   * Grows by the stars of each level as it is built, so it covers only the levels reached so far.
   */
  collectiblesAvailable: number
  enemiesDefeated: number
  levelsCleared: number
  bestCombo: number
  /** Of the last step. */
  events: JumpEvent[]
}

export const COYOTE_SECONDS = 0.1
const { groundY, viewHeight, playerWidth, playerHeight, finishWidth, finishHeight } = JUMP_WORLD

/**
 * Starts a round and lays out its first level. A seed of 0 is replaced by 1, so both give the same
 * course.
 */
export function createJumpRound(difficulty: unknown, seed: number): JumpRound {
  const config = jumpDifficulty(difficulty)
  // The cast covers a gap: the level, its contents and the player are still missing here, and only
  // `buildJumpLevel` adds them. Nothing may read them before that call. The counts must be 0 by
  // then, because it adds to `collectiblesAvailable`.
  const round = {
    config,
    status: 'playing',
    reason: '',
    chance: { state: seed || 1 },
    elapsed: 0,
    timeLeft: config.timeLimit,
    lives: config.lives,
    score: 0,
    jumps: 0,
    hitsTaken: 0,
    collectiblesCollected: 0,
    collectiblesAvailable: 0,
    enemiesDefeated: 0,
    levelsCleared: 0,
    bestCombo: 0,
    events: [],
  } as unknown as JumpRound
  buildJumpLevel(round, 1)
  return round
}

/** At a checkpoint, with its feet on the ground. */
export const standAt = (x: number): JumpPlayer => ({
  x,
  y: groundY - playerHeight,
  width: playerWidth,
  height: playerHeight,
  vx: 0,
  vy: 0,
  facing: 1,
  onGround: true,
  onPlatformId: '',
  coyoteTimer: COYOTE_SECONDS,
  invulnerable: 1.1,
  hitFlash: 0,
  prevBottom: groundY,
})

/** Replaces the level that was played before; what the round has counted stays. */
export function buildJumpLevel(round: JumpRound, level: number): void {
  const { config, chance } = round
  // A level beyond the list takes the last length.
  const length = config.levelLengths[level - 1] ?? config.levelLengths.at(-1)!
  // Each call moves on the state kept in the round, so a draw that is added, left out or moved
  // changes everything laid out after it, in later levels, too.
  const draw = (from: number, to: number) => from + (to - from) * drawRandom(chance)

  // The start is the first checkpoint, so index 0 is valid before any other has been reached.
  const checkpoints = [START_X, ...CHECKPOINTS.map((share) => length * share)]
  // The order is needed: sparks keep clear of the checkpoints, stars look at platforms and sparks,
  // and drones hover over platforms.
  const platforms = layPlatforms(config, level, length, draw)
  const hazards = laySparks(config, level, length, checkpoints, draw)
  const collectibles = layStars(level, length, platforms, hazards, draw)
  const enemies = [...sendWalkers(config, level, length, draw), ...sendDrones(config, level, length, platforms, draw)]
  // Assigned in one go, after all parts are laid out. At least 3 stars are required, however low
  // the ratio; 11 stars at a ratio of 0.5 would need 6.
  Object.assign(round, {
    level,
    levelWidth: length,
    checkpoints,
    platforms,
    hazards,
    collectibles,
    enemies,
    goal: {
      x: length - finishWidth - START_X,
      y: groundY - finishHeight,
      width: finishWidth,
      height: finishHeight,
    },
    collectiblesAvailable: round.collectiblesAvailable + collectibles.length,
    requiredCollectibles: Math.max(3, Math.ceil(collectibles.length * config.collectRatio)),
    collectedThisLevel: 0,
    checkpointIndex: 0,
    goalLockedCooldown: 0,
    levelCombo: 0,
    levelComboTimer: 0,
    cameraX: 0,
    player: standAt(START_X),
  } satisfies Partial<JumpRound>)
}

type Draw = (from: number, to: number) => number
const FULL_TURN = 2 * Math.PI

/**
 * Answers the ground first, then the platforms from left to right, then the bounce pads.
 * `layStars` and `sendDrones` choose among them by `type`, and by their order within it.
 */
function layPlatforms(config: JumpDifficulty, level: number, length: number, draw: Draw): Surface[] {
  const still = { moveAxis: '', moveRange: 0, moveSpeed: 0, movePhase: 0 } as const
  const surface = (id: string, type: Surface['type'], box: Box): Surface => ({
    id: `${id}-${level}`,
    type,
    ...box,
    originX: box.x,
    originY: box.y,
    ...still,
  })
  const ground = surface('ground', 'ground', { x: 0, y: groundY, width: length, height: viewHeight - groundY })

  // One platform more from level 2 and two from level 4, which is the limit.
  const count = config.platformCount + Math.min(2, Math.floor(level / 2))
  // With a length of 1840 and 10 platforms the gap is 150: they begin near 210, 360 and so on up
  // to 1560, each shifted by up to 18.
  const gap = (length - 340) / count
  const platforms = Array.from({ length: count }, (_, i) => {
    // Adding the level shifts which ones move: with `movingEvery` 4 these are the fourth and
    // eighth in level 1, the third and seventh in level 2.
    const moves = (i + level) % config.movingEvery === 0
    // The middle one of each three is wide, unless it moves.
    const width = moves || i % 3 !== 1 ? draw(72, 108) : draw(112, 148)
    const x = 210 + i * gap + draw(-18, 18)
    // Groups of three climb like stairs, at about 238, 209 and 180, as a smaller y is higher up.
    const y = clamp(238 - 29 * (i % 3) + draw(-8, 8), 168, 246)
    const platform = surface(`platform-${i + 1}`, moves ? 'moving' : 'platform', { x, y, width, height: 18 })
    // Range and speed are drawn for moving platforms only, so their number also decides how many
    // draws a level takes.
    if (moves)
      Object.assign(platform, {
        moveAxis: (i + level) % 2 ? 'vertical' : 'horizontal',
        moveRange: draw(38, 76),
        moveSpeed: draw(0.72, 1.12),
      })
    platform.movePhase = draw(0, FULL_TURN)
    return platform
  })

  // There is at least one pad; with `bounceEvery` 2 a second one comes in level 4.
  const pads = Math.max(1, Math.floor(level / config.bounceEvery))
  const bouncing = Array.from({ length: pads }, (_, j) => {
    // With two pads and a length of 1850 they lie near 390 and 990; the limits keep them off both
    // ends.
    const x = clamp(390 + (j * (length - 650)) / pads + draw(-20, 20), 270, length - 220)
    return surface(`bounce-${j + 1}`, 'bounce', { x, y: groundY - 13, width: 72, height: 13 })
  })
  return [ground, ...platforms, ...bouncing]
}

/** Whoever comes back at a checkpoint must not stand in one. */
const NEAR_CHECKPOINT = 43

function laySparks(config: JumpDifficulty, level: number, length: number, checkpoints: number[], draw: Draw): SparkField[] {
  const count = config.hazardCount + Math.floor(level / 2)
  return Array.from({ length: count }, (_, k) => {
    const x = 340 + (k * (length - 580)) / count + draw(-22, 22)
    // The shift of 86 is twice the distance to keep. For a checkpoint at 500, a field at 480 is
    // too near and goes to 566; even one at 458 ends up 44 beyond it.
    const isNear = checkpoints.some((checkpoint) => Math.abs(checkpoint - x) < NEAR_CHECKPOINT)
    return {
      id: `spark-field-${level}-${k + 1}`,
      x: clamp(isNear ? x + 86 : x, 230, length - 170),
      y: groundY - 20,
      width: 34,
      height: 20,
      phase: draw(0, FULL_TURN),
    }
  })
}

function layStars(level: number, length: number, platforms: Surface[], hazards: SparkField[], draw: Draw): StarSand[] {
  const stars: StarSand[] = []
  // The kind depends on how many stars there are already, so the first one of a level is a core.
  // Ground stars go on with the same count, but take every seventh.
  const put = (x: number, y: number, coreEvery: number) =>
    stars.push({
      id: `star-${level}-${stars.length + 1}`,
      kind: stars.length % coreEvery ? 'shard' : 'core',
      x,
      y,
      radius: 10,
      phase: draw(0, FULL_TURN),
      collected: false,
    })
  // Over every other platform, and over each moving one. The index counts platforms alone, as
  // ground and pads are filtered out before.
  platforms
    .filter(({ type }) => type === 'platform' || type === 'moving')
    .forEach(({ type, x, y, width }, i) => (i % 2 === 0 || type === 'moving') && put(x + width / 2, y - 34, 6))
  // Along the ground in steps of 142. A place whose middle is less than 48 from that of a spark
  // field stays empty and takes no draws.
  for (let x = 190; x < length - 150; x += 142)
    if (!hazards.some((hazard) => Math.abs(hazard.x + hazard.width / 2 - x) < 48)) put(x + draw(-12, 12), groundY - 52, 7)
  return stars
}

/** Enemies go to and fro, every other one to the left first. */
const patrol = (length: number, x: number, half: number, speed: number, k: number, margin: number) => ({
  x,
  minX: Math.max(150, x - half),
  maxX: Math.min(length - margin, x + half),
  vx: k % 2 ? -speed : speed,
  hitFlash: 0,
  active: true,
})

/**
 * Walkers are spread evenly over the strip, then shifted a little. Their number grows by one at
 * every third level, and their feet are on the ground: both the height and the offset are 27.
 */
function sendWalkers(config: JumpDifficulty, level: number, length: number, draw: Draw): JumpEnemy[] {
  const count = config.walkerCount + Math.floor(level / 3)
  return Array.from({ length: count }, (_, k) => ({
    ...patrol(length, 370 + (k * (length - 590)) / count + draw(-18, 18), draw(54, 88), config.enemySpeed, k, 120),
    id: `walker-${level}-${k + 1}`,
    type: 'walker',
    y: groundY - 27,
    originY: groundY - 27,
    width: 31,
    height: 27,
    phase: draw(0, FULL_TURN),
  }))
}

function sendDrones(config: JumpDifficulty, level: number, length: number, platforms: Surface[], draw: Draw): JumpEnemy[] {
  // Moving platforms are left out, so a drone's fixed beat lies over a surface that stays.
  const still = platforms.filter(({ type }) => type === 'platform')
  return Array.from({ length: config.droneCount + Math.floor(level / 3) }, (_, k) => {
    // Takes every second platform and begins again when they run out: of five, the drones get
    // those at 1, 3, 0 and 2. Without any, the remainder is `NaN`, `below` is undefined, and fixed
    // places 180 apart are used instead.
    const below = still[(2 * k + 1) % still.length]
    const [x, y] = below ? [below.x + below.width / 2, below.y - 58] : [370 + 180 * k, 160]
    return {
      ...patrol(length, x, draw(52, 82), config.droneSpeed, k, 110),
      id: `drone-${level}-${k + 1}`,
      type: 'drone',
      y,
      originY: y,
      width: 32,
      height: 24,
      phase: draw(0, FULL_TURN),
    }
  })
}
