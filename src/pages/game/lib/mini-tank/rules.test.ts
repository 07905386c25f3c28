/*
 * Plays rounds of tanks without a screen and checks their events, scores and places. Most cases
 * start from a field without walls whose robots are held still, put tanks, walls and shells
 * exactly where a rule applies, and then run stepTankRound at 60 steps a second. Others let the
 * robots act on the real layouts, so they depend on speeds, walls and seeds together. Rounds start
 * from fixed seeds, which makes a failure repeatable.
 */
import { expect, it } from 'vitest'
import { buildTankWalls, createTankRound, isFreeOfTanks, touchesWall, type Shell, type TankRound, type Wall } from './field'
import { OWN_PLACES, ROBOT_PLACES, TANK_DIFFICULTIES, TANK_LAYOUTS, TANK_WORLD, tankDifficulty } from './levels'
import { buildTankResult } from './result'
import { fireShell, hasLineOfFire, moveTank, scanRobots, stepTankRound, type TankInput } from './rules'

const STEP = 1 / 60
const REST: TankInput = { shoot: false }
/** An open field. Its robots neither think nor fire, and can be hit once. */
function bare(difficulty = 'medium', change: Partial<TankRound> = {}): TankRound {
  // The change is applied last, so it can replace even the empty walls, or the robots that
  // createTankRound has already sent.
  const round = Object.assign(createTankRound(difficulty, 1), { walls: [], ...change })
  // A new duck is invulnerable for 1.2 seconds, in which shells would vanish on it without taking
  // a life.
  round.player.invulnerable = 0
  // Holds only the robots of the first level; those that clearLevel sends later think and fire as
  // usual.
  for (const robot of round.enemies) Object.assign(robot, { thinkTimer: 999, cooldown: 999, hp: 1 })
  return round
}
/**
 * Joins the events of all steps: 0.5 seconds are 30 steps. The round itself keeps only those of
 * the last one.
 */
const play = (round: TankRound, seconds: number, input = REST) =>
  Array.from({ length: Math.round(seconds / STEP) }, () => stepTankRound(round, input, STEP)).flat()
const wall = (type: Wall['type'], x: number, y: number): Wall => ({
  type,
  x,
  y,
  width: 22,
  height: 22,
  hitFlash: 0,
  active: true,
  hp: type === 'steel' ? Infinity : 2,
  maxHp: 2,
})
/**
 * Without speed it stays where it is put, so one laid on a tank hits it in the next step.
 */
const shellAt = ({ x, y }: { x: number; y: number }): Shell => ({
  owner: 'enemy',
  x,
  y,
  vx: 0,
  vy: 0,
  bouncesLeft: 1,
  life: 5,
  active: true,
})
/** Beats every robot of the level at once. */
const clear = (round: TankRound) => {
  for (const robot of round.enemies) {
    if (!robot.active) continue
    round.bullets.push({ ...shellAt(robot), owner: 'player' })
    robot.hp = 1
  }
  return play(round, STEP)
}

it('chooses the walls by the seed alone, and leaves a way to every place', () => {
  const config = tankDifficulty('easy')
  expect(buildTankWalls(config, 9)).toEqual(buildTankWalls(config, 9))
  // Seeds 5 and 1 both choose layout 1, but only seed 1 mirrors it: floor(1 / 4) is even, floor(5
  // / 4) is odd. The first wall stands at 44 or at 330 - 44 - 22 = 264.
  expect(buildTankWalls(config, 5)[0]!.x).toBe(TANK_WORLD.width - buildTankWalls(config, 1)[0]!.x - 22)
  for (const [i, layout] of TANK_LAYOUTS.entries()) {
    const walls = layout.map((plan) => ({ ...plan, hp: 1, maxHp: 1, hitFlash: 0, active: true }))
    // A flood fill with the middle of a tank, from the duck's first place. A point counts as open
    // under the limits of moveTank: 13.5 from walls, and 19 (padding 6 and radius 13) from the
    // edge of the field.
    const open = [OWN_PLACES[0]!]
    const seen = new Set<string>()
    // In steps of four over the whole field, around bricks too.
    for (let at = open.pop(); at; at = open.pop()) {
      const { x, y } = at
      const isOut = x < 19 || x > TANK_WORLD.width - 19 || y < 19 || y > TANK_WORLD.height - 19
      if (isOut || seen.has(`${x} ${y}`) || walls.some((one) => touchesWall(at!, 13.5, one))) continue
      seen.add(`${x} ${y}`)
      open.push({ x: x + 4, y }, { x: x - 4, y }, { x, y: y + 4 }, { x, y: y - 4 })
    }
    const reached = [...seen].map((place) => place.split(' ').map(Number) as [number, number])
    // The grid of four need not meet a place exactly, so a reached point less than 4 away will do.
    for (const place of [...ROBOT_PLACES, ...OWN_PLACES])
      expect([i, place, reached.some(([x, y]) => Math.hypot(x - place.x, y - place.y) < 4)]).toEqual([i, place, true])
  }
})

it('throws shells back from steel, even right before it, and breaks bricks', () => {
  const round = bare('medium', { enemies: [] })
  const { player } = round
  // The steel ends at y 320, one unit above the tank. The muzzle at 314.6 would lie within it, so
  // the shell starts at 321.
  round.walls = [wall('steel', player.x - 11, player.y - 36)]
  expect(fireShell(round, player)).toBe(true)
  expect(fireShell(round, player)).toBe(false)
  const events = play(round, 0.1)
  expect(events.map(({ type }) => type)).toContain('bounce')
  expect(round.bullets[0]!.vy).toBeGreaterThan(0)

  // Two hits break this brick, and a cooldown of 0.36 leaves time for both within 1.2 seconds.
  round.walls = [wall('brick', player.x - 11, player.y - 60)]
  round.bullets = []
  expect(
    play(round, 1.2, { shoot: true, direction: 'up' })
      .filter(({ type }) => type.startsWith('wall'))
      .map(({ type }) => type),
  ).toEqual(['wall_hit', 'wall_destroyed'])
})

it('lets tanks that lie too close part, and puts new ones where nobody stands', () => {
  const round = bare()
  const [robot] = round.enemies
  Object.assign(robot!, { x: round.player.x + 10, y: round.player.y })
  // To the right the gap shrinks from 10 to 8, which is refused; to the left it grows to 12, which
  // is allowed though still below 27.
  expect([moveTank(round, round.player, 'right', 2), moveTank(round, round.player, 'left', 2)]).toEqual([false, true])

  // With a robot on the first place the duck must return at the second. The far shell touches
  // nobody, but goes with the lost life.
  Object.assign(robot!, OWN_PLACES[0])
  Object.assign(round.player, { x: 100, y: 200 })
  round.bullets = [shellAt(round.player), shellAt({ x: 20, y: 200 })]
  expect(play(round, STEP)).toMatchObject([{ type: 'player_hit', lives: 2 }])
  expect([isFreeOfTanks(round, round.player), round.player.x, round.bullets]).toEqual([true, OWN_PLACES[1]!.x, []])

  // Three robot places are now within 70 of the duck, one of them at exactly 70. The other six are
  // enough for the four robots.
  Object.assign(round.player, ROBOT_PLACES[0])
  clear(round)
  expect(round.enemies).toHaveLength(4)
  expect(isFreeOfTanks(round, round.player)).toBe(true)
})

it('pays for streaks and levels, and holds the shells of new robots for a moment', () => {
  const round = bare('easy')
  expect(clear(round).map((event) => ('points' in event ? event.points : event.type))).toEqual([150, 183, 'level_clear'])
  expect([round.score, round.level, round.enemyBulletGrace]).toEqual([150 + 183 + 520, 2, 0.9])
  // Half a second is less than the 0.9 of grace, so this shell must not move in spite of its
  // speed.
  round.bullets = [{ ...shellAt({ x: 165, y: 180 }), vy: 100 }]
  play(round, 0.5)
  expect(round.bullets[0]!.y).toBe(180)
  clear(round)
  expect(clear(round).at(-1)).toEqual({ type: 'won' })
  // The streak runs on across levels: 282 is paid to the last robot of level 2 and to all four of
  // level 3. Levels 2 and 3 bring 260 times their number, 520 and 780.
  expect([round.score, buildTankResult(round).stars]).toEqual([150 + 183 + 216 + 249 + 5 * 282 + 520 + 780, 3])
})

it('ends with the last life, or with the time, which counts the levels that were cleared', () => {
  const round = bare('easy', { lives: 1 })
  round.bullets = [shellAt(round.player)]
  expect(play(round, STEP).map(({ type }) => type)).toEqual(['player_hit', 'lost'])
  expect([round.reason, play(round, 1)]).toEqual(['destroyed', []])

  // 0.01 is shorter than one step, so the time is used up within it.
  const slow = bare('easy', { timeLeft: 0.01, score: 1000, lives: 2, levelsCleared: 1, bestCombo: 3, hitsTaken: 1 })
  play(slow, STEP)
  expect([slow.reason, buildTankResult(slow).score]).toEqual(['timeout', 1572])
})

it('sees robots that are level with it and behind no wall, and finds the nearest one', () => {
  const round = bare()
  const [near] = round.enemies
  Object.assign(near!, { x: round.player.x, y: round.player.y - 100 })
  expect(scanRobots(round)).toMatchObject({ robot: near, direction: 'up', isInLine: true })
  round.walls = [wall('brick', round.player.x - 11, round.player.y - 60)]
  expect(hasLineOfFire(round, near!)).toBe(false)
})

it('lets go of a duck that it holds against a wall, where neither can hit the other', () => {
  const round = bare('easy', { walls: [wall('steel', 204, 122)] })
  const [robot, ...others] = round.enemies
  for (const other of others) other.active = false
  // The duck barely fits: the corner of the steel is 13.65 away where 13.5 is needed, the robot
  // 27.08 where 27 is needed. One unit up would leave 26.48 to the robot.
  Object.assign(round.player, { x: 201.4, y: 108.6 })
  Object.assign(robot!, { x: 180, y: 92, thinkTimer: 0 })
  expect(moveTank(round, round.player, 'up', 1)).toBe(false)
  // The two are 16.6 apart on the shorter axis, more than tankRadius, so the robot does not stop
  // to aim but drives on and opens the way.
  play(round, 3)
  expect(moveTank(round, round.player, 'up', 1)).toBe(true)
})

it('leads each robot around the walls to the duck', () => {
  // Collects the failures, so that one run names each seed and place where a robot got stuck.
  const late: object[] = []
  for (let seed = 1; seed <= 8; seed++)
    for (const place of ROBOT_PLACES) {
      const round = createTankRound('easy', seed)
      const robot = Object.assign(round.enemies[0]!, place)
      // Enough lives that its shells do not end the round before it arrives.
      Object.assign(round, { enemies: [robot], lives: 99 })
      const isFar = () => Math.hypot(robot.x - round.player.x, robot.y - round.player.y) > 60
      while (round.elapsed < 40 && isFar()) play(round, 0.5)
      if (isFar()) late.push({ seed, place, robot })
    }
  expect(late).toEqual([])
})

it.each(TANK_DIFFICULTIES)('is not won on $id by a phone that was laid down, nor played differently twice', ({ id }) => {
  const run = () => {
    const round = createTankRound(id, 3)
    // Ends at the latest when the time is used up.
    while (round.status === 'playing') stepTankRound(round, REST, STEP)
    return round
  }
  const round = run()
  expect(round.status).toBe('lost')
  // Compares the whole state, including that of chance.
  expect(run()).toEqual(round)
})
