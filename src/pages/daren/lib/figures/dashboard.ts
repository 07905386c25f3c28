/** What a creator's dashboard says under one name or another; undefined where it says nothing. */
import type { CreatorDashboard } from '@/api/modules/daren'
import { figureIn, recordOf, type Foreign } from '@/utils/fields'

export function dashboardFigures(dashboard: Foreign<CreatorDashboard> = {}) {
  const fans = recordOf(dashboard.fans)
  const [income, commission] = [figureIn(dashboard, 'monthEarnings'), figureIn(dashboard, 'month_commission')]
  return {
    /** Earned in this month, in yuan. */
    month: income ?? commission,
    /** The part of it that is commission. */
    monthCommission: commission ?? income,
    fans: figureIn(dashboard, 'totalFans', 'fans_count') ?? figureIn(fans, 'totalFans'),
    newFans: figureIn(dashboard, 'newFans') ?? figureIn(fans, 'monthNewFans'),
    contents: figureIn(recordOf(dashboard.content), 'publishCount', 'publish_count'),
  }
}
