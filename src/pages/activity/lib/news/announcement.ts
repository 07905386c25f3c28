/** The kinds of news, and when they came. */
import type { AnnouncementRecord } from '@/api/modules/announcement'
import { hasOwn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { clockText, dayText, parseServerTime, serverNow } from '@/utils/server-time'

const TYPES = {
  platform: ['platform', 'typePlatform', 'is-brand'],
  activity: ['activity', 'typeActivity', 'is-info'],
  merchant: ['merchant', 'typeMerchant', 'is-good'],
  system: ['system', 'typeSystem', ''],
} as const
export const NEWS_TYPES = Object.keys(TYPES) as (keyof typeof TYPES)[]

export function typeOf({ type = '' }: AnnouncementRecord) {
  const [inList, inDetail, tone] = hasOwn(TYPES, type) ? TYPES[type as keyof typeof TYPES] : ['announcement', 'typeFallback', 'is-brand']
  return { name: t(`announcementPage.${inList}`), longName: t(`activityAnnouncementPage.${inDetail}`), tone }
}

const DAY = 24 * 3600_000
/** The time of day, then how many days ago, then the date. */
export function agoText(value: unknown, now = serverNow()): string {
  const time = parseServerTime(value)
  if (time === undefined) return ''
  const age = now - time
  if (age < DAY) return clockText(time)
  if (age < 7 * DAY) return t('announcementPage.daysAgo', { n: Math.floor(age / DAY) })
  return dayText(time).slice(5).split('-').map(Number).join('-')
}
