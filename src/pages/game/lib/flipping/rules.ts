/** Memory cards: all lie face down, each twice. Two are turned over at a time, and stay when they are equal. */
import { CARD_RANKS, CARD_SUITS, type JokerKind } from '@/game-kit/rules/cards'
import { shuffleList, type Random } from '@/game-kit/rules/random'

export interface FlipCard {
  id: number
  /** A joker has none. */
  code?: number
  joker: JokerKind | ''
  flipped: boolean
  matched: boolean
}

export interface FlipGame {
  cards: FlipCard[]
  /** The one or two cards that are being compared. */
  open: number[]
  /** Pairs that were tried, and single cards that were turned. */
  moves: number
  flips: number
  found: number
  score: number
  hints: number
}

type Face = Pick<FlipCard, 'code' | 'joker'>
const DECK: Face[] = [
  ...Array.from({ length: CARD_SUITS.length * CARD_RANKS.length }, (_, code): Face => ({ code, joker: '' })),
  { joker: 'small' },
  { joker: 'big' },
]
const isSameFace = (one: Face, other: Face) => one.code === other.code && one.joker === other.joker

export function dealCards(pairs: number, random: Random): FlipGame {
  const faces = shuffleList(DECK, random).slice(0, Math.max(0, pairs))
  const cards = shuffleList([...faces, ...faces], random).map((face, id) => ({ ...face, id, flipped: false, matched: false }))
  return { cards, open: [], moves: 0, flips: 0, found: 0, score: 0, hints: 3 }
}

/** While two cards are compared, no other can be turned. */
const isLocked = ({ open }: FlipGame) => open.length > 1
const isFaceDown = ({ flipped, matched }: FlipCard) => !flipped && !matched
export const isWon = ({ cards, found }: FlipGame): boolean => 2 * found === cards.length

/** A second card makes a pair, which `closePair` ends once it has been seen. */
export function turnCard(game: FlipGame, index: number): 'turned' | 'equal' | 'different' | undefined {
  const card = game.cards[index]
  if (!card || isLocked(game) || !isFaceDown(card)) return undefined
  card.flipped = true
  game.flips++
  game.open.push(index)
  if (!isLocked(game)) return 'turned'
  game.moves++
  return isSameFace(game.cards[game.open[0]!]!, card) ? 'equal' : 'different'
}

export function closePair(game: FlipGame): void {
  const [one, other] = game.open.map((index) => game.cards[index]!)
  game.open = []
  if (!one || !other) return
  if (isSameFace(one, other)) {
    one.matched = other.matched = true
    game.found++
    game.score += 100
  } else one.flipped = other.flipped = false
}

/** Shows two equal cards; `hideCards` turns them back. The card that is open has no partner to be shown with. */
export function takeHint(game: FlipGame): number[] | undefined {
  if (!game.hints || isLocked(game)) return undefined
  const hidden = game.cards.filter(isFaceDown)
  const partner = hidden[0] && hidden.slice(1).find((card) => isSameFace(card, hidden[0]!))
  if (!partner) return undefined
  game.hints--
  const shown = [hidden[0]!, partner]
  shown.forEach((card) => (card.flipped = true))
  return shown.map(({ id }) => id)
}

export function hideCards(game: FlipGame, ids: number[]): void {
  ids.forEach((id) => (game.cards[id]!.flipped = false))
}

/** What a quick round with few tries earns beside its pairs. */
export const bonusOf = ({ cards, moves }: FlipGame, seconds: number): number =>
  2 * Math.max(0, 300 - seconds) + 10 * Math.max(0, 2 * cards.length - moves)
