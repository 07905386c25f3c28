/** A round of a Chinese chess endgame: the member plays red and begins, the duck defends black. */
import { computed, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { usePageTimers } from '@/composables/usePageTimers'
import { playEndCue, playTapCue } from '@/game-kit/sound'
import { type TextKey } from '@/utils/i18n'
import { chooseMove, hintMove } from './computer'
import { CHESS_LEVELS, chessLevelOf } from './levels'
import { BLACK, codeOf, colOf, COLS, isInCheck, movesOf, play, reachOf, RED, rowOf, ROWS, sideOf, type Board, type Move } from './rules'
import { scoreOf, type ChessResult, type Moved } from './score'

const A_FRAME_MS = 12

export function useChineseChess() {
  const { pause, ...round } = useClockRound('chinese_chess', {
    onTimeUp: () => end('timeout'),
    onLeave: () => figures(),
    leftAs: 'restart',
  })
  const { phase, elapsed } = round
  const timers = usePageTimers()
  const levelId = ref('normal')
  const level = computed(() => chessLevelOf(levelId.value))
  const moves = shallowRef<readonly Moved[]>([])
  const hints = ref(0)
  const result = shallowRef<{ result: ChessResult; score: number }>()
  const hint = useFleeting<Move>(3000)
  const notice = useFleeting<{ key: TextKey }>(1800)

  const board = computed(() => moves.value.reduce<Board>(play, level.value.endgame.board))
  const turn = computed(() => (moves.value.length % 2 ? BLACK : RED))
  const legal = computed(() => movesOf(board.value, turn.value))
  const isChecked = computed(() => isInCheck(board.value, turn.value))

  /** The red piece that was tapped, and where it can go. */
  const selected = ref<number>()
  const targets = computed(() => legal.value.filter(({ from }) => from === selected.value).map(({ to }) => to))

  /** For whoever comes with a difficulty in the address. */
  function choose(id: string | undefined) {
    if (CHESS_LEVELS.some((one) => one.id === id)) levelId.value = id!
  }

  function clear() {
    moves.value = []
    result.value = undefined
    rest()
  }
  function rest() {
    selected.value = undefined
    hint.clear()
    notice.clear()
  }

  const { busy, run: begin } = useAction(async () => {
    if (phase.value === 'playing' || phase.value === 'paused') void round.settle('restart', figures())
    const { id, time, endgame } = level.value
    const options = { mode: 'pve', difficulty: id, endgame_id: endgame.id, board_rows: ROWS, board_cols: COLS, time_limit: time }
    const isGranted = await round.start(options, time)
    // A board that is over stays under its card; one that was given up is set up anew in any case.
    if (isGranted || phase.value === 'setup') clear()
    if (!isGranted) return
    hints.value = level.value.hints
    playTapCue()
  })

  const restart = () => round.replace(moves.value.length, begin)

  function make(move: Move) {
    moves.value = [...moves.value, { ...move, piece: board.value[move.from]!, captured: board.value[move.to]! }]
    rest()
    if (!legal.value.length) end(turn.value === BLACK ? 'win' : 'lose')
    else playTapCue()
  }

  /** Lets the screen go on whenever looking ahead has taken a frame's time. */
  function newPause() {
    let since = Date.now()
    return () =>
      Date.now() - since > A_FRAME_MS && new Promise<void>((resolve) => timers.later(0, resolve)).then(() => void (since = Date.now()))
  }

  const isThinking = computed(() => phase.value === 'playing' && turn.value === BLACK)
  async function answer() {
    const askedMoves = moves.value
    // Chance always falls the same way: who takes a move back and plays it again gets the same answer.
    const move = await chooseMove(board.value, BLACK, levelId.value, () => 0.5, newPause())
    if (move && isThinking.value && moves.value === askedMoves) make(move)
  }
  let callOff = () => {}
  // Whatever changes the board or stops the round calls off a move that was meant for it.
  watch([isThinking, moves], () => {
    callOff()
    if (isThinking.value) callOff = timers.later(level.value.thinkMs, answer)
  })

  const isMine = computed(() => phase.value === 'playing' && turn.value === RED)

  /** A tap on a point of the board. */
  function tap(at: number) {
    if (!isMine.value) return
    const from = selected.value
    if (from !== undefined && targets.value.includes(at)) return make({ from, to: at })
    // Beginners wonder about this most.
    const isUnsafe = from !== undefined && reachOf(board.value, from).includes(at)
    const isOwn = !!board.value[at] && sideOf(board.value[at]!) === RED
    rest()
    selected.value = isOwn ? at : undefined
    if (isUnsafe) notice.show({ key: 'chessPage.unsafe' })
  }

  const { run: showHint } = useAction(async () => {
    if (!isMine.value || hint.shown.value) return
    if (!hints.value) return notice.show({ key: 'gameKit.noHints' })
    const askedMoves = moves.value
    const move = await hintMove(board.value, RED, levelId.value, newPause())
    if (!move || !isMine.value || moves.value !== askedMoves) return
    hints.value--
    rest()
    hint.show(move)
    playTapCue()
  })

  /** Back to before the member's last move, whether it was answered or not. */
  function undo() {
    if (phase.value !== 'playing') return
    if (!moves.value.length) return notice.show({ key: 'gameKit.nothingToUndo' })
    moves.value = moves.value.slice(0, turn.value === BLACK ? -1 : -2)
    rest()
    playTapCue()
  }

  const place = (at: number) => ({ row: rowOf(at), col: colOf(at) })
  function figures(how?: ChessResult) {
    return {
      score: scoreOf(moves.value, level.value, hints.value, how),
      duration_seconds: elapsed.value,
      event_count: moves.value.length,
      moves: moves.value.map(({ from, to, piece, captured }) => ({
        from: place(from),
        to: place(to),
        piece: codeOf(piece),
        captured: codeOf(captured),
      })),
      difficulty: levelId.value,
      endgame_id: level.value.endgame.id,
    }
  }

  function end(how: ChessResult) {
    rest()
    const sent = figures(how)
    result.value = { result: how, score: sent.score }
    void round.settle(how, sent)
    playEndCue(how === 'win')
  }

  return {
    ...round,
    holdClock: pause,
    busy,
    levelId,
    level,
    moves,
    board,
    turn,
    isChecked,
    isThinking,
    isMine,
    selected,
    targets,
    hints,
    hint: hint.shown,
    notice: notice.shown,
    result,
    choose,
    play: begin,
    restart,
    tap,
    showHint,
    undo,
    changeLevel() {
      round.backToSetup()
      clear()
    },
  }
}
