/** Ten questions of a batch, each against the clock, and what came of them. */
import { onLoad } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { gameApi } from '@/api/modules/game'
import { useAction } from '@/composables/useAction'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { numberOf } from '@/utils/fields'
import { playCoinCue, playErrorCue, playLoseCue, playTapCue } from '@/game-kit/sound'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { pageQuery } from '@/utils/page-query'
import { reasonOr, takeFailure } from '@/utils/request'
import { CATEGORIES, QUIZ, readQuestions, type Category, type Question } from './questions'
import { useQuizPrize } from './useQuizPrize'

export interface Answer {
  question_id: number
  /** -1 when the time ran out. */
  answer_index: number
  timed_out: boolean
}

const newBatch = () => `${Date.now()}-${Math.random().toString(36).slice(2, 8)}`

export function useQuiz() {
  const round = useGameRound('quiz', { conclude })
  const { phase, settlement } = round
  const clock = useGameClock({ onEnd: () => close(-1), restsWhenHidden: true })

  const category = ref<Category>('brand')
  const link = { task_id: 0, invite_code: '', brand_id: 0 }
  const batch = ref(String(Date.now()))
  onLoad((rawQuery) => {
    const query = pageQuery(rawQuery)
    Object.assign(link, { task_id: numberOf(query.task_id), invite_code: query.invite_code ?? '', brand_id: numberOf(query.brand_id) })
    batch.value = query.quiz_batch || batch.value
    category.value = CATEGORIES.find((one) => one === query.category) ?? category.value
  })

  const questions = shallowRef<Question[]>([])
  const answers = ref<Answer[]>([])
  const index = ref(0)
  const live = ref({ score: 0, correct: 0, combo: 0, maxCombo: 0, gained: 0 })
  const error = ref('')
  let startedAt = 0

  const question = computed(() => questions.value[index.value])
  const answer = computed(() => answers.value[index.value])
  const accuracy = computed(() => Math.round((100 * live.value.correct) / (questions.value.length || 1)))
  const isAllRight = computed(() => questions.value.length > 0 && live.value.correct === questions.value.length)
  const duration = () => Math.max(1, Math.round((Date.now() - startedAt) / 1000))
  const prize = useQuizPrize(settlement, isAllRight, duration, () => round.reward.value.rewardState === 'failed')

  async function fetchQuestions(): Promise<Question[]> {
    const { brand_id } = link
    const wish = { category: category.value, ...(brand_id && { brand_id }), limit: QUIZ.questions, shuffle: true, quiz_batch: batch.value }
    const list = readQuestions(extractList(await gameApi.getQuizQuestions(wish)))
    if (list.length < QUIZ.questions) throw new Error(t('quizPage.tooFew', { n: list.length }))
    return list.slice(0, QUIZ.questions)
  }

  const { busy, run: play } = useAction(async () => {
    // Whoever plays again is asked something else.
    if (phase.value === 'over') batch.value = newBatch()
    error.value = ''
    const newQuestions = await fetchQuestions().catch((reason: Error) => {
      logger.warn('题库没有读到:', reason)
      // The duck says it, and no toast.
      takeFailure()
      error.value = reasonOr(reason, t('quizPage.notLoaded'))
      // The batch stays: a friend's link means just these questions.
      round.backToSetup()
      questions.value = []
    })
    if (!newQuestions) return
    const settings = { category: category.value, question_count: QUIZ.questions, time_limit: QUIZ.seconds, quiz_batch: batch.value }
    const opened = await round.start({ ...settings, brand_id: link.brand_id, invite_code: link.invite_code })
    if (!opened) return
    prize.begin(String(opened.session_no || opened.session_id))
    questions.value = newQuestions
    answers.value = []
    live.value = { score: 0, correct: 0, combo: 0, maxCombo: 0, gained: 0 }
    startedAt = Date.now()
    ask(0)
  })

  function ask(next: number) {
    index.value = next
    clock.start(QUIZ.seconds)
    playTapCue()
  }

  /** The question is over: answered, or out of time. */
  function close(picked: number) {
    if (phase.value !== 'playing' || !question.value || answer.value) return
    clock.stop()
    const { id, correct } = question.value
    const isRight = picked === correct
    const gained = isRight ? QUIZ.points + QUIZ.perSecond * clock.secondsLeft.value : 0
    answers.value = [...answers.value, { question_id: id, answer_index: picked, timed_out: picked < 0 }]
    const combo = isRight ? live.value.combo + 1 : 0
    live.value = {
      score: live.value.score + gained,
      correct: live.value.correct + Number(isRight),
      combo,
      maxCombo: Math.max(live.value.maxCombo, combo),
      gained,
    }
    if (isRight) playCoinCue()
    else if (picked < 0) playLoseCue()
    else playErrorCue()
  }

  function goOn() {
    if (!answer.value || phase.value !== 'playing') return
    if (index.value + 1 < questions.value.length) return ask(index.value + 1)
    const { score, correct, maxCombo } = live.value
    void round.settle(correct ? 'win' : 'lose', {
      score,
      duration_seconds: duration(),
      correct_count: correct,
      total_count: questions.value.length,
      max_combo: maxCombo,
      event_count: answers.value.length,
      question_ids: questions.value.map(({ id }) => id),
      answers: answers.value,
      full_correct_bonus: isAllRight.value ? QUIZ.fullMarks : 0,
      invite_code: link.invite_code,
      task_id: link.task_id,
    })
    playCoinCue()
  }

  /** Nothing is left to be won or lost after the last answer, whether or not the member asks for the result. */
  function conclude() {
    if (index.value + 1 === questions.value.length) goOn()
  }

  function changeLevel() {
    round.backToSetup()
    questions.value = []
    batch.value = newBatch()
  }

  function pause() {
    clock.pause()
    conclude()
  }

  /** Each question has its own clock; all of them together are what would be lost. */
  const played = computed(() => (clock.elapsed.value, duration()))

  return {
    ...useLeaveQuestion({ phase, pause, resume: clock.resume }, textsOf('gameKit'), played),
    phase,
    isBefore: round.isBefore,
    busy,
    levelId: category,
    play,
    changeLevel,
    sendAgain: round.sendAgain,
    result: computed(() => ({ score: live.value.score })),
    reward: computed(() => {
      const { reward, ...state } = round.reward.value
      return { ...state, reward: reward + numberOf(settlement.value?.versus_reward) + (prize.bonus.value ?? 0) }
    }),
    clock,
    holdClock: clock.pause,
    resume: clock.resume,
    batch,
    questions,
    question,
    answers,
    answer,
    index,
    live,
    accuracy,
    isAllRight,
    bonus: prize.bonus,
    lostWhy: prize.lostWhy,
    rank: prize.rank,
    error,
    pick: close,
    goOn,
  }
}
