import { expect, it } from 'vitest'
import { linearRandom } from '@/game-kit/rules/random'
import { liftBlade, openSlicing, stepSlicing, swipeTo, type Slicing } from './rules'

const open = () => openSlicing({ W: 375, H: 700 }, linearRandom(7))
const thing = (x: number, y = 300) => ({ x, y, vx: 0, vy: 0, radius: 22, kind: 0 })
const step = (round: Slicing, seconds: number) => {
  for (let i = 0; i < seconds * 60 && round.status === 'playing'; i++) stepSlicing(round, 1 / 60)
}

it('cuts all that a fast finger passes, and pays more for each further cut of one swipe', () => {
  const round = open()
  round.fruits = [thing(100), thing(200), thing(300)]
  swipeTo(round, { x: 20, y: 300 })
  const cuts = swipeTo(round, { x: 360, y: 300 })
  expect(cuts).toMatchObject([{ points: 15 }, { points: 20 }, { points: 25 }])
  expect(round).toMatchObject({ fruits: [], sliced: 3, combo: 3, score: 60, halves: { length: 6 } })
  liftBlade(round)
  round.fruits = [thing(100), thing(110)]
  // Two at one point, and a finger that was lifted begins anew.
  expect(swipeTo(round, { x: 105, y: 300 })).toMatchObject([{ points: 25 }])
})

it('takes a life for a bomb, and still cuts the fruit beside it unless that was the last', () => {
  const round = open()
  for (const [lives, fruitsLeft] of [
    [2, 0],
    [1, 0],
    [0, 1],
  ]) {
    round.bombs = [thing(100), thing(101)]
    round.fruits = [thing(102)]
    swipeTo(round, { x: 100, y: 300 })
    expect([round.lives, round.bombs.length, round.fruits.length]).toEqual([lives, 1, fruitsLeft])
    liftBlade(round)
  }
  expect(round.status).toBe('lost')
})

it('begins with one fruit at a time, is lost with the tenth that falls, and won after a minute', () => {
  const idle = open()
  let most = 0
  while (idle.secondsLeft > 46) {
    step(idle, 1 / 60)
    most = Math.max(most, idle.fruits.length)
  }
  expect([most, idle.status]).toEqual([1, 'playing'])
  step(idle, 60)
  expect([idle.status, idle.missed]).toEqual(['lost', 10])
  const done = open()
  done.secondsLeft = 0.01
  step(done, 1)
  expect(done.status).toBe('won')
})
