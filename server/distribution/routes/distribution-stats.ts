/** A distributor's figures, and how they came about in the last days. Amounts are in yuan. */
import type { distributionApi } from '@/api/modules/distribution'
import { yuan } from '@/utils/money'
import { answers, defineFamily, type Database } from '../../family'
import { memberById } from '../../members/members'
import { DAY, dayText, startOfDay, startOfMonth, startOfWeek } from '../../time'
import { ownDistributor, TEAM } from '../distributors'
import { resultsOf } from '../invitations'
import { SHARES, shareSums } from '../order-commission'

const EARNED = `${SHARES} WHERE programme = 'distribution' AND state <> 'gone'`

/** Among all distributors, by what they have earned; nobody has a place who earned nothing yet. */
const rankOf = (db: Database, memberId: number) =>
  db.value<number>(
    `WITH sums AS (SELECT member_id, SUM(fen) AS sum FROM ${EARNED} AND member_id IN (SELECT member_id FROM distributor) GROUP BY member_id)
    SELECT 1 + (SELECT COUNT(*) FROM sums WHERE sum > own.sum) FROM sums own WHERE member_id = :memberId`,
    { memberId },
  )

function trendOf(db: Database, memberId: number, since: number, days: number) {
  const rows = db.all<{ day: number; fen: number }>(
    `SELECT CAST((created_at - :since) / ${DAY} AS INTEGER) AS day, SUM(fen) AS fen FROM ${EARNED}
      AND member_id = :memberId AND created_at >= :since GROUP BY day`,
    { memberId, since },
  )
  return Array.from({ length: days }, (_, i) => ({
    label: dayText(since + i * DAY)
      .slice(5)
      .split('-')
      .map(Number)
      .join('-'),
    value: yuan(rows.find(({ day }) => day === i)?.fen ?? 0),
  }))
}

export default defineFamily({
  spoken: { '/distribution/stats': 'info.level' },
  routes: {
    'GET /distribution/stats': answers<typeof distributionApi.getStats>(({ db, memberId, input, now }) => {
      const { level } = ownDistributor(db, memberId, now)
      const days = input.oneOf('time_type', ['week', 'month'], 'week') === 'week' ? 7 : 30
      const since = startOfDay(now) - (days - 1) * DAY
      const sum = (from = 0) => yuan(shareSums(db, memberId, 'distribution', from).total)
      const { friends, orders, fen } = resultsOf(db, memberId)
      const team = db.one<{ people: number; buyers: number }>(
        `SELECT COUNT(*) AS people, COALESCE(SUM(member_id IN (SELECT payer_id FROM ${EARNED} AND member_id = :memberId)), 0) AS buyers FROM ${TEAM}`,
        { memberId },
      )!
      return {
        info: { name: memberById(db, memberId).nickname, level: level.name, rank: rankOf(db, memberId) },
        total_commission: yuan(fen),
        today_commission: sum(startOfDay(now)),
        week_commission: sum(startOfWeek(now)),
        month_commission: sum(startOfMonth(now)),
        invite_count: friends,
        order_count: orders,
        total_orders: orders,
        total_team: team.people,
        total_products: db.value<number>('SELECT COUNT(*) FROM promoted_product WHERE member_id = :memberId', { memberId })!,
        conversion_rate: team.people ? Math.round((team.buyers / team.people) * 1000) / 10 : 0,
        team_rank: db
          .all<{ name: string; orders: number; fen: number }>(
            `SELECT m.nickname AS name, COUNT(DISTINCT s.order_id) AS orders, SUM(s.fen) AS fen
            FROM (SELECT * FROM ${EARNED} AND member_id = :memberId AND created_at >= :since) s JOIN member m ON m.id = s.payer_id
            GROUP BY s.payer_id ORDER BY fen DESC, m.id LIMIT 10`,
            { memberId, since },
          )
          .map((row) => ({ name: row.name, orderCount: row.orders, commission: yuan(row.fen) })),
        trend: trendOf(db, memberId, since, days),
      }
    }),
  },
})
