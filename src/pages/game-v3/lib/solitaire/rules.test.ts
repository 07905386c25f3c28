/*
 * Checks the pure side of solitaire: dealing, moves and refusals, the stock, hints, layout and
 * scoring. Most tables are written as short card names, which card, cards and table turn into a
 * full SolitaireState. Since the rules return new states instead of changing old ones, one table
 * can serve several expectations. The hint test also plays whole rounds from seeded deals, which
 * ties findHint, moveCards and turnStock together.
 */
import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { findHint } from './hints'
import { layCards, placeAt } from './layout'
import { scoreSolitaire, SOLITAIRE_LEVELS, solitaireLevelOf } from './levels'
import { dealSolitaire, moveCards, refusalOf, turnStock, type Place, type SolitaireCard, type SolitaireState } from './rules'

/** "H12" is the queen of hearts, "-H12" the same face down. */
function card(name: string): SolitaireCard {
  // An empty first group means face up. The name has to match, as the result is used without a
  // check.
  const [, down, letter, rank] = /^(-?)(\w)(\d+)$/.exec(name)!
  const suit = { S: 'spades', H: 'hearts', C: 'clubs', D: 'diamonds' }[letter!] as SolitaireCard['suit']
  return { id: `${suit}-${rank}`, suit, rank: Number(rank), faceUp: !down }
}
/**
 * The first name is the bottom card and the last one the top. An empty or absent string gives no
 * cards, since filter drops the empty piece that split leaves.
 */
const cards = (names = '') => names.split(' ').filter(Boolean).map(card)

interface Laid extends Partial<Pick<SolitaireState, 'drawCount' | 'redealsLeft' | 'score'>> {
  waste?: string
  stock?: string
  piles?: string[]
}
/** A table with these columns from the left; the others are empty. */
function table(columns: string[], { waste = '', stock = '', piles = [], ...more }: Laid = {}): SolitaireState {
  // The deal only supplies the remaining fields: one card per draw, 99 redeals, no moves and no
  // score. Nothing checks that the pack is complete, so a table may hold just the cards a case
  // needs.
  return {
    ...dealSolitaire('easy'),
    stock: cards(stock),
    waste: cards(waste),
    foundations: [0, 1, 2, 3].map((i) => cards(piles[i])),
    tableau: [0, 1, 2, 3, 4, 5, 6].map((i) => cards(columns[i])),
    ...more,
  }
}
const WASTE: Place = { type: 'waste' }
const pile = (index: number): Place => ({ type: 'foundation', index })
const column = (at: number, index = 0): Place => ({ type: 'tableau', column: at, card_index: index })

it('deals seven columns, and the same ones for the same chance', () => {
  // Each deal gets a generator of its own from the same seed; a shared one would already have
  // moved on at the second deal.
  const [state, again] = [1, 2].map(() => dealSolitaire('hard', seededRandom(7, 1)))
  expect(state).toEqual(again)
  expect(state!.tableau.map(({ length }) => length)).toEqual([1, 2, 3, 4, 5, 6, 7])
  expect(state!.tableau.flat().filter(({ faceUp }) => faceUp)).toHaveLength(7)
  // The columns take 1 + 2 + … + 7 = 28 of the 52 cards, which leaves 24.
  expect([state!.stock.length, state!.drawCount]).toEqual([24, 3])
})

// Each row holds a name, a table, source, target and the expected refusal, undefined where the
// move is allowed. The order of checks matters: in "several cards on a pile" the run S3 H2 also
// has the wrong suit for its top card's pile position, but the count is looked at first.
it.each<[string, SolitaireState, Place, Place, string | undefined]>([
  ['a card one lower, of the other colour', table(['S9', 'H10']), column(0), column(1), undefined],
  ['an equal colour', table(['S9', 'C10']), column(0), column(1), 'columnColour'],
  ['a wrong rank', table(['S9', 'H11']), column(0), column(1), 'columnRank'],
  ['a run', table(['-S2 H9 S8', 'C10']), column(0, 1), column(1), undefined],
  ['cards that are no run', table(['H9 S7', 'C10']), column(0), column(1), 'notMovable'],
  ['covered cards', table(['-H9', 'C10']), column(0), column(1), 'notMovable'],
  ['a king in an empty column', table(['S13 H12']), column(0), column(1), undefined],
  ['another card in an empty column', table(['H12']), column(0), column(1), 'columnKing'],
  ['its own column', table(['S13']), column(0), column(0), 'noTarget'],
  ['any ace on any empty pile', table([], { waste: 'D1' }), WASTE, pile(2), undefined],
  ['no ace on an empty pile', table([], { waste: 'D2' }), WASTE, pile(2), 'pileAce'],
  ['another suit', table([], { waste: 'D2', piles: ['H1'] }), WASTE, pile(0), 'pileSuit'],
  ['a pile that is not so far', table([], { waste: 'H3', piles: ['H1'] }), WASTE, pile(0), 'pileRank'],
  ['several cards on a pile', table(['S3 H2'], { piles: ['S1 S2'] }), column(0), pile(0), 'pileSingle'],
  ['a card back from a pile', table(['S3'], { piles: ['H1 H2'] }), pile(0), column(0), undefined],
  ['the waste as a target', table(['S3']), column(0), WASTE, 'noTarget'],
])('lets or refuses: %s', (_, state, source, target, reason) => {
  expect(refusalOf(state, { source, target })).toBe(reason)
  // moveCards has to agree with refusalOf: a state comes back exactly when there is no reason
  // against the move.
  expect(!!moveCards(state, { source, target })).toBe(!reason)
})

it('scores moves, turns up what they free, and is won with the last card', () => {
  // Starts from 20 because moveCards keeps the score from falling below zero, which would hide the
  // 15 points a card taken back costs.
  const score = (state: SolitaireState, source: Place, target: Place) => moveCards({ ...state, score: 20 }, { source, target })!.score - 20
  const state = table(['-C5 S1', 'S13', '-D4 H12'], { waste: 'H1', piles: ['', 'D1'] })
  expect(score(state, WASTE, pile(0))).toBe(10)
  // 10 for the ace going home and 5 for turning up the C5 beneath it.
  expect(score(state, column(0, 1), pile(0))).toBe(15)
  // Going from column to column earns nothing itself; the 5 points come from the D4 that turns up.
  expect(score(state, column(2, 1), column(1))).toBe(5)
  expect(score(table(['S13'], { waste: 'H12' }), WASTE, column(0))).toBe(5)
  expect(score(table(['S3'], { piles: ['H1 H2'] }), pile(0), column(0))).toBe(-15)
  expect(score(table(['S3'], { piles: ['H1'] }), pile(0), pile(1))).toBe(0)
  expect(moveCards(state, { source: column(0, 1), target: pile(0) })!.tableau[0]).toEqual(cards('C5'))

  const full = (suit: string, length = 13) => Array.from({ length }, (_, i) => `${suit}${i + 1}`).join(' ')
  const last = moveCards(table(['S13'], { piles: [full('S', 12), full('H'), full('C'), full('D')] }), {
    source: column(0),
    target: pile(0),
  })!
  // The king could go to the empty column 3 by refusalOf alone; it is the won flag that stops
  // moveCards.
  expect([last.won, moveCards(last, { source: pile(0), target: column(3) })]).toEqual([true, undefined])
})

it('turns the stock, and the waste back again while it may', () => {
  // Cards are drawn from the end, so the first draw takes S4, S3, S2 and leaves S2 on top of the
  // waste. The second finds just one card. The redeal costs 20 points, but 15 can only fall to 0.
  // With no redeal left, the loop ends after six states.
  const state = table([], { stock: '-S1 -S2 -S3 -S4', drawCount: 3, redealsLeft: 1, score: 15 })
  const steps = [state]
  for (let next = turnStock(state); next; next = turnStock(next)) steps.push(next)
  const ids = (pileOf: readonly SolitaireCard[]) => pileOf.map(({ rank }) => rank).join('')
  expect(steps.map(({ stock, waste, score }) => [ids(stock), ids(waste), score])).toEqual([
    ['1234', '', 15],
    ['1', '432', 15],
    ['', '4321', 15],
    ['1234', '', 0],
    ['1', '432', 0],
    ['', '4321', 0],
  ])
})

it('suggests only what brings the game on, so that hints never go round in a circle', () => {
  // Moving H7 uncovers S8, which can then go on the seven of its pile. Without that pile, in the
  // next case, the same move frees nothing and is not suggested.
  expect(findHint(table(['-S2 S8 H7', 'C8'], { piles: ['S1 S2 S3 S4 S5 S6 S7'] }))).toMatchObject({
    source: column(0, 2),
    target: column(1),
  })
  expect(findHint(table(['-S2 S8 H7', 'C8']))).toBeUndefined()
  // Here the move empties a column, which is reason enough for any card but a king.
  expect(findHint(table(['H7', 'C8']))).toMatchObject({ source: column(0), target: column(1) })
  expect(findHint(table(['S13 H12'], { piles: ['D1 D2'] }))).toBeUndefined()
  // D2 comes up first and fits nowhere, but H8 after it goes on S9.
  expect(findHint(table(['S9'], { stock: '-H3 -H8 -D2' }))).toBe('draw')
  // All three cards are drawn at once and H3 ends on top, so D8 stays covered on the next pass
  // too.
  expect(findHint(table(['S9'], { stock: '-H3 -D8 -D2', drawCount: 3 }))).toBeUndefined()

  const won = SOLITAIRE_LEVELS.map(({ id }) => {
    let wins = 0
    for (let seed = 1; seed <= 40; seed++) {
      let state = dealSolitaire(id, seededRandom(seed, 1))
      for (let hint = findHint(state); hint; hint = findHint(state)) {
        // The exclamation marks rely on a hint being playable; if it were not, the state would be
        // undefined and the next line would throw.
        state = hint === 'draw' ? turnStock(state)! : moveCards(state, hint)!
        // Draws count as moves too, so a circle of draws and redeals also ends here.
        if (state.moves > 400) throw new Error(`${id} ${seed} goes on for ever`)
      }
      if (state.won) wins++
    }
    return wins
  })
  // Only the first level has a least number of wins, 9 of 40; for the others it is enough that
  // each round ends.
  expect(won[0]).toBeGreaterThan(8)
})

it('finds each card that it has laid, also in the longest column', () => {
  // Six covered cards and a run of thirteen from C13 down to C1, whose strips need 6 × 28 + 12 ×
  // 66 = 960.
  const long = `-S1 -S2 -S3 -S4 -S5 -S6 ${Array.from({ length: 13 }, (_, i) => `${i % 2 ? 'H' : 'C'}${13 - i}`).join(' ')}`
  const state = table(['', long])
  // Both heights squeeze the column: 600 leaves 296 for the strips and 1000 leaves 696. The
  // tolerance below allows for rounding in the scaled sums.
  for (const height of [600, 1000]) {
    const laid = layCards(state, height)
    expect(Math.max(...laid.map(({ y }) => y + 140))).toBeLessThanOrEqual(height + 0.001)
    // One unit below its upper edge a card is still not covered by the next, even with the
    // narrowest strips.
    const found = laid.map(({ x, y, level }) => [level, placeAt(state, height, { x: x + 50, y: y + 1 })])
    for (const [level, place] of found) expect(place).toEqual(column(1, level as number))
  }
  // 500 / 104 rounds down to column 4, and the foundations begin at column 3.
  expect(placeAt(state, 600, { x: 500, y: 10 })).toEqual(pile(1))
  expect(placeAt(state, 600, { x: 500, y: 700 })).toBeUndefined()
})

it('scores a round', () => {
  const played = { won: true, points: 700, cardsHome: 52, secondsLeft: 600, moves: 125, hints: 0, undos: 0 }
  const easy = solitaireLevelOf('easy')
  const stars = (more: Partial<typeof played>) => scoreSolitaire(easy, { ...played, ...more }).stars
  // 600 seconds give 300 at half a point each, and 2 × (360 - 125) moves saved give 470.
  expect(scoreSolitaire(easy, played)).toEqual({ score: 700 + 200 + 300 + 470, stars: 3 })
  // Three stars need 0.35 × 1200 = 420 seconds left and no helps; three helps leave one star.
  expect([stars({ secondsLeft: 300 }), stars({ hints: 2 }), stars({ hints: 1, undos: 2 })]).toEqual([2, 2, 1])
  // A lost round gives 0.2 × 100 + 18 × 30 = 560.
  expect(scoreSolitaire(easy, { ...played, won: false, points: 100, cardsHome: 30 })).toEqual({ score: 560, stars: 0 })
})
