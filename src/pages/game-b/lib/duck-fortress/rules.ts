/** A round of the fortress: ducks come in waves, towers shoot by themselves, and whoever plays builds and casts. */
import type { Point } from '@/composables/usePointer'
import { clamp } from '@/utils/clamp'
import {
  AEGIS,
  BOARD,
  buildWaves,
  EGG_RAIN,
  enemyKind,
  FORTRESS_PATHS,
  fortressLevel,
  QUAKE,
  refundFor,
  SKILLS,
  TOP_TOWER_LEVEL,
  towerDamage,
  towerKind,
  towerRange,
  towerRate,
  upgradeCost,
  type EnemyId,
  type EnemyKind,
  type FortressLevel,
  type SkillId,
  type TowerId,
  type TowerKind,
} from './levels'

/**
 * The place is worked out from dist in moveEnemy(), so to move an enemy, change dist and not x or
 * y.
 */
export interface Enemy extends Point {
  id: number
  type: EnemyId
  /**
   * The entry of ENEMY_KINDS itself, shared by all of that kind, so it must not be changed for one
   * enemy.
   */
  kind: EnemyKind
  /**
   * Lets wavesCleared() tell stragglers of an earlier wave from those of the present one.
   */
  wave: number
  hp: number
  fullHp: number
  /** How far it has come, in cells. */
  dist: number
  slowLeft: number
  /** Part of its speed that is taken away as long as it is slowed. */
  slowBy: number
  stunLeft: number
  /**
   * Turns false on a kill or on reaching the fortress. The enemy stays in the list until
   * buryDead(), so loops in between have to check it.
   */
  isAlive: boolean
}
export interface Tower extends Point {
  id: number
  type: TowerId
  level: number
  /** Seconds until it can shoot again. */
  cooldown: number
  /**
   * Price and upgrades together, from which sellTower() works out the refund.
   */
  invested: number
  kills: number
}

/**
 * What happened, in order, for whoever draws it. The rules never read events back, so leaving some
 * out does not change the round.
 */
export type FortressEvent =
  | { type: 'wave_start'; wave: number; isBoss: boolean }
  | { type: 'wave_rest' | 'last_wave_spawned'; wave: number }
  | ({ type: 'spawn' | 'leak' | 'leak_blocked' | 'slow' } & Point)
  | ({ type: 'kill'; kind: EnemyKind } & Point)
  | { type: 'beam'; kind: TowerKind; path: Point[] }
  | ({ type: 'blast' | 'egg_rain'; radius: number } & Point)
  | { type: 'quake' | 'aegis' | 'over' }

/**
 * Changed in place by each function here. The lists of enemies and towers are replaced by new ones
 * on removal, so do not hold on to them between calls.
 */
export interface FortressState {
  level: FortressLevel
  path: Point[]
  /**
   * Has no influence on the round: it is only handed on in the figures.
   */
  seed: number
  /** Why the round is over; "cleared" is the only way to win. */
  over?: 'cleared' | 'fortress_fallen' | 'timeout'
  elapsed: number
  waves: EnemyId[][]
  /** The wave under way, from 1. */
  wave: number
  /**
   * Goes from spawning to resting and back with each wave, and to done once the last wave has all
   * come. Enemies may still be on the board then.
   */
  waveState: 'spawning' | 'resting' | 'done'
  /** Those of this wave that are still to come. */
  queue: { type: EnemyId; at: number }[]
  /**
   * The latest start of the next wave on the clock of elapsed; an empty board brings it sooner.
   */
  nextWaveAt: number
  enemies: Enemy[]
  towers: Tower[]
  coins: number
  /**
   * From kills only, without the starting coins and refunds.
   */
  coinsEarned: number
  hp: number
  shieldLeft: number
  kills: number
  leaks: number
  killScore: number
  skillsUsed: number
  cooldowns: Record<SkillId, number>
  /** Enemies and towers are counted together. */
  nextId: number
}

const LONGEST_ROUND = 600
/**
 * Cells to the next enemy, and the part of the damage that is left after each jump: 8 becomes 6
 * and then 4.5.
 */
const [CHAIN_REACH, CHAIN_LEFT] = [1.8, 0.75]
/** A lance hits what lies this far beside its line, from a little behind the tower to a little beyond the target. */
const LINE = { side: 0.46, behind: 0.2, beyond: 0.8 }
/**
 * Most points that a kill, a cleared wave or a used skill can account for in the final score.
 */
const MOST_PER_EVENT = 200

const between = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)

export function createFortressState(levelId: unknown, seed = 1): FortressState {
  const level = fortressLevel(levelId)
  const state: FortressState = {
    level,
    path: FORTRESS_PATHS[level.path],
    seed,
    elapsed: 0,
    waves: buildWaves(level),
    wave: 0,
    waveState: 'spawning',
    queue: [],
    nextWaveAt: 0,
    enemies: [],
    towers: [],
    coins: level.coins,
    coinsEarned: 0,
    hp: level.hp,
    shieldLeft: 0,
    kills: 0,
    leaks: 0,
    killScore: 0,
    skillsUsed: 0,
    cooldowns: { quake: 0, egg_rain: 0, aegis: 0 },
    nextId: 1,
  }
  // Wave 1 begins at once, and its wave_start goes into a list that is thrown away, so callers get
  // that event only from wave 2 on.
  startWave(state, [])
  return state
}

export const isBossWave = ({ level, wave }: FortressState) => wave === level.bossWave

function startWave(state: FortressState, events: FortressEvent[]) {
  state.waveState = 'spawning'
  // Reads the wave by its index and then counts up, so that state.wave is the number from 1
  // afterwards. With an interval of 1.05, a wave begun at 20 sends enemies at 20, 21.05, 22.1 and
  // so on.
  state.queue = state.waves[state.wave++]!.map((type, i) => ({ type, at: state.elapsed + i * state.level.interval }))
  events.push({ type: 'wave_start', wave: state.wave, isBoss: isBossWave(state) })
}

// ── a moment ──
export function stepFortress(state: FortressState, seconds = 1 / 30): FortressEvent[] {
  const events: FortressEvent[] = []
  if (state.over) return events
  // 0 and NaN become a usual step of 1/30. After a long pause only 0.1 seconds pass, so enemies
  // cannot leap through the range of a tower.
  const dt = clamp(seconds || 1 / 30, 0.0005, 0.1)
  state.elapsed += dt
  for (const { id } of SKILLS) state.cooldowns[id] = Math.max(0, state.cooldowns[id] - dt)
  state.shieldLeft = Math.max(0, state.shieldLeft - dt)

  // Before spawning, so that a wave which starts now sends its first enemy in the same moment.
  turnWaves(state, events)
  while (state.queue.length && state.queue[0]!.at <= state.elapsed) spawn(state, state.queue.shift()!.type, events)
  // A skill may have killed some since the last moment.
  buryDead(state)
  for (const enemy of state.enemies) moveEnemy(state, enemy, dt, events)
  // Whoever got through is gone before the towers shoot, and the towers aim at places that are up
  // to date.
  buryDead(state)
  for (const tower of state.towers) fireTower(state, tower, dt, events)
  buryDead(state)

  // The order decides ties: if the last enemy leaks and takes the last hp, the round is lost, and
  // a board cleared in the very last moment is still a win.
  if (state.hp <= 0) state.over = 'fortress_fallen'
  else if (state.waveState === 'done' && !state.enemies.length) state.over = 'cleared'
  else if (state.elapsed >= LONGEST_ROUND) state.over = 'timeout'
  if (state.over) events.push({ type: 'over' })
  return events
}

/**
 * Makes a new list instead of cutting the old one, and keeps the order of arrival on which
 * pickTarget() relies.
 */
const buryDead = (state: FortressState) => void (state.enemies = state.enemies.filter(({ isAlive }) => isAlive))

/** A rest lasts until the board is empty, or a few seconds at most. */
function turnWaves(state: FortressState, events: FortressEvent[]) {
  const { waveState, queue, wave, waves, enemies, elapsed, level } = state
  if (waveState === 'resting' && (!enemies.length || elapsed >= state.nextWaveAt)) startWave(state, events)
  // waveState is still the value from before startWave(), so a wave that has just begun stops
  // here. As spawning comes after this, the rest begins one moment after the last enemy.
  if (waveState !== 'spawning' || queue.length) return
  const isLast = wave === waves.length
  state.waveState = isLast ? 'done' : 'resting'
  // At least 4 and at most 14 seconds, whatever the level says: with a gap of 9, a rest begun at
  // 20 ends at 29.
  state.nextWaveAt = elapsed + clamp(level.gap, 4, 14)
  events.push({ type: isLast ? 'last_wave_spawned' : 'wave_rest', wave })
}

function spawn(state: FortressState, type: EnemyId, events: FortressEvent[]) {
  const kind = enemyKind(type)
  // Fixed at the spawn: a stray of 32 in a level with hpTimes 1.1 has 35 (from 35.2).
  const hp = Math.max(1, Math.round(kind.hp * state.level.hpTimes))
  const [gate] = state.path as [Point]
  const fresh = { dist: 0, slowLeft: 0, slowBy: 0, stunLeft: 0, isAlive: true }
  state.enemies.push({ id: state.nextId++, type, kind, wave: state.wave, hp, fullHp: hp, ...gate, ...fresh })
  events.push({ type: 'spawn', ...gate })
}

/** Who flies takes the straight line, in the time that the way would take. */
function placeOf({ path }: FortressState, { dist, kind }: Enemy): Point {
  const last = path.length - 1
  const done = clamp(dist, 0, last)
  // On foot, a dist of 3.25 is a quarter of the way from cell 3 to cell 4. At the last cell both
  // ends are the same, so the index stays inside the list. A flyer at 7 of 14 is halfway along the
  // straight line.
  const [from, to, share] = kind.flies
    ? [path[0]!, path[last]!, done / last]
    : [path[Math.floor(done)]!, path[Math.min(Math.floor(done) + 1, last)]!, done % 1]
  return { x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share }
}

function moveEnemy(state: FortressState, enemy: Enemy, dt: number, events: FortressEvent[]) {
  // A stunned enemy neither moves nor uses up its slowing, which goes on after the stun.
  if (enemy.stunLeft > 0) return void (enemy.stunLeft = Math.max(0, enemy.stunLeft - dt))
  enemy.dist += enemy.kind.speed * (enemy.slowLeft > 0 ? 1 - enemy.slowBy : 1) * dt
  enemy.slowLeft = Math.max(0, enemy.slowLeft - dt)
  Object.assign(enemy, placeOf(state, enemy))
  if (enemy.dist < state.path.length - 1) return

  // Set here and not through hurt(), so getting through pays no coins, kill or score. That also
  // holds for one stopped by the shield, which is gone as well but costs no hp and is no leak.
  enemy.isAlive = false
  const { x, y } = enemy
  if (state.shieldLeft > 0) return void events.push({ type: 'leak_blocked', x, y })
  state.hp = Math.max(0, state.hp - enemy.kind.damage)
  state.leaks++
  events.push({ type: 'leak', x, y })
}

// ── towers ──
function fireTower(state: FortressState, tower: Tower, dt: number, events: FortressEvent[]) {
  tower.cooldown = Math.max(0, tower.cooldown - dt)
  // Without a target the cooldown stays at 0, so the tower shoots in the moment somebody comes
  // into range.
  const target = tower.cooldown > 0 ? undefined : pickTarget(state, tower)
  if (!target) return
  // One shot may kill several, so the tower is credited with the difference. Kills by skills go to
  // no tower.
  const before = state.kills
  shoot(state, tower, target, events)
  tower.kills += state.kills - before
  tower.cooldown = 1 / towerRate(tower)
}

/** The one nearest to the fortress; of two, who came first. */
function pickTarget({ enemies }: FortressState, tower: Tower): Enemy | undefined {
  const range = towerRange(tower)
  let first: Enemy | undefined
  // Towers shoot one after another, and the dead are cleared away only after the last of them, so
  // they have to be skipped here. The strict comparison keeps the earlier one when two are level.
  for (const enemy of enemies) if (enemy.isAlive && between(tower, enemy) <= range && (!first || enemy.dist > first.dist)) first = enemy
  return first
}

function shoot(state: FortressState, tower: Tower, target: Enemy, events: FortressEvent[]) {
  const kind = towerKind(tower.type)!
  const damage = towerDamage(tower)
  const origin = { x: tower.x, y: tower.y }
  const at = { x: target.x, y: target.y }
  // The event holds this very array, so what the chain puts into it below also reaches the beam
  // that was pushed before.
  const path = [origin, at]
  events.push({ type: 'beam', kind, path })
  if (kind.kind === 'splash') {
    events.push({ type: 'blast', ...at, radius: kind.splash! })
    // No armour is passed, so each enemy within the blast, the target included, counts its own.
    return hurtAround(state, at, kind.splash!, damage, events)
  }
  // Swaps the single target for all that were hit, so the path runs from the tower through each of
  // them in turn.
  if (kind.kind === 'chain') return void path.splice(1, 1, ...shootChain(state, target, damage, kind.most!, events))
  if (kind.kind === 'pierce') return pierced(state, origin, target, kind.most!).forEach((enemy) => hurt(state, enemy, damage, events))
  hurt(state, target, damage, events)
  if (!kind.slow || !target.isAlive) return
  // Further shots renew the slowing but do not add up: with 0.6 seconds left, a frost shot sets
  // 1.5 and not 2.1.
  target.slowLeft = Math.max(target.slowLeft, kind.slowSeconds!)
  target.slowBy = Math.max(target.slowBy, kind.slow)
  events.push({ type: 'slow', ...at })
}

/** From one enemy to the next, weaker with each. Answers where they stood. */
function shootChain(state: FortressState, target: Enemy, damage: number, most: number, events: FortressEvent[]): Point[] {
  const hit: Enemy[] = []
  for (let next: Enemy | undefined = target; next && hit.length < most; damage *= CHAIN_LEFT) {
    const last: Enemy = next
    hit.push(last)
    hurt(state, last, damage, events)
    // Measured from the one hit last, even if that hit killed it, so a chain can reach beyond the
    // range of the tower. Nobody is hit twice.
    const near = state.enemies.filter((enemy) => enemy.isAlive && !hit.includes(enemy) && between(enemy, last) <= CHAIN_REACH)
    next = near.sort((a, b) => between(a, last) - between(b, last))[0]
  }
  return hit.map(({ x, y }) => ({ x, y }))
}

/** The nearest ones on the line through the target. */
function pierced({ enemies }: FortressState, origin: Point, target: Enemy, most: number): Enemy[] {
  // Keeps the division below possible when a flyer is right above the tower.
  const far = Math.max(0.0001, between(origin, target))
  const [ux, uy] = [(target.x - origin.x) / far, (target.y - origin.y) / far]
  // Splits each place into cells ahead along the line and cells beside it. With the tower at 0,0
  // and the target at 3,0, an enemy at 2,0.4 is 2 ahead and 0.4 beside and is hit, while one at
  // 4,0 lies past 3.8 and is not.
  const onLine = enemies
    .map((enemy) => ({ enemy, vx: enemy.x - origin.x, vy: enemy.y - origin.y }))
    .map(({ enemy, vx, vy }) => ({ enemy, ahead: vx * ux + vy * uy, side: Math.abs(vx * uy - vy * ux) }))
    .filter(({ enemy, ahead, side }) => enemy.isAlive && ahead >= -LINE.behind && ahead <= far + LINE.beyond && side <= LINE.side)
    .sort((a, b) => a.ahead - b.ahead)
  // Counted from the tower, so the target itself is spared if enough others stand before it.
  return onLine.length ? onLine.slice(0, most).map(({ enemy }) => enemy) : [target]
}

// ── damage ──
function hurt(state: FortressState, enemy: Enemy, amount: number, events: FortressEvent[], armour = enemy.kind.armour) {
  // Damage to the dead does nothing, so a kill is paid and counted once, even if a blast or a
  // second tower strikes in the same moment.
  if (!enemy.isAlive) return
  // Rounded before armour comes off: 4.5 against a shell is 5 - 3 = 2. At least 1 always goes
  // through, so no armour makes an enemy immune.
  enemy.hp -= Math.max(1, Math.round(amount) - armour)
  if (enemy.hp > 0) return
  enemy.isAlive = false
  state.kills++
  state.coins += enemy.kind.coins
  state.coinsEarned += enemy.kind.coins
  state.killScore += enemy.kind.score
  events.push({ type: 'kill', kind: enemy.kind, x: enemy.x, y: enemy.y })
}

function hurtAround(state: FortressState, at: Point, radius: number, amount: number, events: FortressEvent[], armour?: number) {
  // An armour left undefined lets hurt() fall back to that of the enemy, while 0 means that it is
  // ignored.
  for (const enemy of state.enemies) if (between(enemy, at) <= radius) hurt(state, enemy, amount, events, armour)
}

// ── what whoever plays does; each answers why it was refused ──
export const isSkillReady = ({ cooldowns }: FortressState, id: SkillId) => Math.round(cooldowns[id] * 10) <= 0

export function castSkill(state: FortressState, id: SkillId, target?: Point): { refused?: string; events: FortressEvent[] } {
  const events: FortressEvent[] = []
  const skill = SKILLS.find((one) => one.id === id)
  // The first reason that applies is given, and a refused cast leaves the state as it was. For an
  // aimed skill, both coordinates must be finite numbers; whether they lie on the board is not
  // asked.
  const refused = state.over
    ? 'over'
    : !skill
      ? 'unknown'
      : !isSkillReady(state, id)
        ? 'cooldown'
        : 'isAimed' in skill && !(Number.isFinite(target?.x) && Number.isFinite(target?.y)) && 'need_target'
  if (refused) return { refused, events }
  state.cooldowns[id] = skill!.cooldown
  state.skillsUsed++
  if (id === 'quake') {
    // Keeps the longer of the two stuns, so they do not add up.
    for (const enemy of state.enemies) enemy.stunLeft = Math.max(enemy.stunLeft, QUAKE.stun)
    events.push({ type: 'quake' })
    // An endless radius reaches everybody. The killed stay in the list until the next step buries
    // them.
    hurtAround(state, BOARD.middle, Infinity, QUAKE.damage, events, 0)
  } else if (id === 'egg_rain') {
    events.push({ type: 'egg_rain', x: target!.x, y: target!.y, radius: EGG_RAIN.radius })
    hurtAround(state, target!, EGG_RAIN.radius, EGG_RAIN.damage, events, 0)
  } else {
    state.shieldLeft = Math.max(state.shieldLeft, AEGIS.seconds)
    // Never above the hp of the level: with 20 at most, 5 becomes 17, and 15 becomes 20.
    state.hp = Math.min(state.level.hp, state.hp + AEGIS.heal)
    events.push({ type: 'aegis' })
  }
  return { events }
}

export const isOnBoard = ({ x, y }: Point) => x >= 0 && y >= 0 && x < BOARD.columns && y < BOARD.rows
export const isOnPath = ({ path }: FortressState, at: Point) => path.some(({ x, y }) => x === at.x && y === at.y)
/**
 * Compares exactly, so the place must be a whole cell. placeTower() rounds down first; other
 * callers have to do so themselves.
 */
export const towerAt = ({ towers }: FortressState, at: Point) => towers.find(({ x, y }) => x === at.x && y === at.y)

/**
 * Answers undefined when the tower stands, otherwise the reason. Coins are taken only after the
 * last check, so a refusal costs nothing.
 */
export function placeTower(state: FortressState, at: Point, type: string): string | undefined {
  const kind = towerKind(type)
  const cell = { x: Math.floor(at.x), y: Math.floor(at.y) }
  if (state.over) return 'over'
  if (!kind) return 'unknown'
  if (!isOnBoard(cell)) return 'bounds'
  if (isOnPath(state, cell)) return 'path'
  if (towerAt(state, cell)) return 'occupied'
  if (state.coins < kind.cost) return 'coins'
  state.coins -= kind.cost
  state.towers.push({ id: state.nextId++, type: kind.id, ...cell, level: 1, cooldown: 0, invested: kind.cost, kills: 0 })
}

export function upgradeTower(state: FortressState, id: number): string | undefined {
  const tower = state.towers.find((one) => one.id === id)
  if (state.over) return 'over'
  if (!tower) return 'missing'
  if (tower.level >= TOP_TOWER_LEVEL) return 'max'
  // Worked out before the level goes up, because the price belongs to the level that is left.
  const cost = upgradeCost(tower)
  if (state.coins < cost) return 'coins'
  state.coins -= cost
  tower.level++
  tower.invested += cost
}

export function sellTower(state: FortressState, id: number): string | undefined {
  const tower = state.towers.find((one) => one.id === id)
  if (state.over) return 'over'
  if (!tower) return 'missing'
  // Only into coins: were it counted as earned too, building and selling in turn would raise that
  // figure.
  state.coins += refundFor(tower.invested)
  state.towers = state.towers.filter((one) => one !== tower)
}

// ── what it is worth ──
/** From the first one on, without a gap: all have come, and none of them is left. */
export function wavesCleared({ waves, wave, queue, enemies }: FortressState): number {
  // Finds the first wave that is yet to start, still has enemies to send or has one on the board.
  // Its index is the number of waves before it, so one straggler of wave 1 keeps the answer at 0,
  // however many later waves are gone.
  const open = waves.findIndex((_, i) => i + 1 > wave || (i + 1 === wave && queue.length) || enemies.some((enemy) => enemy.wave === i + 1))
  return open < 0 ? waves.length : open
}

export function fortressFigures(state: FortressState) {
  const { level, kills, leaks, hp, towers, coinsEarned, skillsUsed, killScore, elapsed, seed } = state
  const cleared = wavesCleared(state)
  // Leaks are not among these events, so they do not raise the cap on the score.
  const events = kills + cleared + skillsUsed
  // Ten strays killed in level 1, one wave cleared and 20 hp left make 60 + 10 + 60 = 130, far
  // below the cap of 200 × 11.
  return {
    score: Math.min(Math.round(killScore * level.scoreTimes) + 10 * cleared + 3 * hp, MOST_PER_EVENT * events),
    duration_seconds: Math.max(1, Math.floor(elapsed)),
    event_count: events,
    level_id: level.level,
    difficulty: level.id,
    path_id: level.path,
    waves_total: level.waves,
    waves_cleared: cleared,
    kills,
    leaks,
    fortress_hp: hp,
    fortress_max_hp: level.hp,
    towers_built: towers.length,
    coins_earned: coinsEarned,
    skills_used: skillsUsed,
    boss_waves: level.bossWave ? 1 : 0,
    seed,
  }
}
