/** Finding announcements for creators, reading one, and keeping it for later. */
import type { announcementApi } from '@/api/modules/daren-announcement'
import { ANNOUNCEMENT } from '@/api/codes/daren-announcement'
import { matchFor } from '../daren-announcement-match'
import { announcementFor, announcementRecord, isOwnAnnouncement, type DarenAnnouncement } from '../daren-announcements'
import { applyFields, sendsSample } from '../daren-applications'
import { writersView } from '../daren-writers'
import { schoolById } from '../../campus/partner'
import { studentOf } from '../../campus/students'
import { answers, defineFamily, listPage, type Call } from '../../family'
import { FOUND, idsWith } from '../../shared/find-words'

const TYPES: Record<string, number> = { grass: 1, sales: 2, review: 3, visit: 5 }

/** Members also see how well they fit what others offer. */
function recordsFor({ db, now, visitorId }: Call) {
  const match = visitorId && matchFor(db, visitorId)
  return (announcement: DarenAnnouncement) => ({
    ...announcementRecord(db, announcement, now),
    ...(match && !isOwnAnnouncement(db, announcement, visitorId) && { match_score: match(announcement) }),
  })
}

/** What its writer still has to finish comes first, then the newest that are open. A brand that stays unnamed is not found by its name. */
const LISTED = `SELECT a.* FROM daren_announcement a LEFT JOIN brand b ON b.id = a.brand_id AND a.brand_hidden = 0
  WHERE (a.published_at IS NOT NULL OR a.writer_id = :memberId) AND :type IN (0, a.announcement_type)
    AND (:brandId = 0 OR b.id = :brandId) AND (:mine = 0 OR a.writer_id = :memberId)
    AND (a.school_scope = 0 OR a.writer_id = :memberId OR EXISTS (SELECT 1 FROM json_each(a.school_ids) WHERE value = :schoolId))
    AND (:keyword = '' OR a.id ${FOUND} OR (a.brand_hidden = 0 AND instr(lower(COALESCE(b.name, a.brand_name)), :keyword)))
  ORDER BY a.published_at IS NOT NULL,
    a.status <> ${ANNOUNCEMENT.recruiting} OR COALESCE(a.deadline_at <= :now, 0) OR (a.total_quota > 0 AND a.taken_count >= a.total_quota),
    COALESCE(a.published_at, a.updated_at) DESC, a.id`

const isFavorite = ({ db }: Call, memberId: number, id: number) =>
  db.has('SELECT 1 FROM favorite_daren_announcement WHERE member_id = :memberId AND announcement_id = :id', { memberId, id })

const texts = (list: string) => JSON.parse(list) as string[]

/** A writer also gets what was filled in, to go on with it. */
const written = ({ commission_rate, gift_description, school_scope, school_ids, refused_reason }: DarenAnnouncement) => ({
  commission_rate,
  gift_description,
  school_scope,
  schools: (JSON.parse(school_ids) as number[]).map((id) => ({ school_id: id, school_name: schoolById(id)?.school_name ?? String(id) })),
  school_ids: JSON.parse(school_ids) as number[],
  ...(refused_reason && { refused_reason }),
})

function keep(call: Call, isFavorite: boolean) {
  const { db, memberId, input, now } = call
  const { id } = announcementFor(db, input.id(), memberId, now)
  if (isFavorite) db.run('INSERT OR IGNORE INTO favorite_daren_announcement VALUES (:memberId, :id, :now)', { memberId, id, now })
  else db.run('DELETE FROM favorite_daren_announcement WHERE member_id = :memberId AND announcement_id = :id', { memberId, id })
  return { is_favorited: isFavorite }
}

export default defineFamily({
  tables: `CREATE TABLE favorite_daren_announcement (
    member_id INTEGER NOT NULL, announcement_id INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, announcement_id))`,
  personal: { favorite_daren_announcement: 'delete' },
  spoken: {
    '/daren/announcements':
      'title description writing_rules highlights requirements budget_status_text reward_display gift_description announcement_type refused_reason creators.reason block_reason',
  },
  routes: {
    'GET /daren/announcements': answers<typeof announcementApi.getList>((call) => {
      const { db, visitorId, input, now } = call
      const [mine, recordOf] = [input.integer('mine', 0, 0, 1), recordsFor(call)]
      const keyword = input.text('keyword', '', 60).toLowerCase()
      return listPage(
        db,
        LISTED,
        {
          memberId: visitorId ?? -1,
          schoolId: studentOf(db, visitorId, now)?.school_id ?? 0,
          type: input.has('type') ? (input.pick('type', TYPES) ?? -1) : 0,
          brandId: input.integer('brand_id', 0, 0) || input.integer('merchant_id', 0, 0),
          mine,
          keyword,
          found: keyword ? idsWith(db, keyword, 'daren_announcement', ['title', 'description']) : '[]',
          now,
        },
        input.page(20),
        (announcement: DarenAnnouncement) => ({ ...recordOf(announcement), ...(mine && { is_mine: true }) }),
      )
    }),
    'GET /daren/announcements/:id': answers<typeof announcementApi.getDetail>((call) => {
      const { db, visitorId, input, now } = call
      const announcement = announcementFor(db, input.id(), visitorId, now)
      return {
        ...recordsFor(call)(announcement),
        ...applyFields(db, visitorId, announcement.id),
        writing_rules: texts(announcement.writing_rules),
        highlights: texts(announcement.highlights),
        requirements: texts(announcement.requirements),
        form_fields: { show_wechat: true, show_platform: true, show_address: sendsSample(announcement) },
        is_favorited: !!visitorId && isFavorite(call, visitorId, announcement.id),
        is_mine: isOwnAnnouncement(db, announcement, visitorId),
        ...(visitorId && announcement.writer_id === visitorId && { ...written(announcement), ...writersView(db, announcement) }),
      }
    }),
    'POST /daren/announcements/:id/view': answers<typeof announcementApi.recordView>(({ db, visitorId, input, now }) => {
      const announcement = announcementFor(db, input.id(), visitorId, now)
      const { id, view_count } = announcement
      // Whoever looks after their own is no reader.
      if (isOwnAnnouncement(db, announcement, visitorId)) return { view_count }
      db.update('daren_announcement', id, { view_count: view_count + 1 })
      return { view_count: view_count + 1 }
    }),
    'POST /daren/announcements/:id/favorite': answers<typeof announcementApi.favorite>((call) => keep(call, true)),
    'DELETE /daren/announcements/:id/favorite': answers<typeof announcementApi.unfavorite>((call) => keep(call, false)),
  },
})
