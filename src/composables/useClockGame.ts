/**
 * A board game against the clock with hints and steps back, from the choice of a difficulty to the settled result. A game
 * tells how its board is dealt and what a round is worth, then plays its moves with `turn` and `end`:
 *   const game = useClockGame('number_merge', { levelOf, deal, opening, findHint, figures, resultOf })
 *   game.turn(next)       the board after a move; the one before can be taken back
 *   game.end('win')
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { playEndCue, playTapCue } from '@/game-kit/sound'
import { type TextKey } from '@/utils/i18n'
import { useAction } from './useAction'
import { useClockRound } from './useClockRound'
import { useFleeting } from './useFleeting'

type Figures = Record<string, unknown>

/** How a round went, beside its board. */
interface Played {
  difficultyId: string
  elapsedSeconds: number
  hintsUsed: number
  undosUsed: number
}

/** What is said of a move for a moment. */
interface Notice {
  /** The key of its words, and what they name. */
  key: TextKey
  values?: Record<string, string | number>
  /** The tile that does not move. */
  refused?: number
}

interface Rules<Level, State, Hint, Result> {
  levelOf: (id: string) => Level
  deal: (levelId: string) => State
  /** What is seen before the first round is only an example: whoever could think about it first would have all the time. */
  dealsAnew?: boolean
  /** The board of such an example, always the same for a difficulty. */
  example?: (levelId: string) => State
  /** What the server is told of a round that begins. */
  opening: (level: Level, state: State) => Figures & { time_limit: number }
  /** Left out, with the two below, by a game without hints. */
  findHint?: (state: State) => Hint | undefined
  /** The key of what is said when there is none. */
  noHint?: TextKey
  /** What it is told of the moves, with the score of a round that is left unfinished. */
  figures: (level: Level, state: State, played: Played) => Figures & { score: number }
  resultOf: (state: State, played: Played) => Result
  /** What the end of the time is called, a round that another one replaces, and one that is left. */
  timeUp?: string
  replacedAs?: string
  leftAs?: string
  /** `Infinity` where a hint holds whatever is moved: it stays for the whole round, and is used up once. */
  hintMs?: number
  noticeMs: number
}

export function useClockGame<Level extends { hints: number; undos: number }, State, Hint, Result extends { score: number }>(
  gameType: string,
  {
    levelOf,
    deal,
    example = deal,
    dealsAnew = example !== deal,
    opening,
    findHint,
    noHint = 'gameKit.noHints',
    figures,
    resultOf,
    timeUp = 'timeout',
    replacedAs = 'cancelled',
    leftAs,
    hintMs = 0,
    noticeMs,
  }: Rules<Level, State, Hint, Result>,
) {
  const round = useClockRound(gameType, { onTimeUp: () => end(timeUp), onLeave: () => sent(), leftAs })
  const { phase } = round
  const levelId = ref('easy')
  const level = computed(() => levelOf(levelId.value))
  const state = shallowRef(example(levelId.value))
  const past = shallowRef<State[]>([])
  const aids = reactive({ hints: 0, undos: 0 })
  const result = shallowRef<Result>()
  const hasWon = ref(false)
  const hint = useFleeting<Hint>(hintMs)
  const outdateHint = () => void (hintMs < Infinity && hint.clear())
  const notice = useFleeting<Notice>(noticeMs)

  watch(levelId, (id) => void (state.value = example(id)))

  const { busy, run: play } = useAction(async () => {
    const needsNew = dealsAnew || phase.value !== 'setup'
    if (phase.value !== 'over') void round.settle(replacedAs, sent())
    // A finished board stays under its card until the next round is granted.
    const next = needsNew ? deal(levelId.value) : state.value
    if (phase.value !== 'over' && !dealsAnew) state.value = next
    const options = { difficulty: levelId.value, ...opening(level.value, next) }
    if (!(await round.start(options, options.time_limit))) return

    state.value = next
    past.value = []
    result.value = undefined
    hasWon.value = false
    const { hints, undos } = level.value
    Object.assign(aids, { hints, undos })
    hint.clear()
    notice.clear()
    playTapCue()
  })

  function turn(next: State) {
    past.value = [...past.value, state.value]
    state.value = next
    outdateHint()
    notice.clear()
  }

  /** As long as one is shown, it is paid for: many people tap twice. */
  function showHint() {
    if (phase.value !== 'playing' || hint.shown.value) return
    const found = aids.hints > 0 && findHint?.(state.value)
    if (!found) return notice.show({ key: aids.hints ? noHint : 'gameKit.noHints' })
    aids.hints--
    notice.clear()
    hint.show(found)
    playTapCue()
  }

  /** Answers whether there was a move to take back. */
  function undo(): boolean {
    if (phase.value !== 'playing') return false
    const last = past.value.at(-1)
    if (!last || !aids.undos) {
      notice.show({ key: last ? 'gameKit.noUndos' : 'gameKit.nothingToUndo' })
      return false
    }
    aids.undos--
    past.value = past.value.slice(0, -1)
    state.value = last
    outdateHint()
    playTapCue()
    return true
  }

  const played = (): Played => ({
    difficultyId: levelId.value,
    elapsedSeconds: round.elapsed.value,
    hintsUsed: level.value.hints - aids.hints,
    undosUsed: level.value.undos - aids.undos,
  })

  function sent() {
    const { difficultyId, elapsedSeconds, hintsUsed, undosUsed } = played()
    return {
      difficulty: difficultyId,
      duration_seconds: elapsedSeconds,
      hints_used: hintsUsed,
      undos_used: undosUsed,
      ...figures(level.value, state.value, played()),
    }
  }

  function end(how: string) {
    hint.clear()
    notice.clear()
    hasWon.value = how === 'win'
    result.value = resultOf(state.value, played())
    void round.settle(how, { ...sent(), score: result.value.score })
    playEndCue(hasWon.value)
  }

  function changeLevel() {
    round.backToSetup()
    state.value = example(levelId.value)
  }

  function pause() {
    outdateHint()
    round.pause()
  }

  return {
    ...round,
    busy,
    levelId,
    level,
    state,
    aids,
    result,
    hasWon,
    hint: hint.shown,
    notice: notice.shown,
    play,
    changeLevel,
    pause,
    turn,
    end,
    undo,
    showHint,
    dropHint: hint.clear,
    say: notice.show,
  }
}
