/** A round of the timed number slide: what taps, swipes, tools and the clock do to it, and what is heard, said and sent. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import type { Way } from '@/composables/useSwipe'
import { playErrorCue, playLoseCue, playTapCue, playWinCue } from '@/utils/game-sound'
import { slidePresetOf } from './levels'
import {
  applySlideMove,
  createSlidePuzzleState,
  findSlideHint,
  moveSlideBlank,
  scoreSlideRound,
  type SlideHint,
  type SlidePuzzleState,
} from './rules'

interface Notice {
  /** The key of its words, and what they name. */
  key: string
  n?: number
  icon: string
  /** The tile that cannot move. */
  refused?: number
}

const MOST_UNDOS = 60
/** A swipe moves the tile, so the free cell goes the other way. */
const BLANK_WAY = { up: 'down', down: 'up', left: 'right', right: 'left' } as const

export function useNumberSlide() {
  const round = useClockRound('grid_puzzle', { onTimeUp: () => end('timeout'), onLeave: leftFigures })
  const { phase, elapsed } = round
  const levelId = ref('easy')
  const preset = computed(() => slidePresetOf(levelId.value))
  const state = shallowRef(createSlidePuzzleState(levelId.value))
  const history = shallowRef<SlidePuzzleState[]>([])
  const aids = reactive({ hints: 0, hintsUsed: 0, undos: 0, undosUsed: 0 })
  const result = shallowRef<ReturnType<typeof scoreSlideRound>>()
  const hint = useFleeting<SlideHint>(3000)
  const notice = useFleeting<Notice>(1700)

  watch(levelId, (id) => void (state.value = createSlidePuzzleState(id)))

  const { busy, run: play } = useAction(async () => {
    const isAgain = phase.value !== 'setup'
    if (phase.value !== 'over') void round.settle('cancelled', leftFigures())
    // A finished board stays under its card until the next round is granted.
    const next = isAgain ? createSlidePuzzleState(levelId.value) : state.value
    if (phase.value !== 'over') state.value = next
    const { id, size, timeLimit, hints, undos } = preset.value
    const options = { difficulty: id, board_size: size, reference_steps: next.referenceMoves, time_limit: timeLimit }
    if (!(await round.start(options, timeLimit))) return

    state.value = next
    history.value = []
    Object.assign(aids, { hints, undos, hintsUsed: 0, undosUsed: 0 })
    hint.clear()
    notice.clear()
    playTapCue()
  })

  function say(key: string, icon: string, more?: Partial<Notice>) {
    notice.show({ key, icon, ...more })
  }

  function tap(cell: number) {
    if (phase.value !== 'playing') return
    const { state: next, moved, completed, result: move } = applySlideMove(state.value, cell)
    if (!moved) {
      playErrorCue()
      return say('refused', 'target', { refused: cell })
    }
    history.value = [...history.value, state.value].slice(-MOST_UNDOS)
    state.value = next
    hint.clear()
    if (completed) return end('win')
    playTapCue()
    say('moved', 'spark_star', { n: move!.tileValue })
  }

  function swipe(way: Way) {
    hint.clear()
    tap(moveSlideBlank(state.value.board, BLANK_WAY[way]).from)
  }

  function showHint() {
    if (phase.value !== 'playing') return
    const found = aids.hints > 0 && findSlideHint(state.value)
    if (!found) return say(aids.hints ? 'noStep' : 'noHints', 'target')
    hint.show(found)
    aids.hints--
    aids.hintsUsed++
    playTapCue()
  }

  function undo() {
    if (phase.value !== 'playing') return
    const last = history.value.at(-1)
    if (!last || !aids.undos) return say(last ? 'noUndos' : 'nothingToUndo', 'refresh')
    state.value = last
    history.value = history.value.slice(0, -1)
    aids.undos--
    aids.undosUsed++
    hint.clear()
    playTapCue()
    say('undone', 'refresh', { n: aids.undos })
  }

  /** What is sent of a round, however it ends. */
  function figures() {
    const { id, size } = preset.value
    return {
      difficulty: id,
      board_size: size,
      reference_steps: state.value.referenceMoves,
      moves: state.value.moves,
      correct_tiles: state.value.correctTiles,
      hints_used: aids.hintsUsed,
      undos_used: aids.undosUsed,
      duration_seconds: elapsed.value,
      event_count: state.value.moves,
    }
  }
  function leftFigures() {
    return { ...figures(), score: 20 * state.value.correctTiles }
  }

  function end(how: 'win' | 'timeout') {
    hint.clear()
    notice.clear()
    result.value = scoreSlideRound({
      state: state.value,
      difficultyId: levelId.value,
      elapsedSeconds: elapsed.value,
      hintsUsed: aids.hintsUsed,
      undosUsed: aids.undosUsed,
    })
    void round.settle(how, { ...figures(), score: result.value.score })
    if (how === 'win') playWinCue()
    else playLoseCue()
  }

  function pause() {
    hint.clear()
    round.pause()
  }

  return {
    ...round,
    pause,
    busy,
    levelId,
    preset,
    state,
    aids,
    result,
    hint: hint.shown,
    notice: notice.shown,
    play,
    tap,
    swipe,
    showHint,
    undo,
  }
}
