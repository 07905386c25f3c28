/*
 * Plays the mech's rules without a screen, in steps of a sixtieth of a second, and checks events,
 * scores and endings. Most tests take an emptied round from `bare`, put in just what they need and
 * let `play` run it, which gathers the events of all its steps. The round is changed in place, so
 * within a test each step builds on what the last one left. The expected numbers follow from the
 * tables in levels.ts and change with them.
 */
import { expect, it } from 'vitest'
import { createMechRound, type MechRound } from './course'
import { MECH_DIFFICULTIES, MECH_ENEMIES, type MechEnemyKind } from './levels'
import { buildMechResult, pickMechHint } from './result'
import { stepMechRound } from './rules'

const STEP = 1 / 60
const REST = { moveY: 0, fire: false }
const FIRE = { moveY: 0, fire: true }

/** A run on an empty course, with nothing that protects the mech. */
function bare(difficulty = 'medium', change: Partial<MechRound> = {}): MechRound {
  // `change` is laid on last, so a test can bring back any list that is emptied here.
  const round = createMechRound(difficulty, 1)
  round.player.invulnerable = 0
  return Object.assign(round, { enemies: [], obstacles: [], pickups: [], ...change })
}
/**
 * Each step starts a new list of events, so they have to be gathered on the way: 0.4 seconds are
 * 24 lists made into one.
 */
const play = (round: MechRound, seconds: number, input = REST) =>
  Array.from({ length: Math.round(seconds / STEP) }, () => stepMechRound(round, input, STEP)).flat()
/** Right before the gun, with one hit left. */
const enemy = (round: MechRound, type: MechEnemyKind) => ({
  ...createMechRound('medium', 1).enemies[0]!,
  type,
  radius: MECH_ENEMIES[type].radius,
  x: round.player.x + 70,
  y: round.player.y,
  baseY: round.player.y,
  hp: 1,
  cooldown: 9,
})

it('lays the same zone for a seed, and plays it the same way', () => {
  const run = () => {
    const round = createMechRound('hard', 77)
    play(round, 12, FIRE)
    // The text leaves out functions such as `random`, and compares all the numbers at once.
    return JSON.stringify(round)
  }
  expect(run()).toBe(run())
  expect(createMechRound('hard', 78).enemies).not.toEqual(createMechRound('hard', 77).enemies)
})

it.each(MECH_DIFFICULTIES)('nobody who lays the phone down wins on $id', ({ id }) => {
  for (let seed = 1; seed <= 12; seed++) {
    const round = createMechRound(id, seed)
    // Ends in any case, as the clock runs down to a timeout. The test asks that the lives are gone
    // before that.
    while (round.status === 'playing') stepMechRound(round, REST, STEP)
    expect(round.reason).toBe('destroyed')
  }
})

it('pays more for each enemy of a streak, up to the sixth', () => {
  const round = bare()
  const earned = (['crawler', 'crawler', 'crawler', 'drone', 'drone', 'gunner', 'gunner'] as const).map((type) => {
    round.enemies = [enemy(round, type)]
    return play(round, 0.4, FIRE).find((event) => event.type === 'enemy_destroyed')?.points
  })
  // On medium the multiplier is 1. A crawler gives 120 + 24 = 144, and each further kill 22 more,
  // so the fourth, a drone, gives 120 + 35 + 66 = 221. From the sixth on the extra stays at 110.
  expect(earned).toEqual([144, 166, 188, 221, 243, 285, 285])
  // More than 110 behind the left edge an enemy has escaped, which ends the streak but keeps the
  // best one.
  round.enemies = [{ ...enemy(round, 'crawler'), x: round.distance - 120 }]
  play(round, STEP)
  expect([round.combo, round.bestCombo]).toEqual([0, 7])
})

it('reloads an empty gun, which neither shoots nor fills by itself meanwhile', () => {
  const round = bare('easy', { ammo: 0.4 })
  // Less than a whole round still makes a shot, and that empties the gun.
  expect(play(round, STEP, FIRE).map(({ type }) => type)).toEqual(['reload_start', 'shot'])
  // Reloading takes 0.85 seconds on easy: 0.8 pass in silence, and the next 0.1 bring the end of
  // it.
  expect(play(round, 0.8, FIRE)).toEqual([])
  expect(round.ammo).toBe(0)
  expect(play(round, 0.1)[0]).toEqual({ type: 'reloaded' })
  expect(round.ammo).toBe(30)
  round.ammo = 10
  play(round, 1)
  expect(round.ammo).toBeCloseTo(13.4)
})

it('loses a life to whatever it meets, and then nothing can hurt it for a moment', () => {
  const round = bare()
  round.enemies = [
    { ...enemy(round, 'gunner'), x: round.player.x },
    { ...enemy(round, 'drone'), x: round.player.x + 5 },
  ]
  play(round, STEP)
  // The first hit protects the mech at once, so the drone stays. What it runs into counts as no
  // kill.
  expect([round.lives, round.enemiesDestroyed, round.enemies.filter(({ active }) => active).length]).toEqual([2, 0, 1])
  play(round, 1)
  expect(round.lives).toBe(2)
  Object.assign(round, { lives: 1 }).player.invulnerable = 0
  round.enemies = [{ ...enemy(round, 'drone'), x: round.player.x }]
  expect(play(round, STEP).at(-1)).toEqual({ type: 'lost' })
  // A round that is over plays no further and gives no events.
  expect([round.reason, play(round, 1)]).toEqual(['destroyed', []])
})

it('takes two modules for a better weapon, and points at the best one', () => {
  const round = bare()
  const take = () => {
    round.pickups = [{ id: 'pickup-1', x: round.player.x, y: round.player.y, radius: 16, phase: 0, active: true }]
    return play(round, STEP)[0]
  }
  expect([take(), take()]).toEqual([
    { type: 'pickup', charge: 1 },
    { type: 'weapon_upgrade', weaponLevel: 2 },
  ])
  Object.assign(round, { weaponLevel: 4, score: 0 })
  expect(take()).toEqual({ type: 'weapon_full', points: 260 })
  // 260 for a module that the gun no longer needs, and the 40 that any module gives.
  expect(round.score).toBe(300)
})

it('stops before the end of the last zone for the boss, whose end wins', () => {
  // The boss waits at 820 - 150 = 670. One step of 88 / 60 leads past that, and the round is set
  // back to it.
  const round = bare('easy', { level: 3, levelDistance: 820, distance: 669 })
  expect(play(round, 2 * STEP)).toContainEqual({ type: 'boss_spawn' })
  expect([round.distance, pickMechHint(round)?.type]).toEqual([670, 'boss'])
  round.player.invulnerable = 99
  round.boss!.hp = 2
  play(round, 2, FIRE)
  // One bullet of damage 2 is enough, and 1800 * 0.9 = 1620.
  expect(round).toMatchObject({ status: 'won', reason: 'boss_defeated', levelsCleared: 3, score: 1620 })
})

it('adds what was saved to a win, and nothing for one to a run that ran out of time', () => {
  const won = bare('medium', {
    status: 'won',
    score: 5000,
    lives: 2,
    levelsCleared: 3,
    timeLeft: 60.4,
    bestCombo: 4,
    obstaclesDestroyed: 3,
    hitsTaken: 1,
  })
  expect(buildMechResult(won)).toMatchObject({ score: 5000 + 340 + 133 + 780 + 144 + 54 + 520 - 32, stars: 3, time_left: 60 })
  expect(buildMechResult({ ...won, score: 22_000 }).score).toBe(22_500)
  // 1159 points lie below the first mark of 3000, yet a win keeps its one star.
  expect(buildMechResult({ ...won, score: 0, levelsCleared: 0 }).stars).toBe(1)
  const late = bare('medium', { timeLeft: STEP / 2 })
  play(late, STEP)
  expect([late.reason, buildMechResult(late).stars]).toEqual(['timeout', 0])
})
