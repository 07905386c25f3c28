import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { differencesLeft, HALF, layoutSpotDiffRound, SHAPE_SIZE, SHEET, SPOT_DIFF_SHAPES, tapSpotDiff } from './rules'

it('lays five differences that can be seen, each found where one taps it', () => {
  for (let seed = 1; seed <= 500; seed++) {
    let round = layoutSpotDiffRound(seededRandom(seed, 1))
    const forms = [round.left, round.right].map((shapes) => shapes.map(({ name }) => SPOT_DIFF_SHAPES[name][0]))
    expect(forms[0]!.map((form, i) => form !== forms[1]![i])).toEqual([true, true, true, true, true, false, false, false])
    round.right.forEach(({ x, y }, i) => {
      expect(x > SHAPE_SIZE / 2 && x < HALF - SHAPE_SIZE / 2 && y > SHAPE_SIZE && y < SHEET.height - SHAPE_SIZE).toBe(true)
      for (const other of round.right.slice(0, i)) expect(Math.hypot(other.x - x, other.y - y)).toBeGreaterThan(SHAPE_SIZE)
    })
    for (const id of [3, 0, 4, 2, 1]) {
      const { x, y } = round.right[id]!
      round = tapSpotDiff(round, { x: x + HALF, y })
      expect(round.found.at(-1)).toBe(id)
    }
    expect([differencesLeft(round), round.score, round.lives]).toEqual([0, 500, 3])
  }
})

it('takes a life for what was found already, and none for the model', () => {
  const round = layoutSpotDiffRound(seededRandom(7, 1))
  const { x, y } = round.right[0]!
  const found = tapSpotDiff(round, { x: x + HALF, y })
  expect(tapSpotDiff(found, { x, y })).toBe(found)
  expect(tapSpotDiff(found, { x: x + HALF, y })).toMatchObject({ found: [0], lives: 2, score: 90 })
})
