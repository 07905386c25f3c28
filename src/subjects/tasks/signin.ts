/** The daily sign-in, as all pages that know of it read it. */
import { isRefused } from '@/api/codes'
import { SIGNIN_REFUSED } from '@/api/codes/signin'
import type { SigninResult, SigninRewardTier, SigninStatus } from '@/api/modules/signin'
import { countIn, flagIn, numberIn, numberOf, presentIn, rowsOf, type Foreign } from '@/utils/fields'

/** Servers say it under several names; one that says yes is enough. */
export const isSignedToday = (status: Foreign<SigninStatus>): boolean =>
  flagIn(status, 'has_signed_today', 'today_signed', 'signed', 'is_signed_today', 'checked_today', 'is_checked')

/** Days in a row; nothing where nobody tells them. */
export function streakIn(status: Foreign<SigninStatus>): number | undefined {
  const days = presentIn(status, 'continuous_days', 'checkin_days', 'signed_days')
  return days === undefined ? undefined : numberOf(days)
}

/** The rewards for a streak, from the first list that there is. */
export const tiersIn = (...lists: unknown[]): SigninRewardTier[] =>
  rowsOf(lists.find(Array.isArray) as SigninRewardTier[]).map((row) => ({
    ...row,
    days: numberIn(row, 'days', 'day'),
    points: countIn(row, 'points', 'reward', 'reward_integral'),
  }))

/** The reward that comes next, and after how many days: of a streak, or of all days together. What was claimed doesn't come again. */
export function nextSigninReward(
  rewards: SigninRewardTier[],
  streak: number,
  allDays = streak,
): { days: number; points: number } | undefined {
  return rewards
    .map(({ type, days, points, claimed }) => ({ days: claimed ? 0 : days - (type === 'milestone' ? allDays : streak), points }))
    .filter(({ days }) => days > 0)
    .sort((one, other) => one.days - other.days)[0]
}

/** The gold eggs that a sign-in brought; nothing where nobody tells them. */
export function signinEggs(result: Foreign<SigninResult>): number | undefined {
  const eggs = presentIn(result, 'points_earned', 'total_integral', 'today_reward', 'reward')
  return eggs === undefined ? undefined : numberOf(eggs)
}

/** Refused because it was done before, which is what the member wanted. */
export const isSignedAlready = (error: unknown): boolean =>
  isRefused(error, SIGNIN_REFUSED.already) || /已经?签到/.test((error as Error | null)?.message ?? '')

/** A refusal may come inside the answer, of which the client has not told; a success may say nothing. */
export const isRefusedWithin = (answer?: { code?: unknown } | null): boolean => Number(answer?.code ?? 200) !== 200
