/** Who is a member of which brand. Each brand keeps its own growth, apart from that of Pembrik. */
import { defineFamily, type Database } from '../family'
import { DAY } from '../time'

/**
 * Works out a member's level in a brand from stored growth, so no level is kept in the table.
 * brandsJoinedBy reads that growth from brand_member, highest first. The thresholds must stay in
 * ascending order, because brandLevelOf takes the last one reached.
 */
const BRAND_LEVELS = [
  { name: '普通会员', minGrowth: 0 },
  { name: '银卡会员', minGrowth: 300 },
  { name: '金卡会员', minGrowth: 1000 },
]

/**
 * Growth of 420 reaches 0 and 300, so the result is 银卡会员. Growth must not be negative: the `!`
 * rests on the first threshold being reached.
 */
export const brandLevelOf = (growth: number) => BRAND_LEVELS.filter(({ minGrowth }) => growth >= minGrowth).pop()!

export const brandsJoinedBy = (db: Database, memberId: number) =>
  db.all<{ id: number; name: string; logo: string; growth: number }>(
    `
    SELECT b.id, b.name, b.logo, m.growth FROM brand_member m JOIN brand b ON b.id = m.brand_id
    WHERE m.member_id = :memberId ORDER BY m.growth DESC`,
    { memberId },
  )

export default defineFamily({
  tables:
    'CREATE TABLE brand_member (brand_id INTEGER NOT NULL, member_id INTEGER NOT NULL, growth INTEGER NOT NULL DEFAULT 0, joined_at INTEGER NOT NULL, PRIMARY KEY (brand_id, member_id))',
  firstData: (now) => ({
    brand_member: [
      [1, 1, 420],
      [3, 1, 60],
      [1, 2, 1260],
      [4, 2, 330],
      [7, 11, 900],
    ].map(([brand_id, member_id, growth], i) => ({ brand_id, member_id, growth, joined_at: now - (40 + i * 9) * DAY })),
  }),
})
