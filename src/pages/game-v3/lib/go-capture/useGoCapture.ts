/** A lesson in taking stones: the member alone moves, until the goal is reached or moves or time are up. */
import { computed, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKey, type TextKeys } from '@/utils/i18n'
import { GO_CAPTURE_DIFFICULTIES, goCaptureLevelOf } from './levels'
import {
  goCaptureBestHint,
  goCaptureGenerate,
  goCapturePlace,
  goCaptureScore,
  hasPlacement,
  whiteStones,
  type GoBoard,
  type Point,
} from './rules'

/**
 * `win` alone earns the bonus in the score.
 */
export type GoCaptureResult = 'win' | 'timeout' | 'out_of_moves' | 'stalemate'

const MODE = 'solo_practice'
const HINT_MS = 3200
const FLASH_MS = 850
const TAKEN_MS = 900

/**
 * One state of the lesson. It is replaced as a whole and not changed in place, so older ones can
 * be kept for undo.
 */
interface Lesson {
  board: GoBoard
  captures: number
  /** Each stone that was placed, with what it took. */
  moves: (Point & { captures: number })[]
  /**
   * Hints still left, not those used.
   */
  hints: number
  koPoint?: Point
}

export function useGoCapture() {
  // `end` and `figures` are declared further down; the arrows look them up only when the round
  // calls them, after everything here is set up.
  const round = useClockRound('go_capture', { onTimeUp: () => end('timeout'), onLeave: () => figures(), leftAs: 'restart' })
  const { phase } = round
  const levelId = ref('normal')
  const level = computed(() => goCaptureLevelOf(levelId.value))
  // Must stand before `lesson`, because `begin` takes its board from here.
  const puzzle = shallowRef(goCaptureGenerate(levelId.value, 'preview'))
  const lesson = shallowRef<Lesson>(begin())
  // The states before each stone, oldest first. Hints do not add one.
  const past = shallowRef<Lesson[]>([])
  const ended = ref<GoCaptureResult>()
  const hint = useFleeting<Point>(HINT_MS)
  /** Stones that were just taken. */
  const flash = useFleeting<Point[]>(FLASH_MS)
  const notice = useFleeting<{ key: TextKey; values?: Record<string, number> }>(1600)
  const say = (key: TextKeys['goCapturePage'], values?: Record<string, number>) => notice.show({ key: `goCapturePage.${key}`, values })

  function begin(): Lesson {
    return { board: puzzle.value.board, captures: 0, moves: [], hints: level.value.hints }
  }
  // The new puzzle has to be in place before `begin` reads it. Clearing `ended` takes the win
  // bonus out of the score again.
  function deal(seed: string) {
    puzzle.value = goCaptureGenerate(levelId.value, seed)
    lesson.value = begin()
    past.value = []
    ended.value = undefined
    forget()
  }
  function forget() {
    hint.clear()
    flash.clear()
    notice.clear()
  }

  watch(levelId, () => deal('preview'))
  /** For whoever comes with a difficulty in the address. */
  function choose(id: string | undefined) {
    // An unknown or missing id matches no level and leaves the choice as it is, which is also why
    // `id!` holds.
    if (GO_CAPTURE_DIFFICULTIES.some((one) => one.id === id)) levelId.value = id!
  }

  // Runs along during play; the win bonus joins once `ended` says so.
  const score = computed(() => {
    const { captures, moves, hints } = lesson.value
    return goCaptureScore(level.value, captures, moves.length, round.elapsed.value, hints, ended.value === 'win')
  })
  function figures() {
    const { captures, moves } = lesson.value
    return {
      score: score.value,
      duration_seconds: round.elapsed.value,
      event_count: moves.length,
      moves,
      mode: MODE,
      difficulty: levelId.value,
      board_rows: puzzle.value.size,
      board_cols: puzzle.value.size,
      capture_goal: puzzle.value.captureGoal,
      captures,
    }
  }

  const { busy, run: play } = useAction(async () => {
    // A round still under way is closed first, while `figures` can still read its board and moves.
    // The answer is not waited for.
    if (phase.value === 'playing' || phase.value === 'paused') void round.settle('restart', figures())
    const { boardSize, captureGoal, maxMoves, timeLimit } = level.value
    const options = {
      mode: MODE,
      difficulty: levelId.value,
      board_rows: boardSize,
      board_cols: boardSize,
      capture_goal: captureGoal,
      max_moves: maxMoves,
      time_limit: timeLimit,
    }
    // The options come from the level and not from the puzzle, since the new puzzle is dealt only
    // after this answer.
    const isGranted = await round.start(options, timeLimit)
    // A finished board stays under its card until the next round is granted.
    if (isGranted || phase.value === 'setup') deal(isGranted ? `${levelId.value}:${Date.now()}` : 'preview')
    if (isGranted) playTapCue()
  })

  // One stone can take more than was still asked for, hence the floor at 0.
  const toTake = computed(() => Math.max(0, puzzle.value.captureGoal - lesson.value.captures))

  function tap({ row, col }: Point) {
    if (phase.value !== 'playing' || busy.value) return
    const now = lesson.value
    const placement = goCapturePlace(now.board, row, col, 1, now.koPoint)
    // A refused stone changes nothing: it costs no move and leaves nothing to undo.
    if (!placement.valid) {
      say(placement.reason)
      return playErrorCue()
    }
    const { board, captures, captureCount, koPoint } = placement
    // Before the new flash and notice are shown, or it would wipe them at once.
    forget()
    past.value = [...past.value, now]
    lesson.value = {
      board,
      koPoint,
      captures: now.captures + captureCount,
      moves: [...now.moves, { row, col, captures: captureCount }],
      hints: now.hints,
    }
    if (captureCount) {
      flash.show(captures)
      notice.show({ key: 'goCapturePage.taken', values: { n: captureCount } }, TAKEN_MS)
    }
    playTapCue()
    // Counts the white stones gone from the board, so stray ones help towards the goal as well.
    // The win is tested first: a last permitted stone that reaches the goal wins and does not run
    // out of moves.
    if (puzzle.value.whiteCount - whiteStones(board) >= puzzle.value.captureGoal) end('win')
    else if (lesson.value.moves.length >= level.value.maxMoves) end('out_of_moves')
    else if (!hasPlacement(board, koPoint)) end('stalemate')
  }

  function showHint() {
    // While a hint is still showing, another press costs nothing.
    if (phase.value !== 'playing' || hint.shown.value) return
    const now = lesson.value
    if (!now.hints) return notice.show({ key: 'gameKit.noHints' })
    const found = goCaptureBestHint(now.board, 1, toTake.value, now.koPoint)
    if (!found) return say('noHint')
    // Paid for only once a point was found.
    lesson.value = { ...now, hints: now.hints - 1 }
    notice.clear()
    hint.show(found)
    playTapCue()
  }

  /** A hint that came after the move is given back with it. */
  function undo() {
    if (phase.value !== 'playing') return
    const last = past.value.at(-1)
    if (!last) return notice.show({ key: 'gameKit.nothingToUndo' })
    // Brings back board, captures, ko point, move list and hints in one step. The clock is not
    // part of it.
    lesson.value = last
    past.value = past.value.slice(0, -1)
    forget()
    playTapCue()
  }

  function end(result: GoCaptureResult) {
    hint.clear()
    notice.clear()
    // Must come before `figures`, whose score reads it; the other way round a win would be
    // reported without its bonus.
    ended.value = result
    void round.settle(result, figures())
    playEndCue(result === 'win')
  }

  function changeLevel() {
    round.backToSetup()
    deal('preview')
  }

  return {
    ...round,
    busy,
    levelId,
    level,
    puzzle,
    lesson,
    ended,
    score,
    toTake,
    result: computed(() => ({ score: score.value })),
    hint: hint.shown,
    flash: flash.shown,
    notice: notice.shown,
    choose,
    play,
    tap,
    showHint,
    undo,
    changeLevel,
  }
}
