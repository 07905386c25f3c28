/** A minute of idioms: what answers and the clock do to it, and what is heard, said and sent. */
import { computed, ref, shallowRef } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { usePageTimers } from '@/composables/usePageTimers'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { t, type TextKey } from '@/utils/i18n'
import { keepBestScore, readBestScore } from './best'
import {
  answerIdiomChainQuestion,
  createIdiomChainState,
  finishIdiomChainRound,
  IDIOM_CHAIN,
  nextIdiomChainQuestion,
  type IdiomChainQuestion,
} from './rules'

/** What was picked, an idiom or the index of a cell, and whether it was right. */
export interface IdiomFeedback {
  picked: string | number
  isRight: boolean
}

/** Before a round, an example. */
const EXAMPLE: IdiomChainQuestion = { kind: 'chain', head: '手', deadEnd: false, correct: '手忙脚乱', options: [] }
const EXAMPLE_BEFORE = '得心应手'
const nothingAtStake = { wager: 0, player_settlement: false, cash_settlement: false }

export function useIdiomChain() {
  const clock = useClockRound('idiom_chain', {
    patience: 7000,
    // The right answer to the last question is still seen.
    onTimeUp: () => void (feedback.value || end()),
    leftAs: 'exit',
    onLeave: () => finish(),
  })
  const { phase, secondsLeft } = clock
  const { later } = usePageTimers()
  let callOffNext = () => {}

  const levelId = ref('mixed')
  let state = createIdiomChainState(levelId.value, 0)
  const question = shallowRef(EXAMPLE)
  /** The idiom whose last character the chain goes on from. */
  const before = ref(EXAMPLE_BEFORE)
  const feedback = shallowRef<IdiomFeedback>()
  const live = ref({ score: 0, streak: 0, no: 0 })
  const summary = shallowRef(finishIdiomChainRound(state))
  const bestScore = ref(readBestScore())
  const notice = useFleeting<{ key: TextKey; values: Record<string, string | number> }>(1800)

  const count = () => void (live.value = { score: state.rawScore, streak: state.streak, no: state.questionIndex })

  function ask() {
    const next = nextIdiomChainQuestion(state)
    if (!next) return end()
    before.value = next.kind === 'chain' && !next.deadEnd ? (state.usedChain.at(-1) ?? '') : ''
    question.value = next
    feedback.value = undefined
    count()
  }

  /** Ends the round for good, and tells what the server is told of it. */
  function finish() {
    callOffNext()
    summary.value = finishIdiomChainRound(state)
    const { score, correct, questions, accuracy, bestStreak } = summary.value
    bestScore.value = keepBestScore(score)
    return {
      score,
      duration_seconds: IDIOM_CHAIN.seconds - secondsLeft.value,
      correct_count: correct,
      event_count: questions,
      accuracy,
      best_streak: bestStreak,
      mode: state.mode,
      ...nothingAtStake,
    }
  }

  function end() {
    notice.clear()
    void clock.settle(secondsLeft.value ? 'exit' : 'timeout', finish())
    playEndCue(summary.value.correct > 0)
  }

  /** The last start did not go well. */
  const isRefused = ref(false)
  const { busy, run: play } = useAction(async () => {
    isRefused.value = false
    if (phase.value === 'playing' || phase.value === 'paused') void clock.settle('exit', finish())
    const mode = levelId.value
    const options = { mode, time_limit: IDIOM_CHAIN.seconds, ...nothingAtStake }
    if (!(await clock.start(options, IDIOM_CHAIN.seconds))) {
      isRefused.value = true
      // A finished question stays under the last card.
      if (phase.value === 'setup') changeLevel()
      return
    }
    state = createIdiomChainState(mode, Date.now())
    notice.clear()
    ask()
    playTapCue()
  })

  function answer(picked: string | number) {
    if (phase.value !== 'playing' || feedback.value) return
    const { correct: isRight, expected, gained, streak, timePenalty, note } = answerIdiomChainQuestion(state, picked)
    feedback.value = { picked, isRight }
    count()
    if (isRight) {
      notice.show({ key: `idiomChainPage.${streak > 1 ? 'toastStreak' : 'toastCorrect'}`, values: { n: gained, streak } })
      playCoinCue()
    } else {
      const values = { answer: expected, note: note && t(note), s: timePenalty }
      notice.show({ key: `idiomChainPage.${note ? 'toastOdd' : 'toastWrong'}`, values })
      playErrorCue()
      clock.addTime(-timePenalty)
    }
    callOffNext = later(IDIOM_CHAIN.feedbackMs, () => (secondsLeft.value ? ask() : end()))
  }

  /** Back to the choice of a mode. */
  function changeLevel() {
    clock.backToSetup()
    question.value = EXAMPLE
    before.value = EXAMPLE_BEFORE
    feedback.value = undefined
  }

  return {
    ...clock,
    levelId,
    question,
    before,
    feedback,
    live,
    summary,
    bestScore,
    result: computed(() => ({ score: summary.value.score })),
    notice: notice.shown,
    isRefused,
    busy,
    play,
    answer,
    changeLevel,
  }
}
