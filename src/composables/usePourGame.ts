/**
 * A game whose bottles are poured into each other until each holds one colour: what taps, hints and steps back do, and what
 * is heard, said and sent. A game tells how it deals, what it shows as a hint and what a sorted table is worth; it has words
 * of its own for each refusal.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { areBottlesSorted, BOTTLE_CAPACITY, isBottleComplete, pourTopRun, type Bottles, type Move, type Pour } from '@/game-kit/rules/pour'
import { playErrorCue, playLoseCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { t, type TextKey, textsOf } from '@/utils/i18n'
import { useAction } from './useAction'
import { useFleeting } from './useFleeting'
import { useGameClock } from './useGameClock'
import { useGameRound } from './useGameRound'
import { useLeaveQuestion } from './useLeaveQuestion'

/** A table of bottles that can be sorted in so many pours. */
interface Puzzle {
  bottles: Bottles
  minimum_steps: number
}
interface Level {
  hints: number
  /** Without it pours are taken back as often as one likes. */
  undos?: number
}
interface Played {
  difficultyId: string
  moves: number
  minimumSteps: number
  hintsUsed: number
  undosUsed: number
  invalidMoves: number
}

type PourRefusal = 'emptySource' | 'completeSource' | 'full' | 'otherColour' | 'cannot' | 'noHint' | 'noHints' | 'noUndos' | 'nothingToUndo'

interface Rules<Dealt, Result> {
  /** Where the game's words stand, such as "colorSortPage". */
  words: 'colorSortPage' | 'waterSortPage'
  aidsOf: (levelId: string) => Level
  deal: (levelId: string) => Dealt
  /** What the server is told of a round that begins. */
  opening: (dealt: Dealt) => Record<string, unknown>
  findHint: (bottles: Bottles, dealt: Dealt) => Move | undefined
  hintMs: number
  resultOf: (played: Played) => Result
}

export function usePourGame<Dealt extends Puzzle, Result extends { score: number }>(
  gameType: string,
  { words, aidsOf, deal, opening, findHint, hintMs, resultOf }: Rules<Dealt, Result>,
) {
  const round = useGameRound(gameType, { onLeave: leave })
  const { phase } = round
  const clock = useGameClock()
  const levelId = ref('easy')
  const puzzle = shallowRef(deal(levelId.value))
  const bottles = shallowRef(puzzle.value.bottles)
  const selected = ref<number>()
  /** The last pour, for its picture. */
  const poured = shallowRef<Pour>()
  /** The bottles before each pour. Pours that are taken back do not count as moves. */
  const history = shallowRef<{ bottles: Bottles; pour: Pour }[]>([])
  const moves = computed(() => history.value.length)
  const aids = reactive<Level>({ hints: 0 })
  const used = { hintsUsed: 0, undosUsed: 0, invalidMoves: 0 }
  const result = shallowRef<Result>()
  const hint = useFleeting<Move>(hintMs)
  const notice = useFleeting<{ key: TextKey; refused?: Move }>(1500)

  watch(levelId, (id) => lay(deal(id)))

  function lay(next: Dealt) {
    puzzle.value = next
    bottles.value = next.bottles
    history.value = []
    selected.value = poured.value = undefined
    Object.assign(aids, aidsOf(levelId.value))
    Object.assign(used, { hintsUsed: 0, undosUsed: 0, invalidMoves: 0 })
    hint.clear()
    notice.clear()
  }

  const { busy, run: begin } = useAction(async (next: Dealt) => {
    if (phase.value === 'playing') {
      clock.stop()
      void round.settle('cancelled', leftFigures())
      lay(next)
    }
    const options = { difficulty: levelId.value, minimum_steps: next.minimum_steps, ...opening(next) }
    if (!(await round.start(options))) return
    lay(next)
    result.value = undefined
    clock.start()
    playTapCue()
  })
  /** The bottles that stand there, from the beginning. */
  const playSame = () => begin(puzzle.value)
  /** New ones, unless nobody has seen more of these than their picture. */
  const playNew = () => begin(phase.value === 'setup' ? puzzle.value : deal(levelId.value))

  function changeLevel() {
    round.backToSetup()
    lay(deal(levelId.value))
  }

  function refuse(reason: PourRefusal, refused?: Move) {
    // Only a game that counts undos has a word for the last one.
    notice.show({ key: `${words}.${reason}` as TextKey, refused })
    if (!refused) return
    used.invalidMoves++
    playErrorCue()
  }

  function tap(bottle: number) {
    const content = bottles.value[bottle]
    if (phase.value !== 'playing' || !content) return
    hint.clear()
    notice.clear()
    const from = selected.value
    if (from === undefined) {
      if (!content.length) return refuse('emptySource')
      if (isBottleComplete(content)) return refuse('completeSource')
    }
    selected.value = from === undefined ? bottle : undefined
    if (from === undefined || from === bottle) return playTapCue()

    const next = pourTopRun(bottles.value, from, bottle)
    if (!next) {
      const reason = content.length === BOTTLE_CAPACITY ? 'full' : content.length ? 'otherColour' : 'cannot'
      return refuse(reason, { from, to: bottle })
    }
    history.value = [...history.value, { bottles: bottles.value, pour: next.move }]
    bottles.value = next.bottles
    poured.value = next.move
    if (areBottlesSorted(next.bottles)) win()
    else playTapCue()
  }

  function showHint() {
    if (phase.value !== 'playing' || hint.shown.value) return
    const found = aids.hints > 0 && findHint(bottles.value, puzzle.value)
    if (!found) return refuse(aids.hints ? 'noHint' : 'noHints')
    notice.clear()
    hint.show(found)
    selected.value = undefined
    aids.hints--
    used.hintsUsed++
    playTapCue()
  }

  function undo() {
    if (phase.value !== 'playing') return
    const last = history.value.at(-1)
    if (!last || aids.undos === 0) return refuse(last ? 'noUndos' : 'nothingToUndo')
    history.value = history.value.slice(0, -1)
    bottles.value = last.bottles
    poured.value = { ...last.pour, from: last.pour.to, to: last.pour.from }
    if (aids.undos) aids.undos--
    used.undosUsed++
    selected.value = undefined
    hint.clear()
    notice.clear()
    playTapCue()
  }

  function win() {
    clock.stop()
    const { minimum_steps } = puzzle.value
    result.value = resultOf({ difficultyId: levelId.value, moves: moves.value, minimumSteps: minimum_steps, ...used })
    playWinCue()
    void round.settle('win', {
      ...leftFigures(),
      score: result.value.score,
      minimum_steps,
      hints_used: used.hintsUsed,
      undo_count: used.undosUsed,
      duration_seconds: clock.elapsed.value,
    })
  }

  const speech = computed(() => {
    if (phase.value === 'over') return t(`${words}.sorted`)
    const move = hint.shown.value
    if (move) return t(`${words}.hinted`, { from: move.from + 1, to: move.to + 1 })
    return selected.value === undefined ? t(`${words}.rule`) : t(`${words}.selected`, { n: selected.value + 1 })
  })

  const leftFigures = () => ({ score: 0, difficulty: levelId.value, moves: moves.value, event_count: moves.value })
  function leave() {
    playLoseCue()
    return leftFigures()
  }

  return {
    ...round,
    ...useLeaveQuestion({ ...clock, phase }, textsOf('gameKit'), clock.elapsed),
    busy,
    levelId,
    puzzle,
    moves,
    aids,
    result,
    elapsed: clock.elapsed,
    notice: notice.shown,
    /** What is said while there is no notice. */
    speech,
    /** All that the table shows. */
    table: computed(() => ({
      bottles: bottles.value,
      selected: selected.value,
      hint: hint.shown.value,
      refused: notice.shown.value?.refused,
      poured: poured.value,
      won: phase.value === 'over',
    })),
    playSame,
    playNew,
    changeLevel,
    tap,
    showHint,
    undo,
  }
}
