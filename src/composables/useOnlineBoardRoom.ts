/**
 * A board game for two against another member, in a room. The board follows the moves that the server tells; the member's own
 * is drawn when it has been accepted.
 *   const online = useOnlineBoardRoom('connect_four', { rules: connectFour, wish, first, alone })
 */
import { computed, shallowRef } from 'vue'
import type { BoardRoomState, RoomMove } from '@/api/modules/game-room'
import { replay, sideNamed, type BoardRules, type Position } from '@/game-kit/rules/board'
import { t } from '@/utils/i18n'
import { useGameRoom } from './useGameRoom'

interface Board<P extends Position> {
  rules: BoardRules<P>
  /** What a room is made with. */
  wish: () => { board_size: number }
  /** The name of the side that begins. */
  first: () => string
  alone: (reason: string) => void
}

export function useOnlineBoardRoom<P extends Position>(gameType: string, { rules, wish, first, alone }: Board<P>) {
  const position = shallowRef<P>(rules.begin(wish().board_size))
  let moves: RoomMove[] = []

  const game = useGameRoom(gameType, {
    wish,
    alone,
    say: (event) => t(`boardRoom.${event}`, { side: first() }),

    begin(answer) {
      moves = []
      position.value = rules.begin((answer as Partial<BoardRoomState>).board_rows || wish().board_size)
    },

    apply(answer) {
      const { moves: told = [], board_rows, board_state, turn } = answer as Partial<BoardRoomState>
      const fresh = told.filter(({ seq }) => seq > 0 && !moves.some((known) => known.seq === seq))
      moves = [...moves, ...fresh].sort((one, other) => one.seq - other.seq)
      const placed = moves.map(({ row, col, player }) => ({ row, col, side: sideNamed(player) }))
      const next = replay(rules, placed, board_rows || position.value.rows)
      const cells = board_state?.grid?.flat().map((name) => (name ? sideNamed(name) : 0))
      position.value = { ...next, ...(cells?.length && { cells }), ...(turn && { turn: sideNamed(turn) }) }
      return next.winner !== undefined
    },
  })

  return {
    ...game,
    position,
    mySide: computed(() => sideNamed(game.room.value.my_player ?? '')),
    /** Whoever plays on the other side. */
    rival: computed(() => game.room.value.seats?.find(({ token }) => token !== game.room.value.my_player)),
  }
}
