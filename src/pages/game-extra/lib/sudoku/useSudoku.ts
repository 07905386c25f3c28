/** A round of sudoku: what digits, hints and the clock do to it, and what is heard, said and sent. */
import { computed, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { playEndCue, playTapCue } from '@/game-kit/sound'
import { type TextKey } from '@/utils/i18n'
import { SUDOKU_SIZES, sudokuDifficultyOf, sudokuSizeOf } from './levels'
import {
  cellKey,
  createSudokuPuzzle,
  findSudokuConflicts,
  isSudokuComplete,
  pickSudokuHintCell,
  setSudokuCell,
  sudokuScore,
  sudokuTimeLimit,
  type SudokuCell,
} from './rules'

/**
 * The previous digit is what undo puts back; the new one is what gets sent.
 */
interface Move extends SudokuCell {
  previous: number
  value: number
}

/** So many moves can be taken back, and are told to the server. */
const KEPT_MOVES = 200

/**
 * Holds one round at a time. Entries and hints go through write(), which replaces the board and
 * notes the move; a full, right board or the clock leads to end(), which scores and settles.
 */
export function useSudoku() {
  const round = useClockRound('sudoku', { onTimeUp: () => end('timeout'), onLeave: () => sent(), leftAs: 'exit' })
  const { phase, elapsed } = round
  const sizeId = ref(SUDOKU_SIZES[0]!.id)
  const levelId = ref('normal')
  /** Before a round it is only an example: whoever thinks ahead gains nothing. */
  const example = () => createSudokuPuzzle(sizeId.value, levelId.value, 'example')
  // Only replacing the whole value is noticed, so a change inside the board would not reach the
  // page.
  const state = shallowRef(example())
  const history = shallowRef<Move[]>([])
  const selected = shallowRef<SudokuCell>()
  // The cellKey of the cell last filled by a hint, or empty; the next change to the board clears
  // it.
  const hinted = ref('')
  const hintsUsed = ref(0)
  const mistakes = ref(0)
  const result = shallowRef<{ score: number; won: boolean }>()
  const notice = useFleeting<{ key: TextKey }>(1800)

  // Worked out afresh whenever the state is replaced.
  const conflicts = computed(() => findSudokuConflicts(state.value.board, state.value.spec.id))
  const hintsLeft = computed(() => state.value.difficulty.hints - hintsUsed.value)

  watch([sizeId, levelId], () => {
    state.value = example()
    playTapCue()
  })

  // Leaves the state alone: whoever calls this puts a new board there as well.
  function clear() {
    history.value = []
    selected.value = undefined
    hinted.value = ''
    hintsUsed.value = 0
    mistakes.value = 0
    result.value = undefined
    notice.clear()
  }

  const { busy, run: play } = useAction(async () => {
    // sent() is read at once, before clear() empties the moves and counts of the old round.
    if (phase.value !== 'over') void round.settle('restart', sent())
    // Taken before the wait, so a choice changed meanwhile does not alter the round that starts.
    const [board, difficulty] = [sudokuSizeOf(sizeId.value), sudokuDifficultyOf(levelId.value).id]
    const time = sudokuTimeLimit(board.id)
    const options = {
      mode: 'solo',
      difficulty,
      board_size: board.id,
      board_rows: board.size,
      board_cols: board.size,
      time_limit: time,
    }
    if (!(await round.start(options, time))) {
      // A finished board stays under its card.
      if (phase.value === 'setup') changeLevel()
      return
    }
    // Only after the start has succeeded, so a failed one leaves a finished board and its result
    // in place.
    clear()
    // Time and chance make the seed, so the board differs from the example shown before.
    state.value = createSudokuPuzzle(board.id, difficulty, `${Date.now()}-${Math.random()}`)
    playTapCue()
  })

  // A given cell can be selected too; only writing to it is refused.
  function select(cell: SudokuCell) {
    if (phase.value !== 'playing') return
    selected.value = cell
    notice.clear()
  }

  /** Answers whether the cell has changed. */
  function write({ row, col }: SudokuCell, value: number): boolean {
    const { puzzle, board, spec } = state.value
    const next = setSudokuCell(puzzle, board, row, col, value, spec.id)
    // An entry without effect leaves no move, no sound and no mistake.
    if (!next.changed) return false
    // Keeps the newest: with the 201st move the oldest can no longer be undone.
    history.value = [...history.value, { row, col, previous: board[row]![col]!, value }].slice(-KEPT_MOVES)
    state.value = { ...state.value, board: next.board }
    hinted.value = ''
    notice.clear()
    playTapCue()
    return true
  }

  const endIfComplete = () => void (isSudokuComplete(state.value.board, state.value.spec.id) && end('win'))

  /** 0 empties the cell. */
  function enter(digit: number) {
    const cell = selected.value
    // The order matters: write() runs only with a cell in a running round, and emptying a cell
    // ends here, so it is never a mistake.
    if (phase.value !== 'playing' || !cell || !write(cell, digit) || !digit) return
    // Judged by the solution, so a digit can be a mistake without clashing with anything.
    if (digit !== state.value.solution[cell.row]![cell.col]) mistakes.value++
    endIfComplete()
  }

  // Takes back entries, erasures and hints alike. Mistakes and used hints stay counted, so undoing
  // does not win back points.
  function undo() {
    if (phase.value !== 'playing') return
    const last = history.value.at(-1)
    if (!last) return notice.show({ key: 'gameKit.nothingToUndo' })
    const { row, col, previous } = last
    const { puzzle, board, spec } = state.value
    // Goes past write(), which would note the undoing as a move of its own.
    state.value = { ...state.value, board: setSudokuCell(puzzle, board, row, col, previous, spec.id).board }
    history.value = history.value.slice(0, -1)
    selected.value = { row, col }
    hinted.value = ''
    notice.clear()
    playTapCue()
  }

  function showHint() {
    if (phase.value !== 'playing') return
    if (hintsLeft.value <= 0) return notice.show({ key: 'sudokuPage.noHints' })
    const { puzzle, board, solution, spec } = state.value
    const found = pickSudokuHintCell(puzzle, board, solution, selected.value, spec.id)
    if (!found) return notice.show({ key: 'sudokuPage.noHintNeeded' })
    // Noted like any move, so it can be undone. It also clears the old mark, which is why hinted
    // is set after it.
    write(found, found.value)
    selected.value = { row: found.row, col: found.col }
    hinted.value = cellKey(found)
    // Counted before the check for a win, so a hint that fills the last cell still costs its 60
    // points.
    hintsUsed.value++
    endIfComplete()
  }

  // What the server is told when a round ends, restarts or is left. The score is 0 until end() has
  // set a result, and undone moves are missing.
  function sent() {
    const { spec, difficulty } = state.value
    return {
      score: result.value?.score ?? 0,
      duration_seconds: elapsed.value,
      event_count: history.value.length,
      moves: history.value.map(({ row, col, value }) => ({ row, col, value })),
      board_size: spec.id,
      difficulty: difficulty.id,
      hints: hintsUsed.value,
      mistakes: mistakes.value,
    }
  }

  function end(how: 'win' | 'timeout') {
    const won = how === 'win'
    const { spec, difficulty } = state.value
    const played = { elapsed: elapsed.value, hints: hintsUsed.value, mistakes: mistakes.value, completed: won }
    // Must be set before settling, since sent() takes the score from here. A timeout scores 0.
    result.value = { score: sudokuScore(spec.id, difficulty.id, played), won }
    notice.clear()
    void round.settle(how, sent())
    playEndCue(won)
  }

  /** Back to the choice of a board. */
  function changeLevel() {
    // Then the round's traces go and the example for the current choice comes back.
    round.backToSetup()
    clear()
    state.value = example()
  }

  return {
    ...round,
    busy,
    sizeId,
    levelId,
    state,
    selected,
    hinted,
    conflicts,
    hintsLeft,
    canUndo: computed(() => history.value.length > 0),
    mistakes,
    result,
    notice: notice.shown,
    play,
    changeLevel,
    select,
    enter,
    undo,
    showHint,
  }
}
