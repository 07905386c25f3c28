/** Rounds of the colour slide: choosing a level, playing it, and climbing to the next. */
import { computed, ref, shallowRef } from 'vue'
import { useAction } from '@/composables/useAction'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { playErrorCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { isSolved, mixedTray, slideTile, solvedTray } from '../slide/tray'
import { levelAfter, mixingMoves, puzzleLevelOf, scoreOf } from './rules'

export function usePuzzle() {
  const { phase, start, settle, reward, sendAgain } = useGameRound('puzzle')
  const clock = useGameClock()
  const levelId = ref('easy')
  const level = computed(() => puzzleLevelOf(levelId.value))
  /** A round that is left for another level stays open, and goes on with that one. */
  const isBefore = ref(true)
  const tray = shallowRef<number[]>([])
  const moves = ref(0)
  const score = ref(0)

  const { busy, run: play } = useAction(async (id: string = levelId.value) => {
    if (!(await start())) return
    levelId.value = id
    score.value = 0
    shuffle()
    isBefore.value = false
    clock.start()
  })

  const next = () => play(levelAfter(levelId.value).id)

  /** The clock goes on. */
  function shuffle() {
    if (phase.value !== 'playing') return
    const { size } = level.value
    tray.value = mixedTray(size, mixingMoves(size), Math.random)
    moves.value = 0
    playTapCue()
  }

  function choose() {
    clock.stop()
    isBefore.value = true
  }

  function tap(cell: number) {
    if (phase.value !== 'playing' || isBefore.value) return
    const moved = slideTile(tray.value, cell)
    if (!moved) return playErrorCue()
    tray.value = moved
    moves.value++
    if (!isSolved(moved)) return playTapCue()

    clock.stop()
    playWinCue()
    score.value = scoreOf(level.value.size, moves.value, clock.elapsed.value)
    void settle('win', { score: score.value, duration_seconds: clock.elapsed.value, event_count: moves.value })
  }

  return {
    /** A level that is being chosen gives up nothing. */
    ...useLeaveQuestion({ ...clock, phase: computed(() => (isBefore.value ? 'setup' : phase.value)) }, textsOf('gameKit'), clock.elapsed),
    phase,
    busy,
    levelId,
    level,
    isBefore,
    /** Before a round, what it is to become. */
    tray: computed(() => (isBefore.value ? solvedTray(level.value.size) : tray.value)),
    moves,
    score,
    result: computed(() => ({ score: score.value })),
    seconds: clock.elapsed,
    reward,
    play: () => play(),
    next,
    shuffle,
    choose,
    tap,
    sendAgain,
  }
}
