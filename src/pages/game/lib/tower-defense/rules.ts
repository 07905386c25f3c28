/** Ten waves walk from left to right. Towers shoot at whoever comes near, and each one that gets through costs a life. */
import { clamp } from '@/utils/clamp'
import type { Point } from '@/composables/usePointer'
import { seededRandom, type Random } from '@/game-kit/rules/random'
import {
  ENEMY_KINDS,
  isBossWave,
  LAST_WAVE,
  MAP,
  ROAD,
  START_GOLD,
  START_LIVES,
  TOWER_GAP,
  TOWER_KINDS,
  waveSize,
  type EnemyId,
  type TowerId,
  type TowerKind,
} from './levels'

export interface Tower extends Point {
  kind: TowerKind
  canAttack: boolean
  /** Seconds. */
  cooldown: number
}
export interface Enemy extends Point {
  type: EnemyId
  hp: number
  maxHp: number
  /** It was beaten, or got through. */
  hit: boolean
}
interface Projectile extends Point {
  target: Enemy
  kind: TowerKind
}
export interface Defence {
  random: Random
  score: number
  gold: number
  lives: number
  wave: number
  kills: number
  isWaveOn: boolean
  /** Still to come in this wave. */
  toSpawn: number
  spawnClock: number
  towers: Tower[]
  enemies: Enemy[]
  projectiles: Projectile[]
  elapsed: number
  /** Whether it was won, once it is over. */
  won?: boolean
}
export type DefenceEvent = { type: 'shot' } | { type: 'escape' | 'wave-done' } | ({ type: 'kill'; enemy: EnemyId; gold: number } & Point)

const SPAWN_SECONDS = 1
const PROJECTILE_SPEED = 15 * 60
const HIT_RADIUS = 30

export const createDefence = (seed: number): Defence => ({
  random: seededRandom(seed, 1),
  score: 0,
  gold: START_GOLD,
  lives: START_LIVES,
  wave: 1,
  kills: 0,
  isWaveOn: false,
  toSpawn: 0,
  spawnClock: 0,
  elapsed: 0,
  towers: [],
  enemies: [],
  projectiles: [],
})

const between = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)

/** Answers whether one began. */
export function startWave(state: Defence): boolean {
  if (state.isWaveOn || state.won !== undefined) return false
  Object.assign(state, { isWaveOn: true, toSpawn: waveSize(state.wave), spawnClock: SPAWN_SECONDS })
  return true
}

function spawn({ random, wave, toSpawn, enemies }: Defence) {
  const isBoss = toSpawn === 1 && isBossWave(wave)
  const type = isBoss ? 'boss' : random() < 0.3 ? 'fast' : 'normal'
  const hp = isBoss ? 200 + 50 * wave : 50
  enemies.push({ type, x: ROAD.entry, y: ROAD.top + (ROAD.bottom - ROAD.top) * random(), hp, maxHp: hp, hit: false })
}

export function stepDefence(state: Defence, seconds: number): DefenceEvent[] {
  const events: DefenceEvent[] = []
  if (state.won !== undefined) return events
  const dt = clamp(seconds, 0, 0.05)
  state.elapsed += dt
  if (state.isWaveOn && state.toSpawn) state.spawnClock += dt
  for (; state.toSpawn && state.spawnClock >= SPAWN_SECONDS; state.spawnClock -= SPAWN_SECONDS, state.toSpawn--) spawn(state)

  for (const enemy of state.enemies) {
    if (enemy.hit) continue
    enemy.x += 60 * ENEMY_KINDS[enemy.type].speed * dt
    if (enemy.x <= ROAD.exit) continue
    enemy.hit = true
    state.lives--
    events.push({ type: 'escape' })
    if (state.lives > 0) continue
    state.won = false
    return events
  }
  state.enemies = state.enemies.filter(({ hit }) => !hit)
  for (const tower of state.towers) fire(state, tower, dt, events)
  state.projectiles = state.projectiles.filter((projectile) => fly(state, projectile, dt, events))

  if (!state.isWaveOn || state.toSpawn || state.enemies.length) return events
  state.isWaveOn = false
  events.push({ type: 'wave-done' })
  if (state.wave === LAST_WAVE) state.won = true
  else state.wave++
  return events
}

/** At whoever came first, of those in range. */
function fire({ enemies, projectiles }: Defence, tower: Tower, dt: number, events: DefenceEvent[]) {
  tower.cooldown = Math.max(0, tower.cooldown - dt)
  const target = tower.canAttack && enemies.find((enemy) => between(tower, enemy) < tower.kind.range)
  if (target) {
    tower.canAttack = false
    tower.cooldown = tower.kind.attackSpeed / 1000
    projectiles.push({ x: tower.x + 20, y: tower.y + 20, target, kind: tower.kind })
    events.push({ type: 'shot' })
  }
  if (!tower.cooldown) tower.canAttack = true
}

/** Answers whether it still flies. */
function fly(state: Defence, projectile: Projectile, dt: number, events: DefenceEvent[]): boolean {
  const { target, kind } = projectile
  if (target.hit) return false
  const far = between(projectile, target)
  if (far >= HIT_RADIUS) {
    const step = PROJECTILE_SPEED * dt
    projectile.x += ((target.x - projectile.x) / far) * step
    projectile.y += ((target.y - projectile.y) / far) * step
    return true
  }
  target.hp -= kind.damage
  if (target.hp > 0) return false
  target.hit = true
  const { score, gold } = ENEMY_KINDS[target.type]
  state.kills++
  state.score += score
  state.gold += gold
  events.push({ type: 'kill', enemy: target.type, gold, x: target.x, y: target.y })
  return false
}

/** Answers why a tower cannot stand there. */
export function buildTower(state: Defence, id: TowerId, at: Point): 'over' | 'gold' | 'near' | undefined {
  const kind = TOWER_KINDS.find((tower) => tower.id === id)!
  const place = { x: clamp(at.x, 0, MAP.width - 50), y: clamp(at.y, 0, MAP.height - 50) }
  if (state.won !== undefined) return 'over'
  if (state.gold < kind.cost) return 'gold'
  if (state.towers.some((tower) => between(tower, place) < TOWER_GAP)) return 'near'
  state.gold -= kind.cost
  state.towers.push({ ...place, kind, canAttack: true, cooldown: 0 })
}
