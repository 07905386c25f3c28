import { expect, it } from 'vitest'
import { SURVIVAL_DIFFICULTIES } from './levels'
import { createSurvivalState, setSurvivalTarget, spawnSurvivalEnemy, stepSurvival, type Survival } from './rules'

const STEP = 1 / 60
/** An arena to which nobody comes by themselves. */
const empty = (change: Partial<Survival> = {}): Survival =>
  Object.assign(createSurvivalState('easy', 5), { nextSpawnAt: 999, nextRingAt: 999, nextUpgradeAt: 999, ...change })
const play = (round: Survival, seconds: number) =>
  Array.from({ length: Math.round(seconds / STEP) }, () => stepSurvival(round, STEP)).flat()
const add = (round: Survival, ...enemies: Parameters<typeof spawnSurvivalEnemy>[1][]) =>
  enemies.forEach((one) => {
    spawnSurvivalEnemy(round, one)
    Object.assign(round.enemies.at(-1)!, { speed: 0, phase: 0, fireCooldown: 99 })
  })

it.each(SURVIVAL_DIFFICULTIES)('nobody who lays the phone down lasts to the end of $id', ({ id }) => {
  for (let seed = 1; seed <= 12; seed++) {
    const round = createSurvivalState(id, seed)
    while (round.status === 'playing') stepSurvival(round, STEP)
    expect([round.reason, round.health]).toEqual(['destroyed', 0])
  }
})

it('is won by whoever lasts', () => {
  const round = empty({ elapsed: 59.99 })
  expect(play(round, STEP)).toEqual([{ type: 'finish' }])
  expect(round).toMatchObject({ status: 'won', reason: 'survived', elapsed: 60 })
})

it('forms a ring as soon as there is room, and turns every second one by half a gap', () => {
  const round = empty({ nextRingAt: 0 })
  for (let i = 0; i < 16; i++) spawnSurvivalEnemy(round)
  stepSurvival(round, 0)
  expect([round.enemies.length, round.ringNumber]).toEqual([16, 0])
  round.enemies.length = 12
  stepSurvival(round, 0)
  expect([round.enemies.length, round.ringNumber]).toEqual([16, 1])
  const first = (ringNumber: number) => {
    const next = empty({ nextRingAt: 0, ringNumber })
    stepSurvival(next, 0)
    return next.enemies[0]!
  }
  expect([first(0), first(1)].map(({ x, y }) => [Math.round(x), Math.round(y)])).toEqual([
    [322, 279],
    [303, 397],
  ])
})

it('shoots through as many as it may, never twice through the same', () => {
  const round = empty()
  add(round, { type: 'brute', x: 180, y: 440 }, { type: 'brute', x: 180, y: 380 }, { type: 'brute', x: 180, y: 320 })
  Object.assign(round.weapon, { pierce: 1, interval: 99 })
  play(round, 1)
  expect(round.enemies.map(({ health }) => health)).toEqual([5, 5, 6])
  expect([round.shots, round.hits]).toEqual([1, 2])
})

it('doubles the points of a long streak, and gives none for whoever rams the duck', () => {
  const round = empty({ combo: 40, comboTimer: 1 })
  add(round, { type: 'scout', x: 180, y: 440 })
  expect(play(round, 0.5).find((event) => event.type === 'destroy')?.points).toBe(40)
  play(round, 1.8)
  expect([round.combo, round.bestCombo]).toEqual([0, 41])
  add(round, { type: 'brute', x: 180, y: 440 })
  round.enemies[0]!.y = 550
  expect(play(round, STEP).map(({ type }) => type)).toContain('damage')
  expect([round.health, round.enemies.length, round.kills]).toEqual([2, 0, 1])
})

it('repairs a duck with one life before anything else, and gives one more when all is at its best', () => {
  const hurt = empty({ nextUpgradeAt: 0, health: 1 })
  expect(stepSurvival(hurt, 0)).toContainEqual({ type: 'upgrade', key: 'repair' })
  const best = empty({ nextUpgradeAt: 0 })
  Object.assign(best.weapon, { interval: 0.18, projectileCount: 5, damage: 5, pierce: 3 })
  expect(stepSurvival(best, 0)).toContainEqual({ type: 'upgrade', key: 'guard_plate' })
  expect([best.health, best.maxHealth]).toEqual([4, 4])
})

it('keeps the duck within the arena', () => {
  const round = empty()
  setSurvivalTarget(round, -50)
  play(round, 1)
  expect(round.player.x).toBe(31)
})
