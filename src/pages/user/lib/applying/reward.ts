import type { AnnouncementRecord } from '@/api/modules/daren-announcement'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
export function rewardOf(record: Partial<AnnouncementRecord>): string {
  const eggs = numberOf(record.reward_integral)
  return (
    record.reward_display ||
    [record.reward_image, record.reward_video]
      .filter(Boolean)
      .map((y) => `¥${y}`)
      .join(' · ') ||
    (eggs > 0 ? t('announcementApplyPage.eggs', { n: eggs }) : '')
  )
}
