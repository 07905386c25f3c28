/** Playing cards: 52 numbers and two jokers, in the many ways in which games and the server write them. */
import { hasOwn, isPlainObject, presentIn, textOf } from '@/utils/fields'

/**
 * The order counts: a suit's place here is its row of thirteen in the card numbers, so moving one
 * would renumber the cards.
 */
export const CARD_SUITS = ['spade', 'heart', 'diamond', 'club'] as const
export const CARD_RANKS = ['A', '2', '3', '4', '5', '6', '7', '8', '9', '10', 'J', 'Q', 'K'] as const
export type CardSuit = (typeof CARD_SUITS)[number]
export type CardRank = (typeof CARD_RANKS)[number]
export type JokerKind = 'big' | 'small'

/** A joker has neither suit nor rank; without a joker, two empty texts are no card at all. */
export interface PlayingCard {
  /**
   * Empty as well when a rank stands alone, as in '10'.
   */
  suit: CardSuit | ''
  rank: CardRank | ''
  joker?: JokerKind
}

/**
 * Keys are in capitals, because lookUp turns what it is given into capitals first.
 */
export const CARD_SUIT_ALIASES: Record<string, CardSuit> = {
  SPADE: 'spade',
  SPADES: 'spade',
  S: 'spade',
  HEART: 'heart',
  HEARTS: 'heart',
  H: 'heart',
  DIAMOND: 'diamond',
  DIAMONDS: 'diamond',
  D: 'diamond',
  TILE: 'diamond',
  CLUB: 'club',
  CLUBS: 'club',
  C: 'club',
  FLOWER: 'club',
}
/**
 * The key 1 also catches the number 1, but 11 to 13 are missing here: those go through
 * cardRankFromNumber.
 */
export const CARD_RANK_ALIASES: Record<string, CardRank> = {
  ACE: 'A',
  1: 'A',
  JACK: 'J',
  QUEEN: 'Q',
  KING: 'K',
  X: '10',
  T: '10',
  ...Object.fromEntries(CARD_RANKS.map((rank) => [rank, rank])),
}

/** The duck's world takes the place of the usual suits. */
export const CARD_SUIT_ICONS: Record<CardSuit, string> = {
  spade: 'duck_paw',
  heart: 'heart_egg',
  diamond: 'gold_egg',
  club: 'duck_crown',
}
export const CARD_RANK_ICONS = Object.fromEntries(CARD_RANKS.map((rank) => [rank, `card_rank_${rank}`])) as Record<CardRank, string>
export const CARD_BACK_ICON = 'card_back_full'
export const CARD_RANK_LABELS: Record<string, string> = {
  ...Object.fromEntries(CARD_RANKS.map((rank) => [rank, rank])),
  card_joker_small: '☆',
  card_joker_big: '★',
}

/**
 * ' Tile ' becomes TILE and finds diamond; a name that is not the table's own key gives an empty
 * text.
 */
const lookUp = <T,>(table: Record<string, T>, value: unknown): T | '' => {
  const name = textOf(value).trim().toUpperCase()
  return hasOwn(table, name) ? table[name]! : ''
}
export const normalizeCardSuit = (value: unknown): CardSuit | '' => lookUp(CARD_SUIT_ALIASES, value)
export const normalizeCardRank = (value: unknown): CardRank | '' => lookUp(CARD_RANK_ALIASES, value)

const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value)
const jokerKind = (text: string): JokerKind => (text.toLowerCase().includes('big') || text.includes('大') ? 'big' : 'small')

export const makeJokerCard = (kind = 'small'): PlayingCard => ({
  suit: '',
  rank: '',
  joker: kind.toLowerCase().includes('big') ? 'big' : 'small',
})

/** 0 is the ace of spades, 51 the king of clubs; other numbers go round. */
function cardOfNumber(value: number): PlayingCard {
  // The remainder keeps its sign in JavaScript, so 52 is added and the remainder taken again: -1
  // becomes 51, and 52 becomes 0.
  const index = ((Math.trunc(value) % 52) + 52) % 52
  // 51 is row 3 and place 12, the king of clubs.
  return { suit: CARD_SUITS[Math.floor(index / 13)]!, rank: CARD_RANKS[index % 13]! }
}

function cardOfText(text: string): PlayingCard {
  // Jokers come first, since the pattern below would split "joker" into "joke" and "r" and find no
  // card. The kind is settled here because makeJokerCard itself looks for "big" and does not know
  // 大.
  if (text.toUpperCase().includes('JOKER')) return makeJokerCard(jokerKind(text))
  // "S10", "spade-10", "heartK": of letters alone the last one is the rank.
  const parts = /^([a-z]*)[-_/]?([a-z\d]+)$/i.exec(text.replace(/\s/g, ''))
  // The first group takes as many letters as it can and gives back the last one if nothing else is
  // left: "heartK" becomes "heart" and "K". For "10" the first group is empty, and so is the suit.
  const card = parts && { suit: normalizeCardSuit(parts[1]), rank: normalizeCardRank(parts[2]) }
  // One known part is enough. "queen" splits into "quee" and "n", which are both unknown, so the
  // whole text is tried as a rank.
  return card && (card.suit || card.rank) ? card : { suit: '', rank: normalizeCardRank(text) }
}

export function parsePlayingCard(value: unknown): PlayingCard {
  if (value === undefined || value === null) return { suit: '', rank: '' }
  // A number is a place in the deck while text is a rank: 10 is the jack of spades, '10' a ten
  // without suit. NaN and the infinities are no card.
  if (typeof value === 'number') return isNumber(value) ? cardOfNumber(value) : { suit: '', rank: '' }
  if (!isPlainObject(value)) return cardOfText(textOf(value).trim())

  // A joker field goes before whatever rank and suit the object has.
  const joker = value.joker || value.jokerType
  if (joker) return makeJokerCard(textOf(joker))
  const rawRank = presentIn(value, 'rank', 'r', 'value')
  const rank = normalizeCardRank(rawRank)
  // The rank field may name a joker too. It is asked after the ranks, so a known rank wins.
  if (!rank && textOf(rawRank).toUpperCase().includes('JOKER')) return makeJokerCard(textOf(rawRank))
  return { suit: normalizeCardSuit(presentIn(value, 'suit', 's', 'suitName')), rank }
}

/** 1 is the ace, 11 to 13 are jack, queen and king. */
export function cardRankFromNumber(value: unknown): CardRank | '' {
  // Fractions are cut off: 12.7 reads place 11, the queen. 0 and 14 fall outside the list and give
  // an empty text.
  return isNumber(value) ? (CARD_RANKS[Math.trunc(value) - 1] ?? '') : normalizeCardRank(value)
}

export function playingCardIndex(rank: unknown, suit?: unknown): number {
  const place = CARD_RANKS.indexOf(cardRankFromNumber(rank) as CardRank)
  // A suit left out, or one that is no number, counts as row 0.
  const row = Math.trunc(Number(suit)) || 0
  // Rows go round by fours, also below zero, but an unknown rank makes the answer -1 whatever the
  // suit.
  return place < 0 ? -1 : (((row % 4) + 4) % 4) * 13 + place
}

export const cardRankIconName = (rank: unknown): string => {
  // The two joker pictures pass through as they are, since normalizeCardRank knows no jokers.
  if (rank === 'card_joker_big' || rank === 'card_joker_small') return rank
  const knownRank = normalizeCardRank(rank)
  return knownRank && CARD_RANK_ICONS[knownRank]
}
export const cardSuitIconName = (suit: unknown): string => {
  const knownSuit = normalizeCardSuit(suit)
  return knownSuit && CARD_SUIT_ICONS[knownSuit]
}
export const cardBackIconName = (): string => CARD_BACK_ICON
export const cardRankLabel = (value: unknown): string =>
  hasOwn(CARD_RANK_LABELS, textOf(value)) ? CARD_RANK_LABELS[textOf(value)]! : normalizeCardRank(value)
