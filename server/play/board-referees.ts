/** The board games for two, judged in rooms by the same rules as on the phones. */
import { ROOM_REFUSED } from '@/api/codes/game-room'
import type { BoardRoomState } from '@/api/modules/game-room'
import { gomoku } from '@/game-kit/rules/gomoku'
import { connectFour } from '@/game-kit/rules/connect-four'
import { reversi } from '@/game-kit/rules/reversi'
import { sideNamed, SIDES, type BoardRules, type Position } from '@/game-kit/rules/board'
import type { Input } from '../input'
import { refuse } from '../refusal'
import { defineReferee } from './referee'

const TURN_SECONDS = 60

const rowsOf = ({ cells, rows, cols }: Position) =>
  Array.from({ length: rows }, (_, row) => cells.slice(row * cols, (row + 1) * cols).map((side) => SIDES[side - 1] ?? ''))

function defineBoard<P extends Position>(game: string, rules: BoardRules<P>, sizeIn?: (input: Input) => number): void {
  defineReferee<P, { size?: number }>(game, {
    options: (input) => ({ size: sizeIn?.(input) }),
    seats: () => SIDES,
    begin: ({ size }) => rules.begin(size),
    turn: ({ turn }) => SIDES[turn - 1]!,
    seconds: () => TURN_SECONDS,
    play: (position, seat, place) =>
      rules.play(position, { ...place, side: sideNamed(seat) }) ?? refuse(ROOM_REFUSED.badMove, '这里不能下'),
    outcome({ winner }) {
      if (winner === undefined) return undefined
      const name = winner && SIDES[winner - 1]
      return name ? { result: `${name}_win`, winners: [name] } : { result: 'draw', winners: [] }
    },
    show(position) {
      const moves = position.moves.map(({ row, col, side }, i) => ({ seq: i + 1, row, col, player: SIDES[side - 1]! }))
      const player = moves.at(-1)?.player
      return {
        moves,
        board_rows: position.rows,
        board_state: { grid: rowsOf(position) },
        ...(player && { player, is_win: !!position.winner && SIDES[position.winner - 1] === player }),
      } satisfies Partial<BoardRoomState>
    },
  })
}

defineBoard('connect_four', connectFour)
defineBoard('gomoku', gomoku, (input) => gomoku.begin(input.integer('board_size', 0)).rows)
defineBoard('reversi', reversi)
