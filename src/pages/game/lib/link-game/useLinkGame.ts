/** A round of the link game: its table, the clock, and what is sent of it. */
import { computed, ref, type Ref } from 'vue'
import { expectedRoom, type Room } from '@/components/game/board-room'
import { useAction } from '@/composables/useAction'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { playEndCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { fitBoard, linkLevelOf, type LinkLevel } from './levels'
import { useLinkTable } from './useLinkTable'

/** How many rows of a level this phone has room for. */
export function rowsOf(level: LinkLevel): number {
  const { width, height } = expectedRoom('play')
  return fitBoard(level, width, height).rows
}

export function useLinkGame(room: Ref<Room>) {
  const { phase, start, settle, previewReward, reward, sendAgain, backToSetup } = useGameRound('link_game')
  const { prepare, table, ...played } = useLinkTable({ isOpen: () => phase.value === 'playing', onCleared: () => end('win') })
  const levelId = ref('medium')
  const level = computed(() => linkLevelOf(levelId.value))

  // The clock shows 00:00 for a last second.
  const clock = useGameClock({ onEnd: () => end('lose'), restsWhenHidden: true })
  const timeLeft = computed(() => Math.max(0, clock.secondsLeft.value - 1))

  const { busy, run: play } = useAction(async () => {
    const { id, cols, time, hints, shuffles } = level.value
    const rows = rowsOf(level.value)
    const deal = await prepare(rows, cols, { hints, shuffles })
    if (!(await start({ difficulty: id, board_rows: rows, board_cols: cols, time_limit: time }))) return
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
    ...useLeaveQuestion({ ...clock, phase }, textsOf('gameKit'), clock.elapsed),
    phase,
    busy,
    levelId,
    level,
    table: computed(() => {
      const rows = table.value.board.length
      const { cell } = fitBoard({ ...level.value, rows, fewestRows: rows }, room.value.width, room.value.height)
      return { ...table.value, cell }
    }),
    timeLeft,
    reward,
    play,
    sendAgain,
    changeLevel,
  }
}
