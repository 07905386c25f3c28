/**
 * The mech runs by itself through three zones, and rises, sinks and shoots as it is told. At the end of the last one the course
 * stops, and a boss comes. Bullets, barriers and enemies cost lives; two modules make a better weapon.
 */
import { clamp } from '@/utils/clamp'
import { meetBox, meetCircle, type Circle } from '@/game-kit/rules/circles'
import {
  layoutMechLevel,
  type MechBoss,
  type MechBullet,
  type MechEnemy,
  type MechEvent,
  type MechObstacle,
  type MechRound,
} from './course'
import { MECH_CEILING, MECH_ENEMIES, MECH_WEAPON_LEVELS, MECH_WORLD, MODULES_A_LEVEL, TOP_WEAPON } from './levels'

export interface MechInput {
  /** -1 is up, 1 is down. */
  moveY: number
  /**
   * As long as it is held, ammo does not refill, not even between two shots.
   */
  fire: boolean
}

const { width, height, groundY, playerScreenX, playerRadius } = MECH_WORLD
/**
 * A longer step is cut, not made up for: after a stall of 0.2 seconds the run goes on by 0.05.
 */
const LONGEST_STEP = 0.05
/** Bullets are tested so often, or they would fly through what they hit. */
const BULLET_STEP = 1 / 120
const BOSS = { radius: 58, y: 218, bob: 58, speed: 24, stopsBefore: 150 }

/**
 * Stops at exactly 0, so that `!timer` can ask whether it is over. Lives, hits and ammo go down by
 * it too.
 */
const fall = (timer: number, dt: number) => Math.max(0, timer - dt)
const isAlive = ({ status, player }: MechRound) => status === 'playing' && player.active
/**
 * Made anew from where the mech is now. A hit moves the mech, so an old body must not be used
 * after `hurt`.
 */
const bodyOf = ({ player: { x, y } }: MechRound): Circle => ({ x, y, radius: playerRadius })

/** Gives what the difficulty makes of these points. */
function earn(round: MechRound, points: number): number {
  // Rounded for each reward, so 144 on hard is 164. What comes back is the full reward, even where
  // the cap keeps the score from rising by as much.
  const earned = Math.round(points * round.config.scoreMultiplier)
  round.score = Math.min(round.config.scoreCap, round.score + earned)
  return earned
}

/**
 * One step, which changes the round in place. The mech and the course move first, then the
 * enemies, then the bullets, and only then is it tested what touches whom, so all tests see the
 * places of this step. A win or a loss on the way skips the rest, so a boss beaten in the last
 * instant still counts before the clock does.
 */
export function stepMechRound(round: MechRound, input: MechInput, seconds: number): readonly MechEvent[] {
  // A new list and not an emptied one, so the list given out for the step before stays whole.
  // Whoever takes `events` from the round has to do so after this.
  round.events = []
  if (round.status !== 'playing') return round.events
  const dt = clamp(seconds, 0, LONGEST_STEP)
  round.elapsed += dt
  round.timeLeft = fall(round.timeLeft, dt)
  steer(round, input, dt)
  // While there is a boss the course stands still.
  if (!round.boss) round.distance = Math.min(round.levelDistance, round.distance + round.config.runSpeed * dt)
  // x counts along the course, not on the screen, and follows from the distance; whatever changes
  // the distance has to set it again.
  round.player.x = round.distance + playerScreenX
  round.player.runCycle += 7.2 * dt
  for (const enemy of round.enemies) if (enemy.active) moveEnemy(round, enemy, dt)
  for (const pickup of round.pickups) pickup.phase += 2.4 * dt
  for (const obstacle of round.obstacles) obstacle.hitFlash = fall(obstacle.hitFlash, dt)
  if (round.boss?.active) moveBoss(round, round.boss, dt)
  moveBullets(round, dt)
  if (isAlive(round)) touchThings(round)
  if (round.status === 'playing') goOn(round)
  return round.events
}

// ── the mech ──
function steer(round: MechRound, { moveY, fire }: MechInput, dt: number) {
  const { player, config, events } = round
  // Before the shooting, so a gun whose pause ends in this step fires in it.
  for (const timer of ['cooldown', 'invulnerable', 'hitFlash'] as const) player[timer] = fall(player[timer], dt)
  if (round.reloadTimer > 0) {
    round.reloadTimer = fall(round.reloadTimer, dt)
    if (!round.reloadTimer) {
      round.ammo = config.maxAmmo
      events.push({ type: 'reloaded' })
    }
  }
  // From 142 at the top to 452 - 16 - 2 = 434 at the bottom. A `moveY` between -1 and 1 goes
  // slower in proportion.
  player.y = clamp(player.y + clamp(moveY, -1, 1) * config.verticalSpeed * dt, MECH_CEILING, groundY - playerRadius - 2)
  if (fire) shoot(round)
  else if (!round.reloadTimer) round.ammo = Math.min(config.maxAmmo, round.ammo + config.ammoRegen * dt)
}

/**
 * Does nothing while the gun reloads or pauses. A shot costs one round however many bullets it
 * sends.
 */
function shoot(round: MechRound) {
  const { player, events } = round
  if (round.reloadTimer > 0 || player.cooldown > 0) return
  // Levels count from 1, the table from 0.
  const { cooldown, bullets, spread, bulletSpeed, damage } = MECH_WEAPON_LEVELS[round.weaponLevel - 1]!
  player.cooldown = cooldown
  round.ammo = fall(round.ammo, 1)
  round.shotsFired++
  for (let j = 0; j < bullets; j++) {
    // How far a bullet is from the middle of the fan: -0.5 and 0.5 for two, -1, 0 and 1 for three.
    // It sets both the height, 3 apart, and the angle, so at level 2 they fly at -0.025 and 0.025.
    const beside = j - (bullets - 1) / 2
    const [x, y] = [player.x + 24, player.y - 3 + 3 * beside]
    const radius = round.weaponLevel >= 4 ? 4.2 : 3.2
    launch(round, { owner: 'player', x, y, radius, damage, life: 1.7 }, beside * spread, bulletSpeed)
  }
  if (!round.ammo) {
    round.reloadTimer = round.config.reloadTime
    events.push({ type: 'reload_start' })
  }
  events.push({ type: 'shot' })
}

type Launched = Pick<MechBullet, 'owner' | 'x' | 'y' | 'radius' | 'damage' | 'life'>
/**
 * Angle 0 points right, along the run; as y grows downwards, a positive one points down.
 */
const launch = (round: MechRound, bullet: Launched, angle: number, speed: number) =>
  round.bullets.push({
    ...bullet,
    id: `bullet-${++round.bulletSequence}`,
    vx: Math.cos(angle) * speed,
    vy: Math.sin(angle) * speed,
    active: true,
  })

/** Unless the last hit still protects it. */
function hurt(round: MechRound): boolean {
  // Tells whether the hit counted. The callers go by that: what touches a protected mech stays as
  // it is, and a bullet flies on.
  const { player, config, events } = round
  if (player.invulnerable > 0) return false
  round.lives = fall(round.lives, config.contactDamage)
  round.hitsTaken++
  round.combo = 0
  events.push({ type: 'player_hit', lives: round.lives })
  player.hitFlash = round.lives ? 0.3 : 0.32
  if (!round.lives) {
    player.active = false
    lose(round, 'destroyed')
  } else {
    // Lifts the mech to 320, away from what hit it, and protects it for 2.8 seconds.
    Object.assign(player, { y: groundY - 132, invulnerable: 2.8 })
    // Only marked, not taken out, because `moveBullets` may be in the middle of this list. Its
    // filter clears them away.
    for (const bullet of round.bullets) if (bullet.owner === 'enemy') bullet.active = false
  }
  return true
}

function lose(round: MechRound, reason: 'destroyed' | 'timeout') {
  Object.assign(round, { status: 'lost', reason })
  round.events.push({ type: 'lost' })
}

// ── whoever it meets ──
const aim = ({ player }: MechRound, { x, y }: { x: number; y: number }) => Math.atan2(player.y - y, player.x - x)

/**
 * Moves an enemy, lets it go once it is far behind, and lets it shoot while it is in view.
 */
function moveEnemy(round: MechRound, enemy: MechEnemy, dt: number) {
  const { config, distance, random, events } = round
  enemy.cooldown = fall(enemy.cooldown, dt)
  enemy.hitFlash = fall(enemy.hitFlash, dt)
  enemy.x -= enemy.speed * dt
  // Set from `baseY` and not added up, so a drone stays within 28 of its height.
  if (enemy.type === 'drone') enemy.y = enemy.baseY + 28 * Math.sin(2.4 * round.elapsed + enemy.bobPhase)
  // The place on the screen. An enemy whose pause ends out of view keeps its shot until it is
  // between 36 and 456.
  const seenAt = enemy.x - distance
  if (seenAt < -110) {
    enemy.active = false
    round.combo = 0
    events.push({ type: 'enemy_escaped' })
  } else if (!enemy.cooldown && seenAt > 36 && seenAt < width - 24) {
    const { bulletRadius, bulletSpeed } = MECH_ENEMIES[enemy.type]
    const muzzle = { x: enemy.x - 0.55 * enemy.radius, y: enemy.y }
    launch(
      round,
      { owner: 'enemy', ...muzzle, radius: bulletRadius, damage: 1, life: 2.6 },
      aim(round, enemy),
      config.enemyBulletSpeed + bulletSpeed,
    )
    // Between 0.82 and 1.2 of the usual pause: 1.85 to 2.7 seconds on medium. The chance has to
    // come from the round's own `random`, or the same seed would no longer play the same way.
    enemy.cooldown = config.enemyFireCooldown * (0.82 + 0.38 * random())
    events.push({ type: 'enemy_shot', at: enemy })
  }
}

function moveBoss(round: MechRound, boss: MechBoss, dt: number) {
  const { config, distance, events } = round
  boss.hitFlash = fall(boss.hitFlash, dt)
  boss.cooldown = fall(boss.cooldown, dt)
  boss.phase += dt
  // Goes left until it stands at 235 on the screen, and not back to the right. From 315, at a
  // speed of 33, that takes about 2.4 seconds.
  boss.x = Math.max(Math.min(boss.x, distance + width - 245), boss.x - boss.speed * dt)
  boss.y = BOSS.y + BOSS.bob * Math.sin(1.35 * boss.phase)
  if (boss.cooldown) return
  // With 72 hits on easy that is below 32.4: five bullets instead of three, and a shorter pause.
  const enraged = boss.hp / boss.maxHp < 0.45
  const [count, angle] = [enraged ? 5 : 3, aim(round, boss)]
  for (let o = 0; o < count; o++) {
    // For five it runs from -2 to 2, so the fan opens 0.28 to each side of the line to the mech.
    const beside = o - (count - 1) / 2
    const from = { x: boss.x - 42, y: boss.y - 6 + 5 * beside }
    launch(round, { owner: 'enemy', ...from, radius: 4.8, damage: 1, life: 3 }, angle + 0.14 * beside, config.enemyBulletSpeed + 72)
  }
  boss.cooldown = config.enemyFireCooldown * (enraged ? 0.62 : 0.9)
  events.push({ type: 'boss_barrage', enraged })
}

// ── what hits whom ──
function moveBullets(round: MechRound, dt: number) {
  // A sixtieth makes two parts, in which the fastest bullet goes 540 / 120 = 4.5. The tiny amount
  // taken off keeps a rounding error from adding a part.
  const parts = clamp(Math.ceil(dt / BULLET_STEP - 1e-9), 1, 6)
  for (let part = 0; part < parts; part++)
    for (const bullet of round.bullets) {
      if (!bullet.active) continue
      bullet.x += (bullet.vx * dt) / parts
      bullet.y += (bullet.vy * dt) / parts
      bullet.life -= dt / parts
      const x = bullet.x - round.distance
      // Checked before any hit, so a bullet whose time is up strikes nothing. The margins let
      // bullets go a little beyond the screen.
      if (bullet.life <= 0 || x < -90 || x > width + 120 || bullet.y < -40 || bullet.y > height + 40) bullet.active = false
      else if (bullet.owner === 'player') strike(round, bullet)
      else if (isAlive(round) && meetCircle(bullet, bodyOf(round)) && hurt(round)) bullet.active = false
    }
  // Only after all parts, as the hits on the way merely mark bullets.
  round.bullets = round.bullets.filter(({ active }) => active)
}

/** The mech's own bullet hits one thing at most. */
function strike(round: MechRound, bullet: MechBullet) {
  const { boss, events } = round
  // Uses up the bullet, lights up the target and tells whether that was its end.
  const hit = <T extends MechEnemy | MechObstacle | MechBoss>(target: T, flash: number) => {
    bullet.active = false
    target.hp = fall(target.hp, bullet.damage)
    target.hitFlash = flash
    target.active = target.hp > 0
    return !target.active
  }
  // Boss, then enemies, then obstacles. The first that fits takes the bullet, in the order of the
  // list and not by which is nearest.
  if (boss?.active && meetCircle(bullet, boss)) {
    if (!hit(boss, 0.16)) return events.push({ type: 'boss_hit', at: boss })
    round.bossDefeated = true
    // `goOn` counts only the zones before the last, so the win fills in the rest.
    round.levelsCleared = round.config.levelDistances.length
    earn(round, 1800)
    Object.assign(round, { status: 'won', reason: 'boss_defeated' })
    return events.push({ type: 'boss_defeated', at: boss }, { type: 'won' })
  }
  const enemy = round.enemies.find((one) => one.active && meetCircle(bullet, one))
  if (enemy) {
    if (!hit(enemy, 0.18)) return events.push({ type: 'enemy_hit', at: enemy })
    round.enemiesDestroyed++
    // Raised before the points are worked out, so the first of a streak gets 0 extra and the sixth
    // and later ones 5 * 22.
    round.combo++
    round.bestCombo = Math.max(round.bestCombo, round.combo)
    const points = earn(round, 120 + MECH_ENEMIES[enemy.type].points + 22 * Math.min(5, round.combo - 1))
    return events.push({ type: 'enemy_destroyed', at: enemy, combo: round.combo, points })
  }
  const obstacle = round.obstacles.find((one) => one.active && meetBox(bullet, one))
  if (!obstacle) return
  if (!hit(obstacle, 0.2)) return events.push({ type: 'obstacle_hit', at: obstacle })
  round.obstaclesDestroyed++
  earn(round, 55)
  events.push({ type: 'obstacle_destroyed', at: obstacle })
}

function touchThings(round: MechRound) {
  // Modules come first and can be taken under protection too. Their radius is 4 wider here, so
  // they are easier to catch than they look.
  const body = bodyOf(round)
  for (const pickup of round.pickups)
    if (pickup.active && meetCircle({ ...pickup, radius: pickup.radius + 4 }, body)) {
      pickup.active = false
      takeModule(round)
      earn(round, 40)
    }

  const obstacle = round.obstacles.find((one) => one.active && meetBox(body, one))
  // Only a hit that counts removes the obstacle, and it earns nothing. A protected mech passes
  // through and leaves it standing.
  if (obstacle && hurt(round)) Object.assign(obstacle, { active: false, hp: 0 })
  if (!isAlive(round)) return
  // Asks for the body again, since the obstacle may just have moved the mech.
  const enemy = round.enemies.find((one) => one.active && meetCircle(one, bodyOf(round)))
  if (enemy && hurt(round)) Object.assign(enemy, { active: false, hp: 0 })
  if (isAlive(round) && round.boss?.active && meetCircle(round.boss, bodyOf(round))) hurt(round)
}

function takeModule(round: MechRound) {
  // With the best weapon a module turns into points and the charge stays as it is.
  if (round.weaponLevel === TOP_WEAPON) return round.events.push({ type: 'weapon_full', points: earn(round, 260) })
  round.weaponCharge++
  if (round.weaponCharge < MODULES_A_LEVEL) return round.events.push({ type: 'pickup', charge: round.weaponCharge })
  round.weaponCharge = 0
  round.weaponLevel++
  round.events.push({ type: 'weapon_upgrade', weaponLevel: round.weaponLevel })
}

// ── the end of a zone, and of the time ──
function goOn(round: MechRound) {
  const { config, level, levelDistance, events } = round
  const isLast = level === config.levelDistances.length
  // Time goes first: a zone finished in the very step in which the clock runs out is lost.
  if (!round.timeLeft) lose(round, 'timeout')
  else if (!isLast && round.distance >= levelDistance) {
    round.levelsCleared++
    // Before the level rises, so the first zone pays 320 and the second 640, times the multiplier.
    earn(round, 320 * level)
    round.level++
    round.ammo = config.maxAmmo
    round.reloadTimer = 0
    // Keeps a longer protection from a recent hit, and otherwise gives 1.3 seconds.
    round.player.invulnerable = Math.max(round.player.invulnerable, 1.3)
    layoutMechLevel(round)
    events.push({ type: 'level_clear', level: round.level })
  } else if (isLast && !round.boss && round.distance >= levelDistance - BOSS.stopsBefore) {
    // A step can lead a little too far, so the course is set back to the exact spot, and the
    // mech's x with it.
    round.distance = Math.max(0, levelDistance - BOSS.stopsBefore)
    round.player.x = round.distance + playerScreenX
    round.boss = {
      id: 'core-siege',
      x: round.distance + width - 165,
      y: BOSS.y,
      radius: BOSS.radius,
      speed: BOSS.speed + 3 * config.levelDistances.length,
      hp: config.bossHp,
      maxHp: config.bossHp,
      cooldown: 0.9,
      phase: 0,
      hitFlash: 0,
      active: true,
    }
    events.push({ type: 'boss_spawn' })
  }
}
