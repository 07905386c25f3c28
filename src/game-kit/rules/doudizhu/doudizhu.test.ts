/*
 * Checks the rules of doudizhu from reading cards to a finished round. The first tables turn card
 * texts into combos and compare them. The later tests walk a round through bids, plays and passes,
 * handing the run from each step to the next. Seeds and given hands make the results repeatable.
 */
import { expect, it } from 'vitest'
import { beatsCombo, bestComboOf, classifyCombo, DECK, sortHandDesc } from './combos'
import { applyBid, applyPass, applyPlay, checkPlayerPlay, createRun, dealHands, handValue, seatToAct, type DoudizhuRun } from './round'

const cardsOf = (text: string) => text.split(' ')
/** All cards of some ranks, so many of each. */
const ofRanks = (ranks: string, count: number) => [...ranks].flatMap((rank) => [...'SHDC'].slice(0, count).map((suit) => suit + rank))

it.each([
  ['S3 S4 S5 S6 S7', 'straight 7'],
  ['ST SJ SQ SK SA S2', ''],
  ['S3 S4 S5 S6', ''],
  ['S3 H3 S4 H4', ''],
  ['S3 H3 S4 H4 S5 H5', 'straight_pair 5'],
  ['S7 H7 D7 bj', 'trio_single 7'],
  ['S7 H7 D7 C7 bj', ''],
  ['S7 H7 D7 C7 bj rj', 'four_two_single 7'],
  ['S7 H7 D7 C7 S4 H4 SK HK', 'four_two_pair 7'],
  ['S8 H8 D8 SK HK', 'trio_pair 8'],
  ['SK HK DK SA HA DA S3 S4', 'plane_single 14'],
  ['SA HA DA S2 H2 D2', ''],
  ['bj rj', 'rocket 17'],
  ['bj S3', ''],
  [ofRanks('34', 4).join(' '), 'plane_single 4'],
  [ofRanks('35', 4).join(' '), ''],
  [ofRanks('3456', 3).join(' '), 'plane_single 5, plane 6'],
  [`${ofRanks('34567', 3).join(' ')} S8`, 'plane_single 6'],
])('reads %s as "%s"', (cards, readings) => {
  // The order of the readings is tested too, since applyPlay takes the first that fits. For four
  // trios from 3 to 6, the plane 4-5-6 with three threes has the same key as 3-4-5 with three
  // sixes, so just the first is left.
  expect(
    classifyCombo(cardsOf(cards))
      .map(({ type, main }) => `${type} ${main}`)
      .join(', '),
  ).toBe(readings)
})

it.each([
  ['rj', 'bj', true],
  ['S2', 'SA', true],
  ['H3 S3', 'D3 C3', false],
  ['S4 S5 S6 S7 S8 S9', 'S3 S4 S5 S6 S7', false],
  ['S3 H3 D3 C3', 'S3 S4 S5 S6 S7 S8 S9 ST SJ SQ SK SA', true],
  ['S3 H3 D3 C3', 'S4 H4 D4 C4', false],
  ['S2 H2 D2 C2', 'bj rj', false],
])('knows whether %s beats %s', (cards, previous, beats) => {
  expect(beatsCombo(bestComboOf(cardsOf(cards))!, bestComboOf(cardsOf(previous)))).toBe(beats)
})

it('deals all cards, the same for a seed and others each time', () => {
  const { hands, bottom } = dealHands(1000, 0)
  // Both sides are sorted, so this holds if no card of the 54 is lost or doubled.
  expect([...hands.flat(), ...bottom].sort()).toEqual([...DECK].sort())
  expect(dealHands(1000, 0)).toEqual({ hands, bottom })
  expect(dealHands(1000, 1).bottom).not.toEqual(bottom)
})

const bidAll = (run: DoudizhuRun, ...choices: string[]) =>
  choices.reduce((now, choice) => {
    // The seat comes from the run itself, so the choices are listed in bidding order and not by
    // seat.
    const step = applyBid(now, seatToAct(now), choice)
    // A refused bid hands back the old run; without this check it would go unnoticed here.
    expect(step.reason).toBe('')
    return step.run
  }, run)
/**
 * 1000 % 3 is 1, so seat 1 bids first, then 2, then 0.
 */
const full = (seed = 1000) => createRun({ mode: 'full', seed })

it.each([
  [['call', 'grab', 'grab'], 0],
  [['call', 'pass', 'pass'], 1],
  [['pass', 'pass', 'call'], 0],
])('gives the landlord to whoever bid last: %j', (choices, landlord) => {
  const run = bidAll(full(), ...choices)
  expect(run).toMatchObject({ phase: 'playing', landlord, turn: landlord, bottomRevealed: true })
  // The landlord's 17 cards grow by the 3 from the bottom.
  expect(run.hands.map(({ length }) => length)).toEqual([0, 1, 2].map((seat) => (seat === landlord ? 20 : 17)))
})

it('deals anew three times when nobody bids, then takes the strongest hand', () => {
  const passes = ['pass', 'pass', 'pass']
  // Nine passes use up the three new deals; the next three passes force a landlord.
  const last = bidAll(full(), ...passes, ...passes, ...passes)
  expect(last).toMatchObject({ phase: 'bid', redealCount: 3, hands: dealHands(1000, 3).hands })
  const values = last.hands.map(handValue)
  expect(bidAll(last, ...passes).landlord).toBe(values.indexOf(Math.max(...values)))
  // Jokers 10, twos 6, ace, king and queen 2.4, and 0.8 for the run of five from 3 to 7.
  expect(handValue(cardsOf('rj bj S2 H2 SA SK SQ S3 S4 S5 S6 S7'))).toBe(19.2)
  expect(applyBid(full(), 1, 'grab').reason).toBe('cannot_grab')
  // Seat 1 has called, so seat 2 may grab or pass.
  expect(applyBid(bidAll(full(), 'call'), 2, 'call').reason).toBe('cannot_call')
})

it('goes round until two pass, and ends with an empty hand', () => {
  const hands = ['S8 H8 S3', 'S9 H9 S4', 'ST D5'].map(cardsOf)
  const start = createRun({ level: { id: 1, landlord: 0, seed: 1, hands } })
  const play = (run: DoudizhuRun, seat: number, cards: string) => applyPlay(run, seat, cardsOf(cards))
  expect(applyPass(start, 0).reason).toBe('must_play')
  expect(play(start, 0, 'S8 S3').reason).toBe('bad_shape')
  // Twice the same card reads as a pair, so it is the check of the hand that refuses it.
  expect(play(start, 0, 'S8 S8').reason).toBe('not_owned')
  // Splitting an empty text would give one empty card, so an empty list is passed instead.
  expect(['', 'S8 S3', 'S8 S8', 'S9'].map((cards) => checkPlayerPlay(start, cards ? cardsOf(cards) : []).reason)).toEqual([
    'empty',
    'bad_shape',
    'not_owned',
    'not_owned',
  ])

  const led = play(start, 0, 'S8 H8').run
  expect(play(led, 1, 'S4')).toEqual({ run: led, ok: false, reason: 'too_small' })
  const beaten = play(led, 1, 'S9 H9').run
  // Seats 2 and 0 pass in turn, and the lead goes back to seat 1, whose pair was not beaten.
  const open = applyPass(applyPass(beaten, 2).run, 0).run
  expect(open).toMatchObject({ turn: 1, lastPlay: undefined, passStreak: 0, ply: 4 })
  const over = play(open, 1, 'S4').run
  expect(over).toMatchObject({ phase: 'over', winnerSeat: 1, turn: -1, playCount: [1, 2, 0] })
  expect(applyPass(over, 2).reason).toBe('not_playing')
  // The first run still has its cards, as steps don't change the run they are given.
  expect(start.hands[0]).toEqual(sortHandDesc(hands[0]!))
})

it('names a play by all its cards, and lays it as the lower reading', () => {
  const cards = ofRanks('3456', 3)
  const start = createRun({ level: { id: 1, landlord: 0, seed: 1, hands: [[...cards, 'SK'], ['S9'], ['ST']] } })
  // The plane weighs 10 * 12 + 4 = 124 against 123 for the plane with singles, so it gives the
  // name.
  expect(checkPlayerPlay(start, cards).combo?.type).toBe('plane')
  expect(applyPlay(start, 0, cards).run.lastPlay?.combo).toMatchObject({ type: 'plane_single', main: 5 })
})
