/**
 * Visitors fall from the sky without an end, and the duck shoots upwards until three of them have reached it. Everything is a box with
 * its upper left corner at x and y, counted from the corner of the field; times are in seconds.
 */
import { clamp } from '@/utils/clamp'
import type { Random } from '@/game-kit/rules/random'

export const SHOOTER_FIELD = { width: 710, height: 550 } as const

export const SHOOTER_ENEMIES = {
  normal: { icon: 'alien', speed: 2.5, hp: 1, points: 20 },
  fast: { icon: 'ufo', speed: 4, hp: 1, points: 50 },
  boss: { icon: 'monster_pixel', speed: 1.5, hp: 10, points: 500 },
} as const
export type ShooterKind = keyof typeof SHOOTER_ENEMIES

export const SHOOTER_POWER_UPS = { shield: 'shield', rapid: 'lightning', gem: 'gem' } as const
export type PowerUpKind = keyof typeof SHOOTER_POWER_UPS

interface Place {
  x: number
  y: number
}
export interface ShooterEnemy extends Place {
  type: ShooterKind
  hp: number
}
export interface PowerUp extends Place {
  type: PowerUpKind
}

export type ShooterEvent =
  | { type: 'hit' | 'kill'; at: ShooterEnemy }
  | { type: 'damage' }
  | { type: 'power_up'; at: PowerUp; isWasted: boolean }
  | { type: 'wave'; wave: number }

export interface Shooter {
  random: Random
  isOver: boolean
  elapsed: number
  /** The duck's left edge, and which way it is sent. */
  x: number
  way: -1 | 0 | 1
  /** Until the gun has cooled, and how long it cools in half the time. */
  cooling: number
  rapid: number
  /** Seconds that one sees it was hit; the next one hits all the same. */
  hurt: number
  bullets: Place[]
  enemies: ShooterEnemy[]
  powerUps: PowerUp[]
  spawnClock: number
  powerUpClock: number
  score: number
  lives: number
  level: number
  wave: number
  kills: number
  bosses: number
}

/** Where the duck stands, and how large all are. */
export const SHIP = { y: 430, width: 50, height: 60 } as const
const [ENEMY, BULLET, POWER_UP] = [50, 30, 40].map((side) => ({ width: side, height: side })) as [Size, Size, Size]
type Size = { width: number; height: number }
const MOST_LIVES = 5
const COOLING = 0.2
const RAPID_SECONDS = 5
const POWER_UP_EVERY = 8

export function openShooter(random: Random): Shooter {
  const round: Shooter = {
    random,
    isOver: false,
    elapsed: 0,
    x: 300,
    way: 0,
    cooling: 0,
    rapid: 0,
    hurt: 0,
    bullets: [],
    enemies: [],
    powerUps: [],
    spawnClock: 0,
    powerUpClock: 0,
    score: 0,
    lives: 3,
    level: 1,
    wave: 1,
    kills: 0,
    bosses: 0,
  }
  spawnEnemy(round)
  return round
}

/** After each twentieth a boss comes, and more of them until the next one is beaten. */
function spawnEnemy({ random, kills, enemies }: Shooter) {
  const type = kills && kills % 20 === 0 ? 'boss' : random() < 0.3 ? 'fast' : 'normal'
  enemies.push({ type, hp: SHOOTER_ENEMIES[type].hp, x: 50 + 560 * random(), y: 0 })
}

/** Nothing happens while the gun cools. */
export function fire(round: Shooter): boolean {
  if (round.cooling > 0 || round.isOver) return false
  round.bullets.push({ x: round.x + 15, y: SHIP.y - BULLET.height })
  round.cooling = round.rapid > 0 ? COOLING / 2 : COOLING
  return true
}

/** Boxes that only touch at an edge don't meet. */
const meets = (one: Place, size: Size, other: Place, otherSize: Size) =>
  one.x < other.x + otherSize.width && other.x < one.x + size.width && one.y < other.y + otherSize.height && other.y < one.y + size.height

export function stepShooter(round: Shooter, dt: number): readonly ShooterEvent[] {
  if (round.isOver) return []
  const events: ShooterEvent[] = []
  round.elapsed += dt
  round.cooling -= dt
  round.rapid -= dt
  round.hurt -= dt
  round.x = clamp(round.x + 480 * round.way * dt, 20, 640)
  for (const bullet of round.bullets) bullet.y -= 600 * dt
  for (const enemy of round.enemies) {
    if (enemy.type === 'fast') enemy.x += 180 * Math.sin(enemy.y / 30) * dt
    enemy.y += 60 * SHOOTER_ENEMIES[enemy.type].speed * dt
  }
  for (const powerUp of round.powerUps) powerUp.y += 120 * dt
  round.bullets = round.bullets.filter(({ y }) => y > -BULLET.height)
  const isIn = ({ y }: Place) => y < SHOOTER_FIELD.height
  round.enemies = round.enemies.filter(isIn)
  round.powerUps = round.powerUps.filter(isIn)
  come(round, dt)
  shootAll(round, events)
  reachDuck(round, events)
  return events
}

function come(round: Shooter, dt: number) {
  const { random, level } = round
  const every = Math.max(0.5, 1.5 - 0.1 * level)
  for (round.spawnClock += dt; round.spawnClock >= every; round.spawnClock -= every) spawnEnemy(round)
  round.powerUpClock += dt
  if (round.powerUpClock < POWER_UP_EVERY) return
  round.powerUpClock -= POWER_UP_EVERY
  const type = (['shield', 'rapid', 'gem'] as const)[Math.floor(3 * random())]!
  round.powerUps.push({ type, x: 50 + 560 * random(), y: 0 })
}

/** A bullet between two enemies hits both. */
function shootAll(round: Shooter, events: ShooterEvent[]) {
  round.bullets = round.bullets.filter((bullet) => {
    const hit = round.enemies.filter((enemy) => enemy.hp > 0 && meets(bullet, BULLET, enemy, ENEMY))
    for (const enemy of hit) {
      enemy.hp--
      events.push({ type: enemy.hp ? 'hit' : 'kill', at: enemy })
      if (!enemy.hp) count(round, enemy, events)
    }
    return !hit.length
  })
  round.enemies = round.enemies.filter(({ hp }) => hp > 0)
}

function count(round: Shooter, { type }: ShooterEnemy, events: ShooterEvent[]) {
  round.kills++
  round.score += SHOOTER_ENEMIES[type].points
  if (type === 'boss') {
    round.bosses++
    round.level++
  }
  if (round.kills % 10 === 0) events.push({ type: 'wave', wave: ++round.wave })
}

function reachDuck(round: Shooter, events: ShooterEvent[]) {
  const duck = { x: round.x, y: SHIP.y }
  round.enemies = round.enemies.filter((enemy) => {
    if (round.isOver || !meets(enemy, ENEMY, duck, SHIP)) return true
    round.lives--
    round.hurt = 0.8
    round.isOver = !round.lives
    events.push({ type: 'damage' })
    return false
  })
  if (round.isOver) return
  round.powerUps = round.powerUps.filter((powerUp) => {
    if (!meets(powerUp, POWER_UP, duck, SHIP)) return true
    const isWasted = powerUp.type === 'shield' && round.lives === MOST_LIVES
    if (powerUp.type === 'gem') round.score += 100
    if (powerUp.type === 'shield') round.lives = Math.min(MOST_LIVES, round.lives + 1)
    if (powerUp.type === 'rapid') round.rapid = RAPID_SECONDS
    events.push({ type: 'power_up', at: powerUp, isWasted })
    return false
  })
}
