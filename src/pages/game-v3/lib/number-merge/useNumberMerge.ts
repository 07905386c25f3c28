/** A round of the number merge: what swipes, tools and the clock do to it, and what is heard, said and sent. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import type { Way } from '@/composables/useSwipe'
import { playCoinCue, playErrorCue, playLoseCue, playTapCue, playWinCue } from '@/utils/game-sound'
import { mergePresetOf } from './levels'
import { applyMergeMove, computeMergeResult, createMergeState, findMergeHint, type MergeHint, type MergeState } from './rules'
import { layTiles, slideTiles, type MergeTile } from './tiles'

/** The key of what is said, and what it names. */
type Notice = [key: string, figures?: { way?: Way; n?: number; gain?: number }]

const MOST_UNDOS = 30

export function useNumberMerge() {
  const round = useClockRound('number_merge', { onTimeUp: () => end('timeout'), onLeave: leftFigures })
  const { phase, elapsed } = round
  const levelId = ref('easy')
  const preset = computed(() => mergePresetOf(levelId.value))
  const state = shallowRef(createMergeState(levelId.value))
  const tiles = shallowRef<MergeTile[]>(layTiles(state.value.board))
  const history = shallowRef<MergeState[]>([])
  const aids = reactive({ hints: 0, hintsUsed: 0, undos: 0, undosUsed: 0 })
  const result = shallowRef<ReturnType<typeof computeMergeResult>>()
  const hint = useFleeting<MergeHint>(2800)
  const notice = useFleeting<Notice>(1700)

  watch(levelId, (id) => lay(createMergeState(id)))

  function lay(next: MergeState) {
    state.value = next
    tiles.value = layTiles(next.board)
  }

  const { busy, run: play } = useAction(async () => {
    const isAgain = phase.value !== 'setup'
    if (phase.value !== 'over') void round.settle('cancelled', leftFigures())
    // A finished board stays under its card until the next round is granted.
    const next = isAgain ? createMergeState(levelId.value) : state.value
    if (phase.value !== 'over') lay(next)
    const { id, size, target, timeLimit, hints, undos } = preset.value
    if (!(await round.start({ difficulty: id, board_size: size, target, time_limit: timeLimit }, timeLimit))) return

    if (state.value !== next) lay(next)
    history.value = []
    Object.assign(aids, { hints, undos, hintsUsed: 0, undosUsed: 0 })
    hint.clear()
    notice.clear()
    playTapCue()
  })

  function swipe(way: Way) {
    if (phase.value !== 'playing') return
    hint.clear()
    const move = applyMergeMove(state.value, way)
    if (!move.moved) {
      playErrorCue()
      return notice.show(['refused', { way }])
    }
    history.value = [...history.value, state.value].slice(-MOST_UNDOS)
    state.value = move.state
    tiles.value = slideTiles(tiles.value, move)
    if (move.won || move.lost) return end(move.won ? 'win' : 'blocked')
    if (move.scoreGain) {
      playCoinCue()
      notice.show(['merged', { n: move.mergedTiles, gain: move.scoreGain }])
    } else {
      playTapCue()
      notice.show(['moved', { way }])
    }
  }

  function showHint() {
    if (phase.value !== 'playing') return
    const found = aids.hints > 0 && findMergeHint(state.value)
    if (!found) return notice.show([aids.hints ? 'noWay' : 'noHints'])
    hint.show(found)
    aids.hints--
    aids.hintsUsed++
    playTapCue()
  }

  function undo() {
    if (phase.value !== 'playing') return
    const last = history.value.at(-1)
    if (!last || !aids.undos) return notice.show([last ? 'noUndos' : 'nothingToUndo'])
    lay(last)
    history.value = history.value.slice(0, -1)
    aids.undos--
    aids.undosUsed++
    hint.clear()
    playTapCue()
    notice.show(['undone', { n: aids.undos }])
  }

  /** What is sent of a round, however it ends. */
  function figures() {
    const { maxTile, moves } = state.value
    return {
      difficulty: preset.value.id,
      target: preset.value.target,
      max_tile: maxTile,
      moves,
      hints_used: aids.hintsUsed,
      undos_used: aids.undosUsed,
      duration_seconds: elapsed.value,
      event_count: moves,
    }
  }
  function leftFigures() {
    return { ...figures(), score: state.value.score }
  }

  function end(how: 'win' | 'timeout' | 'blocked') {
    hint.clear()
    notice.clear()
    const { hintsUsed, undosUsed } = aids
    result.value = computeMergeResult({
      state: state.value,
      difficultyId: levelId.value,
      elapsedSeconds: elapsed.value,
      hintsUsed,
      undosUsed,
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
    tiles,
    aids,
    result,
    hint: hint.shown,
    notice: notice.shown,
    play,
    swipe,
    showHint,
    undo,
  }
}
