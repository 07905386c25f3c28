/** A round of the parking jam: what drags, arrows, tools and the clock do to it, and what is heard, said and sent. */
import { onUnload } from '@dcloudio/uni-app'
import { computed, getCurrentInstance, onBeforeUnmount, reactive, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { playErrorCue, playLoseCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { type TextKey, type TextKeys } from '@/utils/i18n'
import { parkingDifficultyOf, parkingLevelsOf } from './levels'
import {
  applyParkingMove,
  createParkingState,
  EXIT_ROW,
  getSlideReach,
  PARKING_SIZE,
  vehicleOf,
  type DirectionId,
  type ParkingMove,
  type ParkingState,
} from './rules'
import { parkingStarsOf, scoreParking } from './score'
import { solveParkingJam } from './solver'

interface Notice {
  /** The key of its words, and what they name. */
  key: TextKey
  values?: { n: number }
  /** The vehicle that cannot move. */
  refused?: string
}

const MOST_UNDOS = 80
const RULE = 'parkingJamPage.rule'

export function useParkingJam() {
  const round = useClockRound('parking_jam', { onTimeUp: () => end(false), playsAnyway: true, onRefused: () => say('noEggs') })
  const { phase, secondsLeft } = round
  const levelId = ref('easy')
  const levelIndex = ref(0)
  const difficulty = computed(() => parkingDifficultyOf(levelId.value))
  const levels = computed(() => parkingLevelsOf(levelId.value))
  const level = computed(() => levels.value[levelIndex.value] ?? levels.value[0]!)

  const state = shallowRef(createParkingState(levelId.value, 0))
  const moves = ref(0)
  const past = shallowRef<{ state: ParkingState; moves: number; left: number }[]>([])
  const selected = ref('target')
  const hint = shallowRef<ParkingMove>()
  /** Stays until something else happens. Without one, the duck speaks of the hint or of the chosen vehicle. */
  const notice = shallowRef<Notice | undefined>({ key: RULE })
  const aids = reactive({ hints: 0, undos: 0 })
  const result = shallowRef<{ score: number; stars: number }>()

  watch(levelId, () => void (levelIndex.value = 0))
  watch([levelId, levelIndex], () => phase.value === 'setup' && lay())

  function lay() {
    state.value = createParkingState(levelId.value, levelIndex.value)
    moves.value = 0
    past.value = []
    selected.value = 'target'
    hint.value = undefined
    notice.value = { key: RULE }
  }

  const { busy, run: play } = useAction(async (index?: number) => {
    leave()
    const { id, time, hints, undos } = difficulty.value
    const next = typeof index === 'number' ? index % levels.value.length : levelIndex.value
    const { id: level_id, par } = levels.value[next]!
    const board = { board_rows: PARKING_SIZE, board_cols: PARKING_SIZE, exit_row: EXIT_ROW }
    const options = { difficulty: id, level_id, level_index: next, ...board, reference_moves: par, time_limit: time }
    if (!(await round.start(options, time))) return
    levelIndex.value = next
    lay()
    result.value = undefined
    Object.assign(aids, { hints, undos })
    playTapCue()
  })

  function changeLevel() {
    round.backToSetup()
    lay()
  }

  const say = (key: TextKeys['parkingJamPage'], n = 0) => void (notice.value = { key: `parkingJamPage.${key}`, values: { n } })

  function select(vehicleId: string) {
    if (phase.value !== 'playing' || !vehicleOf(state.value, vehicleId)) return
    selected.value = vehicleId
    notice.value = undefined
  }

  /** A drag takes the vehicle all the way, an arrow takes it one cell. */
  function move(vehicleId: string, direction: DirectionId, isDrag = false) {
    if (phase.value !== 'playing' || !vehicleOf(state.value, vehicleId)) return
    selected.value = vehicleId
    hint.value = undefined
    const reach = getSlideReach(state.value, vehicleId, direction)
    if (!reach) {
      notice.value = { key: 'parkingJamPage.blocked', refused: vehicleId }
      return playErrorCue()
    }

    past.value = [...past.value, { state: state.value, moves: moves.value, left: secondsLeft.value }].slice(-MOST_UNDOS)
    const { state: next, steps, escaped } = applyParkingMove(state.value, vehicleId, direction, isDrag ? reach : 1)
    state.value = next
    moves.value++
    if (escaped) return end(true)
    if (steps > 1) say('slid', steps)
    else say('moved')
    playTapCue()
  }

  /** Gives back the time since that move, too. */
  function undo() {
    if (phase.value !== 'playing') return
    const last = past.value.at(-1)
    if (!last || !aids.undos) return say(aids.undos ? 'nothingToUndo' : 'noUndos')
    past.value = past.value.slice(0, -1)
    state.value = last.state
    moves.value = last.moves
    round.addTime(last.left - secondsLeft.value)
    aids.undos--
    hint.value = undefined
    selected.value = 'target'
    say('undone')
    playTapCue()
  }

  function showHint() {
    if (phase.value !== 'playing' || hint.value) return
    if (!aids.hints) return say('noHints')
    const [first] = solveParkingJam(state.value).actions
    if (!first) return say('noWay')
    hint.value = first
    selected.value = first.vehicleId
    notice.value = undefined
    aids.hints--
    playTapCue()
  }

  const hintsUsed = () => difficulty.value.hints - aids.hints
  const undosUsed = () => difficulty.value.undos - aids.undos
  const score = () =>
    scoreParking(difficulty.value, level.value, {
      moves: moves.value,
      secondsLeft: secondsLeft.value,
      hintsUsed: hintsUsed(),
      undosUsed: undosUsed(),
    })
  const elapsed = computed(() => Math.max(0, difficulty.value.time - secondsLeft.value))

  const figures = (reason: string) => ({
    duration_seconds: elapsed.value,
    event_count: moves.value,
    move_count: moves.value,
    hints_used: hintsUsed(),
    undos_used: undosUsed(),
    difficulty: levelId.value,
    level_id: level.value.id,
    reason,
  })

  function end(won: boolean) {
    hint.value = undefined
    say(won ? 'out' : 'over')
    // A phone that was only put down has earned nothing.
    const lost = moves.value ? Math.floor(score() / 4) : 0
    result.value = { score: won ? score() : lost, stars: parkingStarsOf(won, moves.value, level.value) }
    void round.settle(won ? 'win' : 'lose', { ...figures(won ? 'win' : 'timeout'), score: result.value.score })
    if (won) playWinCue()
    else playLoseCue()
  }

  /** Gives up a round that is open. */
  function leave() {
    if (phase.value === 'playing' || phase.value === 'paused') void round.settle('restart', { ...figures('restart'), score: score() })
  }
  onUnload(leave)
  if (getCurrentInstance()) onBeforeUnmount(leave)

  return {
    ...round,
    elapsed,
    busy,
    levelId,
    levelIndex,
    difficulty,
    levels,
    level,
    state,
    moves,
    selected,
    hint,
    notice,
    aids,
    result,
    play: () => play(),
    /** The next level of the difficulty; after the last one the first. */
    next: () => play(levelIndex.value + 1),
    select,
    move,
    undo,
    showHint,
    changeLevel,
    leave,
  }
}
