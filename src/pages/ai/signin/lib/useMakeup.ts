/** Choosing missed days and signing in for them, all of them or none. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { signinApi, type MakeupInfo } from '@/api/modules/signin'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { countIn, figureIn, numberOf, rowsOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { whileLoading } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { isRefusedWithin } from '@/subjects/tasks/signin'

const say = textsOf('signinMakeupPage')

type MadeUp = { new_continuous_days?: number; code?: number; message?: string }

const USUAL_COST = 50
const USUAL_LIMIT = 5

function readInfo(answer: Partial<MakeupInfo>) {
  const info = bodyOf(answer)
  return {
    dates: rowsOf(info.dates ?? info.available_dates).map(({ date, cost }) => ({ date, cost: numberOf(cost) || USUAL_COST })),
    used: countIn(info, 'used_count', 'usedMakeupCount'),
    max: countIn(info, 'max_count', 'maxMakeupCount') || USUAL_LIMIT,
    /** Where nobody tells it, the server decides whether it is enough. */
    balance: figureIn(info, 'user_points', 'userPoints'),
    streak: figureIn(info, 'continuous_days', 'continuousDays'),
  }
}

export function useMakeup() {
  const { record, state, open: load } = useRecord(async () => readInfo(await signinApi.getMakeupInfo()), { failure: '加载可补签日期失败:' })
  const info = computed(() => record.value ?? readInfo({}))
  const chosen = ref<string[]>([])
  /** A day may be over, or made up on another phone, by the time it is paid for. */
  const selected = computed(() => chosen.value.filter((date) => info.value.dates.some((offer) => offer.date === date)))
  const isReady = computed(() => !!record.value)
  const isLoading = computed(() => state.value === 'loading')
  const isConfirming = ref(false)

  const costOf = (date: string) => info.value.dates.find((offer) => offer.date === date)?.cost ?? 0
  const total = computed(() => selected.value.reduce((sum, date) => sum + costOf(date), 0))
  /** Why it cannot be done yet, or nothing. */
  const obstacle = computed(() =>
    !selected.value.length
      ? 'signinMakeupPage.buttonSelect'
      : total.value > (info.value.balance ?? Infinity)
        ? 'signinMakeupPage.insufficientPoints'
        : info.value.used + selected.value.length > info.value.max
          ? 'signinMakeupPage.overLimit'
          : '',
  )

  function toggle(date: string): void {
    const { used, max, balance } = info.value
    if (selected.value.includes(date)) chosen.value = selected.value.filter((other) => other !== date)
    else if (used + selected.value.length >= max) showToast(say('toastMaxMakeup', { n: max }))
    else if (total.value + costOf(date) > (balance ?? Infinity)) showToast(say('insufficientPoints'))
    else chosen.value = [...selected.value, date]
  }

  const once = requestKeys()
  const { busy: isSubmitting, run: submit } = useAction(
    async () => {
      isConfirming.value = false
      const dates = [...selected.value]
      const answer: MadeUp | undefined = await whileLoading(say('makingUp'), () => signinApi.makeupSignIn(once({ dates })))
      if (!answer || isRefusedWithin(answer)) {
        showToast(answer?.message || say('failToast'))
        // Nobody has said what became of it: the days that are still offered do.
        return void (!answer && load())
      }
      const { balance, used, streak } = info.value
      record.value = {
        ...info.value,
        dates: info.value.dates.filter(({ date }) => !dates.includes(date)),
        balance: balance && balance - total.value,
        used: used + dates.length,
        streak: figureIn(bodyOf(answer), 'new_continuous_days') ?? streak,
      }
      chosen.value = []
      showToast(say('successToast'), { done: true })
      void load()
    },
    { unsaid: 'signinMakeupPage.failToast' },
  )

  return { info, selected, total, obstacle, isReady, isLoading, isSubmitting, isConfirming, costOf, load, toggle, submit }
}
