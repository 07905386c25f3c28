/** Events on campus, where students pick up a sample: one record for the school's page, the channel and the people on site. */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { campusEvents } from '../samples/campus-channel'
import { DAY, startOfDay } from '../time'
import { OWN_SHOPS } from '../brands/left-alone'

export type CampusEvent = RowOf<typeof TABLES, 'campus_event'>

export const eventById = (db: Database, id: number): CampusEvent =>
  db.one<CampusEvent>('SELECT * FROM campus_event WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '活动不存在或未发布')

/** After its last day the partner and the brand go through what was handed out. */
const SETTLING = 3 * DAY
/** 1 yet to come, 2 running, 3 being settled, 4 settled. */
export const eventStatus = ({ starts_at, ends_at }: CampusEvent, now: number): 1 | 2 | 3 | 4 =>
  now < starts_at ? 1 : now <= ends_at ? 2 : now <= ends_at + SETTLING ? 3 : 4
export const EVENT_STATUS_TEXT = { 1: '即将开始', 2: '进行中', 3: '待验收', 4: '已结算' }

/** What goes on at a school, or of a brand, or everywhere: running ones first, then the next to come. */
export const openEvents = (db: Database, now: number, { schoolId = 0, brandId = 0 }): CampusEvent[] =>
  db.all<CampusEvent>(
    `SELECT * FROM campus_event WHERE ends_at >= :now AND :schoolId IN (0, school_id) AND :brandId IN (0, brand_id)
      ORDER BY starts_at > :now, CASE WHEN starts_at > :now THEN starts_at ELSE ends_at END, id`,
    { now, schoolId, brandId },
  )

/** In SQL, for rows of `campus_claim`: an event that comes round again has new samples, also for whoever had one before. */
export const OF_THIS_ROUND = 'expires_at >= (SELECT ends_at FROM campus_event WHERE id = event_id)'

/** The same figures on every page: how many have claimed, how many have it, how many are left, all in all and today. */
export function eventCounts(db: Database, { id, total, daily_limit }: CampusEvent, now: number) {
  const { claimed, done, today } = db.one<Record<'claimed' | 'done' | 'today', number>>(
    `SELECT COUNT(*) AS claimed, COUNT(used_at) AS done, COALESCE(SUM(claimed_at >= :day), 0) AS today FROM campus_claim
      WHERE event_id = :id AND ${OF_THIS_ROUND}`,
    { id, day: startOfDay(now) },
  )!
  return {
    claimed,
    done,
    stock_left: Math.max(0, total - claimed),
    left_today: Math.max(0, Math.min(total - claimed, daily_limit - today)),
  }
}

const TABLES = `
  CREATE TABLE campus_event (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, school_id INTEGER NOT NULL, title TEXT NOT NULL, kind TEXT NOT NULL, image TEXT NOT NULL,
    venue TEXT NOT NULL, pickup_hours TEXT NOT NULL, sample TEXT NOT NULL, total INTEGER NOT NULL, daily_limit INTEGER NOT NULL,
    starts_at INTEGER NOT NULL, ends_at INTEGER NOT NULL, material_code TEXT NOT NULL DEFAULT '', phrase TEXT NOT NULL DEFAULT '');
  CREATE INDEX campus_event_school ON campus_event (school_id);
`

export default defineFamily({
  tables: TABLES,
  onShopClosed: (db, brandId, now) =>
    void db.run('UPDATE campus_event SET starts_at = MIN(starts_at, :now), ends_at = :now WHERE brand_id = :brandId AND ends_at > :now', {
      brandId,
      now,
    }),
  renews: { campus_event: `ends_at > :now OR brand_id IN ${OWN_SHOPS}` },
  firstData: (now) => ({ campus_event: campusEvents(now) }),
})
