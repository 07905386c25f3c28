import { expect, it } from 'vitest'
import type { TowerId } from './levels'
import { buildTower, createDefence, startWave, stepDefence, type Defence } from './rules'

const pass = (state: Defence, seconds: number) => {
  const events = []
  for (let i = Math.round(seconds * 60); i > 0; i--) events.push(...stepDefence(state, 1 / 60))
  return events.map(({ type }) => type)
}

/** Builds these towers along the road as soon as there are coins, and starts each wave at once. */
function play(seed: number, kinds: TowerId[]): Defence {
  const state = createDefence(seed)
  const places = kinds.map((kind, i) => ({ kind, x: 50 + 100 * ((2 + (i >> 1)) % 7), y: i % 2 ? 370 : 130 }))
  while (state.won === undefined) {
    while (places[0] && !buildTower(state, places[0].kind, places[0])) places.shift()
    startWave(state)
    stepDefence(state, 1 / 60)
  }
  return state
}

it('is won by a row of towers, and lost with three or none', () => {
  const row = Array<TowerId>(14).fill('arrow')
  expect([play(1, row), play(1, row.slice(0, 3)), play(1, [])].map(({ won }) => won)).toEqual([true, false, false])
  expect(play(7, row)).toMatchObject({ wave: 10, lives: expect.any(Number) })
})

it('refuses towers that are too near or too dear', () => {
  const state = createDefence(1)
  expect(buildTower(state, 'arrow', { x: 100, y: 100 })).toBeUndefined()
  expect(buildTower(state, 'arrow', { x: 179.9, y: 100 })).toBe('near')
  expect(buildTower(state, 'arrow', { x: 180, y: 100 })).toBeUndefined()
  expect(buildTower(state, 'arrow', { x: 900, y: 900 })).toBeUndefined()
  expect(state.towers[2]).toMatchObject({ x: 700, y: 450 })
  expect([buildTower(state, 'magic', { x: 300, y: 100 }), state.gold]).toEqual(['gold', 50])
})

it('ends a wave only when its last enemy has come and gone, a boss in each third', () => {
  const state = createDefence(3)
  state.wave = 3
  expect([startWave(state), startWave(state)]).toEqual([true, false])
  pass(state, 0.5)
  state.enemies.forEach((enemy) => (enemy.hit = true))
  expect(pass(state, 0.4)).toEqual([])
  expect(state.isWaveOn).toBe(true)
  pass(state, 9.2)
  expect([state.toSpawn, state.enemies.at(-1)]).toMatchObject([0, { type: 'boss', maxHp: 350 }])
  state.enemies.forEach((enemy) => (enemy.hit = true))
  expect(pass(state, 0.1)).toEqual(['wave-done'])
  expect(state.wave).toBe(4)
})

it('shoots at whoever came first within its range, half a second apart', () => {
  const state = createDefence(1)
  buildTower(state, 'arrow', { x: 300, y: 250 })
  const enemy = (x: number) => ({ type: 'normal' as const, x, y: 250, hp: 50, maxHp: 50, hit: false })
  state.enemies = [enemy(150), enemy(200)]
  pass(state, 1 / 60)
  expect(state.projectiles[0]!.target).toBe(state.enemies[0])
  expect(pass(state, 0.95).filter((type) => type === 'shot')).toHaveLength(1)
})

it('is lost at once with the last life', () => {
  const state = createDefence(1)
  state.lives = 1
  startWave(state)
  expect(pass(state, 20).filter((type) => type === 'escape')).toHaveLength(1)
  expect(state).toMatchObject({ won: false, lives: 0 })
})
