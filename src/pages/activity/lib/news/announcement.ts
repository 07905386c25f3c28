/** The kinds of news, and when they came. */
import type { AnnouncementRecord } from '@/api/modules/announcement'
import { hasOwn } from '@/utils/fields'
import { t } from '@/utils/i18n'

const TYPES = {
  platform: ['platform', 'typePlatform', 'is-brand'],
  activity: ['activity', 'typeActivity', 'is-info'],
  merchant: ['merchant', 'typeMerchant', 'is-good'],
  system: ['system', 'typeSystem', ''],
} as const
export const NEWS_TYPES = Object.keys(TYPES) as (keyof typeof TYPES)[]

export function typeOf({ type = '' }: AnnouncementRecord) {
  const [inList, inDetail, tone] = hasOwn(TYPES, type)
    ? TYPES[type as keyof typeof TYPES]
    : (['announcement', 'typeFallback', 'is-brand'] as const)
  return { name: t(`announcementPage.${inList}`), longName: t(`activityAnnouncementPage.${inDetail}`), tone }
}
