import type { CardAction, CardTable } from '@/api/modules/game-room'

/** A room's table, turned so that the member sits on seat 0 and the next to play on seat 1, as rounds on this phone are. */
export interface TurnedTable {
  /** Where a seat of the room sits now; -1 stays -1. */
  at: (seat: number) => number
  /** The room's name of each seat. */
  tokens: string[]
  /** How many cards each holds; where nobody says, one stands for them, and `left` is unknown. */
  counts: number[]
  left: (number | undefined)[]
  turn: number
  /** What is to be beaten, and whose it is. */
  top?: CardAction
  history: CardAction[]
  /** Who has passed since. */
  passed: number[]
}

export function turnTable({ seats, my_seat_index, turn_seat, previous_play, table_owner, history }: CardTable): TurnedTable {
  const at = (seat: number) => (seat < 0 ? -1 : (seat - my_seat_index + seats.length) % seats.length)
  const inOrder = [...seats].sort((one, other) => at(one.seat) - at(other.seat))
  const since = history.findIndex(({ seat }) => seat === table_owner)
  return {
    at,
    tokens: inOrder.map(({ token }) => token),
    counts: inOrder.map(({ count = 1 }) => count),
    left: inOrder.map(({ count }) => count),
    turn: at(turn_seat),
    top: previous_play ? { ...previous_play, seat: at(previous_play.seat) } : undefined,
    history: history.map((action) => ({ ...action, seat: at(action.seat) })),
    passed: since < 0 ? [] : history.slice(since + 1).map(({ seat }) => at(seat)),
  }
}
