/** The hands of the practice games. They are the same each time, and each can be won against the computer players. */
import { CARD_SUITS } from '../cards'
import { seededRandom, shuffleList, type Random } from '../random'
import type { PracticeCard } from './plays'

/** As whole packs lie before they are shuffled. */
const SUITS = ['spade', 'heart', 'club', 'diamond'] as const
const idOf = (suit: string, rank: number, copy: number) => `${suit[0]?.toUpperCase() ?? 'J'}${rank}${copy ? `#${copy}` : ''}`
const makeCard = (suit: PracticeCard['suit'], rank: number, copy = 0): PracticeCard => ({ id: idOf(suit, rank, copy), suit, rank })
const suited = (highest: number, copy?: number) =>
  SUITS.flatMap((suit) => Array.from({ length: highest - 2 }, (_, i) => makeCard(suit, i + 3, copy)))

/** Hands that are noted by their ranks, seat 0 first: "3 3 16; 5 8; 4". Each rank begins with another suit, so that a hand looks dealt. */
export function dealRanks(noted: string): PracticeCard[][] {
  const seen: Record<number, number> = {}
  return noted.split(';').map((hand) =>
    hand
      .trim()
      .split(' ')
      .map((text) => {
        const rank = Number(text)
        if (rank >= 16) return makeCard('', rank)
        const before = seen[rank] ?? 0
        if (before === CARD_SUITS.length) throw new Error(`残局牌面超过四张同点数牌：${rank}`)
        seen[rank] = before + 1
        return makeCard(CARD_SUITS[(rank + before) % 4]!, rank)
      }),
  )
}

/** All cards from 3 to the ace, shared out one by one. */
export function dealPaodekuai(random: Random): PracticeCard[][] {
  const pack = shuffleList(suited(14), random)
  return [0, 1, 2].map((seat) => pack.filter((_, i) => i % 3 === seat))
}

/** Of two packs, the first 13 cards go to seat 0, the next 13 to seat 1 and so on. */
export function dealGuandan(seed: number): PracticeCard[][] {
  const packs = [0, 1].flatMap((copy) => [...suited(15, copy), makeCard('', 16, copy), makeCard('', 17, copy)])
  const shuffled = shuffleList(packs, seededRandom(seed, 0))
  return [0, 1, 2, 3].map((seat) => shuffled.slice(13 * seat, 13 * (seat + 1)))
}

/** By level. The harder it is, the fewer mistakes it forgives. */
export const DEALS = {
  doudizhu: {
    easy: dealRanks('6 7 8 9 10 12 13 14; 3 3 11 12 13 14; 5 8 11 15 15 16'),
    normal: dealRanks('4 6 6 9 10 12 12 13 14 15; 3 4 5 7 7 10 13 15; 3 7 9 11 11 12 14 15'),
    hard: dealRanks('3 3 5 5 5 6 10 11 11 12 13; 6 6 7 7 10 10 11 11 13; 7 7 9 9 12 14 14 14 15'),
    expert: dealRanks('4 6 10 11 11 12 12 13 13 14 14 15; 3 3 4 6 7 10 11 13 13 15; 5 5 6 6 8 8 9 14 14 16'),
  },
  paodekuai: {
    easy: dealPaodekuai(seededRandom(11, 0)),
    normal: dealPaodekuai(seededRandom(46, 0)),
    hard: dealPaodekuai(seededRandom(45, 0)),
  },
  guandan: { easy: dealGuandan(8), normal: dealGuandan(12), hard: dealGuandan(52) },
}
