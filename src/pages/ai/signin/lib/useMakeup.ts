/** Choosing missed days and signing in for them, all of them or none. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { signinApi, type MakeupInfo } from '@/api/modules/signin'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { isAlreadyTold } from '@/utils/request'

const USUAL_COST = 50
const USUAL_LIMIT = 5

interface Names {
  available_dates?: MakeupInfo['dates']
  usedMakeupCount?: number
  maxMakeupCount?: number
  userPoints?: number
  continuousDays?: number
}

function readInfo(answer: unknown) {
  const info = bodyOf(answer as Partial<MakeupInfo> & Names)
  return {
    dates: (info.dates ?? info.available_dates ?? []).map(({ date, cost }) => ({ date, cost: cost || USUAL_COST })),
    used: info.used_count || info.usedMakeupCount || 0,
    max: info.max_count || info.maxMakeupCount || USUAL_LIMIT,
    balance: info.user_points || info.userPoints || 0,
    streak: info.continuous_days || info.continuousDays || 0,
  }
}

export function useMakeup() {
  const info = shallowRef(readInfo({}))
  const selected = ref<string[]>([])
  const isReady = ref(false)
  const isLoading = ref(true)
  const isSubmitting = ref(false)
  const isConfirming = ref(false)

  const costOf = (date: string) => info.value.dates.find((offer) => offer.date === date)?.cost ?? 0
  const total = computed(() => selected.value.reduce((sum, date) => sum + costOf(date), 0))
  /** Why it cannot be done yet, or nothing. */
  const obstacle = computed(() =>
    !selected.value.length
      ? 'signinMakeupPage.buttonSelect'
      : total.value > info.value.balance
        ? 'signinMakeupPage.insufficientPoints'
        : info.value.used + selected.value.length > info.value.max
          ? 'signinMakeupPage.overLimit'
          : '',
  )

  async function load(): Promise<void> {
    isLoading.value = true
    try {
      info.value = readInfo(await signinApi.getMakeupInfo())
      isReady.value = true
    } catch (error) {
      logger.error('加载可补签日期失败:', error)
      // Without a session the login page opens, which says enough.
      if (getAccessToken() && !isAlreadyTold(error)) showToast(t('common.loadFailed'))
    } finally {
      isLoading.value = false
    }
  }

  function toggle(date: string): void {
    const { used, max, balance } = info.value
    if (selected.value.includes(date)) selected.value = selected.value.filter((other) => other !== date)
    else if (used + selected.value.length >= max) showToast(t('signinMakeupPage.toastMaxMakeup', { n: max }))
    else if (total.value + costOf(date) > balance) showToast(t('signinMakeupPage.insufficientPoints'))
    else selected.value = [...selected.value, date]
  }

  async function submit(): Promise<void> {
    if (isSubmitting.value) return
    isSubmitting.value = true
    isConfirming.value = false
    uni.showLoading({ title: t('signinMakeupPage.makingUp'), mask: true })
    try {
      const dates = [...selected.value]
      const answer = (await signinApi.makeupSignIn({ dates })) as
        { code?: number; message?: string; new_continuous_days?: number } | undefined
      if (!answer || (answer.code !== undefined && answer.code !== 200)) throw new Error(answer?.message)
      const { balance, used, streak } = info.value
      info.value = {
        ...info.value,
        balance: balance - total.value,
        used: used + dates.length,
        streak: bodyOf(answer).new_continuous_days ?? streak,
      }
      selected.value = []
      uni.hideLoading()
      showToast(t('signinMakeupPage.successToast'), { done: true })
      await load()
    } catch (error) {
      logger.error('补签失败:', error)
      uni.hideLoading()
      showToast((error as Error).message || t('signinMakeupPage.failToast'))
    } finally {
      isSubmitting.value = false
    }
  }

  return { info, selected, total, obstacle, isReady, isLoading, isSubmitting, isConfirming, costOf, load, toggle, submit }
}
