/** Signing in for the day from the home page: the streak, the week around today, and what the next days bring. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { homeApi } from '@/api/modules/home'
import { signinApi, type SigninStatus } from '@/api/modules/signin'
import { showSigned } from '@/components/reward/show-signed'
import { weekOf } from '@/components/common/week'
import { isSignedAlready, isSignedToday, streakIn, tiersIn } from '@/subjects/tasks/signin'
import { getAccessToken, getEndedSessions } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { reasonOr } from '@/utils/request'
import { daysBetween, dayText, serverNow } from '@/utils/server-time'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

const SIGNED_KEY = 'home_signed_in'

function readStatus(answer: SigninStatus): SigninStatus {
  const found = bodyOf(answer) as SigninStatus
  return {
    ...found,
    has_signed_today: isSignedToday(found),
    continuous_days: streakIn(found) ?? 0,
    today_reward: numberOf(found.today_reward),
    rewards: tiersIn(found.rewards),
  }
}

export function useSignin(member: () => string) {
  const status = shallowRef<SigninStatus>()
  const isSigning = ref(false)

  const today = () => `${member()} ${daysBetween(0, serverNow())}`
  /** Before the server has said so: the card is lower then. */
  const wasSigned = () => readStorageSafe(SIGNED_KEY, '') === today()

  const week = computed(() => (status.value ? weekOf(status.value) : []))
  const nextReward = computed(() => status.value?.rewards?.find(({ days, claimed }) => days > status.value!.continuous_days && !claimed))

  /** Nothing once it is done, or before it is known. */
  const eggsToday = computed(() => (status.value && !status.value.has_signed_today ? status.value.today_reward : 0))

  async function loadSignin(): Promise<void> {
    const ended = getEndedSessions()
    const answer = getAccessToken() ? await homeApi.getSignInStatus().catch(() => undefined) : undefined
    if (answer && ended === getEndedSessions()) status.value = readStatus(answer)
    if (status.value?.has_signed_today) writeStorageSafe(SIGNED_KEY, today())
  }

  /** At once, whatever becomes of reading the days anew. */
  function markSigned(more = 0): void {
    writeStorageSafe(SIGNED_KEY, today())
    if (!status.value) return
    const { continuous_days, signed_dates = [] } = status.value
    const signedDates = [...signed_dates, ...(signed_dates.length ? [dayText()] : [])]
    status.value = { ...status.value, has_signed_today: true, continuous_days: continuous_days + more, signed_dates: signedDates }
  }

  /** Also once one has signed in: who stays on the page until midnight signs in for the new day. */
  async function signIn(): Promise<void> {
    if (isSigning.value) return
    isSigning.value = true
    try {
      showSigned(await signinApi.signIn())
      markSigned(1)
    } catch (error) {
      if (isSignedAlready(error)) markSigned()
      showToast(isSignedAlready(error) ? t('homePage.signedAlready') : reasonOr(error, t('common.retryLater')))
    } finally {
      isSigning.value = false
      void loadSignin()
    }
  }

  const resetSignin = () => void (status.value = undefined)

  return { status, week, nextReward, eggsToday, isSigning, wasSigned, loadSignin, signIn, resetSignin }
}
