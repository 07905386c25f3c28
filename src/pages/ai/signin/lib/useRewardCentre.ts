/** Rewards of the streak and of all days together, and claiming them, one at a time. */
import { reactive, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { signinApi, type ClaimedReward, type SigninRewardTier } from '@/api/modules/signin'
import { useBalance } from '@/composables/useBalance'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { figureIn, numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { isAlreadyTold, reasonOr, whileLoading } from '@/utils/request'
import { isRefusedWithin, tiersIn } from '@/subjects/tasks/signin'
import { iconOf, readTiers } from './tiers'

/**
 * The caller has to run `load` itself. Taps on a tier and on a milestone both end in `claim`, so
 * its one flag covers both lists, and a claim changes the row it was given instead of reading
 * everything again.
 */
export function useRewardCentre() {
  /** What the server doesn't tell stays unknown. */
  const centre = reactive<Partial<Record<'balance' | 'streak' | 'totalDays', number>>>({})
  /** `isOld`: was claimed before the page was read. */
  const tiers = ref<(SigninRewardTier & { look: [icon: string, color: string]; isOld: boolean })[]>([])
  const milestones = ref<(SigninRewardTier & { progress: number })[]>([])
  const records = ref<{ date: string; points: number }[]>([])
  const isReady = ref(false)
  const isLoading = ref(true)
  // This only ends the loading state. The request goes on, and a late answer still fills the page.
  const watchdog = useLoadTimeout({ onTimeout: () => (isLoading.value = false) })
  const tellBalance = useBalance((eggs) => {
    centre.balance = eggs
  })
  let isClaiming = false

  async function load(): Promise<void> {
    isLoading.value = true
    watchdog.clear()
    watchdog.arm()
    try {
      const answer = await signinApi.getRewardInfo()
      const rewards = bodyOf(answer)
      // An answer without a balance keeps the one already known.
      centre.balance = figureIn(rewards, 'total_points', 'available_integral') ?? centre.balance
      centre.streak = rewards.current_streak ?? rewards.continuous_days
      centre.totalDays = figureIn(rewards, 'total_days')
      // `isOld` is fixed here: a later claim sets `claimed` on the row but leaves `isOld` false,
      // which keeps the two apart.
      tiers.value = readTiers(answer).tiers.map((tier) => ({ ...tier, look: iconOf(tier.icon), isOld: !!tier.claimed }))
      // Without rewards for a streak the milestones stand in their place.
      milestones.value = (Array.isArray(rewards.continuous_rewards) ? tiersIn(rewards.milestones) : []).map((milestone) => ({
        ...milestone,
        progress: Math.min(100, Math.round((numberOf(centre.totalDays) / milestone.days) * 100)),
      }))
      records.value = (rewards.recent_records ?? []).map(({ date = '', points = 0 }) => ({ date, points }))
      // Set last, once every list is read. Nothing here sets it back, so a failed reload leaves
      // the earlier content up.
      isReady.value = true
    } catch (error) {
      logger.error('加载奖励数据失败:', error)
      // Without a session the login page opens, which says enough.
      if (getAccessToken() && !isAlreadyTold(error)) showToast(t('common.loadFailed'))
    } finally {
      watchdog.clear()
      isLoading.value = false
    }
  }

  // `words` go to the log only; the member reads the server's reason or a general text.
  async function claim(
    reward: SigninRewardTier,
    send: () => Promise<(ClaimedReward & { code?: number }) | undefined>,
    words: string,
  ): Promise<void> {
    // A second tap is dropped, not queued. The flag is set before the first await, so two quick
    // taps can't both get through.
    if (isClaiming) return
    isClaiming = true
    try {
      const answer = await whileLoading(t('signinRewardPage.claiming'), send)
      // A refusal can come inside an answer that didn't fail. Throwing sends it down the same path
      // as a failed request, before anything is added or marked.
      if (isRefusedWithin(answer)) throw new Error(answer?.message)
      const { points_awarded, points } = bodyOf(answer)
      // An unknown balance stays unknown, as adding to it would give NaN. With 100 known and 20
      // awarded, 120 is stored and told.
      if (centre.balance !== undefined) tellBalance((centre.balance += numberOf(points_awarded, points, reward.points)))
      reward.claimed = true
      // `tapMilestone` looks at this flag alone, so without it a claimed milestone could be sent
      // again.
      reward.can_claim = false
      showToast(t('signinRewardPage.claimSuccess'), { done: true })
    } catch (error) {
      logger.error(words, error)
      showToast(reasonOr(error, t('signinRewardPage.claimFailed')))
    } finally {
      isClaiming = false
    }
  }

  // A tier that is neither claimable nor claimed doesn't react.
  function tapTier(tier: SigninRewardTier): void {
    if (tier.can_claim && !tier.claimed)
      void claim(tier, () => signinApi.claimContinuousReward({ days: tier.days }), '领取连续签到奖励失败:')
    else if (tier.claimed) showToast(t('signinRewardPage.claimed'))
  }

  function tapMilestone(milestone: SigninRewardTier): void {
    if (milestone.can_claim)
      void claim(
        milestone,
        () => signinApi.claimMilestoneReward({ milestone_id: milestone.milestone_id ?? milestone.id }),
        '领取里程碑奖励失败:',
      )
  }

  return { centre, tiers, milestones, records, isReady, isLoading, load, tapTier, tapMilestone }
}
