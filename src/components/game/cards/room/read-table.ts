import type { CardAction, CardTable } from '@/api/modules/game-room'
import { placeInName, type RoomAnswer } from '@/game-kit/room-answer'
import { isPlainObject, numberOf, presentIn, rowsOf, textIn, textOf, type Foreign } from '@/utils/fields'

type Seat = CardTable['seats'][number]

/** A card as it is written, whichever of two packs it comes from. */
export const faceOf = (card: string): string => card.split('#')[0]!
/** By its id, or by suit and rank where that is a mere number. */
const written = ({ id, suit, rank }: Foreign<{ id: string; suit: string; rank: string }>): string =>
  suit && rank && !/^\D/.test(textOf(id)) ? `${textOf(suit)}-${textOf(rank)}` : textOf(id)
/** Of two packs, some cards may be written alike: the second one is numbered, so that each can be chosen by itself. */
export const cardsIn = (value: unknown, spell = (card: string) => card): string[] =>
  (Array.isArray(value) ? value : [])
    .map((card: unknown) => spell(isPlainObject(card) ? written(card) : String(card)))
    .map((card, i, all) => (all.indexOf(card) < i ? `${card}#${i}` : card))
/** A place at the table, or -1 where none is named. */
const placeOf = (value: unknown): number => (value === undefined || value === null || value === '' ? -1 : numberOf(value))

/**
 * A table of cards as the server tells it. What it leaves out is found in another way: whose turn it is by a place or by a name,
 * who sits there by the room, and what hardly ever changes by the table before. `spell` writes a card as the game's rules do.
 */
export function readTable<Table extends CardTable>(
  room: RoomAnswer,
  last: Table | undefined,
  count: number,
  spell?: (card: string) => string,
): Table | undefined {
  const toldTable = (room.board_state ?? room.table) as Foreign<CardTable> | undefined
  if (!isPlainObject(toldTable)) return undefined
  const rows = rowsOf(toldTable.seats) as Foreign<Seat>[]
  const seats = Array.from({ length: Math.max(count, rows.length) }, (_, place): Seat => {
    const row = rows.find(({ seat }, i) => (placeOf(seat) < 0 ? i : placeOf(seat)) === place)
    return { ...(row as Partial<Seat>), seat: place, token: textOf(row?.token) || `s${place + 1}` }
  })
  const placeNamed = (name: string) => {
    const namedSeat = seats.find(({ token }) => token === name)
    return namedSeat?.seat ?? (/^\d+$/.test(name) ? Number(name) : placeInName(name))
  }

  const ownPlaces = [
    toldTable.my_seat_index,
    last?.my_seat_index,
    room.my_seat_index,
    placeNamed(textOf(toldTable.my_seat, room.my_player)),
  ]
  const mine = ownPlaces.map(placeOf).find((place) => place >= 0) ?? 0
  const turnName = String(toldTable.turn ?? '')
  const turn = placeOf(toldTable.turn_seat ?? (turnName ? placeNamed(turnName) : last?.turn_seat))
  const owner = placeOf(toldTable.table_owner)
  const actionOf = (action: Foreign<CardAction> & { card_ids?: unknown }): CardAction => ({
    seat: placeOf(action.seat ?? owner),
    cards: cardsIn(action.cards ?? action.card_ids, spell),
    type: textIn(action, 'type'),
  })
  const top = isPlainObject(toldTable.previous_play) ? actionOf(toldTable.previous_play as Foreign<CardAction>) : null
  const actions = (rowsOf(toldTable.history) as Foreign<CardAction>[]).map(actionOf)
  return {
    ...last,
    ...(toldTable as Partial<Table>),
    phase: textOf(toldTable.phase, last?.phase),
    my_hand: cardsIn(toldTable.my_hand, spell),
    my_seat_index: mine,
    my_seat: seats[mine]?.token ?? '',
    seats,
    turn_seat: turn,
    turn: seats[turn]?.token ?? '',
    previous_play: top?.cards.length ? top : null,
    table_owner: placeOf(presentIn(toldTable, 'table_owner') ?? top?.seat),
    // The last action of each seat is enough to know.
    history: actions.filter(({ seat }, i) => !actions.slice(i + 1).some((later) => later.seat === seat)),
  } as Table
}
