/** A round of the screw puzzle: what fingers and tools do to it, and what is heard, said and sent. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { playErrorCue, playLoseCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { textsOf, type TextKeys, type TextKey } from '@/utils/i18n'
import { screwColorOf, screwDifficultyOf } from './levels'
import {
  createScrewPuzzleState,
  findCoveringPlates,
  isScrewPuzzleCleared,
  pickScrewHint,
  remainingScrewsOf,
  removeLoosePlate,
  removeScrewToSlot,
  scoreScrewRound,
  screwLevelOf,
  type ScrewHint,
  type ScrewPuzzle,
  type ScrewScore,
} from './rules'

/** What is said stays until something else happens: the key of its words, and what they name. */
interface Notice {
  key: TextKey
  values?: { plates: string; color: string; n?: number }
}
interface Named {
  plates?: TextKeys['screwPuzzlePage'][]
  color?: string
  n?: number
}

interface Step {
  state: ScrewPuzzle
  operations: number
  elapsedSeconds: number
}
const MOST_STEPS = 100

export function useScrewPuzzle() {
  const round = useClockRound('screw_puzzle', { onTimeUp: () => {}, onLeave: () => ({ ...figures(), reason: 'unload' }) })
  const { phase } = round
  const levelId = ref('easy')
  const levelIndex = ref(0)
  const difficulty = computed(() => screwDifficultyOf(levelId.value))
  const level = computed(() => screwLevelOf(levelId.value, levelIndex.value))
  const puzzle = shallowRef(createScrewPuzzleState(levelId.value))
  const operations = ref(0)
  const aids = reactive({ hints: 0, hintsUsed: 0, undos: 0, undosUsed: 0 })
  const selected = ref('')
  const hint = shallowRef<ScrewHint>()
  const notice = shallowRef<Notice>()
  const result = shallowRef<ScrewScore>()
  const history = shallowRef<Step[]>([])
  /** The seconds that came back with steps that were taken back. */
  const regained = ref(0)
  const elapsed = computed(() => Math.max(0, round.elapsed.value - regained.value))

  watch(levelId, () => {
    levelIndex.value = 0
    prepare()
  })

  function prepare() {
    puzzle.value = createScrewPuzzleState(levelId.value, levelIndex.value)
    operations.value = regained.value = 0
    Object.assign(aids, { hints: difficulty.value.hints, undos: difficulty.value.undos, hintsUsed: 0, undosUsed: 0 })
    selected.value = ''
    hint.value = result.value = notice.value = undefined
    history.value = []
  }

  const { busy, run: begin } = useAction(async (index: number) => {
    if (phase.value === 'playing' || phase.value === 'paused') {
      void round.settle('restart', { ...figures(), score: 0, reason: 'restart' })
      prepare()
    }
    // The finished board stays under its card until the next round is granted.
    const next = screwLevelOf(levelId.value, index)
    const options = {
      difficulty: levelId.value,
      level_id: next.id,
      plate_count: next.plates.length,
      screw_count: next.screws.length,
      reference_actions: next.reference_actions,
    }
    if (!(await round.start(options, Infinity))) return
    levelIndex.value = index
    prepare()
    playTapCue()
  })

  function changeLevel() {
    round.backToSetup()
    prepare()
  }

  function say(key: TextKeys['screwPuzzlePage'], { plates = [], color = '', n }: Named = {}) {
    const words = textsOf('screwPuzzlePage')
    const values = { plates: plates.map((plate) => words(plate)).join(words('and')), color: color && words(screwColorOf(color).label), n }
    notice.value = { key: `screwPuzzlePage.${key}`, values }
  }

  /** Takes a step that was allowed. */
  function step(next: ScrewPuzzle) {
    history.value = [...history.value, { state: puzzle.value, operations: operations.value, elapsedSeconds: elapsed.value }].slice(
      -MOST_STEPS,
    )
    puzzle.value = next
    operations.value++
    selected.value = ''
    hint.value = undefined
    playTapCue()
  }

  function tapScrew(screwId: string) {
    const screw = puzzle.value.screws.find(({ id }) => id === screwId)
    if (phase.value !== 'playing' || !screw || screw.removed) return
    // Whoever follows a hint taps the screw that it has chosen: it stays so.
    selected.value = selected.value === screwId && !hint.value ? '' : screwId
    hint.value = undefined
    const covering = findCoveringPlates(puzzle.value, screwId)
    if (covering.length) {
      say('covered', { plates: covering.map(({ name }) => name) })
      return playLoseCue()
    }
    if (selected.value) say('selected', { color: screw.color })
    else say('unselected')
    playTapCue()
  }

  /** Into the slot that was tapped; a screw that is dragged away finds its own. */
  function takeScrew(screwId: string, slotId = '') {
    if (phase.value !== 'playing') return
    const taken = removeScrewToSlot(puzzle.value, screwId, slotId)
    if (taken.removed) {
      step(taken.state)
      if (taken.slot_complete) say('slotComplete', { color: taken.color })
      else if (taken.plate_became_loose) say('loose')
      else say('taken')
      return
    }
    playErrorCue()
    if (taken.reason === 'blocked') say('blocked', { plates: taken.blocking_plate_names })
    else if (taken.reason === 'color_mismatch') say('otherColour')
    else if (taken.reason === 'slot_full') say('slotFull')
    else say('cannotTake')
  }

  function tapSlot(slotId: string) {
    if (phase.value !== 'playing') return
    if (selected.value) takeScrew(selected.value, slotId)
    else say('chooseScrew')
  }

  function takePlate(plateId: string, isDragged: boolean) {
    const plate = puzzle.value.plates.find(({ id }) => id === plateId)
    if (phase.value !== 'playing' || !plate || plate.removed) return
    if (!isDragged) hint.value = undefined
    const taken = removeLoosePlate(puzzle.value, plateId)
    if (!taken.removed) {
      const values = { plates: [plate.name], n: remainingScrewsOf(puzzle.value, plateId) }
      if (isDragged) say('stillHeld', values)
      else say('held', values)
      return isDragged ? playLoseCue() : playErrorCue()
    }
    step(taken.state)
    if (isScrewPuzzleCleared(taken.state)) win()
    else say('plateTaken')
  }

  function showHint() {
    if (phase.value !== 'playing' || hint.value) return
    if (!aids.hints) return say('noHints')
    const found = pickScrewHint(puzzle.value)
    if (!found) return say('noHint')
    hint.value = found
    aids.hints--
    aids.hintsUsed++
    if (found.type === 'remove_screw') {
      selected.value = found.screwId
      say('hintScrew', { color: found.color })
    } else say('hintPlate', { plates: [found.plateName] })
    playTapCue()
  }

  function undo() {
    const last = history.value.at(-1)
    if (phase.value !== 'playing') return
    if (!aids.undos) return say('noUndos')
    if (!last) return void (notice.value = { key: 'gameKit.nothingToUndo' })
    history.value = history.value.slice(0, -1)
    puzzle.value = last.state
    operations.value = last.operations
    regained.value += elapsed.value - last.elapsedSeconds
    selected.value = ''
    hint.value = undefined
    aids.undos--
    aids.undosUsed++
    say('undone')
    playTapCue()
  }

  const score = computed(() =>
    scoreScrewRound({
      difficultyId: levelId.value,
      operations: operations.value,
      referenceActions: level.value.reference_actions,
      hintsUsed: aids.hintsUsed,
      undosUsed: aids.undosUsed,
      elapsedSeconds: elapsed.value,
    }),
  )

  function figures() {
    return {
      difficulty: levelId.value,
      level_id: level.value.id,
      operations: operations.value,
      reference_actions: level.value.reference_actions,
      event_count: operations.value,
      hints_used: aids.hintsUsed,
      undos_used: aids.undosUsed,
      duration_seconds: elapsed.value,
    }
  }

  function win() {
    result.value = score.value
    notice.value = undefined
    playWinCue()
    void round.settle('win', { ...figures(), score: result.value.score, reason: 'completed' })
  }

  return {
    ...round,
    /** The clock only counts. */
    limit: undefined,
    busy,
    elapsed,
    levelId,
    difficulty,
    level,
    puzzle,
    operations,
    aids,
    selected,
    hint,
    notice,
    result,
    score,
    canUndo: computed(() => !!history.value.length),
    play: () => begin(levelIndex.value),
    next: () => begin(levelIndex.value + 1),
    changeLevel,
    tapScrew,
    takeScrew,
    tapSlot,
    takePlate,
    showHint,
    undo,
  }
}
