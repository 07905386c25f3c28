/**
 * Guandan cards: two whole packs for four seats. Of the level rank, which counts above the ace, the hearts are wild: they
 * stand for cards that are missing.
 */
export const SUITS = ['S', 'H', 'C', 'D'] as const
export const RANKS = ['2', '3', '4', '5', '6', '7', '8', '9', '10', 'J', 'Q', 'K', 'A'] as const
export type LevelRank = (typeof RANKS)[number]
/** With the small, black joker and the big, red one, whose suit is "X". */
export type Rank = LevelRank | 'BJ' | 'RJ'

export interface GuandanCard {
  /** Such as "S-10#0". */
  id: string
  suit: (typeof SUITS)[number] | 'X'
  rank: Rank
  /** Which of the two packs it comes from. */
  deck: number
}

const LEVEL_VALUE = 15
const VALUES = new Map<string, number>([...RANKS.map((rank, i) => [rank, i + 2] as const), ['BJ', 16], ['RJ', 17]])
/** The place in a run: 2 to 14, and the jokers above. */
export const naturalValue = (rank: string): number => VALUES.get(rank) ?? 0
/** What a card counts beside others of one rank. */
export const playValue = (rank: string, level: LevelRank): number => (rank === level ? LEVEL_VALUE : naturalValue(rank))

export const isWild = ({ suit, rank }: GuandanCard, level: LevelRank): boolean => suit === 'H' && rank === level

const makeCard = (suit: GuandanCard['suit'], rank: Rank, deck = 0): GuandanCard => ({
  id: `${suit}-${rank}#${deck}`,
  suit,
  rank,
  deck,
})

const packOf = (deck: number) => [
  ...SUITS.flatMap((suit) => RANKS.map((rank) => makeCard(suit, rank, deck))),
  makeCard('X', 'BJ', deck),
  makeCard('X', 'RJ', deck),
]
export const PACKS: readonly GuandanCard[] = [...packOf(0), ...packOf(1)]

/** Cards as they are noted: "S-10 H-2 X-BJ". The second of the same kind comes from the second pack. */
export function parseCards(text: string): GuandanCard[] {
  const seen: string[] = []
  return text.split(/\s+/).flatMap((code) => {
    if (!code) return []
    const [suit = '', rank = ''] = code.split('-')
    if (![...SUITS, 'X'].includes(suit)) throw new Error(`非法花色: ${code}`)
    const isJoker = rank === 'BJ' || rank === 'RJ'
    if (suit === 'X' && !isJoker) throw new Error(`非法王: ${code}`)
    if (suit !== 'X' && (isJoker || !VALUES.has(rank))) throw new Error(`非法点数: ${code}`)
    const deck = seen.filter((other) => other === code).length
    if (deck > 1) throw new Error(`同一张牌超过 2 张: ${code}`)
    seen.push(code)
    return [makeCard(suit as GuandanCard['suit'], rank as Rank, deck)]
  })
}

const suitOrder = [...SUITS, 'X']
/** From the highest card to the lowest. */
export const sortHand = (cards: readonly GuandanCard[], level: LevelRank): GuandanCard[] =>
  [...cards].sort(
    (a, b) =>
      playValue(b.rank, level) - playValue(a.rank, level) || suitOrder.indexOf(a.suit) - suitOrder.indexOf(b.suit) || a.deck - b.deck,
  )
