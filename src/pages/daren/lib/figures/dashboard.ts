/** What a creator's dashboard says under one name or another; undefined where it says nothing. */
import type { CreatorDashboard } from '@/api/modules/daren'
import { figureIn, recordOf, type Foreign } from '@/utils/fields'

export function dashboardFigures(dashboard: Foreign<CreatorDashboard> = {}) {
  const fans = recordOf(dashboard.fans)
  return {
    /** Earned in this month, in yuan. */
    month: figureIn(dashboard, 'monthEarnings', 'month_commission'),
    fans: figureIn(dashboard, 'totalFans', 'fans_count') ?? figureIn(fans, 'totalFans'),
    newFans: figureIn(dashboard, 'newFans') ?? figureIn(fans, 'monthNewFans'),
    contents: figureIn(recordOf(dashboard.content), 'publishCount', 'publish_count'),
  }
}
