/** How a member's application to an announcement reads in their list. */
import { APPLICATION } from '@/api/codes/daren-announcement'
import type { AnnouncementApplicationRecord, AnnouncementRecord } from '@/api/modules/daren-announcement'
import { normalizeAnnouncement } from '@/components/announcement/record'
import { countOf, numberOf, recordOf, textIn, textOf, type Foreign } from '@/utils/fields'
import { t, type TextKeys } from '@/utils/i18n'
import { platformName } from './platforms'

/** The tone is that of a tag. */
const STATUSES: Record<number, [key: TextKeys['myAnnouncementPage'], tone: string]> = {
  0: ['statusPending', 'is-warn'],
  1: ['statusApproved', 'is-info'],
  2: ['statusPendingPublish', 'is-info'],
  3: ['statusCompleted', 'is-good'],
  4: ['statusRejected', 'is-bad'],
  5: ['statusCancelled', 'is-bad'],
  6: ['statusDisputing', 'is-warn'],
}

export function statusOf(status: unknown): { name: string; tone: string } {
  if (status === undefined || status === null || status === '') return { name: t('myAnnouncementPage.statusUnknown'), tone: '' }
  const [key, tone] = STATUSES[Number(status)] ?? []
  return key ? { name: t(`myAnnouncementPage.${key}`), tone: tone! } : { name: String(status), tone: '' }
}

/** A number alone counts gold eggs. */
const rewardWords = (reward: string) => (/^\d+$/.test(reward) ? t('announcementApplyPage.eggs', { n: reward }) : reward)

export function applicationView(application: AnnouncementApplicationRecord) {
  const ownRecord: Foreign<AnnouncementApplicationRecord> = recordOf(application)
  const announcement: Foreign<AnnouncementRecord> = recordOf(ownRecord.announcement)
  // A brand may want to stay unnamed.
  const { brandName, brandLogo } = normalizeAnnouncement(announcement)
  return {
    id: application.id,
    status: Number(ownRecord.status),
    look: statusOf(ownRecord.status),
    announcementId: countOf(ownRecord.announcement_id, announcement.id),
    title:
      textOf(
        textIn(ownRecord, 'announcement_title', 'notice_title', 'brief_title'),
        textIn(announcement, 'title', 'product_name'),
        textIn(ownRecord, 'title', 'product_name'),
      ) || t('myAnnouncementPage.untitled'),
    image: textIn(announcement, 'product_image', 'cover_image', 'image'),
    brand: { name: brandName, logo: brandLogo },
    /** Whose it is, and where the work appears. */
    place: [brandName || textIn(announcement, 'source_author'), platformName(application.card_platform, application.card_platform_name)]
      .filter(Boolean)
      .join(' · '),
    reward: rewardWords(textOf(ownRecord.reward)),
    /** Until then it is a promise; afterwards the reward says what was paid. */
    isInEggs: !!announcement.pays_eggs_only && Number(ownRecord.status) !== APPLICATION.confirmed,
    eggsToCome: numberOf(ownRecord.eggs_to_come),
    remark: textOf(ownRecord.remark),
    appliedAt: ownRecord.created_at,
    /** The last day for the work, while it is due. */
    dueDay: textOf(ownRecord.work_due_time).slice(0, 10),
    /** When it is paid by itself, while somebody looks at it. */
    paidDay: textOf(ownRecord.paid_by_time).slice(0, 10),
  }
}
export type ApplicationView = ReturnType<typeof applicationView>
