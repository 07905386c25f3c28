/** A round of the box pushing: what steps, tools and the clock do to it, and what is heard, said and sent. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { type TextKeys, type TextKey } from '@/utils/i18n'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { createSokobanLevel } from './create'
import { SOKOBAN_DIFFICULTIES, sokobanDifficultyOf } from './levels'
import { countLevels, farthestLevel, keepWonLevel } from './progress'
import { applySokobanStep, summarizeSokobanRound, undoSokobanStep, type SokobanSummary } from './rules'
import { findSokobanHint, type SokobanHint } from './solver'
import { countDelivered, isDelivered, type DirectionId, type StepResult } from './state'

interface Notice {
  /** The key of its words, and what they name. */
  key: TextKey
  values?: Record<string, number>
}

/**
 * The seed is fixed, so the same index shows the same warehouse each time. Without an index it is
 * the farthest level reached in that difficulty.
 */
const preview = (difficultyId: string, index = farthestLevel(difficultyId)) => createSokobanLevel(difficultyId, 'preview', index)

export function useSokoban() {
  // Both callbacks reach values that are declared further down, so they may only be called once
  // this function has run through.
  const round = useClockRound('sokoban', { onTimeUp: () => end('timeout'), onLeave: () => figures('unload') })
  const { phase, secondsLeft } = round
  const levelId = ref('easy')
  const difficulty = computed(() => sokobanDifficultyOf(levelId.value))
  // Only replacing the whole level is noticed by what depends on it; a change inside it would not
  // be shown.
  const level = shallowRef(preview('easy'))
  // What is left, not what was used. `used` works out the other number from the difficulty.
  const aids = reactive({ hints: 0, undos: 0 })
  const result = shallowRef<SokobanSummary & { reason: string }>()
  const hint = useFleeting<SokobanHint>(3200)
  const notice = useFleeting<Notice>(1800)

  // The watcher does not run at once, so right after `choose` the level is still that of the old
  // difficulty.
  watch(levelId, (id) => void (level.value = preview(id)))
  /** For whoever comes with a difficulty in the address. */
  function choose(id: string | undefined) {
    // An unknown id is passed over and the difficulty stays as it is.
    if (SOKOBAN_DIFFICULTIES.some((one) => one.id === id)) levelId.value = id!
  }

  /** Where one may begin: at the first level, or where one has come to. */
  const starts = computed(() => (phase.value === 'setup' ? [...new Set([0, farthestLevel(levelId.value)])] : []))
  function beginAt(index: number) {
    // While a start is being asked for, the level may not be swapped, as the answer belongs to the
    // one already described.
    if (phase.value === 'setup' && !busy.value) level.value = preview(levelId.value, index)
  }

  const { busy, run: start } = useAction(async (index: number, reason: string) => {
    // The running round has to be settled first, while `level` and `aids` still hold its figures.
    giveUp('restart', reason)
    // The seed differs at each start, unlike that of the preview.
    const next = createSokobanLevel(levelId.value, `${Date.now()}:${Math.random()}`, index)
    const { time, hints, undos, maxMoves, maxPushes } = difficulty.value
    const options = { ...describe(next), time_limit: time, max_moves: maxMoves, max_pushes: maxPushes }
    const isGranted = await round.start(options, time)
    // A finished warehouse stays under its card; one that was given up makes room for the next in any case.
    if (isGranted || phase.value === 'setup') level.value = next
    // When the start is refused, the result and the aids left stay as they were.
    if (!isGranted) return
    result.value = undefined
    Object.assign(aids, { hints, undos })
    hint.clear()
    say('begun')
    playTapCue()
  })

  // The farthest level is looked up again, so after a first win the next level is shown instead of
  // the one just solved.
  function changeLevel() {
    round.backToSetup()
    level.value = preview(levelId.value)
  }

  const say = (key: TextKeys['sokobanPage'], values?: Notice['values']) => notice.show({ key: `sokobanPage.${key}`, values })
  function refuse(key: TextKeys['sokobanPage']) {
    say(key)
    playErrorCue()
  }

  function move(directionId: DirectionId) {
    // While the next round is being asked for, a step would still change the old level, whose
    // figures have already been sent.
    if (phase.value !== 'playing' || busy.value) return
    const { state, event } = applySokobanStep(level.value, directionId)
    // The reason of a blocked step is also the key of its words, so a new reason needs a text of
    // the same name. Level and hint stay as they are.
    if (event.type === 'blocked') return refuse(event.reason as NonNullable<StepResult['reason']>)
    // The level has to be replaced before `end`, which reads its figures from there.
    level.value = state
    hint.clear()
    if (event.ended) return end(event.reason)
    // With one of two boxes on its target, `n` is 1 and `all` is 2.
    if (event.type === 'push') say('pushed', { n: event.boxesOnTargets!, all: state.totalBoxes })
    else say(event.type === 'portal' ? 'portal' : 'moved')
    playTapCue()
  }

  /** Time is not given back. */
  function undo() {
    if (phase.value !== 'playing') return
    // An undo is paid for only further down, after one has really been made, so trying with no
    // history costs nothing.
    if (!aids.undos) return say('noUndos')
    const { state, event } = undoSokobanStep(level.value)
    if (event.type === 'ignored') return say('nothingToUndo')
    level.value = state
    aids.undos--
    hint.clear()
    say('undone')
    playTapCue()
  }

  function showHint() {
    // Asking again while a hint is shown is passed over, so it does not use up a second one.
    if (phase.value !== 'playing' || hint.shown.value) return
    if (!aids.hints) return say('noHints')
    const found = findSokobanHint(level.value)
    // Where no way is found the hint is not counted.
    if (!found) return say('noWay')
    aids.hints--
    notice.clear()
    hint.show(found)
    playTapCue()
  }

  // With 3 hints in the difficulty and 1 left, 2 were used. This holds only as long as the
  // difficulty is that of the round.
  const used = () => ({ hintsUsed: difficulty.value.hints - aids.hints, undosUsed: difficulty.value.undos - aids.undos })
  const summary = () => summarizeSokobanRound(level.value, { timeLeft: secondsLeft.value, ...used() })

  // The level is passed in because a start describes the next one before it takes the place of the
  // current one. Each portal counts with both ends, so one portal gives 2.
  const describe = ({ id, levelIndex, levelKind, rows, cols, totalBoxes, portals }: typeof level.value) => ({
    difficulty: levelId.value,
    level_index: levelIndex,
    level_id: id,
    level_kind: levelKind,
    board_rows: rows,
    board_cols: cols,
    box_count: totalBoxes,
    portal_count: 2 * portals.length,
  })
  // Everything is read as it stands now, so this must be called before level, aids or clock are
  // set for another round.
  function figures(reason: string) {
    const { moves, pushes, portalsUsed, maxMoves, maxPushes } = level.value
    const { hintsUsed, undosUsed } = used()
    return {
      ...describe(level.value),
      score: summary().score,
      reason,
      boxes_delivered: countDelivered(level.value),
      moves,
      pushes,
      max_moves: maxMoves,
      max_pushes: maxPushes,
      portals_used: portalsUsed,
      hints_used: hintsUsed,
      undos_used: undosUsed,
      event_count: moves,
      duration_seconds: Math.max(1, difficulty.value.time - secondsLeft.value),
    }
  }

  // The result decides whether the round counts as won, and a won level is kept as progress.
  // Settling is not waited for, so the result and the sound come at once.
  function end(reason: string) {
    result.value = { ...summary(), reason }
    if (result.value.won) keepWonLevel(levelId.value, level.value.levelIndex)
    hint.clear()
    notice.clear()
    void round.settle(result.value.won ? 'win' : 'lose', figures(reason))
    playEndCue(result.value.won)
  }

  function giveUp(word: 'restart' | 'cancelled', reason: string) {
    // Before a start and after an end there is nothing to settle, so a round that is over is not
    // sent again.
    if (phase.value === 'playing' || phase.value === 'paused') void round.settle(word, figures(reason))
  }

  function resume() {
    // The phase has to be looked at before the round goes on, since afterwards it is no longer
    // `paused`.
    if (phase.value === 'paused') say('resumed')
    round.resume()
  }

  // `resume` stands after the spread so that it replaces the one of the round.
  return {
    ...round,
    resume,
    busy,
    levelId,
    difficulty,
    level,
    aids,
    result,
    hint: hint.shown,
    notice: notice.shown,
    isDone: computed(() => isDelivered(level.value)),
    choose,
    starts,
    beginAt,
    // Playing again keeps the index, while `next` wraps around: with 5 levels, index 4 is followed
    // by 0.
    play: () => start(level.value.levelIndex, 'restart'),
    /** After the last level of a difficulty comes its first. */
    next: () => start((level.value.levelIndex + 1) % countLevels(difficulty.value), 'next_level'),
    changeLevel,
    leave: () => giveUp('cancelled', 'exit'),
    move,
    undo,
    showHint,
  }
}
