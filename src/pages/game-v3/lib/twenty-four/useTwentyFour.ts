/** A round of twenty-four: what taps do to the sum, and what is heard, said and sent. */
import { computed } from 'vue'
import { useClockGame } from '@/composables/useClockGame'
import { playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKey } from '@/utils/i18n'
import { evaluateTwentyFourExpression } from './expression'
import { isTwentyFour, sayFraction } from './fraction'
import { twentyFourDifficultyOf } from './levels'
import { isUsed, refusalOf, scoreTwentyFourRound, tokenOf, type Token } from './rules'
import { dealTwentyFour, solveTwentyFour, type TwentyFourDeal } from './solver'

interface State {
  deal: TwentyFourDeal
  tokens: Token[]
  attempts: number
  undone: number
  isSolved: boolean
}
const fresh = (levelId: string): State => ({ deal: dealTwentyFour(levelId), tokens: [], attempts: 0, undone: 0, isSolved: false })

export function useTwentyFour() {
  const game = useClockGame('twenty_four', {
    levelOf: twentyFourDifficultyOf,
    deal: fresh,
    dealsAnew: true,
    opening: ({ timeLimit }) => ({ target: 24, card_count: 4, time_limit: timeLimit }),
    findHint: ({ deal }: State) => solveTwentyFour(deal.cards, { difficultyId: deal.id }),
    noHint: 'twentyFourPage.noHint',
    figures: (_, { deal, tokens, attempts, undone }) => ({
      target: 24,
      cards: deal.cards.join(','),
      expression: tokens.map(({ value }) => value).join(' '),
      attempts,
      undo_count: undone,
      event_count: attempts + tokens.length,
      score: 0,
    }),
    resultOf: ({ isSolved }, played) => scoreTwentyFourRound({ won: isSolved, ...played }),
    hintMs: Infinity,
    noticeMs: 2400,
  })
  const { phase, level, state, aids, turn } = game

  const usedCards = computed(() => state.value.deal.cards.filter((_, id) => isUsed(state.value.tokens, id)).length)
  const evaluation = computed(() => {
    const { tokens, deal } = state.value
    const values = tokens.map(({ value }) => value)
    return evaluateTwentyFourExpression(values, deal.cards)
  })
  const isReady = computed(() => evaluation.value.valid && isTwentyFour(evaluation.value.value))
  /** What a sum that uses all cards makes. */
  const made = computed(() => (evaluation.value.valid ? sayFraction(evaluation.value.value) : ''))

  function refuse(key: TextKey, values?: Record<string, string>) {
    game.say({ key, values })
    playErrorCue()
  }

  function put(token: Token) {
    if (phase.value !== 'playing') return
    const { tokens } = state.value
    const refusal = refusalOf(tokens, token)
    if (refusal) return refuse(`twentyFourPage.${refusal}`)
    turn({ ...state.value, tokens: [...tokens, token] })
    playTapCue()
  }

  /** The cards whose hint is known to cost the gold eggs. */
  let warnedOf: TwentyFourDeal | undefined
  /** Nobody loses them to a tap out of curiosity: the first one only says so. */
  function showHint() {
    const { deal } = state.value
    if (phase.value !== 'playing' || !game.hintsTakeAll.value || game.hint.value || warnedOf === deal) return game.showHint()
    warnedOf = deal
    game.say({ key: 'twentyFourPage.hintCosts' })
  }

  /** Takes back the last card or sign. */
  function undo() {
    const { tokens, undone } = state.value
    if (phase.value !== 'playing') return
    if (!tokens.length || !aids.undos) return game.say({ key: tokens.length ? 'gameKit.noUndos' : 'gameKit.nothingToUndo' })
    aids.undos--
    turn({ ...state.value, tokens: tokens.slice(0, -1), undone: undone + 1 })
    playTapCue()
  }

  function clear() {
    if (phase.value !== 'playing' || !state.value.tokens.length) return
    turn({ ...state.value, tokens: [] })
    playTapCue()
  }

  function check() {
    if (phase.value !== 'playing') return
    const attempts = state.value.attempts + 1
    state.value = { ...state.value, attempts, isSolved: isReady.value }
    if (isReady.value) return game.end('win')
    if (usedCards.value < 4) refuse('twentyFourPage.useAll')
    else if (evaluation.value.valid) refuse('twentyFourPage.notYet', { value: made.value })
    else refuse('twentyFourPage.because', { why: evaluation.value.error })
  }

  return {
    ...game,
    usedCards,
    evaluation,
    isReady,
    made,
    /** What the sum would bring now. */
    worth: computed(
      () =>
        scoreTwentyFourRound({
          won: true,
          difficultyId: level.value.id,
          elapsedSeconds: game.elapsed.value,
          hintsUsed: level.value.hints - aids.hints,
          undosUsed: state.value.undone,
        }).score,
    ),
    pickCard: (cardId: number) => put({ type: 'number', value: state.value.deal.cards[cardId]!, cardId }),
    pickSign: (sign: string) => put(tokenOf(sign)),
    showHint,
    undo,
    clear,
    check,
  }
}
