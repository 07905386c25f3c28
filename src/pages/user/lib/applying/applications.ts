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

export function applicationView(application: AnnouncementApplicationRecord) {
  const own: Foreign<AnnouncementApplicationRecord> = recordOf(application)
  const announcement: Foreign<AnnouncementRecord> = recordOf(own.announcement)
  // A brand may want to stay unnamed.
  const { brandName, brandLogo } = normalizeAnnouncement(announcement)
  return {
    id: application.id,
    status: Number(own.status),
    look: statusOf(own.status),
    announcementId: countOf(own.announcement_id, announcement.id),
    title:
      textOf(
        textIn(own, 'announcement_title', 'notice_title', 'brief_title'),
        textIn(announcement, 'title', 'product_name'),
        textIn(own, 'title', 'product_name'),
      ) || t('myAnnouncementPage.untitled'),
    image: textIn(announcement, 'product_image', 'cover_image', 'image'),
    brand: { name: brandName, logo: brandLogo },
    /** Whose it is, and where the work appears. */
    place: [brandName || textIn(announcement, 'source_author'), platformName(application.card_platform, application.card_platform_name)]
      .filter(Boolean)
      .join(' · '),
    reward: textOf(own.reward),
    /** Until then it is a promise; afterwards the reward says what was paid. */
    isInEggs: !!announcement.pays_eggs_only && Number(own.status) !== APPLICATION.confirmed,
    eggsToCome: numberOf(own.eggs_to_come),
    remark: textOf(own.remark),
    appliedAt: own.created_at,
    /** The last day for the work, while it is due. */
    dueDay: textOf(own.work_due_time).slice(0, 10),
    /** When it is paid by itself, while somebody looks at it. */
    paidDay: textOf(own.paid_by_time).slice(0, 10),
  }
}
export type ApplicationView = ReturnType<typeof applicationView>
