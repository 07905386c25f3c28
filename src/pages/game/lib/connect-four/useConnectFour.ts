/** A round of connect four, worth more the longer it lasts. */
import { useBoardGame } from '@/composables/useBoardGame'
import type { Place } from '@/game-kit/rules/board'
import { COLS, connectFour, landing } from '@/game-kit/rules/connect-four'
import { t } from '@/utils/i18n'
import { connectFourChooseColumn, connectFourHint } from './computer'

const A_PIECE = 10
const A_WIN = 120
const A_DRAW = 40

/**
 * The landing cell's index gives the row: 38 / 7 rounds down to 5. A column of -1, from a full
 * board, gives no place.
 */
const placeIn = (cells: readonly number[], col: number): Place | undefined =>
  col < 0 ? undefined : { row: Math.floor(landing(cells, col) / COLS), col }

export const useConnectFour = () =>
  useBoardGame('connect_four', {
    rules: connectFour,
    first: () => t('connectFourPage.red'),
    // No side is passed, so the computer plays the default one, side 2.
    think: ({ cells }, level) => placeIn(cells, connectFourChooseColumn(cells, level)),
    hint: ({ cells, turn }) => placeIn(cells, connectFourHint(cells, turn)),
    // Against the computer its answer goes, too.
    undoes({ moves }, mode, isThinking) {
      // Nothing is taken back while the computer thinks, or when fewer moves lie there than would
      // go.
      const count = mode === 'friend' ? 1 : 2
      return isThinking || moves.length < count ? 0 : count
    },
    scoreOf({ position, mode, result }) {
      // Between friends a win of either side earns the bonus: 20 moves and a win make 200 + 120 =
      // 320.
      const isWon = result === 'win' || (result === 'lose' && mode === 'friend')
      return A_PIECE * position.moves.length + (isWon ? A_WIN : result === 'draw' ? A_DRAW : 0)
    },
  })
