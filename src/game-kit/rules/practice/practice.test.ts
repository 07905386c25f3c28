import { expect, it } from 'vitest'
import { seededRandom } from '../random'
import { DEALS, dealRanks } from './deals'
import { DOUDIZHU, GUANDAN, PAODEKUAI } from './games'
import { costOf, listPlays, readPlay, type PracticeCard, type PracticePlay } from './plays'
import { computerStep, dealRound, layCards, passTurn, turnOf, type PracticeRound, type PracticeRules } from './round'

const cardsOf = (ranks: string): PracticeCard[] =>
  ranks.split(' ').map((rank, i) => ({ id: `${rank}-${i}`, rank: Number(rank), suit: 'spade' }))
const dealt = (...hands: string[]) => dealRound(hands.map(cardsOf))
const idsOf = (cards: PracticeCard[] = []) => cards.map(({ id }) => id)
const ranksOf = (play?: PracticePlay) => play?.cards.map(({ rank }) => rank).join(' ')
/** Seats lay these ranks in turn; nothing passes. */
function played(rules = DOUDIZHU, start: PracticeRound, ...turns: string[]): PracticeRound {
  return turns.reduce((round, ranks) => {
    const hand = [...round.hands[round.turn]!]
    const ids = ranks
      ? ranks.split(' ').map(
          (rank) =>
            hand.splice(
              hand.findIndex((card) => card.rank === Number(rank)),
              1,
            )[0]!.id,
        )
      : []
    const { round: next, reason } = ranks ? layCards(rules, round, round.turn, ids) : passTurn(round, round.turn)
    if (reason) throw new Error(`${ranks || 'pass'}: ${reason}`)
    return next
  }, start)
}

it.each([
  ['16 17', 'rocket 17', undefined, undefined],
  ['16 14', undefined, undefined, undefined],
  ['8 8 8 8', 'bomb 8', 'bomb 8', 'bomb 8'],
  ['8 8 8 8 8 8 8 8', undefined, undefined, 'bomb 8'],
  ['8 8 8 8 9', undefined, undefined, undefined],
  ['16 16 17 17', undefined, undefined, 'joker_bomb 17'],
  ['4 4 5 5', undefined, undefined, undefined],
  ['3 9 9 9', 'triple_single 9', 'triple_single 9', undefined],
  ['3 3 9 9 9', 'triple_pair 9', 'triple_pair 9', 'triple_pair 9'],
  ['5 6 7 8', undefined, undefined, undefined],
  ['9 5 7 6 8', 'straight 5', 'straight 5', 'straight 5'],
  ['5 6 7 8 9 10', 'straight 5', 'straight 5', undefined],
  ['11 12 13 14 15', undefined, undefined, undefined],
  ['4 4 5 5 6 6', 'pair_straight 4', 'pair_straight 4', 'pair_straight 4'],
  ['3 3 3 4 4 4', 'airplane 3', 'airplane 3', undefined],
  ['3 3 3 4 4 4 5 6', undefined, undefined, undefined],
])('reads %s in each game', (ranks, ...expected) => {
  const read = [DOUDIZHU, PAODEKUAI, GUANDAN].map(({ sizes }) => readPlay(cardsOf(ranks), sizes))
  expect(read.map((play) => play && `${play.type} ${play.key}`)).toEqual(expected)
})

it('refuses a move with its reason, and leaves the round as it was', () => {
  const start = dealt('5 9 9', '4 10 10', '6 7')
  const ids = idsOf(start.hands[0])
  const lay = (seat: number, ...chosen: string[]) => layCards(DOUDIZHU, start, seat, chosen).reason
  expect([passTurn(start, 0).reason, lay(1, '4-0'), lay(0), lay(0, '4-0'), lay(0, ids[0]!, ids[1]!)]).toEqual([
    'must_lead',
    'not_your_turn',
    'nothing_chosen',
    'no_play',
    'no_play',
  ])
  const after = played(DOUDIZHU, start, '5')
  expect(layCards(DOUDIZHU, after, 1, ['4-0'])).toEqual({ round: after, reason: 'too_small' })
})

it('clears the table when all others have passed, also for somebody who is out', () => {
  expect(played(DOUDIZHU, dealt('5 9', '4 10', '6 7'), '5', '', '')).toMatchObject({ turn: 0, top: undefined, passes: 0 })
  const out = played(GUANDAN, dealt('5', '4 10', '6 7', '3 3'), '5', '', '', '')
  expect(out).toMatchObject({ turn: 1, top: undefined, out: [0] })
})

it('ends when one is out, or both of a side in guandan', () => {
  expect(played(DOUDIZHU, dealt('5 9', '10', '6 7'), '5', '10').winner).toBe(1)
  expect(played(GUANDAN, dealt('5', '3 3', '6', '8'), '5', '', '6')).toMatchObject({ winner: 0, turn: 2, out: [0, 2] })
})

it('spares a partner, but goes out over them, and stops a rival who is nearly out', () => {
  const farmers = played(DOUDIZHU, dealt('5 9 9', '8 8 3', '10 11'), '5', '8')
  expect(turnOf(DOUDIZHU, farmers, 'hard')).toBeUndefined()
  expect(ranksOf(turnOf(DOUDIZHU, { ...farmers, hands: [farmers.hands[0]!, farmers.hands[1]!, cardsOf('11')] }, 'hard'))).toBe('11')

  const partners = played(GUANDAN, dealt('5 9 9', '3 4 6 6', '10 11', '7 8 8'), '5', '')
  expect(turnOf(GUANDAN, partners, 'hard')).toBeUndefined()
  expect(ranksOf(turnOf(GUANDAN, { ...partners, hands: [...partners.hands.slice(0, 3), cardsOf('7 8')] }, 'hard'))).toBe('10')
})

it('keeps a bomb while it holds many cards, and lays it as its last four', () => {
  const against = (hand: string) => turnOf(PAODEKUAI, played(PAODEKUAI, dealt('14 3 3', hand, '6 7'), '14'), 'none')
  expect(ranksOf(against('4 4 4 4 9'))).toBeUndefined()
  expect(ranksOf(against('4 4 4 4'))).toBe('4 4 4 4')
})

it('deals each card once, and no rank more often than there are suits', () => {
  for (const hands of Object.values(DEALS).flatMap((levels) => Object.values(levels)))
    expect(new Set(idsOf(hands.flat())).size).toBe(hands.flat().length)
  expect(() => dealRanks('3 3 3; 3 3')).toThrow('3')
})

/** Somebody who mostly makes the cheapest play. */
function playThrough(rules: PracticeRules, hands: PracticeCard[][], level: string, seed: number): PracticeRound {
  const random = seededRandom(seed, 1)
  let round = dealRound(hands)
  while (round.winner === undefined) {
    const plays = listPlays(round.hands[0]!, rules.sizes, round.top?.play).sort((a, b) => costOf(a, !round.top) - costOf(b, !round.top))
    const ownPlay = plays[random() < 0.25 ? Math.floor(random() * plays.length) : 0]
    const step = round.turn
      ? computerStep(rules, round, level)
      : ownPlay
        ? layCards(rules, round, 0, idsOf(ownPlay.cards))
        : passTurn(round, 0)
    if (step.reason) throw new Error(step.reason)
    round = step.round
  }
  return round
}
const fixed = Object.entries({ doudizhu: DOUDIZHU, paodekuai: PAODEKUAI, guandan: GUANDAN }).flatMap(([game, rules]) =>
  Object.entries(DEALS[game as keyof typeof DEALS]).map(([level, hands]) => ({ game, level, rules, hands })),
)
it.each(fixed)('$game, $level: can be won and lost', ({ rules, hands, level }) => {
  const winners = Array.from({ length: 40 }, (_, seed) => playThrough(rules, hands, level, seed + 1).winner)
  expect(new Set(winners.map((winner) => winner === 0)).size).toBe(2)
})
