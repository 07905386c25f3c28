/** How a blackjack table looks: its seats and hands with what is said of each. */
import type { TableCard } from '@/components/game/cards/types'
import type { PlayingCard } from '@/game-kit/rules/cards'
import { handValue, type Outcome } from '@/game-kit/rules/blackjack/hand'
import { activeHand, seatOutcome, seatStatus, type BlackjackRound, type BlackjackSeat } from '@/game-kit/rules/blackjack/round'
import { textsOf } from '@/utils/i18n'
import './texts'

const say = textsOf('blackjackPage')

/** Gold for a blackjack, red for what is lost. */
export type Tone = '' | 'gold' | 'good' | 'bad'
export interface HandView {
  cards: (TableCard | undefined)[]
  total: number
  /** What is to be known besides: "bust", "doubled". */
  note?: string
  tone: Tone
  lit?: boolean
}
export interface SeatView {
  id: number
  name: string
  icon?: string
  person?: { nickname?: string; avatar?: string }
  hands: HandView[]
  lit: boolean
  did: string
  tone: Tone
}

const TONES: Record<Outcome, Tone> = { blackjack: 'gold', win: 'good', push: '', lose: 'bad', bust: 'bad' }
const STATUS_TAGS = {
  bust: 'seatBustTag',
  blackjack: 'seatBlackjackTag',
  stand: 'seatStandTag',
  waiting: 'seatWaitTag',
  playing: '',
} as const

const cardsOf = (cards: readonly PlayingCard[]): TableCard[] => cards.map((card, i) => ({ ...card, id: `${i}${card.suit}${card.rank}` }))

/** "+7.5", "−5": what a seat gained. */
export const gainText = (delta: number): string => `${delta > 0 ? '+' : delta < 0 ? '−' : ''}${Math.abs(delta)}`

/** What the dealer drew is laid card by card. The second card counts only once it is turned up. */
export function dealerView({ dealer, dealerHole, dealerDraws }: BlackjackRound, revealed: number): HandView {
  const open = dealer.slice(0, dealer.length - dealerDraws.length + revealed)
  const { total, isBust, isBlackjack } = handValue(open)
  return {
    cards: [...cardsOf(open), ...(dealerHole ? [undefined] : [])],
    total,
    note: isBust ? say('seatBustTag') : isBlackjack ? say('seatBlackjackTag') : '',
    tone: isBust ? 'bad' : isBlackjack ? 'gold' : '',
  }
}

function handsOf(seat: BlackjackSeat, isActing: boolean): HandView[] {
  const active = isActing ? activeHand(seat) : -1
  return seat.hands.map((cards, hand) => {
    const { total, isBust, isBlackjack } = handValue(cards)
    return {
      cards: cardsOf(cards),
      total,
      note: isBust ? say('seatBustTag') : isBlackjack ? say('seatBlackjackTag') : seat.doubled[hand] ? say('handDouble') : '',
      tone: isBust ? 'bad' : isBlackjack ? 'gold' : '',
      lit: hand === active,
    }
  })
}

interface Person {
  name: string
  icon?: string
  person?: SeatView['person']
}

/** `isOver`: all cards lie open, and each seat says what it gained. */
export function seatsView(round: BlackjackRound, people: readonly Person[], isOver: boolean): SeatView[] {
  return round.seats.map((seat, id) => {
    const lit = round.turnSeat === id
    const result = isOver ? round.result?.seats[id] : undefined
    const status = seatStatus(seat)
    return {
      id,
      ...people[id]!,
      lit,
      hands: handsOf(seat, lit),
      did: result
        ? seat.bet
          ? say('points', { n: gainText(result.delta) })
          : say(`${seatOutcome(round, id)}Tag`)
        : say(STATUS_TAGS[status] || (lit ? 'seatActive' : 'seatWaitTag')),
      tone: result ? TONES[seatOutcome(round, id)] : '',
    }
  })
}
