/** Which move to suggest. Each brings the game on, so that whoever follows them never goes round in a circle. */
import { movableCards, refusalOf, turnStock, type CardMove, type Place, type SolitaireMove, type SolitaireState } from './rules'

const PILES = [0, 1, 2, 3].map((index): Place => ({ type: 'foundation', index }))
const COLUMNS = Array.from({ length: 7 }, (_, column): Place => ({ type: 'tableau', column, card_index: 0 }))

/** All moves of cards, but none back from a foundation. */
function listMoves(state: SolitaireState): CardMove[] {
  const runs = state.tableau.flatMap((cards, column) => cards.map((_, i): Place => ({ type: 'tableau', column, card_index: i })))
  return [{ type: 'waste' } as Place, ...runs]
    .filter((source) => movableCards(state, source).length)
    .flatMap((source) => [...PILES, ...COLUMNS].map((target) => ({ source, target })))
    .filter((move) => !refusalOf(state, move))
}

/** The lower, the better; nothing for a move that leads nowhere. */
function rankOf(state: SolitaireState, { source, target }: CardMove): number | undefined {
  if (target.type === 'foundation') return 0
  if (source.type !== 'tableau') return 1
  const { column, card_index: index } = source
  const above = state.tableau[column]![index - 1]
  // An empty column is worth something, unless a king only changes from one to another.
  if (!above) return state.tableau[column]![0]!.rank < 13 ? 3 : undefined
  if (!above.faceUp) return 2
  const isFreed = PILES.some((pile) => !refusalOf({ ...state, waste: [above] }, { source: { type: 'waste' }, target: pile }))
  return isFreed ? 3 : undefined
}

/** This pass through the stock, or the next, brings up a card that fits somewhere. */
function isWorthDrawing(state: SolitaireState): boolean {
  let redeals = 0
  for (let next = turnStock(state); next; next = turnStock(next)) {
    if (next.last!.type === 'recycle' && ++redeals > 1) return false
    const { length } = next.waste
    if (length && [...PILES, ...COLUMNS].some((target) => !refusalOf(next!, { source: { type: 'waste' }, target }))) return true
  }
  return false
}

export function findHint(state: SolitaireState): SolitaireMove | undefined {
  const ranked = listMoves(state).map((move) => ({ move, rank: rankOf(state, move) ?? Infinity }))
  const best = Math.min(...ranked.map(({ rank }) => rank))
  return best < Infinity ? ranked.find(({ rank }) => rank === best)!.move : isWorthDrawing(state) ? 'draw' : undefined
}
