/** A round of gomoku on a board of the member's choice, worth more the longer it lasts. */
import { ref } from 'vue'
import { useBoardGame } from '@/composables/useBoardGame'
import { gomoku } from '@/game-kit/rules/gomoku'
import { t } from '@/utils/i18n'
import { gomokuChooseMove, gomokuHint } from './computer'

const A_STONE = 10
const A_WIN = 120
const A_DRAW = 40

export function useGomoku() {
  const size = ref(13)
  const game = useBoardGame('gomoku', {
    rules: gomoku,
    size: () => size.value,
    first: () => t('gomokuPage.black'),
    think: gomokuChooseMove,
    hint: (position) => gomokuHint(position, position.turn),
    // A stone that the computer has not answered yet goes alone.
    undoes: ({ moves }, mode, isThinking) => (mode === 'pve' && isThinking ? 1 : Math.min(2, moves.length)),
    scoreOf({ position, mode, result }) {
      const isWon = result === 'win' || (result === 'lose' && mode === 'friend')
      return A_STONE * position.moves.length + (isWon ? A_WIN : result === 'draw' ? A_DRAW : 0)
    },
  })
  return { game, size }
}
