/**
 * The round of a board that one plays alone against the clock: a difficulty, a board dealt from a seed, hints, and moves that can
 * be taken back together with the time since. A game tells how its board is dealt and what a round is worth:
 *   const game = useSoloBoard('maze_escape', 'mazeEscapePage', { levels, deal, opening, figures, summarize, noticeMs: 1900 })
 *   game.turn(next)                  the board after a move
 *   game.end('completed', true)      with the reason, and whether it is won
 * The words of a round are `begins`, `ready`, `resumed` and `undone` on the game's page.
 */
import { computed, reactive, ref, shallowRef, watch, type ShallowRef } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKey, type TextKeys } from '@/utils/i18n'
import type { SoloLevel } from './levels'
import './texts'

type Figures = Record<string, unknown>
type Values = Record<string, string | number>

/** How a round went, beside its board. */
export interface Played<Level> {
  level: Level
  /** Seconds, as they are shown. */
  secondsLeft: number
  elapsed: number
  hintsUsed: number
  undosUsed: number
}

interface Game<Level, State, Summary> {
  levels: readonly Level[]
  deal: (level: Level, seed: string) => State
  /** What the server is told of a board that was dealt, and of what was done with it. */
  opening: (level: Level, state: State) => Figures
  figures: (state: State, played: Played<Level>) => Figures
  summarize: (state: State, played: Played<Level>) => Summary
  noticeMs: number
  hintMs?: number
}

/** So many moves can be taken back in a row. */
const KEPT_MOVES = 60

type SoloPage = 'minesweeperPage' | 'mazeEscapePage' | 'oneStrokePage'

export function useSoloBoard<Page extends SoloPage, Level extends SoloLevel, State, Summary extends { score: number; stars: number }>(
  gameType: string,
  page: Page,
  { levels, deal, opening, figures, summarize, noticeMs, hintMs = 0 }: Game<Level, State, Summary>,
) {
  const round = useClockRound(gameType, { onTimeUp: () => end('timeout', false), onLeave: () => sent('unload') })
  const { phase, secondsLeft } = round
  const levelId = ref(levels[0]!.id)
  const level = computed(() => levels.find(({ id }) => id === levelId.value)!)
  const state = shallowRef(deal(level.value, 'preview')) as ShallowRef<State>
  const past = shallowRef<{ state: State; left: number }[]>([])
  const aids = reactive({ hints: 0, undos: 0 })
  const result = shallowRef<Summary & { won: boolean; reason: string }>()
  /** What the board marks for a moment. */
  const hint = useFleeting<number[]>(hintMs)
  const notice = useFleeting<{ key: TextKey; values?: Values }>(noticeMs)
  const tell = (key: TextKey) => notice.show({ key })
  const say = (key: TextKeys[Page], values?: Values) => notice.show({ key: `${page}.${key}` as TextKey, values })

  watch(levelId, (id) => {
    state.value = deal(level.value, `preview:${id}`)
    playTapCue()
  })
  /** For whoever comes with a difficulty in the address. */
  function choose(id: string | undefined) {
    if (levels.some((one) => one.id === id)) levelId.value = id!
  }

  const { busy, run: play } = useAction(async () => {
    giveUp('restart', 'restart')
    say('begins')
    const next = deal(level.value, `${Date.now()}:${Math.random()}`)
    const { id, time, hints, undos } = level.value
    const unplayed = () => sent('unload', next, { level: level.value, secondsLeft: time, elapsed: 1, hintsUsed: 0, undosUsed: 0 })
    const isGranted = await round.start({ difficulty: id, time_limit: time, ...opening(level.value, next) }, time, unplayed)
    // A finished board stays under its card; one that was given up makes room for the next in any case.
    if (isGranted || phase.value === 'setup') state.value = next
    if (!isGranted) return
    past.value = []
    result.value = undefined
    Object.assign(aids, { hints, undos })
    hint.clear()
    say('ready')
    playTapCue()
  })

  /** The board before the move can come back, with the time that was left then. */
  function turn(next: State) {
    past.value = [...past.value, { state: state.value, left: secondsLeft.value }].slice(-KEPT_MOVES)
    state.value = next
    hint.clear()
    playTapCue()
  }

  function refuse(key: TextKeys[Page]) {
    say(key)
    playErrorCue()
  }

  function undo() {
    if (phase.value !== 'playing') return
    const last = past.value.at(-1)
    if (!last || !aids.undos) return tell(aids.undos ? 'gameKit.nothingToUndo' : 'soloBoard.noUndos')
    aids.undos--
    past.value = past.value.slice(0, -1)
    state.value = last.state
    round.addTime(last.left - secondsLeft.value)
    hint.clear()
    say('undone' as TextKeys[Page])
    playTapCue()
  }

  /** Says why, if there can be no hint now. */
  function mayHint(): boolean {
    if (phase.value !== 'playing' || hint.shown.value) return false
    if (!aids.hints) tell('soloBoard.noHints')
    return aids.hints > 0
  }

  const played = (): Played<Level> => ({
    level: level.value,
    secondsLeft: secondsLeft.value,
    // An undo gives time back, which the clock itself has counted.
    elapsed: Math.max(1, level.value.time - secondsLeft.value),
    hintsUsed: level.value.hints - aids.hints,
    undosUsed: level.value.undos - aids.undos,
  })
  function sent(reason: string, board = state.value, now = played()) {
    return {
      score: summarize(board, now).score,
      reason,
      difficulty: levelId.value,
      hints_used: now.hintsUsed,
      duration_seconds: now.elapsed,
      ...figures(board, now),
    }
  }

  function end(reason: string, won: boolean) {
    result.value = { ...summarize(state.value, played()), won, reason }
    hint.clear()
    void round.settle(won ? 'win' : 'lose', sent(reason))
    playEndCue(won)
  }

  function changeLevel() {
    round.backToSetup()
    state.value = deal(level.value, `preview:${levelId.value}`)
  }

  function giveUp(word: 'restart' | 'cancelled', reason: string) {
    if (phase.value === 'playing' || phase.value === 'paused') void round.settle(word, sent(reason))
  }

  function resume() {
    if (phase.value === 'paused') say('resumed')
    round.resume()
  }

  return {
    ...round,
    resume,
    busy,
    levelId,
    level,
    state,
    aids,
    result,
    hint: hint.shown,
    notice: notice.shown,
    canUndo: computed(() => past.value.length > 0 && aids.undos > 0),
    choose,
    changeLevel,
    play,
    leave: () => giveUp('cancelled', 'exit'),
    turn,
    refuse,
    undo,
    mayHint,
    /** One hint less, and what it marks on the board. */
    giveHint(found: number[]) {
      aids.hints--
      hint.show(found)
      playTapCue()
    },
    end,
    say,
  }
}
