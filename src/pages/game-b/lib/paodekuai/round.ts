/** A paodekuai endgame: three hands, and whoever lays their last card first wins. Rounds are never changed, only replaced. */
import type { DifficultyId } from './difficulties'
import { beats, cardsIn, classify, listPlays, type Flaw, type Play } from './plays'
import type { PaodekuaiPuzzle } from './puzzles'

export interface PaodekuaiRound {
  puzzleId: string
  difficulty: DifficultyId
  /** The first play must hold the three of spades. */
  leadsWithThree: boolean
  /** In the order of ranks. Seat 0 is the member's. */
  hands: string[][]
  turn: number
  /** The play to beat; without it, whoever is to act leads. */
  top?: { seat: number; play: Play }
  /** Since that play. */
  passes: number
  /** All that was done, also before the round began; without cards it was a pass. */
  rows: { seat: number; cards: string[] }[]
  winner?: number
}

export type Refusal = 'not_your_turn' | 'not_in_hand' | 'cannot_beat' | 'must_lead_spade_three' | 'must_play' | 'completed' | Flaw

export interface Step {
  round: PaodekuaiRound
  /** It was refused, and the round is as before. */
  reason?: Refusal
}

export const THREE_OF_SPADES = 'S3'

export const playedBy = ({ rows }: PaodekuaiRound, seat?: number): number =>
  rows.reduce((sum, row) => sum + (seat === undefined || row.seat === seat ? row.cards.length : 0), 0)
/** Cards that the computer players still hold. */
export const leftToRivals = ({ hands }: PaodekuaiRound): number => hands[1]!.length + hands[2]!.length

const mustLeadThree = (round: PaodekuaiRound) => round.leadsWithThree && !playedBy(round)
const after = (seat: number) => (seat + 1) % 3

/** The member moves first: they lead, or answer what the last seat has laid. */
export function buildRound({ id, difficulty, cards }: PaodekuaiPuzzle): PaodekuaiRound {
  const [mine = [], next = [], last = [], laid = []] = cards.split('|').map((text) => cardsIn(text))
  return {
    puzzleId: id,
    difficulty,
    leadsWithThree: !laid.length && mine.includes(THREE_OF_SPADES),
    hands: [mine, next, last],
    turn: 0,
    top: laid.length ? { seat: 2, play: classify(laid).play! } : undefined,
    passes: 0,
    rows: laid.length ? [{ seat: 2, cards: laid }] : [],
  }
}

export function legalPlays(round: PaodekuaiRound, seat = round.turn): Play[] {
  if (round.winner !== undefined) return []
  const plays = listPlays(round.hands[seat]!, round.top?.play)
  const opening = mustLeadThree(round) ? plays.filter(({ cards }) => cards.includes(THREE_OF_SPADES)) : []
  return opening.length ? opening : plays
}

export function layCards(round: PaodekuaiRound, seat: number, givenCards: readonly string[]): Step {
  const refuse = (reason: Refusal) => ({ round, reason })
  if (round.winner !== undefined) return refuse('completed')
  if (seat !== round.turn) return refuse('not_your_turn')
  const { play, reason } = classify(givenCards)
  if (!play) return refuse(reason!)
  const hand = round.hands[seat]!
  if (!play.cards.every((card) => hand.includes(card))) return refuse('not_in_hand')
  if (mustLeadThree(round) && !play.cards.includes(THREE_OF_SPADES)) return refuse('must_lead_spade_three')
  if (!beats(play, round.top?.play)) return refuse('cannot_beat')

  const rest = hand.filter((card) => !play.cards.includes(card))
  return {
    round: {
      ...round,
      hands: round.hands.map((cards, at) => (at === seat ? rest : cards)),
      turn: rest.length ? after(seat) : 0,
      top: { seat, play },
      passes: 0,
      rows: [...round.rows, { seat, cards: play.cards }],
      winner: rest.length ? undefined : seat,
    },
  }
}

/** Nobody has to beat a play. After two passes, whoever laid it leads. */
export function passTurn(round: PaodekuaiRound, seat: number): Step {
  const { top, winner } = round
  if (winner !== undefined) return { round, reason: 'completed' }
  if (seat !== round.turn) return { round, reason: 'not_your_turn' }
  if (!top) return { round, reason: 'must_play' }
  const passes = round.passes + 1
  const rows = [...round.rows, { seat, cards: [] }]
  return {
    round: passes < 2 ? { ...round, rows, passes, turn: after(seat) } : { ...round, rows, passes: 0, turn: top.seat, top: undefined },
  }
}
