/** A run of the mech as it begins, and each zone as it is laid out. Distances are in units of the field, x along the course; times in seconds. */
import { linearRandom, type Random } from '@/game-kit/rules/random'
import {
  getMechDifficulty,
  MECH_ENEMIES,
  MECH_OBSTACLES,
  MECH_WORLD,
  type MechDifficulty,
  type MechEnemyKind,
  type MechObstacleKind,
} from './levels'

interface Thing {
  id: string
  x: number
  y: number
  active: boolean
}
/**
 * What shots can wear down. maxHp keeps the value at the start, against which the bars of hits are
 * measured.
 */
interface Target extends Thing {
  hp: number
  maxHp: number
  /** Seconds that it still lights up after a hit. */
  hitFlash: number
}
export interface MechEnemy extends Target {
  type: MechEnemyKind
  /** Around which a drone bobs. */
  baseY: number
  /**
   * Differs from enemy to enemy, so that they do not bob in step.
   */
  bobPhase: number
  radius: number
  speed: number
  cooldown: number
}
/** y is its upper edge. */
export interface MechObstacle extends Target {
  type: MechObstacleKind
  width: number
  height: number
}
export interface MechPickup extends Thing {
  radius: number
  phase: number
}
export interface MechBullet extends Thing {
  owner: 'player' | 'enemy'
  vx: number
  vy: number
  radius: number
  damage: number
  life: number
}
export interface MechBoss extends Target {
  radius: number
  speed: number
  cooldown: number
  /** Seconds since it came. */
  phase: number
}

/**
 * Tells what a step brought about. Those with "at" carry the thing itself, so its place can be
 * read from it.
 */
export type MechEvent =
  | { type: 'shot' | 'reloaded' | 'reload_start' | 'boss_spawn' | 'won' | 'lost' | 'enemy_escaped' }
  | { type: 'enemy_shot' | 'enemy_hit' | 'obstacle_hit' | 'boss_hit' | 'obstacle_destroyed' | 'boss_defeated'; at: Thing }
  | { type: 'enemy_destroyed'; at: Thing; combo: number; points: number }
  | { type: 'pickup'; charge: number }
  | { type: 'weapon_upgrade'; weaponLevel: number }
  | { type: 'weapon_full'; points: number }
  | { type: 'player_hit'; lives: number }
  | { type: 'level_clear'; level: number }
  | { type: 'boss_barrage'; enraged: boolean }

export interface MechRound {
  config: MechDifficulty
  status: 'playing' | 'won' | 'lost'
  reason: '' | 'boss_defeated' | 'destroyed' | 'timeout'
  seed: number
  random: Random
  level: number
  levelDistance: number
  /** Run in this zone: there lies the left edge of what is seen. */
  distance: number
  elapsed: number
  timeLeft: number
  lives: number
  /** Grows in parts while nobody shoots. */
  ammo: number
  /** Seconds left of a reload, 0 without one. */
  reloadTimer: number
  player: { x: number; y: number; active: boolean; invulnerable: number; hitFlash: number; cooldown: number; runCycle: number }
  enemies: MechEnemy[]
  obstacles: MechObstacle[]
  pickups: MechPickup[]
  bullets: MechBullet[]
  /**
   * Not set when a round is created; code that reads it has to allow for none.
   */
  boss?: MechBoss
  bossDefeated: boolean
  bulletSequence: number
  shotsFired: number
  hitsTaken: number
  enemiesDestroyed: number
  obstaclesDestroyed: number
  levelsCleared: number
  score: number
  combo: number
  bestCombo: number
  weaponLevel: number
  /** Modules towards the next one. */
  weaponCharge: number
  /** Of the last step. */
  events: MechEvent[]
}

const { groundY, playerScreenX } = MECH_WORLD

/**
 * Values that last for the whole run are set here; the zone's own things come from
 * layoutMechLevel, called before the round is returned. Until then the player stands at 0, 0. A
 * seed of 0 draws like 1, though round.seed keeps the 0.
 */
export function createMechRound(difficulty: unknown, seed: number): MechRound {
  const config = getMechDifficulty(difficulty)
  const round: MechRound = {
    config,
    status: 'playing',
    reason: '',
    seed,
    random: linearRandom(seed || 1),
    level: 1,
    levelDistance: 0,
    distance: 0,
    elapsed: 0,
    timeLeft: config.timeLimit,
    lives: config.lives,
    ammo: config.maxAmmo,
    reloadTimer: 0,
    player: { x: 0, y: 0, active: true, invulnerable: 1.8, hitFlash: 0, cooldown: 0, runCycle: 0 },
    enemies: [],
    obstacles: [],
    pickups: [],
    bullets: [],
    bossDefeated: false,
    bulletSequence: 0,
    shotsFired: 0,
    hitsTaken: 0,
    enemiesDestroyed: 0,
    obstaclesDestroyed: 0,
    levelsCleared: 0,
    score: 0,
    combo: 0,
    bestCombo: 0,
    weaponLevel: 1,
    weaponCharge: 0,
    events: [],
  }
  layoutMechLevel(round)
  return round
}

/** The order of the draws belongs to a zone: the same seed gives the same one. */
export function layoutMechLevel(round: MechRound) {
  // Enemies, obstacles and pickups draw from the round's one random source, in that order. An
  // extra draw anywhere shifts all that follow. Lives, score and weapon are left alone, so they
  // carry over from zone to zone.
  const { config, level, seed, random } = round
  // Levels count from 1, the lists in config from 0. Each list needs an entry for every zone that
  // is laid out.
  const zone = level - 1
  const draw = (from: number, to: number) => from + random() * (to - from)
  const each = <T,>(counts: number[], make: (k: number, count: number) => T) =>
    Array.from({ length: counts[zone]! }, (_, k) => make(k, counts[zone]!))

  round.levelDistance = config.levelDistances[zone]!
  round.distance = 0
  Object.assign(round.player, { x: playerScreenX, y: groundY - 118 })
  round.bullets = []
  // Things are spread from 470 on, and end 130 before the zone does. A length of 2000 gives a span
  // of 1400; short zones still get 220, as for 700: 690 - 470.
  const [from, span] = [470, Math.max(690, round.levelDistance - 130) - 470]

  round.enemies = each(config.enemyCounts, (k, count) => {
    // Five enemies on a span of 1400 stand at 470, 820, 1170, 1520 and 1870, each up to 24 off. A
    // single one takes the middle, which also avoids dividing by 0.
    const x = from + (count > 1 ? k / (count - 1) : 0.5) * span + draw(-24, 24)
    // Kinds take turns. In level 1 with seed 7 the first gives 8 % 3 = 2, a gunner, then come a
    // crawler and a drone. The seed should be a whole number from 0 up, or the remainder may miss
    // the list.
    const type = (['crawler', 'drone', 'gunner'] as const)[(k + level + seed) % 3]!
    const kind = MECH_ENEMIES[type]
    // Only drones draw a height, so the kinds decide how many numbers are used up.
    const y = type === 'drone' ? draw(176, 286) : groundY - kind.over
    const hp = config.enemyHealth + kind.hp
    return {
      id: `enemy-${k + 1}`,
      type,
      x,
      y,
      baseY: y,
      bobPhase: 0.77 * k,
      radius: kind.radius,
      speed: config.enemySpeed + kind.speed,
      hp,
      maxHp: hp,
      cooldown: 1.05 + 0.2 * k,
      hitFlash: 0,
      active: true,
    }
  })
  // The fractions keep obstacles off both ends: three on a span of 1400 lie near 700, 1118 and
  // 1536, up to 18 off. Their hits come from the kind alone, without the difficulty's share that
  // enemies get.
  round.obstacles = each(config.obstacleCounts, (k, count) => {
    const type = (['barrier', 'spike', 'mine'] as const)[(k + 2 * level + seed) % 3]!
    const { hp, ...size } = MECH_OBSTACLES[type]
    const x = from + ((k + 0.55) / (count + 0.35)) * span + draw(-18, 18)
    return { id: `obstacle-${k + 1}`, type, x, y: groundY - size.height, ...size, hp, maxHp: hp, hitFlash: 0, active: true }
  })
  // Between 28 and 76 percent of the span: three lie at 28, 52 and 76, a single one at 28. Without
  // Math.max that one would divide 0 by 0 and have no place.
  round.pickups = each(config.pickupCounts, (k, count) => ({
    id: `pickup-${k + 1}`,
    x: from + (0.28 + (k / Math.max(1, count - 1)) * 0.48) * span + draw(-14, 14),
    y: draw(238, 324),
    radius: 16,
    phase: 0.9 * k,
    active: true,
  }))
}
