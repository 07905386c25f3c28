import { expect, it } from 'vitest'
import { linearRandom } from '@/game-kit/rules/random'
import { openSlice, stepSlice, tapSlice, type Thrown } from './rules'

const open = () => openSlice(linearRandom(1))
const thing = (more: Partial<Thrown> = {}): Thrown => ({ x: 100, y: 300, vx: 0, vy: 0, degrees: 0, kind: 1, cut: undefined, ...more })
const at = { x: 150, y: 350 }

it('pays more for each fruit in a row, up to sixty', () => {
  const round = open()
  const points = Array.from({ length: 12 }, () => {
    round.things = [thing()]
    return tapSlice(round, at)?.points
  })
  expect(points).toEqual([10, 15, 20, 25, 30, 35, 40, 45, 50, 55, 60, 60])
  // What is cut already is only a mark, for a moment.
  expect([tapSlice(round, at), round.things.length]).toEqual([undefined, 1])
  for (let i = 0; i < 19; i++) stepSlice(round, 1 / 60)
  expect(round.things).toEqual([])
})

it('breaks a row by fruit that falls, and by no bomb that does', () => {
  const round = open()
  round.combo = 4
  round.things = [thing({ y: 649, vy: 5, kind: undefined })]
  stepSlice(round, 1 / 60)
  expect([round.things.length, round.combo]).toEqual([0, 4])
  round.things = [thing({ y: 649, vy: 5 })]
  stepSlice(round, 1 / 60)
  expect(round.combo).toBe(0)
})

it('ends with the third bomb', () => {
  const round = open()
  for (const lives of [2, 1, 0]) {
    round.things = [thing({ kind: undefined })]
    tapSlice(round, at)
    expect([round.lives, round.isOver]).toEqual([lives, !lives])
  }
})
