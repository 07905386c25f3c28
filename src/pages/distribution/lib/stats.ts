/** A distributor's figures, whatever names the server used. Sums stay as they came: what is text is shown as it is. */
import { bodyOf } from '@/api/helpers'
import type { DistributionStats } from '@/api/modules/distribution'
import { figureIn, numberIn, presentIn, rowsOf, textIn, type Foreign } from '@/utils/fields'

export function distributorStats(answer?: DistributionStats) {
  const stats: Foreign<DistributionStats> = bodyOf(answer)
  const owner = stats.info ?? stats.user
  const ownOrders = figureIn(stats, 'order_count')
  const allOrders = figureIn(stats, 'total_orders', 'totalOrders')
  return {
    owner: { name: textIn(owner, 'name'), level: textIn(owner, 'level'), rank: numberIn(owner, 'rank') },
    total: presentIn(stats, 'total_commission', 'totalCommission'),
    today: presentIn(stats, 'today_commission', 'todayCommission'),
    week: presentIn(stats, 'week_commission', 'weekCommission'),
    month: presentIn(stats, 'month_commission', 'monthCommission'),
    friends: figureIn(stats, 'invite_count'),
    // The distributor's own and the team's: a 0 of the one is not the other.
    orders: ownOrders ?? allOrders,
    team: figureIn(stats, 'total_team', 'totalTeam'),
    teamOrders: allOrders ?? ownOrders,
    products: figureIn(stats, 'total_products', 'totalProducts'),
    rate: figureIn(stats, 'conversion_rate', 'conversionRate'),
    /** Not every answer brings one. */
    ranking:
      stats.team_rank &&
      rowsOf(stats.team_rank).map((row) => ({
        name: textIn(row, 'name'),
        orders: figureIn(row, 'orderCount'),
        commission: row.commission,
      })),
    trend: rowsOf(stats.trend).map((row) => ({ label: textIn(row, 'label'), value: numberIn(row, 'value') })),
  }
}
