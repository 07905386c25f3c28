/** Punch cards in words: defaults for what the server leaves out, and the names of what a use brings. */
import type { MemberPunchCardRecord, PunchCardRecord } from '@/api/modules/punch-card'
import type { PunchBenefit } from '@/subjects/sales/punch-card'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { sayDay } from '@/utils/say-time'

const REWARDS = { discount: 'Discount', service: 'Service', cash: 'Cash', points: 'Points' } as const
const rewardOf = (type?: string) => REWARDS[type as keyof typeof REWARDS] ?? 'Other'

export const typeTag = ({ reward_type }: PunchCardRecord) => t(`punchCardPage.type${rewardOf(reward_type)}`)
export const rewardName = ({ reward_type }: PunchCardRecord) => t(`punchCardDetailPage.reward${rewardOf(reward_type)}`)

export const usesOf = ({ total_uses }: PunchCardRecord) => numberOf(total_uses) || 10
export const daysOf = ({ valid_days }: PunchCardRecord) => numberOf(valid_days) || 30

export function benefitText({ reward_type, discount_value, discount_unit }: PunchBenefit): string {
  const unit = reward_type === 'discount' ? '%' : t(`punchCardDetailPage.${discount_unit === 'eggs' ? 'eggsUnit' : 'yuanUnit'}`)
  return (discount_value ?? '') === '' ? '—' : `${discount_value}${unit}`
}

export interface OwnedCard {
  id: number
  name: string
  /** The shop that takes it. */
  brand: string
  logo?: string
  status: 'available' | 'used' | 'expired'
  usesLeft: number
  uses: number
  until: string
  isUsable: boolean
}

export function ownedCard(record: MemberPunchCardRecord): OwnedCard {
  const usesLeft = numberOf(record.remaining_uses ?? record.remaining)
  const uses = numberOf(record.total_uses) || Math.max(10, usesLeft)
  return {
    id: record.id,
    name: record.card_name || record.name || t('myPunchCardsPage.fallbackName'),
    brand: record.brand_name ?? '',
    logo: record.brand_logo,
    status: record.status === 'used' || record.status === 'expired' ? record.status : 'available',
    usesLeft,
    uses,
    until: sayDay(record.expire_time) || '—',
    isUsable: record.status === 'available' && usesLeft > 0,
  }
}
