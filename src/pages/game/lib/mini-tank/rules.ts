/**
 * Tanks drive in four directions and shoot. Steel and the edge of the field throw a shell back, bricks break under fire. Robots go
 * for the duck's tank; with the last one of the last level the round is won.
 */
import { clamp } from '@/utils/clamp'
import type { Way } from '@/composables/useSwipe'
import { drawRandom, shuffleList } from '@/game-kit/rules/random'
import {
  isFreeOfTanks,
  sendRobots,
  touchesWall,
  type Place,
  type Robot,
  type Shell,
  type Tank,
  type TankEvent,
  type TankRound,
  type Wall,
} from './field'
import { OWN_PLACES, OWN_SPEED, TANK_WORLD } from './levels'

/**
 * Without a direction the tank stands still and keeps facing the way it did.
 */
export interface TankInput {
  direction?: Way
  shoot: boolean
}

const { width, height, padding, tankRadius, bulletRadius } = TANK_WORLD
/**
 * y grows downwards. Exactly one axis of each way is 0, by which chooseWay tells ways across from
 * ways up and down.
 */
export const AHEAD: Record<Way, Place> = { up: { x: 0, y: -1 }, right: { x: 1, y: 0 }, down: { x: 0, y: 1 }, left: { x: -1, y: 0 } }
const WAYS = Object.keys(AHEAD) as Way[]
const SHELL_SECONDS = 5.5
/** About as long, a robot goes around a wall. */
const DETOUR_SECONDS = 1.5
/** A shell that was thrown back lies so far from what it met. */
const OFF_WALL = 0.05

/**
 * Stops at exactly 0, so that a plain truth test tells whether a timer, or the hp of a robot, has
 * run out.
 */
const fall = (timer: number, dt: number) => Math.max(0, timer - dt)
const far = (one: Place, other: Place) => Math.hypot(one.x - other.x, one.y - other.y)
const isPlaying = ({ status }: TankRound) => status === 'playing'

/**
 * Returns the points before the cap, so an event can name more than the score has risen by.
 */
function earn(round: TankRound, points: number): number {
  const earned = Math.round(points * round.config.scoreMultiplier)
  round.score = Math.min(round.config.scoreCap, round.score + earned)
  return earned
}

/**
 * The order matters: timers fall first, then the duck acts, then the robots, and shells fly last,
 * so one fired in this step already moves in it. Time is checked at the very end; a win or a lost
 * last life in the same step goes before the timeout.
 */
export function stepTankRound(round: TankRound, { direction, shoot }: TankInput, seconds: number): readonly TankEvent[] {
  // A new array rather than an emptied one, so lists returned by earlier steps stay as they were.
  round.events = []
  if (!isPlaying(round)) return round.events
  round.elapsed += seconds
  round.timeLeft = fall(round.timeLeft, seconds)
  round.enemyBulletGrace = fall(round.enemyBulletGrace, seconds)
  for (const wall of round.walls) wall.hitFlash = fall(wall.hitFlash, seconds)

  const { player } = round
  for (const timer of ['cooldown', 'invulnerable', 'hitFlash'] as const) player[timer] = fall(player[timer], seconds)
  if (direction) moveTank(round, player, direction, OWN_SPEED * seconds)
  if (shoot) fireShell(round, player)
  for (const robot of round.enemies) if (robot.active) think(round, robot, seconds)
  // Both tests are repeated for each shell, because one hit can put out other shells or end the
  // round.
  for (const shell of round.bullets) if (shell.active && isPlaying(round)) fly(round, shell, seconds)
  // Shells are only marked while the loop runs and taken out here, so no step removes items from
  // the list it walks through.
  round.bullets = round.bullets.filter(({ active }) => active)
  if (isPlaying(round) && !round.timeLeft) lose(round, 'timeout')
  return round.events
}

function lose(round: TankRound, reason: TankRound['reason']) {
  Object.assign(round, { status: 'lost', reason })
  round.events.push({ type: 'lost' })
}

// ── driving ──
/** A tank turns even when it cannot go there. */
export function moveTank(round: TankRound, tank: Tank, direction: Way, distance: number): boolean {
  // Set before any test, so a refused move still turns the tank; its place stays the same then.
  tank.direction = direction
  const to = { x: tank.x + AHEAD[direction].x * distance, y: tank.y + AHEAD[direction].y * distance }
  // 6 + 13 = 19, so the middle of a tank stays between 19 and 311 across, and 19 and 341 down.
  const edge = padding + tankRadius
  if (to.x < edge || to.x > width - edge || to.y < edge || to.y > height - edge) return false
  // Only the end of the move is tested, not the way there, so the distance must stay small against
  // the walls.
  if (round.walls.some((wall) => wall.active && touchesWall(to, tankRadius + 0.5, wall))) return false
  // Two that have come too close may always part.
  const isBlocked = [round.player, ...round.enemies].some(
    (other) => other !== tank && other.active && far(to, other) < 2 * tankRadius + 1 && far(to, other) <= far(tank, other),
  )
  if (isBlocked) return false
  Object.assign(tank, to)
  return true
}

/** From one to another, first along the longer way. */
function waysTo(from: Place, to: Place): [Way, Way] {
  // From (0, 0) to (30, -40) this gives up, then right. Equal distances put the way across first.
  const [dx, dy] = [to.x - from.x, to.y - from.y]
  const [across, along]: [Way, Way] = [dx >= 0 ? 'right' : 'left', dy >= 0 ? 'down' : 'up']
  return Math.abs(dx) >= Math.abs(dy) ? [across, along] : [along, across]
}

/** Towards the duck. Where that is blocked, it goes around for a while, or it would stand behind a wall for ever. */
function chooseWay(round: TankRound, robot: Robot): Way {
  const { player, elapsed, chance } = round
  // More than a test: a way that is free is also driven by 1 unit at once. find stops at the first
  // success, so one search moves the robot at most once.
  const isFree = (way: Way) => moveTank(round, robot, way, 1)
  // Tries the blocked way before the one around, so the robot turns back to its course as soon as
  // the wall ends.
  const around = robot.detour && elapsed < robot.detour.until && robot.detour.ways.find(isFree)
  if (around) return around
  const towards = waysTo(robot, player)
  // Right before the duck it stays, and aims. Where its shells would pass by it goes on, or the two could hold each other for ever.
  const aside = Math.min(Math.abs(player.x - robot.x), Math.abs(player.y - robot.y))
  // No way is tried here, so the robot turns to the duck and gets only the small move that think
  // makes.
  if (far(robot, player) < 3 * tankRadius && aside <= tankRadius && hasLineOfFire(round, robot)) return towards[0]
  // A way that ends beside the duck leads around nothing.
  const leadsOn = (way: Way) => Math.abs(AHEAD[way].x ? player.x - robot.x : player.y - robot.y) > tankRadius
  // With the duck 100 below and 5 to the right only down remains, as 5 is within tankRadius.
  const way = towards.filter(leadsOn).find(isFree)
  robot.detour = undefined
  if (way) return way
  const [blocked] = towards
  const isAside = (one: Way) => !AHEAD[one].x !== !AHEAD[blocked].x
  // The sort is stable, so the two ways at right angles to the blocked one come first, still in
  // random order between them, and the other two serve as a last resort.
  const ways = shuffleList(WAYS, () => drawRandom(chance)).sort((one, other) => Number(isAside(other)) - Number(isAside(one)))
  // Hemmed in on all sides, it keeps its direction.
  const free = ways.find(isFree) ?? robot.direction
  // Lasts 0.75 to 2.25 seconds for draws from 0 to 1, so robots at the same wall do not all turn
  // back at once.
  robot.detour = { ways: [blocked, free], until: elapsed + DETOUR_SECONDS * (0.5 + drawRandom(chance)) }
  return free
}

function think(round: TankRound, robot: Robot, dt: number) {
  const { config, chance } = round
  robot.cooldown = fall(robot.cooldown, dt)
  // Falls at double speed: the 0.18 set by a hit is over after 0.09 seconds.
  robot.hitFlash = fall(robot.hitFlash, 2 * dt)
  robot.thinkTimer -= dt
  if (robot.thinkTimer <= 0) {
    // Comes on top of the unit that chooseWay may already have driven. On easy, a step of 1/60
    // second adds 8 / 60 * 2.1 = 0.28.
    moveTank(round, robot, chooseWay(round, robot), config.enemySpeed * dt * 2.1)
    robot.thinkTimer = config.enemyThinkInterval * (0.78 + 0.48 * drawRandom(chance))
  }
  // Drawn again in each step once the cooldown is over, and not before. Without a line of fire the
  // robot thus shoots a few steps later on average, but still shoots.
  if (!robot.cooldown && drawRandom(chance) <= (hasLineOfFire(round, robot) ? 0.88 : 0.2)) fireShell(round, robot)
}

// ── shooting ──
/** No wall stands between the two, who are level with each other. */
export function hasLineOfFire({ player, walls }: TankRound, robot: Place): boolean {
  const [dx, dy] = [player.x - robot.x, player.y - robot.y]
  // Level means that the smaller offset is below 18.2: 10 across and 120 down will do, 30 and 40
  // will not.
  if (Math.min(Math.abs(dx), Math.abs(dy)) >= 1.4 * tankRadius) return false
  // Points on the line lie at most 8 apart: 100 units make 13 parts and 14 points, both ends
  // included. No wall in the layouts is thinner than 22, so none is crossed squarely without a
  // point in it.
  const parts = Math.max(2, Math.ceil(Math.hypot(dx, dy) / 8))
  const isClear = (_: unknown, part: number) => {
    const [x, y] = [robot.x + (dx * part) / parts, robot.y + (dy * part) / parts]
    return !walls.some((wall) => wall.active && x >= wall.x && x <= wall.x + wall.width && y >= wall.y && y <= wall.y + wall.height)
  }
  return Array.from({ length: parts + 1 }).every(isClear)
}

export function fireShell(round: TankRound, tank: Tank): boolean {
  const { config, player, events } = round
  // Callers need not check the cooldown themselves; stepTankRound calls this in each step while
  // the button is held.
  if (!isPlaying(round) || !tank.active || tank.cooldown > 0) return false
  // Decided by identity, so the duck must be passed as round.player itself, not as a copy.
  const owner = tank === player ? 'player' : 'enemy'
  tank.cooldown = owner === 'player' ? config.playerFireCooldown : config.enemyFireCooldown
  if (owner === 'player') round.shotsFired++
  const ahead = AHEAD[tank.direction]
  const at = (distance: number) => ({ x: tank.x + ahead.x * distance, y: tank.y + ahead.y * distance })
  // 13 + 3.4 + 3 = 19.4 from the middle, just clear of the tank's own hull.
  const muzzle = at(tankRadius + bulletRadius + 3)
  // Right before a wall it would begin within it, and come out behind.
  const isBlocked = round.walls.some((wall) => wall.active && touchesWall(muzzle, bulletRadius, wall))
  round.bullets.push({
    owner,
    ...(isBlocked ? at(tankRadius) : muzzle),
    vx: ahead.x * config.bulletSpeed,
    vy: ahead.y * config.bulletSpeed,
    bouncesLeft: config.bulletBounces,
    life: SHELL_SECONDS,
    active: true,
  })
  events.push({ type: 'shot', owner })
  return true
}

function fly(round: TankRound, shell: Shell, dt: number) {
  // A held shell does not age either, so it keeps its full flight for later.
  if (shell.owner === 'enemy' && round.enemyBulletGrace > 0) return
  shell.x += shell.vx * dt
  shell.y += shell.vy * dt
  shell.life -= dt
  if (shell.life <= 0) shell.active = false
  const wall = round.walls.find((one) => one.active && touchesWall(shell, bulletRadius, one))
  // Walls come before the edge and the edge before tanks. Each test asks again whether the shell
  // is active, so one spent on a brick cannot also hit a tank behind it.
  if (shell.active && wall) meetWall(round, shell, wall)
  if (shell.active) meetEdge(round, shell)
  if (shell.active) meetTanks(round, shell)
}

/** Steel throws it back, as often as it can be. */
function meetWall(round: TankRound, shell: Shell, wall: Wall) {
  // Taken before reflectShell changes the shell: the old speed shows whether it was really turned.
  const { x, y, vx, vy } = shell
  if (wall.type === 'steel') {
    reflectShell(shell, wall)
    // One that flies along a wall only keeps clear of it.
    if (vx !== shell.vx || vy !== shell.vy) throwBack(round, shell)
    return
  }
  shell.active = false
  wall.hp--
  wall.hitFlash = 0.14
  wall.active = wall.hp > 0
  round.events.push({ type: wall.active ? 'wall_hit' : 'wall_destroyed', at: wall.active ? { x, y } : middleOf(wall) })
}
const middleOf = ({ x, y, width: wide, height: high }: Wall) => ({ x: x + wide / 2, y: y + high / 2 })

/** Puts it beside the nearest face of the wall, and turns it away from there. */
export function reflectShell(shell: Shell, wall: Wall): void {
  const [right, bottom] = [wall.x + wall.width, wall.y + wall.height]
  // The offset from the nearest point of the wall; its longer axis tells which face was met. A
  // shell 3 to the right of the wall and level with it has dx 3 and dy 0, so it goes off to the
  // right.
  const dx = shell.x - clamp(shell.x, wall.x, right)
  const dy = shell.y - clamp(shell.y, wall.y, bottom)
  // 3.45 is just more than the 3.4 at which touchesWall reports contact, so the same bounce is not
  // counted again in the next step.
  const off = bulletRadius + OFF_WALL
  if (Math.abs(dx) > Math.abs(dy)) {
    shell.x = dx >= 0 ? right + off : wall.x - off
    // Sets the sign instead of flipping it, so a shell that already flies away keeps its course,
    // and meetWall charges no bounce.
    shell.vx = Math.abs(shell.vx) * (dx >= 0 ? 1 : -1)
  } else {
    shell.y = dy >= 0 ? bottom + off : wall.y - off
    shell.vy = Math.abs(shell.vy) * (dy >= 0 ? 1 : -1)
  }
}

/**
 * Shared by steel and edge, which draw on the same count. With none left the shell goes out
 * without a bounce event.
 */
function throwBack(round: TankRound, shell: Shell) {
  shell.bouncesLeft--
  shell.active = shell.bouncesLeft >= 0
  if (shell.active) round.events.push({ type: 'bounce', at: { x: shell.x, y: shell.y } })
}

function meetEdge(round: TankRound, shell: Shell) {
  // Its middle stays between 9.4 and 320.6 across, and 9.4 and 350.6 down.
  const [x, y] = [
    clamp(shell.x, padding + bulletRadius, width - padding - bulletRadius),
    clamp(shell.y, padding + bulletRadius, height - padding - bulletRadius),
  ]
  if (x === shell.x && y === shell.y) return
  if (x !== shell.x) shell.vx *= -1
  if (y !== shell.y) shell.vy *= -1
  Object.assign(shell, { x, y })
  // Called once even in a corner, where both speeds flip, so that costs a single bounce.
  throwBack(round, shell)
}

// ── hits ──
function meetTanks(round: TankRound, shell: Shell) {
  const { player, enemies } = round
  // Hull and shell meet at 13 + 3.4 = 16.4 between their middles.
  const isHit = (tank: Tank) => tank.active && far(tank, shell) <= tankRadius + bulletRadius
  if (shell.owner === 'enemy') {
    if (!isHit(player)) return
    shell.active = false
    // An invulnerable duck still uses up the shell, but loses nothing.
    if (!player.invulnerable) loseLife(round)
    return
  }
  // The first match takes the hit, so one shell never hurts two robots. Shells of robots do not
  // get here and pass through other robots.
  const robot = enemies.find(isHit)
  if (!robot) return
  shell.active = false
  hitRobot(round, robot)
}

function hitRobot(round: TankRound, robot: Robot) {
  const { config, events } = round
  robot.hp = fall(robot.hp, config.damagePerHit)
  robot.hitFlash = 0.18
  const at = { x: robot.x, y: robot.y }
  if (robot.hp) return void events.push({ type: 'enemy_hit', at })
  robot.active = false
  round.enemiesDestroyed++
  round.combo++
  round.bestCombo = Math.max(round.bestCombo, round.combo)
  // A streak pays 150, 183, 216, 249 and from the fifth robot on 282, before the multiplier.
  const points = earn(round, 150 * (1 + 0.22 * Math.min(4, round.combo - 1)))
  events.push({ type: 'enemy_destroyed', at, combo: round.combo, points })
  // Must follow active = false, or the robot just beaten would still count. clearLevel may replace
  // round.enemies, so the old list is of no use after it.
  if (!round.enemies.some(({ active }) => active)) clearLevel(round)
}

function clearLevel(round: TankRound) {
  round.levelsCleared++
  if (round.level === round.config.waveSizes.length) {
    Object.assign(round, { status: 'won', reason: 'cleared' })
    return void round.events.push({ type: 'won' })
  }
  // Raised before the next lines, which read it: the points are those of the new level, 520 for
  // reaching level 2, and sendRobots takes its wave size from it.
  round.level++
  earn(round, 260 * round.level)
  round.enemyBulletGrace = 0.9
  sendRobots(round)
  // Names the level that begins, not the one that was cleared.
  round.events.push({ type: 'level_clear', level: round.level })
}

function loseLife(round: TankRound) {
  const { player, events, bullets } = round
  round.lives--
  round.hitsTaken++
  // bestCombo stays, as it counts for the result.
  round.combo = 0
  events.push({ type: 'player_hit', at: { x: player.x, y: player.y }, lives: round.lives })
  if (!round.lives) {
    player.active = false
    return lose(round, 'destroyed')
  }
  // Robots may stand on several places, so the first free one is taken, or the very first if none
  // is.
  const place = OWN_PLACES.find((one) => isFreeOfTanks(round, one)) ?? OWN_PLACES[0]!
  Object.assign(player, { ...place, direction: 'up', invulnerable: 1.65, hitFlash: 0.25 })
  // Clears the field for the return, including shells that have not flown yet in this step. The
  // duck's own shells fly on.
  for (const shell of bullets) if (shell.owner === 'enemy') shell.active = false
}

// ── help ──
/** The nearest robot, where it lies, and whether it can be hit from here. */
export function scanRobots(round: TankRound): { robot: Robot; direction: Way; isInLine: boolean } | undefined {
  const { player, enemies } = round
  // filter makes a new array, so the sort leaves the order of round.enemies alone.
  const [robot] = enemies.filter(({ active }) => active).sort((one, other) => far(player, one) - far(player, other))
  if (!robot || !isPlaying(round)) return undefined
  const [dx, dy] = [Math.abs(robot.x - player.x), Math.abs(robot.y - player.y)]
  const ways = waysTo(player, robot)
  // At equal distances waysTo puts the way across first; here the second is taken, so a diagonal
  // reads as up or down.
  return { robot, direction: ways[dx === dy ? 1 : 0], isInLine: hasLineOfFire(round, robot) }
}
