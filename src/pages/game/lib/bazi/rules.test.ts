/*
 * Checks what is drawn for a birth chart, first with a fixed source of chance, then with a seeded
 * one.
 */
import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { countElements, drawChart, drawRatings } from './rules'

it('draws four pillars whose eight elements add up', () => {
  const first = drawChart(() => 0)
  expect(first).toMatchObject({ day: { gan: '甲', zhi: '子', wuxing: '木水' }, dayMaster: '甲', dayMasterWuxing: '木命' })
  // A constant 0 picks 甲木 and 子水 for each pillar: four wood and four water, in the order of
  // ELEMENTS.
  expect(countElements(first).map(({ count }) => count)).toEqual([0, 4, 4, 0, 0])
  const random = seededRandom(7, 1)
  for (let i = 0; i < 50; i++) {
    expect(countElements(drawChart(random)).reduce((sum, { count }) => sum + count, 0)).toBe(8)
    for (const { stars, words } of Object.values(drawRatings(random))) expect([3, 4, 5].includes(stars) && words < 4).toBe(true)
  }
})
