/** A round of solitaire: what taps and drags do to it, and what is heard, said and sent. */
import { computed, ref, watch } from 'vue'
import { useClockGame } from '@/composables/useClockGame'
import { hashText, seededRandom } from '@/game-kit/rules/random'
import { playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKeys } from '@/utils/i18n'
import { findHint } from './hints'
import { scoreSolitaire, solitaireLevelOf, type SolitaireLevel } from './levels'
import {
  cardsHome,
  dealSolitaire,
  movableCards,
  moveCards,
  pileAt,
  refusalOf,
  turnStock,
  type Deed,
  type Place,
  type SolitaireState,
} from './rules'

/** So many of the last steps are kept, and told to the server. */
const [KEPT_STEPS, TOLD_STEPS] = [320, 240]

interface Table extends SolitaireState {
  /** What was done, steps back too. */
  steps: Done[]
}
type Done = Deed | { type: 'undo' }

const isSame = (one: Place, other?: Place) => JSON.stringify(one) === JSON.stringify(other)

/** What helps have taken is gone at once. */
const pointsOf = (level: SolitaireLevel, { score }: SolitaireState, hints: number, undos: number) =>
  Math.max(0, score - hints * level.hintPenalty - undos * level.undoPenalty)

export function useSolitaire() {
  const game = useClockGame('solitaire', {
    levelOf: solitaireLevelOf,
    deal: (levelId): Table => ({ ...dealSolitaire(levelId), steps: [] }),
    example: (levelId): Table => ({ ...dealSolitaire(levelId, seededRandom(hashText(`preview-${levelId}`), 1)), steps: [] }),
    opening: ({ drawCount, redeals, timeLimit }) => ({
      mode: 'single',
      draw_count: drawCount,
      max_redeals: redeals,
      time_limit: timeLimit,
    }),
    findHint: (state) => {
      const move = findHint(state)
      return move && { move }
    },
    noHint: 'solitairePage.noMove',
    figures: (level, state, { hintsUsed, undosUsed }) => ({
      score: pointsOf(level, state, hintsUsed, undosUsed),
      event_count: state.steps.length,
      moves: state.steps.slice(-TOLD_STEPS),
      draw_count: level.drawCount,
      max_redeals: level.redeals,
      foundations_completed: cardsHome(state),
      hints: hintsUsed,
      undos: undosUsed,
    }),
    resultOf: (state, { difficultyId, elapsedSeconds, hintsUsed, undosUsed }) => {
      const level = solitaireLevelOf(difficultyId)
      return scoreSolitaire(level, {
        won: state.won,
        points: pointsOf(level, state, hintsUsed, undosUsed),
        cardsHome: cardsHome(state),
        secondsLeft: Math.max(0, level.timeLimit - elapsedSeconds),
        moves: state.moves,
        hints: hintsUsed,
        undos: undosUsed,
      })
    },
    replacedAs: 'restart',
    leftAs: 'exit',
    hintMs: 3200,
    noticeMs: 1700,
  })
  const { phase, state, level, aids, hint, say } = game
  const chosen = ref<Place>()

  watch(state, () => (chosen.value = undefined))
  watch(hint, (next) => next && (chosen.value = next.move === 'draw' ? undefined : next.move.source))

  function refuse(reason: TextKeys['solitairePage']) {
    say({ key: `solitairePage.${reason}` })
    playErrorCue()
  }
  const stepsWith = (done: Done) => [...state.value.steps, done].slice(-KEPT_STEPS)
  function goOn(next: SolitaireState) {
    game.turn({ ...next, steps: stepsWith(next.last!) })
    if (next.won) game.end('win')
    else playTapCue()
  }

  function draw() {
    const next = turnStock(state.value)
    if (next) goOn(next)
    else refuse('stockEmpty')
  }
  /** Answers whether the cards went there. */
  function move(source: Place, target?: Place): boolean {
    const next = target && moveCards(state.value, { source, target })
    if (next) goOn(next)
    else refuse(target && target.type !== 'waste' ? (refusalOf(state.value, { source, target }) ?? 'noTarget') : 'outside')
    return !!next
  }

  const isSamePile = (one: Place, other: Place) => pileAt(state.value, one) === pileAt(state.value, other)

  function choose(place: Place) {
    game.dropHint()
    if (!movableCards(state.value, place).length)
      return refuse(place.type === 'waste' ? 'drawFirst' : place.type === 'tableau' ? 'notRun' : 'notMovable')
    chosen.value = place
    playTapCue()
  }

  /** The first tap takes cards up, the second puts them down, or takes up others. */
  function tap(place: Place | 'stock') {
    if (phase.value !== 'playing') return
    if (place === 'stock') return draw()
    const source = chosen.value
    if (!source) return choose(place)
    // Whoever follows a hint taps the marked cards first, on any of them: all stay up.
    if (hint.value && movableCards(state.value, source).includes(movableCards(state.value, place)[0]!)) return choose(source)
    if (isSame(place, source)) return void (chosen.value = undefined)
    if (place.type === 'waste' || isSamePile(place, source)) return choose(place)
    if (!move(source, place) && place.type === 'tableau' && movableCards(state.value, place).length) chosen.value = place
  }

  /** Whoever puts cards back where they were has only thought again. */
  function drop(source: Place, target?: Place) {
    if (phase.value === 'playing' && !(target && isSamePile(target, source))) move(source, target)
  }

  function undo() {
    const steps = stepsWith({ type: 'undo' })
    if (game.undo()) state.value = { ...state.value, steps }
  }

  return {
    ...game,
    chosen,
    /** Once it is over, what the round is worth. */
    points: computed(
      () => game.result.value?.score ?? pointsOf(level.value, state.value, level.value.hints - aids.hints, level.value.undos - aids.undos),
    ),
    tap,
    drop,
    undo,
  }
}
