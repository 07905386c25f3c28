/**
 * The duck moves along the lower edge and shoots at whoever is nearest, by itself. Enemies come from above and in rings, more with
 * each wave, and whoever lasts to the end has won. Distances are in units of the arena, times in seconds, angles in radians.
 */
import { clamp } from '@/utils/clamp'
import { meetCircle, meetLine } from '@/game-kit/rules/circles'
import { seededRandom, type Random } from '@/game-kit/rules/random'
import { ARENA, SURVIVAL_DIFFICULTIES, SURVIVAL_ENEMIES, type SurvivalDifficulty, type SurvivalKind, type SurvivalUpgrade } from './levels'

interface Place {
  x: number
  y: number
}
interface Flying extends Place {
  radius: number
  vx: number
  vy: number
  life: number
}
export interface Projectile extends Flying {
  damage: number
  pierce: number
  /** The enemies that it has hit. */
  hitIds: number[]
}
export interface SurvivalEnemy extends Place {
  id: number
  type: SurvivalKind
  radius: number
  health: number
  maxHealth: number
  speed: number
  score: number
  phase: number
  fireCooldown: number
  /** Seconds that it still lights up after a hit. */
  hitPulse: number
  rotation: number
}

export type SurvivalEvent =
  | { type: 'hit' | 'enemy_shoot'; at: Place }
  | { type: 'destroy'; at: SurvivalEnemy; points: number }
  | { type: 'wave_start'; wave: number }
  | { type: 'upgrade'; key: SurvivalUpgrade }
  | { type: 'ring' | 'shoot' | 'damage' | 'finish' }

export interface Survival {
  config: SurvivalDifficulty
  random: Random
  status: 'playing' | 'won' | 'lost'
  reason: '' | 'survived' | 'destroyed'
  elapsed: number
  score: number
  health: number
  maxHealth: number
  kills: number
  damageTaken: number
  shots: number
  hits: number
  combo: number
  bestCombo: number
  comboTimer: number
  wave: number
  waveElapsed: number
  ringNumber: number
  /** Seconds until then; the next two are seconds of the round. */
  nextSpawnAt: number
  nextRingAt: number
  nextUpgradeAt: number
  upgradeLevel: number
  player: Place & { targetX: number; invulnerable: number }
  weapon: { interval: number; damage: number; projectileCount: number; pierce: number; cooldown: number }
  projectiles: Projectile[]
  enemyShots: Flying[]
  enemies: SurvivalEnemy[]
  enemySequence: number
  /** Of the last step, and how many there were in all. */
  events: SurvivalEvent[]
  eventCount: number
}

const { width, height, padding } = ARENA
const LONGEST_STEP = 0.05
const PLAYER_RADIUS = 13
const MOST_SHOTS = 72
/** So long nothing can hurt the duck after a hit. */
const SAFE_SECONDS = 1.4
const SIGHT = 410

export const createSurvivalState = (difficulty: unknown, seed: number): Survival => {
  const config = SURVIVAL_DIFFICULTIES.find(({ id }) => id === difficulty) ?? SURVIVAL_DIFFICULTIES[0]!
  return {
    config,
    random: seededRandom(seed, 20260926),
    status: 'playing',
    reason: '',
    elapsed: 0,
    score: 0,
    health: config.maxHealth,
    maxHealth: config.maxHealth,
    kills: 0,
    damageTaken: 0,
    shots: 0,
    hits: 0,
    combo: 0,
    bestCombo: 0,
    comboTimer: 0,
    wave: 1,
    waveElapsed: 0,
    ringNumber: 0,
    nextSpawnAt: 0,
    nextRingAt: config.firstRingAt,
    nextUpgradeAt: config.upgradeInterval,
    upgradeLevel: 0,
    player: { x: width / 2, y: height - 66, targetX: width / 2, invulnerable: 0 },
    weapon: {
      interval: config.attackInterval,
      damage: config.projectileDamage,
      projectileCount: config.projectileCount,
      pierce: config.projectilePierce,
      cooldown: 0,
    },
    projectiles: [],
    enemyShots: [],
    enemies: [],
    enemySequence: 0,
    events: [],
    eventCount: 0,
  }
}

const fall = (timer: number, dt: number) => Math.max(0, timer - dt)
const isPlaying = ({ status }: Survival) => status === 'playing'
const aim = (from: Place, to: Place) => Math.atan2(to.y - from.y, to.x - from.x)
const bodyOf = ({ player: { x, y } }: Survival) => ({ x, y, radius: PLAYER_RADIUS })

export function setSurvivalTarget({ player }: Survival, x: number): void {
  player.targetX = clamp(x, padding + PLAYER_RADIUS, width - padding - PLAYER_RADIUS)
}

export function stepSurvival(round: Survival, seconds: number): readonly SurvivalEvent[] {
  round.events = []
  if (!isPlaying(round)) return round.events
  const { config, player } = round
  const dt = clamp(seconds, 0, LONGEST_STEP)
  round.elapsed = Math.min(config.duration, round.elapsed + dt)
  round.waveElapsed += dt
  player.invulnerable = fall(player.invulnerable, dt)
  round.comboTimer = fall(round.comboTimer, dt)
  if (!round.comboTimer) round.combo = 0
  player.x += clamp(player.targetX - player.x, -config.playerSpeed * dt, config.playerSpeed * dt)

  if (round.waveElapsed >= config.waveDuration) {
    round.waveElapsed -= config.waveDuration
    round.events.push({ type: 'wave_start', wave: ++round.wave })
  }
  for (round.nextSpawnAt -= dt; round.nextSpawnAt <= 0;) {
    spawnSurvivalEnemy(round)
    round.nextSpawnAt += Math.max(0.28, config.spawnInterval * Math.max(0.28, 1 - 0.085 * (round.wave - 1)))
  }
  if (round.elapsed >= round.nextRingAt) formRing(round)
  if (round.elapsed >= round.nextUpgradeAt) upgrade(round)
  round.weapon.cooldown = fall(round.weapon.cooldown, dt)
  if (!round.weapon.cooldown) round.weapon.cooldown = fireVolley(round) ? round.weapon.interval : 0.08

  moveProjectiles(round, dt)
  for (const enemy of [...round.enemies].reverse()) moveEnemy(round, enemy, dt)
  moveEnemyShots(round, dt)
  if (isPlaying(round) && round.elapsed >= config.duration) {
    Object.assign(round, { status: 'won', reason: 'survived' })
    round.events.push({ type: 'finish' })
  }
  round.eventCount += round.events.length
  return round.events
}

// ── who comes ──
function kindFor({ wave, random }: Survival): SurvivalKind {
  const draw = random()
  if (wave >= 4 && draw < 0.22) return 'brute'
  if (wave >= 3 && draw < 0.46) return 'orbiter'
  return wave >= 2 && draw < 0.72 ? 'shard' : 'scout'
}

/** By itself it comes from the upper edge, of a kind that fits the wave. A full arena takes nobody in. */
export function spawnSurvivalEnemy(round: Survival, enemy: { type?: SurvivalKind; x?: number; y?: number } = {}): boolean {
  const { config, wave, random } = round
  if (round.enemies.length >= config.maxEnemies) return false
  const type = enemy.type ?? kindFor(round)
  const kind = SURVIVAL_ENEMIES[type]
  const health = kind.health + Math.floor((wave - 1) / 2)
  const x = enemy.x ?? padding + random() * (width - 2 * padding)
  const y = enemy.y ?? padding + 50 * random()
  round.enemies.push({
    id: ++round.enemySequence,
    type,
    x: clamp(x, padding, width - padding),
    y: clamp(y, padding, 0.72 * height),
    radius: kind.radius,
    health,
    maxHealth: health,
    speed: kind.speed * config.enemySpeedScale * (1 + Math.min(0.32, 0.06 * (wave - 1))),
    score: kind.score + 8 * (wave - 1),
    phase: random() * 2 * Math.PI,
    fireCooldown: kind.fireInterval * config.enemyFireScale * (0.65 + 0.7 * random()),
    hitPulse: 0,
    rotation: random() * Math.PI,
  })
  return true
}

/** Around the middle of the arena; every second one is turned by half a gap. */
function formRing(round: Survival) {
  const { config, wave, ringNumber } = round
  const count = Math.min(config.maxEnemies - round.enemies.length, config.ringCount + wave - 1)
  if (count <= 0) return
  for (let i = 0; i < count; i++) {
    const angle = ((ringNumber % 2) * Math.PI + 2 * Math.PI * i) / count
    const type = i % 5 === 0 ? 'brute' : i % 2 === 0 ? 'orbiter' : 'shard'
    spawnSurvivalEnemy(round, { type, x: width / 2 + 142 * Math.cos(angle), y: 0.45 * height + 236 * Math.sin(angle) })
  }
  round.ringNumber++
  round.nextRingAt += config.ringInterval
  round.events.push({ type: 'ring' })
}

// ── what the duck has ──
function pickUpgrade({ health, maxHealth, weapon, random }: Survival): SurvivalUpgrade {
  if (health <= 1 && health < maxHealth) return 'repair'
  const draw = random()
  if (weapon.interval > 0.2 && draw < 0.25) return 'rapid_fire'
  if (weapon.projectileCount < 5 && draw < 0.48) return 'twin_shot'
  if (weapon.damage < 5 && draw < 0.7) return 'power_core'
  if (weapon.pierce < 3 && draw < 0.86) return 'piercing'
  return health < maxHealth ? 'repair' : 'guard_plate'
}

function upgrade(round: Survival) {
  const { weapon } = round
  const key = pickUpgrade(round)
  if (key === 'rapid_fire') weapon.interval = Math.max(0.18, 0.84 * weapon.interval)
  if (key === 'twin_shot') weapon.projectileCount++
  if (key === 'power_core') weapon.damage++
  if (key === 'piercing') weapon.pierce++
  if (key === 'guard_plate') round.maxHealth++
  if (key === 'repair' || key === 'guard_plate') round.health = Math.min(round.maxHealth, round.health + 1)
  round.upgradeLevel++
  round.nextUpgradeAt += round.config.upgradeInterval
  round.events.push({ type: 'upgrade', key })
}

function fireVolley(round: Survival): boolean {
  const { player, weapon, config, projectiles } = round
  const far = ({ x, y }: Place) => Math.hypot(x - player.x, y - player.y)
  const [target] = [...round.enemies].sort((one, other) => far(one) - far(other))
  if (!target) return false
  const count = weapon.projectileCount
  for (let i = 0; i < count && projectiles.length < MOST_SHOTS; i++) {
    const angle = aim(player, target) + 0.12 * (i - (count - 1) / 2)
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
    projectiles.push({
      x: player.x + 10 * cos,
      y: player.y + 10 * sin - 5,
      vx: config.projectileSpeed * cos,
      vy: config.projectileSpeed * sin,
      radius: 3.2,
      damage: weapon.damage,
      pierce: weapon.pierce,
      hitIds: [],
      life: 1.4,
    })
  }
  round.shots += count
  round.events.push({ type: 'shoot' })
  return true
}

// ── what flies, and whom it hits ──
function isGone({ x, y, life }: Flying, beyond: number): boolean {
  return life <= 0 || x < -beyond || x > width + beyond || y < -beyond || y > height + beyond
}
function move(thing: Flying, dt: number) {
  thing.x += thing.vx * dt
  thing.y += thing.vy * dt
  thing.life -= dt
}

function moveProjectiles(round: Survival, dt: number) {
  round.projectiles = round.projectiles.filter((projectile) => {
    const from = { x: projectile.x, y: projectile.y }
    move(projectile, dt)
    if (isGone(projectile, 20)) return false
    const enemy = round.enemies.find(
      ({ id, ...one }) => !projectile.hitIds.includes(id) && meetLine(one, from, projectile, projectile.radius),
    )
    if (!enemy) return true
    damageSurvivalEnemy(round, enemy, projectile)
    return --projectile.pierce >= 0
  })
}

export function damageSurvivalEnemy(round: Survival, enemy: SurvivalEnemy, { damage, hitIds }: Projectile): boolean {
  enemy.health -= damage
  enemy.hitPulse = 0.14
  hitIds.push(enemy.id)
  round.hits++
  round.events.push({ type: 'hit', at: enemy })
  if (enemy.health > 0) return false
  round.enemies = round.enemies.filter((one) => one !== enemy)
  round.kills++
  round.combo++
  round.bestCombo = Math.max(round.bestCombo, round.combo)
  round.comboTimer = 1.8
  const points = Math.round(enemy.score * (1 + Math.min(1, 0.04 * (round.combo - 1))))
  round.score = Math.min(round.config.scoreCap, round.score + points)
  round.events.push({ type: 'destroy', at: enemy, points })
  return true
}

function moveEnemy(round: Survival, enemy: SurvivalEnemy, dt: number) {
  const { player, config, random } = round
  const kind = SURVIVAL_ENEMIES[enemy.type]
  enemy.hitPulse = fall(enemy.hitPulse, dt)
  enemy.rotation += 0.8 * dt
  const far = Math.max(0.001, Math.hypot(player.x - enemy.x, player.y - enemy.y))
  const [ux, uy] = [(player.x - enemy.x) / far, (player.y - enemy.y) / far]
  const weave = Math.sin(2.2 * round.elapsed + enemy.phase) * kind.weave
  enemy.x += (ux * enemy.speed - uy * weave) * dt
  enemy.y += (uy * enemy.speed + ux * weave) * dt
  if (meetCircle(enemy, bodyOf(round))) {
    round.enemies = round.enemies.filter((one) => one !== enemy)
    return hurtSurvivalPlayer(round)
  }
  enemy.fireCooldown -= dt
  if (enemy.fireCooldown > 0 || far >= SIGHT || !isPlaying(round)) return
  fireEnemyVolley(round, enemy)
  enemy.fireCooldown = kind.fireInterval * config.enemyFireScale * (0.82 + 0.4 * random())
}

export function fireEnemyVolley(round: Survival, enemy: SurvivalEnemy): void {
  const { player, wave, config, enemyShots } = round
  if (enemyShots.length >= MOST_SHOTS) return
  const speed = (104 + Math.min(48, 5 * wave)) * (1.18 - 0.25 * config.enemyFireScale)
  for (const beside of SURVIVAL_ENEMIES[enemy.type].angles) {
    if (enemyShots.length >= MOST_SHOTS) break
    const angle = aim(enemy, player) + beside
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
    enemyShots.push({
      x: enemy.x + enemy.radius * cos,
      y: enemy.y + enemy.radius * sin,
      vx: speed * cos,
      vy: speed * sin,
      radius: enemy.type === 'brute' ? 4.4 : 3.6,
      life: 4.6,
    })
  }
  round.events.push({ type: 'enemy_shoot', at: enemy })
}

function moveEnemyShots(round: Survival, dt: number) {
  round.enemyShots = round.enemyShots.filter((shot) => {
    move(shot, dt)
    if (isGone(shot, 24)) return false
    if (!meetCircle(shot, bodyOf(round))) return true
    hurtSurvivalPlayer(round)
    return false
  })
}

/** The only way to lose. */
function hurtSurvivalPlayer(round: Survival) {
  const { player } = round
  if (player.invulnerable || !isPlaying(round)) return
  round.health--
  round.damageTaken++
  player.invulnerable = SAFE_SECONDS
  round.events.push({ type: 'damage' })
  if (!round.health) Object.assign(round, { status: 'lost', reason: 'destroyed' })
}

export const survivalStars = ({ config, score }: Survival): number => config.starScores.filter((least) => score >= least).length
