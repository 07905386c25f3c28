/*
 * Pins down the blackjack rules, from the worth of a single hand to a settled round. Most rounds
 * are built from a written-out shoe, so each total can be worked out by hand; two tests deal real
 * shoes instead, for the reshuffle and for rounds that end on the deal. Actions go through a
 * helper that always plays the seat whose turn it is and fails on a refusal, so refusals are
 * checked by calling the rules directly.
 */
import { expect, it } from 'vitest'
import type { PlayingCard } from '../cards'
import { parsePlayingCard } from '../cards'
import { handValue, outcomeOf } from './hand'
import { act, computerAction, dealerMustHit, dealRound, legalActions, seatOutcome, standUp, type BlackjackRound } from './round'
import { sceneById } from './scenes'

const cards = (names: string): PlayingCard[] => names.split(' ').map((name) => parsePlayingCard(`S${name}`))
const chance = () => 0.5

/** A round whose shoe begins with these: seat by seat, the dealer, again seat by seat, the hole, then what is drawn. */
function roundOf(shoe: string, { scene = 'rookie', seats = 1 } = {}): BlackjackRound {
  const dealt = cards(shoe)
  const uids = Array.from({ length: seats }, (_, seat) => `s${seat + 1}`)
  // Takes cards off the front of the list, so the order of the calls below is the order of
  // dealing.
  const draw = () => dealt.shift()!
  const hands = uids.map(() => [draw()])
  const dealer = [draw()]
  hands.forEach((hand) => hand.push(draw()))
  // By now the first card left is the hole, and the shoe proper starts after it.
  const rest = { deck: dealt.slice(1), deckPos: 0, shuffleCount: 0, dealerDraws: [], dealerHole: dealt[0]! }
  // All seats share these two arrays, which holds only because a round is copied before an action
  // writes to it.
  const seatFields = { bet: 10, doubled: [false], stand: [false] }
  return {
    ...rest,
    sceneId: scene,
    dealer,
    phase: 'player',
    turnSeat: 0,
    seats: uids.map((uid, i) => ({ uid, ...seatFields, hands: [hands[i]!] })),
  }
}
/** So that the shoe isn't replaced while it holds what the test wants. */
const MORE = ` ${Array.from({ length: 20 }, () => '2').join(' ')}`
const play = (round: BlackjackRound, ...actions: Parameters<typeof act>[2][]) =>
  actions.reduce((now, action) => {
    // Once the round is settled, one more action comes back as 'over' and fails here.
    const { round: next, reason } = act(now, now.turnSeat, action, chance)
    expect(reason).toBeUndefined()
    return next
  }, round)

// A A starts at 22 and one ace drops to 1: 12, still soft. A 6 K falls from 27 to 17 with no ace
// left at 11.
it.each([
  ['A A', 12, true],
  ['A A 9', 21, true],
  ['A 6 K', 17, false],
  ['A K', 21, true],
  ['K Q 2', 22, false],
])('counts %s as %i', (names, total, soft) => {
  expect(handValue(cards(names))).toMatchObject({ total, soft, isBlackjack: names === 'A K', isBust: total > 21 })
})

it.each([
  ['A K', '7 7 7', 'blackjack'],
  ['A K', 'A Q', 'push'],
  ['7 7 7', 'A Q', 'lose'],
  ['K Q 5', 'K Q 6', 'bust'],
  ['K 2', 'K Q 6', 'win'],
  ['K 9', 'K 8', 'win'],
  ['K 8', 'Q 8', 'push'],
])('%s against %s: %s', (ownCards, dealer, outcome) => {
  expect(outcomeOf(cards(ownCards), cards(dealer))).toBe(outcome)
})

it('lets the dealer draw to 17, and on a soft 17 where the table says so', () => {
  // One answer for each table, so a soft 17 gives false, true, true.
  const draws = (names: string) => ['rookie', 'pro', 'master'].map((id) => dealerMustHit(cards(names), sceneById(id)))
  expect([draws('A 6'), draws('K 7'), draws('K 6')]).toEqual([
    [false, true, true],
    [false, false, false],
    [true, true, true],
  ])
})

it('gives the turn to each seat in order, then the dealer plays and all is settled', () => {
  const round = roundOf(`10 9 6 10 8 K 5${MORE}`, { seats: 2 })
  expect([act(round, 1, 'hit', chance).reason, legalActions(round, 1)]).toEqual(['not_your_turn', []])
  // Turn and phase still allow seat 0 to act here; only the lack of an open hand empties the list.
  expect(legalActions({ ...round, seats: round.seats.map((seat) => ({ ...seat, stand: [true] })) }, 0)).toEqual([])
  const [first, over] = [play(round, 'stand'), play(round, 'stand', 'stand')]
  expect(first).toMatchObject({ phase: 'player', turnSeat: 1 })
  // 16, and the 5 makes 21.
  expect(over).toMatchObject({
    phase: 'settled',
    turnSeat: -1,
    dealerDraws: cards('5'),
    result: { seats: [{ delta: -10 }, { delta: -10 }] },
  })
  expect(over.dealer).toHaveLength(3)
  expect(act(over, 0, 'hit', chance).reason).toBe('over')
  // The starting round must stay untouched, as it was played from twice.
  expect(round.seats[0]!.stand).toEqual([false])
})

it('keeps a 21 of three cards open, and doubles for one last card', () => {
  const doubled = play(roundOf(`6 10 5 7 K${MORE}`), 'double')
  // 6 and 5 with the K make 21 against 17, and the doubled stake of 10 brings 20.
  expect(doubled.result!.seats).toEqual([{ uid: 's1', delta: 20, outcomes: ['win'] }])
  const full = play(roundOf(`6 10 5 7 K${MORE}`), 'hit')
  expect(legalActions(full, 0)).toEqual(['hit', 'stand'])
})

it('splits cards of equal worth, as often as the table allows', () => {
  expect(legalActions(roundOf(`10 6 9 7${MORE}`), 0)).not.toContain('split')
  const split = play(roundOf(`K 6 10 10 Q 10${MORE}`), 'split')
  expect(split.seats[0]!.hands).toEqual([cards('K Q'), cards('10 10')])
  // The 10 10 could be split by its cards, but two hands are the rookie table's limit; master
  // allows three.
  expect(legalActions(split, 0)).toEqual(['hit', 'stand', 'double'])
  expect(legalActions({ ...split, sceneId: 'master' }, 0)).toContain('split')
  // An ace with a ten is a blackjack here too, so the second hand is next; the dealer stands on 17.
  const aces = play(roundOf(`A 10 A 7 K 5${MORE}`), 'split', 'stand')
  // 1.5 × 10 for the blackjack less 10 for the lost 16 leaves 5.
  expect(aces.result!.seats[0]).toEqual({ uid: 's1', delta: 5, outcomes: ['blackjack', 'lose'] })
  expect(seatOutcome(aces, 0)).toBe('win')
  // Where nothing is staked, the hands still tell who has won.
  const free = { ...aces, seats: [{ ...aces.seats[0]!, bet: 0 }], result: { seats: [{ ...aces.result!.seats[0]!, delta: 0 }] } }
  // With no stake the gain is counted as if 1 were bet: 1.5 − 1 is above 0.
  expect(seatOutcome(free, 0)).toBe('win')
})

it('takes a new shoe once less than a quarter is left', () => {
  const round = dealRound({ sceneId: 'rookie', uids: ['player'], bet: 5 }, chance)
  const after = (cardsLeft: number) => {
    // The seat holds 4, so no card can bust it and the hit draws exactly once.
    const { phase, ...rest } = { ...roundOf('2 6 2 7 2'), deck: round.deck, deckPos: 52 - cardsLeft }
    return act({ ...rest, phase }, 0, 'hit', chance).round.shuffleCount
  }
  // A quarter of 52 is 13: exactly 13 left still serves, 12 doesn't.
  expect([after(13), after(12)]).toEqual([0, 1])
})

it('settles at once when all seats were dealt a blackjack or have gone', () => {
  // Whatever is dealt, nobody is left to act in a settled round.
  const rounds = Array.from({ length: 400 }, () => dealRound({ sceneId: 'rookie', uids: ['player'], bet: 5 }, Math.random))
  const settled = rounds.filter(({ phase }) => phase === 'settled')
  // Without this, the check below would pass on an empty list. About one deal in 21 gives the
  // player a blackjack, so 400 without one are next to impossible.
  expect(settled.length).toBeGreaterThan(0)
  expect(settled.every(({ result }) => ['blackjack', 'push'].includes(result!.seats[0]!.outcomes[0]!))).toBe(true)
  const firstStood = standUp(roundOf(`10 9 6 10 8 K 5${MORE}`, { seats: 2 }), 0, chance)
  expect([firstStood.turnSeat, standUp(firstStood, 1, chance).phase]).toEqual([1, 'settled'])
})

it.each([
  ['A 5', 'hit'],
  ['A 6', 'stand'],
  ['6 5', 'double'],
  ['8 8', 'hit'],
  ['K 7', 'stand'],
])('a computer seat with %s: %s', (names, action) => {
  const round = roundOf(`2 6 2 7${MORE}`)
  expect(computerAction({ ...round, seats: [{ ...round.seats[0]!, hands: [cards(names)] }] }, 0)).toBe(action)
})
