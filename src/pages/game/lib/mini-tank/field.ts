/** A round of tanks as it begins: the field with its walls, which stand for the whole round, and the robots of each level. */
import type { Way } from '@/composables/useSwipe'
import { clamp } from '@/utils/clamp'
import type { RandomState } from '@/game-kit/rules/random'
import { OWN_PLACES, ROBOT_PLACES, TANK_LAYOUTS, TANK_WORLD, tankDifficulty, type TankDifficulty, type WallPlan } from './levels'

export interface Place {
  x: number
  y: number
}
export interface Tank extends Place {
  id: string
  direction: Way
  /** Seconds until it can fire again. */
  cooldown: number
  hitFlash: number
  active: boolean
}
export interface OwnTank extends Tank {
  invulnerable: number
}
export interface Robot extends Tank {
  hp: number
  thinkTimer: number
  /** Where it wants to go and how it gets around what is in the way, and until when in the round. */
  detour?: { ways: [blocked: Way, around: Way]; until: number }
}
export interface Wall extends WallPlan {
  hp: number
  maxHp: number
  hitFlash: number
  active: boolean
}
export interface Shell extends Place {
  owner: 'player' | 'enemy'
  vx: number
  vy: number
  bouncesLeft: number
  life: number
  active: boolean
}

export type TankEvent =
  | { type: 'shot'; owner: Shell['owner'] }
  | { type: 'bounce' | 'wall_hit' | 'wall_destroyed' | 'enemy_hit'; at: Place }
  | { type: 'enemy_destroyed'; at: Place; combo: number; points: number }
  | { type: 'level_clear'; level: number }
  | { type: 'player_hit'; at: Place; lives: number }
  | { type: 'won' | 'lost' }

export interface TankRound {
  config: TankDifficulty
  status: 'playing' | 'won' | 'lost'
  reason: '' | 'cleared' | 'destroyed' | 'timeout'
  chance: RandomState
  elapsed: number
  timeLeft: number
  level: number
  lives: number
  player: OwnTank
  enemies: Robot[]
  walls: Wall[]
  bullets: Shell[]
  /** Seconds in which the robots' shells stand still. */
  enemyBulletGrace: number
  shotsFired: number
  hitsTaken: number
  score: number
  /** Robots beaten since the last life was lost. */
  combo: number
  bestCombo: number
  enemiesDestroyed: number
  levelsCleared: number
  /** Of the last step. */
  events: TankEvent[]
}

const { width, tankRadius } = TANK_WORLD
/** Robots never appear nearer to the duck. */
const RESPECT = 70

export function createTankRound(difficulty: unknown, seed: number): TankRound {
  const config = tankDifficulty(difficulty)
  const round: TankRound = {
    config,
    status: 'playing',
    reason: '',
    chance: { state: seed || 1 },
    elapsed: 0,
    timeLeft: config.timeLimit,
    level: 1,
    lives: config.lives,
    player: { id: 'player', ...OWN_PLACES[0]!, direction: 'up', cooldown: 0, invulnerable: 1.2, hitFlash: 0, active: true },
    enemies: [],
    walls: buildTankWalls(config, seed),
    bullets: [],
    enemyBulletGrace: 0,
    shotsFired: 0,
    hitsTaken: 0,
    score: 0,
    combo: 0,
    bestCombo: 0,
    enemiesDestroyed: 0,
    levelsCleared: 0,
    events: [],
  }
  sendRobots(round)
  return round
}

/** The seed alone chooses the walls, and whether they are mirrored. */
export function buildTankWalls({ brickHealth }: TankDifficulty, seed: number): Wall[] {
  const isMirrored = Math.floor((seed % 2 ** 32) / 4) % 2 === 0
  return TANK_LAYOUTS[seed % TANK_LAYOUTS.length]!.map((plan) => {
    const hp = plan.type === 'steel' ? Infinity : brickHealth
    return { ...plan, x: isMirrored ? width - plan.x - plan.width : plan.x, hp, maxHp: hp, hitFlash: 0, active: true }
  })
}

export function sendRobots(round: TankRound): void {
  const { config, level, player } = round
  // All of them come: where too few places are far enough, the farthest of the others serve, too.
  const farOf = ({ x, y }: Place) => Math.hypot(x - player.x, y - player.y)
  const isFar = (place: Place) => farOf(place) > RESPECT
  const near = ROBOT_PLACES.filter((place) => !isFar(place)).sort((one, other) => farOf(other) - farOf(one))
  const places = [...ROBOT_PLACES.filter(isFar), ...near]
  round.enemies = places.slice(0, config.waveSizes[level - 1]).map((place, i) => ({
    id: `enemy-${i + 1}`,
    ...place,
    direction: i % 2 ? 'left' : 'down',
    cooldown: 0.7 + 0.23 * i,
    thinkTimer: 0.25 + 0.08 * i,
    hp: config.enemyHealth,
    hitFlash: 0,
    active: true,
  }))
}

export const isFreeOfTanks = ({ enemies }: TankRound, { x, y }: Place) =>
  enemies.every((robot) => !robot.active || Math.hypot(robot.x - x, robot.y - y) >= 2 * tankRadius + 1)

export const touchesWall = ({ x, y }: Place, radius: number, wall: Wall) =>
  Math.hypot(x - clamp(x, wall.x, wall.x + wall.width), y - clamp(y, wall.y, wall.y + wall.height)) < radius
