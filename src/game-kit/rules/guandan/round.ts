/**
 * A round of guandan: four seats, of which 0 and 2 play against 1 and 3, until both of a side are out. Seat 0 is the member.
 * Each step takes a round and answers a new one, or why it can't be done.
 */
import { drawRandom, shuffleList, type RandomState } from '../random'
import { PACKS, sortHand, type GuandanCard, type LevelRank } from './cards'
import { checkPlay, classifyPlay, type GuandanPlay } from './plays'

export type Refusal = 'not_playing' | 'not_turn' | 'not_owner' | 'pattern' | 'too_small' | 'must_play'

export interface GuandanRound {
  levelRank: LevelRank
  /** How well the computer plays. */
  difficulty: string
  seed: number
  /** Chance, for the deal and for what the computer does. */
  random: RandomState
  phase: 'playing' | 'over'
  /** Each from the highest card to the lowest. */
  hands: GuandanCard[][]
  turn: number
  /** The play to beat, and who has passed since. Without one, whoever is to act leads. */
  trick: { top?: { seat: number; play: GuandanPlay }; passed: number[] }
  /** The seats that are out, the first one first. */
  finishOrder: number[]
  plays: { seat: number; play: GuandanPlay }[]
  passCount: number
  /** Nobody has won a round that reached its limit of plays and passes. */
  winnerTeam?: number
  maxActions: number
}

export type Step = { round: GuandanRound; reason: Refusal | ''; play?: GuandanPlay }

interface RoundOptions {
  seed?: number
  levelRank?: LevelRank
  difficulty?: string
  starter?: number
  /** In place of cards that are dealt. */
  hands?: GuandanCard[][]
  /** What lies on the table already, and whose it is. */
  top?: { seat: number; cards: GuandanCard[] }
  maxActions?: number
}

const SEATS = [0, 1, 2, 3]
const DEFAULT_SEED = 20260929

export const teamOf = (seat: number): number => seat % 2
export const partnerOf = (seat: number): number => (seat + 2) % 4
export const rivalsOf = (seat: number): number[] => [(seat + 1) % 4, (seat + 3) % 4]

export function createRound({ levelRank = '2', difficulty = 'standard', starter, hands, top, maxActions = 900, ...options }: RoundOptions) {
  const seed = options.seed || DEFAULT_SEED
  const random = { state: seed >>> 0 }
  const cards = hands ? [] : shuffleList(PACKS, () => drawRandom(random))
  const play = top && classifyPlay(top.cards, levelRank)
  const round: GuandanRound = {
    levelRank,
    difficulty,
    seed,
    random,
    phase: 'playing',
    hands: SEATS.map((seat) => sortHand(hands ? (hands[seat] ?? []) : cards.slice(seat * 27, seat * 27 + 27), levelRank)),
    turn: starter ?? 0,
    trick: { passed: [] },
    finishOrder: [],
    plays: [],
    passCount: 0,
    maxActions,
  }
  if (!play) return round
  return { ...round, trick: { top: { seat: top.seat, play }, passed: [] }, turn: starter ?? nextSeat(round, top.seat) }
}

/** The next one with cards. */
const nextSeat = ({ hands }: GuandanRound, seat: number): number =>
  [1, 2, 3, 4].map((steps) => (seat + steps) % 4).find((other) => hands[other]!.length) ?? seat

const refuse = (round: GuandanRound, reason: Refusal): Step => ({ round, reason })
const actionCount = ({ plays, passCount }: GuandanRound): number => plays.length + passCount

export function layCards(round: GuandanRound, seat: number, cards: readonly GuandanCard[]): Step {
  if (round.phase !== 'playing') return refuse(round, 'not_playing')
  if (seat !== round.turn) return refuse(round, 'not_turn')
  if (!cards.length) return refuse(round, 'pattern')
  const ids = new Set(cards.map(({ id }) => id))
  const rest = round.hands[seat]!.filter(({ id }) => !ids.has(id))
  if (rest.length !== round.hands[seat]!.length - cards.length) return refuse(round, 'not_owner')
  const { play, reason } = checkPlay(cards, round.trick.top?.play, round.levelRank)
  if (!play || reason) return refuse(round, reason || 'pattern')

  const laid = settle({
    ...round,
    hands: round.hands.map((hand, i) => (i === seat ? rest : hand)),
    trick: { top: { seat, play }, passed: [] },
    plays: [...round.plays, { seat, play }],
    finishOrder: rest.length ? round.finishOrder : [...round.finishOrder, seat],
  })
  return { round: laid, reason: '', play }
}

export function passTurn(round: GuandanRound, seat: number): Step {
  if (round.phase !== 'playing') return refuse(round, 'not_playing')
  if (seat !== round.turn) return refuse(round, 'not_turn')
  if (!round.trick.top) return refuse(round, 'must_play')
  const trick = { ...round.trick, passed: [...round.trick.passed, seat] }
  return { round: settle({ ...round, trick, passCount: round.passCount + 1 }), reason: '' }
}

/** Who is to act now, or that the round is over. */
function settle(round: GuandanRound): GuandanRound {
  const { hands, trick, turn } = round
  const winnerTeam = [0, 1].find((team) => SEATS.every((seat) => teamOf(seat) !== team || !hands[seat]!.length))
  if (winnerTeam !== undefined) return { ...round, phase: 'over', winnerTeam }
  if (actionCount(round) >= round.maxActions) return { ...round, phase: 'over' }

  const { top, passed } = trick
  const others = SEATS.filter((seat) => seat !== top?.seat && hands[seat]!.length)
  if (!top || passed.length < others.length) return { ...round, turn: nextSeat(round, turn) }
  // Nobody beat it: whoever laid it begins anew, or the next one with cards.
  return { ...round, trick: { passed: [] }, turn: hands[top.seat]!.length ? top.seat : nextSeat(round, top.seat) }
}

/** In which places a side went out, from 1. */
export const placesOf = ({ finishOrder }: GuandanRound, team: number): number[] =>
  finishOrder.flatMap((seat, i) => (teamOf(seat) === team ? [i + 1] : []))
