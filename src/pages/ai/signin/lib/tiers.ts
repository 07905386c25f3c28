/** The rewards of a streak as cards: what each is worth, how far the member is, and whether it waits to be claimed. */
import { bodyOf } from '@/api/helpers'
import type { SigninRewards, SigninRewardTier } from '@/api/modules/signin'
import { hasOwn, numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { tiersIn } from '@/subjects/tasks/signin'

const FIRE = '#EA580C'
const GOLD = '#F59E0B'

type IconLook = [icon: string, color: string]

export interface TierCard {
  days: number
  points: number
  look: IconLook
  label: string
  claimed: boolean
  current: boolean
  /** Days of the streak that count for it. */
  reached: number
  /** Percent of the way; full only when the streak has got there. */
  progress: number
  claiming: boolean
}

export function readTiers(answer: Partial<SigninRewards> | { data?: Partial<SigninRewards> }): {
  tiers: SigninRewardTier[]
  streak: number
} {
  const { continuous_rewards, milestones, rewards, current_streak, continuous_days } = bodyOf(answer)
  return { tiers: tiersIn(continuous_rewards, milestones, rewards), streak: numberOf(current_streak, continuous_days) }
}

export function buildTierCards({ tiers, streak }: ReturnType<typeof readTiers>): TierCard[] {
  return tiers.map(({ days, points, name, claimed, can_claim, achieved }, index) => ({
    days,
    points,
    look: index === 0 ? ['gift-filled', FIRE] : [index === tiers.length - 1 ? 'vip-filled' : 'star-filled', GOLD],
    label: name || t('signinRewardsPage.tierName', { days }),
    claimed: !!claimed,
    current: !!can_claim,
    reached: achieved ? days : Math.min(streak, days),
    progress: achieved || streak >= days ? 100 : Math.min(99, Math.max(0, Math.round((streak / days) * 100))),
    claiming: false,
  }))
}

const ICONS: Record<string, IconLook> = {
  '🎁': ['gift-filled', FIRE],
  '🏆': ['medal-filled', GOLD],
  '👑': ['vip-filled', GOLD],
  '✨': ['star-filled', GOLD],
  '🪙': ['medal', GOLD],
  '💰': ['wallet-filled', GOLD],
  '⭐': ['star-filled', GOLD],
  '🔥': ['fire-filled', FIRE],
  '📅': ['calendar-filled', '#2563EB'],
}

export function iconOf(icon?: string | null): IconLook {
  const name = icon ?? ''
  return hasOwn(ICONS, name) ? ICONS[name]! : /^[a-z][a-z0-9-]*$/.test(name) ? [name, FIRE] : ['gift-filled', FIRE]
}
