/** A questionnaire, one question at a time. What was answered stays until it is sent. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { taskApi, type SurveyQuestion, type SurveyRecord } from '@/api/modules/task'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { flagIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'
import { answersName, emptyAnswer, isAnswered, withOption, type SurveyAnswer } from '@/subjects/tasks/survey-answers'

/**
 * The page sets id and calls load. From then on questions, answers and index belong together:
 * answers[i] is the answer to questions[i], and index says which pair is on show. choose replaces
 * the answer at index, and next either moves index on or, on the last question, runs submit.
 */
export function useSurvey() {
  const id = ref('')
  const answers = ref<SurveyAnswer[]>([])
  const index = ref(0)
  const isSent = ref(false)
  const { later } = usePageTimers()
  const keptForm = useKeptForm()

  const {
    record: survey,
    state,
    open,
  } = useRecord<SurveyRecord, [string]>(
    async (surveyId: string): Promise<SurveyRecord | undefined> => {
      const answer = bodyOf(await orMissing(taskApi.getSurveyDetail(surveyId), REFUSED.notThere)) as SurveyRecord
      // An answer without questions takes none away from who is filling them in.
      if (!Array.isArray(answer.questions) || !answer.questions.length) return survey.value
      // Only what the form asks for must be answered here.
      return { ...answer, questions: answer.questions.map((question) => ({ ...question, required: flagIn(question, 'required') })) }
    },
    { failure: '加载调查问卷失败:' },
  )
  const questions = shallowRef<SurveyQuestion[]>([])

  /** Also on each return to the page: somebody may have logged in meanwhile. The same questions keep their answers. */
  async function load(): Promise<void> {
    // Once sent, a return to the page during the wait before goBack must not read the questions
    // again.
    if (!id.value || isSent.value) return
    await open(id.value)
    const next = survey.value?.questions ?? []
    // Compared as text, because each read may build new question objects, so identity would say
    // nothing. If the text is equal, answers and index stay untouched.
    if (JSON.stringify(next) === JSON.stringify(questions.value)) return
    questions.value = next
    answers.value = next.map(emptyAnswer)
    index.value = 0
    // Vue unwraps the ref inside reactive, so writing to `answers` on this object writes to the
    // same ref the page shows.
    keptForm.keep(answersName(id.value, next), reactive({ answers }), 'answers')
  }

  const question = computed(() => questions.value[index.value])
  const canGoOn = computed(() => !!question.value && isAnswered(question.value, answers.value[index.value]))
  // With no questions this compares 0 with -1 and is false, so next can never submit an empty
  // questionnaire.
  const isLast = computed(() => index.value === questions.value.length - 1)

  function choose(option: number): void {
    if (question.value) answers.value[index.value] = withOption(question.value, answers.value[index.value], option)
  }

  // Made once outside the action, so that a second try goes through the same instance as the
  // first.
  const once = requestKeys()
  const { busy: sending, run: submit } = useAction(async () => {
    if (isSent.value) return
    await taskApi.submitSurvey(id.value, once({ answers: answers.value, survey_id: survey.value?.id ?? id.value }))
    // Reached only when the request succeeded. If it throws, isSent stays false and the kept
    // answers are not forgotten, so submit can be run again.
    isSent.value = true
    keptForm.forget()
    showToast(t('taskSurveyPage.thanks'), { done: true })
    later(1500, goBack)
  })

  function next(): void {
    if (!canGoOn.value) return
    if (isLast.value) void submit()
    else index.value += 1
  }
  const back = () => {
    index.value = Math.max(0, index.value - 1)
  }

  // progress counts the question on show as done: the first of 3 gives 33, the last gives 100, and
  // no questions give 0 instead of a division by zero.
  return {
    id,
    survey,
    state,
    questions,
    question,
    answers,
    index,
    progress: computed(() => (questions.value.length ? Math.round(((index.value + 1) / questions.value.length) * 100) : 0)),
    canGoOn,
    isLast,
    isDone: computed(() => isSent.value || !!survey.value?.is_submitted),
    sending,
    load,
    choose,
    next,
    back,
  }
}
