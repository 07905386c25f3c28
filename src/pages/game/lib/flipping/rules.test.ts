import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { fitCards, flipLevelAfter, flipLevelOf } from './levels'
import { bonusOf, closePair, dealCards, hideCards, isWon, takeHint, turnCard, type FlipGame } from './rules'

const begin = () => dealCards(6, seededRandom(3, 1))
/** The places of each face. */
const pairsOf = ({ cards }: FlipGame) => {
  const faces = cards.map(({ code, joker }) => joker || code)
  return [...new Set(faces)].map((face) => [faces.indexOf(face), faces.lastIndexOf(face)] as const)
}

it('deals each card twice, and jokers match only their own size', () => {
  const game = begin()
  expect([game.cards.length, pairsOf(game).length]).toEqual([12, 6])
  expect(pairsOf(game).every(([one, other]) => one !== other)).toBe(true)
  const whole = dealCards(99, seededRandom(3, 1))
  const [small, big] = ['small', 'big'].map((joker) => whole.cards.findIndex((card) => card.joker === joker))
  turnCard(whole, small!)
  expect([whole.cards.length, turnCard(whole, big!)]).toEqual([108, 'different'])
})

it('compares two cards at a time, and wins a perfect round', () => {
  const game = begin()
  const pairs = pairsOf(game)
  const [[one, twin], [other]] = [pairs[0]!, pairs[1]!]
  expect([turnCard(game, one), turnCard(game, one), turnCard(game, other), turnCard(game, twin)]).toEqual([
    'turned',
    undefined,
    'different',
    undefined,
  ])
  closePair(game)
  expect(game).toMatchObject({ moves: 1, flips: 2, found: 0, score: 0, open: [] })
  expect(game.cards.some(({ flipped }) => flipped)).toBe(false)

  const perfect = begin()
  for (const pair of pairs) {
    expect(pair.map((index) => turnCard(perfect, index))).toEqual(['turned', 'equal'])
    closePair(perfect)
  }
  expect([isWon(perfect), turnCard(perfect, 0), perfect.score + bonusOf(perfect, 40)]).toEqual([true, undefined, 1300])
  expect([bonusOf(perfect, 300), bonusOf({ ...perfect, moves: 30 }, 500)]).toEqual([180, 0])
})

it('shows a pair for a hint, and spends none that shows nothing', () => {
  const game = begin()
  const shown = takeHint(game)!
  expect([shown[0], game.hints, turnCard(game, shown[0]!)]).toEqual([0, 2, undefined])
  hideCards(game, shown)
  // The first card that lies face down is the twin of the open one.
  turnCard(game, 0)
  const twin = pairsOf(game)[0]![1]
  game.cards.forEach((card, index) => (card.matched = index < twin && index > 0))
  expect([takeHint(game), game.hints]).toEqual([undefined, 2])
})

it('makes cards as large as the screen allows', () => {
  const sizes = (width: number, height: number) => ['easy', 'medium', 'hard'].map((id) => fitCards(flipLevelOf(id), { width, height }).size)
  expect([sizes(345, 400), sizes(294, 280), sizes(396, 600)]).toEqual([
    ['lg', 'lg', 'md'],
    ['md', 'sm', 'sm'],
    ['xl', 'xl', 'md'],
  ])
  expect(['easy', 'hard'].map((id) => flipLevelAfter(id).id)).toEqual(['medium', 'hard'])
})
