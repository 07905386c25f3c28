import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { TAROT_DECK } from '@/game-kit/rules/tarot'
import { dealCards, type DrawnCard } from './rules'
import { sayOverall } from './say-reading'
import './texts'

it('deals distinct cards, seven of ten upright', () => {
  const random = seededRandom(3, 1)
  expect(dealCards('single', random)).toMatchObject([{ position: 'today', flipped: false }])
  const hands = Array.from({ length: 500 }, () => dealCards('love', random))
  expect(hands.every((cards) => new Set(cards.map(({ id }) => id)).size === 3)).toBe(true)
  expect(hands.flat().filter(({ orientation }) => orientation === 'upright').length / 1500).toBeCloseTo(0.7, 1)
})

it('speaks of one card with its side, and of three by their places', () => {
  const card = (id: number, position: DrawnCard['position']): DrawnCard => ({
    ...TAROT_DECK[id]!,
    position,
    flipped: true,
    orientation: 'reversed',
  })
  expect(sayOverall([card(8, 'today')])).toMatch(/^今日的力量牌逆位出现，暗示着温柔、耐心、勇气。有点累了/)
  expect(sayOverall([card(0, 'past'), card(1, 'present'), card(2, 'future')])).toMatch(
    /^综合三张牌的解读，过去的愚者代表着开始、好奇、轻装，现在的魔术师显示动手、专注、本事，而未来的女祭司预示着/,
  )
})
