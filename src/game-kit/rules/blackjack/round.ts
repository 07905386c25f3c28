/**
 * A round of blackjack: up to four seats against a dealer who plays by fixed rules.
 *   let round = dealRound({ sceneId: 'rookie', uids: ['player', 'bot-2'], bet: 5 }, random)
 *   const { round: next, reason } = act(round, 0, 'hit', random)        a refused action says why, and the round stays as it was
 * As soon as no seat has a hand to play, the dealer plays, and the round is settled.
 */
import { CARD_RANKS, CARD_SUITS, type PlayingCard } from '../cards'
import { shuffleList, type Random } from '../random'
import { cardValue, gainOf, handValue, outcomeOf, type Outcome } from './hand'
import { sceneById, type BlackjackScene } from './scenes'

export interface BlackjackSeat {
  uid: string
  /** What each of its hands stakes; a doubled one twice as much. */
  bet: number
  hands: PlayingCard[][]
  /** One for each hand. */
  doubled: boolean[]
  stand: boolean[]
}

export interface SeatResult {
  uid: string
  /** What all hands together gained. */
  delta: number
  outcomes: Outcome[]
}

export interface BlackjackRound {
  sceneId: string
  /** The shoe, and the place of its next card. */
  deck: PlayingCard[]
  deckPos: number
  /** How often a new shoe was needed. */
  shuffleCount: number
  dealer: PlayingCard[]
  /** The dealer's second card, face down until all seats have played. */
  dealerHole?: PlayingCard
  /** What the dealer drew then. */
  dealerDraws: PlayingCard[]
  seats: BlackjackSeat[]
  phase: 'player' | 'settled'
  /** -1 when nobody is to act. */
  turnSeat: number
  result?: { seats: SeatResult[] }
}

/** In rooms, an action travels as its place in this list, counted from 1. */
export const ACTIONS = ['hit', 'stand', 'double', 'split'] as const
export type BlackjackAction = (typeof ACTIONS)[number]
export type Refusal = 'over' | 'not_your_turn' | 'illegal'
export interface Step {
  round: BlackjackRound
  reason?: Refusal
}

/** With less than this share of it left, a shoe is replaced. What lies on the table may then come again. */
const LAST_OF_SHOE = 0.25
const MOST_DRAWS = 64

const PACK: PlayingCard[] = CARD_SUITS.flatMap((suit) => CARD_RANKS.map((rank) => ({ suit, rank })))
export const newShoe = (decks: number, random: Random): PlayingCard[] =>
  shuffleList(Array.from({ length: decks }, () => PACK).flat(), random)

function draw(round: BlackjackRound, random: Random): PlayingCard {
  if (!round.deck.length || round.deck.length - round.deckPos < round.deck.length * LAST_OF_SHOE) {
    round.deck = newShoe(sceneById(round.sceneId).decks, random)
    round.deckPos = 0
    round.shuffleCount++
  }
  return round.deck[round.deckPos++]!
}

// ── hands and seats ──
export const isFinished = ({ hands, doubled, stand }: BlackjackSeat, hand: number): boolean => {
  const { isBust, isBlackjack } = handValue(hands[hand]!)
  return !hands[hand]!.length || isBust || isBlackjack || !!doubled[hand] || !!stand[hand]
}
/** The hand that a seat plays now, or -1. It plays them one after another. */
export const activeHand = (seat: BlackjackSeat): number => seat.hands.findIndex((_, hand) => !isFinished(seat, hand))

/** Whoever waits has no cards yet. */
export type SeatStatus = 'waiting' | 'playing' | 'bust' | 'blackjack' | 'stand'
export function seatStatus(seat: BlackjackSeat): SeatStatus {
  if (!seat.hands.flat().length) return 'waiting'
  if (activeHand(seat) >= 0) return 'playing'
  const values = seat.hands.map(handValue)
  return values.every(({ isBust }) => isBust) ? 'bust' : values.every(({ isBlackjack }) => isBlackjack) ? 'blackjack' : 'stand'
}

/** What a seat may do; nothing unless it is its turn, and a hand is left to play. */
export function legalActions(round: BlackjackRound, seatIndex: number): BlackjackAction[] {
  const seat = round.seats[seatIndex]
  if (round.phase !== 'player' || round.turnSeat !== seatIndex || !seat) return []
  const cards = seat.hands[activeHand(seat)]
  if (!cards) return []
  const isPair = cards.length === 2 && cardValue(cards[0]!) === cardValue(cards[1]!)
  const may: Record<BlackjackAction, boolean> = {
    hit: true,
    stand: true,
    double: cards.length === 2,
    split: isPair && seat.hands.length < sceneById(round.sceneId).maxSplitHands,
  }
  return ACTIONS.filter((action) => may[action])
}

// ── the round ──
interface Table {
  sceneId: string
  uids: readonly string[]
  bet: number
}

export function dealRound({ sceneId, uids, bet }: Table, random: Random): BlackjackRound {
  const round: BlackjackRound = {
    sceneId,
    deck: newShoe(sceneById(sceneId).decks, random),
    deckPos: 0,
    shuffleCount: 0,
    dealer: [],
    dealerDraws: [],
    seats: uids.map((uid) => ({ uid, bet, hands: [[]], doubled: [false], stand: [false] })),
    phase: 'player',
    turnSeat: 0,
  }
  const dealSeats = () => round.seats.forEach(({ hands }) => hands[0]!.push(draw(round, random)))
  dealSeats()
  round.dealer.push(draw(round, random))
  dealSeats()
  round.dealerHole = draw(round, random)
  return goOn(round, random)
}

const copyOf = (round: BlackjackRound): BlackjackRound => ({
  ...round,
  dealer: [...round.dealer],
  seats: round.seats.map((seat) => ({
    ...seat,
    hands: seat.hands.map((hand) => [...hand]),
    doubled: [...seat.doubled],
    stand: [...seat.stand],
  })),
})

export function act(round: BlackjackRound, seatIndex: number, action: BlackjackAction, random: Random): Step {
  if (round.phase !== 'player') return { round, reason: 'over' }
  if (round.turnSeat !== seatIndex) return { round, reason: 'not_your_turn' }
  if (!legalActions(round, seatIndex).includes(action)) return { round, reason: 'illegal' }

  const next = copyOf(round)
  const { hands, doubled, stand } = next.seats[seatIndex]!
  const hand = activeHand(next.seats[seatIndex]!)
  const cards = hands[hand]!
  if (action === 'stand') stand[hand] = true
  else if (action === 'split') {
    const [keptCard, moved] = cards as [PlayingCard, PlayingCard]
    hands.splice(hand, 1, [keptCard, draw(next, random)], [moved, draw(next, random)])
    doubled.splice(hand, 0, false)
    stand.splice(hand, 0, false)
  } else {
    cards.push(draw(next, random))
    doubled[hand] = action === 'double'
  }
  return { round: goOn(next, random) }
}

/** A seat whose player has gone plays no more; its hands count as they lie. */
export function standUp(round: BlackjackRound, seatIndex: number, random: Random): BlackjackRound {
  if (round.phase !== 'player') return round
  const next = copyOf(round)
  next.seats[seatIndex]!.stand.fill(true)
  return goOn(next, random)
}

/** The next seat with a hand to play; after the last one the dealer's turn. */
function goOn(round: BlackjackRound, random: Random): BlackjackRound {
  round.turnSeat = round.seats.findIndex((seat, index) => index >= round.turnSeat && activeHand(seat) >= 0)
  return round.turnSeat < 0 ? settle(round, random) : round
}

export function dealerMustHit(cards: readonly PlayingCard[], { soft17Hit }: Pick<BlackjackScene, 'soft17Hit'>): boolean {
  const { total, soft } = handValue(cards)
  return total < 17 || (total === 17 && soft && soft17Hit)
}

/** What all hands of a seat gained together. */
export const deltaOf = ({ bet, doubled }: BlackjackSeat, outcomes: readonly Outcome[]): number =>
  outcomes.reduce((sum, outcome, hand) => sum + gainOf(outcome, doubled[hand] ? 2 * bet : bet), 0)

function settle(round: BlackjackRound, random: Random): BlackjackRound {
  const scene = sceneById(round.sceneId)
  const dealer = [...round.dealer, round.dealerHole!]
  const dealerDraws: PlayingCard[] = []
  while (dealerMustHit(dealer, scene) && dealerDraws.length < MOST_DRAWS) {
    const card = draw(round, random)
    dealer.push(card)
    dealerDraws.push(card)
  }
  const seats = round.seats.map((seat): SeatResult => {
    const outcomes = seat.hands.map((cards) => outcomeOf(cards, dealer))
    return { uid: seat.uid, outcomes, delta: deltaOf(seat, outcomes) }
  })
  return { ...round, dealer, dealerHole: undefined, dealerDraws, phase: 'settled', turnSeat: -1, result: { seats } }
}

/** How it went for a seat of a settled round as a whole: after a split, what its hands gained together decides, or would have. */
export function seatOutcome({ seats, result }: BlackjackRound, seatIndex: number): Outcome {
  const { outcomes, delta } = result!.seats[seatIndex]!
  if (outcomes.length === 1) return outcomes[0]!
  const seat = seats[seatIndex]!
  const gain = seat.bet ? delta : deltaOf({ ...seat, bet: 1 }, outcomes)
  return gain > 0 ? 'win' : gain < 0 ? 'lose' : 'push'
}

/** What a computer seat does. It never splits. */
export function computerAction(round: BlackjackRound, seatIndex: number): BlackjackAction {
  const seat = round.seats[seatIndex]!
  const cards = seat.hands[activeHand(seat)]!
  const { total } = handValue(cards)
  if (total === 11 && cards.length === 2) return 'double'
  return total < 17 ? 'hit' : 'stand'
}
