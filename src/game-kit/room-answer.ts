/** Reads what a server tells of a room in which members play each other, whichever of its names it uses. */
import type { CardTable, MatchState, RoomState } from '@/api/modules/game-room'
import { isPlainObject, numberOf, presentIn, recordOf, rowsOf, textOf, withoutNulls, type Foreign } from '@/utils/fields'

export const ROOM_STATUS = { waiting: 0, playing: 1, over: 2, expired: 3 } as const
/** Results by which somebody left or gave up: whoever is named has won by that alone. */
export const GIVEN_UP = ['resign', 'leave']

/** What an answer leaves out stays as it was, so it isn't there at all. */
export type RoomAnswer = Partial<RoomState>
type Told = Foreign<Omit<RoomState, 'status'>> &
  Partial<Record<Exclude<keyof MatchState, keyof RoomState> | 'status' | 'player' | 'seq', unknown>>

/** The place of a seat by its name, or -1. Rooms call theirs "s1", "s2" and so on. */
export const placeInName = (name: string): number => Number(/^s(\d+)$/.exec(name)?.[1] ?? 0) - 1

const isName = (value: unknown) => typeof value === 'string' && Number.isNaN(Number(value))
const numberGiven = (value: unknown) => (value === undefined || value === null || value === '' ? undefined : numberOf(value))

export function readRoom(answer: Told | null | undefined): RoomAnswer {
  if (!isPlainObject(answer)) return {}
  // Where a server leaves these empty, it only doesn't tell them again.
  const { status: rawStatus, room_id, room_code, my_player, ...rest } = answer
  const table = recordOf(answer.board_state ?? answer.table) as Foreign<CardTable>
  const turn = presentIn(answer, 'turn') ?? table.turn
  const seqs = [answer.last_seq, answer.seq || undefined, ...rowsOf(answer.moves).map(({ seq }) => seq)].flatMap(
    (seq) => numberGiven(seq) ?? [],
  )
  const read: RoomAnswer = {
    room_id: numberGiven(room_id) || undefined,
    room_code: textOf(room_code) || undefined,
    my_player: textOf(my_player, table.my_seat, isName(answer.my_seat) && answer.my_seat) || undefined,
    my_seat_index: numberGiven(presentIn(answer, 'my_seat_index', 'seat_index')),
    turn: turn === undefined ? undefined : textOf(turn),
    last_seq: seqs.length ? Math.max(...seqs) : undefined,
    deadline_remaining: numberGiven(answer.deadline_remaining),
    status: statusOf(rawStatus, table.phase),
  }
  return { ...(withoutNulls(rest) as RoomAnswer), ...Object.fromEntries(Object.entries(read).filter(([, value]) => value !== undefined)) }
}

/** A quick match says in words how it stands, and whether cards are dealt is often told by the table alone. */
function statusOf(rawStatus: unknown, phase: unknown): number | undefined {
  const status = Number.parseInt(String(rawStatus), 10)
  if (phase && !(status >= ROOM_STATUS.over)) return phase === 'waiting' ? ROOM_STATUS.waiting : ROOM_STATUS.playing
  return Number.isNaN(status) ? undefined : status
}

/** Whoever is found by a quick match reads their seat by another name. */
export const readMatch = (answer: Told): RoomAnswer => readRoom({ ...answer, my_player: textOf(answer.my_player, answer.player) })

/** How many are still missing. Unknown where a room of more than two doesn't tell who has come. */
export function freeSeats({ seats, seat_count, room_code }: RoomAnswer, count = 2): number | undefined {
  const all = seat_count ?? count
  return seats || !room_code || all === 2 ? Math.max(0, all - (seats?.length || 1)) : undefined
}
