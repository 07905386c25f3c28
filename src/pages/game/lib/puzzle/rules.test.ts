/*
 * Pins scores, the order of levels and the hues to worked numbers.
 */
import { expect, it } from 'vitest'
import { coloursOf, levelAfter, scoreOf } from './rules'

it('pays for speed and few moves on top of a thousand, and climbs level by level', () => {
  // 1000 + 510 for time + 5 × 50 for moves is 1760; past 600 seconds and 250 moves nothing is
  // added.
  expect([scoreOf(3, 40, 90), scoreOf(5, 300, 700)]).toEqual([1760, 1000])
  expect(['easy', 'medium', 'hard'].map((id) => levelAfter(id).id)).toEqual(['medium', 'hard', 'hard'])
})

it('lets the hue rise with the number', () => {
  const colours = coloursOf(4)
  expect(colours).toHaveLength(15)
  expect([colours[0], colours[14]]).toEqual([expect.stringContaining('hsl(17.5,'), expect.stringContaining('hsl(262.5,')])
})
