/** How long a member has won new ground week after week. */
import type { TerritoryLeague } from '@/api/modules/territory'
import type { Database } from '../family'
import { dayAfter, mondayOf } from '../time'

const TIERS: [weeks: number, name: string][] = [
  [1, '青铜'],
  [2, '白银'],
  [3, '黄金'],
  [5, '铂金'],
  [8, '钻石'],
]

/** Each week with new ground counts, up to this one or the last. */
export function leagueOf(db: Database, memberId: number, now: number): TerritoryLeague {
  const weeks = new Set(
    db
      .all<{ created_at: number }>("SELECT created_at FROM ground_claim WHERE member_id = :memberId AND zone_key <> ''", { memberId })
      .map(({ created_at }) => mondayOf(created_at)),
  )
  let monday = mondayOf(now)
  if (!weeks.has(monday)) monday = dayAfter(monday, -7)
  let streak_weeks = 0
  for (; weeks.has(monday); monday = dayAfter(monday, -7)) streak_weeks++
  const next = TIERS.find(([least]) => least > streak_weeks)
  return {
    tier: TIERS.filter(([least]) => least <= streak_weeks).pop()?.[1] ?? '',
    progress: !streak_weeks ? '' : next ? `再守 ${next[0] - streak_weeks} 周升级` : '已是最高段位',
    streak_weeks,
  }
}
