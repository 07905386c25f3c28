/** A round of the pipes: what taps, tools and the clock do to it, and what is heard, said and sent. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { playLoseCue, playTapCue, playWinCue } from '@/utils/game-sound'
import { pipePresetOf } from './levels'
import {
  computePipeResult,
  findPipeHint,
  flowOf,
  generatePipePuzzle,
  isSolved,
  lostPipeResult,
  rotateTile,
  type PipeHint,
  type PipePuzzle,
  type PipeResult,
} from './rules'

interface Notice {
  /** The key of its words. */
  key: string
  /** The tile that cannot turn. */
  refused?: number
}

export function usePipeConnect() {
  const round = useClockRound('pipe_connect', { onTimeUp: () => end(false), onLeave: leftFigures })
  const { phase, elapsed } = round
  const levelId = ref('easy')
  const preset = computed(() => pipePresetOf(levelId.value))
  const puzzle = shallowRef(generatePipePuzzle(levelId.value))
  /** Taps that turned a pipe. */
  const rotations = ref(0)
  const history = shallowRef<{ puzzle: PipePuzzle; rotations: number }[]>([])
  const aids = reactive({ hints: 0, hintsUsed: 0, undos: 0 })
  const result = shallowRef<PipeResult & { success: boolean }>()
  const hint = useFleeting<PipeHint>(3200)
  const notice = useFleeting<Notice>(1800)

  watch(levelId, (id) => void (puzzle.value = generatePipePuzzle(id)))

  const { busy, run: play } = useAction(async () => {
    const isAgain = phase.value !== 'setup'
    if (phase.value !== 'over') void round.settle('cancelled', leftFigures())
    // A finished board stays under its card until the next round is granted.
    const next = isAgain ? generatePipePuzzle(levelId.value) : puzzle.value
    if (phase.value !== 'over') lay(next)
    const { id, size, time_limit, hints, undos } = preset.value
    const options = { difficulty: id, grid_size: size, reference_rotations: next.reference_rotations, time_limit }
    if (!(await round.start(options, time_limit))) return

    lay(next)
    history.value = []
    result.value = undefined
    Object.assign(aids, { hints, undos, hintsUsed: 0 })
    hint.clear()
    notice.clear()
    playTapCue()
  })

  function lay(next: PipePuzzle, taps = 0) {
    puzzle.value = next
    rotations.value = taps
  }

  function tap(index: number) {
    const tile = puzzle.value.tiles[index]
    if (phase.value !== 'playing' || !tile) return
    if (tile.fixed) return notice.show({ key: tile.source ? 'sourceFixed' : 'sinkFixed', refused: index })
    hint.clear()
    notice.clear()
    history.value = [...history.value, { puzzle: puzzle.value, rotations: rotations.value }]
    lay(rotateTile(puzzle.value, index, 'cw'), rotations.value + 1)
    if (isSolved(puzzle.value)) end(true)
    else playTapCue()
  }

  function showHint() {
    if (phase.value !== 'playing') return
    const found = aids.hints > 0 && findPipeHint(puzzle.value)
    if (!found) return notice.show({ key: aids.hints ? 'noHint' : 'noHints' })
    hint.show(found)
    aids.hints--
    aids.hintsUsed++
    playTapCue()
  }

  function undo() {
    if (phase.value !== 'playing') return
    const last = history.value.at(-1)
    if (!last || !aids.undos) return notice.show({ key: last ? 'noUndos' : 'nothingToUndo' })
    lay(last.puzzle, last.rotations)
    history.value = history.value.slice(0, -1)
    aids.undos--
    hint.clear()
    playTapCue()
  }

  function figures() {
    return { difficulty: preset.value.id, moves: rotations.value, event_count: rotations.value, duration_seconds: elapsed.value }
  }
  function leftFigures() {
    return { ...figures(), score: 0 }
  }

  function end(success: boolean) {
    hint.clear()
    notice.clear()
    const referenceRotations = puzzle.value.reference_rotations
    const played = { difficultyId: levelId.value, rotations: rotations.value, referenceRotations }
    const outcome = success
      ? computePipeResult({ ...played, hintsUsed: aids.hintsUsed, elapsedSeconds: elapsed.value })
      : lostPipeResult(rotations.value, referenceRotations)
    result.value = { ...outcome, success }
    if (success) playWinCue()
    else playLoseCue()
    void round.settle(success ? 'win' : 'lose', {
      ...figures(),
      score: outcome.score,
      minimum_steps: referenceRotations,
      hints_used: aids.hintsUsed,
    })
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
    puzzle,
    /** For each lit tile, how far the light has come to it. */
    flow: computed(() => flowOf(puzzle.value)),
    rotations,
    aids,
    result,
    hint: hint.shown,
    notice: notice.shown,
    play,
    tap,
    showHint,
    undo,
  }
}
