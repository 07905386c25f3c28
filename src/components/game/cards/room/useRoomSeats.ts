/** The table of a room as the server tells it, who sits where, and the member's own cards. */
import { computed, ref, shallowRef, type Ref } from 'vue'
import type { CardTable, RoomSeat } from '@/api/modules/game-room'
import { useFleeting } from '@/composables/useFleeting'
import { useGameRoom } from '@/composables/useGameRoom'
import { placeInName } from '@/game-kit/room-answer'
import { showToast } from '@/utils/dialog'
import { recordOf } from '@/utils/fields'
import { faceOf, readTable } from './read-table'
import { t, type TextKey } from '@/utils/i18n'
import { turnTable } from './turn-table'
import type { CardRoomGame } from './types'
import './texts'

export interface Ways {
  /** The page's mode, as it is chosen before a round. */
  isOnline: Ref<boolean>
  /** Nobody wants to play now, so the computer does. */
  alone: () => void
}

export function useRoomSeats<Table extends CardTable, Round>(game: CardRoomGame<Table, Round>, { isOnline, alone }: Ways) {
  const table = shallowRef<Table>()
  const people = shallowRef<RoomSeat[]>([])
  const chosen = ref<string[]>([])
  const notice = useFleeting<{ key: TextKey }>(1800)
  let seen = ''
  /** What the member played last, none for a pass, and at which table. */
  let sent: { at?: Table; cards: string[] } = { cards: [] }

  const room = useGameRoom(game.code, {
    wish: () => ({ seat_count: game.seats }),
    say: (event) => t(event === 'created' && game.seats > 3 ? 'cardRoom.createdForFour' : `cardRoom.${event}`, { all: game.seats }),
    begin() {
      table.value = undefined
      chosen.value = []
      notice.clear()
    },
    apply(answer) {
      const board_state = answer.board_state ?? answer.table
      // An answer without a table changes nothing. The room still holds the one that was dealt first.
      if (!board_state) return false
      // Mostly nothing has changed in a second. The clock may pass a turn on without a move.
      const tableText = JSON.stringify([answer.last_seq, board_state])
      if (table.value && tableText === seen) return false
      const next = readTable({ ...room.room.value, board_state }, table.value, game.seats, game.spell)
      if (!next) return false
      seen = tableText
      tellMissed(table.value, next)
      table.value = next
      people.value = room.room.value.seats ?? []
      const cardsHeld = chosen.value.filter((card) => next.my_hand.includes(card))
      if (cardsHeld.length < chosen.value.length) chosen.value = cardsHeld
      return !!next.completed
    },
    hasTable: ({ board_state, table: dealt }) => !!(recordOf(board_state ?? dealt) as Partial<CardTable>).my_hand?.length,
    isTurn: () => !!table.value && table.value.turn_seat === table.value.my_seat_index,
    isMySide: (token) => isMySide(token),
    isOut: () => !!table.value && !table.value.my_hand.length,
    outcomeAt: () => table.value && game.outcomeAt(table.value),
    alone(reason) {
      isOnline.value = false
      showToast(reason)
      alone()
    },
  })

  /** Cards that were chosen are put back, also when the member passes; those picked since are for the next turn. */
  async function move(row: number, col: number) {
    const lifted = chosen.value
    sent = { at: table.value, cards: table.value!.my_hand.filter((_, place) => col & (2 ** place)) }
    if (await room.move(row, col)) chosen.value = chosen.value.filter((card) => !lifted.includes(card))
  }

  /** Without an answer a move may have counted all the same. If something else lies there, the clock has played. */
  function tellMissed(before: Table | undefined, { my_seat_index: mySeat, turn_seat, completed, history }: Table) {
    const done = history.find(({ seat }) => seat === mySeat)
    if (before?.turn_seat !== mySeat || turn_seat === mySeat || completed || !done) return
    const laid = sent.cards.map(faceOf)
    const isOwn = before === sent.at && done.cards.length === laid.length && done.cards.every((card) => laid.includes(faceOf(card)))
    if (isOwn) return
    notice.show({ key: done.cards.length ? 'cardRoom.playedForYou' : 'cardRoom.passedForYou' })
  }

  const turned = computed(() => table.value && turnTable(table.value))
  const round = computed(() => turned.value && game.read(table.value!, turned.value))
  function seatOf(token: string): number {
    const { tokens = [], at } = turned.value ?? {}
    return tokens.includes(token) ? tokens.indexOf(token) : (at?.(placeInName(token)) ?? -1)
  }
  /** Nobody, where a server names the seat alone. */
  const personAt = (seat: number) =>
    people.value.find(({ token, nickname, avatar }) => token === turned.value?.tokens[seat] && (nickname || avatar))

  function isMySide(token: string): boolean {
    const seat = seatOf(token)
    return !seat || (seat > 0 && !!round.value && !!game.isPartner?.(round.value, seat))
  }

  const leads = computed(() => !table.value?.previous_play)
  return {
    room,
    move,
    table,
    round,
    chosen,
    notice,
    leads,
    isStuck: computed(() => room.isMyTurn.value && !leads.value && !!round.value && game.isStuck(round.value)),
    seatOf,
    isMySide,
    personAt,
    /** How many cards a seat holds, if anybody says. */
    leftAt: (seat: number) => turned.value?.left[seat],
    nameOf: (seat: number) => (seat && personAt(seat)?.nickname) || game.seatName(seat),
  }
}
