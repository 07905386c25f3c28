/** News of the platform, and who has read it. */
import { REFUSED } from '@/api/codes'
import type { announcementApi } from '@/api/modules/announcement'
import { answers, defineFamily, listPage, refuse } from '../../family'
import { SAMPLE_NEWS } from '../../samples/activities'
import { DAY, HOUR, startOfWeek, timeText } from '../../time'

/**
 * A row as READ selects it, not as the table holds it: read_count and is_read are worked out in
 * each query. The flags are numbers here and become booleans in record.
 */
interface Announcement {
  id: number
  type: string
  is_top: number
  title: string
  summary: string
  content: string
  likes: number
  read_count: number
  is_read: number
  created_at: number
}

/**
 * Needs :memberId wherever it is used. The count adds the members' own rows to the number stored
 * with the news: reads of 120 and three rows give 120 + 3 = 123.
 */
const READ = `SELECT a.*, a.reads + (SELECT COUNT(*) FROM announcement_read r WHERE r.announcement_id = a.id) AS read_count,
  EXISTS (SELECT 1 FROM announcement_read r WHERE r.announcement_id = a.id AND r.member_id = :memberId) AS is_read FROM announcement a`

/**
 * A type that is not listed here still gets through record, with the fallback tag.
 */
const TAGS: Record<string, string> = { activity: '活动', merchant: '门店', system: '系统' }

/**
 * Names each field it passes on, so that a column which only serves the query, such as reads,
 * stays out of the answer. view_count repeats read_count: the two cannot differ.
 */
const record = ({ id, type, is_top, title, summary, content, likes, read_count, is_read, created_at }: Announcement) => ({
  id,
  type,
  tag: TAGS[type] ?? '',
  is_top: !!is_top,
  author: type === 'merchant' ? '' : 'Pembrik',
  title,
  summary,
  content,
  like_count: likes,
  read_count,
  view_count: read_count,
  is_read: !!is_read,
  created_at: timeText(created_at),
})

/** Each week has the same news, on the same days: meanwhile they grow older, and what is over is pinned no longer. */
function sampleNews(now: number) {
  // The id is the place in SAMPLE_NEWS, so moving an entry there gives its news another id, and
  // rows of announcement_read refer to news by that id.
  return SAMPLE_NEWS.map(([type, title, summary, content, [day, hour], reads, likes, pinned = 0], index) => {
    // Day 1 is the day that startOfWeek gives. With now at day 3, 12:00, an entry for day 5, 9:00
    // would lie ahead, so it moves back seven days and is 5 days and 3 hours old. No news is
    // therefore dated later than now.
    const thisWeek = startOfWeek(now) + (day - 1) * DAY + hour * HOUR
    const created_at = thisWeek > now ? thisWeek - 7 * DAY : thisWeek
    // pinned counts hours from publication: 48 for news of day 1, 9:00 pins it until day 3, 9:00.
    // The default 0 never pins, as created_at is not after now.
    const is_top = now < created_at + pinned * HOUR
    return { id: index + 1, type, title, summary, content, reads, likes, is_top, created_at }
  })
}

export default defineFamily({
  tables: `
    CREATE TABLE announcement (
      id INTEGER PRIMARY KEY, type TEXT NOT NULL, is_top INTEGER NOT NULL, title TEXT NOT NULL, summary TEXT NOT NULL, content TEXT NOT NULL,
      reads INTEGER NOT NULL, likes INTEGER NOT NULL, created_at INTEGER NOT NULL);
    CREATE TABLE announcement_read (member_id INTEGER NOT NULL, announcement_id INTEGER NOT NULL, PRIMARY KEY (announcement_id, member_id));
  `,
  personal: { announcement_read: 'delete' },
  renews: { announcement: '0' },
  firstData: (now) => ({ announcement: sampleNews(now) }),
  spoken: { '/announcements': 'title summary content tag' },
  routes: {
    'GET /announcements': answers<typeof announcementApi.getList>(({ db, visitorId, input }) =>
      listPage(
        db,
        `${READ} WHERE :type IN ('', a.type) ORDER BY a.created_at DESC, a.id DESC`,
        { type: input.text('type', ''), memberId: visitorId ?? 0 },
        input.page(20),
        record,
      ),
    ),
    'GET /announcements/:id': answers<typeof announcementApi.getDetail>(({ db, visitorId, input }) =>
      record(
        db.one<Announcement>(`${READ} WHERE a.id = :id`, { id: input.id(), memberId: visitorId ?? 0 }) ??
          refuse(REFUSED.notThere, '没有这条公告'),
      ),
    ),
    'POST /announcements/view': answers<typeof announcementApi.recordView>(({ db, visitorId, input }) => {
      // A visitor who is not logged in, or an id without news, changes nothing and gets no
      // refusal. The primary key with OR IGNORE keeps one row for each member and announcement, so
      // a second view does not raise the count. Values go in by position: the member first, as in
      // the table's columns, not as in its key.
      const id = input.id('announcement_id')
      if (visitorId && db.has('SELECT 1 FROM announcement WHERE id = :id', { id }))
        db.run('INSERT OR IGNORE INTO announcement_read VALUES (:visitorId, :id)', { visitorId, id })
    }),
  },
})
