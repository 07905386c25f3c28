/** A round of the link game: its table, the clock, and what is sent of it. */
import { computed, ref } from 'vue'
import { isShortPhone } from '@/components/game/board-room'
import { useAction } from '@/composables/useAction'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { readGameViewport } from '@/composables/useGameSafeArea'
import { playEndCue } from '@/utils/game-sound'
import { fitBoard, linkLevelOf, type LinkLevel } from './levels'
import { useLinkTable } from './useLinkTable'

/** What the bars leave to the board, in rpx. On a short phone they move closer together. */
const [BOARD_WIDTH, BARS_HEIGHT, SHORT_BARS_HEIGHT] = [690, 630, 570]

/** The rows of a level on this phone, and the side of a cell. */
export function boardOf(level: LinkLevel) {
  const { windowHeight, topInset } = readGameViewport()
  return fitBoard(level, uni.upx2px(BOARD_WIDTH), windowHeight - topInset - uni.upx2px(isShortPhone() ? SHORT_BARS_HEIGHT : BARS_HEIGHT))
}

export function useLinkGame() {
  const { phase, start, settle, previewReward, reward, sendAgain, backToSetup } = useGameRound('link_game')
  const { prepare, table, ...played } = useLinkTable({ isOpen: () => phase.value === 'playing', onCleared: () => end('win') })
  const levelId = ref('medium')
  const level = computed(() => linkLevelOf(levelId.value))
  const cell = ref(0)

  // The clock shows 00:00 for a last second.
  const clock = useGameClock({ onEnd: () => end('lose'), restsWhenHidden: true })
  const timeLeft = computed(() => Math.max(0, clock.left.value - 1))

  const { busy, run: play } = useAction(async () => {
    const { id, cols, time, hints, shuffles } = level.value
    const board = boardOf(level.value)
    const deal = await prepare(board.rows, cols, { hints, shuffles })
    if (!(await start({ difficulty: id, board_rows: board.rows, board_cols: cols, time_limit: time }))) return
    cell.value = board.cell
    deal()
    clock.start(time + 1)
  })

  function end(result: 'win' | 'lose') {
    clock.stop()
    playEndCue(result === 'win')
    const { score, pairs } = played.game.value!
    const figures = { score, duration_seconds: level.value.time - timeLeft.value, event_count: pairs }
    void settle(result, figures, Math.floor(previewReward(score) * level.value.reward))
  }

  function changeLevel() {
    backToSetup()
    played.game.value = undefined
  }

  return {
    ...played,
    phase,
    busy,
    levelId,
    level,
    table: computed(() => ({ ...table.value, cell: cell.value })),
    timeLeft,
    reward,
    play,
    sendAgain,
    changeLevel,
  }
}
