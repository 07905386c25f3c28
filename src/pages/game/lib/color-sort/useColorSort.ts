/** A round of the colour sort: what taps and tools do to it, and what is heard, said and sent. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useFleeting } from '@/composables/useFleeting'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { BOTTLE_CAPACITY, isBottleComplete, pourTopRun, type Bottles, type Move, type Pour } from '@/utils/game-rules/pour'
import { playErrorCue, playLoseCue, playTapCue, playWinCue } from '@/utils/game-sound'
import { getColorSortDifficulty } from './levels'
import { generateColorSortPuzzle, isColorSortSolved, pickColorSortHint, scoreColorSortRound } from './rules'

interface Notice {
  /** The key of its words. */
  key: string
  refused?: Move
}

export function useColorSort() {
  const round = useGameRound('color_sort', { onLeave: leave })
  const { phase } = round
  const clock = useGameClock()
  const levelId = ref('easy')
  const level = computed(() => getColorSortDifficulty(levelId.value))
  const puzzle = shallowRef(generateColorSortPuzzle(levelId.value))
  const bottles = shallowRef(puzzle.value.bottles)
  const selected = ref<number>()
  /** The last pour, for its picture. */
  const poured = shallowRef<Pour>()
  /** The bottles before each pour. Pours that are taken back do not count as moves. */
  const history = shallowRef<{ bottles: Bottles; pour: Pour }[]>([])
  const moves = computed(() => history.value.length)
  const aids = reactive({ hints: 0, hintsUsed: 0, invalidMoves: 0 })
  const result = shallowRef<ReturnType<typeof scoreColorSortRound>>()
  const hint = useFleeting<Move>(2600)
  const notice = useFleeting<Notice>(1500)
  /** A round was given up for the next one: until that is granted, the table stays on screen. */
  const isStartingAgain = ref(false)

  watch(levelId, (id) => lay(generateColorSortPuzzle(id)))

  function lay(next = puzzle.value) {
    puzzle.value = next
    bottles.value = next.bottles
    history.value = []
    selected.value = poured.value = undefined
    Object.assign(aids, { hints: level.value.hint_count, hintsUsed: 0, invalidMoves: 0 })
    hint.clear()
    notice.clear()
  }

  const { busy, run: begin } = useAction(async (next: typeof puzzle.value) => {
    if (phase.value === 'playing') {
      clock.stop()
      void round.settle('cancelled', leftFigures())
      isStartingAgain.value = true
      lay(next)
    }
    const { id, color_count, empty_bottles } = level.value
    const options = { difficulty: id, color_count, empty_bottles, bottle_capacity: BOTTLE_CAPACITY, minimum_steps: next.reference_steps }
    const isGranted = await round.start(options)
    isStartingAgain.value = false
    if (!isGranted) return
    lay(next)
    result.value = undefined
    clock.start()
    playTapCue()
  })
  /** The puzzle on the table, from its beginning. */
  const play = () => begin(puzzle.value)
  const playNew = () => begin(generateColorSortPuzzle(levelId.value))

  function refuse(key: string, refused?: Move) {
    notice.show({ key, refused })
    if (!refused) return
    aids.invalidMoves++
    playErrorCue()
  }

  function tap(bottle: number) {
    const balls = bottles.value[bottle]
    if (phase.value !== 'playing' || !balls) return
    hint.clear()
    notice.clear()
    const from = selected.value
    if (from === undefined) {
      if (!balls.length) return refuse('emptySource')
      if (isBottleComplete(balls)) return refuse('completeSource')
    }
    selected.value = from === undefined ? bottle : undefined
    if (from === undefined || from === bottle) return playTapCue()

    const next = pourTopRun(bottles.value, from, bottle)
    if (!next) return refuse(balls.length === BOTTLE_CAPACITY ? 'full' : 'otherColour', { from, to: bottle })
    history.value = [...history.value, { bottles: bottles.value, pour: next.move }]
    bottles.value = next.bottles
    poured.value = next.move
    if (isColorSortSolved(next.bottles)) win()
    else playTapCue()
  }

  function showHint() {
    if (phase.value !== 'playing') return
    const found = aids.hints > 0 && pickColorSortHint(bottles.value)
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
    if (!last) return refuse('nothingToUndo')
    history.value = history.value.slice(0, -1)
    bottles.value = last.bottles
    poured.value = { ...last.pour, from: last.pour.to, to: last.pour.from }
    selected.value = undefined
    hint.clear()
    notice.clear()
    playTapCue()
  }

  function win() {
    clock.stop()
    const { reference_steps } = puzzle.value
    const { hintsUsed, invalidMoves } = aids
    const played = { difficultyId: levelId.value, moves: moves.value, referenceSteps: reference_steps, hintsUsed, invalidMoves }
    result.value = scoreColorSortRound(played)
    playWinCue()
    void round.settle('win', {
      ...leftFigures(),
      score: result.value.score,
      minimum_steps: reference_steps,
      hints_used: hintsUsed,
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
    level,
    puzzle,
    moves,
    aids,
    result,
    elapsed: clock.elapsed,
    notice: notice.shown,
    /** All that the table shows. */
    table: computed(() => ({
      bottles: bottles.value,
      selected: selected.value,
      hint: hint.shown.value,
      refused: notice.shown.value?.refused,
      poured: poured.value,
      won: phase.value === 'over',
    })),
    play,
    playNew,
    tap,
    showHint,
    undo,
  }
}
