import { expect, it } from 'vitest'
import { linearRandom } from '@/game-kit/rules/random'
import { openShooting, shoot, stepShooting, type Shooting } from './rules'

const STEP = 1 / 60
const open = () => openShooting({ W: 375, H: 600 }, linearRandom(5))
const target = (x: number) => ({ x, y: 300, radius: 50, secondsLeft: 1, life: 1 })
const run = (round: Shooting, seconds: number, hands?: (round: Shooting) => void) => {
  for (let i = 0; i < seconds / STEP && round.status === 'playing'; i++) {
    hands?.(round)
    stepShooting(round, STEP)
  }
}

it('pays by how near to the middle it hits, and more for hits in a row', () => {
  const round = open()
  const points = [0.05, 0.2, 0.5, 0.9].map((share) => {
    round.targets = [target(200)]
    return shoot(round, 200 + 50 * share, 300)?.points
  })
  expect(points).toEqual([100, 60, 50, 40])
  // Beside all of them costs no life.
  expect([shoot(round, 0, 0), round.combo, round.lives]).toEqual([undefined, 0, 5])
})

it('hits the newest of two targets that overlap', () => {
  const round = open()
  round.targets = [target(200), target(230)]
  shoot(round, 215, 300)
  expect(round.targets).toEqual([target(200)])
})

it('is lost with the fifth target that vanishes, and won after a minute', () => {
  const idle = open()
  run(idle, 10)
  expect([idle.status, idle.lives]).toEqual(['lost', 0])
  expect(idle.secondsLeft).toBeGreaterThan(50)
  const quick = open()
  run(quick, 61, ({ targets }) => targets.length > 1 && shoot(quick, targets[0]!.x, targets[0]!.y))
  expect([quick.status, quick.secondsLeft]).toEqual(['won', 0])
  expect(quick.hits).toBeGreaterThan(60)
})

it('can be played by beginners, who tap less than twice a second, for a while', () => {
  const round = open()
  let steps = 0
  run(round, 60, ({ targets }) => ++steps % 42 === 0 && targets[0] && shoot(round, targets[0].x, targets[0].y))
  expect(round.secondsLeft).toBeLessThan(35)
})
