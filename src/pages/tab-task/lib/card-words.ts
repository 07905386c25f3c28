/** What one line tells about a task besides its title. */
import { t } from '@/utils/i18n'
import { daysBetween, serverNow } from '@/utils/server-time'
import type { TaskCard } from './card'

/** An end that is further away hurries nobody. */
const SOON = 7

export function factOf(card: TaskCard, now = serverNow()): string {
  const { status, progressTarget, progressCurrent, endTimeStamp, staySeconds, claimedCount, periodLabel } = card
  const days = daysBetween(now, endTimeStamp)
  if (status === 'claimed' && progressTarget > 1)
    return t('taskTab.progress', { done: Math.min(progressCurrent, progressTarget), all: progressTarget })
  if (endTimeStamp > now && days < SOON) return days ? t('taskTab.daysLeft', { n: days }) : t('taskTab.lastDay')
  if (staySeconds) return t('taskTab.stay', { n: staySeconds })
  return card.brand_id && claimedCount ? t('taskPage.participantsCount', { n: claimedCount }) : t(periodLabel)
}

export const noteOf = (card: TaskCard) => `${card.brand_id ? card.brandName : card.typeLabel} · ${factOf(card)}`
