import { expect, it } from 'vitest'
import { cardAt, getCardRowOverlap, HAND, handPlaces, layoutCardRow } from './rows'

it('lays cards apart while there is room, and over one another then', () => {
  expect([1, 6, 7, 17, 20, 40].map((count) => getCardRowOverlap(count))).toEqual([8, 8, 7, -60, -67, -78])
})

it.each([
  ['nothing', { count: 0, containerWidth: 300 }, { mode: 'empty', cardWidth: 0, totalWidth: 0, visibleCount: 0 }],
  ['one card', { count: 1, containerWidth: 300 }, { mode: 'fit', cardWidth: 64, step: 64, gap: 0 }],
  ['cards that shrink with their row', { count: 5, containerWidth: 282 }, { mode: 'fit', cardWidth: 50, step: 58, totalWidth: 282 }],
  [
    'a hand that overlaps',
    { count: 20, containerWidth: 682, maxCardWidth: 72, overflowWidth: 54 },
    { mode: 'stack', cardWidth: 34, step: 648 / 19, hiddenCount: 0, totalWidth: 682 },
  ],
  [
    'a row that must not overlap, and counts the rest',
    { count: 20, containerWidth: 674, gap: 7, minVisible: 12, overflowWidth: 54, allowOverlap: false },
    { mode: 'fold', cardWidth: 34, step: 41, visibleCount: 15, hiddenCount: 5 },
  ],
] as const)('lays out %s', (_, options, row) => {
  const { step, ...rest } = layoutCardRow(options)
  const { step: expected = step, ...others } = row as { step?: number }
  expect(rest).toMatchObject(others)
  expect(step).toBeCloseTo(expected)
})

it('offers each card of the largest hands at least 44 rpx', () => {
  for (const count of [15, 20, 27]) {
    const places = handPlaces(count)
    places.forEach(({ x, y }, i) => places[i + 1]?.y === y && expect(places[i + 1]!.x - x).toBeGreaterThanOrEqual(44))
    expect(places.at(-1)!.x + HAND.width).toBeLessThanOrEqual(HAND.room)
  }
})

it('finds the card on top, also a raised one, and keeps a sliding finger in its row', () => {
  const places = handPlaces(20)
  const [upper, lower] = [places[3]!, places[13]!]
  const above = { x: lower.x + 5, y: -10 }
  expect(cardAt(places, above, () => false)).toBe(3)
  expect(cardAt(places, above, (index) => index === 13)).toBe(13)
  expect(cardAt(places, { x: lower.x + 5, y: 60 }, () => false)).toBe(13)
  expect(cardAt(places, { x: upper.x + 5, y: 60 }, () => false, 0)).toBe(3)
  expect(cardAt(places, { x: -30, y: 60 }, () => false)).toBe(-1)
})
