import { expect, it } from 'vitest'
import { choosePlay, computerTurn, hintFor, playsToEmpty, type Policy } from './computer'
import { scoreOf } from './difficulties'
import { beats, cardsIn, classify, listPlays } from './plays'
import { lineOf, PUZZLES } from './puzzles'
import { buildRound, layCards, legalPlays, passTurn, type PaodekuaiRound } from './round'

const playOf = (cards: string) => classify(cardsIn(cards)).play!
const nameOf = (cards: string) => {
  const { play, reason } = classify(cardsIn(cards))
  return play ? `${play.type} ${play.rank}` : reason
}

it.each([
  ['', 'empty'],
  ['S3 H4 D5', 'straight 5'],
  ['SK HA D2', 'two_in_straight'],
  ['S2 H3 D4', 'not_consecutive'],
  ['S3 H4', 'rank_mismatch'],
  ['S3 H3 S4 H4', 'too_short'],
  ['S3 H3 S4 H4 S5 H5', 'straight_pair 5'],
  ['S3 H3 S4 H4 S6 H6', 'not_consecutive'],
  ['S3 H3 D3', 'triple 3'],
  ['S3 H3 D3 SK', 'triple_one 3'],
  ['S3 H3 D3 S4 H4', 'unknown'],
  ['S2 H2 D2 C2', 'bomb 15'],
])('reads %j as %s', (cards, name) => expect(nameOf(cards)).toBe(name))

it.each([
  ['S4 H4 D4 C4', 'S3 H3 D3 C3', true],
  ['S3 H3 D3 C3', 'S3 S4 S5 S6 S7 S8 S9 S10 SJ SQ', true],
  ['S2 H2', 'S3 H3 D3 C3', false],
  ['S5 S6 S7 S8 S9', 'S6 S7 S8 S9', false],
  ['S4 H4 D4 S3', 'S3 H3 D3 SA', true],
])('%s on %s: %s', (play, target, does) => expect(beats(playOf(play), playOf(target))).toBe(does))

it('lists each play of a hand once, and nothing else', () => {
  const hand = cardsIn('S3 H3 D3 S4 H4 S5 H5 S2')
  const all = Array.from({ length: 2 ** hand.length }, (_, set) => hand.filter((_card, i) => set & (1 << i)))
  const kinds = (lists: string[][]) =>
    new Set(
      lists
        .map((cards) => classify(cards).play)
        .filter(Boolean)
        .map((play) => `${play!.type} ${play!.rank} ${play!.cards.map((card) => card.slice(1)).join()}`),
    )
  const listed = listPlays(hand).map(({ cards }) => cards)
  expect(kinds(listed)).toEqual(kinds(all))
  expect(kinds(listed).size).toBe(listed.length)
})

const roundOf = (cards: string, more: Partial<PaodekuaiRound> = {}): PaodekuaiRound => ({
  ...buildRound({ id: 'x', difficulty: 'steady', cards, line: '' }),
  ...more,
})

it('goes round the table, and says why a step is refused', () => {
  const round = roundOf('S3 H4 C9 | S5 SK | S6 HK')
  const lay = (cards: string, seat = 0) => layCards(round, seat, cards.split(' ')).reason
  expect([lay('H4'), lay('S5', 1), lay('S3 S4'), lay('C3'), passTurn(round, 0).reason]).toEqual([
    'must_lead_spade_three',
    'not_your_turn',
    'rank_mismatch',
    'not_in_hand',
    'must_play',
  ])
  const led = layCards(round, 0, ['S3']).round
  expect(layCards({ ...led, turn: 0 }, 0, ['H4']).reason).toBeUndefined()
  const answered = layCards(led, 1, ['SK']).round
  const passed = passTurn(passTurn(answered, 2).round, 0).round
  expect([passed.turn, passed.top, passed.passes]).toEqual([1, undefined, 0])
  const over = layCards(passed, 1, ['S5']).round
  expect([over.winner, over.turn, legalPlays(over), passTurn(over, 0).reason]).toEqual([1, 0, [], 'completed'])
  expect(scoreOf(over)).toBe(6)
  expect(scoreOf({ ...over, winner: 0 })).toBe(2 * 55)
  expect(layCards(roundOf('S9 | S8 | S7 | H10'), 0, ['S9']).reason).toBe('cannot_beat')
})

it.each<[string, Policy, string, number, string]>([
  ['goes out at once', 'naive', 'S9 H9 D9 | S3 | S4 | ', 0, 'S9 H9 D9'],
  ['leads with what empties its hand soonest', 'sharp', 'S3 H4 D5 C9 | S6 S7 | S6 S7', 0, 'S3 H4 D5'],
  ['leads with as many as it can', 'steady', 'S3 H4 D5 C9 | S6 S7 | S6 S7', 0, 'S3 H4 D5'],
  ['leads with the lowest', 'novice', 'S3 H4 D5 C9 | S6 S7 | S6 S7', 0, 'S3'],
  ['keeps its pair', 'steady', 'S9 H9 CK S3 | S6 S7 | S6 S7 | S8', 0, 'CK'],
  ['keeps its bomb while there is time', 'steady', 'S3 S4 S5 S6 | H9 D9 C9 S9 H3 H4 | S6 S7 | SA', 1, ''],
  ['bombs whoever is nearly out', 'steady', 'S3 S4 S5 | H9 D9 C9 S9 H3 H4 | S6 S7 | SA', 1, 'S9 H9 D9 C9'],
  ['breaks a pair rather than let the member go', 'sharp', 'S3 S4 | H9 D9 HK DK H3 H4 | S6 S7 | S8', 1, 'H9'],
])('%s', (_, policy, cards, seat, laid) => {
  expect(choosePlay(roundOf(cards, { leadsWithThree: false }), seat, policy, () => 0.1)?.cards.join(' ') ?? '').toBe(laid)
})

it('counts the plays that a hand takes', () => {
  expect(['', 'S3', 'S3 H4 D5 C9', 'S3 H3 D3 C9 SK'].map((hand) => playsToEmpty(cardsIn(hand)))).toEqual([0, 1, 2, 2])
})

/** The member follows a line or a policy, the computer its own difficulty. */
function playOut(round: PaodekuaiRound, member: (round: PaodekuaiRound) => PaodekuaiRound): number {
  while (round.winner === undefined) round = round.turn ? computerTurn(round) : member(round)
  return round.winner
}

it('has twelve puzzles of each difficulty that the hints win, and from the second on no careless play', () => {
  expect(PUZZLES).toHaveLength(36)
  for (const puzzle of PUZZLES) {
    const line = lineOf(puzzle)
    const winner = playOut(buildRound(puzzle), (round) => {
      const cards = hintFor(round, line.shift())!
      return cards.length ? layCards(round, 0, cards).round : passTurn(round, 0).round
    })
    expect([puzzle.id, winner]).toEqual([puzzle.id, 0])
    if (puzzle.difficulty === 'novice') continue
    const wins = (['naive', 'novice', 'steady', 'sharp'] as const).filter(
      (policy) => !playOut(buildRound(puzzle), (round) => computerTurn(round, policy)),
    )
    expect([puzzle.id, wins]).toEqual([puzzle.id, []])
  }
})

it('hints at what a sharp player would do beside the line', () => {
  const round = roundOf('S9 H9 CK S4 | S6 S7 | S6 S7 | S8')
  expect([hintFor(round, []), hintFor(round, ['S9']), hintFor(round, ['S4']), hintFor(round)]).toEqual([[], ['S9'], ['CK'], ['CK']])
  expect(hintFor(roundOf('S4 | S6 S7 | S6 S7 | S8'))).toBeUndefined()
})
