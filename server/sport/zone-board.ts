/** Who went round the most ground of a quarter this week. */
import type { ZoneBoardRow, ZoneBoardStat } from '@/api/modules/territory'
import type { Database } from '../family'
import { startOfWeek } from '../time'
import type { Quarter } from '../places/places'
import { SQUARE_M2, squareAt } from './ground'

/**
 * Renewed claims stay in, since going round again is still this week's work; disabled members drop
 * out. Whatever embeds this must bind both :zone and :since.
 */
const CLAIMS = `SELECT run_id, member_id FROM ground_claim
  WHERE zone_key = :zone AND created_at >= :since AND member_id NOT IN (SELECT id FROM member WHERE disabled_at IS NOT NULL)`
/** Each square once, or once for each member, however often they went round it. */
const taken = (what: string) => `SELECT DISTINCT ${what} FROM (${CLAIMS}) c CROSS JOIN ground_square s ON s.run_id = c.run_id`

export function zoneBoard(db: Database, quarter: Quarter, limit: number, now: number): { list: ZoneBoardRow[]; stat: ZoneBoardStat } {
  const week = { zone: quarter.zone_key, since: startOfWeek(now) }
  // The area comes from distinct squares, while `blocks` leaves out renewed claims, so a round
  // walked twice is one block. Equal areas are ordered by member id. The limit cuts this list
  // alone, not the figures below.
  const list = db.all<Omit<ZoneBoardRow, 'rank'>>(
    `SELECT m.id AS owner_user_id, m.nickname, m.avatar, t.squares * ${SQUARE_M2} AS area_m2,
      (SELECT COUNT(*) FROM ground_claim c WHERE c.member_id = m.id AND c.zone_key = :zone AND c.created_at >= :since AND c.is_renewed = 0) AS blocks,
      (SELECT SUM(weakened) FROM ground_claim c WHERE c.member_id = m.id AND c.zone_key = :zone AND c.created_at >= :since) AS takeovers
    FROM (SELECT member_id, COUNT(*) AS squares FROM (${taken('c.member_id, s.x, s.y')}) GROUP BY member_id) t JOIN member m ON m.id = t.member_id
    ORDER BY t.squares DESC, m.id LIMIT :limit`,
    { ...week, limit },
  )
  const [x, y] = squareAt(quarter)
  // The comparison yields 0 or 1, so its sum counts the squares within the radius. Dividing the
  // squared radius by the area of a square turns metres into grid steps: if a square had 100 m², a
  // radius of 500 m would give 2500, which is 50 steps squared. Without any square the sum is
  // null, hence the COALESCE.
  const { squares, inside, participants } = db.one<Record<'squares' | 'inside' | 'participants', number>>(
    `SELECT COUNT(*) AS squares, COALESCE(SUM((x - :x) * (x - :x) + (y - :y) * (y - :y) <= :reach), 0) AS inside,
      (SELECT COUNT(DISTINCT member_id) FROM (${CLAIMS})) AS participants
    FROM (${taken('s.x, s.y')})`,
    { ...week, x, y, reach: quarter.radius ** 2 / SQUARE_M2 },
  )!
  const contests = db.value<number>(
    'SELECT COALESCE(SUM(weakened), 0) FROM ground_claim WHERE zone_key = :zone AND created_at >= :since',
    week,
  )!
  // Coverage keeps one decimal: a share of 0.1234 becomes 123 after rounding, then 12.3.
  return {
    list: list.map((row, index) => ({ rank: index + 1, ...row })),
    stat: {
      total_area_m2: squares * SQUARE_M2,
      participants,
      contests,
      coverage_pct: Math.round((1000 * inside * SQUARE_M2) / (Math.PI * quarter.radius ** 2)) / 10,
    },
  }
}
