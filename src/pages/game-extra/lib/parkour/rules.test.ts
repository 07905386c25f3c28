import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { jumpParkour, layParkour, parkourScore, parkourSpeed, startParkour, stepParkour, type ParkourRun } from './rules'

const STEP = 1 / 60
const VIEW = { W: 375, H: 724 }
const bare = (change: Partial<ParkourRun> = {}) =>
  Object.assign(
    startParkour(() => 0.99),
    change,
  )
const play = (run: ParkourRun, seconds: number, act?: (run: ParkourRun) => void, view = VIEW) =>
  Array.from({ length: Math.round(seconds / STEP) }, () => {
    act?.(run)
    return stepParkour(run, STEP, view)
  })

it('jumps from the ground only, and gets faster each hundred metres', () => {
  const run = bare()
  expect([jumpParkour(run), jumpParkour(run)]).toEqual([true, false])
  play(run, 0.3)
  expect([run.height > 110, jumpParkour(run)]).toEqual([true, false])
  play(run, 0.35)
  expect([run.height, jumpParkour(run)]).toEqual([0, true])
  expect([99.9, 100, 200].map((way) => parkourSpeed({ ...run, way }))).toEqual([300, 330, 360])
  expect(parkourScore({ ...run, coins: 3, way: 157.8 })).toBe(187)
})

it('loses a life and the obstacle with each hit, and ends with the third', () => {
  const run = bare()
  for (const lives of [2, 1, 0]) {
    run.obstacles = [{ x: 130, up: 20, type: 'block' }]
    expect(play(run, 0.2).filter(({ isHit }) => isHit)).toHaveLength(1)
    expect([run.lives, run.obstacles]).toEqual([lives, []])
  }
  expect([run.isOver, jumpParkour(run)]).toEqual([true, false])
})

it.each([320, 375, 440, 820])('can be run flawlessly for half a minute, also by a hand that is early, on a canvas %d wide', (W) => {
  const view = { W, H: 800 }
  const { x, reach } = layParkour(view)
  for (let seed = 1; seed < 15; seed++) {
    const run = startParkour(seededRandom(seed, 1))
    play(
      run,
      30,
      (now) => {
        const next = now.obstacles.find((one) => one.x > x - 20)
        if (next && next.x - x - reach.runner - reach.obstacle < 0.17 * parkourSpeed(now)) jumpParkour(now)
        expect(Math.max(now.obstacles.length, now.things.length + 1)).toBeLessThan(4)
      },
      view,
    )
    expect([seed, run.lives]).toEqual([seed, 3])
    expect(run.coins).toBeGreaterThan(3)
  }
})
