import { expect, it } from 'vitest'
import { fire, openShooter, stepShooter, type Shooter, type ShooterEnemy } from './rules'

const STEP = 1 / 60
const open = (change: Partial<Shooter> = {}): Shooter =>
  Object.assign(
    openShooter(() => 0.5),
    { enemies: [], ...change },
  )
const play = (round: Shooter, seconds: number) => Array.from({ length: Math.round(seconds / STEP) }, () => stepShooter(round, STEP)).flat()
const alien = (x: number, y: number, type: ShooterEnemy['type'] = 'normal', hp = 1): ShooterEnemy => ({ type, x, y, hp })

it('fires once in 0.2 seconds, and twice as often with lightning', () => {
  const round = open()
  const shots = () => [fire(round), play(round, 0.12), fire(round), play(round, 0.12), fire(round)].filter((shot) => shot === true).length
  expect(shots()).toBe(2)
  Object.assign(round, { cooling: 0, rapid: 5 })
  expect(shots()).toBe(3)
})

it('hits what a bullet overlaps, two at once as well, but nothing that it only touches', () => {
  const round = open({ enemies: [alien(270, 300), alien(330, 300), alien(345, 300)], bullets: [{ x: 315, y: 320 }] })
  expect(play(round, STEP).map(({ type }) => type)).toEqual(['kill', 'kill'])
  expect([round.enemies.length, round.score, round.bullets]).toEqual([1, 40, []])
})

it('sends bosses after each twentieth, and rises a level with each that is beaten', () => {
  const round = open({ kills: 20, spawnClock: 1.4 })
  play(round, STEP)
  expect(round.enemies).toMatchObject([{ type: 'boss', hp: 10 }])
  round.enemies[0]!.hp = 1
  round.bullets = [{ x: round.enemies[0]!.x, y: 10 }]
  play(round, STEP)
  expect([round.level, round.bosses, round.score]).toEqual([2, 1, 500])
  Object.assign(round, { level: 40, spawnClock: 0, enemies: [], kills: 21 })
  play(round, 1.01)
  expect(round.enemies.length).toBe(2)
})

it('loses a life to each that reaches the duck, none to those that fly past, and ends with the last', () => {
  const round = open({ enemies: [alien(300, 400), alien(500, 400)] })
  play(round, 1.2)
  expect([round.lives, round.enemies.length]).toEqual([2, 0])
  Object.assign(round, { lives: 1, enemies: [alien(300, 430), alien(310, 430)] })
  expect(play(round, 1).filter(({ type }) => type === 'damage').length).toBe(1)
  expect([round.isOver, round.lives, fire(round)]).toEqual([true, 0, false])
})

it('gives a life for a shield, five at most, and points for a gem', () => {
  const round = open({
    lives: 5,
    powerUps: [
      { type: 'shield', x: 300, y: 430 },
      { type: 'gem', x: 300, y: 430 },
    ],
  })
  play(round, STEP)
  expect([round.lives, round.score, round.powerUps]).toEqual([5, 100, []])
})
