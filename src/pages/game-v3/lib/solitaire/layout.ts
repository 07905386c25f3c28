/** Where the cards of solitaire lie, and what a finger touches. All lengths in rpx, from the upper left corner of the table. */
import type { Place, SolitaireCard, SolitaireState } from './rules'

export const CARD = { width: 100, height: 140 }
const COLUMN = 104
export const TABLE_WIDTH = 7 * COLUMN - 4
/** The stock, the waste and the foundations lie above the columns. */
export const COLUMNS_TOP = 164
/** So much of a card shows below the next one, where there is room, and beside it in the waste. */
const STRIP = { up: 66, down: 28, waste: 40 }
const FANNED = 3
/** As high as a new deal is. */
export const STILL_HEIGHT = COLUMNS_TOP + 6 * STRIP.down + CARD.height

export const xOf = (column: number) => column * COLUMN

interface LaidCard {
  card: SolitaireCard
  x: number
  y: number
  /** What lies higher covers what lies lower. */
  level: number
  /** Another card hides all but its upper edge, or in the waste its left one. */
  isCovered?: boolean
  inColumn?: boolean
}

/** How far down each card of a column begins. Long columns move together. */
function topsOf(cards: readonly SolitaireCard[], height: number): number[] {
  const strips = cards.slice(0, -1).map(({ faceUp }) => (faceUp ? STRIP.up : STRIP.down))
  const needed = strips.reduce((sum, strip) => sum + strip, 0)
  const scale = Math.min(1, (height - COLUMNS_TOP - CARD.height) / needed)
  let top = COLUMNS_TOP
  return cards.map((_, i) => (top += i && strips[i - 1]! * scale))
}

/** Where the last card of a place lies, or the place itself. */
export const endOf = ({ tableau }: SolitaireState, height: number, place: Place | 'stock') =>
  place === 'stock' || place.type === 'waste'
    ? { x: 0, y: 0 }
    : place.type === 'foundation'
      ? { x: xOf(3 + place.index), y: 0 }
      : { x: xOf(place.column), y: topsOf(tableau[place.column]!, height).at(-1) ?? COLUMNS_TOP }

/** All cards that can be seen, or will be when the one above them goes, always in the same order. */
export function layCards({ stock, waste, foundations, tableau }: SolitaireState, height: number): LaidCard[] {
  const lastOf = (cards: readonly SolitaireCard[], count: number) => cards.map((card, level) => ({ card, level })).slice(-count)
  const fanned = Math.max(0, waste.length - FANNED)
  return [
    ...lastOf(stock, FANNED).map((laid) => ({ ...laid, x: 0, y: 0 })),
    ...lastOf(waste, FANNED + 1).map((laid) => ({
      ...laid,
      x: xOf(1) + Math.max(0, laid.level - fanned) * STRIP.waste,
      y: 0,
      isCovered: laid.level < waste.length - 1,
    })),
    ...foundations.flatMap((pile, index) => lastOf(pile, 2).map((laid) => ({ ...laid, x: xOf(3 + index), y: 0 }))),
    ...tableau.flatMap((cards, column) => {
      const tops = topsOf(cards, height)
      return cards.map((card, level) => ({
        card,
        level,
        x: xOf(column),
        y: tops[level]!,
        isCovered: level < cards.length - 1,
        inColumn: true,
      }))
    }),
  ].sort((one, other) => (one.card.id < other.card.id ? -1 : 1))
}

/** What lies at a point: nothing beside the table, else a place of it, whether it is empty or not. */
export function placeAt({ tableau }: SolitaireState, height: number, { x, y }: { x: number; y: number }): Place | 'stock' | undefined {
  const column = Math.floor(x / COLUMN)
  if (column < 0 || column > 6 || y < 0 || y > height) return undefined
  if (y >= (COLUMNS_TOP + CARD.height) / 2)
    return { type: 'tableau', column, card_index: Math.max(0, topsOf(tableau[column]!, height).filter((top) => top <= y).length - 1) }
  if (column > 2) return { type: 'foundation', index: column - 3 }
  return column ? { type: 'waste' } : 'stock'
}
