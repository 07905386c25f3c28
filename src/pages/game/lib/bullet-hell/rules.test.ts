import { expect, it } from 'vitest'
import { HELL_DIFFICULTIES } from './levels'
import {
  createBulletHellState,
  firePlayerVolley,
  setShipAxis,
  setShipTarget,
  stepBulletHell,
  type BulletHell,
  type HellEnemy,
} from './rules'

const STEP = 1 / 60
/** A quiet sky, in which the duck does not shoot by itself. */
const quiet = (change: Partial<BulletHell> = {}): BulletHell =>
  Object.assign(createBulletHellState('easy', 5), { spawnTimer: 999, shotCooldown: 999, ...change })
const play = (hell: BulletHell, seconds: number) =>
  Array.from({ length: Math.round(seconds / STEP) }, () => stepBulletHell(hell, STEP)).flat()
const scout: HellEnemy = {
  type: 'scout',
  hp: 1,
  maxHp: 2,
  radius: 13,
  x: 180,
  baseX: 180,
  y: 300,
  speed: 0,
  amplitude: 0,
  phase: 0,
  frequency: 0,
  shootTimer: 99,
}
const bulletAt = (y: number) => ({ x: 180, y, vx: 0, vy: 0, radius: 3.5, damage: 1, life: 2 })
const shotAt = (y: number) => ({ x: 180, y, vx: 0, vy: 0, radius: 5, life: 2, isBoss: false })

it.each(HELL_DIFFICULTIES)('brings waves, then the boss alone, on $id', ({ id, bossWave }) => {
  const hell = createBulletHellState(id, 3)
  const waves: number[] = []
  while (!hell.boss && hell.elapsed < 120) {
    Object.assign(hell, { lives: 9, enemies: [] })
    waves.push(...stepBulletHell(hell, STEP).flatMap((event) => (event.type === 'wave' ? event.wave : [])))
  }
  expect([waves.length, waves.at(-1)]).toEqual([bossWave - 1, bossWave - 1])
  hell.enemies = []
  hell.player.invulnerable = 99
  play(hell, 10)
  expect([hell.enemies, hell.boss!.entering, hell.status]).toEqual([[], false, 'playing'])
})

it.each(HELL_DIFFICULTIES)('nobody who lays the phone down gets to the boss of $id', ({ id }) => {
  for (let seed = 1; seed <= 12; seed++) {
    const hell = createBulletHellState(id, seed)
    while (hell.status === 'playing') stepBulletHell(hell, STEP)
    expect([hell.reason, hell.boss]).toEqual(['lives', undefined])
  }
})

it('pays up to two and a half times as much in a streak, and nothing for an enemy that rams the duck', () => {
  const points = [0, 10, 60].map((combo) => {
    const hell = quiet({ combo, comboTimer: 1, enemies: [{ ...scout }], bullets: [bulletAt(300)] })
    return play(hell, STEP).find((event) => event.type === 'kill')?.points
  })
  expect(points).toEqual([30, 42, 75])
  const hell = quiet({ enemies: [{ ...scout, y: 548 }] })
  expect([play(hell, STEP)[0]?.type, hell.enemies.length, hell.score, hell.lives]).toEqual(['damage', 0, 0, 4])
})

it('takes one life at a time, until the last', () => {
  const hell = quiet({ shotsAtPlayer: [shotAt(548), shotAt(550)] })
  play(hell, STEP)
  expect([hell.lives, hell.shotsAtPlayer.length]).toEqual([4, 0])
  play(hell, 1.6)
  Object.assign(hell, { lives: 1, shotsAtPlayer: [shotAt(548), shotAt(300)] })
  expect(play(hell, 1).map(({ type }) => type)).toEqual(['damage', 'lost'])
  expect([hell.status, hell.reason]).toEqual(['lost', 'lives'])
})

it('makes a better weapon of three modules, and points of those that are too many', () => {
  const module = { x: 180, y: 548, radius: 9, vy: 0, phase: 0 }
  const hell = quiet({ powerups: [module, module, module] })
  play(hell, STEP)
  expect([hell.weaponLevel, hell.weaponCharge]).toEqual([2, 0])
  Object.assign(hell, { weaponLevel: 4, powerups: [module, module, module], score: 5900 })
  play(hell, STEP)
  expect([hell.weaponLevel, hell.score]).toEqual([4, 6000])
})

it('shoots faster while fire is held, and follows the finger or the keys, whichever came last', () => {
  const hell = quiet({ shotCooldown: 0, firePressed: true })
  expect([firePlayerVolley(hell), firePlayerVolley(hell), hell.shots]).toEqual([true, false, 1])
  expect(hell.shotCooldown).toBeCloseTo(0.144)
  setShipTarget(hell, { x: 900, y: 0 })
  play(hell, 2)
  expect([Math.round(hell.player.x), Math.round(hell.player.y)]).toEqual([338, 410])
  setShipAxis(hell, { x: -1, y: 1 })
  play(hell, 2)
  expect([hell.player.x, hell.player.y]).toEqual([22, 616])
})

it('is won with the last hit on the boss, and lost when time runs out before it', () => {
  const boss = {
    x: 180,
    y: 96,
    radius: 42,
    hp: 1,
    maxHp: 160,
    speed: 0,
    direction: 1 as const,
    entering: false,
    shootTimer: 9,
    specialTimer: 9,
    patternIndex: 0,
    flash: 0,
  }
  const won = quiet({ boss, bullets: [bulletAt(96), bulletAt(97)] })
  play(won, STEP)
  expect([won.status, won.score]).toEqual(['won', 2])
  const late = quiet({ boss: { ...boss, hp: 1 }, timeLeft: STEP / 2 })
  play(late, STEP)
  expect([late.status, late.reason]).toEqual(['lost', 'timeout'])
})
