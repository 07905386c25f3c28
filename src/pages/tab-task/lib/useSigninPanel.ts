/** The daily sign-in of the page: whether it is done, the streak, and what the streak brings. */
import { reactive, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { signinApi } from '@/api/modules/signin'
import { getAccessToken, getEndedSessions } from '@/utils/auth'
import { numberOf, type PlainRecord } from '@/utils/fields'
import { keepCached, readCached, SIGNIN_REWARD_CACHE_KEY, SIGNIN_REWARD_CACHE_MS } from './cache'
import { buildSigninRewardRows, type SigninRewardRow } from './signin-rewards'
import type { EarningsStats } from './useEarnings'

interface CachedRewards {
  rewardInfo: PlainRecord
  continuous: PlainRecord
}

const unknownState = () => ({ has_signed_today: false, continuous_days: 0, today_reward: 0 })
const payloadOf = (result: PromiseSettledResult<unknown>) => bodyOf(result.status === 'fulfilled' ? (result.value as PlainRecord) : {})

export function useSigninPanel(earnings: EarningsStats) {
  const signin = reactive(unknownState())
  const rewards = ref<SigninRewardRow[]>([])
  const isLoading = ref(true)
  /** Before the server has said where the member stands, nothing is claimed about it. */
  const isKnown = ref(false)
  const claimedDays = new Set<number>()

  const build = ({ rewardInfo = {}, continuous = {} }: Partial<CachedRewards>) => {
    rewards.value = buildSigninRewardRows(continuous, rewardInfo, signin.continuous_days, claimedDays)
    isLoading.value = false
  }

  async function loadSigninPanel(): Promise<void> {
    if (!getAccessToken()) return
    const cached = readCached<CachedRewards>(SIGNIN_REWARD_CACHE_KEY, SIGNIN_REWARD_CACHE_MS)
    if (cached && isLoading.value) build(cached)
    const ended = getEndedSessions()
    const answers = await Promise.allSettled([signinApi.getRewardInfo(), signinApi.getContinuousRewards(), signinApi.getSignInStatus()])
    if (ended !== getEndedSessions()) return
    const [rewardInfo, continuous, status] = answers.map(payloadOf) as [PlainRecord, PlainRecord, PlainRecord]
    if (answers[0].status === 'fulfilled' && answers[1].status === 'fulfilled')
      keepCached(SIGNIN_REWARD_CACHE_KEY, { rewardInfo, continuous } satisfies CachedRewards)
    if (answers[2].status === 'fulfilled') {
      Object.assign(signin, status, {
        has_signed_today: !!(status.has_signed_today || status.today_signed || status.signed),
        continuous_days: numberOf(status.continuous_days),
      })
    }
    earnings.continuous_days = signin.continuous_days
    isKnown.value ||= answers[2].status === 'fulfilled'
    build({ rewardInfo, continuous })
  }

  function resetSignin(): void {
    Object.assign(signin, unknownState())
    rewards.value = []
    claimedDays.clear()
    isLoading.value = true
    isKnown.value = false
  }

  return { signin, rewards, isSigninKnown: isKnown, claimedDays, loadSigninPanel, resetSignin }
}
