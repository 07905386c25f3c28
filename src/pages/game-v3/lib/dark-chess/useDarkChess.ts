/** A round of dark chess against the computer: what taps, helps and the clock do to it, and what is sent. */
import { computed, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { usePageTimers } from '@/composables/usePageTimers'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKey } from '@/utils/i18n'
import { darkChessChooseAction, darkChessRankActions } from './computer'
import { DARK_CHESS_DIFFICULTIES, darkChessLevelOf } from './levels'
import {
  cellAt,
  cellIndex,
  DARK_CHESS_COLS,
  DARK_CHESS_ROWS,
  darkChessApplyAction,
  darkChessCellActions,
  darkChessDeal,
  darkChessMaterial,
  type DarkChessAction,
  type Move,
} from './rules'

export type DarkChessResult = 'win' | 'lose' | 'draw'

const HINT_MS = 2600
/** Points, for what either side does. */
const A_REVEAL = 10
const A_CAPTURE = 24
const A_MOVE = 3
const AT_THE_END = { win: 260, draw: 80, lose: 0 }

const PREVIEW = darkChessDeal('dark-chess-preview')
/** The same deal with a few pieces turned up, which shows what the game is about. */
export const DARK_CHESS_EXAMPLE = [5, 10, 14, 19, 24, 27].reduce(
  (state, cell) => darkChessApplyAction(state, { type: 'reveal', ...cellAt(cell) })!,
  PREVIEW,
)

export function useDarkChess() {
  const round = useClockRound('dark_chess', { onTimeUp: timeUp, onLeave: () => figures(), leftAs: 'restart' })
  const { phase } = round
  const { later } = usePageTimers()
  const levelId = ref('easy')
  const level = computed(() => darkChessLevelOf(levelId.value))
  const state = shallowRef(PREVIEW)
  const score = ref(0)
  const hints = ref(0)
  /** Each action, with what stood before it. */
  const past = shallowRef<{ before: typeof state.value; score: number; action: DarkChessAction }[]>([])
  const selected = ref<number>()
  const ended = shallowRef<{ result: DarkChessResult; isLate: boolean; score: number }>()
  const hint = useFleeting<number[]>(HINT_MS)
  const notice = useFleeting<{ key: TextKey; values?: Record<string, string> }>(1800)
  const say = (key: TextKey) => notice.show({ key })

  /** For whoever comes with a difficulty in the address. */
  function choose(id: string | undefined) {
    if (DARK_CHESS_DIFFICULTIES.some((one) => one.id === id)) levelId.value = id!
  }

  function figures() {
    return {
      score: score.value,
      duration_seconds: round.elapsed.value,
      event_count: past.value.length,
      moves: past.value.map(({ before, action }) => ({
        actor: before.turn === 'red' ? 'user' : 'ai',
        ...(action.type === 'reveal'
          ? { type: action.type, row: action.row, col: action.col, from: null, to: null }
          : { type: action.type, from: action.from, to: action.to }),
      })),
      difficulty: levelId.value,
      board_rows: DARK_CHESS_ROWS,
      board_cols: DARK_CHESS_COLS,
      hints: level.value.hints - hints.value,
    }
  }

  const { busy, run: play } = useAction(async () => {
    if (phase.value === 'playing' || phase.value === 'paused') void round.settle('restart', figures())
    const { time } = level.value
    const options = { mode: 'pve', difficulty: levelId.value, board_rows: DARK_CHESS_ROWS, board_cols: DARK_CHESS_COLS, time_limit: time }
    if (!(await round.start(options, time))) return clear()
    clear()
    state.value = darkChessDeal(`${Date.now()}-${Math.random()}`)
    playTapCue()
  })

  function clear() {
    if (phase.value === 'over') return
    state.value = PREVIEW
    score.value = 0
    hints.value = level.value.hints
    past.value = []
    ended.value = undefined
    forget()
  }
  function forget() {
    selected.value = undefined
    hint.clear()
    notice.clear()
  }

  // ── actions ──
  const isThinking = computed(() => phase.value === 'playing' && !state.value.over && state.value.turn === 'black')
  const isMine = computed(() => phase.value === 'playing' && !busy.value && !state.value.over && state.value.turn === 'red')
  let callOff = () => {}
  // Whatever changes the board or stops the round calls off an action that was meant for it.
  watch([isThinking, state], () => {
    callOff()
    if (isThinking.value) callOff = later(level.value.delay, () => take(darkChessChooseAction(state.value, 'black', levelId.value)))
  })

  function take(action: DarkChessAction | undefined) {
    const before = state.value
    const next = action && darkChessApplyAction(before, action)
    if (!next) return
    past.value = [...past.value, { before, score: score.value, action }]
    const { lastAction } = next
    if (lastAction?.type === 'capture') score.value += A_CAPTURE + Math.floor(lastAction.captured!.value / 8)
    else score.value += action.type === 'reveal' ? A_REVEAL : A_MOVE
    forget()
    state.value = next
    if (next.over) end(next.winner === 'red' ? 'win' : 'lose')
    else playTapCue()
  }

  /** Where the selected piece can go. */
  const targets = computed(() => {
    const cell = selected.value === undefined ? undefined : cellAt(selected.value)
    return cell ? darkChessCellActions(state.value, cell.row, cell.col, 'red').filter((one): one is Move => one.type === 'move') : []
  })

  /** A tap turns a piece, takes one up, or moves the one that was taken up. */
  function tap(cell: number) {
    if (!isMine.value) return
    // Whoever follows a hint taps the piece that it has taken up, too: its way stays marked.
    if (hint.shown.value && cell === selected.value) return playTapCue()
    const piece = state.value.board[cell]
    const move = targets.value.find(({ to }) => cellIndex(to) === cell)
    if (move) return take(move)
    if (piece && !piece.revealed) return take({ type: 'reveal', ...cellAt(cell) })
    if (piece?.faction !== 'red') {
      say(selected.value === undefined ? 'darkChessPage.pickOwn' : 'darkChessPage.illegal')
      return playErrorCue()
    }
    forget()
    selected.value = cell
    playTapCue()
  }

  // ── helps ──
  function showHint() {
    if (!isMine.value || hint.shown.value) return
    if (!hints.value) return say('darkChessPage.noHints')
    const best = darkChessRankActions(state.value)[0]?.action
    if (!best) return say('darkChessPage.noAction')
    hints.value--
    notice.clear()
    const cells = best.type === 'reveal' ? [cellIndex(best)] : [cellIndex(best.from), cellIndex(best.to)]
    // What lies face down is not taken up: its name would be told.
    selected.value = best.type === 'move' ? cells[0] : undefined
    hint.show(cells)
    playTapCue()
  }

  /** The computer's last action goes with the member's. */
  function undo() {
    if (phase.value !== 'playing') return
    const count = Math.min(past.value.length, isThinking.value ? 1 : 2)
    const back = past.value.at(-count)
    if (!count || !back) return say('gameKit.nothingToUndo')
    past.value = past.value.slice(0, -count)
    state.value = back.before
    score.value = back.score
    forget()
    playTapCue()
  }

  // ── the end ──
  function timeUp() {
    const lead = darkChessMaterial(state.value, 'red') - darkChessMaterial(state.value, 'black')
    state.value = { ...state.value, over: true, winner: lead ? (lead > 0 ? 'red' : 'black') : undefined }
    end(lead ? (lead > 0 ? 'win' : 'lose') : 'draw', true)
  }

  function end(result: DarkChessResult, isLate = false) {
    forget()
    score.value += AT_THE_END[result]
    ended.value = { result, isLate, score: score.value }
    void round.settle(result, figures())
    if (result === 'draw') playTapCue()
    else playEndCue(result === 'win')
  }

  /** A round that has begun is given up only by whoever is sure. */
  const restart = () => round.replace(past.value.length, play)

  function changeLevel() {
    round.backToSetup()
    clear()
  }

  return {
    ...round,
    busy,
    levelId,
    level,
    state,
    score,
    hints,
    selected,
    targets,
    ended,
    result: ended,
    hint: hint.shown,
    notice: notice.shown,
    isThinking,
    isMine,
    /** The eggs that a victory would bring now, and at the end those that the round brings. */
    ifWon: computed(() => (phase.value === 'over' ? round.reward.value.reward : round.previewReward(score.value + AT_THE_END.win, 'win'))),
    choose,
    play,
    restart,
    tap,
    showHint,
    undo,
    changeLevel,
  }
}
