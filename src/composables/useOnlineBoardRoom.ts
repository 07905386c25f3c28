/**
 * A board game for two against another member, in a room. The board follows the moves that the server tells; the member's own
 * is drawn when it has been accepted.
 *   const online = useOnlineBoardRoom('connect_four', { rules: connectFour, wish, first, alone })
 */
import { computed, shallowRef } from 'vue'
import type { BoardRoomState } from '@/api/modules/game-room'
import { replay, sideNamed, SIDES, type BoardRules, type Position, type Side } from '@/game-kit/rules/board'
import { mergeMoves, type BoardMove } from '@/game-kit/rules/board-room'
import { countIn, textOf } from '@/utils/fields'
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
  let moves: BoardMove[] = []

  const game = useGameRoom(gameType, {
    wish,
    alone,
    seats: SIDES,
    endsExpired: true,
    say: (event) => t(`boardRoom.${event === 'seated' ? 'joined' : event}`, { side: first() }),

    begin(answer) {
      moves = []
      position.value = rules.begin(countIn(answer as Partial<BoardRoomState>, 'board_rows') || wish().board_size)
    },

    apply(answer) {
      const { board_state, turn, ...report } = answer as Partial<BoardRoomState>
      moves = mergeMoves(moves, report)
      const grid = (rules.seen && board_state?.grid) || []
      const played = replay(rules, moves, countIn(report, 'board_rows') || grid.length || position.value.rows)
      const next = grid.length
        ? rules.seen!(
            played,
            grid.flat().map((name) => SIDES.indexOf(name as 'black') + 1),
          )
        : played
      position.value = turn ? { ...next, turn: turnIn(next, sideNamed(turn)) } : next
      return next.winner !== undefined
    },

    isTurn: () => position.value.turn === mySide.value,
    /** Not each server judges each game. Whoever isn't named as the winner of one that it has ended has lost it. */
    outcomeAt() {
      const { is_win, player, winner } = game.room.value as Partial<BoardRoomState>
      const won = position.value.winner ?? (is_win && player ? sideNamed(player) : undefined)
      if (won === undefined) return textOf(winner) ? undefined : 'lose'
      return won ? (won === mySide.value ? 'win' : 'lose') : 'draw'
    },
    isUndecided: () => !!rules.judgedHere && position.value.winner === undefined,
  })
  const mySide = computed(() => sideNamed(game.room.value.my_player ?? ''))

  /** By the rules somebody may be skipped, which the server may not know; it may know of a turn that has passed. */
  function turnIn(next: P, toldSide: Side): Side {
    if (rules.seen) return toldSide
    const canMove = () =>
      next.cells.some((_, at) => rules.play(next, { row: Math.floor(at / next.cols), col: at % next.cols, side: toldSide }))
    return toldSide !== next.turn && toldSide === mySide.value && canMove() ? toldSide : next.turn
  }

  return {
    ...game,
    position,
    mySide,
    /** Whoever plays on the other side. */
    rival: computed(() => game.room.value.seats?.find(({ token }) => token !== game.room.value.my_player)),
  }
}
