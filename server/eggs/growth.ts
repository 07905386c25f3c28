/** Growth and experience: what lifts a member to the next level, with the reasons. */
import { defineFamily, type Database, type RowOf } from '../family'
import { openingRows, wholeDaysAfter } from './opening-eggs'
import { SAMPLE_MEMBERS } from '../samples/members'
import { DAY, startOfDay, startOfWeek } from '../time'
import { levelOf } from './levels'
import { VIP_PERKS } from './vip'
import { hasCome } from '../members/sample-members'

/** What each thing done is worth, before level and membership multiply it. */
const POINTS = { signin: 5, task: 10, game: 2, exchange: 20 } as const
/** How often it counts, since when: hundreds of the shortest rounds or of the cheapest orders would otherwise lift anybody to the top. */
const LIMITS: Partial<Record<GrowthKind, [times: number, since: (now: number) => number]>> = {
  game: [10, startOfDay],
  exchange: [1, startOfWeek],
}
export type GrowthKind = keyof typeof POINTS | 'earlier'

export const GROWTH_KINDS: Record<GrowthKind, string> = {
  signin: '每日签到',
  task: '完成任务',
  game: '小游戏',
  exchange: '兑换商品',
  earlier: '此前的签到、任务和兑换',
}

export interface GrowthRow extends RowOf<typeof TABLES, 'growth_log'> {
  kind: GrowthKind
  /** What it was for; empty where the kind says it all. */
  title: string
  /** Names the event, where it may be undone: "order:5". */
  source: string
}

function countsStill(db: Database, memberId: number, kind: GrowthKind, now: number): boolean {
  const [times, since] = LIMITS[kind] ?? []
  // What was taken back again leaves room for the next.
  const sql = `SELECT COUNT(*) FROM growth_log g WHERE member_id = :memberId AND kind = :kind AND amount > 0 AND created_at >= :since
    AND (source = '' OR (SELECT SUM(amount) FROM growth_log WHERE source = g.source AND member_id = :memberId) > 0)`
  return !times || db.value<number>(sql, { memberId, kind, since: since!(now) })! < times
}

export const grownToday = (db: Database, memberId: number, now: number) =>
  db.value<number>('SELECT COALESCE(SUM(amount), 0) FROM growth_log WHERE member_id = :memberId AND created_at >= :today', {
    memberId,
    today: startOfDay(now),
  })!

/** Both rise together, faster for high levels and VIP members; experience can be spent later, growth only grows. */
export function grow(db: Database, memberId: number, kind: keyof typeof POINTS, title: string, now: number, source = ''): void {
  if (!countsStill(db, memberId, kind, now)) return
  const { growth, vip_level } = db.one<{ growth: number; vip_level: number }>('SELECT growth, vip_level FROM member WHERE id = :memberId', {
    memberId,
  })!
  const amount = Math.round(POINTS[kind] * levelOf(growth).growthRate * (vip_level ? VIP_PERKS.growthRate : 1))
  db.insert('growth_log', { member_id: memberId, amount, kind, title, source, created_at: now })
  db.run('UPDATE member SET growth = growth + :amount, exp = exp + :amount WHERE id = :memberId', { amount, memberId })
}

/**
 * Takes back all that an event has brought. Experience that was spent meanwhile is missing from then on, and what comes next
 * fills the gap: else a thing could be opened with experience that is gone a moment later.
 */
export function ungrow(db: Database, source: string, title: string, now: number): void {
  for (const { member_id, kind, amount } of db.all<Pick<GrowthRow, 'member_id' | 'kind' | 'amount'>>(
    'SELECT member_id, kind, SUM(amount) AS amount FROM growth_log WHERE source = :source GROUP BY member_id, kind HAVING SUM(amount) > 0',
    { source },
  )) {
    db.insert('growth_log', { member_id, amount: -amount, kind, title, source, created_at: now })
    db.run('UPDATE member SET growth = growth - :amount, exp = exp - :amount WHERE id = :member_id', { amount, member_id })
  }
}

/** The last month of the sample members one by one, and what was before it as one sum. */
function sampleRows(now: number) {
  const since = now - 30 * DAY
  const events = openingRows(now) as { member_id: number; kind: string; title: string; created_at: number }[]
  return SAMPLE_MEMBERS.flatMap(({ id, growth, days }) => {
    const recent = events
      .filter(({ member_id, kind, created_at }) => member_id === id && Object.hasOwn(POINTS, kind) && created_at > since)
      .map(({ member_id, kind, title, created_at }) => ({
        member_id,
        amount: Math.round(POINTS[kind as keyof typeof POINTS] * levelOf(growth).growthRate),
        kind,
        title: kind === 'signin' ? '' : title,
        created_at,
      }))
    const earlier = growth - recent.reduce((sum, { amount }) => sum + amount, 0)
    return [{ member_id: id, amount: earlier, kind: 'earlier', title: '', created_at: Math.max(since, now - (days - 1) * DAY) }, ...recent]
  })
}

const TABLES = `
  CREATE TABLE growth_log (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, amount INTEGER NOT NULL, kind TEXT NOT NULL, title TEXT NOT NULL, source TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL);
  CREATE INDEX growth_log_member ON growth_log (member_id, id);
  CREATE INDEX growth_log_source ON growth_log (source);
`

export default defineFamily({
  tables: TABLES,
  personal: { growth_log: 'delete' },
  renews: { growth_log: hasCome() },
  firstData: (now, _, begun) => ({
    growth_log: sampleRows(begun).map((row) => ({ ...row, created_at: wholeDaysAfter(row.created_at, row.created_at + now - begun) })),
  }),
})
