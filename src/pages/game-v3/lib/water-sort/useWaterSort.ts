/** A round of the water sort: what taps and tools do to it, and what is heard, said and sent. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useFleeting } from '@/composables/useFleeting'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { areBottlesSorted, BOTTLE_CAPACITY, isBottleComplete, type Bottles, type Move, type Pour } from '@/utils/game-rules/pour'
import { playErrorCue, playLoseCue, playTapCue, playWinCue } from '@/utils/game-sound'
import { waterSortPresetOf } from './levels'
import { computeWaterSortResult, findPourHint, generateWaterSortLevel, pourTube } from './rules'

interface Notice {
  /** The key of its words. */
  key: string
  refused?: Move
}

/** A hint is searched for in so many positions. */
const HINT_NODES = 6000

export function useWaterSort() {
  const round = useGameRound('water_sort', { onLeave: leave })
  const { phase } = round
  const clock = useGameClock()
  const levelId = ref('easy')
  const preset = computed(() => waterSortPresetOf(levelId.value))
  const level = shallowRef(generateWaterSortLevel(levelId.value))
  const tubes = shallowRef(level.value.tubes)
  const selected = ref<number>()
  /** The last pour, for its picture. */
  const poured = shallowRef<Pour>()
  /** The tubes before each pour. Pours that are taken back do not count as moves. */
  const history = shallowRef<{ tubes: Bottles; pour: Pour }[]>([])
  const moves = computed(() => history.value.length)
  const aids = reactive({ hints: 0, hintsUsed: 0, undos: 0, undosUsed: 0 })
  const result = shallowRef<ReturnType<typeof computeWaterSortResult>>()
  const hint = useFleeting<Move>(2800)
  const notice = useFleeting<Notice>(1500)
  /** A round was given up for the next one: until that is granted, the table stays on screen. */
  const isStartingAgain = ref(false)

  watch(levelId, (id) => lay(generateWaterSortLevel(id)))

  function lay(next: typeof level.value) {
    level.value = next
    tubes.value = next.tubes
    history.value = []
    selected.value = poured.value = undefined
    Object.assign(aids, { hints: preset.value.hintCount, hintsUsed: 0, undos: preset.value.undoCount, undosUsed: 0 })
    hint.clear()
    notice.clear()
  }

  const { busy, run: play } = useAction(async () => {
    // The first round is played with the tubes that stand there already.
    const next = phase.value === 'setup' ? level.value : generateWaterSortLevel(levelId.value)
    if (phase.value === 'playing') {
      clock.stop()
      void round.settle('cancelled', leftFigures())
      isStartingAgain.value = true
      lay(next)
    }
    const { difficulty, color_count, empty_tubes, minimum_steps } = next
    const isGranted = await round.start({ difficulty, color_count, empty_tubes, tube_capacity: BOTTLE_CAPACITY, minimum_steps })
    isStartingAgain.value = false
    if (!isGranted) return
    lay(next)
    result.value = undefined
    clock.start()
    playTapCue()
  })

  function refuse(key: string, refused?: Move) {
    notice.show({ key, refused })
    if (refused) playErrorCue()
  }

  function tap(tube: number) {
    const water = tubes.value[tube]
    if (phase.value !== 'playing' || !water) return
    hint.clear()
    notice.clear()
    const from = selected.value
    if (from === undefined) {
      if (!water.length) return refuse('emptySource')
      if (isBottleComplete(water)) return refuse('completeSource')
    }
    selected.value = from === undefined ? tube : undefined
    if (from === undefined || from === tube) return playTapCue()

    const next = pourTube(tubes.value, from, tube)
    if (!next) return refuse(water.length === BOTTLE_CAPACITY ? 'full' : 'otherColour', { from, to: tube })
    history.value = [...history.value, { tubes: tubes.value, pour: next.move }]
    tubes.value = next.bottles
    poured.value = next.move
    if (areBottlesSorted(next.bottles)) win()
    else playTapCue()
  }

  function showHint() {
    if (phase.value !== 'playing') return
    const maxDepth = Math.max(48, Math.min(110, level.value.minimum_steps + 20))
    const found = aids.hints > 0 && findPourHint(tubes.value, { maxNodes: HINT_NODES, maxDepth })
    if (!found) return refuse(aids.hints ? 'noHint' : 'noHints')
    notice.clear()
    hint.show(found)
    selected.value = undefined
    aids.hints--
    aids.hintsUsed++
    playTapCue()
  }

  function undo() {
    if (phase.value !== 'playing') return
    const last = history.value.at(-1)
    if (!last || !aids.undos) return refuse(last ? 'noUndos' : 'nothingToUndo')
    history.value = history.value.slice(0, -1)
    tubes.value = last.tubes
    poured.value = { ...last.pour, from: last.pour.to, to: last.pour.from }
    selected.value = undefined
    aids.undos--
    aids.undosUsed++
    hint.clear()
    notice.clear()
    playTapCue()
  }

  function win() {
    clock.stop()
    const { minimum_steps } = level.value
    const { hintsUsed, undosUsed } = aids
    const played = { difficultyId: levelId.value, moves: moves.value, minimumSteps: minimum_steps, hintsUsed, undosUsed }
    result.value = computeWaterSortResult(played)
    playWinCue()
    void round.settle('win', {
      ...leftFigures(),
      score: result.value.score,
      minimum_steps,
      hints_used: hintsUsed,
      undo_count: undosUsed,
      duration_seconds: clock.elapsed.value,
    })
  }

  const leftFigures = () => ({ score: 0, difficulty: levelId.value, moves: moves.value, event_count: moves.value })
  function leave() {
    playLoseCue()
    return leftFigures()
  }

  return {
    phase,
    reward: round.reward,
    sendAgain: round.sendAgain,
    /** No round has begun: difficulty and start are offered. */
    isBefore: computed(() => phase.value === 'setup' && !isStartingAgain.value),
    busy,
    levelId,
    preset,
    level,
    moves,
    aids,
    result,
    elapsed: clock.elapsed,
    notice: notice.shown,
    /** All that the table shows. */
    table: computed(() => ({
      bottles: tubes.value,
      selected: selected.value,
      hint: hint.shown.value,
      refused: notice.shown.value?.refused,
      poured: poured.value,
      won: phase.value === 'over',
    })),
    play,
    tap,
    showHint,
    undo,
  }
}
