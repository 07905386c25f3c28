/** A table with other members, as the server tells it by one of several names. */
import { outcomeOf, type Outcome } from '@/game-kit/rules/blackjack/hand'
import { deltaOf, type BlackjackRound, type SeatResult } from '@/game-kit/rules/blackjack/round'
import { ROOM_STATUS, type RoomAnswer } from '@/game-kit/room-answer'
import { figureIn, isPlainObject, numberIn, presentIn, rowsOf, wordOf, type PlainRecord } from '@/utils/fields'

const OUTCOMES: readonly string[] = ['blackjack', 'win', 'push', 'lose', 'bust'] satisfies Outcome[]

const listIn = (record: PlainRecord, name: string) => (Array.isArray(record[name]) ? (record[name] as []) : [])

/** The member's place among the seats of the round. Some tell it by the name of the seat alone, or by the number in it. */
export function readSeat(answer: RoomAnswer, { seats }: BlackjackRound): number | undefined {
  const toldSeat = presentIn(answer as PlainRecord, 'my_seat', 'seat', 'seat_no')
  const seatByName = seats.findIndex(({ uid }) => uid === answer.my_player)
  const digits = Number.isNaN(Number(toldSeat ?? NaN)) ? (seatByName < 0 ? /\d+/.exec(answer.my_player ?? '')?.[0] : seatByName) : toldSeat
  return digits === undefined ? undefined : Math.min(seats.length - 1, Math.max(0, Number(digits)))
}

export function readRound(answer: RoomAnswer): BlackjackRound | undefined {
  const record = answer as PlainRecord
  const toldRound = ['board_state', 'board', 'state', 'round']
    .map((name) => record[name])
    .find((round) => rowsOf((round as PlainRecord)?.seats).length)
  if (!isPlainObject(toldRound)) return undefined
  const seats = rowsOf(toldRound.seats).map((seat) => {
    const hands = listIn(seat, 'hands').length ? listIn(seat, 'hands') : [listIn(seat, 'cards')]
    const flags = (name: string) => hands.map((_, hand) => !!listIn(seat, name)[hand])
    return { uid: String(seat.uid ?? ''), bet: numberIn(seat, 'bet'), hands, doubled: flags('doubled'), stand: flags('stand') }
  })
  const isSettled = toldRound.phase === 'settled' || !!answer.ended || answer.status === ROOM_STATUS.over
  const next = presentIn(record, 'next_seat', 'turn_seat')
  const round = {
    ...(toldRound as Partial<BlackjackRound>),
    seats,
    deck: listIn(toldRound, 'deck'),
    deckPos: numberIn(toldRound, 'deckPos'),
    shuffleCount: numberIn(toldRound, 'shuffleCount'),
    dealer: listIn(toldRound, 'dealer'),
    dealerHole: toldRound.dealerHole || undefined,
    dealerDraws: listIn(toldRound, 'dealerDraws'),
    phase: isSettled ? 'settled' : 'player',
    // While the dealer plays, no seat is to act; after that, some tell who begins the next round.
    turnSeat: isSettled ? (next === undefined ? -1 : Number(next)) : toldRound.phase === 'player' ? numberIn(toldRound, 'turnSeat') : -1,
  } as BlackjackRound
  if (!isSettled) return round
  const results = resultsOf(round, answer, toldRound.phase !== 'player')
  return { ...round, result: results && { seats: results } }
}

/**
 * They stand in the round or beside it, in the order of the seats or by name. Where a hand has no outcome, its cards tell, and they
 * the gain; but nobody has won a round that ended before it was played.
 */
function resultsOf({ seats, dealer, result }: BlackjackRound, answer: RoomAnswer, isPlayed: boolean): SeatResult[] | undefined {
  const rows = rowsOf<unknown>(result?.seats ?? presentIn(answer as PlainRecord, 'results', 'seat_results', 'settle')) as PlainRecord[]
  if (!rows.length && !isPlayed) return undefined
  return seats.map((player, seat) => {
    const { uid, hands } = player
    const row = rows.find((other) => String(other.uid) === uid) ?? rows[seat] ?? {}
    const toldOutcomes = listIn(row, 'outcomes').map((word) => wordOf(word))
    const outcomes = hands.map((cards, hand) =>
      OUTCOMES.includes(toldOutcomes[hand]!) ? (toldOutcomes[hand] as Outcome) : outcomeOf(cards, dealer),
    )
    return { uid, delta: figureIn(row, 'delta') ?? deltaOf(player, outcomes), outcomes }
  })
}
