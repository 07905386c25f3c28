/** The daily sign-in of the page: whether it is done, the streak, and what the streak brings. */
import { reactive, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { signinApi, type SigninRewards, type SigninStatus, type StreakRewards } from '@/api/modules/signin'
import { isSignedToday, streakIn } from '@/subjects/tasks/signin'
import { getAccessToken, getEndedSessions } from '@/utils/auth'
import type { Foreign } from '@/utils/fields'
import { keepCached, readCached, SIGNIN_REWARD_CACHE_KEY, SIGNIN_REWARD_CACHE_MS } from './cache'
import { buildSigninRewardRows, type SigninRewardRow } from './signin-rewards'
import type { EarningsStats } from './useEarnings'

interface CachedRewards {
  rewardInfo: Foreign<SigninRewards>
  continuous: Foreign<StreakRewards>
}

const unknownState = (): Pick<SigninStatus, 'has_signed_today' | 'continuous_days' | 'today_reward'> => ({
  has_signed_today: false,
  continuous_days: 0,
  today_reward: 0,
})
const payloadOf = <T extends object>(result: PromiseSettledResult<T>) => bodyOf<T>(result.status === 'fulfilled' ? result.value : undefined)

export function useSigninPanel(earnings: EarningsStats) {
  const signin = reactive(unknownState())
  const rewards = ref<SigninRewardRow[]>([])
  const isLoading = ref(true)
  /** Before the server has said where the member stands, nothing is claimed about it. */
  const isKnown = ref(false)
  /** Known or not, a member may sign in then. */
  const hasAsked = ref(false)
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
    const [rewardInfo, continuous, status] = [payloadOf(answers[0]), payloadOf(answers[1]), payloadOf(answers[2])]
    if (answers[0].status === 'fulfilled' && answers[1].status === 'fulfilled')
      keepCached(SIGNIN_REWARD_CACHE_KEY, { rewardInfo, continuous } satisfies CachedRewards)
    if (answers[2].status === 'fulfilled') {
      Object.assign(signin, status, {
        has_signed_today: isSignedToday(status),
        continuous_days: streakIn(status) ?? 0,
      })
    }
    earnings.continuous_days = signin.continuous_days
    isKnown.value ||= answers[2].status === 'fulfilled'
    hasAsked.value = true
    build({ rewardInfo, continuous })
  }

  function resetSignin(): void {
    Object.assign(signin, unknownState())
    rewards.value = []
    claimedDays.clear()
    isLoading.value = true
    isKnown.value = false
    hasAsked.value = false
  }

  return { signin, rewards, isSigninKnown: isKnown, hasAskedForSignin: hasAsked, claimedDays, loadSigninPanel, resetSignin }
}
