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
export function useSigninPanel(earnings: EarningsStats) {
  const signin = reactive(unknownState())
  const rewards = ref<SigninRewardRow[]>([])
  /** Before the server has said where the member stands, nothing is claimed about it. */
  const isKnown = ref(false)
  /** Known or not, a member may sign in then. */
  const hasAsked = ref(false)
  const claimedDays = new Set<number>()

  /** What the answers said last, or at an earlier visit. */
  let knownRewards: Partial<CachedRewards> | undefined

  const build = () => {
    const { rewardInfo = {}, continuous = {} } = knownRewards ?? {}
    rewards.value = buildSigninRewardRows(continuous, rewardInfo, signin.continuous_days, claimedDays)
  }

  /** One can sign in as soon as the day is known, however long the rewards take. */
  async function loadSigninPanel(): Promise<void> {
    if (!getAccessToken()) return
    knownRewards ??= readCached<CachedRewards>(SIGNIN_REWARD_CACHE_KEY, SIGNIN_REWARD_CACHE_MS)
    build()
    const ended = getEndedSessions()
    const take = async <Answer extends object>(question: Promise<Answer>, apply: (answer?: Partial<Answer>) => void) => {
      const answer = await question.then(bodyOf<Answer>, () => undefined)
      if (ended !== getEndedSessions()) return
      apply(answer)
      build()
    }
    await Promise.all([
      take(signinApi.getSignInStatus(), (status) => {
        if (status) Object.assign(signin, status, { has_signed_today: isSignedToday(status), continuous_days: streakIn(status) ?? 0 })
        earnings.continuous_days = signin.continuous_days
        isKnown.value ||= !!status
        hasAsked.value = true
      }),
      take(signinApi.getRewardInfo(), (rewardInfo) => {
        if (rewardInfo) knownRewards = { ...knownRewards, rewardInfo }
      }),
      take(signinApi.getContinuousRewards(), (continuous) => {
        if (continuous) knownRewards = { ...knownRewards, continuous }
      }),
    ])
    if (knownRewards && ended === getEndedSessions()) keepCached(SIGNIN_REWARD_CACHE_KEY, knownRewards)
  }

  function resetSignin(): void {
    Object.assign(signin, unknownState())
    rewards.value = []
    claimedDays.clear()
    knownRewards = undefined
    isKnown.value = false
    hasAsked.value = false
  }

  return { signin, rewards, isSigninKnown: isKnown, hasAskedForSignin: hasAsked, claimedDays, loadSigninPanel, resetSignin }
}
