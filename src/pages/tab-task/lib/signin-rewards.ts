/** The rewards of a sign-in streak, put together from two answers that each know a part. */
import type { SigninRewards, SigninRewardTier, StreakRewards } from '@/api/modules/signin'
import { numberOf, type Foreign } from '@/utils/fields'

export interface SigninRewardRow {
  /** The streak it needs; for a milestone the days in all. */
  days: number
  points: number
  name: string
  is_daily: boolean
  milestone_id: number
  claimed: boolean
  settled: unknown
  claim_status: string
  claim_error_code: number
  claim_error_message: string
  achieved: boolean
  can_claim: boolean
}

const firstList = (...lists: unknown[]) => (lists.find(Array.isArray) ?? []) as Foreign<SigninRewardTier>[]
const daysOf = (row: Foreign<SigninRewardTier>) => numberOf(row.days ?? row.day)

/** `claimedDays` are the streaks paid since the page was opened: a kept answer does not know of them. */
export function buildSigninRewardRows(
  streak: Foreign<StreakRewards>,
  info: Foreign<SigninRewards>,
  continuousDays: number,
  claimedDays: ReadonlySet<number>,
): SigninRewardRow[] {
  const knownTiers = new Map(
    firstList(info.rewards)
      .filter((row) => daysOf(row) > 0)
      .map((row) => [daysOf(row), row]),
  )
  return firstList(streak.rewards, streak.continuous_rewards)
    .filter((row) => daysOf(row) > 0)
    .map((row, index) => {
      const days = daysOf(row)
      const entry = { ...knownTiers.get(days), ...row }
      const is_daily = row.type === 'daily' || (!index && String(row.name ?? '').includes('每日'))
      const claimed = !is_daily && (!!entry.claimed || claimedDays.has(days))
      const achieved = continuousDays >= days
      return {
        days,
        points: numberOf(row.points ?? row.reward ?? row.reward_integral),
        name: String(row.name ?? ''),
        is_daily,
        milestone_id: numberOf(row.milestone_id ?? knownTiers.get(days)?.milestone_id),
        claimed,
        settled: entry.settled,
        claim_status: String(entry.claim_status ?? ''),
        claim_error_code: numberOf(entry.claim_error_code),
        claim_error_message: String(entry.claim_error_message ?? ''),
        achieved,
        can_claim: !is_daily && !claimed && Boolean(entry.can_claim ?? achieved),
      }
    })
}
