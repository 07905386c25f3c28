/**
 * Solitaire with seven columns: each goes down by one and changes between red and black, four piles go up from the ace, and the
 * stock is turned over card by card. States are never changed, only replaced.
 */
import { shuffleList, type Random } from '@/game-kit/rules/random'
import { solitaireLevelOf } from './levels'

const SUITS = ['spades', 'hearts', 'clubs', 'diamonds'] as const
const KING = 13

export interface SolitaireCard {
  /** Such as "hearts-12". */
  id: string
  suit: (typeof SUITS)[number]
  /** From 1, the ace, to 13. */
  rank: number
  faceUp: boolean
}
type Cards = readonly SolitaireCard[]

/** Where cards are taken from or put. Of a column, all cards from `card_index` on move together; as a target the column alone counts. */
export type Place = { type: 'waste' } | { type: 'foundation'; index: number } | { type: 'tableau'; column: number; card_index: number }

export interface CardMove {
  source: Place
  target: Place
}
export type SolitaireMove = 'draw' | CardMove

/** What was done last, as the server is told of it. */
export type Deed = { type: 'draw' | 'recycle'; count: number } | ({ type: 'move'; card_id: string; card_count: number } & CardMove)

/** Of each pile the last card lies on top. */
export interface SolitaireState {
  drawCount: number
  redealsLeft: number
  stock: Cards
  waste: Cards
  foundations: readonly Cards[]
  tableau: readonly Cards[]
  moves: number
  score: number
  won: boolean
  last?: Deed
}

/** Why cards stay where they are. */
export type Refusal =
  'notMovable' | 'pileSingle' | 'pileAce' | 'pileSuit' | 'pileRank' | 'columnKing' | 'columnRank' | 'columnColour' | 'noTarget'

export const isRed = ({ suit }: SolitaireCard) => suit === 'hearts' || suit === 'diamonds'

export function dealSolitaire(levelId: string, random: Random = Math.random): SolitaireState {
  const { drawCount, redeals } = solitaireLevelOf(levelId)
  const pack = SUITS.flatMap((suit) =>
    Array.from({ length: KING }, (_, i): SolitaireCard => ({ id: `${suit}-${i + 1}`, suit, rank: i + 1, faceUp: false })),
  )
  const stock = shuffleList(pack, random)
  const tableau = Array.from({ length: 7 }, (_, column) =>
    Array.from({ length: column + 1 }, (_unused, row) => ({ ...stock.pop()!, faceUp: row === column })),
  )
  return { drawCount, redealsLeft: redeals, stock, waste: [], foundations: [[], [], [], []], tableau, moves: 0, score: 0, won: false }
}

export const pileAt = ({ waste, foundations, tableau }: SolitaireState, place: Place): Cards | undefined =>
  place.type === 'waste' ? waste : place.type === 'foundation' ? foundations[place.index] : tableau[place.column]

const follows = (card: SolitaireCard, upper: SolitaireCard) => card.rank === upper.rank - 1 && isRed(card) !== isRed(upper)
const isRun = (cards: Cards) => cards.every((card, i) => card.faceUp && (!i || follows(card, cards[i - 1]!)))

/** The cards that would move from there; none if they can't. */
export function movableCards(state: SolitaireState, place: Place): Cards {
  const pile = pileAt(state, place) ?? []
  const cards = pile.slice(place.type === 'tableau' ? place.card_index : -1)
  return isRun(cards) ? cards : []
}

function pileRefuses(cards: Cards, pile: Cards): Refusal | undefined {
  const [card] = cards
  const top = pile.at(-1)
  if (cards.length !== 1) return 'pileSingle'
  if (!top) return card!.rank === 1 ? undefined : 'pileAce'
  if (card!.suit !== top.suit) return 'pileSuit'
  return card!.rank === top.rank + 1 ? undefined : 'pileRank'
}

function columnRefuses([card]: Cards, column: Cards): Refusal | undefined {
  const last = column.at(-1)
  if (!last) return card!.rank === KING ? undefined : 'columnKing'
  if (card!.rank !== last.rank - 1) return 'columnRank'
  return isRed(card!) === isRed(last) ? 'columnColour' : undefined
}

export function refusalOf(state: SolitaireState, { source, target }: CardMove): Refusal | undefined {
  const cards = movableCards(state, source)
  const pile = pileAt(state, target)
  if (!cards.length) return 'notMovable'
  if (!pile || target.type === 'waste') return 'noTarget'
  if (target.type === 'foundation') return pileRefuses(cards, pile)
  return source.type === 'tableau' && source.column === target.column ? 'noTarget' : columnRefuses(cards, pile)
}

/** The state after a move, or nothing when it is refused. */
export function moveCards(state: SolitaireState, move: CardMove): SolitaireState | undefined {
  if (state.won || refusalOf(state, move)) return undefined
  const { source, target } = move
  const cards = movableCards(state, source)
  const [from, to] = [pileAt(state, source)!, pileAt(state, target)!]
  const rest = from.slice(0, -cards.length)
  const uncovered = rest.at(-1)
  // An ace may change from one pile to another, which is worth nothing.
  const home = source.type === 'foundation' ? 0 : 10
  let score = target.type === 'foundation' ? home : source.type === 'waste' ? 5 : source.type === 'foundation' ? -15 : 0
  if (uncovered && !uncovered.faceUp) {
    rest.splice(-1, 1, { ...uncovered, faceUp: true })
    score += 5
  }
  const after = (pile: Cards) => (pile === from ? rest : pile === to ? [...to, ...cards] : pile)
  const foundations = state.foundations.map(after)
  return {
    ...state,
    waste: after(state.waste),
    foundations,
    tableau: state.tableau.map(after),
    moves: state.moves + 1,
    score: Math.max(0, state.score + score),
    won: foundations.every(({ length }) => length === KING),
    last: { type: 'move', ...move, card_id: cards[0]!.id, card_count: cards.length },
  }
}

/** Draws from the stock, or makes the waste the stock again; nothing when neither is possible. */
export function turnStock(state: SolitaireState): SolitaireState | undefined {
  const { stock, waste, drawCount, redealsLeft, score } = state
  const moves = state.moves + 1
  if (stock.length) {
    const drawn = stock.slice(-drawCount).reverse()
    return {
      ...state,
      stock: stock.slice(0, -drawCount),
      waste: [...waste, ...drawn.map((card) => ({ ...card, faceUp: true }))],
      moves,
      last: { type: 'draw', count: drawn.length },
    }
  }
  if (!waste.length || !redealsLeft) return undefined
  return {
    ...state,
    stock: waste.map((card) => ({ ...card, faceUp: false })).reverse(),
    waste: [],
    redealsLeft: redealsLeft - 1,
    moves,
    score: Math.max(0, score - 20),
    last: { type: 'recycle', count: waste.length },
  }
}

export const cardsHome = ({ foundations }: SolitaireState) => foundations.reduce((sum, pile) => sum + pile.length, 0)
