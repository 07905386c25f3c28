/*
 * Checks that local drawing reaches all five levels with full texts and stars.
 */
import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { drawLocally, levelIcon } from './levels'
import './texts'

it('draws a whole fortune of one of the five levels', () => {
  // The fixed seed makes the 200 draws the same on each run.
  const random = seededRandom(5, 1)
  const drawn = Array.from({ length: 200 }, () => drawLocally(random))
  expect(new Set(drawn.map(({ level }) => level)).size).toBe(5)
  expect(drawn.find(({ level }) => level === 'xiong')).toMatchObject({
    level_name: '凶',
    name: '今日运势',
    desc: '今日宜静不宜动，谨慎行事',
  })
  const stars = drawn.flatMap(({ love_stars, career_stars, wealth_stars, health_stars }) => [
    love_stars,
    career_stars,
    wealth_stars,
    health_stars,
  ])
  // Stars are 3 plus 0, 1 or 2, so none falls below 3.
  expect([...new Set(stars)].sort()).toEqual([3, 4, 5])
  expect([levelIcon('daji'), levelIcon('lucky')]).toEqual(['star-filled', 'eye'])
})
