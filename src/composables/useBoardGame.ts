/**
 * A board game for two in its three ways: against the computer, with a friend on the same phone, or against another member in
 * a room. A game brings its rules, how its computer thinks and what a round is worth; `components/game/board/BoardRound` draws it.
 *   const game = useBoardGame('connect_four', { rules: connectFour, first, think, hint, undoes, scoreOf })
 *   game.place({ row, col })       a tap on the board, whoever is to move
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { type BoardRules, type Place, type Position, type Side } from '@/game-kit/rules/board'
import { showToast } from '@/utils/dialog'
import { playEndCue, playTapCue } from '@/game-kit/sound'
import { type TextKey } from '@/utils/i18n'
import { useAction } from './useAction'
import { useClockRound } from './useClockRound'
import { useFleeting } from './useFleeting'
import { useOnlineBoardRoom } from './useOnlineBoardRoom'
import { usePageTimers } from './usePageTimers'

export type BoardMode = 'pve' | 'friend' | 'online'
/** As the server knows it. In a round of two friends, who begins is the one that wins or loses. */
export type BoardResult = 'win' | 'lose' | 'draw' | 'timeout'

export const BOARD_LEVELS = [
  { id: 'easy', name: 'gameKit.easy', icon: 'smile', hints: 5, undos: 10 },
  { id: 'normal', name: 'gameKit.medium', icon: 'fire', hints: 4, undos: 8 },
  { id: 'hard', name: 'gameKit.hard', icon: 'crown', hints: 3, undos: 6 },
  { id: 'expert', name: 'gameKit.expert', icon: 'skull', hints: 2, undos: 5 },
] as const

const ROUND_SECONDS = 15 * 60
const HINT_MS = 2800
/** The computer's move can be followed, and two friends can hand the phone over. */
const THINK_MS = 500
/** Whoever was skipped reads why before it goes on. */
const SKIPPED_MS = 1800
const HAND_OVER_MS = 400

/** What a round is worth is asked after each move, and with its result at the end. */
export interface Standing<P extends Position> {
  position: P
  levelId: string
  mode: BoardMode
  result?: BoardResult
}

interface Game<P extends Position> {
  rules: BoardRules<P>
  /** What the member chose for the board, where that is possible. */
  size?: () => number
  /** The name of the side that begins. */
  first: () => string
  think: (position: P, levelId: string) => Place | undefined
  hint?: (position: P) => Place | undefined
  /** How many moves a step back takes, with `isThinking` while the computer is to move; 0 when it can't be taken now. */
  undoes?: (position: P, mode: BoardMode, isThinking: boolean) => number
  scoreOf: (standing: Standing<P>) => number
  /** How a round ends whose time is up; usually nobody has won then. */
  timeUp?: (position: P) => BoardResult
  /** What else the server is told of a round that begins, and of one that is over. */
  opening?: (mode: BoardMode) => Record<string, unknown>
  figures?: (standing: Standing<P>) => Record<string, unknown>
}

export function useBoardGame<P extends Position>(
  gameType: string,
  { rules, size, first, think, hint: findHint, undoes, scoreOf, timeUp = () => 'timeout', opening, figures }: Game<P>,
) {
  const round = useClockRound(gameType, { onTimeUp: () => end(timeUp(local.value), true) })
  const timers = usePageTimers()
  const mode = ref<BoardMode>('pve')
  const levelId = ref('easy')
  const local = shallowRef(rules.begin(size?.())) as { value: P }
  const aids = reactive({ hints: 0, undos: 0 })
  const ended = shallowRef<{ result: BoardResult; score: number; isLate: boolean }>()
  const hint = useFleeting<Place>(HINT_MS)
  const notice = useFleeting<{ key: TextKey }>(1800)
  const isHandedOver = ref(true)

  const online = useOnlineBoardRoom(gameType, {
    rules,
    // Smaller boards than this are none to the server; games of one size only ignore it.
    wish: () => ({ board_size: size?.() ?? 9 }),
    first,
    alone(reason) {
      mode.value = 'pve'
      showToast(reason)
      void play()
    },
  })

  const isOnline = computed(() => online.phase.value !== 'idle')
  const phase = computed(() => {
    if (!isOnline.value) return round.phase.value
    return online.phase.value === 'ended' ? 'over' : 'playing'
  })
  const position = computed<P>(() => (isOnline.value ? online.position.value : local.value))
  // A friend's link leads straight to a room.
  watch(isOnline, (now) => now && (mode.value = 'online'), { flush: 'sync' })
  watch([mode, () => size?.()], () => round.phase.value === 'setup' && clear())

  function clear() {
    local.value = rules.begin(size?.())
    ended.value = undefined
    hint.clear()
    notice.clear()
  }

  // ── a round on this phone ──
  const standing = (result?: BoardResult): Standing<P> => ({ position: local.value, levelId: levelId.value, mode: mode.value, result })

  function settlement(result?: BoardResult) {
    const { moves, rows, cols } = local.value
    return {
      score: scoreOf(standing(result)),
      duration_seconds: round.elapsed.value,
      event_count: moves.length,
      moves: moves.map(({ side, ...move }) => ({ ...move, player: side === 1 ? 'user' : 'ai' })),
      mode: mode.value,
      difficulty: levelId.value,
      board_rows: rows,
      board_cols: cols,
      ...figures?.(standing(result)),
    }
  }

  const { busy, run: begin } = useAction(async () => {
    if (round.phase.value !== 'over' && round.phase.value !== 'setup') void round.settle('restart', settlement())
    const { rows, cols } = rules.begin(size?.())
    const options = {
      mode: mode.value,
      difficulty: levelId.value,
      board_rows: rows,
      board_cols: cols,
      time_limit: ROUND_SECONDS,
      ...opening?.(mode.value),
    }
    if (!(await round.start(options, ROUND_SECONDS))) return
    clear()
    const { hints, undos } = BOARD_LEVELS.find(({ id }) => id === levelId.value)!
    Object.assign(aids, { hints, undos })
    isHandedOver.value = true
    playTapCue()
  })

  /** The button that begins, again or for the first time. Online it looks for somebody; after a game, all ways are open again. */
  function play() {
    if (mode.value !== 'online') return begin()
    if (isOnline.value) return online.leave()
    return online.match()
  }

  const isThinking = computed(
    () =>
      !isOnline.value && mode.value === 'pve' && phase.value === 'playing' && local.value.turn === 2 && local.value.winner === undefined,
  )
  let callOff = () => {}
  // Whatever changes the board or stops the round calls off a move that was meant for it.
  watch([isThinking, position], () => {
    callOff()
    if (!isThinking.value) return
    const moved = local.value.moves.at(-1)?.side
    callOff = timers.later(moved === 2 ? SKIPPED_MS : THINK_MS, () => put(think(local.value, levelId.value)))
  })

  function put(place: Place | undefined): boolean {
    const next = place && rules.play(local.value, place)
    if (!next) return false
    local.value = next
    hint.clear()
    notice.clear()
    if (next.winner !== undefined) end(next.winner === 0 ? 'draw' : next.winner === 1 ? 'win' : 'lose')
    else playTapCue()
    return true
  }

  /** Answers whether the rules allow it; while somebody else is to move, nothing happens. */
  function place(at: Place): boolean {
    if (phase.value !== 'playing' || isThinking.value || !isHandedOver.value) return true
    if (isOnline.value) {
      if (online.phase.value !== 'playing') return true
      if (online.isMyTurn.value && !rules.play(position.value, at)) return false
      void online.move(at.row, at.col)
      return true
    }
    if (!put(at)) return false
    if (mode.value === 'friend') {
      isHandedOver.value = false
      timers.later(HAND_OVER_MS, () => (isHandedOver.value = true))
    }
    return true
  }

  function end(result: BoardResult, isLate = false) {
    hint.clear()
    const sent = settlement(result)
    ended.value = { result, score: sent.score, isLate }
    void round.settle(result, sent)
    // Of two friends, one has won.
    if (result === 'draw') playTapCue()
    else playEndCue(result === 'win' || (result === 'lose' && mode.value === 'friend'))
  }

  // ── helps ──
  const canHelp = () => phase.value === 'playing' && !isOnline.value

  function showHint() {
    if (!canHelp() || isThinking.value || hint.shown.value) return
    if (!aids.hints) return notice.show({ key: 'gameKit.noHints' })
    const found = findHint?.(local.value)
    if (!found) return
    aids.hints--
    notice.clear()
    hint.show(found)
    playTapCue()
  }

  function undo() {
    if (!canHelp()) return
    const count = undoes?.(local.value, mode.value, isThinking.value) ?? 0
    if (!count && isThinking.value) return
    if (!count || !aids.undos) return notice.show({ key: count ? 'gameKit.noUndos' : 'gameKit.nothingToUndo' })
    aids.undos--
    const { moves, rows } = local.value
    local.value = moves.slice(0, -count).reduce((now, move) => rules.play(now, move) ?? now, rules.begin(rows))
    hint.clear()
    notice.clear()
    playTapCue()
  }

  function changeLevel() {
    if (isOnline.value) online.leave()
    round.backToSetup()
    clear()
  }

  const asking = ref(false)
  /** On the way out: who plays somebody gives up first, and may think better of it. */
  async function leave(): Promise<boolean> {
    if (online.phase.value !== 'playing') return true
    asking.value = true
    const isSure = await online.wantsToResign()
    asking.value = isSure
    return isSure
  }

  return {
    phase,
    isBefore: computed(() => !isOnline.value && round.isBefore.value),
    busy: computed(() => busy.value || online.busy.value),
    secondsLeft: round.secondsLeft,
    resume: round.resume,
    /** While somebody reads. Members in a room don't wait. */
    holdClock: round.pause,
    sendAgain: round.sendAgain,
    /** Games against members earn nothing, and say so themselves. */
    reward: computed(() => (isOnline.value ? { reward: null } : round.reward.value)),
    result: computed(() => (isOnline.value ? {} : ended.value)),
    mode,
    levelId,
    position,
    ended,
    aids,
    hint: hint.shown,
    notice: notice.shown,
    say: notice.show,
    isThinking,
    online,
    /** The side of whoever holds the phone: two friends take turns. */
    mySide: computed<Side>(() => (isOnline.value ? online.mySide.value : mode.value === 'friend' ? position.value.turn : 1)),
    play,
    place,
    showHint,
    undo,
    changeLevel,
    mayLeave: round.mayLeave,
    replace: round.replace,
    asking: computed(() => asking.value || round.asking.value),
    leave,
  }
}
export type BoardGame<P extends Position = Position> = ReturnType<typeof useBoardGame<P>>
