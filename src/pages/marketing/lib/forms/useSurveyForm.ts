/** A whole questionnaire on one page, which pays gold eggs once it is sent. */
import { computed, reactive, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { taskApi, type SurveyQuestion, type SurveyRecord } from '@/api/modules/task'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { answersName, emptyAnswer, isAnswered, withOption, type SurveyAnswer } from '@/subjects/tasks/survey-answers'

export function useSurveyForm() {
  const answers = ref<SurveyAnswer[]>([])
  const problem = ref('')
  const earned = ref<number>()
  const keptForm = useKeptForm()

  const {
    record: survey,
    state,
    open,
    reload,
  } = useRecord<SurveyRecord, [string]>(
    async (wantedId): Promise<SurveyRecord | undefined> => {
      // Read again, the first of the list may be another one by then.
      const id = wantedId || survey.value?.id || extractList<SurveyRecord>(await taskApi.getSurveys({ page: 1, page_size: 1 }))[0]?.id
      const answer = id ? await orMissing(taskApi.getSurveyDetail(id), REFUSED.notThere) : undefined
      const found = answer && (bodyOf<SurveyRecord>(answer) as SurveyRecord)
      if (id && found) keptForm.keep(`page_${answersName(id, found.questions ?? [])}`, reactive({ answers }), 'answers')
      return found
    },
    { keeps: true },
  )
  const questions = computed<SurveyQuestion[]>(() => survey.value?.questions ?? [])

  /** What was answered stays when the page comes back. */
  const answerTo = (index: number) => answers.value[index] ?? emptyAnswer(questions.value[index]!)
  const write = (index: number, answer: SurveyAnswer) => {
    answers.value[index] = answer
    problem.value = ''
  }
  const choose = (index: number, option: number) => write(index, withOption(questions.value[index]!, answerTo(index), option))

  const once = requestKeys()
  const { busy: submitting, run: submit } = useAction(async () => {
    const { id } = survey.value!
    const open = questions.value.findIndex((question, index) => !isAnswered(question, answerTo(index)))
    problem.value = open < 0 ? '' : t('marketingSurveyPage.unansweredTip', { n: open + 1 })
    if (problem.value) return
    if (!getAccessToken()) return void openLogin()
    try {
      const result = await taskApi.submitSurvey(id, once({ answers: questions.value.map((_, index) => answerTo(index)), survey_id: id }))
      // Where the answer names no eggs, it is what was promised.
      earned.value = numberOf(result?.reward, survey.value!.reward)
      keptForm.forget()
    } catch (error) {
      problem.value = reasonOr(error, t('marketingSurveyPage.submitFailed'))
    }
  })

  return {
    survey,
    state,
    questions,
    open,
    reload,
    answerTo,
    write,
    choose,
    problem,
    submitting,
    submit,
    /** The eggs that the server has booked; nothing before that. */
    earned,
    isDone: computed(() => earned.value !== undefined || !!survey.value?.is_submitted),
  }
}
