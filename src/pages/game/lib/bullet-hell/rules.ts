/**
 * Waves of enemies come from above, and fill the sky with bullets. The duck flies below, shoots by itself, and has won when the
 * boss of the last wave is beaten. Distances are in units of the field, times in seconds, angles in radians.
 */
import { clamp } from '@/utils/clamp'
import { seededRandom, type Random } from '@/game-kit/rules/random'
import {
  HELL_DIFFICULTIES,
  HELL_ENEMY_KINDS,
  HELL_FIELD,
  HELL_FORMATIONS,
  HELL_WEAPON_LEVELS,
  MODULES_A_LEVEL,
  TOP_WEAPON,
  type HellDifficulty,
  type HellKind,
  type HellPattern,
} from './levels'

interface Place {
  x: number
  y: number
}
interface Circle extends Place {
  radius: number
}
interface Flying extends Circle {
  vx: number
  vy: number
  life: number
}
export interface HellBullet extends Flying {
  damage: number
}
export interface HellShot extends Flying {
  isBoss: boolean
}
export interface HellEnemy extends Circle {
  type: HellKind
  hp: number
  maxHp: number
  /** Around which it sways. */
  baseX: number
  speed: number
  amplitude: number
  phase: number
  frequency: number
  shootTimer: number
}
export interface HellBoss extends Circle {
  hp: number
  maxHp: number
  speed: number
  direction: 1 | -1
  entering: boolean
  shootTimer: number
  specialTimer: number
  patternIndex: number
  /** 1 after a hit. */
  flash: number
}
export interface HellPowerup extends Circle {
  vy: number
  phase: number
}

export type HellEvent =
  | { type: 'wave'; wave: number }
  | { type: 'boss' | 'won' | 'powerup' | 'lost' }
  | { type: 'weapon'; weaponLevel: number }
  | { type: 'weaponFull'; points: number }
  | { type: 'damage'; lives: number }
  | { type: 'hit' | 'boss_hit'; at: Place }
  | { type: 'kill'; at: HellEnemy; points: number }

export interface BulletHell {
  config: HellDifficulty
  random: Random
  status: 'playing' | 'won' | 'lost'
  reason: '' | 'lives' | 'timeout'
  score: number
  lives: number
  timeLeft: number
  elapsed: number
  wave: number
  kills: number
  /** Volleys. */
  shots: number
  combo: number
  bestCombo: number
  comboTimer: number
  weaponLevel: number
  weaponCharge: number
  spawnTimer: number
  shotCooldown: number
  player: Place & {
    /** Where it flies to. Without one it goes the way that is held. */
    target?: Place
    axis: Place
    invulnerable: number
    /** 1 after a hit. */
    hitFlash: number
  }
  firePressed: boolean
  boss?: HellBoss
  enemies: HellEnemy[]
  bullets: HellBullet[]
  shotsAtPlayer: HellShot[]
  powerups: HellPowerup[]
  /** Of the last step, and how many there were in all. */
  events: HellEvent[]
  eventCount: number
}

const { width, height } = HELL_FIELD
const LONGEST_STEP = 0.05
const PLAYER_RADIUS = 13
const MOST_BULLETS = 260
const MOST_SHOTS = 240
const MOST_ENEMIES = 24
const FULL_WEAPON_POINTS = 400
/** For each hit that the boss takes. */
const BOSS_POINTS = 2

export const createBulletHellState = (difficulty: unknown, seed: number): BulletHell => {
  const config = HELL_DIFFICULTIES.find(({ id }) => id === difficulty) ?? HELL_DIFFICULTIES[0]!
  return {
    config,
    random: seededRandom(seed, 20260926),
    status: 'playing',
    reason: '',
    score: 0,
    lives: config.lives,
    timeLeft: config.timeLimit,
    elapsed: 0,
    wave: 0,
    kills: 0,
    shots: 0,
    combo: 0,
    bestCombo: 0,
    comboTimer: 0,
    weaponLevel: 1,
    weaponCharge: 0,
    spawnTimer: 0.55,
    shotCooldown: 0.12,
    player: { x: 180, y: 548, axis: { x: 0, y: 0 }, invulnerable: 0, hitFlash: 0 },
    firePressed: false,
    enemies: [],
    bullets: [],
    shotsAtPlayer: [],
    powerups: [],
    events: [],
    eventCount: 0,
  }
}

const clampShip = ({ x, y }: Place): Place => ({ x: clamp(x, 22, 338), y: clamp(y, 410, 616) })
export function setShipTarget({ player }: BulletHell, place: Place): void {
  player.target = clampShip(place)
  player.axis = { x: 0, y: 0 }
}
/** Whoever steers by keys leaves where the finger led. */
export function setShipAxis({ player }: BulletHell, axis: Place): void {
  if (axis.x || axis.y) player.target = undefined
  player.axis = axis
}

const fall = (timer: number, dt: number) => Math.max(0, timer - dt)
const isNear = (one: Place, other: Place, reach: number) => Math.hypot(one.x - other.x, one.y - other.y) <= reach
const tell = (hell: BulletHell, event: HellEvent) => hell.events.push(event)
function earn(hell: BulletHell, points: number) {
  hell.score = Math.min(hell.config.scoreCap, hell.score + points)
}

export function stepBulletHell(hell: BulletHell, seconds: number): readonly HellEvent[] {
  hell.events = []
  if (hell.status !== 'playing') return hell.events
  const dt = clamp(seconds, 0, LONGEST_STEP)
  hell.elapsed += dt
  for (const timer of ['timeLeft', 'shotCooldown', 'comboTimer'] as const) hell[timer] = fall(hell[timer], dt)
  if (!hell.comboTimer) hell.combo = 0
  fly(hell, dt)
  if (!hell.shotCooldown) firePlayerVolley(hell)
  if (!hell.boss) {
    hell.spawnTimer -= dt
    if (hell.spawnTimer <= 0) {
      hell.spawnTimer = Math.max(0.5, hell.config.spawnInterval - 0.025 * hell.wave)
      spawnHellWave(hell)
    }
  }
  hell.bullets = drift(hell.bullets, dt, 30)
  for (const enemy of hell.enemies) moveEnemy(hell, enemy, dt)
  if (hell.boss) moveBoss(hell, hell.boss, dt)
  hell.shotsAtPlayer = drift(hell.shotsAtPlayer, dt, 40)
  for (const powerup of hell.powerups) {
    powerup.y += powerup.vy * dt
    powerup.phase += 4 * dt
  }
  strike(hell)
  meet(hell)
  hell.enemies = hell.enemies.filter(({ y }) => y < 695)
  hell.powerups = hell.powerups.filter(({ y }) => y < 670)
  if (hell.status === 'playing' && !hell.timeLeft) lose(hell, 'timeout')
  hell.eventCount += hell.events.length
  return hell.events
}

function lose(hell: BulletHell, reason: 'lives' | 'timeout') {
  Object.assign(hell, { status: 'lost', reason })
  tell(hell, { type: 'lost' })
}

/** What left the field by more than this, or is spent, is gone. */
function drift<T extends Flying>(things: T[], dt: number, beyond: number): T[] {
  for (const thing of things) {
    thing.x += thing.vx * dt
    thing.y += thing.vy * dt
    thing.life -= dt
  }
  return things.filter(({ x, y, life }) => life > 0 && x > -beyond && x < width + beyond && y > -beyond && y < height + beyond)
}

// ── the duck ──
function fly({ player, config }: BulletHell, dt: number) {
  player.invulnerable = fall(player.invulnerable, dt)
  player.hitFlash = fall(player.hitFlash, 3.2 * dt)
  const way = player.target ? { x: player.target.x - player.x, y: player.target.y - player.y } : player.axis
  const far = Math.hypot(way.x, way.y)
  if (far <= (player.target ? 0.5 : 0.01)) return
  const step = player.target ? Math.min(1, (config.playerSpeed * dt) / far) : (config.playerSpeed * dt) / Math.max(1, far)
  Object.assign(player, clampShip({ x: player.x + way.x * step, y: player.y + way.y * step }))
}

export function firePlayerVolley(hell: BulletHell): boolean {
  const { player, config, bullets } = hell
  if (hell.status !== 'playing' || hell.shotCooldown > 0) return false
  const { offsets, spread, damage } = HELL_WEAPON_LEVELS[hell.weaponLevel - 1]!
  const between = spread / Math.max(1, Math.floor(offsets.length / 2))
  offsets.forEach((offset, k) => {
    if (bullets.length >= MOST_BULLETS) return
    const angle = (k - (offsets.length - 1) / 2) * between
    const speed = { vx: 390 * Math.sin(angle), vy: -390 * Math.cos(angle) }
    bullets.push({ x: player.x + offset, y: player.y - 15, ...speed, damage, radius: 3.5, life: 2.2 })
  })
  hell.shotCooldown = config.autoFireInterval * (hell.firePressed ? 0.72 : 1)
  hell.shots++
  hell.eventCount++
  return true
}

// ── whoever comes ──
function spawnHellWave(hell: BulletHell) {
  const { config, random } = hell
  if (hell.enemies.length >= MOST_ENEMIES) return
  const wave = ++hell.wave
  if (wave >= config.bossWave) {
    hell.boss = {
      x: 180,
      y: -52,
      radius: 42,
      hp: config.bossHp,
      maxHp: config.bossHp,
      speed: 52 + 4 * wave,
      direction: 1,
      entering: true,
      shootTimer: 1.1,
      specialTimer: 2.2,
      patternIndex: 0,
      flash: 0,
    }
    return tell(hell, { type: 'boss' })
  }
  const formation = HELL_FORMATIONS[Math.floor(random() * HELL_FORMATIONS.length)]!
  formation.forEach(([dx, dy], i) => {
    const type = kindFor(wave, i === formation.length - 1, random)
    const kind = HELL_ENEMY_KINDS[type]
    const hp = Math.max(1, Math.round(kind.hp * config.enemyHpScale))
    const x = clamp(180 + dx, 24, 336)
    hell.enemies.push({
      type,
      hp,
      maxHp: hp,
      radius: kind.radius,
      x,
      baseX: x,
      y: 36 + dy,
      speed: kind.speed * config.enemySpeedScale,
      amplitude: 12 + (i % 3) * 8,
      phase: random() * 2 * Math.PI,
      frequency: 1.3 + 0.8 * random(),
      shootTimer: kind.shootInterval * (0.72 + 0.4 * random()),
    })
  })
  tell(hell, { type: 'wave', wave })
}

function kindFor(wave: number, isLast: boolean, random: Random): HellKind {
  if (isLast && wave % 3 === 0) return 'sentry'
  const draw = random()
  if (wave >= 4 && draw > 0.78) return 'sentry'
  return draw > 0.48 ? 'striker' : 'scout'
}

function moveEnemy(hell: BulletHell, enemy: HellEnemy, dt: number) {
  enemy.phase += enemy.frequency * dt
  enemy.y += enemy.speed * dt
  enemy.x = clamp(enemy.baseX + Math.sin(enemy.phase) * enemy.amplitude, 20, 340)
  enemy.shootTimer -= dt
  if (enemy.y <= 12 || enemy.shootTimer > 0) return
  const { shootInterval, pattern } = HELL_ENEMY_KINDS[enemy.type]
  enemy.shootTimer = shootInterval * (0.82 + 0.36 * hell.random())
  fireHellPattern(hell, enemy, pattern, 108)
}

function moveBoss(hell: BulletHell, boss: HellBoss, dt: number) {
  boss.flash = fall(boss.flash, 4 * dt)
  if (boss.entering) {
    boss.y = Math.min(96, boss.y + 72 * dt)
    boss.entering = boss.y < 96
    return
  }
  const edge = boss.radius + 14
  boss.x += boss.direction * boss.speed * dt
  if (boss.x <= edge || boss.x >= width - edge) boss.direction = boss.x <= edge ? 1 : -1
  boss.x = clamp(boss.x, edge, width - edge)
  boss.shootTimer -= dt
  if (boss.shootTimer <= 0) {
    boss.shootTimer = 0.94
    fireHellPattern(hell, { ...boss, y: boss.y + 16 }, boss.patternIndex % 2 ? 'aimed' : 'fan', 118, true)
  }
  boss.specialTimer -= dt
  if (boss.specialTimer <= 0) {
    boss.specialTimer = 2.4
    fireHellPattern(hell, boss, 'ring', 104, true)
    boss.patternIndex++
  }
}

function fireHellPattern(hell: BulletHell, from: Circle, pattern: HellPattern, pace: number, isBoss = false) {
  const { player, config, elapsed, shotsAtPlayer } = hell
  const aim = Math.atan2(player.y - from.y, player.x - from.x)
  const speed = pace * config.bulletSpeedScale
  const shoot = (angle: number, radius: number, lower: number, part = 1) =>
    shotsAtPlayer.length < MOST_SHOTS &&
    shotsAtPlayer.push({
      x: from.x,
      y: from.y + lower,
      vx: Math.cos(angle) * speed * part,
      vy: Math.sin(angle) * speed * part,
      radius,
      life: 12,
      isBoss,
    })
  if (pattern === 'ring') {
    const count = isBoss ? 12 : 8
    for (let k = 0; k < count; k++) shoot((2 * Math.PI * k) / count + 0.35 * elapsed, 5.5, 0, 0.82)
    return
  }
  const count = pattern === 'aimed' ? 1 : isBoss ? 7 : 5
  for (let k = 0; k < count; k++) shoot(aim + 0.16 * (k - (count - 1) / 2), isBoss ? 6 : 5, 0.5 * from.radius)
}

// ── what hits whom ──
function lastOf<T>(list: readonly T[], isHit: (one: T) => boolean): T | undefined {
  for (let i = list.length - 1; i >= 0; i--) if (isHit(list[i]!)) return list[i]
  return undefined
}

/** Each bullet hits one thing: the boss, or of several enemies the youngest. */
function strike(hell: BulletHell) {
  hell.bullets = hell.bullets.filter((bullet) => {
    const { boss } = hell
    if (boss?.hp && isNear(bullet, boss, bullet.radius + boss.radius)) {
      const taken = Math.min(boss.hp, bullet.damage)
      boss.hp -= taken
      boss.flash = 1
      earn(hell, taken * BOSS_POINTS)
      tell(hell, { type: 'boss_hit', at: bullet })
      if (!boss.hp) {
        hell.status = 'won'
        tell(hell, { type: 'won' })
      }
      return false
    }
    const enemy = lastOf(hell.enemies, (one) => isNear(bullet, one, bullet.radius + one.radius))
    if (!enemy) return true
    enemy.hp -= bullet.damage
    if (enemy.hp > 0) tell(hell, { type: 'hit', at: bullet })
    else destroyHellEnemy(hell, enemy)
    return false
  })
}

function destroyHellEnemy(hell: BulletHell, enemy: HellEnemy) {
  const { random } = hell
  hell.enemies = hell.enemies.filter((one) => one !== enemy)
  hell.kills++
  hell.eventCount++
  const points = Math.round(HELL_ENEMY_KINDS[enemy.type].points * (1 + Math.min(1.5, 0.04 * hell.combo)))
  earn(hell, points)
  hell.combo++
  hell.bestCombo = Math.max(hell.bestCombo, hell.combo)
  hell.comboTimer = 1.65
  if (random() < 0.15) hell.powerups.push({ x: enemy.x, y: enemy.y, radius: 9, vy: 68 + 24 * random(), phase: random() * 2 * Math.PI })
  tell(hell, { type: 'kill', at: enemy, points })
}

function meet(hell: BulletHell) {
  const { player } = hell
  hell.shotsAtPlayer = hell.shotsAtPlayer.filter((shot) => {
    if (hell.status !== 'playing' || !isNear(shot, player, shot.radius + 0.72 * PLAYER_RADIUS)) return true
    damageHellPlayer(hell)
    return false
  })
  const rammed = lastOf(hell.enemies, (enemy) => isNear(enemy, player, enemy.radius + 0.76 * PLAYER_RADIUS))
  if (rammed) {
    hell.enemies = hell.enemies.filter((enemy) => enemy !== rammed)
    damageHellPlayer(hell)
  }
  hell.powerups = hell.powerups.filter((powerup) => {
    if (!isNear(powerup, player, powerup.radius + PLAYER_RADIUS)) return true
    collectPowerup(hell)
    return false
  })
}

function damageHellPlayer(hell: BulletHell) {
  const { player } = hell
  if (player.invulnerable || hell.status !== 'playing') return
  hell.lives--
  Object.assign(player, { invulnerable: 1.55, hitFlash: 1 })
  hell.combo = hell.comboTimer = 0
  tell(hell, { type: 'damage', lives: hell.lives })
  if (!hell.lives) lose(hell, 'lives')
}

function collectPowerup(hell: BulletHell) {
  hell.weaponCharge++
  tell(hell, { type: 'powerup' })
  if (hell.weaponCharge < MODULES_A_LEVEL) return
  hell.weaponCharge = 0
  if (hell.weaponLevel === TOP_WEAPON) {
    earn(hell, FULL_WEAPON_POINTS)
    tell(hell, { type: 'weaponFull', points: FULL_WEAPON_POINTS })
  } else tell(hell, { type: 'weapon', weaponLevel: ++hell.weaponLevel })
}

export const hellStars = ({ config, score }: BulletHell): number => config.starScores.filter((least) => score >= least).length
