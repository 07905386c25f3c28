/** A new task, one question after the other: what, how much for how many, until when, and a last look. */
import { computed, reactive, ref, watch } from 'vue'
import { bodyOf, orMissing } from '@/api/helpers'
import { merchantApiModule, type MerchantTask } from '@/api/modules/merchant'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { missingEggs } from '@/subjects/eggs/missing'
import { merchantOnly } from '@/subjects/merchants/merchant-only'
import { goBack } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'
import { dayText } from '@/utils/server-time'
import type { TaskKind } from './kinds'
import { ownTask } from './records'

export const WIZARD_STEPS = ['What', 'Reward', 'Time', 'Check'] as const
const LAST = WIZARD_STEPS.length - 1
const TYPING_PAUSE = 400

/** What a typed text begins with: "12.5" is 12, and a word is no number. */
export const wholeIn = (text: string) => Number.parseInt(text, 10)

/** Some servers publish each task at once: it is paused then, and where that fails it stays published. */
const isPaused = async ({ id, status }: MerchantTask) =>
  status === 'paused' ||
  (!!id &&
    merchantApiModule.pauseTask(id).then(
      () => true,
      () => false,
    ))

export function useTaskWizard() {
  const timers = usePageTimers()
  const once = requestKeys()
  const form = reactive({
    task_type: 'checkin' as TaskKind,
    title: '',
    description: '',
    reward_amount: '30',
    target_count: '20',
    start_date: '',
    end_date: '',
  })
  const keptForm = useKeptForm()
  keptForm.keep('new_task', form, ...(Object.keys(form) as (keyof typeof form)[]))
  // It may be days since.
  for (const day of ['start_date', 'end_date'] as const) if (form[day] < dayText()) form[day] = ''
  const step = ref(0)
  const hasAgreed = ref(false)
  const budget = computed(() => {
    const total = wholeIn(form.reward_amount) * wholeIn(form.target_count)
    return total > 0 ? total : 0
  })
  const { record: agreement, open: loadAgreement } = useRecord(async () =>
    bodyOf(await merchantOnly(orMissing(merchantApiModule.getTaskAgreement({ total_budget: budget.value })))),
  )
  const missing = computed(() => missingEggs(budget.value, agreement.value?.balance))
  let stopWaiting = () => {}
  watch(budget, () => {
    stopWaiting()
    stopWaiting = timers.later(TYPING_PAUSE, loadAgreement)
  })

  /** What publishing would refuse at the end. */
  const tooHigh = computed(() => {
    const { most_reward = Infinity, most_reason = '' } = agreement.value ?? {}
    return wholeIn(form.reward_amount) > most_reward ? most_reason : ''
  })
  const say = textsOf('merchantTaskWizard')
  const problems = [
    () => !form.title.trim() && say('titleMissing'),
    () => (wholeIn(form.reward_amount) > 0 && wholeIn(form.target_count) > 0 ? tooHigh.value : say('amountsMissing')),
    () => !!form.start_date && !!form.end_date && form.end_date < form.start_date && say('datesWrong'),
  ]
  /** Onwards only past answered questions; back at any time. */
  function goTo(next: number) {
    const open = problems.slice(0, next).findIndex((problem) => problem())
    if (next > step.value && open >= 0) {
      step.value = open
      showToast(problems[open]!() || '')
    } else step.value = Math.min(next, LAST)
  }

  const { busy, run: submit } = useAction(
    async (saves: boolean) => {
      if (!hasAgreed.value) return showToast(t('merchantTaskWizard.agreeFirst'))
      const answer = await merchantApiModule.createTask(
        once({
          ...form,
          reward_amount: wholeIn(form.reward_amount),
          target_count: wholeIn(form.target_count),
          total_budget: budget.value,
          ...(saves && { paused: true }),
        }),
      )
      keptForm.forget()
      const isSaved = saves && (await isPaused(ownTask(bodyOf(answer))))
      showToast(t(`merchantTaskWizard.${isSaved ? 'saveSuccess' : 'publishSuccess'}`), { done: true })
      await timers.leave(goBack, 1500)
    },
    { failure: '提交任务失败:' },
  )

  return { form, step, hasAgreed, agreement, budget, missing, busy, loadAgreement, goTo, submit }
}
