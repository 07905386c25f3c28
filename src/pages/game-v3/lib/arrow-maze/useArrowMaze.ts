/** A round of the arrow maze: what taps, tools and the clock do to it, and what is heard, said and sent. */
import { computed, reactive, shallowRef } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { t, type TextKey, type TextKeys } from '@/utils/i18n'
import { playEndCue, playLoseCue, playTapCue } from '@/game-kit/sound'
import { ARROW_MAZE_DIFFICULTIES, arrowDirectionOf, getArrowDifficulty } from './levels'
import { createArrowMazeBoard, findArrowHint, summarizeArrowMaze, tapArrow, type ArrowCell, type ArrowMazeState } from './rules'

interface Notice {
  /** The key of its words, and what they name. */
  key: TextKey
  values?: Record<string, number | string>
}
/** What the board points out: a way, the arrow that it belongs to, and what stands at its end. */
export interface ArrowMark {
  kind: 'exit' | 'blocked' | 'hint'
  arrowId: string
  path: ArrowCell[]
  blockerId?: string
  /** Which tap it answers: the same arrow may be refused twice. */
  tap: number
}
type Ending = 'cleared' | 'timeout' | 'move_limit'

const MOST_UNDOS = 60
/** The same difficulty always shows the same board before the start. */
const previewOf = (id: string) => createArrowMazeBoard(id, `preview:${id}`)

export function useArrowMaze() {
  const round = useClockRound('arrow_maze', { onTimeUp: () => end('timeout'), onLeave: () => figures('unload') })
  const { phase, secondsLeft } = round
  const difficulty = shallowRef(getArrowDifficulty('easy'))
  /** The board as it was laid. Arrows that have left stay in it, so that they can be seen flying, and coming back. */
  const laid = shallowRef(previewOf('easy'))
  const board = shallowRef(laid.value)
  const history = shallowRef<{ board: ArrowMazeState; left: number }[]>([])
  const aids = reactive({ hints: 0, undos: 0 })
  const result = shallowRef<Omit<ReturnType<typeof summarizeArrowMaze>, 'reason'> & { reason: Ending }>()
  const notice = useFleeting<Notice>(1800)
  const mark = useFleeting<ArrowMark>(1800)
  const hint = useFleeting<ArrowMark>(3200)

  function lay(next: ArrowMazeState) {
    laid.value = next
    board.value = next
    history.value = []
    letGo()
  }

  function letGo() {
    mark.clear()
    hint.clear()
  }

  const levelId = computed({
    get: () => difficulty.value.id,
    set(id) {
      if (!round.isBefore.value || busy.value || !ARROW_MAZE_DIFFICULTIES.some((one) => one.id === id)) return
      difficulty.value = getArrowDifficulty(id)
      lay(previewOf(id))
      playTapCue()
    },
  })

  const { busy, run: startArrowRound } = useAction(async () => {
    if (phase.value !== 'over') settleArrowRound('restart', figures('restart'))
    const { id, rows, cols, arrows, time, hints, undos } = difficulty.value
    const next = createArrowMazeBoard(id, `${Date.now()}:${Math.random()}`)
    const options = {
      difficulty: id,
      board_rows: rows,
      board_cols: cols,
      arrow_count: arrows,
      time_limit: time,
      max_moves: next.maxMoves,
    }
    // What was played stays on screen until the next round is granted.
    if (!(await round.start(options, time))) {
      if (phase.value === 'setup') lay(previewOf(id))
      return
    }

    lay(next)
    result.value = undefined
    Object.assign(aids, { hints, undos })
    say('begin')
    playTapCue()
  })

  function changeLevel() {
    round.backToSetup()
    lay(previewOf(levelId.value))
  }

  const say = (key: TextKeys['arrowMazePage'], values?: Notice['values']) => notice.show({ key: `arrowMazePage.${key}`, values })

  function onArrowTap(arrowId: string) {
    if (phase.value !== 'playing') return
    const before = { board: board.value, left: secondsLeft.value }
    const { state, event } = tapArrow(before.board, arrowId)
    if (event.type === 'ignored') return
    history.value = [...history.value, before].slice(-MOST_UNDOS)
    board.value = state
    hint.clear()
    mark.show({ kind: event.type, arrowId, path: event.path, blockerId: event.blocker?.id, tap: state.moves })
    if (event.ended) return end(event.reason === 'cleared' ? 'cleared' : 'move_limit')

    if (event.type === 'exit') {
      say('flown', { way: t(arrowDirectionOf(event.direction).label), n: event.cleared!, all: state.totalArrows })
      return playTapCue()
    }
    const { row, col } = event.blocker!
    say('blocked', { row: row + 1, col: col + 1 })
    playLoseCue()
  }

  /** The board comes back, and with it the time that has passed since. */
  function undoArrowMove() {
    const last = history.value.at(-1)
    if (phase.value !== 'playing') return
    if (!aids.undos) return say('noUndos')
    if (!last) return
    history.value = history.value.slice(0, -1)
    board.value = last.board
    round.addTime(last.left - secondsLeft.value)
    aids.undos--
    letGo()
    say('undone')
    playTapCue()
  }

  function showArrowHint() {
    if (phase.value !== 'playing' || hint.shown.value) return
    if (!aids.hints) return say('noHints')
    const found = findArrowHint(board.value)
    if (!found) return say('noWay')
    const { arrow, path } = found
    aids.hints--
    mark.clear()
    hint.show({ kind: 'hint', arrowId: arrow.id, path, tap: 0 })
    say(path.length ? 'hinted' : 'hintedEdge', { row: arrow.row + 1, col: arrow.col + 1 })
    playTapCue()
  }

  const summary = () =>
    summarizeArrowMaze(board.value, {
      timeLeft: secondsLeft.value,
      hintsUsed: difficulty.value.hints - aids.hints,
      undosUsed: difficulty.value.undos - aids.undos,
    })

  /** What is sent of a round, however it ends. */
  function figures(reason: string) {
    const { id, time, hints, undos } = difficulty.value
    const { rows, cols, maxMoves, totalArrows, moves, blockedTaps } = board.value
    const { score, cleared } = summary()
    return {
      score,
      reason,
      difficulty: id,
      board_rows: rows,
      board_cols: cols,
      total_arrows: totalArrows,
      arrows_cleared: cleared,
      moves,
      max_moves: maxMoves,
      blocked_taps: blockedTaps,
      hints_used: hints - aids.hints,
      undos_used: undos - aids.undos,
      event_count: moves,
      duration_seconds: Math.max(1, time - secondsLeft.value),
    }
  }
  const settleArrowRound = (how: string, sent: ReturnType<typeof figures>) => void round.settle(how, sent)

  function end(reason: Ending) {
    hint.clear()
    notice.clear()
    result.value = { ...summary(), reason }
    const won = reason === 'cleared'
    playEndCue(won)
    settleArrowRound(won ? 'win' : 'lose', figures(reason))
  }

  function resume() {
    if (phase.value !== 'paused') return
    round.resume()
    say('resumed')
  }

  return {
    ...round,
    resume,
    busy,
    levelId,
    difficulty,
    laid,
    board,
    aids,
    result,
    hint: hint.shown,
    mark: mark.shown,
    notice: notice.shown,
    play: startArrowRound,
    tap: onArrowTap,
    undo: undoArrowMove,
    showHint: showArrowHint,
    changeLevel,
    /** The way out of a round that is not over. */
    leave: () => settleArrowRound('cancelled', figures('exit')),
  }
}
