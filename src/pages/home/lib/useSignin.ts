/** Signing in for the day from the home page: the streak, the week around today, and what the next days bring. */
import { computed, ref, shallowRef } from 'vue'
import { homeApi } from '@/api/modules/home'
import { signinApi, type SigninStatus } from '@/api/modules/signin'
import { getAccessToken, getEndedSessions } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'

const ALREADY_SIGNED = 20003
const DAYS = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun']

export interface WeekDay {
  name: string
  state: 'signed' | 'missed' | 'open' | 'coming'
  isToday: boolean
  reward: number
}

const dayText = (date: Date) => [date.getFullYear(), date.getMonth() + 1, date.getDate()].map((part) => String(part).padStart(2, '0')).join('-')

/** Monday to Sunday. A day on which a streak is full also brings the streak's reward. */
export function weekOf({ signed_dates = [], has_signed_today, continuous_days, today_reward, rewards = [] }: SigninStatus, now: Date): WeekDay[] {
  const today = (now.getDay() + 6) % 7
  const streakToday = continuous_days + (has_signed_today ? 0 : 1)
  return DAYS.map((day, index) => {
    const ahead = index - today
    const date = dayText(new Date(now.getFullYear(), now.getMonth(), now.getDate() + ahead))
    const isSigned = signed_dates.includes(date) || !ahead && has_signed_today
    const bonus = rewards.find(({ days }) => days === streakToday + ahead)?.points ?? 0
    return {
      name: t(ahead ? `homePage.day${day}` : 'common.today'),
      state: isSigned ? 'signed' : ahead < 0 ? 'missed' : ahead ? 'coming' : 'open',
      isToday: !ahead,
      reward: today_reward + bonus,
    }
  })
}

export function useSignin() {
  const status = shallowRef<SigninStatus>()
  const isSigning = ref(false)

  const week = computed(() => status.value ? weekOf(status.value, new Date()) : [])
  const nextReward = computed(() => status.value?.rewards?.find(({ days }) => days > status.value!.continuous_days))

  async function loadSignin(): Promise<void> {
    const ended = getEndedSessions()
    const answer = getAccessToken() ? await homeApi.getSignInStatus().catch(() => undefined) : undefined
    if (answer && ended === getEndedSessions())
      status.value = answer
  }

  /** True when the day's eggs have come. */
  async function signIn(): Promise<boolean> {
    if (isSigning.value || status.value?.has_signed_today)
      return false
    isSigning.value = true
    try {
      const { points_earned } = await signinApi.signIn()
      showToast(t('homePage.signedToast', { n: points_earned }), { done: true })
      return true
    }
    catch (error) {
      const { bizCode, code, message } = error as { bizCode?: number, code?: number, message?: string }
      showToast(Number(bizCode ?? code) === ALREADY_SIGNED ? t('homePage.signedAlready') : message || t('common.retryLater'))
      return false
    }
    finally {
      await loadSignin()
      isSigning.value = false
    }
  }

  const resetSignin = () => void (status.value = undefined)

  return { status, week, nextReward, isSigning, loadSignin, signIn, resetSignin }
}
