/**
 * A practice round: fixed hands, in which the member sits on seat 0 and leads first. The games differ by a table:
 *   let round = dealRound(hands)
 *   const { round: next, reason } = layCards(PAODEKUAI, round, 0, ids)      or passTurn; a refused move says why
 *   turnOf(PAODEKUAI, round, 'easy')                                        what the computer would do, also as a hint
 */
import { beats, costOf, isBomb, listPlays, readPlay, sortCards, type PlaySizes, type PracticeCard, type PracticePlay } from './plays'

export interface PracticeRules {
  sizes: PlaySizes
  /** The side of each seat. The member's is 0. */
  sides: readonly number[]
  /** So many of a side must be out. */
  outs: number
  /** How a computer seat errs: one of its plays, the cheapest first, or nothing to pass. */
  choose: (plays: PracticePlay[], round: PracticeRound, level: string) => PracticePlay | undefined
}

export interface PracticeAction {
  seat: number
  /** Without one, the seat passed. */
  play?: PracticePlay
}

export interface PracticeRound {
  hands: PracticeCard[][]
  turn: number
  /** What is to be beaten, and whose it is. Whoever leads finds nothing. */
  top?: Required<PracticeAction>
  /** How many have passed since. */
  passes: number
  history: PracticeAction[]
  /** Who is out, in this order. */
  out: number[]
  /** The side that has won. */
  winner?: number
}

export type Refusal = 'not_your_turn' | 'nothing_chosen' | 'no_play' | 'too_small' | 'must_lead'
export interface Step {
  /** As it was, where the move is refused. */
  round: PracticeRound
  reason?: Refusal
}

export const dealRound = (hands: PracticeCard[][]): PracticeRound => ({
  hands: hands.map(sortCards),
  turn: 0,
  passes: 0,
  history: [],
  out: [],
})

export const playsIn = ({ history }: PracticeRound): number => history.filter(({ play }) => play).length
const mayAct = ({ winner, turn }: PracticeRound, seat: number) => winner === undefined && turn === seat

/** The next seat that still holds cards. */
function nextSeat(hands: PracticeCard[][], seat: number): number {
  const next = (seat + 1) % hands.length
  return hands[next]!.length ? next : nextSeat(hands, next)
}

export function layCards({ sizes, sides, outs }: PracticeRules, round: PracticeRound, seat: number, ids: readonly string[]): Step {
  const refused = (reason: Refusal): Step => ({ round, reason })
  if (!mayAct(round, seat)) return refused('not_your_turn')
  if (!ids.length) return refused('nothing_chosen')
  const cards = round.hands[seat]!.filter(({ id }) => ids.includes(id))
  const play = cards.length === new Set(ids).size ? readPlay(cards, sizes) : undefined
  if (!play) return refused('no_play')
  if (!beats(play, round.top?.play)) return refused('too_small')

  const hands = round.hands.map((hand) => hand.filter((card) => !cards.includes(card)))
  const isOut = !hands[seat]!.length
  const out = isOut ? [...round.out, seat] : round.out
  const isOver = isOut && out.filter((other) => sides[other] === sides[seat]).length === outs
  return {
    round: {
      hands,
      turn: isOver ? seat : nextSeat(hands, seat),
      top: { seat, play },
      passes: 0,
      history: [...round.history, { seat, play }],
      out,
      ...(isOver && { winner: sides[seat] }),
    },
  }
}

/** Once all others have passed, the last to play leads again, or whoever comes after them if they are out. */
export function passTurn(round: PracticeRound, seat: number): Step {
  const { hands, top } = round
  if (!mayAct(round, seat)) return { round, reason: 'not_your_turn' }
  if (!top) return { round, reason: 'must_lead' }
  const passes = round.passes + 1
  const history = [...round.history, { seat }]
  const others = hands.filter((hand, other) => hand.length && other !== top.seat).length
  if (passes < others) return { round: { ...round, passes, history, turn: nextSeat(hands, seat) } }
  return { round: { ...round, passes: 0, history, top: undefined, turn: hands[top.seat]!.length ? top.seat : nextSeat(hands, top.seat) } }
}

/** What the computer lays for the seat to act: nothing, if it passes. The same round always gives the same. */
export function turnOf(rules: PracticeRules, round: PracticeRound, level: string): PracticePlay | undefined {
  const hand = round.hands[round.turn]!
  const plays = round.winner === undefined ? listPlays(hand, rules.sizes, round.top?.play) : []
  const last = plays.find(({ cards }) => cards.length === hand.length)
  if (last || !plays.length) return last
  const gentle = plays.filter((play) => !isBomb(play))
  const cheapest = (gentle.length ? gentle : plays).sort((a, b) => costOf(a, !round.top) - costOf(b, !round.top))
  return rules.choose(cheapest, round, level)
}

export function computerStep(rules: PracticeRules, round: PracticeRound, level: string): Step {
  const play = turnOf(rules, round, level)
  const ids = play?.cards.map(({ id }) => id)
  return ids ? layCards(rules, round, round.turn, ids) : passTurn(round, round.turn)
}
