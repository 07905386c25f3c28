/*
 * Tries chances just below and on the limits between rarities: in box 0, 0.699 is common and 0.7
 * rare.
 */
import { expect, it } from 'vitest'
import { FORTUNE_BOXES, rarityOf } from './fortune-box'

it.each([
  [0, 0.699, 'common'],
  [0, 0.7, 'rare'],
  [0, 0.95, 'epic'],
  [0, 0.995, 'legendary'],
  [1, 0.97, 'legendary'],
  [3, 0.0999, 'common'],
  [3, 0.999999, 'legendary'],
])('draws by the odds of box %i: %f is %s', (box, chance, rarity) => {
  expect(rarityOf(FORTUNE_BOXES[box]!, chance)).toBe(rarity)
})
